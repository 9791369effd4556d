/*
 * Runs a button's countdown. A start puts the delay on top of `timeMax`, each frame takes its time
 * off, and the bar shows `time / timeMax` cut off at 1, so it stays full until the delay is used
 * up. At zero the stored action runs; `startAll` stores one that presses the button beside the
 * fuse.
 */
#include "presentation/screens/ButtonFuse.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Widgets.hpp"

void ButtonFuse::created()
{
    if (timeFlowing) return; // started before its object was first shown
    Extensions::Deactivate(fuseFG);
    Extensions::Deactivate(fuseBG);
}

void ButtonFuse::startFuse(float delay, std::function<void()> actionOnDone)
{
    timeFlowing = true;
    // A delay of 0 or less means the default: 4 + 2 = 6 seconds with the header's values.
    time = timeMax + (delay > 0 ? delay : timeDelayDefault);
    onDone = std::move(actionOnDone);
    Extensions::Activate(fuseFG);
    Extensions::Activate(fuseBG);
    drawFuse(1);
}

void ButtonFuse::stopFuse() { timeFlowing = false; }

void ButtonFuse::reset()
{
    // A fuse still in its delay has more than `timeMax` left and keeps it.
    if (time < timeMax) time = timeMax;
}

void ButtonFuse::startAll(engine::SceneObject& top, float delay)
{
    for (ButtonFuse* fuse : top.allBelow<ButtonFuse>())
        if (engine::Ref<engine::Button> button = fuse->object().get<engine::Button>())
            fuse->startFuse(delay, [button] {
                if (button) button->press();
            });
}

void ButtonFuse::stopAll(engine::SceneObject& top)
{
    for (ButtonFuse* fuse : top.allBelow<ButtonFuse>()) fuse->stopFuse();
}

void ButtonFuse::update()
{
    if (!timeFlowing || timePaused) return;
    time -= engine::Time::delta();
    if (time <= 0) {
        // Cleared before the action, or a fuse started anew by it would be stopped here.
        timeFlowing = false;
        if (const auto action = onDone) action(); // a copy: it may start the fuse anew
    }
    drawFuse(engine::clamp01(time / timeMax));
}

void ButtonFuse::drawFuse(float fraction)
{
    if (!fuseFG) return; // what it pressed may have destroyed its own dialog
    engine::RectTransform& bar = fuseFG->rect();
    bar.setAnchors(bar.anchorMin(), {fraction, bar.anchorMax().y});
    bar.setOffsets(bar.offsetMin(), {0, 0});
}
