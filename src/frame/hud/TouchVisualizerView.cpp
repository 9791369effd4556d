/*
 * Binds a view to one pointer in TrackTouch(), moves it along in update() while that pointer is
 * held, and afterwards lets release() fade and enlarge it before switching its object off.
 */
#include "frame/hud/TouchVisualizerView.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/ui/Input.hpp"
#include "presentation/motion/Anims.hpp"

using engine::Input;
using engine::Ref;
using Modes = Anims::Modes;

void TouchVisualizerView::TrackTouch(const engine::PointerEvent& eventData)
{
    Extensions::Activate(Ref(object()));
    // A release left over from the last touch would clear TouchId and hide the view under the new
    // finger.
    stopRoutines();
    releasingRoutine = {};
    camera = eventData.pressCamera;
    place(eventData.position);
    transform().setLocalScale(1);
    CanvasGroup->alpha = 1;
    TouchId = eventData.pointer;
}

void TouchVisualizerView::update()
{
    if (const auto at = Input::heldAt(TouchId)) return place(*at);
    // Runs each frame after the lift, so a running release mustn't be started again.
    if (!releasingRoutine.isRunning()) releasingRoutine = start(release());
}

void TouchVisualizerView::place(engine::Vec2 screen)
{
    const engine::RectTransform& parent = transform().parent()->object().rect();
    transform().setPosition(parent.toWorld(engine::Vec3(engine::Camera::toRectangle(parent, screen, camera.get()), 0)));
}

engine::Routine TouchVisualizerView::release()
{
    start(Anims::fadeOut(Ref(object()), 0.1f, 0, Modes::Linear));
    co_await Anims::scale(transform(), 1, 1.5f, 0.1f, 0, Modes::Linear);
    TouchId = noTouch;
    Extensions::Deactivate(Ref(object()));
}
