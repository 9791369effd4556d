#include "presentation/motion/Anims.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Standstill.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include <algorithm>

using engine::blend;

namespace {

constexpr float slideDistance = 50;

engine::Vec3 slideOffset(Anims::SlideDir dir)
{
    using enum Anims::SlideDir;
    const bool moves = dir == Left || dir == Right || dir == Up || dir == Down;
    return moves ? Anims::toVector(dir) * slideDistance : engine::Vec3(0);
}

engine::Vec3 placeOf(const Anims::Xform& xform) { return xform ? xform->localPosition() : engine::Vec3(0); }

template <class Item> engine::Color colorOf(const Item& item) { return item ? item->color : engine::Color{}; }

engine::Ref<engine::CanvasGroup> groupOf(const Anims::Xform& xform)
{
    return xform ? xform->object().get<engine::CanvasGroup>() : nullptr;
}

template <class Item>
engine::Routine recolor(Item item, engine::Color start, engine::Color end, float animTime, float animDelay,
                        Anims::Modes mode, Anims::Action onDone)
{
    const auto step = [item, start, end](float p) {
        if (item) item->color = blend(start, end, p);
    };
    const auto begin = [item, start](float) {
        if (item) item->color = start;
    };
    return Anims::interp(animTime > 0 ? animTime : Anims::defaultAnimTime, animDelay, mode, step, begin,
                         std::move(onDone));
}

template <class Item>
engine::Routine fade(Item item, float from, float to, float animTime, float animDelay, Anims::Modes mode,
                     Anims::Action onDone)
{
    const engine::Color color = colorOf(item);
    return recolor(item, color.withAlpha(from), color.withAlpha(to), animTime, animDelay, mode, std::move(onDone));
}

// Shows the start value at once, and moves from the next frame on.
template <class Step>
engine::Routine fromStart(float animTime, float animDelay, Anims::Modes mode, Step step, Anims::Action onDone,
                          Anims::Curve curve = {})
{
    const auto begin = [step](float) { step(0); };
    return Anims::interp(animTime, animDelay, mode, step, begin, std::move(onDone), std::move(curve));
}

engine::Routine fadeGroup(engine::Ref<engine::CanvasGroup> group, float from, float to, float animTime, float animDelay,
                          Anims::Modes mode, Anims::Action onDone)
{
    const auto step = [group, from, to](float p) {
        if (group) group->alpha = blend(from, to, p);
    };
    return fromStart(animTime, animDelay, mode, step, std::move(onDone));
}

// Sound goes on while the game's time stands still, and so do its fades.
engine::Routine fadeSound(float animTime, float animDelay, Anims::Modes mode, Anims::Step step, Anims::Action onDone)
{
    if (animDelay > 0) co_await Anims::interpUnscaled(animDelay, mode, [](float) {});
    co_await Anims::interpUnscaled(animTime, mode, std::move(step), std::move(onDone));
}

// `show` sets the visible share, 0 to 1, of what slides.
template <class Show>
engine::Routine slide(Anims::Xform xform, engine::Vec3 start, engine::Vec3 end, Show show, float animTime,
                      float animDelay, Anims::Modes mode, Anims::Action onDone)
{
    const auto step = [xform, start, end, show](float p) {
        if (!xform) return;
        xform->setLocalPosition(blend(start, end, p));
        show(p);
    };
    return fromStart(animTime, animDelay, mode, step, std::move(onDone));
}

Anims::Action backInPlace(Anims::Xform xform, Anims::Action onDone)
{
    return [xform, place = placeOf(xform), onDone = std::move(onDone)] {
        if (xform) xform->setLocalPosition(place);
        if (onDone) onDone();
    };
}

} // namespace

const Anims::Curve& Anims::noCurve()
{
    static const Curve none;
    return none;
}

engine::Routine Anims::interp(float animTime, float animDelay, Modes mode, Step update, Step begin, Action onDone,
                              Curve curve)
{
    if (begin) {
        begin(getPct(0, animTime, mode, curve));
        co_await engine::frame();
    }
    float time = 0;
    if (animDelay > 0) {
        const float start = engine::Time::scene();
        co_await engine::seconds(animDelay);
        // What the wait took too long belongs to the tween.
        time = std::max(engine::Time::scene() - start - animDelay, 0.f);
    }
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
        time += engine::Time::unscaledDelta();
        update(getPct(time, animTime, mode));
        co_await engine::anyFrame();
    } while (time < animTime);
    if (onDone) onDone();
}

