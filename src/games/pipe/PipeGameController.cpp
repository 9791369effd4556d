/*
 * Runs a round of laying pipes, stage by stage. newRound resets the state and leads to a card;
 * beginRound then lays START and END, deals pieces and lets the water go. While the player drags
 * pieces, updateSolver checks the path from flowHead, and exitShape decides where the water goes
 * when it leaves a piece. Reaching END leads through advanceLevel to the bonus and the next card;
 * spills, lack of moves and the clock lead to confirmEndGame. flowActive gates both water and
 * clock, and training levels branch off in many of the steps.
 */
#include "games/pipe/PipeGameController.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/MultiplayerModel.hpp"
#include "frame/TransitionView.hpp"
#include "games/pipe/PipeFX.hpp"
#include "games/pipe/PipeFastButton.hpp"
#include "games/pipe/PipeRoundOutro.hpp"
#include "games/pipe/PipeShapeSpawnerView.hpp"
#include "games/pipe/PipeTrainingProgressModel.hpp"
#include "games/pipe/PipeTrainingSummary.hpp"
#include "presentation/motion/Pulser.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "services/CrashHandler.hpp"

using namespace engine;
using State = PipeShape::ShapeState;
using Type = PipeShape::ShapeType;

namespace {

// Reasons for the end of a round, as confirmEndGame takes them.
constexpr int byClock = 0, byLackOfMoves = 1, byCompletion = 3;
constexpr float pieceStep = 0.1f; // seconds between the pieces of the path when they are paid or drained

} // namespace

// ---- the scene begins

void PipeGameController::created()
{
    RoundController::created();
    Input::setMultiTouch(false);
    Input::setSecondPointer({});
    AudioModel::loadSettings();
    game = GameSession::continueOrBegin<PipeGameSession>();
    game->setDefaultParams();
    tuning = PipeTuningModel::load();
    training = PipeTrainingModel::load();
    solver.gameGrid = gameGrid;
    cover = Colors::black();
    gameEndDelay = 1;
}

void PipeGameController::started()
{
    // The match rules go in before newRound, which reads the round time and computes the stage
    // seeds.
    if (MultiplayerModel::IsMatchInProgress()) game->addParams(MultiplayerModel::GetMatchRules());
    timerView->setDelegate(this);
    timerView->warmup();
    fillController->setup(Ref<IPipeDragGameDelegate>(this), audioModel);
    inputPause(true);
    newRound();
}

void PipeGameController::newRound()
{
    const bool isFirst = !gameBegun;
    isStageOn = flowActive = false;
    heldShape = nullptr;
    // Cleared only for a new round. Between stages it keeps the last END, which planStage hands to
    // the search for the next plan.
    end.reset();
    effects->clearEffects();
    roundOutroView->hide(false);
    game->resetScore();
    game->computeStageSeeds();
    setRoundTime(game->roundTime);
    setTuningParams();
    prepareFlow();
    if (isTrainingLevel)
        trainingIntroView->showBackground();
    else
        roundIntroView->showBackground();
    start(beginGame(isFirst ? 1 : 0));
}

Routine PipeGameController::beginGame(float delay)
{
    // The base method is named explicitly: this class's own beginRound would start the stage at
    // once, before its card has been shown.
    RoundController::beginRound();
    // Reset per round and not per stage, so a cross filled both ways in an earlier stage still
    // counts for the training goal.
    crossDoubleFilled = false;
    if (delay > 0) co_await seconds(delay);
    audioModel->PlayMusic(audioModel->music, true, true);
    showCard();
}

// ---- a stage begins

