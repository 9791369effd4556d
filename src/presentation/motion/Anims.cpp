/*
 * Makes tweens as coroutines. The operations capture their target and values in a step function,
 * and interp() calls it with an eased fraction from getPct() frame by frame until the time is up.
 * Transform, colour and fade operations reach interp() by way of fromStart(), while rotate() and
 * spin() call it directly. Sound fades run on interpUnscaled(), which has its own clock. Steps
 * test their target each time, because a routine can go on after the call that made it has
 * returned.
 */
#include "presentation/motion/Anims.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include <algorithm>

using engine::blend;
using engine::Vec3;

namespace {

constexpr float slideDistance = 50;

Vec3 slideOffset(Anims::SlideDir dir)
{
    using enum Anims::SlideDir;
    // The other directions give no offset, so a slide with Top, Bottom or Center only fades,
    // although toVector() has a vector for the first two.
    const bool moves = dir == Left || dir == Right || dir == Up || dir == Down;
    return moves ? Anims::toVector(dir) * slideDistance : Vec3(0);
}

// How a tween runs, whatever it changes.
struct Course {
    float time, delay;
    Anims::Modes mode;
    Anims::Action onDone;
    Anims::Curve curve = {};
};

// Shows the start value at once, and moves from the next frame on.
template <class Step> engine::Routine fromStart(Course course, Step step)
{
    // The eased value passed in is ignored on purpose: with a time of 0 getPct() gives the end
    // value, and the start would never be shown.
    const auto begin = [step](float) { step(0); };
    return Anims::interp(course.time, course.delay, course.mode, step, begin, std::move(course.onDone),
                         std::move(course.curve));
}

// The setter decides which property moves, so position, local position and scale share this one
// step.
engine::Routine change(Anims::Xform xform, void (engine::Transform::*set)(Vec3), Vec3 start, Vec3 end, Course course)
{
    const auto step = [xform, set, start, end](float p) {
        if (xform) (xform.get()->*set)(blend(start, end, p));
    };
    return fromStart(std::move(course), step);
}

// An empty item gives a default colour, so that the callers need no test of their own; their steps
// test the item again before writing.
template <class Item> engine::Color colorOf(const Item& item) { return item ? item->color : engine::Color{}; }

template <class Item> engine::Routine recolor(Item item, engine::Color start, engine::Color end, Course course)
{
    const auto step = [item, start, end](float p) {
        if (item) item->color = blend(start, end, p);
    };
    // Graphic and sprite fades pass here too, so a time of 0 gives them 0.3 seconds, while a
    // canvas group's fade keeps its 0.
    if (course.time <= 0) course.time = Anims::defaultAnimTime;
    return fromStart(std::move(course), step);
}

template <class Item> engine::Routine fade(Item item, bool isIn, Course course)
{
    // Read when the routine is made, not when its delay is over. Red, green and blue stay the same
    // at both ends, and isIn serves as the final alpha, 1 or 0.
    const engine::Color color = colorOf(item);
    return recolor(item, isIn ? color.withAlpha(0) : color, color.withAlpha(isIn), std::move(course));
}

// A group has an alpha but no colour, hence this overload beside the template. It runs over the
// full range from 0 to 1, whatever alpha the group had.
engine::Routine fade(engine::Ref<engine::CanvasGroup> group, bool isIn, Course course)
{
    const auto step = [group, isIn](float p) {
        if (group) group->alpha = isIn ? p : 1 - p;
    };
    return fromStart(std::move(course), step);
}

engine::Routine fade(Anims::Item item, bool isIn, Course course)
{
    // An empty routine drops the course along with its onDone, which is then never called. The
    // same goes for an object with nothing to fade.
    if (!item) return {};
    if (auto* group = item->get<engine::CanvasGroup>()) return fade(engine::Ref(group), isIn, std::move(course));
    if (auto* graphic = item->get<engine::Graphic>()) return fade(engine::Ref(graphic), isIn, std::move(course));
    if (auto* sprite = item->get<engine::SpriteRenderer>()) return fade(engine::Ref(sprite), isIn, std::move(course));
    return {};
}

// Sound goes on while the game's time stands still, and so do its fades.
engine::Routine fadeSound(float animTime, float animDelay, Anims::Modes mode, Anims::Step step, Anims::Action onDone)
{
    // The delay is a tween with an empty step, so that it runs by the unscaled clock as well. The
    // mode has no effect on it.
    if (animDelay > 0) co_await Anims::interpUnscaled(animDelay, mode, [](float) {});
    co_await Anims::interpUnscaled(animTime, mode, std::move(step), std::move(onDone));
}

// What slides is a graphic, or a place with or without a canvas group. These set how much of it is visible, 0 to 1.
auto visibilityOf(const Anims::Graphic& item)
{
    // The colour is the one from when the slide was made; each step writes it back whole, with
    // only the alpha changed.
    return [item, color = colorOf(item)](float visible) {
        if (item) item->color = color.withAlpha(visible);
    };
}
auto visibilityOf(const Anims::Xform& xform)
{
    // Without a canvas group this does nothing, and the place just moves.
    return [group = engine::Ref(xform ? xform->object().get<engine::CanvasGroup>() : nullptr)](float visible) {
        if (group) group->alpha = visible;
    };
}

template <class Item>
engine::Routine slide(const Item& item, Anims::Xform xform, bool isIn, Anims::SlideDir dir, Course course)
{
    // The resting place is wherever the item stands at the call, so call this while nothing else
    // is moving it. Sliding in from the Left to x = 100 starts at 50, and halfway it is at 75 with
    // half the visibility.
    const Vec3 place = xform ? xform->localPosition() : Vec3(0), outside = place + slideOffset(dir);
    const auto step = [xform, isIn, place, outside, show = visibilityOf(item)](float p) {
        if (!xform) return;
        xform->setLocalPosition(isIn ? blend(outside, place, p) : blend(place, outside, p));
        show(isIn ? p : 1 - p);
    };
    // The place is restored before the caller's onDone runs, so that a slide in started from there
    // reads the right resting place. If the routine is stopped earlier, the item stays where it
    // was.
    if (!isIn)
        course.onDone = [xform, place, onDone = std::move(course.onDone)] {
            if (xform) xform->setLocalPosition(place);
            if (onDone) onDone();
        };
    return fromStart(std::move(course), step);
}

} // namespace

