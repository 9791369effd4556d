/*
 * Opens and closes dialogs by fading a canvas group and posing a panel. Show() and Hide() first
 * switch input and blur through setVisible(), then animate through pose() or set the alpha at
 * once. The end-game dialog triggers its own animator before the common Show(), and its signal
 * handlers do nothing while signalsEnabled is off.
 */
#include "shelf/frame/CommonGameDialogs.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "presentation/kit/BackdropBlur.hpp"
#include "presentation/motion/Anims.hpp"
#include "presentation/screens/AlertDialog.hpp"

using Modes = Anims::Modes;

void CommonGameDialog::started()
{
    SignalListenerComponent::started();
    Hide(false);
}

// Its object stays active, so what belongs to an open dialog has to be told.
void CommonGameDialog::setVisible(bool visible)
{
    isVisible = CanvasGroup->blocksInput = CanvasGroup->isInteractable = visible;
    if (auto* blur = object().getBelow<BackdropBlur>(true)) blur->setEnabled(visible);
}

void CommonGameDialog::Show(bool animated)
{
    setVisible(true);
    if (animated) {
        start(Anims::interp(animSpeed, 0, Modes::EaseOut, [this](float p) { pose(p); }));
    } else {
        // A fade still under way would go on writing the alpha.
        stopRoutines();
        CanvasGroup->alpha = 1;
    }
}

void CommonGameDialog::Hide(bool animated)
{
    setVisible(false);
    if (animated) {
        // The scale returns to 1 at the end, because Show(false) sets only the alpha and would
        // otherwise open a shrunken panel.
        start(Anims::interp(
            animSpeed, 0, Modes::EaseIn, [this](float p) { pose(1 - p); }, {},
            [this] { DialogTransform->setLocalScale(engine::Vec3(1)); }));
    } else {
        stopRoutines();
        CanvasGroup->alpha = 0;
    }
}

void CommonGameDialog::pose(float visible) { poseDialog(CanvasGroup, *DialogTransform, scale, visible); }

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
    // A visible dialog fades out; a hidden one is set to hidden at once, without a fade.
    if (signalsEnabled) HideWhereverItIs();
}

void CommonEndGameDialog::OnEndGameSignal()
{
    if (signalsEnabled) HideWhereverItIs();
}