void PipeGameController::setTuningParams()
{
    int cols = 7, rows = 7;
    // These defaults stay in force in a multiplayer match, for which neither branch below applies:
    // a board of 7 by 7, and speed 1 in stage 0, 2 in stage 2.
    float speed = 1 + 0.5f * float(game->stage);
    if (isTrainingLevel) {
        const auto& level = training.getParams(PipeTrainingModel::currentStage);
        cols = level.cols, rows = level.rows;
        speed = level.speedBase + level.speedStageScale * float(game->stage);
        game->stageMax = level.stages;
        trainingGoalTip->text = level.goalText;
        Tools::Hide(trainingGoalTip);
        Analytics::track("training Start", {{"level", *PipeTrainingModel::currentStage}, {"stage", game->stage}});
    } else if (!MultiplayerModel::IsMatchInProgress()) {
        const auto block = tuning.getParams(game->stage);
        cols = block.cols, rows = block.rows;
        // Speed grows from the first stage of the block, not of the round: with startLevel 3, base
        // 1 and scale 0.2, stage 5 gives 1 + 0.2 * 2 = 1.4. Stages before startLevel get the base.
        speed = block.speedBase + block.speedStageScale * float(std::max(0, game->stage - block.startLevel));
    }
    fillController->speedBase = speed;
    spawner->resetShapes();
    // The grid comes before the spawner's settings because the spawner takes over its cell size.
    // On 7 by 7 cells maxShapes becomes 47.
    gameGrid->setupGrid(cols, rows);
    spawner->maxShapes = cols * rows - 2; // all but START and END
    spawner->cellSize = gameGrid->cellSize;
    setStageColors();
}

void PipeGameController::setStageColors()
{
    // A training level keeps one palette through its stages, while other rounds change theirs with
    // each stage.
    colors = PipeColorModel::getColorBlockFromBase(isTrainingLevel ? *PipeTrainingModel::currentStage : game->stage);
    mainCam->background = colors.cameraBG;
    imageBG->color = colors.imageBG;
    for (const auto& image : fillColorImages) image->color = colors.shapeFill;
    spawner->colorBlock = colors;
    gameGrid->setColor(colors.gridBG, colors.gridHighlight, colors.shapeFill);
    fillController->setBorderColor(colors.shapeFill);
    fastButton->setColors(colors.shapeBG, colors.shapeFill);
    roundOutroView->setColor(colors.shapeFill);
    if (isTrainingLevel)
        trainingIntroView->setColor(colors.shapeFill, colors.imageBG);
    else
        roundIntroView->setColor(colors.shapeFill, colors.imageBG);
}

void PipeGameController::prepareFlow()
{
    game->resetStreak();
    // Must be cleared before setSpeedFast, which passes pathClosed to the button; otherwise the
    // button could still invite for the path of the stage before.
    pathClosed = isWaiting = false;
    fillController->reset();
    setSpeedFast(false);
    const int number = isTrainingLevel ? *PipeTrainingModel::currentStage : game->stage;
    // Stages count from 0 but are shown from 1, so stage 0 reads 1. A timeoutMax of 0 or more is
    // shown in place of the stage number.
    timerView->setStage(game->timeoutMax >= 0 ? game->timeoutMax : number + 1, false, {});
}

void PipeGameController::showCard()
{
    if (isTrainingLevel)
        trainingIntroView->show(PipeTrainingModel::currentStage, trainingGoalTip->text);
    else
        roundIntroView->show(game->stage, game->stageMax, timeNow);
}

void PipeGameController::beginRound()
{
    isStageOn = true;
    start(beginStage());
}

// Everything left to chance in a stage follows from its seed, in this order: the bag, START and END, further bags.
Routine PipeGameController::beginStage()
{
    constexpr float betweenEnds = 0.3f;
    // Seeding comes before the first draw, so that the same stage seed leads to the same bag and
    // the same ends.
    MultiplayerModel::Random::SetSeed(game->getStageSeed(game->stage));
    spawner->rebuildRandomSet();
    // Outside training only the first stage forgives a gap; there the water waits where it would
    // otherwise spill.
    spillSafe = isTrainingLevel ? training.getParams(PipeTrainingModel::currentStage).spillSafe : game->stage <= 0;
    const PipeStagePlan plan = planStage();
    end = plan.end;
    landStart(plan.start);
    co_await seconds(betweenEnds);
    landEnd(plan.end);
    // START and END must already lie on the grid, since the special pieces take only cells that
    // are still free.
    addSpecialPieces(plan);
    deal();
    while (isAway()) co_await frame();
    fillController->start();
    // Set before play resumes, because timerStart refuses to run the clock while flowActive is
    // false.
    flowActive = true;
    if (isTrainingLevel) start(Anims::fadeIn(Ref<Graphic>(trainingGoalTip)));
    resumePlay();
}

