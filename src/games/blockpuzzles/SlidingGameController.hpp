// The round that both sliding number titles play: tiles are dealt, the board is dragged, a new tile enters after each
// move, until time or moves run out. What a title does its own way it overrides.
#pragma once
#include "frame/GameTimerView.hpp"
#include "frame/PausableGameController.hpp"
#include "games/blockpuzzles/SlidingGameGrid.hpp"
#include "games/blockpuzzles/SlidingGameSession.hpp"
#include "services/Ads.hpp"

class ScoreSummaryView;
class SlidingBoardLayout;
class SlidingShapeSpawnerView;

class SlidingGameController : public PausableGameController,
                              public IGameControllerDelegate,
                              public IAdDisplayDelegate,
                              public ISlidingGameDelegate,
                              public ITimerViewDelegate {
public:
    using Reason = GameSession::EndGameReason;
    using Tint = SlidingGameGrid::Tint;

    engine::Ref<ScoreSummaryView> scoreSummaryView;
    engine::Ref<SlidingGameGrid> gameGrid;
    engine::Ref<SlidingShapeSpawnerView> spawner;
    engine::Ref<SlidingBoardLayout> boardLayout;
    engine::Ref<engine::Transform> inPlayPanel; // holds the tiles in play

    bool layoutTall = true;
    int gridRows = 4, gridCols = 4;
    float gameEndDelay = 2;          // between the end of play and the summary
    float gameStartDelayStep = 0.2f; // between two starting tiles
    float gridWidthPct = 95, gridHeightPct = 95, gridWidthPctWide = 95, gridHeightPctWide = 22; // of the room there is
    int fitDorvoStackCount = 5;                                                                 // tiles in the width

    void confirmEndGame(int reasonCode) override;
    void timeout() override;
    void saveGame() override;
    void startNewGame() override;
    void exitGame() override;
    void instructionsDone() override;
    void adShown() override;
    void adHidden() override { beginNewGame(); }
    void adFailed() override { beginNewGame(); }
    bool beginDrag(SlidingGameGrid& grid) override;
    void dragGrid(SlidingGameGrid& grid) override;
    void dropGrid(SlidingGameGrid& grid) override;
    void scoreSpawn(int value, engine::Vec3 pos) override;
    void scoreMerge(int value, engine::Vec3 pos) override;
    void scoreHighValue(int value, engine::Vec3 pos) override;
    void warnTime(int mins, int secs) override;

    void describe(engine::Description& values) const override;

protected:
    // How a title differs.
    virtual std::shared_ptr<SlidingGameSession> makeSession() = 0;
    virtual int startTileCount() const = 0;
    virtual bool entersAtEdge() const = 0; // a new tile: from the edge of a line that moved, else anywhere
    virtual Reason timeoutReason() const = 0;
    virtual Reason reasonFor(int reasonCode) const;
    virtual void showTimeout() {}
    virtual void showNoMoves() = 0;
    virtual const char* todayKey() const { return ""; } // of the day's best score, if the title keeps one
    virtual void roundBegins() {}
    virtual void roundEnds(Reason) {}
    virtual void tileEntered(int /*value*/, bool /*atStart*/) {}
    virtual void musicStopped(bool /*animated*/) {}

    void created() override;
    void started() override;
    void disabled() override;
    bool isInPlay() const override { return gameBegun && !isEnding; }
    bool mayMove() const override { return isDealt; }
    void showPlaying(bool isPlaying) override;
    const char* helpSeenKey() const override { return "FTUE_seen_countingdorvo"; }

    std::shared_ptr<SlidingGameSession> game;
    bool gameBegun = false, gameEnded = false;
    bool isDealt = false;
    bool isEnding = false; // from the last moment of play on, the summary included

private:
    void readMatchRules();
    void computeBlockSize();
    engine::Routine beginGame(float delay);
    void beginNewGame();
    void dealTile();
    void spawnNextShape();
    void enterBoard(SlidingShape& shape, bool anyPos, bool slidesIn);
    void stopPlay();
    void endSoon(Reason reason);
    void endGame(Reason reason);
    void showScore(engine::Vec3 pos);

    int resolutionListener = 0;
};

// True when no line can move in any direction.
bool isStuck(SlidingGameGrid& grid);
