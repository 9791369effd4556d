/*
 * Runs a round from dealing to the last move. beginGame puts the starting tiles on the board and
 * one more in the waiting view; from then on a drop that moves something lets the waiting tile in,
 * makes the next one and asks whether a move is left. The grid works out what a drag does and
 * reports scores back here, which go to the session first and then to the timer view.
 */
#include "games/sliding/SlidingGameController.hpp"
#include "engine/base/Log.hpp"
#include "engine/ui/Input.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/sliding/SlidingBoardLayout.hpp"
#include "games/sliding/SlidingShapeSpawnerView.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <cmath>

using namespace engine;

namespace {
constexpr int dealtMaximum = 20; // as if the board had reached it: too little for tiles out of turn
} // namespace

// ---- the scene begins

void SlidingGameController::created()
{
    RoundController::created();
    game = makeSession();
    game->setDefaultParams();
    timerView->setDelegate(this);
    timerView->setStage(0, false, {});
}

void SlidingGameController::started()
{
    // A match's rules go in before roundTime is read, so that they can change the clock.
    if (MultiplayerModel::IsMatchInProgress()) game->addParams(MultiplayerModel::GetMatchRules());
    setRoundTime(game->roundTime);
    timerReset();
    gameGrid->setupGrid(this, gridCols, gridRows);
    gameGrid->setGridColor(GridColorState::Paused);
    computeBlockSize();
    resolutionListener = DeviceMonitor::onResolutionChanged->add(*this, &SlidingGameController::computeBlockSize);
    // With the help still unseen no round starts here; that is left to beginFirstRound().
    if (!wasHelpSeen()) return viewHelp(true);
    inputPause(true);
    start(beginGame(1));
}

void SlidingGameController::disabled() { DeviceMonitor::onResolutionChanged->remove(resolutionListener); }

void SlidingGameController::computeBlockSize()
{
    const float whole = rect().width();
    const Vec2 dorvoSize(cells.cell(whole, gameGrid->rect().rect().size()));
    // What the cells leave over is shared out and rounded down, so the spacing is a whole number.
    const Vec2 dorvoSpacing(std::floor((whole - cells.usedWidth(whole)) / (cells.fitDorvoStackCount + 2)));
    gameGrid->setGridSize(dorvoSize, dorvoSpacing);
    spawner->setCellSize(dorvoSize);
    boardLayout->fit(dorvoSize.x, dorvoSpacing.x);
}

void SlidingGameController::showPlaying(bool isPlaying)
{
    gameGrid->setGridColor(isPlaying  ? GridColorState::Ready
                           : isEnding ? GridColorState::Done
                                      : GridColorState::Paused);
}

// ---- a round

Routine SlidingGameController::beginGame(float delay)
{
    // Holds mayMove() at false until the last tile is dealt.
    isDealt = false;
    if (delay > 0) co_await seconds(delay);
    roundBegins();
    timerView->setStage(0, false, {});
    beginRound();
    for (int i = 0; i < startTileCount(); i++) {
        spawner->spawnNextShape(dealtMaximum, false);
        enterBoard(true);
        co_await seconds(gameStartDelayStep);
    }
    spawner->spawnNextShape(dealtMaximum, true);
    isDealt = true;
    resumePlay();
}

void SlidingGameController::enterBoard(bool atStart)
{
    SlidingShape* const shape = spawner->getNextShape(true);
    if (!shape) return Log::error("ERROR: Failed to spawn a new shape");
    // Starting tiles take any open cell and pop up there, in either title; only later ones may
    // slide in from the edge.
    const bool slidesIn = !atStart && entersAtEdge();
    shape->pickup(getAnimationPanel());
    shape->transform().setLocalScale(1);
    gameGrid->addShape(*shape, !slidesIn, slidesIn);
    gameGrid->updateIndicators();
    playShapeSpawn(shape->faceValue, !atStart);
}

void SlidingGameController::spawnNextShape()
{
    if (!spawner->getNextShape(false)) spawner->spawnNextShape(gameGrid->maxValue, true);
    enterBoard(false);
    // The tile that just came in may have raised maxValue, so the next one is made after it.
    spawner->spawnNextShape(gameGrid->maxValue, true);
    // Asked with the new tile in place, as it may fill the last cell; a full board goes on while
    // two tiles can still merge.
    if (gameGrid->checkGameComplete()) endSoon(Reason::NoMoves);
}

bool SlidingGameController::beginDrag(SlidingGameGrid& grid)
{
    if (!isInputActive()) return false;
    grid.beginDrag();
    return true;
}
void SlidingGameController::dragGrid(SlidingGameGrid& grid)
{
    if (isInputActive()) grid.drag();
}
// What is let go behind a question moves nothing. A drag begun in time still counts after the end, until the summary.
void SlidingGameController::dropGrid(SlidingGameGrid& grid)
{
    const bool isMeant = isEnding ? !gameEnded && !Input::wasInterrupted() : isInputActive();
    if (!isMeant) return grid.cancelDrag();
    // A drag that was too short, or had no line to move, returns false and brings no new tile.
    if (grid.dropGrid()) spawnNextShape();
}

void SlidingGameController::scoreSpawn(int value, Vec3 pos)
{
    game->scoreSpawn(value);
    showScore(pos);
}
void SlidingGameController::scoreMerge(int value, Vec3 pos)
{
    game->scoreMerge(value);
    showScore(pos);
}
void SlidingGameController::scoreHighValue(int value, Vec3 pos)
{
    game->scoreHighVal(value);
    showScore(pos);
}
void SlidingGameController::showScore(Vec3 pos) { timerView->setScore(game->score, true, pos); }

void SlidingGameController::warnTime(int mins, int) { gameGrid->bounceGrid(mins <= 0); }

void SlidingGameController::newRound()
{
    gameGrid->setGridColor(GridColorState::Paused);
    // Setting up the grid destroys the tiles on it; the waiting one is not there and is cleared
    // apart.
    gameGrid->setupGrid(this, gridCols, gridRows);
    spawner->clearShapes();
    start(beginGame(0));
}
