/*
 * Runs a match-3 round from the deal to the bonus at the end. A round fills the board, shows the
 * goals and then goes through turns: a swap that marks something begins one, and once the board
 * has settled the end of the turn decides between a win, no moves left, a shuffle and the next
 * turn. The state and the open pregame view decide whether the player may move. Pause and end
 * requests made during a turn can be kept until it is done. Long steps are routines, which have to
 * be stopped before another round starts.
 */
#include "games/match3/round/MatchRoundController.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include <algorithm>

using engine::frame;
using engine::Ref;
using engine::Routine;
using engine::seconds;
using Flavor = MatchGameFlavorView::Event;
using Impact = AudioModel::Impact;

void MatchRoundController::created()
{
    RoundController::created();
    instance = Ref<MatchRoundController>(this);
    gameGrid->audioModel = audioModel;
    pregameView->object().setActive(false);
    // While the pregame view is open it counts as a cover, and dismissing it skips the view
    // instead of leaving the round.
    addCover([view = pregameView] { return view && view->isOpen(); }, [view = pregameView] { view->skip(); }, false);
    pregameView->closed.add([self = Ref(this)] { self->resumePlay(); });
}

MatchRoundController::Facts MatchRoundController::facts() const
{
    const MatchRoundSession& game = matchSession();
    // One number for both kinds of progress: a goalCount of 2 with 7 scored gives 27.
    return {.gameScore = game.roundedScore(),
            .gameMoves = game.movesRemain,
            .gameGoals = game.goalsScored() + 10 * game.goalCount};
}

// ---- the board

void MatchRoundController::setupGrid()
{
    MatchTileSpawner::get().resetRandomSeeds();
    layout = activeCatalog().getLayout(boardCatalogVersion, useBoardLayout);
    // The same goal goes to the grid and to the counter below; two separate draws would make them
    // count different things.
    const MatchGoalModel& goal = adjustGoal(*layout->randomGoal(isMultiEntryMode(), isEasyMode()));
    gameGrid->setupGrid(this, this, layout, goal);
    currentGoal.setModel(this, goal, *gameGrid);
    currentGoal.audioModel = audioModel;
}

// The order matters: the goal's counts are read off the filled board, and the goals are shown from
// those counts. The state stays PreGame, which keeps input off, until the final turnDone.
Routine MatchRoundController::beginGame(float delay)
{
    setState(State::PreGame);
    timeEnded = blockTimeout = false;
    waiting = Request::None;
    const bool hasMove = fillBoard();
    currentGoal.setupTileCounts(gameGrid->objectiveModelCounts, gameGrid->overlayTiles, gameGrid->objectiveModels,
                                gameGrid->spawnModel);
    co_await boardDealt();
    audioModel->PlayMusic(audioModel->pregameMusic, true, true);
    timerView->setStage(0, false, {});
    showGoals();
    beginRound();
    // The round has been begun by now, so a hopeless board ends it in the usual way, with its
    // reason.
    if (!hasMove) {
        endSoon(Reason::NoMoves);
        co_return;
    }
    if (delay > 0) co_await seconds(delay);
    while (!gameGrid->areTilesAtRest()) co_await frame(); // one tapped as it falls would stay in the air
    turnDone();
}

// Deals again until the solver finds a move, a hundred times at most so that an impossible layout
// can't hang the game. Each locked deal is cleared, so after a failure the board is empty.
bool MatchRoundController::fillBoard()
{
    constexpr int mostFills = 100;
    for (int i = 0; i < mostFills; i++) {
        gameGrid->fillRandom();
        if (!activeSolver().checkBoardLocked()) return true;
        engine::Log::info("BOARD LOCKED on start");
        gameGrid->clearBoard(false);
    }
    engine::Log::error("the board '{0}' can't be filled so that there is a move", layout->name);
    return false;
}

