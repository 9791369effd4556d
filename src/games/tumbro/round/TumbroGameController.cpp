/*
 * Runs a round: it sets up board, tray and timer, deals pieces, turns drags into placements and
 * pays for cleared lines. A pickup sets heldShape, update previews where it would land, and
 * dropShape either places it or sends it home. After a placement the tray is refilled if empty,
 * and the round ends when the solver finds it complete. Interruptions go through consumeTimeout
 * before the base class handles them.
 */
#include "games/tumbro/round/TumbroGameController.hpp"
#include "core/helpers/ColorController.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Layout.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include "games/tumbro/board/TumbroAudioModel.hpp"
#include "games/tumbro/round/TumbroTimerView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "services/DeviceMonitor.hpp"

using namespace engine;

// ---- the scene begins

void TumbroGameController::created()
{
    RoundController::created();
    game = GameSession::continueOrBegin<TumbroGameSession>();
    game->setDefaultParams();
    solver.setupGrid(gameGrid);
    gameGrid->audioModel = spawner->audioModel = audioModel;
    timerView->setStage(-1, false, {});
}

void TumbroGameController::started()
{
    // The match rules go in before the round time is read here and timeoutMax in beginGame, so
    // that both can follow them.
    if (MultiplayerModel::IsMatchInProgress()) game->addParams(MultiplayerModel::GetMatchRules());
    setRoundTime(game->roundTime);
    timerReset();
    colors->setTheme(ColorController::Dark, true); // the hue walk of the pieces begins anew
    gameGrid->setupGrid(gridCols, gridRows, game);
    computeBlockSize();
    spawner->warmup();
    timerView->warmup();
    dorvoTimerView->arrangeGrid(gameGrid);
    resolutionListener = DeviceMonitor::onResolutionChanged->add(*this, &TumbroGameController::computeBlockSize);
    // On this path beginGame is not started here; the help comes first.
    if (!wasHelpSeen()) return viewHelp(true);
    inputPause(true);
    start(beginGame(1));
}

void TumbroGameController::disabled() { DeviceMonitor::onResolutionChanged->remove(resolutionListener); }

void TumbroGameController::computeBlockSize()
{
    dorvoSize = Vec2(cellFit.cell(rect().width(), gameGrid->rect().rect().size()));
    gridLayout->cellSize = dorvoSize;
    gridLayout->spacing = dorvoSpacing;
    // Ten cells of 40 with nine gaps of 4 take 436; on a board 450 wide that leaves 7 at the left.
    const float all = dorvoSize.x * float(gridCols) + dorvoSpacing.x * float(gridCols - 1);
    gridLayout->left = (gameGrid->rect().width() - all) / 2;
    gridLayout->arrange();
    gameGrid->setGridSize(dorvoSize, dorvoSpacing);
}

// ---- a round

Routine TumbroGameController::beginGame(float delay)
{
    if (delay > 0) co_await seconds(delay);
    timeoutRemain = game->timeoutMax;
    audioModel->PlayMusicPregame();
    timerView->setStage(timeoutRemain, false, {});
    // Must come before the deal, as the pieces are built and centred with this size.
    spawner->setCellSize(dorvoSize, dorvoSpacing);
    spawner->spawnShapes(Ref<IDragGameDelegate>(this));
    beginRound();
}

void TumbroGameController::newRound()
{
    // The held piece is let go before the tray is cleared, so that heldShape does not point at a
    // piece already given back.
    sendHome();
    spawner->clearShapes();
    spawner->clearSplashes();
    gameGrid->setupGrid(gridCols, gridRows, game);
    dorvoTimerView->forgetBonuses();
    start(beginGame(0));
}

void TumbroGameController::showPlaying(bool isPlaying)
{
    if (!isPlaying) sendHome();
    gameGrid->frame->color = isEnding ? Colors::coralRamp.base : gameGrid->frameColor;
}

bool TumbroGameController::pickupShape(DraggableShape& shape, bool)
{
    if (!isInputActive()) return false;
    // Asked before firstMove, while hasMoved still tells whether this pickup is the round's first.
    if (!hasMoved) audioModel->swapToGameMusic();
    firstMove();
    heldShape = shape;
    shape.pickup(*inPlayPanel);
    audioModel->Play(audioModel->shapePickup);
    return true;
}

void TumbroGameController::dragShape(DraggableShape& shape)
{
    // Input can be switched off in the middle of a drag; the piece then goes home instead of
    // following the finger.
    if (!isInputActive()) return sendHome();
    shape.drag();
}

// Also while the finger rests: the piece has risen since the last event, and falls from where it is seen.
void TumbroGameController::update()
{
    RoundController::update();
    if (heldShape)
        gameGrid->updateDragCells(*heldShape, gameGrid->nudgeGridPos(*heldShape, gameGrid->getGridPos(*heldShape)));
}