// The object has to outlive each call, since getPct() takes it by reference as its default
// argument.
const Anims::Curve& Anims::noCurve()
{
    static const Curve none;
    return none;
}

// The parameters are taken by value because they must live in the coroutine across its waits; a
// reference could outlast what the caller passed.
engine::Routine Anims::interp(float animTime, float animDelay, Modes mode, Step update, Step begin, Action onDone,
                              Curve curve)
{
    if (begin) {
        begin(getPct(0, animTime, mode, curve));
        co_await engine::frame();
    }
    float time = 0;
    if (animDelay > 0) {
        // Taken after the frame that shows the start, so that this frame doesn't count towards the
        // delay.
        const float start = engine::Time::scene();
        co_await engine::seconds(animDelay);
        // What the wait took too long belongs to the tween.
        time = std::max(engine::Time::scene() - start - animDelay, 0.f);
    }
    // The body runs at least once, so even a time of 0 shows the end value. With 0.05 seconds and
    // frames of 0.02 the updates come at 0.02, 0.04 and 0.06, and getPct() clamps the last one to
    // the full fraction.
    do {
        time += engine::Time::delta();
        update(getPct(time, animTime, mode, curve));
        co_await engine::frame();
    } while (time < animTime);
    if (onDone) onDone();
}

engine::Routine Anims::interpUnscaled(float animTime, Modes mode, Step update, Action onDone)
{
    float time = 0;
    do {
        // Both the clock and the wait differ from interp(): the unscaled delta goes together with
        // anyFrame(). There is no begin step, so a caller that needs the start value shown has to
        // set it first.
        time += engine::Time::unscaledDelta();
        update(getPct(time, animTime, mode));
        co_await engine::anyFrame();
    } while (time < animTime);
    if (onDone) onDone();
}

engine::Routine Anims::delay(float delayTime, Action onDone)
{
    // Without a delay nothing is waited for, and onDone runs as soon as the routine does.
    if (delayTime > 0) co_await engine::seconds(delayTime);
    if (onDone) onDone();
}

engine::Routine Anims::move(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                            Action onDone, Curve curve)
{
    return change(xform, &engine::Transform::setPosition, start, end,
                  {animTime, animDelay, mode, std::move(onDone), std::move(curve)});
}

engine::Routine Anims::localMove(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                                 Action onDone, Curve curve)
{
    return change(xform, &engine::Transform::setLocalPosition, start, end,
                  {animTime, animDelay, mode, std::move(onDone), std::move(curve)});
}

