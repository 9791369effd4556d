#include "games/pipe/round/PipeStageController.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Log.hpp"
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
    solver.gameGrid = gameGrid;
}

// ---- it begins

void PipeStageController::prepareStage(const PipeStageRules& newRules, const PipeColorModel::ColorBlock& newColors)
{
    rules = newRules;
    colors = newColors;
    spawner->resetShapes();
    gameGrid->setupGrid(rules.cols, rules.rows);
    gameGrid->setColor(colors.gridBG, colors.gridHighlight, colors.shapeFill);
    spawner->maxShapes = rules.cols * rules.rows - 2; // all but START and END
    if (!rules.shapeOrder.empty()) spawner->maxShapes = std::min(spawner->maxShapes, int(rules.shapeOrder.size()));
    spawner->colorBlock = colors;

    game->resetStreak();
    heldShape = nullptr;
    flowActive = pathClosed = isWaiting = false;
    fillController->speedBase = rules.speed;
    fillController->delayImage->color = colors.shapeFill;
    fillController->reset();
    fastButton->setColors(colors.shapeBG, colors.shapeFill);
    setSpeedFast(false);
}

// Everything left to chance in a stage follows from its seed, in this order: the bag, START and END, further bags.
Routine PipeStageController::beginStage()
{
    constexpr float betweenEnds = 0.3f;
    MultiplayerModel::Random::SetSeed(game->getStageSeed(game->stage));
    spawner->rebuildRandomSet();
    const PipeStagePlan plan = rules.ends ? *rules.ends : PipeStagePlan::find(rules.cols, rules.rows, end);
    end = plan.end;
    landStart(plan.start);
    co_await seconds(betweenEnds);
    landEnd(plan.end);
    for (const auto& piece : rules.fixedPieces(plan)) land(spawner->spawnShape(piece.type, piece.powerup), piece.cell);
    deal();
    fillController->start();
    flowActive = true;
    stageBegins();
    resumePlay();
}

PipeShape& PipeStageController::land(PipeShape& shape, GridPosition cell)
{
    constexpr float scaleTime = 1;
    shape.transform().setParent(inPlayPanel.get(), false);
    shape.place(*gameGrid, cell);
    shape.setState(State::BoardStatic);
    const float size = shape.transform().localScale().x;
    shape.start(Anims::scale(shape.transform(), 0, size, scaleTime, 0, Anims::Modes::Spring));
    return shape;
}

void PipeStageController::landStart(const PipeStagePlan::End& start)
{
    PipeShape& shape = land(spawner->spawnShape(start.type), start.cell);
    gameGrid->showExitWarning(start.exitCell());
    fillController->setStart(shape, start.cell);
    audioModel->Play(audioModel->shapePlacedStart);
    flowHead = {start.cell};
}

void PipeStageController::landEnd(const PipeStagePlan::End& end)
{
    PipeShape& shape = land(spawner->spawnShape(end.type), end.cell);
    shape.setInitialColor();
    audioModel->Play(audioModel->shapePlacedEnd);
    endShape = shape;
}

void PipeStageController::deal() { spawner->spawnShapes(Ref<IPipeDragGameDelegate>(this), rules.shapeOrder); }

// ---- the player lays pieces

bool PipeStageController::pickupShape(PipeShape& shape)
{
    if (!isInputActive()) return false;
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
    audioModel->Play(drop.result == drop.Returned ? audioModel->shapeDropped : audioModel->shapePlaced);
    if (drop.result == drop.Laid) spawner->placeShape(shape);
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
    const Ref<PipeShape> shape = std::exchange(heldShape, nullptr);
    if (!shape || !shape->isHeld()) return;
    if (shape->getState() == State::DraggingFromSpawn) return shape->drop();
    shape->returnToGrid(*gameGrid);
}

void PipeStageController::updateSolver()
{
    if (spawner->shapes.empty()) deal();
    const bool wasClosed = std::exchange(pathClosed, solver.isClosed(solver.pathFrom(flowHead)));
    if (pathClosed && !wasClosed) {
        audioModel->Play(audioModel->flowPathClosed);
        showPathClosed();
        if (rules.autoFastForward) setSpeedFast(true);
    } else if (wasClosed && !pathClosed)
        showPathOpen();
    fastButton->show(fillController->flowingFast, pathClosed);
    if (!solver.isOutOfMoves(spawner->shapes.size())) return;
    showLoss("Out of Moves");
    audioModel->Play(audioModel->cantPlace);
    endSoon(Reason::NoMoves);
}

void PipeStageController::showLoss(const std::string& words)
{
    endWords.noMoves = words;
    RoundController::playEnds(Reason::NoMoves);
}

// A light runs along it.
void PipeStageController::showPathClosed()
{
    constexpr float duration = 1, step = 0.03f;
    float delay = 0;
    for (const auto& [shape, enterDir] : solver.path()) {
        shape->setClosed(shape->isPrimaryAxis(enterDir), duration, delay);
        delay += step;
    }
}

void PipeStageController::showPathOpen()
{
    for (const PipeGridSlot& slot : gameGrid->slots)
        if (!slot.isOpen()) slot.shape->setOpen();
}

void PipeStageController::requestFastForward()
{
    if (!mayMove()) return; // after the clock it stays fast
    const bool becomesFast = !fillController->flowingFast;
    audioModel->Play(becomesFast ? audioModel->buttonTappedFFWDGo : audioModel->buttonTappedFFWDStop);
    setSpeedFast(becomesFast);
}

void PipeStageController::setSpeedFast(bool isFast)
{
    fillController->flowingFast = isFast;
    fastButton->show(isFast, pathClosed);
}

// ---- the water runs

PipeStageController::Exit PipeStageController::exitShape(PipeShape& shape, GridPosition cell, Side exitDir)
{
    const PipeFlowHead next{PipeKind::neighbour(cell, exitDir), Anims::flip(exitDir)};
    if (PipeShape* entered = solver.shapeAt(next)) {
        flowHead = next;
        isWaiting = false;
        if (next.cell != end->cell) {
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
bool PipeStageController::canBeMended(const PipeFlowHead& gap) const
{
    const auto fits = [&gap](const Ref<PipeShape>& shape) { return shape && shape->canEnterFromDir(gap.enterDir); };
    const PipeShape* obstacle = gameGrid->getShapeAtPos(gap.cell);
    if (!gameGrid->isPosOnGrid(gap.cell) || (obstacle && !obstacle->canMove())) return false;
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
    if (timeNow > 0 || isEnding) return {};
    endSoon(Reason::Timeout, bannerTime);
    return {.stopFill = true};
}

void PipeStageController::enterShape(PipeShape& shape)
{
    constexpr float bonusTime = 3;
    const Vec3 place = shape.transform().position();
    switch (shape.powerup) {
    case PipeShape::ShapePowerup::Freeze:
        effects->spawnFreezeEffect(place);
        break;
    case PipeShape::ShapePowerup::BonusTime:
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
    audioModel->Play(audioModel->shapeFill, game->streak);
    game->scoreStreak();
    showScore(place);
}

// ---- clock, pauses

void PipeStageController::update()
{
    RoundController::update();
    fillController->isPaused = !flowActive || gameEnded;
}

void PipeStageController::timerStart()
{
    if (flowActive && timeNow > 0) RoundController::timerStart();
}

void PipeStageController::describe(Description& values) const
{
    RoundController::describe(values);
    values("flowActive", flowActive);
    values("pathClosed", pathClosed);
    values("isWaiting", isWaiting);
}