PipeStagePlan PipeGameController::planStage() const
{
    if (isTrainingLevel)
        if (const auto& ends = training.getParams(PipeTrainingModel::currentStage).ends) return *ends;
    // Reached in training only when the level does not fix its own ends.
    return PipeStagePlan::find(gameGrid->cols, gameGrid->rows, end);
}

PipeShape& PipeGameController::land(const PipeStagePlan::End& end)
{
    constexpr float scaleTime = 1;
    PipeShape& shape = spawner->spawnShape(end.type);
    shape.transform().setParent(inPlayPanel.get(), false);
    shape.place(*gameGrid, end.cell, false);
    shape.setState(State::BoardStatic);
    // The size is read after placing and before the animation, which starts from 0; read later, it
    // could be a size from the middle of the spring.
    const float size = shape.transform().localScale().x;
    shape.start(Anims::scale(shape.transform(), 0, size, scaleTime, 0, Anims::Modes::Spring));
    return shape;
}

void PipeGameController::landStart(const PipeStagePlan::End& start)
{
    PipeShape& shape = land(start);
    gameGrid->placeStart(shape, start.cell);
    gameGrid->showExitWarning(start.exitCell());
    fillController->setStart(shape, start.cell);
    audioModel->Play(audioModel->shapePlacedStart);
    // startPos stays put for the walks that begin at START: the light, the payment and the
    // draining. flowHead begins at the same cell but moves on with the water in exitShape.
    startPos = start.cell;
    flowHead = {start.cell};
}

void PipeGameController::landEnd(const PipeStagePlan::End& end)
{
    PipeShape& shape = land(end);
    shape.hideText(false);
    shape.setInitialColor();
    gameGrid->placeEnd(shape, end.cell);
    audioModel->Play(audioModel->shapePlacedEnd);
    endShape = shape;
}

// Later stages of a practice round have a blocker in the middle and a bridge beside it that pays a bonus.
void PipeGameController::addSpecialPieces(const PipeStagePlan& plan)
{
    if (isTrainingLevel || MultiplayerModel::IsMatchInProgress()) return;
    const auto block = tuning.getParams(game->stage);
    // Whole-number division: on 7 by 7 the middle is column 3, row 3, and the bridge goes to
    // column 4, row 4.
    const GridPosition middle{gameGrid->cols / 2, gameGrid->rows / 2};
    const auto lay = [&](const Ref<PipeShape>& original, GridPosition cell) {
        // Fixed pieces are kept away from the cells that START and END open onto, as the player
        // could not move them out of the way. A piece that does not fit is left out, not moved
        // elsewhere.
        const bool isInTheWay = cell == plan.start.exitCell() || cell == plan.end.exitCell();
        if (isInTheWay || !gameGrid->canPlaceShape(cell, false)) return;
        PipeShape& shape = spawner->spawnShape(original);
        shape.place(*gameGrid, cell, false);
        shape.setState(State::BoardStatic);
        gameGrid->placeShape(shape, cell);
    };
    if (block.blocks) lay(spawner->gameShapeTemplates[std::size_t(Type::Block)], middle);
    if (block.powerups) lay(spawner->bonusBridgeTemplate, {middle.col + 1, middle.row + 1});
}

void PipeGameController::deal()
{
    const Ref<IPipeDragGameDelegate> self(this);
    if (isTrainingLevel)
        spawner->spawnShapes(self, training.getParams(PipeTrainingModel::currentStage).shapeOrder);
    else
        spawner->spawnShapes(self);
}

// ---- the player lays pieces