engine::Routine Anims::rotate(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                              Action onDone)
{
    // The angles are blended as plain numbers, not by the shortest way: from 350 to 10 the turn
    // goes down through 180. Pass 370 as the end to go on over 360.
    const auto step = [xform, start, end](float p) {
        if (xform) xform->setAngles(blend(start, end, p));
    };
    // Nothing to begin with, yet the frame passes as with the other moves, so that they stay in step.
    return interp(
        animTime, animDelay, mode, step, [](float) {}, std::move(onDone));
}

engine::Routine Anims::spin(Xform xform, float start, float end, float animTime, float animDelay, Modes mode,
                            Action onDone)
{
    const auto step = [xform, start, end](float p) {
        if (!xform) return;
        // Read anew at each step, so that x and y can be turned by something else meanwhile.
        const Vec3 angles = xform->angles();
        xform->setAngles({angles.x, angles.y, blend(start, end, p)});
    };
    // The step is its own begin and gets the eased value at time 0. With a time of 0 that is
    // already the end value.
    return interp(animTime, animDelay, mode, step, step, std::move(onDone));
}

engine::Routine Anims::scale(Xform xform, float start, float end, float animTime, float animDelay, Modes mode,
                             Action onDone, Curve curve)
{
    // The depth is set to 1 throughout, whatever it was before.
    return change(xform, &engine::Transform::setLocalScale, {start, start, 1}, {end, end, 1},
                  {animTime, animDelay, mode, std::move(onDone), std::move(curve)});
}

