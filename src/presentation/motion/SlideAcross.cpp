/*
 * Plays a banner in two stages. play starts the fade, the scaling and the slide in together; when
 * the slide is done it calls leave, which queues the way out behind animDelay and finally switches
 * the object off.
 */
#include "presentation/motion/SlideAcross.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/ui/Pointer.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/DeviceMonitor.hpp"

using engine::Vec3;
using enum Anims::Modes;

namespace {

constexpr float entryFade = 0.25f;

float widthOnScreen(const engine::RectTransform& rect)
{
    const engine::Camera* camera = engine::Camera::main();
    return camera ? Extensions::screenRect(rect, *camera).width : rect.worldRect().width;
}

} // namespace

void SlideAcross::play(float delay)
{
    stopRoutines(); // the end of an earlier run would switch this one off
    const engine::Rect area = Extensions::worldRect(*transform().parent());
    // With animDist 1, a parent 1000 wide and a banner 200 wide, it starts at -1200 and later
    // leaves to 1200.
    const Vec3 outside{-animDist * (area.width + widthOnScreen(rect())), area.height * offsetY, 0};
    const Vec3 middle{0, outside.y, 0};
    if (auto* label = object().getBelow<engine::Label>())
        start(Anims::fadeIn(Anims::Graphic(label), entryFade, delay, EaseInOut));
    start(Anims::scale(transform(), scaleMin, scaleMax, entryFade, delay, EaseOut));
    start(Anims::localMove(transform(), outside, middle, animTimeIn, delay, SpringTight,
                           [self = engine::Ref(this), outside] {
                               // The reference is tested because the component may be gone by the
                               // time the slide ends.
                               if (self) self->leave(-outside.x);
                           }));
}

void SlideAcross::leave(float distance)
{
    DeviceMonitor::highFPS();
    const float half = animTimeOut / 2;
    // Fade and scaling fill the second half of the slide: with animDelay 1 and animTimeOut 0.5
    // they run from 1.25 to 1.5 seconds and end together with it.
    if (auto* label = object().getBelow<engine::Label>())
        start(Anims::fadeOut(Anims::Graphic(label), half, animDelay + half, EaseIn));
    start(Anims::scale(transform(), scaleMax, scaleMin, half, animDelay + half, EaseIn));
    const Vec3 middle = transform().localPosition(), end{distance, middle.y, 0};
    start(Anims::localMove(transform(), middle, end, animTimeOut, animDelay, EaseIn,
                           [self = engine::Ref(object())] { Extensions::Deactivate(self); }));
}
