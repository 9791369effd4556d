/*
 * Shows and hides a dialog by fading its canvas group and scaling its transform, either at once or
 * through a routine kept in `motion`. The end dialog adds an opening animation and follows the
 * game's signals: a request toggles it, resuming or ending the game closes it.
 */
#include "frame/CommonGameDialogs.hpp"
#include "engine/Animator.hpp"
#include "engine/Description.hpp"
#include "engine/Graphics.hpp"
#include "presentation/Anims.hpp"

using Modes = Anims::Modes;

void CommonGameDialog::started()
{
    SignalListenerComponent::started();
    Hide(false);
}

void CommonGameDialog::Show(bool animated)
{
    CanvasGroup->blocksInput = CanvasGroup->isInteractable = true;
    isVisible = true;
    motion.stop();
    if (animated)
        motion = start(Anims::interp(animSpeed, 0, Modes::EaseOut, [this](float p) { pose(p); }));
    else
        CanvasGroup->alpha = 1;
}

void CommonGameDialog::Hide(bool animated)
{
    // Input is refused from the first moment of the fade, not from its end.
    CanvasGroup->blocksInput = CanvasGroup->isInteractable = false;
    isVisible = false;
    // Otherwise a running Show would go on writing alpha and scale against this one.
    motion.stop();
    if (animated)
        motion = start(Anims::interp(
            animSpeed, 0, Modes::EaseIn, [this](float p) { pose(1 - p); }, {},
            [this] { DialogTransform->setLocalScale(engine::Vec3(1)); }));
    else
        CanvasGroup->alpha = 0;
}

void CommonGameDialog::pose(float visible)
{
    CanvasGroup->alpha = visible;
    // With a scale of 0.8, half visible means a size of 0.9.
    DialogTransform->setLocalScale(engine::Vec3(engine::blend(scale, 1.f, visible)));
}

void CommonGameDialog::describe(engine::Description& values) const { values("shown", isVisible); }

void CommonEndGameDialog::Show(bool animated)
{
    if (animated && Animator) {
        Animator->reset();
        Animator->trigger("Open");
    }
    CommonGameDialog::Show(animated);
}

void CommonEndGameDialog::OnRequestEndGameSignal()
{
    if (!signalsEnabled) return;
    if (IsVisible())
        Hide(true);
    else
        Show(true);
}

void CommonEndGameDialog::OnResumeGameSignal()
{
    if (signalsEnabled) HideWhereverItIs();
}

void CommonEndGameDialog::OnEndGameSignal()
{
    if (signalsEnabled) HideWhereverItIs();
}