engine::Routine Anims::scale2(Xform xform, Vec2 start, Vec2 end, float animTime, float animDelay, Modes mode,
                              Action onDone)
{
    return change(xform, &engine::Transform::setLocalScale, {start, 1}, {end, 1},
                  {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::color(Sprite item, Color start, Color end, float animTime, float animDelay, Modes mode,
                             Action onDone)
{
    return recolor(item, start, end, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::color(Graphic item, Color start, Color end, float animTime, float animDelay, Modes mode,
                             Action onDone)
{
    return recolor(item, start, end, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::color(Graphic item, Color end, float animTime, float animDelay, Modes mode, Action onDone)
{
    // The start is the colour at the time of this call, even if a delay follows.
    return recolor(item, colorOf(item), end, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeIn(Graphic item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, true, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeOut(Graphic item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, false, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeOut(Graphic item, Action onDone)
{
    return fadeOut(item, 0.3f, 0, Modes::EaseInOut, std::move(onDone));
}

engine::Routine Anims::fadeIn(Sprite item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, true, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeOut(Sprite item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, false, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeIn(Item item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, true, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeOut(Item item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, false, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::fadeOut(Item item, Action onDone)
{
    return fadeOut(item, 0.3f, 0, Modes::EaseInOut, std::move(onDone));
}

engine::Routine Anims::fadeIn(Audio src, float volumeControl, float animTime, float animDelay, Modes mode,
                              Action onDone)
{
    // The slider value is converted once; from there the volume follows the eased fraction in
    // proportion.
    const auto step = [src, full = engine::loudnessOf(volumeControl)](float p) {
        if (src) src->setVolume(full * p);
    };
    // Silences the source at the call itself, since the routine touches the volume only after its
    // delay.
    step(0);
    return fadeSound(animTime, animDelay, mode, step, std::move(onDone));
}

engine::Routine Anims::fadeOut(Audio src, float animTime, float animDelay, Modes mode, Action onDone)
{
    // Fades from the volume the source has at the call, so a later change to it is overwritten by
    // the steps.
    const auto step = [src, full = src ? src->volume() : 0](float p) {
        if (src) src->setVolume(full * (1 - p));
    };
    return fadeSound(animTime, animDelay, mode, step, std::move(onDone));
}

engine::Routine Anims::slideIn(Xform xform, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    return slide(xform, xform, true, dir, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::slideIn(Graphic item, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    // The graphic supplies the alpha and its transform the movement, so a canvas group on the
    // object is left alone here.
    return slide(item, item ? &item->transform() : nullptr, true, dir, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::slideOut(Xform xform, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    return slide(xform, xform, false, dir, {animTime, animDelay, mode, std::move(onDone)});
}

engine::Routine Anims::slideOut(Graphic item, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    return slide(item, item ? &item->transform() : nullptr, false, dir, {animTime, animDelay, mode, std::move(onDone)});
}

float Anims::getPct(float time, float maxTime, Modes mode, const Curve& animationCurve)
{
    // A time of 0 or less counts as finished, which also avoids the division by zero.
    const float p = maxTime <= 0 ? 1 : engine::clamp01(time / maxTime);
    switch (mode) {
    case Modes::EaseIn:
        // The three curves differ in their inner control values. Halfway through, EaseIn is at
        // 0.2, EaseOut at 0.8 and EaseInOut at 0.5.
        return computeCubicBezier(p, 0, 0, 0.2f, 1);
    case Modes::EaseOut:
        return computeCubicBezier(p, 0, 0.8f, 1, 1);
    case Modes::EaseInOut:
        return computeCubicBezier(p, 0, 0, 1, 1);
    case Modes::Exp:
        return p * p;
    case Modes::Sqrt:
        return std::sqrt(p);
    case Modes::Spring:
        return computeElastic(p, 12, 2, 1);
    case Modes::SpringLoose:
        return computeElastic(p, 8, 2, 1.25f);
    case Modes::SpringTight:
        return computeElastic(p, 15, 2, 1.25f);
    case Modes::Clamp:
        return p < 1 ? 0 : 1;
    case Modes::Sine:
        // The fraction is 1 at a quarter, -1 at three quarters and about 0 at the end, so a tween
        // in this mode finishes where it started.
        return std::sin(2 * engine::pi * p);
    case Modes::ExpSCurve:
        return computeExpSCurve(p);
    case Modes::CustomCurve:
        // The fraction is stretched to the curve's own length: one whose last key is at 2 is read
        // at 1 halfway through.
        return animationCurve.at(p * animationCurve.lastTime());
    default:
        // None and Linear both end up here.
        return p;
    }
}

float Anims::getPctReflected(float time, float maxTime, Modes mode)
{
    if (maxTime <= 0) return getPct(time, maxTime, mode);
    float t = std::fmod(time, maxTime);
    // Odd periods run backwards: 2.5 seconds at a maxTime of 2 lie 0.5 into the second period,
    // which gives 1.5.
    if (std::fmod(std::floor(time / maxTime), 2.f) != 0) t = maxTime - t;
    return getPct(t, maxTime, mode);
}

float Anims::getPctRepeated(float time, float maxTime, Modes mode, bool reflected)
{
    if (reflected) return getPctReflected(time, maxTime, mode);
    // The remainder never reaches maxTime, so each full period starts over at 0. Without a period
    // getPct() returns the end value, whatever time it is given.
    return getPct(maxTime > 0 ? std::fmod(time, maxTime) : 0, maxTime, mode);
}

// The control values are heights only, and p is used directly as the curve parameter. No x has to
// be solved for, unlike in a CSS timing curve of the same name.
float Anims::computeCubicBezier(float p, float cp0, float cp1, float cp2, float cp3)
{
    const float q = 1 - p;
    return q * q * q * cp0 + 3 * q * q * p * cp1 + 3 * q * p * p * cp2 + p * p * p * cp3;
}

float Anims::computeElastic(float pct, float falloff, int oscillations, float preExponent)
{
    // An exponent above 1 holds the start back: at 1.25, halfway counts as about 0.42.
    const float q = preExponent == 1 ? pct : std::pow(pct, preExponent);
    // The extra 0.75 makes the swing land exactly. For 2 oscillations the sine starts at -1, which
    // gives 0, and ends after 2.5 further turns at 0, which gives 1. In between it overshoots, to
    // about 1.22 with a falloff of 12; a larger falloff damps it sooner.
    const float period = 1 / (oscillations + 0.75f);
    return std::exp2(-q * falloff) * std::sin((q - period / 4) * 2 * engine::pi / period) + 1;
}

// Two parabolas that meet at 0.5: 0.25 gives 0.125 and 0.75 gives 0.875.
float Anims::computeExpSCurve(float pct) { return pct <= 0.5f ? 2 * pct * pct : 1 - 2 * (1 - pct) * (1 - pct); }

Anims::SlideDir Anims::flip(SlideDir dir)
{
    const int side = int(dir);
    // Flipping the lowest bit swaps 0 with 1, 2 with 3 and 4 with 5, so the order of the enum must
    // keep these pairs. None and Center lie outside the range and come back unchanged.
    return side >= 0 && side <= 5 ? SlideDir(side ^ 1) : dir; // opposite sides stand in pairs
}

engine::Vec3 Anims::toVector(SlideDir dir)
{
    switch (dir) {
    case SlideDir::Left:
        return {-1, 0, 0};
    case SlideDir::Right:
        return {1, 0, 0};
    case SlideDir::Up:
    case SlideDir::Top:
        return {0, 1, 0};
    case SlideDir::Down:
    case SlideDir::Bottom:
        return {0, -1, 0};
    // None and Center have no direction, and the zero vector lets callers multiply without a test.
    default:
        return {0, 0, 0};
    }
}
