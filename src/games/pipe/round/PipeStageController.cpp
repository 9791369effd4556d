/*
 * Runs one stage from an empty board to its end. prepareStage stores the rules and clears the
 * state, and beginStage, which reads those rules, lands both ends, deals the pieces and lets the
 * water go. After that two paths meet in lastGridPos and lastEnterDir: a drop by the player leads
 * to updateSolver, which looks from there for a closed way to END, while exitShape moves them on
 * as water passes from piece to piece. exitShape also decides whether the water goes on, waits for
 * the player, or ends the stage through stageCleared or stageSpilled.
 */
#include "games/pipe/round/PipeStageController.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/PipeAudioModel.hpp"
#include "games/pipe/board/PipeShapeSpawnerView.hpp"
#include "games/pipe/round/PipeFX.hpp"
#include "games/pipe/round/PipeFastButton.hpp"

using namespace engine;
using State = PipeShape::ShapeState;

void PipeStageController::created()
{
    RoundController::created();
    game = GameSession::continueOrBegin<PipeGameSession>();
    game->setDefaultParams();
    solver.setupGrid(*gameGrid);
}

// ---- it begins

void PipeStageController::setStageColors(int stage)
{
    colors = PipeColorModel::getColorBlockFromBase(stage);
    // The fill colour may be translucent; what bursts takes the same colour at full opacity.
    bombColor = colors.shapeFill.withAlpha(1);
    spawner->setColors(colors);
    gameGrid->setColor(colors.gridBG, colors.gridHighlight, colors.shapeFill);
    fillController->setBorderColor(colors.shapeFill);
    fastButton->setColors(colors.shapeBG, colors.shapeFill);
}

void PipeStageController::prepareStage(const PipeStageRules& newRules)
{
    rules = newRules;
    spawner->resetShapes();
    gameGrid->setupGrid(rules.cols, rules.rows);
    spawner->setMaxShapes(rules.cols * rules.rows - 2); // all but START and END
    // A set order can lower the limit but not raise it: on a board of 7 by 7 the limit is 47, an
    // order of 5 pieces brings it down to 5, and one of 60 leaves it at 47.
    if (!rules.shapeOrder.empty()) spawner->setMaxShapes(std::min(spawner->maxShapes, int(rules.shapeOrder.size())));
    spawner->setCellSize(gameGrid->cellSize, gameGrid->cellSpacing);

    game->resetStreak();
    heldShape = nullptr;
    // pathClosed must be cleared before setSpeedNormal below, which lights the fast button by it;
    // otherwise the closed way of the stage before would make it shine over an empty board.
    flowActive = pathClosed = isWaiting = false;
    fillController->setBaseSpeed(rules.speed);
    fillController->reset();
    setSpeedNormal();
}

// Everything left to chance in a stage follows from its seed, in this order: the bag, START and END, further bags.
Routine PipeStageController::beginStage()
{
    constexpr float betweenEnds = 0.3f;
    // Comes before the first draw. Another draw put in between the steps below would shift the
    // ones after it, and the same seed would give a different stage.
    MultiplayerModel::Random::SetSeed(game->getStageSeed(game->stage));
    spawner->rebuildRandomSet();
    std::optional<PipeStagePlan::End> last;
    // The old END is copied here because the lines below overwrite it with the new one. Stage 0
    // has no END before it, so the plan is then found without one.
    if (game->stage > 0) last = {endGridPos, endPipeType};
    const PipeStagePlan plan = rules.ends ? *rules.ends : PipeStagePlan::find(rules.cols, rules.rows, last);
    startGridPos = plan.start.cell;
    endGridPos = plan.end.cell, endPipeType = plan.end.type;
    landStart(plan.start);
    co_await seconds(betweenEnds);
    landEnd(plan.end);
    for (const auto& piece : rules.fixedPieces(plan))
        gameGrid->placeShape(land(spawner->spawnShape(piece.type, piece.powerup), piece.cell), piece.cell);
    deal();
    fillController->start();
    // Set before resumePlay, since timerStart refuses to run the clock while no water is on its
    // way.
    flowActive = true;
    stageBegins();
    resumePlay();
}