void MatchRoundController::showGoals()
{
    goalView->show(currentGoal);
    goalView->updateGoalSprites();
    // The flag is used up by the first test, so it suppresses the pregame view for one round only,
    // whatever the view itself says.
    if (std::exchange(suppressPregame, false) || !pregameView->readyToShow())
        return pregameView->object().setActive(false);
    pregameView->object().setActive(true);
    pregameView->beginAnimation();
}

void MatchRoundController::newRound()
{
    // Routines of the grid may still be working on tiles that the next line removes.
    gameGrid->stopRoutines();
    gameGrid->clearBoard(false);
    MatchTileSpawner::get().clearEffects();
    currentGoal.reset();
    MatchGameFlavorView::Restart();
    start(beginGame(0));
}

void MatchRoundController::stepBoard(int step)
{
    const auto& catalog = activeCatalog();
    const int count = int(catalog.layouts.size());
    // A negative choice means that none was made, so counting starts from the board in play, or
    // from 0 if the catalog doesn't know it.
    const int at = useBoardLayout < 0 ? std::max(0, catalog.getLayoutIndex(layout)) : useBoardLayout;
    // The count is added because a remainder can be negative: one step back from 0 among 5 boards
    // is (0 - 1 + 5) % 5 = 4. A step back may not exceed the count.
    useBoardLayout = (at + step + count) % count;
    suppressPregame = true;
    rebuildBoardLayout();
}

// Goes further than a new round: the layout and the goal are chosen again, and only then is the
// board filled.
void MatchRoundController::rebuildBoardLayout()
{
    gameGrid->stopRoutines();
    gameGrid->resetBoard();
    setupGrid();
    resetAndBegin();
}

void MatchRoundController::resetAndBegin()
{
    // Ends what the old round still has running, such as a delayed start or a shuffle, which would
    // otherwise act on the new one.
    stopRoutines();
    musicStopped(false);
    newRound();
}

// ---- turns

void MatchRoundController::registerFirstInput()
{
    // Later moves change nothing; the first one replaces the pregame music.
    if (hasMoved) return;
    firstMove();
    audioModel->swapMusic(audioModel->music);
}

bool MatchRoundController::isMatchInputActive() const
{
    // Ready alone isn't enough: it can be set while the player still reads the pregame view.
    return isInputActive() && state == State::Ready && !pregameView->isOpen();
}

void MatchRoundController::swapStarted()
{
    registerFirstInput();
    inputPause(true);
    setState(State::SwappingTiles);
    audioModel->PlayRandomPitch(audioModel->tileSwap, 0);
}

bool MatchRoundController::swapFinished(MatchCell cellA, MatchCell cellB)
{
    // The marks made here are those that the turn clears. Without any, no turn begins and the
    // caller learns it from the false.
    if (activeSolver().markClearsFromTile(cellA, cellB) < 1) {
        audioModel->PlayRandomPitch(audioModel->tileSwapFail, 0);
        return false;
    }
    beginTurn();
    return true;
}

void MatchRoundController::showHintTiles()
{
    MatchCell a = noCell, b = noCell;
    // Both cells keep noCell if the solver sets none.
    activeSolver().getHintCells(a, b);
    gameGrid->showHintTiles(a, b);
}

void MatchRoundController::turnDone()
{
    if (gameEnded) return;
    setState(State::Ready);
    resumePlay();
    // Emptied before the request is made again: if that one has to wait once more, clearing
    // afterwards would lose it.
    const Request request = std::exchange(waiting, Request::None);
    if (request == Request::Pause) requestPauseGame();
    if (request == Request::End) requestEndGame();
}

// The order is the rule of the game: a goal reached with the last move, or after the time has run
// out, is still a win. Once the time has ended, neither missing moves nor a locked board matters
// any more.
Routine MatchRoundController::finishTurn(int moves, bool endsWithoutMoves)
{
    if (gameEnded) co_return;
    if (currentGoal.isComplete(moves))
        co_await winRound();
    else if (timeEnded)
        turnDone();
    else if (endsWithoutMoves && currentGoal.isOutOfMoves(moves))
        endSoon(Reason::NoMoves);
    else
        co_await ensureMove();
}

