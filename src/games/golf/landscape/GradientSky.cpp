#include "games/golf/landscape/GradientSky.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"

using engine::blend;
using engine::clamp01;
using engine::lerp;

void GradientSky::created()
{
    mesh().vertices = {{-1, 1, 0}, {1, 1, 0}, {-1, 0, 0}, {1, 0, 0}, {-1, -1, 0}, {1, -1, 0}};
    mesh().triangles = {0, 1, 2, 2, 1, 3, 2, 3, 4, 3, 5, 4};
}

void GradientSky::update()
{
    if (updateLocalTime) {
        timeOfDay = engine::repeated(timeOfDay + engine::Time::delta(), timeOfDayMax);
        setTimeInc(timeOfDay, timeOfDayMax);
    }
    engine::Vec3 place = transform().position();
    place.x = eye->position().x;
    transform().setPosition(place);
}

void GradientSky::setTime(float timeNow, float timeMax) { blendHours((timeMax - timeNow) / timeMax * 3); }

void GradientSky::setTimeInc(float timeNow, float timeMax)
{
    blendHours(engine::repeated(timeNow / timeMax, 1) * float(hours.size()));
}

// The last hour leads to the first one of the next day.
void GradientSky::blendHours(float part)
{
    colorIndex = int(part);
    const bool isLast = colorIndex + 1 == int(hours.size());
    const Hour &from = hours.at(std::size_t(colorIndex)),
               &to = isLast ? hours.front() : hours[std::size_t(colorIndex) + 1];
    const float pct = part - float(colorIndex), eased = Anims::getPct(pct, 1, Anims::Modes::EaseInOut);

    const float angle = engine::radians(lerp(from.sunAng, to.sunAng + (isLast ? 360.f : 0.f), pct));
    const Vec2 sun = Vec2(0.6f, 0.5f) * Vec2(std::cos(angle), std::sin(angle));
    setSunPosition(sun);
    sunSprite->color = lerp(from.sun, to.sun, pct);
    sunGlare->color = sunSprite->color.withAlpha(0.2f * clamp01(sun.y / 0.1f));
    for (const auto& star : stars) star->color = lerp(from.star, to.star, pct);

    const Color top = blend(from.top, to.top, eased), mid = blend(from.mid, to.mid, eased),
                bot = blend(from.bot, to.bot, eased);
    mesh().colors = {top, top, mid, mid, bot, bot};
    engine::Air& air = engine::Air::now();
    air.light = blend(from.ambient, to.ambient, eased);
    air.fog = blend(from.fog, to.fog, eased);
    const Vec2 distance = blend(from.fogDistance, to.fogDistance, eased);
    air.fogStart = distance.x;
    air.fogEnd = distance.y;
}

// The moon stands opposite. One of the two is always up.
void GradientSky::setSunPosition(Vec2 place)
{
    const bool isDay = place.y >= -0.05f;
    const auto put = [](engine::SceneObject& body, Vec2 at, bool isUp) {
        body.setActive(isUp);
        body.transform().setLocalPosition({at.x, at.y, body.transform().localPosition().z});
    };
    put(*sunParent, place, isDay);
    put(*moonParent, -place, !isDay);
}

void GradientSky::describe(engine::Description& values) const { values("hour", colorIndex); }