PipeShape& PipeStageController::land(PipeShape& shape, GridPosition cell)
{
    shape.transform().setParent(inPlayPanel.get(), false);
    shape.place(*gameGrid, cell, false);
    shape.setState(State::BoardStatic);
    // Read after the piece has been placed and before the animation sets out from 0, as this is
    // the size it has to grow to.
    const float size = shape.transform().localScale().x;
    shape.start(Anims::scale(shape.transform(), 0, size, startScaleTime, 0, startScaleMode));
    return shape;
}

void PipeStageController::landStart(const PipeStagePlan::End& start)
{
    PipeShape& shape = land(spawner->spawnShape(start.type), start.cell);
    gameGrid->placeStart(shape, start.cell);
    gameGrid->showExitWarning(start.getExitCell());
    fillController->setStart(shape, start.cell);
    if (keepsNames) shape.showText(false);
    audioModel->Play(audioModel->shapePlacedStart);
    // With no side of entry the solver starts its search at START itself; without this it would go
    // on from where the water stood in the last stage.
    lastGridPos = start.cell, lastEnterDir = Side::None;
}

void PipeStageController::landEnd(const PipeStagePlan::End& end)
{
    PipeShape& shape = land(spawner->spawnShape(end.type), end.cell);
    if (!keepsNames) shape.hideText(false); // until the first pipe lies before START
    shape.setInitialColor();
    gameGrid->placeEnd(shape, end.cell);
    audioModel->Play(audioModel->shapePlacedEnd);
    endShape = shape;
}

void PipeStageController::deal() { spawner->spawnShapes(Ref<IPipeDragGameDelegate>(this), rules.shapeOrder); }

// ---- the player lays pieces

bool PipeStageController::pickupShape(PipeShape& shape)
{
    if (!isInputActive()) return false;
    // Touching a laid piece counts as a first move too, even when board pickup is off and the
    // piece stays where it is.
    firstMove();
    if (!allowBoardPickup && shape.getState() == State::BoardDynamic) return false;
    heldShape = shape;
    shape.pickup(*inPlayPanel, gameGrid->dragSize);
    audioModel->Play(audioModel->shapePickup);
    gameGrid->showHighlight(shape);
    return true;
}

void PipeStageController::dragShape(PipeShape& shape)
{
    // Input can end in the middle of a drag, so this is asked again on each call and the piece
    // goes back instead of staying in the air.
    if (!isInputActive()) return dropHeldShape();
    shape.drag();
    gameGrid->showHighlight(shape);
}

void PipeStageController::dropShape(PipeShape& shape)
{
    if (!isInputActive()) return dropHeldShape();
    heldShape = nullptr;
    gameGrid->hideHighlight();
    const PipeGameGrid::Drop drop = gameGrid->dropShape(shape, allowReplace);
    if (drop.result == drop.Laid) {
        audioModel->Play(audioModel->shapePlaced);
        // Done before updateSolver, which looks at the spawner's shapes to tell whether a new deal
        // is due.
        spawner->placeShape(shape);
    } else if (shape.getState() == State::DroppingToSpawn) // on the board pieces change places without a sound
        audioModel->Play(audioModel->shapeDropped);
    if (drop.hasReplaced) {
        game->scoreDestroy();
        showScore(shape.transform().position());
    }
    updateSolver();
}

// Back to where it came from.
void PipeStageController::dropHeldShape()
{
    gameGrid->hideHighlight();
    // The member is emptied before the piece is sent back, so a second call finds nothing and does
    // no more than hide the highlight.
    const Ref<PipeShape> shape = std::exchange(heldShape, nullptr);
    if (!shape || !shape->isHeld()) return;
    if (shape->getState() == State::DraggingFromSpawn) return shape->drop(true);
    gameGrid->returnShape(*shape);
}

