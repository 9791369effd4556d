/*
 * Runs a sliding number round from the opening tiles to the summary, with hooks for what differs
 * between titles. The session is made first, then match rules and the grid are set up, and the
 * round begins at once or after the help. Each drop that counts brings in the waiting tile, queues
 * another and looks for a stuck board. The clock, a stuck board and the player's own choice all
 * lead to endGame(), which acts once a round; `isEnding` and `gameEnded` keep these ways apart
 * until beginGame() clears them.
 */
#include "games/blockpuzzles/SlidingGameController.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Log.hpp"
#include "engine/ui/Input.hpp"
#include "frame/BestScores.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/ScoreSummaryView.hpp"
#include "games/blockpuzzles/SlidingBoardLayout.hpp"
#include "games/blockpuzzles/SlidingShapeSpawnerView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "services/CrashHandler.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <cmath>

using namespace engine;

namespace {
constexpr const char* highScoreKey = "HIGHSCORE_countingdorvo"; // of both titles; each has a store of its own
constexpr int dealtMaximum = 20; // as if the board had reached it: too little for tiles out of turn
} // namespace

bool isStuck(SlidingGameGrid& grid)
{
    using Dir = Anims::SlideDir;
    // One movable row in one direction is enough for the board not to be stuck.
    return !grid.computeMoveableRows(Dir::Right) && !grid.computeMoveableRows(Dir::Left) &&
           !grid.computeMoveableRows(Dir::Down) && !grid.computeMoveableRows(Dir::Up);
}

// ---- the scene begins

void SlidingGameController::created()
{
    CrashHandler::GameInProgress = true;
    Input::setMultiTouch(false);
    // The session has to exist before its round time is read below.
    game = makeSession();
    game->setDefaultParams();
    timerView->setDelegate(this);
    Extensions::Deactivate(helpView);
    timerView->setStage(0, false, {});
    timerView->setScore(0, false);
    setRoundTime(game->roundTime);
    timerReset();
}

void SlidingGameController::started()
{
    readMatchRules();
    // Set again, because created() used the time from before the match rules were read.
    setRoundTime(game->roundTime);
    gameGrid->setupGrid(this, gridCols, gridRows);
    gameGrid->setGridColor(Tint::Paused);
    computeBlockSize();
    resolutionListener = DeviceMonitor::onResolutionChanged->add(*this, &SlidingGameController::computeBlockSize);
    // On a first visit the round waits for instructionsDone().
    if (!wasHelpSeen()) return viewHelp(true);
    inputPause(true);
    start(beginGame(1));
}

// Keeps a later change of resolution from calling a controller that is disabled.
void SlidingGameController::disabled() { DeviceMonitor::onResolutionChanged->remove(resolutionListener); }

void SlidingGameController::readMatchRules()
{
    if (!MultiplayerModel::IsMatchInProgress()) return;
    // A rule that the match doesn't name is passed on as -1.
    Texts rules = MultiplayerModel::GetMatchRules();
    game->addParams(Tools::getFloat("RoundTime", rules, -1), Tools::getFloat("ScoreSpawnValue", rules, -1),
                    Tools::getFloat("ScoreMergeValue", rules, -1), Tools::getFloat("ScoreHighValue", rules, -1));
}

// As large as the width allows, unless the board's own rectangle is too low for that.
void SlidingGameController::computeBlockSize()
{
    float width = clamp01((layoutTall ? gridWidthPct : gridWidthPctWide) / 100);
    float height = clamp01((layoutTall ? gridHeightPct : gridHeightPctWide) / 100);
    float count = float(fitDorvoStackCount), whole = rect().width();
    float used = clamp01(gridWidthPct / 100) * whole;
    float tile = used / count;
    float limit = std::min(width * gameGrid->rect().width(), height * gameGrid->rect().height()) / count;
    // In a tall layout with a width of 400, 80 percent and a count of 4, a tile is 80. If the
    // board's rectangle allows only 60.5, it becomes 60. The spacing shares out the 80 left over,
    // 80 / 6 rounded down to 13, and doesn't grow when the tile shrinks.
    if (tile > limit) tile = std::floor(limit);
    float spacing = std::floor((whole - used) / (count + 2));
    gameGrid->setGridSize(Vec2(tile), Vec2(spacing));
    spawner->setCellSize(Vec2(tile));
    boardLayout->fit(tile, spacing);
}

void SlidingGameController::instructionsDone()
{
    // The help can close before the first round or during one; `gameBegun` tells which.
    if (!gameBegun)
        start(beginGame(0));
    else
        resumePlay();
}

void SlidingGameController::showPlaying(bool isPlaying)
{
    gameGrid->setGridColor(isPlaying ? Tint::Ready : Tint::Paused);
}

// ---- a round

