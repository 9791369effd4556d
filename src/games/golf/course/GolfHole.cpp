#include "games/golf/course/GolfHole.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfBall.hpp"

using engine::Ref;
using Modes = Anims::Modes;

void GolfTriggerHole::triggerEntered(engine::Collider& other)
{
    if (GolfBall* ball = other.object().get<GolfBall>()) ball->enteredHole();
}

void GolfHole::fitCup(engine::Vec2 size)
{
    const Vec3 scale = transform().localScale();
    const engine::Vec2 own = size / engine::Vec2(scale), picture = cup->bounds().size();
    cup->transform().setLocalScale({own.x / picture.x, own.y / picture.y, 1});
    cup->transform().setLocalPosition({0, -own.y / 2, cup->transform().localPosition().z});
}

// ---- the flag

void GolfHole::raiseFlag()
{
    resetAnims();
    holeTrigger->object().setActive(true);
    flagTransform->object().setActive(true);
    flagTransform->setAngles({0, 0, 0});
    setFlagAlpha(1);
    start(waveFlag());
}

// A flag on the ground would be in the way of the next hole's picture.
void GolfHole::lowerFlag(bool animated)
{
    constexpr float time = 0.5f;
    resetAnims();
    holeTrigger->object().setActive(false);
    if (!animated) return flagTransform->object().setActive(false);
    start(Anims::rotate(flagTransform, flagTransform->angles(), {0, 0, 95}, time, 0, Modes::EaseInOut,
                        [flag = flagTransform] { flag->object().setActive(false); }));
    start(Anims::interp(time, 0, Modes::EaseIn, [self = Ref(this)](float p) { self->setFlagAlpha(1 - p); }));
}

void GolfHole::resetAnims()
{
    stopRoutines();
    setDistanceAlpha(distanceShown ? 1 : 0);
    flagWaveTransform->setLocalAngles({0, 0, 0});
}

void GolfHole::setFlagAlpha(float alpha)
{
    for (auto* picture : flagTransform->object().allBelow<engine::SpriteRenderer>()) picture->color.a = alpha;
    flagNumber->color.a = alpha;
}

engine::Routine GolfHole::waveFlag()
{
    for (;; co_await engine::frame()) {
        const float t = engine::Time::scene();
        flagWaveTransform->setLocalAngles({0, 0, 3 * (std::sin(2 * t) + std::cos(3 * t))});
    }
}

// ---- the distance over it

void GolfHole::setDistance(Vec3 ball)
{
    constexpr float halfCup = 1;
    const Vec3 hole = transform().position();
    currentDistance = std::max(std::abs(hole.x - ball.x) - halfCup, 0.f);
    currentDirection = ball.x < hole.x;
    currentAltitude = hole.y - ball.y;
    const int yards = engine::roundedInt(currentDistance);
    distanceNumber->text = Formatter::commaSep(yards);
    distanceLabel->text = yards == 1 ? "yd" : "yds";
}

void GolfHole::showDistance()
{
    distanceShown = true;
    fadeDistance(0, 1);
}

void GolfHole::hideDistance(bool animated)
{
    distanceShown = false;
    if (animated)
        fadeDistance(1, 0);
    else
        setDistanceAlpha(0);
}

void GolfHole::fadeDistance(float from, float to)
{
    start(Anims::interp(0.2f, 0, Modes::Linear,
                        [self = Ref(this), from, to](float p) { self->setDistanceAlpha(engine::blend(from, to, p)); }));
}

void GolfHole::setDistanceAlpha(float alpha)
{
    for (const auto& label : {distanceNumber, distanceLabel}) label->color = Colors::white(alpha);
}

void GolfHole::describe(engine::Description& values) const
{
    values("distance", currentDistance);
    values("number", flagNumber->text);
}

void GolfHoleTee::raiseTee()
{
    start(Anims::localMove(transform(), transform().localPosition(), positionRaised, 0.5f, 0, Modes::EaseInOut));
}