void PipeStageController::updateSolver()
{
    // Dealing comes first because the number of pieces at hand goes into the check for a lost game
    // at the end.
    if (spawner->shapes.empty()) deal();
    // A negative exit cell means that the way reaches END. The old value is kept beside the new
    // one so that light and sound come when the way closes, not again at each drop while it stays
    // closed.
    const bool wasClosed =
        std::exchange(pathClosed, solver.findPathExitCell(lastEnterDir, lastGridPos, endGridPos) < 0);
    if (pathClosed && !wasClosed) {
        audioModel->Play(audioModel->flowPathClosed);
        showtPathClosed();
        if (rules.autoFastForward) {
            constexpr float reaction = 1; // who was about to tap Fast means fast
            // If the way closes at 12.0 s, a tap at 12.4 s is ignored and one from 13.0 s on slows
            // the water down.
            slowableFrom = Time::scene() + reaction;
            setSpeedFast();
        }
    } else if (wasClosed && !pathClosed)
        showtPathOpen();
    setSpeedHighlight(pathClosed);
    if (!solver.checkGameComplete(spawner->shapes.size())) return;
    showLoss("Out of Moves");
    audioModel->Play(audioModel->cantPlace);
    endSoon(Reason::NoMoves);
}

void PipeStageController::showLoss(const std::string& words)
{
    endWords.noMoves = words;
    // The base class is called by name because playEnds of this class just stops the water and
    // shows no banner.
    RoundController::playEnds(Reason::NoMoves);
}

// A light runs along it.
void PipeStageController::showtPathClosed()
{
    // The tenth piece starts after 0.27 s and is done after 1.27 s, so neighbouring lights overlap
    // and look like one that moves.
    constexpr float duration = 1, step = 0.03f;
    float delay = 0;
    for (const auto& [shape, enterDir] : solver.path()) {
        shape->setClosed(shape->isPrimaryAxis(enterDir), duration, delay);
        delay += step;
    }
}

void PipeStageController::showtPathOpen()
{
    // Goes over the whole board rather than solver.path(), because the solver has searched anew by
    // now and its path need not hold the pieces that were lit.
    for (const PipeGridSlot& slot : gameGrid->slots)
        if (!slot.isOpen()) slot.shape->setOpen();
}

void PipeStageController::requestFastForward()
{
    if (!mayMove()) return;           // after the clock it stays fast
    constexpr float doubleTap = 0.3f; // people tap twice, and mean fast
    if (fillController->isSpeedFast()) {
        // Shares its limit with the automatic speed-up in updateSolver, so either way of becoming
        // fast shields the player from an unmeant second tap.
        if (Time::scene() < slowableFrom) return;
        audioModel->Play(audioModel->buttonTappedFFWDStop);
        setSpeedNormal();
    } else {
        audioModel->Play(audioModel->buttonTappedFFWDGo);
        slowableFrom = Time::scene() + doubleTap;
        setSpeedFast();
    }
}

void PipeStageController::setSpeedFast()
{
    fillController->setSpeedFast();
    setSpeedHighlight(false);
}

void PipeStageController::setSpeedNormal()
{
    fillController->setSpeedNormal();
    setSpeedHighlight(true);
}

// It shines where there is time to be won.
void PipeStageController::setSpeedHighlight(bool enabled)
{
    // Callers may pass true at any time; with an open way the button stays dark.
    fastButton->show(fillController->isSpeedFast(), enabled && pathClosed);
}

// ---- the water runs

