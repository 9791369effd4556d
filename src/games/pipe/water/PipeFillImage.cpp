#include "games/pipe/water/PipeFillImage.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/PipeAudioModel.hpp"

using namespace engine;

// Pieces a second, times the stage's speed. END fills fast whatever the stage.
static constexpr float speedNormal = 0.2f, speedFast = 2;

void PipeFillImage::setup(Ref<IPipeDragGameDelegate> del, Ref<PipeAudioModel> sounds)
{
    gameDelegate = del;
    audioModel = sounds;
    flowingFast = false;
    setDelayProgress(0);
}

void PipeFillImage::start()
{
    isFlowing = true;
    isPaused = flowingFast = false;
    reset();
}

void PipeFillImage::reset()
{
    timeNow = 0;
    delayActive = true;
}

void PipeFillImage::setStart(PipeShape& startShape, GridPosition cell)
{
    enter(startShape, cell, startShape.channels[0].fillStartDirection);
}

void PipeFillImage::enter(PipeShape& shape, GridPosition cell, Side fromDir)
{
    curShape = shape;
    curGridPos = cell;
    curShapeFromDir = fromDir;
    shapeFillPrimary = shape.startFilling(fromDir);
    shapeFillPct = 0;
}

// ---- each frame

void PipeFillImage::update()
{
    constexpr float timeDelayFast = 3; // the countdown runs so many times as fast
    if (isFlowing && !isPaused) {
        const float before = timeNow;
        timeNow += Time::delta();
        if (timeNow > timeDelay)
            updateMovement();
        else if (flowingFast)
            timeNow += Time::delta() * (timeDelayFast - 1);
        warn(before);
    }
    if (delayActive) setDelayProgress(clamp01(timeNow / timeDelay));
}

void PipeFillImage::warn(float before)
{
    if (!audioModel) return;
    for (std::size_t i = 0; i < timeStartWarnTimes.size(); i++)
        if (timeNow > timeStartWarnTimes[i] && timeStartWarnTimes[i] >= before) {
            audioModel->Play(audioModel->timeStartingIn, int(i));
            return;
        }
}

void PipeFillImage::setDelayProgress(float pct)
{
    delayImage->fillAmount = pct;
    if (curShape) curShape->setDelayFill(pct);
    if (pct < 1) return;
    delayActive = false;
    if (audioModel) audioModel->Play(audioModel->flowBegins);
    if (curShape) curShape->hideDelayFill();
}

float PipeFillImage::speed() const { return speedBase * (flowingFast ? speedFast : speedNormal); }

void PipeFillImage::updateMovement()
{
    constexpr float speedMultFreeze = 0.5f;
    if (!curShape) return;
    float step = speed() * Time::delta();
    if (curShape->powerup == PipeShape::ShapePowerup::Freeze) step *= speedMultFreeze;
    while (step > 0) {
        const float filled = shapeFillPct + step;
        curShape->setFill(std::min(filled, 1.f), curShapeFromDir, shapeFillPrimary);
        if (filled < 1) {
            shapeFillPct = filled;
            return;
        }
        const Side exitDir = curShape->getExitDirection(curShapeFromDir);
        const auto exit = gameDelegate->exitShape(*curShape, curGridPos, exitDir);
        if (exit.stopFill) curShape = nullptr;
        if (!exit.shape) return;
        step -= 1 - shapeFillPct;
        enter(*exit.shape, exit.cell, Anims::flip(exitDir));
    }
}

Routine PipeFillImage::fillShape(Ref<PipeShape> shape, Side fromDir)
{
    shape->setState(PipeShape::ShapeState::BoardFilling, true);
    for (float pct = 0; pct < 1;) {
        pct = clamp01(pct + speedFast * Time::delta());
        shape->setFill(pct, fromDir, true);
        co_await frame();
    }
}

void PipeFillImage::describe(Description& values) const
{
    values("isWaiting", delayActive);
    values("isFast", flowingFast);
    values("isPaused", isPaused);
    values("speed", speed());
}
