/*
 * Moves banners across their parent: in from the left, a hold, out to the right, and then the
 * object switches itself off. SlideAcross goes from one phase to the next through the end callback
 * of its move, RoundIntroEffect by waiting inside one routine. Both measure parent and banner anew
 * at each play. For a round, setupRound() or setupMessage() comes before play(), since it switches
 * the object on again, hides ground and glint and writes the text.
 */
#include "shelf/motion/Banners.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/ui/Pointer.hpp"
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
    // With a parent 400 wide, a banner 100 wide and animDist 1 it starts at x = -500 and later
    // leaves towards 500.
    const Vec3 outside{-animDist * (area.width + widthOnScreen(rect())), area.height * offsetY, 0};
    const Vec3 middle{0, outside.y, 0};
    if (auto* label = object().getBelow<engine::Label>()) start(Anims::fadeIn(label, entryFade, delay, EaseInOut));
    start(Anims::scale(transform(), scaleMin, scaleMax, entryFade, delay, EaseOut));
    // The end of this move alone begins the way out; fade and scale merely run beside it.
    start(Anims::localMove(transform(), outside, middle, animTimeIn, delay, SpringTight,
                           [self = engine::Ref(this), outside] {
                               if (self) self->leave(-outside.x);
                           }));
}

void SlideAcross::leave(float distance)
{
    DeviceMonitor::highFPS();
    // Fade and scale fill the second half of the way out: with animTimeOut 0.5 they start 0.25 s
    // after the move and end with it.
    const float half = animTimeOut / 2;
    if (auto* label = object().getBelow<engine::Label>()) start(Anims::fadeOut(label, half, animDelay + half, EaseIn));
    start(Anims::scale(transform(), scaleMax, scaleMin, half, animDelay + half, EaseIn));
    const Vec3 middle = transform().localPosition(), end{distance, middle.y, 0};
    start(Anims::localMove(transform(), middle, end, animTimeOut, animDelay, EaseIn,
                           [self = engine::Ref(object())] { Extensions::Deactivate(self); }));
}

void RoundIntroEffect::setupRound(int round, int max)
{
    // A round at or beyond max is the final one: 3 of 3 reads "Final Round", 2 of 3 "Round 2".
    setupMessage(round >= max ? "Final Round" : "Round " + std::to_string(round));
}

void RoundIntroEffect::setupMessage(const std::string& msg)
{
    // A finished run has left the object switched off, so it must come on before the next play().
    Extensions::Activate(object());
    reset();
    roundText->text = msg;
}

void RoundIntroEffect::reset()
{
    Tools::Hide(background);
    Tools::Hide(highlight);
}

void RoundIntroEffect::play(float delay)
{
    stopRoutines(); // the end of an earlier round's banner would switch this one off
    start(playLocal(delay));
}

engine::Routine RoundIntroEffect::playLocal(float delay)
{
    const engine::Rect area = Extensions::worldRect(*transform().parent());
    // The banner itself only takes its height here; the way from side to side is the foreground's.
    transform().setLocalPosition({0, area.height * offsetY, 0});
    const float y = foreground->transform().localPosition().y;
    const Vec3 middle{0, y, 0}, right{animDist * (area.width + widthOnScreen(foreground->rect())), y, 0},
        left{-right.x, y, 0};

    if (delay > 0) co_await engine::seconds(delay);
    DeviceMonitor::highFPS(animTimeIn);
    // The glint waits for the ground's fade. By default it runs from 0.3 to 0.8 s, while the panel
    // arrives at 0.5 s, so animDelay needs at least 0.3 s for the glint to end before the panel
    // leaves.
    start(Anims::fadeIn(background, fadeInTime, 0, EaseOut, [self = engine::Ref(this)] {
        if (self) self->glint();
    }));
    start(Anims::localMove(foreground->transform(), left, middle, animTimeIn, 0, animModeIn));
    // Waits by time, not for the tweens, so a changed animTimeIn moves the way out along with it.
    co_await engine::seconds(animTimeIn + animDelay);

    DeviceMonitor::highFPS(animTimeOut);
    start(Anims::fadeOut(background, animTimeOut, 0, EaseIn));
    start(Anims::localMove(foreground->transform(), middle, right, animTimeOut, 0, animModeOut,
                           [self = engine::Ref(object())] { Extensions::Deactivate(self); }));
}

void RoundIntroEffect::glint()
{
    const Anims::Graphic light = highlight;
    // Fading in and out take half of the run each, so the light is at its fullest about midway.
    const float half = highlightSpeed * 0.5f;
    start(Anims::fadeIn(light, half, 0, EaseOut, [self = engine::Ref(this), light, half] {
        if (self) self->start(Anims::fadeOut(light, half, 0, EaseOut));
    }));
    const float y = highlight->transform().localPosition().y;
    const Vec3 from{highlightStart, y, 0}, to{highlightEnd, y, 0};
    start(Anims::interp(highlightSpeed, 0, EaseInOut, [self = engine::Ref(this), from, to](float p) {
        // Asked at each step, as component or image may be gone by a later frame.
        if (!self || !self->highlight) return;
        engine::Transform& place = self->highlight->transform();
        place.setLocalPosition(engine::blend(from, to, p));
        // Turn and size grow with p: at 0.5 the defaults give x = 0, 5 degrees and half the size.
        place.setLocalAngles({0, 0, self->highlightSpin * p});
        place.setLocalScale(Vec3(self->highlightScale * p));
    }));
}