PipeStageController::Exit PipeStageController::exitShape(PipeShape& shape, GridPosition cell, Side exitDir)
{
    // The side is turned round for the next piece: water that leaves to the right comes in there
    // from the left.
    const PipeSolver::Lead next{PipeKind::neighbour(cell, exitDir), Anims::flip(exitDir)};
    if (PipeShape* entered = solver.shapeAt(next)) {
        // Moved on before END is tested, so the next search by the solver starts at the piece that
        // holds the water now.
        lastGridPos = next.cell, lastEnterDir = next.enterDir;
        isWaiting = false;
        // END does not pass through enterShape, so it neither advances the streak nor earns streak
        // points here.
        if (next.cell != endGridPos) {
            enterShape(*entered);
            return {entered, next.cell};
        }
        audioModel->Play(audioModel->shapeFillGoal);
        stageCleared(next.enterDir);
        return {.stopFill = true};
    }
    if (rules.spillSafe && canBeMended(next)) return waitForPlayer(next.cell);
    stageSpilled(shape, exitDir);
    return {.stopFill = true};
}

// Whether the player has, or will be dealt, a piece that lets the water in. What lies there must make room for it.
bool PipeStageController::canBeMended(const PipeSolver::Lead& gap) const
{
    // Also guards against null: an empty hand or an empty slot does not fit, and the slot test
    // below may then use the piece.
    const auto fits = [&gap](const Ref<PipeShape>& shape) { return shape && shape->canEnterFromDir(gap.enterDir); };
    const PipeShape* obstacle = gameGrid->getShapeAtPos(gap.cell);
    if (!gameGrid->isPosOnGrid(gap.cell) || (obstacle && !obstacle->canMove())) return false;
    // Pieces still to be dealt count as hope without a look at their shapes, so a gap is given up
    // when the supply has run dry and neither the hand, the dealt pieces nor the movable ones on
    // the board fit.
    if (spawner->hasMore() || fits(heldShape) || std::ranges::any_of(spawner->shapes, fits)) return true;
    return std::ranges::any_of(gameGrid->slots,
                               [&](const PipeGridSlot& slot) { return fits(slot.shape) && slot.shape->canMove(); });
}

// Asked again in every frame. When the clock has run out nobody can mend the way any more.
PipeStageController::Exit PipeStageController::waitForPlayer(GridPosition gap)
{
    constexpr float bannerTime = 2;
    gameGrid->showExitWarning(gap);
    if (!std::exchange(isWaiting, true)) Log::info("NO FAIL - PAUSING");
    // An empty answer neither names a next piece nor stops the water, so the question comes back
    // while there is time or while an end is already under way.
    if (timeNow > 0 || isEnding) return {};
    endSoon(Reason::Timeout, bannerTime);
    return {.stopFill = true};
}

void PipeStageController::enterShape(PipeShape& shape)
{
    const Vec3 place = shape.transform().position(), up{0, 1, 0};
    switch (shape.powerup) {
    case PipeShape::ShapePowerup::Freeze:
        effects->spawnFreezeEffect(place, up);
        break;
    case PipeShape::ShapePowerup::BonusTime:
        // Time adds up: with 2 s still in the buffer and the default of 3 s it becomes 5 s, while
        // a buffer below zero counts as 0.
        addTimeBuffer(timeBufferFromPowerup);
        effects->spawnTimeEffect(place, up);
        break;
    case PipeShape::ShapePowerup::BonusScore:
        audioModel->Play(audioModel->enterBonusShape);
        effects->spawnBonusPipeEffect(place, up);
        game->scoreBonusShape();
        break;
    default:
        break;
    }
    // The sound takes the streak as it was before this piece, the points below take it as
    // advanced; swapping these lines would change both.
    audioModel->Play(audioModel->shapeFill, game->streak);
    game->advanceStreak();
    game->scoreStreak();
    showScore(place);
}

// ---- clock, pauses

void PipeStageController::update()
{
    RoundController::update();
    // Written anew at each update, so a pause set from elsewhere would not last; change flowActive
    // instead.
    fillController->isPaused = !flowActive || gameEnded;
}

void PipeStageController::timerStart()
{
    // A request to start is dropped without water or with no time left, so callers need not check
    // first.
    if (flowActive && timeNow > 0) RoundController::timerStart();
}

void PipeStageController::describe(Description& values) const
{
    RoundController::describe(values);
    values("flowActive", flowActive);
    values("pathClosed", pathClosed);
    values("isWaiting", isWaiting);
}