engine::Routine Anims::delay(float delayTime, Action onDone)
{
    if (delayTime > 0) co_await engine::seconds(delayTime);
    if (onDone) onDone();
}

engine::Routine Anims::move(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                            Action onDone, Curve curve)
{
    const auto step = [xform, start, end](float p) {
        if (xform) xform->setPosition(blend(start, end, p));
    };
    return fromStart(animTime, animDelay, mode, step, std::move(onDone), std::move(curve));
}

engine::Routine Anims::localMove(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                                 Action onDone, Curve curve)
{
    const auto step = [xform, start, end](float p) {
        if (xform) xform->setLocalPosition(blend(start, end, p));
    };
    return fromStart(animTime, animDelay, mode, step, std::move(onDone), std::move(curve));
}

engine::Routine Anims::rotate(Xform xform, Vec3 start, Vec3 end, float animTime, float animDelay, Modes mode,
                              Action onDone)
{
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
        const Vec3 angles = xform->angles();
        xform->setAngles({angles.x, angles.y, blend(start, end, p)});
    };
    return interp(animTime, animDelay, mode, step, step, std::move(onDone));
}

engine::Routine Anims::scale(Xform xform, float start, float end, float animTime, float animDelay, Modes mode,
                             Action onDone, Curve curve)
{
    const auto step = [xform, start, end](float p) {
        if (xform) xform->setLocalScale(blend(start, end, p));
    };
    return fromStart(animTime, animDelay, mode, step, std::move(onDone), std::move(curve));
}

engine::Routine Anims::scale2(Xform xform, Vec2 start, Vec2 end, float animTime, float animDelay, Modes mode,
                              Action onDone)
{
    const auto step = [xform, start, end](float p) {
        if (xform) xform->setLocalScale({blend(start.x, end.x, p), blend(start.y, end.y, p), 1});
    };
    return fromStart(animTime, animDelay, mode, step, std::move(onDone));
}

