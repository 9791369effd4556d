// The round of Match Game: swaps that line up three, chains of what falls into place, goals before moves and clock run
// out. It can be played by taps, too.
#pragma once
#include "games/match3/board/MatchGameFillSolver.hpp"
#include "games/match3/board/MatchGameRunSolver.hpp"
#include "games/match3/matchgame/MatchGameSession.hpp"
#include "games/match3/round/MatchRoundController.hpp"

class MatchScoreSummaryView;

class MatchGameController : public MatchRoundController {
public:
    engine::Ref<MatchScoreSummaryView> matchSummaryView; // the same object as scoreSummaryView
    engine::Ref<engine::Label> inputStyleLabel;          // optional
    bool showMoveBonusEarly = false;                     // pops up on the HUD, not only in the summary

    // For developers.
    void swapSolverStyle();
    void setSolverStyle(bool setFillStyle);

    engine::Color chainLight; // of the board's frame, from the second cascade on

    bool hasFewMoves() const override { return currentGoal.model && game->stageMax > 0 && movesLeft() <= 3; }

    void tapTile(MatchCell cell) override;

    void scoreObjective(int which, int len, Vec3 pos, MatchGoalModel::ScoreType scoreType,
                        const MatchShapeModel* tileModel) override;
    void scoreSubgoalComplete(int which, int len, Vec3 pos) override;
    void scorePowerup(PowerupType powerupType, Vec3 pos, bool isScoringPowerup) override;
    void scoreFill(int len, Type type, Vec3 pos) override;
    void scoreRun(int len, Type type, Vec3 pos) override;
    void scoreCross(int len, Type type, Vec3 pos) override;

protected:
    void created() override;
    void started() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    const char* highScoreKey() const override { return "HIGHSCORE_MATCH"; }
    const char* todayKey() const override { return "MATCH_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_MATCH"; }
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;

    MatchGameSolver& activeSolver() override;
    const MatchGameBoardLayoutCatalog& activeCatalog() const override;
    engine::Routine boardDealt() override;
    void scoreGoalComplete() override { game->scoreObjectiveComplete(); }
    engine::Routine scoreExtraMoves() override;
    void beginTurn() override;

private:
    void getGameParameters(); // the match's rules
    void setupSolver();
    engine::Routine animateClears();
    engine::Routine checkGameComplete();
    int movesLeft() const; // that earn a bonus
    void showBonus(int which, int len, Vec3 pos);
    void scoreMatch(Vec3 pos);

    std::shared_ptr<MatchGameSession> game;
    int cascades = 0; // of this turn
    MatchGameRunSolver runSolver;
    MatchGameFillSolver fillSolver;
};