bool PipeGameController::pickupShape(PipeShape& shape)
{
    if (!isInputActive()) return false;
    firstMove();
    if (!allowBoardPickup && shape.getState() == State::BoardDynamic) return false;
    // Remembered so that dropHeldShape can take the piece back when a pause or the end of the
    // clock interrupts the drag.
    heldShape = shape;
    shape.pickup(*inPlayPanel, gameGrid->dragSize);
    audioModel->Play(audioModel->shapePickup);
    gameGrid->showHighlight(shape);
    return true;
}

void PipeGameController::dragShape(PipeShape& shape)
{
    if (!isInputActive()) return dropHeldShape();
    shape.drag();
    gameGrid->showHighlight(shape);
}

void PipeGameController::dropShape(PipeShape& shape)
{
    if (!isInputActive()) return dropHeldShape();
    // Forgotten before the grid decides, so that a later interruption does not take back a piece
    // that has already been dropped.
    heldShape = nullptr;
    gameGrid->hideHighlight();
    // Three outcomes matter here: Returned changes only the sound, Laid also tells the spawner
    // that the piece has left it, and a replaced piece is scored as destroyed whatever the result.
    const PipeGameGrid::Drop drop = gameGrid->dropShape(shape, allowReplace);
    audioModel->Play(drop.result == drop.Returned ? audioModel->shapeDropped : audioModel->shapePlaced);
    if (drop.result == drop.Laid) spawner->placeShape(shape);
    if (drop.hasReplaced) {
        game->scoreDestroy();
        showScore(shape.transform().position());
    }
    updateSolver();
}

// Back to where it came from.
void PipeGameController::dropHeldShape()
{
    gameGrid->hideHighlight();
    // Emptying heldShape first makes repeated calls harmless: the second finds null and returns.
    const Ref<PipeShape> shape = std::exchange(heldShape, nullptr);
    if (!shape || !shape->isHeld()) return;
    // A piece from the spawner just drops back. One lifted from the board has to be returned to
    // its last cell and entered in the grid again, or the grid would not know of it.
    if (shape->getState() == State::DraggingFromSpawn) return shape->drop(true);
    shape->returnToGrid(*gameGrid, true);
    gameGrid->placeShape(*shape, shape->lastGridPos);
}

void PipeGameController::updateSolver()
{
    // New pieces are dealt before isOutOfMoves is asked, since that test takes the number of
    // pieces left to the player.
    if (spawner->shapes.empty()) deal();
    // The path is measured from where the water is now, not from START. Keeping the old value lets
    // the sound and the light come only when the path changes from open to closed, not with each
    // drop while it stays closed.
    const bool wasClosed = std::exchange(pathClosed, solver.isPathClosed(flowHead, end->cell));
    if (pathClosed && !wasClosed) {
        audioModel->Play(audioModel->flowPathClosed);
        showPathClosed();
        if (isTrainingLevel && training.getParams(PipeTrainingModel::currentStage).autoFastForward) setSpeedFast(true);
    } else if (wasClosed && !pathClosed)
        showPathOpen();
    fastButton->show(fillController->isSpeedFast(), pathClosed);
    if (!solver.isOutOfMoves(spawner->shapes.size())) return;
    timerView->spawnOutOfMoves();
    audioModel->Play(audioModel->cantPlace);
    endAfter(gameEndDelay, byLackOfMoves);
}

// A light runs along it.
void PipeGameController::showPathClosed()
{
    constexpr float duration = 1, step = 0.03f;
    PipeFlowHead head{startPos};
    // The bound ends the walk even if the pieces lead in a circle. Each piece lights up 0.03
    // seconds after the one before it, so the tenth starts at 0.27.
    for (int i = 0; i < solver.stepsMax(); i++) {
        PipeShape* shape = solver.shapeAt(head);
        if (!shape) return;
        shape->setClosed(shape->isPrimaryAxis(head.enterDir), duration, float(i) * step);
        if (head.cell == end->cell) return;
        head.moveOn(*shape);
    }
}

void PipeGameController::showPathOpen()
{
    // Goes over the whole board and not along the path, because the path is broken now and could
    // not be followed to its old end.
    for (int slot = 0; slot < solver.stepsMax(); slot++)
        if (PipeShape* shape = gameGrid->getShapeAtPos(gameGrid->getPosForSlot(slot))) shape->setOpen();
}

