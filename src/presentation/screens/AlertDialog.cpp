#include "presentation/screens/AlertDialog.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/screens/ButtonFuse.hpp"

void AlertDialog::created() { canvasGroup = object().get<engine::CanvasGroup>(); }

// Both by the unscaled clock: a pause that stops the game's time must not stop its own dialog.
void AlertDialog::show(bool animated)
{
    Extensions::Activate(object());
    if (shown) return;
    shown = true;
    if (canvasGroup) canvasGroup->isInteractable = true;
    motion.stop(); // a dialog still on its way out would switch itself off
    if (animated) {
        motion = start(Anims::interpUnscaled(animSpeed, Anims::Modes::EaseOut, [self = engine::Ref(this)](float p) {
            if (self) self->pose(p);
        }));
    } else {
        stopRoutines();
        if (canvasGroup) canvasGroup->alpha = 1; // a box on its way out stays as it is: it would jump
    }
    startFuses(0);
}

void AlertDialog::hide(bool animated)
{
    if (!shown) return;
    shown = false;
    if (canvasGroup) canvasGroup->isInteractable = false; // a quick tap is meant for what comes to light below
    stopFuses();
    motion.stop();
    if (!animated || !object().isActiveInScene()) return void(Extensions::Deactivate(object()));
    const auto step = [self = engine::Ref(this)](float p) {
        if (self) self->pose(1 - p);
    };
    motion = start(Anims::interpUnscaled(animSpeed, Anims::Modes::EaseIn, step, [self = engine::Ref(this)] {
        if (!self) return;
        self->dialogTransform->setLocalScale(engine::Vec3(1));
        Extensions::Deactivate(self->object());
    }));
}

void AlertDialog::pose(float visible) { poseDialog(canvasGroup, *dialogTransform, scale, visible); }

void poseDialog(const engine::Ref<engine::CanvasGroup>& group, engine::Transform& box, float scale, float visible)
{
    if (group) group->alpha = visible;
    box.setLocalScale(engine::blend(scale, 1.f, visible));
}

void AlertDialog::startFuses(float delay) { ButtonFuse::startAll(object(), delay); }
void AlertDialog::stopFuses() { ButtonFuse::stopAll(object()); }

void AlertDialog::describe(engine::Description& tell) const { tell("shown", shown); }
