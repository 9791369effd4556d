/*
 * Drives idle motion from a clock of its own: enabled() starts or stops it, then update() advances
 * localTime, folds in the offset and hands the seconds to apply(). The kinds turn these into a
 * fraction with getPct() and write a local transform or colours. updateTime() and updateVector()
 * go by the scene time since play() instead and leave localTime alone.
 */
#include "presentation/motion/AnimAutoBase.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"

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
        // The time below 0 carries over into the next forward pass: -0.02 goes on as 0.02.
        localTime = -localTime;
        animReverse = false;
        return;
    }
    localTime += Time::delta();
    if (localTime < animPeriod) return;
    if (animReflected) {
        // What ran past the end is mirrored: with a period of 1, 1.02 becomes 0.98 on the way
        // back.
        localTime = 2 * animPeriod - localTime;
        animReverse = true;
    } else if (!looping) {
        stop();
    }
}

float AnimAutoBase::getOffsetTime() const
{
    const float offset = animPeriod * animPeriodOffset;
    // With a period of 1 and an offset of 0.25, 0.9 forwards gives 2 - 1.15 = 0.85 and 0.1
    // backwards gives 0.15, so the motion doesn't jump where it turns.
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
    // The offset here is in seconds, unlike animPeriodOffset, which is a fraction of the period.
    const float time = getTimeDelta() + periodOffset;
    return engine::blend(minVec, maxVec, Anims::getPctRepeated(time, period, mode, reflected));
}

void AnimAutoMove::apply(float time) { transform().setLocalPosition(at(time)); }

void AnimAutoRotate::apply(float time) { transform().setLocalAngles(at(time)); }

void AnimAutoScale::apply(float time) { transform().setLocalScale(at(time)); }

} // namespace Varnel

void AnimAutoMoveCurve::apply(float time)
{
    // Only CustomCurve reads the curves; in the other modes all three axes get the same fraction.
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
    // Kept without the forced alpha, so that setAlpha() can paint the same colour again.
    lastColor = color;
    if (useAlphaOverride) color.a = forceAlpha;
    visit([color](engine::Color& each) { each = color; });
}

void AnimAutoColorGradient::setOffsetColors(float pct)
{
    const std::size_t count = graphics.size() + sprites.size();
    if (!count) return;
    // Four elements over the whole gradient are 0.25 apart: from 0.9 they get 0.9, 0.15, 0.4 and
    // 0.65.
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