void PipeGameController::requestFastForward()
{
    if (!mayMove()) return; // after the clock it stays fast
    const bool becomesFast = !fillController->isSpeedFast();
    audioModel->Play(becomesFast ? audioModel->buttonTappedFFWDGo : audioModel->buttonTappedFFWDStop);
    setSpeedFast(becomesFast);
}

void PipeGameController::setSpeedFast(bool isFast)
{
    if (isFast)
        fillController->setSpeedFast();
    else
        fillController->setSpeedNormal();
    fastButton->show(isFast, pathClosed);
}

// ---- the water runs

PipeGameController::Exit PipeGameController::exitShape(PipeShape& shape, GridPosition cell, Side exitDir)
{
    // The direction is flipped because water that leaves to the right enters the next cell from
    // its left.
    const PipeFlowHead next{PipeGameGrid::neighbour(cell, exitDir), Anims::flip(exitDir)};
    const bool isEnd = next.cell == end->cell;
    if (PipeShape* entered = solver.shapeAt(next)) {
        flowHead = next;
        isWaiting = false;
        if (!isEnd) {
            enterShape(*entered);
            return {entered, next.cell};
        }
        audioModel->Play(audioModel->shapeFillGoal);
        start(advanceLevel(next.enterDir));
        return {.stopFill = true};
    }
    const PipeShape* obstacle = gameGrid->getShapeAtPos(next.cell);
    // An empty cell or a movable piece can still be changed by the player. The edge of the board
    // and a fixed blocker cannot, so the water spills there even when spillSafe is set.
    const bool canBeMended = gameGrid->isPosOnGrid(next.cell) && (!obstacle || obstacle->canMove());
    if (spillSafe && (isEnd || canBeMended)) return waitForPlayer();
    start(animateSpill(shape, exitDir));
    return {.stopFill = true};
}

// Asked again in every frame. When the clock has run out nobody can mend the way any more.
PipeGameController::Exit PipeGameController::waitForPlayer()
{
    constexpr float bannerTime = 2;
    // The flag lets the message through once per gap, although this runs again and again;
    // exitShape clears it when the water moves on.
    if (!std::exchange(isWaiting, true)) Log::info("NO FAIL - PAUSING");
    // The empty answer names no next piece and does not stop the filling, so the question is
    // repeated. With isEnding set an end is already scheduled, and a second one must not be added.
    if (timeNow > 0 || isEnding) return {};
    endAfter(bannerTime, byClock);
    return {.stopFill = true};
}

void PipeGameController::enterShape(PipeShape& shape)
{
    constexpr float bonusTime = 3;
    const Vec3 place = shape.transform().position();
    switch (shape.powerup) {
    case PipeShape::ShapePowerup::Freeze:
        effects->spawnFreezeEffect(place);
        break;
    case PipeShape::ShapePowerup::BonusTime:
        // A negative rest is lifted to 0 first, so the bonus is always worth its full 3 seconds:
        // -0.4 becomes 3, and 2 becomes 5.
        timeBuffer = std::max(timeBuffer, 0.f) + bonusTime;
        effects->spawnTimeEffect(place);
        break;
    case PipeShape::ShapePowerup::BonusScore:
        audioModel->Play(audioModel->enterBonusShape);
        effects->spawnBonusPipeEffect(place);
        game->scoreBonusShape();
        break;
    default:
        break;
    }
    // The sound follows the streak as it was before this piece; scoreStreak comes after it.
    audioModel->Play(audioModel->shapeFill, game->streak);
    game->scoreStreak();
    showScore(place);
}

void PipeGameController::showScore(Vec3 from) { timerView->setScore(game->score, true, from); }

// ---- clock, pauses

void PipeGameController::update()
{
    RoundController::update();
    // After the clock no resumed round tells it to go on.
    fillController->isPaused = !flowActive || isInterrupted();
}

bool PipeGameController::isInterrupted() const
{
    return pauseGameDialog->shown || endGameDialog->shown || (helpView && helpView->isVisible());
}

