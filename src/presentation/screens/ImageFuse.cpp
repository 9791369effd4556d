/*
 * Burns a picture down or fills it up in a routine that counts `time` to zero, redraws each frame
 * and then calls back. A stop ends that routine, so only `startFuse` lights the fuse again, while
 * a pause keeps it running without taking time off.
 */
#include "presentation/screens/ImageFuse.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

void ImageFuse::startFuse(std::function<void()> actionOnDone)
{
    startFuse(timeMax, timeDelayDefault, std::move(actionOnDone));
}

void ImageFuse::startFuse(float duration, float delay, std::function<void()> actionOnDone)
{
    timeMax = duration;
    time = duration + delay;
    onDone = std::move(actionOnDone);
    Extensions::Activate(fuseParent);
    updateFuseGraphic(1);
    // A routine left from an earlier start would take time off as well.
    stopRoutines();
    start(burn());
}

engine::Routine ImageFuse::burn()
{
    timeFlowing = true;
    while (time > 0) {
        if (timeFlowing && !timePaused) time -= engine::Time::delta();
        updateFuseGraphic(timeMax > 0 ? engine::clamp01(time / timeMax) : 0);
        co_await engine::frame();
    }
    if (const auto action = onDone) action(); // a copy: it may light the fuse anew
}

void ImageFuse::updateFuseGraphic(float pct)
{
    if (fuseImage) fuseImage->fillAmount = burnDown ? pct : 1 - pct;
}

void ImageFuse::stop(bool resetTime)
{
    timeFlowing = false;
    stopRoutines();
    if (resetTime) reset();
}

// Time left of the delay is kept.
void ImageFuse::reset() { time = std::max(time, timeMax); }