// Shuffles until there is a move. The board is tested before each shuffle and after the last, so
// ten shuffles mean eleven tests, and the eleventh failure ends the round.
Routine MatchRoundController::ensureMove()
{
    constexpr int mostShuffles = 10;
    for (int i = 0; activeSolver().checkBoardLocked(); i++) {
        if (i == mostShuffles) {
            engine::Log::error("no shuffle of the board '{0}' has a move", layout->name);
            endSoon(Reason::NoMoves);
            co_return;
        }
        MatchGameFlavorView::triggerEvent(Flavor::BoardLocked);
        matchTimerView->spawnBoardLocked();
        co_await seconds(gameGrid->lockedBoardClearDelay);
        co_await gameGrid->clearLockedBoard();
        co_await seconds(gameGrid->lockedBoardRefillDelay);
        co_await gameGrid->refillAfterLocked();
        while (!gameGrid->areTilesAtRest()) co_await frame();
        boardReshuffled();
        // The round may have ended during the waits above; turnDone then returns at once if the
        // game has ended.
        if (isOver()) break;
    }
    turnDone();
}

// ---- what the player presses meanwhile

bool MatchRoundController::mustWait(Request request)
{
    if (!mayInterrupt() || !isTurnUnderWay()) return false;
    waiting = request;
    return true;
}
void MatchRoundController::requestPauseGame()
{
    if (!mustWait(Request::Pause)) RoundController::requestPauseGame();
}
// Who left the program in a turn has had his pause.
void MatchRoundController::requestUnpauseGame()
{
    waiting = Request::None;
    RoundController::requestUnpauseGame();
}
void MatchRoundController::requestEndGame()
{
    if (!mustWait(Request::End)) RoundController::requestEndGame();
}

// Nothing covers the banner that ends the round.
void MatchRoundController::showTips()
{
    if (isInPlay()) goalView->showTip();
}

// ---- the end

void MatchRoundController::timeout()
{
    // A round that is already ending, by a win for instance, keeps its reason.
    if (isEnding) return;
    timeEnded = true;
    RoundController::timeout();
}

Routine MatchRoundController::winRound()
{
    // Holds the clock's end off while the bonuses are counted. If this routine is stopped on the
    // way, beginGame clears the flag.
    blockTimeout = true;
    endSoon(Reason::Complete);
    scoreGoalComplete();
    Vec3 place;
    goalView->getGoalPosition(-1, place);
    // Takes the height of the goals but the middle of the screen's width.
    place.x = 0;
    matchTimerView->setMatchScoreWithBonus(session()->score, MatchTimerView::BonusType::AllGoalsComplete, 1, place);
    co_await scoreBoardPowerups();
    co_await scoreExtraMoves();
    co_await seconds(gameEndDelayMin);
    blockTimeout = false;
}

// Fires the specials left on the board one by one, half a second apart, while a second routine
// clears and refills. The search starts anew each time, as a blast can use up other specials or a
// refill can bring new matches. It is over when there are no specials and the grid is stable.
Routine MatchRoundController::scoreBoardPowerups()
{
    gameGrid->setCascadeActive(true);
    engine::RoutineHandle cascades = start(animateClearsAtEnd());
    while (gameGrid->hasPowerupTiles() || !gameGrid->isGridStable()) {
        if (const MatchTile* tile = gameGrid->findPowerupTile(true)) {
            gameGrid->triggerCell(tile->gridPos, MatchGameGrid::RefillLength::Short, false, false);
            co_await seconds(0.5f);
        } else {
            co_await frame();
        }
    }
    // That routine loops forever and would go on clearing the board during the results.
    cascades.stop();
}