bool PipeGameController::isAway() const { return !GameSession::appInForeground || isInterrupted(); }

void PipeGameController::timerStart()
{
    // Keeps the clock still between stages, while flowActive is false, and once the time is used
    // up.
    if (flowActive && timeNow > 0) RoundController::timerStart();
}

void PipeGameController::showPlaying(bool isPlaying)
{
    if (isPlaying) return;
    dropHeldShape();
    // One minute and no seconds lies outside the last ten seconds, so this call switches the
    // border's pulse off and restores its size.
    warnTime(1, 0);
}

void PipeGameController::warnTime(int mins, int secs)
{
    constexpr int lastSeconds = 10;
    borderPulse->scaleActive = mins <= 0 && secs <= lastSeconds;
    // Without this the border would stay at whatever size the pulse had reached.
    if (!borderPulse->scaleActive) borderPulse->transform().setLocalScale(1);
}

// The water goes on: it reaches END, spills, or comes to a gap.
void PipeGameController::timeout()
{
    showPlaying(false);
    timerView->spawnTimesUp();
    audioModel->Play(audioModel->timesUp);
    setSpeedFast(true);
}

void PipeGameController::controlTapped() { audioModel->Play(audioModel->buttonTapped); }
void PipeGameController::musicPaused() { audioModel->PauseMusic(false); }
void PipeGameController::musicResumed() { audioModel->ResumeMusic(true); }
void PipeGameController::musicStopped(bool animated) { audioModel->StopMusic(animated); }

// ---- a stage is cleared

Routine PipeGameController::advanceLevel(Side enterDir)
{
    // Cleared at once, so that update pauses the regular filling and the clock cannot restart
    // while the bonus is paid; END is filled by the direct call below.
    flowActive = false;
    stopForCover();
    fastButton->show(false, false);
    game->scoreStreak();
    game->scoreStageClear();
    showScore(endShape->transform().position());
    co_await fillController->fillShape(endShape, enterDir);
    co_await scoreGridBonus();
    while (isAway()) co_await frame();

    isStageOn = false;
    // Raised only after the bonus, whose outro still shows the stage just cleared.
    game->stage++;
    // Clearing the last stage counts as completion even if the clock has run out meanwhile: with
    // stageMax 10, going from 9 to 10 gives byCompletion. Any earlier stage that ends without time
    // left gives byClock.
    if (game->stage >= game->stageMax || timeNow <= 0) {
        confirmEndGame(game->stage >= game->stageMax ? byCompletion : byClock);
        co_return;
    }
    setTuningParams();
    prepareFlow();
    audioPanel->hide();
    showCard();
}

Routine PipeGameController::scoreGridBonus()
{
    constexpr float outroDelay = 1, collectDelay = 0.5f, clearDelay = 0.5f;
    const Vec3 toMiddle = normalized(-endShape->transform().localPosition());
    audioModel->Play(audioModel->goalBonus);
    audioModel->PlayDelayed(audioModel->goalBonusFlipToCounter, audioModel->goalBonusCounterDelay);
    // The outro is given the direction from END to the middle of the board. An END exactly in the
    // middle has no such direction, so up is used instead.
    roundOutroView->show(endShape->transform().position(), game->stage, toMiddle == Vec3(0) ? Vec3(0, 1, 0) : toMiddle);
    co_await seconds(outroDelay);
    // Must come before payPath, because it sets perfectBonusActive, on which the pay for each
    // piece depends.
    co_await destroyLeftovers();
    co_await payPath();
    while (isAway()) co_await frame();
    co_await seconds(collectDelay);
    audioModel->Play(audioModel->goalBonusCashIn);
    roundOutroView->hideScore();
    // payPath adds its points to the outro only; the clock's display gets the new total here, in
    // one flight.
    timerView->setScore(game->score, true, roundOutroView->getScorePosition(),
                        GameTimerView::ScoreDeltaStyle::FlyToScore);
    co_await seconds(clearDelay);
    effects->clearPerfectEffect();
    roundOutroView->hide(true);
}