engine::Routine Anims::color(Sprite item, Color start, Color end, float animTime, float animDelay, Modes mode,
                             Action onDone)
{
    return recolor(item, start, end, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::color(Graphic item, Color start, Color end, float animTime, float animDelay, Modes mode,
                             Action onDone)
{
    return recolor(item, start, end, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::color(Graphic item, Color end, float animTime, float animDelay, Modes mode, Action onDone)
{
    return recolor(item, colorOf(item), end, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::fadeIn(Graphic item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, 0, 1, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::fadeIn(Sprite item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, 0, 1, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::fadeOut(Graphic item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, colorOf(item).a, 0, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::fadeOut(Graphic item, Action onDone)
{
    return fadeOut(item, 0.3f, 0, Modes::EaseInOut, std::move(onDone));
}

engine::Routine Anims::fadeOut(Sprite item, float animTime, float animDelay, Modes mode, Action onDone)
{
    return fade(item, colorOf(item).a, 0, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::fadeIn(Item item, float animTime, float animDelay, Modes mode, Action onDone)
{
    if (!item) return {};
    if (auto* group = item->get<engine::CanvasGroup>())
        return fadeGroup(group, 0, 1, animTime, animDelay, mode, std::move(onDone));
    if (auto* graphic = item->get<engine::Graphic>())
        return fadeIn(Graphic(graphic), animTime, animDelay, mode, std::move(onDone));
    if (auto* sprite = item->get<engine::SpriteRenderer>())
        return fadeIn(Sprite(sprite), animTime, animDelay, mode, std::move(onDone));
    return {};
}

engine::Routine Anims::fadeOut(Item item, float animTime, float animDelay, Modes mode, Action onDone)
{
    if (!item) return {};
    if (auto* group = item->get<engine::CanvasGroup>())
        return fadeGroup(group, 1, 0, animTime, animDelay, mode, std::move(onDone));
    if (auto* graphic = item->get<engine::Graphic>())
        return fadeOut(Graphic(graphic), animTime, animDelay, mode, std::move(onDone));
    if (auto* sprite = item->get<engine::SpriteRenderer>())
        return fadeOut(Sprite(sprite), animTime, animDelay, mode, std::move(onDone));
    return {};
}

engine::Routine Anims::fadeOut(Item item, Action onDone)
{
    return fadeOut(item, 0.3f, 0, Modes::EaseInOut, std::move(onDone));
}

engine::Routine Anims::fadeIn(Audio src, float volumeControl, float animTime, float animDelay, Modes mode,
                              Action onDone)
{
    const auto step = [src, full = engine::loudnessOf(volumeControl)](float p) {
        if (src) src->setVolume(full * p);
    };
    step(0);
    return fadeSound(animTime, animDelay, mode, step, std::move(onDone));
}

engine::Routine Anims::fadeOut(Audio src, float animTime, float animDelay, Modes mode, Action onDone)
{
    const auto step = [src, full = src ? src->volume() : 0](float p) {
        if (src) src->setVolume(full * (1 - p));
    };
    return fadeSound(animTime, animDelay, mode, step, std::move(onDone));
}

engine::Routine Anims::slideIn(Xform xform, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    const Vec3 end = placeOf(xform);
    const auto show = [group = groupOf(xform)](float p) {
        if (group) group->alpha = p;
    };
    return slide(xform, end + slideOffset(dir), end, show, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::slideIn(Graphic item, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    const Xform xform = item ? &item->transform() : nullptr;
    const Vec3 end = placeOf(xform);
    const auto show = [item, color = colorOf(item)](float p) {
        if (item) item->color = color.withAlpha(p);
    };
    return slide(xform, end + slideOffset(dir), end, show, animTime, animDelay, mode, std::move(onDone));
}

engine::Routine Anims::slideOut(Xform xform, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    const Vec3 start = placeOf(xform);
    const auto show = [group = groupOf(xform)](float p) {
        if (group) group->alpha = 1 - p;
    };
    return slide(xform, start, start + slideOffset(dir), show, animTime, animDelay, mode,
                 backInPlace(xform, std::move(onDone)));
}

engine::Routine Anims::slideOut(Graphic item, SlideDir dir, float animTime, float animDelay, Modes mode, Action onDone)
{
    const Xform xform = item ? &item->transform() : nullptr;
    const Vec3 start = placeOf(xform);
    const auto show = [item, color = colorOf(item)](float p) {
        if (item) item->color = color.withAlpha(1 - p);
    };
    return slide(xform, start, start + slideOffset(dir), show, animTime, animDelay, mode,
                 backInPlace(xform, std::move(onDone)));
}

float Anims::getPct(float time, float maxTime, Modes mode, const Curve& animationCurve)
{
    const float p = maxTime <= 0 ? 1 : engine::clamp01(time / maxTime);
    switch (mode) {
    case Modes::EaseIn:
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
        return std::sin(2 * engine::pi * p);
    case Modes::ExpSCurve:
        return computeExpSCurve(p);
    case Modes::CustomCurve:
        return animationCurve.at(p * animationCurve.lastTime());
    default:
        return p;
    }
}

float Anims::getPctReflected(float time, float maxTime, Modes mode)
{
    if (maxTime <= 0) return getPct(time, maxTime, mode);
    float t = std::fmod(time, maxTime);
    if (std::fmod(std::floor(time / maxTime), 2.f) != 0) t = maxTime - t;
    return getPct(t, maxTime, mode);
}

float Anims::computeCubicBezier(float p, float cp0, float cp1, float cp2, float cp3)
{
    const float q = 1 - p;
    return q * q * q * cp0 + 3 * q * q * p * cp1 + 3 * q * p * p * cp2 + p * p * p * cp3;
}

float Anims::computeElastic(float pct, float falloff, int oscillations, float preExponent)
{
    const float q = preExponent == 1 ? pct : std::pow(pct, preExponent);
    const float period = 1 / (oscillations + 0.75f);
    return std::exp2(-q * falloff) * std::sin((q - period / 4) * 2 * engine::pi / period) + 1;
}

float Anims::computeExpSCurve(float pct) { return pct <= 0.5f ? 2 * pct * pct : 1 - 2 * (1 - pct) * (1 - pct); }

Anims::SlideDir Anims::flip(SlideDir dir)
{
    const int side = int(dir);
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
    default:
        return {0, 0, 0};
    }
}
