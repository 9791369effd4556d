/*
 * Shows and hides the waiting screen of the current scene through static calls that look up the
 * view created last. Show() switches the object on and appear() brings it in; Hide() gives the
 * input free at once, while leave() takes the picture away and switches the object off.
 * `activated` tells whether the screen is wanted, not whether it can still be seen. Both calls do
 * nothing without a view.
 */
#include "frame/covers/LoadingScreenView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>

using engine::Ref;
using engine::Time;
using Modes = Anims::Modes;

void LoadingScreenView::created()
{
    latest = Ref(this);
    // The slides move both transforms, so their places of rest are kept here for the next entry to
    // start from.
    place = transform().localPosition();
    labelPlace = label->transform().localPosition();
    canvasGroup->alpha = 0;
    canvasGroup->blocksInput = false;
    Extensions::Deactivate(&object());
}

void LoadingScreenView::Show(const std::string& text, bool animated)
{
    LoadingScreenView* view = Instance();
    // A second call while it is shown is dropped whole: the first text and the first start time
    // stay.
    if (!view || view->activated) return;
    Extensions::Activate(&view->object());
    view->label->text = text;
    view->canvasGroup->blocksInput = true;
    view->activated = true;
    view->timeActivated = Time::scene();
    view->appear(animated);
}

void LoadingScreenView::appear(bool animated)
{
    stopRoutines(); // one on its way out would switch it off again
    transform().setLocalPosition(place);
    label->transform().setLocalPosition(labelPlace); // it may still have been on its way in
    label->color.a = 1;
    if (!animated) {
        canvasGroup->alpha = 1;
        return;
    }
    // The label slides in whatever the entry style is; the style below concerns the screen as a
    // whole.
    start(Anims::slideIn(label, Anims::SlideDir::Left, entrySpeed));
    if (entryStyle == EntryStyle::Slide)
        start(Anims::slideIn(Ref(transform()), Anims::SlideDir::Right, entrySpeed));
    else if (entryStyle == EntryStyle::Fade)
        start(Anims::fadeIn(Ref(object()), entrySpeed));
    else
        canvasGroup->alpha = 1;
}

float LoadingScreenView::Hide(bool animated)
{
    LoadingScreenView* view = Instance();
    if (!view || !view->activated) return 0;
    view->canvasGroup->blocksInput = false;
    // Cleared before the exit has run, so Show() can bring the screen back halfway; appear() then
    // stops the exit.
    view->activated = false;
    if (!animated) {
        view->stopRoutines(); // one on its way in would go on appearing
        view->canvasGroup->alpha = 0;
        return view->exitSpeed;
    }
    // Waits out the rest of the minimum time. Shown at 10.0 and hidden at 10.2, it stays another
    // 0.3 s and the call returns 0.55; after half a second the delay is 0.
    const float delay = std::max(view->minShowTime - (Time::scene() - view->timeActivated), 0.f);
    view->leave(delay);
    return delay + view->exitSpeed;
}

void LoadingScreenView::leave(float delay)
{
    if (exitStyle == EntryStyle::None) {
        canvasGroup->alpha = 0;
        Extensions::Deactivate(&object());
    } else if (exitStyle == EntryStyle::Fade) {
        start(Anims::fadeOut(Ref(object()), exitSpeed, delay, Modes::Linear, [self = Ref(this)] {
            if (self) Extensions::Deactivate(&self->object());
        }));
    } else {
        const engine::Vec3 from = transform().position();
        // Its own width to the right, measured in world units because the move runs on world
        // positions.
        const engine::Vec3 outside = from + engine::Vec3(Extensions::worldRect(transform()).width, 0, 0);
        start(Anims::move(transform(), from, outside, exitSpeed, delay, Modes::EaseIn, [self = Ref(this)] {
            if (!self) return;
            self->canvasGroup->alpha = 0;
            // Back in place while invisible, so that the object isn't left outside the screen.
            self->transform().setLocalPosition(self->place);
            Extensions::Deactivate(&self->object());
        }));
    }
}

void LoadingScreenView::update()
{
    // An unanimated Hide() leaves the object on with alpha 0; the wheel needn't turn then.
    if (canvasGroup->alpha <= 0) return;
    engine::Transform& wheel = icon->transform();
    wheel.setLocalAngles(wheel.localAngles() + engine::Vec3(0, 0, Time::delta() * spinSpeed));
}