// Pieces that the water has never reached. Without any the stage is perfect, and the path pays double.
Routine PipeGameController::destroyLeftovers()
{
    constexpr float perfectDelay = 1, destroyDelay = 1;
    int misses = 0;
    for (int slot = 0; slot < solver.stepsMax(); slot++) {
        const GridPosition cell = gameGrid->getPosForSlot(slot);
        const PipeShape* shape = gameGrid->getShapeAtPos(cell);
        // Only pieces still in BoardDynamic count as misses. Blocks and bonus bridges were laid as
        // BoardStatic, so leaving them dry does not spoil a perfect stage.
        if (!shape || shape->getState() != State::BoardDynamic) continue;
        const Vec3 place = shape->transform().position();
        roundOutroView->addMiss(game->scoreDestroy());
        audioModel->Play(audioModel->shapeExplode, misses++);
        effects->spawnBombEffect(place, colors.shapeFill);
        showScore(place);
        gameGrid->clearSlot(cell);
        while (isAway()) co_await frame();
        co_await seconds(pieceStep);
    }
    if (misses == 0) {
        game->perfectBonusActive = true;
        audioModel->Play(audioModel->goalBonusPerfectFit);
        effects->spawnPerfectEffect(roundOutroView->getBonusPosition());
        roundOutroView->celebrate();
        co_await seconds(perfectDelay);
    }
    co_await seconds(destroyDelay);
}

Routine PipeGameController::payPath()
{
    audioModel->PlayLoop(audioModel->shapeFillLoop, false);
    PipeFlowHead head{startPos};
    // A path may pass the same cross twice and so be longer than the number of cells; the doubled
    // bound allows for that and still ends a walk in a circle.
    for (int i = 0; i < 2 * solver.stepsMax(); i++) {
        PipeShape* shape = solver.shapeAt(head);
        if (!shape) break;
        if (shape->shapeType == Type::Cross && shape->isFullyFilled()) crossDoubleFilled = true;
        audioModel->Play(audioModel->shapeBonus, i);
        roundOutroView->addHit(game->scoreFillBonus());
        shape->setDoneColors();
        shape->start(shape->land());
        effects->spawnPaidEffect(shape->transform().position());
        co_await seconds(pieceStep);
        // Tested after paying, so END earns its bonus too.
        if (head.cell == end->cell) break;
        head.moveOn(*shape);
        while (isAway()) co_await frame();
    }
    audioModel->StopLoop(audioModel->shapeFillLoop, true);
}

// ---- the round ends

Routine PipeGameController::animateSpill(Ref<PipeShape> shape, Side side)
{
    flowActive = false;
    isEnding = true;
    stopForCover();
    audioModel->Play(audioModel->cantPlace);
    effects->spawnSpillEffect(shape->transform().position(), side, gameGrid->dragSize.x, colors.shapeFill);
    co_await seconds(1);

    timerView->spawnOutOfMoves();
    PipeFlowHead head{startPos};
    for (int i = 0; i < solver.stepsMax(); i++) {
        PipeShape* drained = solver.shapeAt(head);
        // BoardDynamic marks a piece the water has not reached, so the draining ends there.
        if (!drained || drained->getState() == State::BoardDynamic) break;
        audioModel->Play(audioModel->shapeSpill, i);
        drained->setState(State::BoardStatic);
        // Empties only the axis by which the walk enters; the other way through a cross is drained
        // when the walk comes to it.
        drained->setFill(0, head.enterDir, drained->isPrimaryAxis(head.enterDir));
        co_await seconds(pieceStep);
        head.moveOn(*drained);
    }
    endAfter(gameEndDelay, byLackOfMoves);
}

// Nothing moves any more; the summary comes when the banner has been read.
void PipeGameController::endAfter(float delay, int reasonCode)
{
    flowActive = false;
    // Tells waitForPlayer that an end is on its way, so that it does not schedule another during
    // the delay.
    isEnding = true;
    stopForCover();
    start(Anims::delay(delay, [self = Ref(*this), reasonCode] { self->confirmEndGame(reasonCode); }));
}

