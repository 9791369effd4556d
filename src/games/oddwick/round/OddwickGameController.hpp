// A round on the lawn: pieces go from the cart to the lawn, alike ones join, mobs move, until the last join lights the
// Great Wick, nothing fits any more, or the clock runs out. A turn is over within the call that makes it; animations
// follow.
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/oddwick/board/OddwickFillSolver.hpp"
#include "games/oddwick/round/OddwickGameSession.hpp"

class JoinFeast;
class OddwickAudioModel;
class OddwickHopper;
class OddwickMatchConfigView;
class OddwickPregameTipsView;
class OddwickScoreSummaryScreen;
class OddwickTileSpawner;

class OddwickGameController : public RoundController, public IOddwickGameDelegate, public IOddwickScoringDelegate {
public:
    using Vec3 = engine::Vec3;
    enum class State { PreGame, Ready, AnimatingTurn, AnimatingPostGame, GameDone };

    static inline engine::Static<engine::Ref<OddwickGameController>> instance; // of the running scene

    engine::Ref<OddwickAudioModel> audioModel;
    engine::Ref<OddwickGameGrid> gameGrid;
    engine::Ref<OddwickHopper> hopper;
    engine::Ref<OddwickTileSpawner> tileSpawner;
    engine::Ref<OddwickPregameTipsView> pregameView;
    engine::Ref<OddwickMatchConfigView> configView;
    engine::Ref<OddwickScoreSummaryScreen> plainSummary, winSummary;
    engine::Ref<JoinFeast> feast;
    engine::Ref<engine::Transform> animationPanel; // of a held piece
    engine::Ref<engine::Button> undoButton;        // optional
    // Also optional: what holds the button hangs below one of these.
    engine::Ref<engine::Transform> undoButtonParent, undoParentTablet, undoParentPhone;

    static constexpr int fastRank = 1;
    static int chosenRank(int practiceRank = fastRank); // the match's mode, if there is a match
    int debugGameRank = fastRank;                       // of practice rounds

    // The ranks at which homes become the Great Wick, and moons the sun. The first, by mode, are also what help and
    // home screen tell: a scene sets them before it builds its pages.
    static inline engine::Static<int> maxRank1GameTypeEasy{6}, maxRank1GameTypeMed{8}, maxRank1GameTypeHard{10},
        maxRank1GameTypeMega{20};
    static int goalRankOf(int gameRank);
    int maxRank2 = 4;

    bool showConfigView = true;                              // the mode, instead of the key, until the first move
    float gameCompleteDelay = 0.5f, autoCollectDelay = 0.5f; // after the winning join, and for each coin then
    float hopperHintDelay = 2;                               // without a move
    float coinHintDelay = 2;                                 // since a coin lies there
    int showHintForCoins = 2;                                // so often

    State getState() const;
    bool canUndo() const { return undoDepth > 0; }

    // The scene's controls.
    void requestUndo();
    void registerActiveInput(); // puts off the hints that come to those who wait

    bool isMatchInputActive() const override { return isInputActive() && getState() == State::Ready; }
    bool isTimeFlowing() const override { return isClockRunning(); }
    void tapTile(GridPosition cell) override;
    OddwickRankRange getTileRange() const override { return gameGrid->getTileRange(); }
    bool pickupTile(OddwickTile& tile) override;
    void dragTile(OddwickTile& tile) override;
    void dropTile(OddwickTile& tile) override;

    void tilePlaced(GridPosition cell, OddwickTile& tile) override;
    void scoreTileMergeCreate(GridPosition cell, OddwickTile& tile) override;
    void scoreTileDamage(GridPosition cell, OddwickTile& tile) override;
    void scoreVictoryTile(GridPosition cell, Type joined) override;

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    void newRound() override;
    bool clockWaits() const override { return true; }
    bool mayMove() const override { return isDealt && RoundController::mayMove(); }
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    Analytics::Properties gameDoneProperties(int score) const override;
    const char* highScoreKey() const override { return "ODDWICK_HighScore"; }
    const char* todayKey() const override { return "ODDWICK_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_ODDWICK"; }
    RoundAudioModel* sounds() const override;
    bool asksInSilence() const override { return true; }

private:
    using Tile = engine::Ref<OddwickTile>;

    void readParams();
    void showMode();
    engine::Routine beginGame(float delay);
    void noteInput(); // the first one starts the clock

    // A turn, step by step.
    void play(OddwickTile& tile, GridPosition cell, bool isDropped);
    void animateTileMerge();
    void animateNextTurn();
    void checkGameComplete();
    void completeRound();
    void autoCollectForced(); // all coins at once
    engine::Routine autoCollectAll();
    void scoreTileCollected(OddwickTile& coin);
    void showScore(Vec3 from);

    void updateHints();
    void updateHover();

    void undoTrackBoard();
    void undoLastAction();
    void undoClear() { setUndoDepth(0); }
    void setUndoDepth(int depth);

    std::shared_ptr<OddwickGameSession> game;
    OddwickFillSolver solver;
    bool isDealt = false, isInTurn = false, useLongMusic = false;
    Tile heldTile;
    Vec3 lastTapPos{0};
    GridPosition lastTapCell{-1, -1};
    float lastInputTime = 0, hintStartTime = 0;
    float coinLifeTime = 0; // until the hint about a coin
    int coinHintsShown = 0; // never reset
    Tile coinTile;
    float undoScore = 0, undoScore2 = 0;
    int undoDepth = 0;
};