void TumbroGameController::dropShape(DraggableShape& shape, bool)
{
    // The same calculation as in update, so the piece lands on the cells that the preview shows.
    const GameGrid::Cell pos = gameGrid->nudgeGridPos(shape, gameGrid->getGridPos(shape));
    if (isInputActive() && gameGrid->canPlaceShape(shape, pos)) {
        audioModel->Play(audioModel->shapePlaced);
        // The placement counts only when the callback runs. Until then heldShape stays set, and
        // the shape must stay alive because the callback holds a reference to it.
        return shape.place(gameGrid->getWorldPos(pos), false, 0, [this, &shape, pos] { shapePlaced(shape, pos); });
    }
    audioModel->Play(audioModel->shapeDropped, shape.cells);
    sendHome();
}

void TumbroGameController::sendHome()
{
    gameGrid->clearDragCells();
    if (heldShape) heldShape->drop(true);
    heldShape = nullptr;
}

void TumbroGameController::shapePlaced(DraggableShape& shape, GameGrid::Cell pos)
{
    // Noted before the board takes the piece over; the points for the piece and for a single line
    // both start from here.
    const Vec3 from = shape.transform().position();
    heldShape = nullptr;
    gameGrid->clearDragCells();
    const float placed = gameGrid->placeShape(shape, pos, *inPlayPanel);
    timerView->setScore(game->score, true, from);
    payClears(gameGrid->checkFills(placed), from);
    // Has to precede updateSolver, which deals anew only when this list is empty.
    spawner->placeShape(shape);
    // Only switched off: deactivate would also send the images in its cellList back to the pool.
    shape.object().setActive(false);
    updateSolver();
}

void TumbroGameController::payClears(int lines, Vec3 from)
{
    // A placement that clears nothing breaks the streak.
    if (lines == 0) return game->resetStreak();
    if (lines == 1) {
        timerView->setScore(game->score, true, from);
    } else {
        // Bonus pictures and sounds count differently: three lines use picture 2 and sound 1, two
        // lines use picture 1 and sound 0.
        dorvoTimerView->setDorvoScoreWithBonus(game->score, lines - 1, true);
        audioModel->Play(audioModel->scoreBonuses, lines - 2);
    }
    // Streaks pay from 2 on, which uses index 0 for both picture and sound. This comes on top of
    // what the lines have just paid.
    if (game->streak < 2) return;
    game->scoreStreak();
    dorvoTimerView->setDorvoScoreWithBonus(game->score, game->streak - 2, false);
    audioModel->Play(audioModel->scoreStreaks, game->streak - 2);
}

void TumbroGameController::updateSolver()
{
    // Refilled before the solver is asked, so that an emptied tray is not what it judges.
    if (spawner->shapes.empty()) spawner->spawnShapes(Ref<IDragGameDelegate>(this));
    if (solver.checkGameComplete()) endSoon(Reason::NoMoves);
}

// ---- the end

void TumbroGameController::timeout()
{
    consumeTimeout();
    RoundController::timeout();
}

void TumbroGameController::playEnds(Reason reason)
{
    RoundController::playEnds(reason);
    // Only a round without moves dims the tray and recolours the frame; any other end just plays
    // its sound.
    if (reason != Reason::NoMoves) return void(audioModel->Play(audioModel->timesUp));
    constexpr float dead = 0.5f;
    spawner->fade(dead);
    gameGrid->frame->color = Colors::steelRamp.base;
    audioModel->Play(audioModel->cantPlace);
}

void TumbroGameController::clearHighScores()
{
    Store::remove(highScore);
    for (const char* part : {"", "Day", "Year"}) Store::remove(std::string(topToday) + part);
}

// ---- interruptions: a match may grant only a few that stop the clock

void TumbroGameController::consumeTimeout()
{
    if (timeFlowing) { // also while it stands because the last question fades
        // Decided before the count goes down, so the last timeout still stops the clock: with 1
        // left the pause is allowed and 0 remain, and the next one is refused. A negative number
        // is allowed each time and never counted down.
        allowTimePause = timeoutRemain != 0;
        if (timeoutRemain > 0) timerView->setStage(--timeoutRemain, false, {});
    }
    if (game->timeoutMax < 0) return; // the dialogs have their own words then
    for (const auto& dialog : {pauseGameDialog, endGameDialog}) dialog->setTimeouts(timeoutRemain, allowTimePause);
}

void TumbroGameController::requestPauseGame()
{
    // Charged before the base class acts, since consumeTimeout has to see whether the clock is
    // still running.
    if (mayInterrupt()) consumeTimeout();
    RoundController::requestPauseGame();
}
void TumbroGameController::requestEndGame()
{
    // An end request that follows another question is not charged again.
    if (mayInterrupt() && !followsQuestion()) consumeTimeout();
    RoundController::requestEndGame();
}
void TumbroGameController::viewHelp(bool forced)
{
    // Forced help, as before a first round, costs no timeout.
    if (!forced && isInputActive()) consumeTimeout();
    RoundController::viewHelp(forced);
}
void TumbroGameController::appPaused()
{
    if (mayInterrupt()) consumeTimeout();
    RoundController::appPaused();
}

RoundAudioModel* TumbroGameController::sounds() const { return audioModel.get(); }
void TumbroGameController::musicStopped(bool) { audioModel->StopMusic(false); }

void TumbroGameController::describe(Description& values) const
{
    RoundController::describe(values);
    values("timeouts", timeoutRemain);
    values("held", bool(heldShape));
}
