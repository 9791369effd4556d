// The round of Merge Game: taps on groups of blocks. Big groups leave specials, these fill the star bar, and the stars
// multiply what the goal blocks have brought.
#pragma once
#include "games/match3/board/MatchGameFillSolver.hpp"
#include "games/match3/mergegame/MergeGameSession.hpp"
#include "games/match3/round/MatchRoundController.hpp"

class ComboBonusScoreView;
class MergeScoreSummaryView;
class StarProgressBarView;

// Behind the board: the place of the round.
class MergeBackgroundView : public engine::Component {
public:
    std::vector<engine::Ref<engine::Image>> background; // all show the same
    std::vector<const engine::Sprite*> sprites;
    void setup(); // draws from the match stream
};

class MergeGameController : public MatchRoundController {
public:
    struct VersionedCatalog {
        std::string Version = "1.0";
        const MatchGameBoardLayoutCatalog *Easy = nullptr, *All = nullptr;
    };

    engine::Ref<MergeScoreSummaryView> mergeSummaryView; // the same object as scoreSummaryView
    engine::Ref<StarProgressBarView> starProgressBar;
    engine::Ref<ComboBonusScoreView> comboBonusScoreView;
    engine::Ref<MergeBackgroundView> backgroundView;

    // The boards: a match asks for a version of them, and perhaps for the easy ones.
    std::vector<VersionedCatalog> versionedCatalogs; // of the same version the last one counts
    std::string defaultCatalogVersion = "1.0";
    std::string catalogVersion = "1.0"; // of this round
    bool useEasyCatalog = false;
    const MatchGameBoardLayoutCatalog* boardCatalog = nullptr; // the round's; at first the one for unknown versions

    // The star bar: where its stars stand, as shares, and how much more it asks for on some boards.
    std::vector<float> FiveColorBoardStarPositions, FourColorBoardStarPositions, ThreeColorBoardStarPositions;
    engine::Curve PowerupBarCurve; // by the share of basic tiles
    float threeColorPowerupBarScalar = 1.2f;

    // For developers, where a scene has them: the round's boards, and what the bar holds of its maximum.
    engine::Ref<engine::Label> debugLabel, starProgressDebugLabel;

    int MaxPowerupPoints() const { return maxPowerupPoints; }
    Facts facts() const override;
    int scoreIfEnded() const override;

    bool useTileSwapInput() const override { return false; }
    void tapTile(MatchCell cell) override;
    void showHintTiles() override;

    void scoreObjective(int which, int len, Vec3 pos, MatchGoalModel::ScoreType scoreType,
                        const MatchShapeModel* tileModel) override;
    void scoreSubgoalComplete(int which, int len, Vec3 pos) override;
    void scorePowerup(PowerupType powerupType, Vec3 pos, bool isScoringPowerup) override;
    void scoreFill(int len, Type type, Vec3 pos) override;
    void scoreRun(int, Type, Vec3) override {}
    void scoreCross(int, Type, Vec3) override {}

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void late() override { showPoints(false); }
    std::shared_ptr<GameSession> session() const override { return game; }
    const char* highScoreKey() const override { return "HIGHSCORE_MATCH"; }
    const char* todayKey() const override { return "MATCH_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_FIZZ"; }
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    Analytics::Properties gameDoneProperties(int score) const override;

    MatchGameSolver& activeSolver() override { return solver; }
    const MatchGameBoardLayoutCatalog& activeCatalog() const override { return *boardCatalog; }
    const MatchGoalModel& adjustGoal(const MatchGoalModel& goal) override;
    engine::Routine boardDealt() override;
    void scoreGoalComplete() override;
    void boardReshuffled() override { solver.markTilePowerupFills(); }
    void setState(State newState) override;
    void beginTurn() override;

private:
    void getGameParameters(); // a match chooses only the boards
    void setSolverStyle();    // taps
    void setupCatalog();
    int countColors() const;
    int barMaximum() const;
    void prepareBar();
    void fillBar(float share);

    engine::Routine DoAnimateClears(); // a turn
    engine::Routine animateClears();
    engine::Routine checkGameComplete();
    void spreadFires();
    bool isSpreadFire(const MatchShapeModel* tile) const;
    void payCombo(Vec3 place, float points);
    void showPoints(bool atOnce = true);

    std::shared_ptr<MergeGameSession> game;
    MatchGameFillSolver solver;
    MatchGoalModel goal; // of this round; the layout's own stays as it is
    int maxPowerupPoints = 1;
    int starCount = 0; // that have multiplied the score

    // The steps of a frame are shown as one text in their middle, with all that came while the last text was new.
    struct {
        int count = 0;
        Vec3 sum{0};
        bool isCombo = false;
    } steps;
    double lastPointsTime = 0;
};
