/*
 * Fades and scales a dialog in and out, and lights the fuses that press its buttons by themselves.
 * `shown` changes at the start of a motion, not at its end, so a second call in the same direction
 * starts nothing twice. Both directions share `motion`, which is stopped before the next one
 * begins, and both draw through pose(), where 0 is gone and 1 fully there.
 */
#include "presentation/AlertDialog.hpp"
#include "core/Extensions.hpp"
#include "engine/Description.hpp"
#include "engine/Time.hpp"
#include "engine/Widgets.hpp"
#include "presentation/Anims.hpp"
#include "presentation/ButtonFuse.hpp"

using engine::Time;

void AlertDialog::created() { canvasGroup = object().get<engine::CanvasGroup>(); }

void AlertDialog::show(bool animated)
{
    // Stands before the test of `shown`, so a dialog whose object was switched off elsewhere comes
    // back even if it still counts as shown.
    Extensions::Activate(object());
    if (shown) return;
    shown = true;
    motion.stop(); // a dialog still on its way out would switch itself off
    if (animated) {
        motion = start(appear());
    } else {
        stopRoutines();
        if (canvasGroup) canvasGroup->alpha = 1;
    }
    startFuses(0);
}

void AlertDialog::hide(bool animated)
{
    if (!shown) return;
    shown = false;
    // The object stays active while it fades, so a fuse left burning could still press a button of
    // a dialog that is closing.
    stopFuses();
    motion.stop();
    if (animated)
        motion = start(disappear());
    else
        Extensions::Deactivate(object());
}

// By the unscaled clock: a pause that stops the game's time must not stop its own dialog.
engine::Routine AlertDialog::appear()
{
    for (float time = 0; time < animSpeed;) {
        // Time is added before the pose, so the last pass has reached animSpeed and doesn't stop a
        // frame short of the end.
        time += Time::unscaledDelta();
        pose(Anims::getPct(time, animSpeed, Anims::Modes::EaseOut));
        co_await engine::frame();
    }
}

engine::Routine AlertDialog::disappear()
{
    for (float time = 0; time < animSpeed;) {
        time += Time::unscaledDelta();
        pose(1 - Anims::getPct(time, animSpeed, Anims::Modes::EaseIn));
        co_await engine::frame();
    }
    // The last pose left the dialog at its small `scale`. show() without animation sets only the
    // alpha, so the full size has to be restored here.
    dialogTransform->setLocalScale(engine::Vec3(1));
    Extensions::Deactivate(object());
}

void AlertDialog::pose(float visible)
{
    if (canvasGroup) canvasGroup->alpha = visible;
    // With a `scale` of 0.8, a dialog that is half visible has a size of 0.9.
    dialogTransform->setLocalScale(engine::Vec3(engine::blend(scale, 1.f, visible)));
}

void AlertDialog::startFuses(float delay)
{
    // A fuse counts only if a button sits on the same object; others are not lit.
    for (ButtonFuse* fuse : object().allBelow<ButtonFuse>())
        if (engine::Ref<engine::Button> button = fuse->object().get<engine::Button>())
            fuse->startFuse(delay, [button] {
                // The button may be gone by the time the fuse has burnt down, so it is tested
                // again.
                if (button) button->press();
            });
}

void AlertDialog::stopFuses()
{
    for (ButtonFuse* fuse : object().allBelow<ButtonFuse>()) fuse->stopFuse();
}

void AlertDialog::describe(engine::Description& tell) const { tell("shown", shown); }