// Never ends by itself.
Routine MatchRoundController::animateClearsAtEnd()
{
    while (true) {
        activeSolver().markClearsAuto();
        co_await activeSolver().triggerMarkedClears();
        // Refills at least once after each clearing, then on every frame until nothing moves, so
        // that the next marking sees a settled grid.
        do {
            gameGrid->refill();
            co_await frame();
        } while (!gameGrid->isGridStable());
    }
}

void MatchRoundController::playEnds(Reason reason)
{
    RoundController::playEnds(reason);
    pregameView->explainerView->skipAll();                             // the clock has run on behind the tips
    // When the time runs out a turn may still be under way, so its state is left alone.
    if (reason != Reason::Timeout) setState(State::AnimatingPostGame); // the turn is over
    if (reason == Reason::Complete) {
        MatchGameFlavorView::triggerEvent(Flavor::GameCompleted);
        audioModel->Play(audioModel->goalCompleteAll);
    } else if (reason == Reason::NoMoves) {
        MatchGameFlavorView::triggerEvent(Flavor::OutOfMoves);
        audioModel->Play(audioModel->gameDoneNoMoves);
    } else {
        MatchGameFlavorView::triggerEvent(Flavor::OutOfTime);
        audioModel->Play(audioModel->timesUp);
    }
    AudioModel::TriggerImpact(Impact::Medium);
}

void MatchRoundController::roundEnds(Reason reason)
{
    // Set first, so that no move can begin while the rest is put away.
    setState(State::GameDone);
    gameGrid->cancelSelection();
    pregameView->object().setActive(false); // somebody may be reading the tips
    if (reason == Reason::NoMoves)
        audioModel->PauseMusic(true); // it was heard when they ran out
    else
        RoundController::roundEnds(reason);
}

Analytics::Properties MatchRoundController::gameDoneProperties(int score) const
{
    return {{"score", score},
            {"moves", currentGoal.model->getMoveLimit() - facts().gameMoves},
            {"board", layout->name},
            {"goals", currentGoal.model->name}};
}

void MatchRoundController::scoreSubgoalComplete(int, int, Vec3)
{
    MatchGameFlavorView::triggerEvent(Flavor::GoalCompleted);
    audioModel->Play(audioModel->goalComplete);
    AudioModel::TriggerImpact(Impact::Light);
}

void MatchRoundController::scorePowerup(PowerupType powerupType, Vec3 pos, bool)
{
    using enum MatchShapeModel::PowerupType;
    MatchGameFlavorView::powerupTriggered(powerupType);
    currentGoal.trackPowerup(powerupType, pos);
    // Read by the number of the type, so the order must be that of the enum, with an empty entry
    // where this method has no sound of its own.
    const Sound sounds[] = {{},
                            audioModel->powerupTriggerRocket,
                            audioModel->powerupTriggerRocket,
                            audioModel->comboScoreRocketDouble,
                            audioModel->comboScoreRocketTriple,
                            {},
                            audioModel->comboScoreBombDouble,
                            audioModel->powerupTriggerSpin,
                            audioModel->powerupTriggerSpinBomb,
                            audioModel->powerupTriggerSpinRocket,
                            audioModel->powerupTriggerSpinSpin};
    audioModel->Play(sounds[std::size_t(powerupType)]);
    // Plain and double bombs are left out here, as is None.
    if (powerupType != None && powerupType != Bomb && powerupType != DoubleBomb)
        AudioModel::TriggerImpact(Impact::Light);
}

void MatchRoundController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    // In the order of State, which is the index; a new state needs its name at the same place.
    constexpr const char* names[] = {"PreGame",           "Ready",   "SwappingTiles", "AnimatingClears",
                                     "AnimatingPostGame", "GameDone"};
    values("state", names[int(state)]);
    values("mayMove", isMatchInputActive());
    values("isBusy", isTurnUnderWay());
    // There is no model before the grid has been set up.
    values("goal", currentGoal.model ? currentGoal.model->name : "");
}