Routine SlidingGameController::beginGame(float delay)
{
    gameBegun = true;
    // Lets timeout() and endGame() act again after an earlier round.
    gameEnded = isEnding = isDealt = false;
    if (delay > 0) co_await seconds(delay);
    roundBegins();
    timerView->setStage(0, false, {});
    timerReset();
    game->resetScore();
    timerView->setScore(game->score, false);
    resumePlay();
    for (int i = 0; i < startTileCount(); i++) {
        dealTile();
        co_await seconds(gameStartDelayStep);
    }
    // Queued before the first move, so a tile is already waiting when that move is dropped.
    spawner->spawnNextShape(dealtMaximum, true);
    isDealt = true;
    resumePlay();
}

// Each opening tile is queued and taken at once, so none is left waiting between two deals.
void SlidingGameController::dealTile()
{
    spawner->spawnNextShape(dealtMaximum, false);
    SlidingShape& shape = *spawner->getNextShape(true);
    enterBoard(shape, true, false);
    tileEntered(shape.faceValue, true);
}

void SlidingGameController::enterBoard(SlidingShape& shape, bool anyPos, bool slidesIn)
{
    shape.pickup(inPlayPanel);
    // Undoes the scale of the holder for the next tile, which follows the tile size.
    shape.transform().setLocalScale(1);
    gameGrid->addShape(shape, anyPos, slidesIn);
    gameGrid->updateIndicators();
}

void SlidingGameController::spawnNextShape()
{
    // Covers the case that no tile is waiting.
    if (!spawner->getNextShape(false)) spawner->spawnNextShape(gameGrid->maxValue, true);
    if (SlidingShape* shape = spawner->getNextShape(true)) {
        enterBoard(*shape, !entersAtEdge(), entersAtEdge());
        tileEntered(shape->faceValue, false);
    } else {
        Log::error("ERROR: Failed to spawn a new shape");
    }
    spawner->spawnNextShape(gameGrid->maxValue, true);
    // Checked after the tile has entered, as it may take the last open cell. If the end is already
    // under way, as after a drop that came past the clock, no second one is set off.
    if (!isStuck(*gameGrid) || isEnding) return;
    stopPlay();
    showNoMoves();
    endSoon(Reason::NoMoves);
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
// A drag that began before a pause or the end of the clock still counts; once the summary shows the score, it doesn't.
void SlidingGameController::dropGrid(SlidingGameGrid& grid)
{
    if (gameEnded)
        grid.cancelDrag();
    else if (grid.dropGrid())
        spawnNextShape();
}

// This and the two below score in the session first, then show the new total at the place where
// the points were earned.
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

// ---- the end

void SlidingGameController::stopPlay()
{
    isEnding = true;
    inputPause(true);
    timerPause();
    gameGrid->setGridColor(Tint::Done);
}

void SlidingGameController::endSoon(Reason reason)
{
    // The function holds a reference of its own to the controller for the length of the delay.
    start(Anims::delay(gameEndDelay, [self = Ref(*this), reason] { self->endGame(reason); }));
}

void SlidingGameController::timeout()
{
    // A stuck board may have begun the end just before the clock ran out.
    if (isEnding) return;
    stopPlay();
    showTimeout();
    endSoon(timeoutReason());
}

SlidingGameController::Reason SlidingGameController::reasonFor(int reasonCode) const
{
    return reasonCode == 3 ? Reason::Unknown : GameSession::reasonOf(reasonCode);
}
void SlidingGameController::confirmEndGame(int reasonCode) { endGame(reasonFor(reasonCode)); }

void SlidingGameController::endGame(Reason reason)
{
    // The first call wins: if the player confirms the end during the delay, the delayed call does
    // nothing and its reason is dropped.
    if (gameEnded) return;
    gameEnded = true;
    stopPlay();
    for (const auto& dialog : {endGameDialog, pauseGameDialog}) dialog->hide(true);
    roundEnds(reason);
    int score = game->roundedScore();
    // The score is recorded before the summary opens, which shows the best results that come back.
    const BestScores best = BestScores::record(score, highScoreKey, todayKey());
    Extensions::Activate(scoreSummaryView);
    scoreSummaryView->show(this, reason, score, 0, 0, best.allTime, best.today);
    trackGameDone(score, reason);
}

void SlidingGameController::saveGame()
{
    musicStopped(true);
    submitRound(game, Colors::white());
}
void SlidingGameController::exitGame() { leaveRound(Colors::white()); }

// Only shows the ad; the old board is cleared in beginNewGame().
void SlidingGameController::startNewGame() { Ads::Instance().showInterstitial(Ref<IAdDisplayDelegate>(this)); }
void SlidingGameController::adShown()
{
    inputPause(true);
    timerPause();
    musicPaused();
}
void SlidingGameController::beginNewGame()
{
    // Comes first, so that a deal still under way doesn't go on into the new round.
    stopRoutines();
    timerView->clearEffects();
    gameGrid->setGridColor(Tint::Paused);
    gameGrid->setupGrid(this, gridCols, gridRows);
    musicStopped(false);
    // A tile left waiting from the last round would otherwise be the first to enter.
    spawner->clearShapes();
    start(beginGame(0));
}

void SlidingGameController::describe(Description& values) const
{
    TimedGameController::describe(values);
    values("begun", gameBegun);
    values("ended", gameEnded);
}
