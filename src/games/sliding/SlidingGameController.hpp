// The round that both sliding number titles play: tiles are dealt, the board is dragged, a new tile enters after each
// move, until time or moves run out. What a title does its own way it overrides.
#pragma once
#include "frame/round/RoundController.hpp"
#include "games/sliding/SlidingGameGrid.hpp"
#include "games/sliding/SlidingGameSession.hpp"
#include "presentation/kit/CellFit.hpp"

class SlidingBoardLayout;
class SlidingShapeSpawnerView;

class SlidingGameController : public RoundController, public ISlidingGameDelegate, public ITimerViewDelegate {
public:
    using GridColorState = SlidingGameGrid::GridColorState;

    engine::Ref<SlidingGameGrid> gameGrid;
    engine::Ref<SlidingShapeSpawnerView> spawner;
    engine::Ref<SlidingBoardLayout> boardLayout;
    engine::Ref<engine::Transform> inPlayPanel; // holds the tiles in play

    int gridRows = 4, gridCols = 4;
    float gameStartDelayStep = 0.2f; // between two starting tiles
    CellFit cells;

    bool beginDrag(SlidingGameGrid& grid) override;
    void dragGrid(SlidingGameGrid& grid) override;
    void dropGrid(SlidingGameGrid& grid) override;
    engine::Transform& getAnimationPanel() const { return *inPlayPanel; }
    void scoreSpawn(int value, engine::Vec3 pos) override;
    void scoreMerge(int value, engine::Vec3 pos) override;
    void scoreHighValue(int value, engine::Vec3 pos) override;
    void warnTime(int mins, int secs) override;

protected:
    // How a title differs.
    virtual std::shared_ptr<SlidingGameSession> makeSession() = 0;
    virtual int startTileCount() const = 0;
    virtual bool entersAtEdge() const = 0; // a new tile: from the edge of a line that moved, else anywhere
    virtual void roundBegins() {}
    virtual void playShapeSpawn(int /*shapeValue*/, bool /*side*/) {} // from the edge, or as one of the first

    void created() override;
    void started() override;
    void disabled() override;
    std::shared_ptr<GameSession> session() const override { return game; }
    void beginFirstRound() override { start(beginGame(0)); }
    void newRound() override;
    bool mayMove() const override { return isDealt && RoundController::mayMove(); }
    const char* highScoreKey() const override { return "HIGHSCORE_countingdorvo"; } // each title has a store of its own
    void showPlaying(bool isPlaying) override;
    const char* helpSeenKey() const override { return "FTUE_seen_countingdorvo"; }

    std::shared_ptr<SlidingGameSession> game;
    bool isDealt = false;

private:
    void computeBlockSize();
    engine::Routine beginGame(float delay);
    void enterBoard(bool atStart); // the waiting tile
    void spawnNextShape();
    void showScore(engine::Vec3 pos);

    int resolutionListener = 0;
};