void PipeGameController::confirmEndGame(int reasonCode)
{
    flowActive = false;
    if (!isTrainingLevel) return RoundController::confirmEndGame(reasonCode);
    // Two delayed ends may both arrive; only the first may save the training result and open the
    // summary.
    if (std::exchange(gameEnded, true)) return;
    isEnding = true;
    stopForCover();
    for (const auto& dialog : {endGameDialog, pauseGameDialog}) dialog->hide(true);
    const Reason reason = reasonFor(reasonCode);
    roundEnds(reason);
    saveTrainingStatus(reason);
}

void PipeGameController::roundEnds(Reason reason)
{
    audioModel->PauseMusic(true);
    audioModel->Play(reason == Reason::Timeout   ? audioModel->gameDoneTimeout
                     : reason == Reason::NoMoves ? audioModel->gameDoneNoMoves
                     : reason == Reason::Manual  ? audioModel->gameDoneManual
                                                 : audioModel->gameDoneComplete);
}

// Stages have no score of their own here: only how many were cleared is told.
void PipeGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    scoreSummaryView->show(this, reason, score, 0, game->stage, best.allTime, best.today);
    scoreSummaryView->timeValue->text.clear();
    // The stage number is raised after each cleared stage, so it equals their count: after stages
    // 0, 1 and 2 it is 3.
    scoreSummaryView->timeSubtext->text = std::to_string(game->stage) + " cleared";
}

// ---- training

void PipeGameController::saveTrainingStatus(Reason reason)
{
    using Goal = PipeTrainingModel::GoalType;
    const int level = PipeTrainingModel::currentStage, score = game->roundedScore();
    const auto& settings = training.getParams(level);
    // The goal type picks the test. The streak is compared with one less than the threshold, so a
    // threshold of 5 is met at 4; prepareFlow resets it for each stage, so only the last stage
    // played counts.
    const bool isMet = settings.goalType == Goal::Finish      ? reason == Reason::Complete
                       : settings.goalType == Goal::CrossFill ? crossDoubleFilled
                       : settings.goalType == Goal::Score     ? score >= settings.goalThreshold
                                                              : game->streak >= settings.goalThreshold - 1;
    auto& progress = PipeTrainingProgressModel::instance();
    // A level completed earlier keeps the way to the next one open, even if this attempt has
    // missed the goal.
    const bool allowNext = progress.isComplete(level) || isMet;
    const bool isLast = level >= int(training.settings.size()) - 1;
    if (isMet)
        progress.completeLevel(level, score);
    else
        progress.updateLevelScore(level, score);
    Store::save();
    Analytics::track("training Done", {{"level", level}, {"complete", int(isMet)}, {"allowNext", int(allowNext)}});
    trainingSummaryView->object().setActive(true);
    trainingSummaryView->show(this, reason, score, settings.goalText, isMet, allowNext, allowNext && isLast);
}

void PipeGameController::saveGame()
{
    if (!isTrainingLevel) return RoundController::saveGame();
    // In training, saving means going on: the next level starts at once, and after the last one
    // the round is left.
    PipeTrainingModel::currentStage = PipeTrainingModel::currentStage + 1;
    if (PipeTrainingModel::currentStage < int(training.settings.size())) return startNewGame();
    musicStopped(true);
    leaveRound(cover);
}

void PipeGameController::exitGame()
{
    if (!isTrainingLevel) return RoundController::exitGame();
    constexpr std::size_t trainingHome = 3; // in the title's list of scenes
    CrashHandler::GameInProgress = false;
    musicStopped(true);
    TransitionView::LoadScene(true, AppModel::SceneList(AppModel::ActiveConfig()).at(trainingHome), cover);
}

void PipeGameController::backPressed()
{
    // Training is left directly, through its own exitGame; other rounds leave the answer to the
    // base class.
    if (isTrainingLevel)
        exitGame();
    else
        RoundController::backPressed();
}

void PipeGameController::describe(Description& values) const
{
    RoundController::describe(values);
    values("flowActive", flowActive);
    values("pathClosed", pathClosed);
    values("isWaiting", isWaiting);
}
