/*
 * Paints the sky as a gradient of three colours and sets the light, fog, stars, sun and moon that
 * go with the hour. setTime, setTimeInc and update lead to blendTimes, which picks two hours,
 * stores them in from and to, and calls show. updateColors shows that stored pair again over time,
 * so a blendTimes has to come first.
 */
#include "games/golf/landscape/GradientSky.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Time.hpp"

using engine::blend;
using engine::clamp01;
using engine::lerp;
using engine::Time;

void GradientSky::created()
{
    instance = engine::Ref(this);
    mesh().vertices = {{-1, 1, 0}, {1, 1, 0}, {-1, 0, 0}, {1, 0, 0}, {-1, -1, 0}, {1, -1, 0}};
    mesh().triangles = {0, 1, 2, 2, 1, 3, 2, 3, 4, 3, 5, 4};
    setGradient(Colors::purple(), Colors::yellowLt(), Colors::blue());
}

void GradientSky::update()
{
    if (updateLocalTime) {
        timeOfDay = engine::repeated(timeOfDay + Time::delta(), timeOfDayMax);
        setTimeInc(timeOfDay, timeOfDayMax);
    } else if (targetIndex >= 0) {
        // The same hour on both sides with no progress holds the sky still at that hour.
        blendTimes(targetIndex, targetIndex, 0, false);
    }
    if (!moveCamera || !eye) return;
    engine::Vec3 place = transform().position();
    place.x = eye->position().x;
    transform().setPosition(place);
}

void GradientSky::setTime(float timeNow, float timeMax)
{
    // timeNow counts down: with 30 of 90 left, no offset and dayColors 3, the part is 2, the third
    // hour.
    blendHours(((timeMax - timeNow) / timeMax + timeOffset) * float(dayColors));
}

void GradientSky::setTimeInc(float timeNow, float timeMax)
{
    // Here time counts up and goes round through all hours: 45 of 90 with five hours and no offset
    // is 2.5.
    blendHours(engine::repeated((timeOffset + timeNow) / timeMax, 1) * float(ambientColors.size()));
}

void GradientSky::blendHours(float part)
{
    // The whole part is the hour, the rest the way to the next. Of five hours, 4.25 is a quarter
    // of the way from the last to the first. A negative part would index before the lists.
    const int count = int(ambientColors.size()), hour = int(std::floor(part));
    const float rest = part - float(hour);
    if (hour >= count)
        blendTimes(0, 1, rest, false);
    else if (hour == count - 1)
        blendTimes(hour, 0, rest, true);
    else
        blendTimes(hour, hour + 1, rest, false);
}

GradientSky::Hour GradientSky::hourAt(int set) const
{
    const auto i = std::size_t(set);
    return {topColors[i], midColors[i], botColors[i], ambientColors[i], fogColors[i], fogDistances[i]};
}

void GradientSky::blendTimes(int set1, int set2, float pct, bool wrapped)
{
    colorIndex = set1;
    set2 %= int(sunAng.size());
    from = hourAt(set1);
    to = hourAt(set2);
    const auto between = [=](const auto& list) { return lerp(list[std::size_t(set1)], list[std::size_t(set2)], pct); };
    // The extra turn keeps the sun going forward: from 352 to 412, not back to 52.
    const float last = sunAng[std::size_t(set2)] + (wrapped ? 360.f : 0.f);
    const float angle = engine::radians(lerp(sunAng[std::size_t(set1)], last, pct));
    const Vec2 sun = sunArc * Vec2(std::cos(angle), std::sin(angle));
    setSunPosition(sun);
    const Color light = between(sunColors);
    if (sunSprite) sunSprite->color = light;
    // The glare fades as the sun sinks and is gone at height 0; at half the threshold its alpha is
    // 0.1.
    if (sunGlare) sunGlare->color = light.withAlpha(0.2f * clamp01(sun.y / sunGlowThreshold));
    for (const auto& star : stars) star->color = between(starColors);
    show(Anims::getPct(pct, 1, updateMode));
}

void GradientSky::show(float eased)
{
    setGradient(blend(from.top, to.top, eased), blend(from.mid, to.mid, eased), blend(from.bot, to.bot, eased));
    // Air is shared, so this reaches beyond the sky's own mesh.
    engine::Air& air = engine::Air::now();
    air.light = blend(from.ambient, to.ambient, eased);
    air.fog = blend(from.fog, to.fog, eased);
    const Vec2 distance = blend(from.fogDistance, to.fogDistance, eased);
    air.fogStart = distance.x;
    air.fogEnd = distance.y;
}

void GradientSky::setGradient(Color top, Color mid, Color bot) { mesh().colors = {top, top, mid, mid, bot, bot}; }

void GradientSky::setSunPosition(Vec2 targetPos)
{
    const auto put = [](const engine::Ref<engine::SceneObject>& body, Vec2 at, bool isUp) {
        if (!body) return;
        body->setActive(isUp);
        body->transform().setLocalPosition({at.x, at.y, body->transform().localPosition().z});
    };
    put(sunParent, targetPos, targetPos.y >= sunThreshold);
    // The moon stands opposite the sun, mirrored through the sky's middle.
    put(moonParent, -targetPos, targetPos.y < moonThreshold);
}

engine::Routine GradientSky::updateColors()
{
    updateActive = true;
    for (updateTime = 0; updateActive; updateTime += updateDelay) {
        // Time is capped so that the last step lands on the full blend: with a delay of 0.4 and a
        // maximum of 1 it shows 0, 0.4, 0.8 and 1. Clearing updateActive during a wait ends the
        // loop.
        show(Anims::getPct(std::min(updateTime, updateTimeMax), updateTimeMax, updateMode));
        updateActive = updateTime < updateTimeMax;
        if (updateActive) co_await engine::seconds(updateDelay);
    }
}

void GradientSky::describe(engine::Description& values) const { values("hour", colorIndex); }
