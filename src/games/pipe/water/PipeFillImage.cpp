/*
 * Lets water run through the pipes, frame by frame. After start(), update() first counts a delay
 * and shows it on images or on the first shape; then updateMovement() fills the current shape and
 * asks the delegate for the next one at its exit. setup() has to bring the delegate before water
 * reaches an exit, and setStart() the first shape, without which nothing moves.
 */
#include "games/pipe/water/PipeFillImage.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/PipeAudioModel.hpp"

using namespace engine;

void PipeFillImage::setup(Ref<IPipeDragGameDelegate> del, Ref<PipeAudioModel> sounds)
{
    gameDelegate = del;
    audioModel = sounds;
    setSpeedNormal();
    setDelayProgress(0, 1);
}

void PipeFillImage::start()
{
    isFlowing = true;
    isPaused = false;
    setSpeedNormal();
    reset();
}

void PipeFillImage::reset()
{
    timeNow = 0;
    delayActive = true;
}

void PipeFillImage::setSpeed(float factor, bool isFast)
{
    flowingFast = isFast;
    speed = factor * speedBase;
}

void PipeFillImage::setBorderColor(Color color)
{
    for (const auto& image : delayImages) image->color = color;
}

void PipeFillImage::setStart(PipeShape& startShape, GridPosition cell)
{
    curShape = startShape;
    curGridPos = cell;
    prepareCurrentShape(startShape.primary.fillStartDirection);
}

void PipeFillImage::prepareCurrentShape(Side fromDir)
{
    shapeFillPrimary = curShape->startFilling(fromDir);
    curShapeFromDir = fromDir;
    curShapeExitDir = curShape->getExitDirection(fromDir);
    shapeFillPct = 0;
}

// ---- each frame

void PipeFillImage::update()
{
    if (isFlowing && !isPaused) {
        const float before = timeNow;
        timeNow += Time::delta();
        if (timeNow > timeDelay)
            updateMovement();
        else if (flowingFast)
            timeNow += Time::delta() * (timeDelayFast - 1);
        warn(before);
    }
    if (delayActive) setDelayProgress(timeNow, timeDelay);
}

void PipeFillImage::warn(float before)
{
    if (!audioModel) return;
    // A warning sounds in the frame that passes its time: from 0.98 to 1.01 for one at 1. The next
    // frame begins behind it, so it does not sound again.
    for (std::size_t i = 0; i < timeStartWarnTimes.size(); i++)
        if (timeNow > timeStartWarnTimes[i] && timeStartWarnTimes[i] >= before) {
            audioModel->Play(audioModel->timeStartingIn, int(i));
            return;
        }
}

void PipeFillImage::setDelayProgress(float time, float timeMax)
{
    if (delayImages.empty()) return;
    const float pct = timeMax > 0 ? clamp01(time / timeMax) : 0;
    const float count = float(delayImages.size());
    if (useDelayImges)
        for (std::size_t i = 0; i < delayImages.size(); i++)
            delayImages[i]->fillAmount = clamp01(pct * count - float(i));
    else if (curShape)
        curShape->setFill(pct, curShapeFromDir, shapeFillPrimary);
    if (curShape) curShape->setDelayFill(pct);
    if (pct < 1) return;
    delayActive = false;
    if (audioModel) audioModel->Play(audioModel->flowBegins);
    if (!curShape) return;
    curShape->hideDelayFill(true);
    curShape->hideText(true); // if START has kept its name so far
}

void PipeFillImage::updateMovement()
{
    if (!curShape) return;
    float step = speed * Time::delta();
    if (curShape->powerup == PipeShape::ShapePowerup::Freeze && (!flowingFast || freezeDuringFast))
        step *= speedMultFreeze;
    // What is left of a step flows on into the next shape: at 0.9 a step of 0.3 uses 0.1 here and
    // carries 0.2 over.
    while (step > 0) {
        const float filled = shapeFillPct + step;
        curShape->setFill(std::min(filled, 1.f), curShapeFromDir, shapeFillPrimary);
        if (filled < 1) {
            shapeFillPct = filled;
            return;
        }
        const auto exit = gameDelegate->exitShape(*curShape, curGridPos, curShapeExitDir);
        if (exit.stopFill) curShape = nullptr;
        // With no next shape and no stop, shapeFillPct stays as it was, so the water waits at the
        // exit and asks again in the next frame.
        if (!exit.shape) return;
        step -= 1 - shapeFillPct;
        curShape = exit.shape;
        curGridPos = exit.cell;
        // Water that leaves to the right enters the next shape from its left.
        prepareCurrentShape(Anims::flip(curShapeExitDir));
    }
}

// Fills a single shape at speedFast, apart from the running flow, whose state it leaves alone.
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
    values("speed", speed);
}
