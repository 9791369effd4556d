#include "presentation/motion/AnimAutoBase.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/physics/Physics.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using engine::blend;
using engine::Time;
using engine::Vec3;

namespace Varnel {

void AnimAutoBase::enabled()
{
    if (looping || autoPlay)
        play();
    else
        stop();
}

void AnimAutoBase::play()
{
    startTime = Time::scene();
    playing = true;
    animReverse = false;
    localTime = 0;
}

float AnimAutoBase::getTimeDelta() const { return Time::scene() - startTime; }

void AnimAutoBase::update()
{
    if (!playing) return;
    updateLocalTime();
    apply(getOffsetTime()); // also in the frame that ends it
}

void AnimAutoBase::updateLocalTime()
{
    if (animReverse) {
        localTime -= Time::delta();
        if (localTime > 0) return;
        if (!looping) return stop();
        localTime = -localTime;
        animReverse = false;
        return;
    }
    localTime += Time::delta();
    if (localTime < animPeriod) return;
    if (animReflected) {
        localTime = 2 * animPeriod - localTime;
        animReverse = true;
    } else if (!looping) {
        stop();
    }
}

float AnimAutoBase::getOffsetTime() const
{
    const float offset = animPeriod * animPeriodOffset;
    if (animReverse) return std::abs(localTime - offset);
    const float time = localTime + offset;
    if (time < animPeriod) return time;
    return animReflected ? 2 * animPeriod - time : std::fmod(time, animPeriod);
}

bool AnimAutoBase::updateTime(float period, bool reflected)
{
    if (!playing || looping) return false;
    if (getTimeDelta() >= period * (reflected ? 2 : 1)) stop();
    return true;
}

Vec3 AnimAutoBase::updateVector(float period, Anims::Modes mode, bool reflected, Vec3 minVec, Vec3 maxVec,
                                float periodOffset) const
{
    const float time = getTimeDelta() + periodOffset;
    const float pct = reflected ? Anims::getPctReflected(time, period, mode)
                                : Anims::getPct(period > 0 ? std::fmod(time, period) : 0, period, mode);
    return blend(minVec, maxVec, pct);
}

void AnimAutoMove::apply(float time) { transform().setLocalPosition(blend(animMin, animMax, getPct(time))); }

void AnimAutoRotate::apply(float time) { transform().setLocalAngles(blend(animMin, animMax, getPct(time))); }

void AnimAutoScale::apply(float time) { transform().setLocalScale(blend(animMin, animMax, getPct(time))); }

void AnimAutoSpin::init() { startAngles = transform().localAngles(); }

void AnimAutoSpin::enabled()
{
    transform().setLocalAngles(startAngles);
    AnimAutoBase::enabled();
}

void AnimAutoSpin::update()
{
    if (!playing) return;
    if (spinSpeed != Vec3(0)) {
        updateTime(animPeriod, false);
        const Vec3 turn = spinSpeed * Time::delta();
        if (auto* body = object().get<engine::Body>())
            body->setRotation(body->rotation() + turn.z);
        else
            transform().setLocalAngles(transform().localAngles() + turn);
        return;
    }
    updateTime(animPeriod, animReflected);
    transform().setLocalAngles(updateVector(animPeriod, animMode, animReflected, animMin, animMax, animPeriodOffset));
}

void AnimAutoImageCycle::init()
{
    activeImage = nullptr;
    for (const auto& image : images) Extensions::Deactivate(image);
}

void AnimAutoImageCycle::apply(float time)
{
    const std::size_t count = images.size();
    if (!count) return;
    const auto& next = images[std::size_t(std::max(0.f, std::floor(time * count * count))) % count];
    if (next == activeImage) return;
    Extensions::Deactivate(activeImage);
    activeImage = next;
    Extensions::Activate(activeImage);
}

} // namespace Varnel

void AnimAutoMoveCurve::apply(float time)
{
    const float x = Anims::getPct(time, animPeriod, animMode, animCurveX);
    const auto along = [&](const engine::Curve& curve) {
        return curve.empty() ? x : Anims::getPct(time, animPeriod, animMode, curve);
    };
    transform().setLocalPosition(animMin + (animMax - animMin) * Vec3(x, along(animCurveY), along(animCurveZ)));
}

template <class Show> void AnimAutoColorGradient::visit(Show show) const
{
    for (const auto& graphic : graphics)
        if (graphic) show(graphic->color);
    for (const auto& sprite : sprites)
        if (sprite) show(sprite->color);
}

void AnimAutoColorGradient::apply(float time)
{
    if (offsetEachElement)
        setOffsetColors(getPct(time));
    else
        setAllColors(gradient.at(engine::clamp01(getPct(time))));
}

void AnimAutoColorGradient::setAllColors(engine::Color color)
{
    lastColor = color;
    if (useAlphaOverride) color.a = forceAlpha;
    visit([color](engine::Color& each) { each = color; });
}

void AnimAutoColorGradient::setOffsetColors(float pct)
{
    const std::size_t count = graphics.size() + sprites.size();
    if (!count) return;
    const float step = engine::clamp01(fitOffsetsToPercent) / count;
    visit([&](engine::Color& each) {
        each = gradient.at(engine::clamp01(pct));
        pct = std::fmod(pct + step, 1.f);
    });
}

void AnimAutoColorGradient::setAlpha(float newAlpha)
{
    forceAlpha = newAlpha;
    useAlphaOverride = true;
    setAllColors(lastColor);
}

void AutoAnimObjectSwitcher::apply(float time)
{
    const int last = int(toggleObjects.size()) - 1;
    // Springs and curves may leave the list.
    const int index = std::clamp(int(engine::roundHalfEven(getPct(time) * last)), 0, std::max(last, 0));
    if (last < 0 || index == activeObject) return;
    activeObject = index;
    for (int i = 0; i <= last; i++)
        if (toggleObjects[i]) toggleObjects[i]->setActive(i == index);
}
