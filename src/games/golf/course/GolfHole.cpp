/*
 * Turns the cup's flag up and down, lets it wave, shows the distance from the ball, and moves the
 * tees. Raising and lowering first stop all running routines and put the display into a settled
 * state, then either animate or jump to the end. Waving begins only when the flag is fully up, and
 * the trigger of the cup is switched along with the flag.
 */
#include "games/golf/course/GolfHole.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Formatter.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfTrigger.hpp"

using engine::Ref;

engine::Vec3 FlagWave::now() const
{
    // The mean of the two waves stays within -1 and 1, so no angle passes waveRange; at time 0 it
    // is (0 + 1) / 2, half the range.
    const float t = engine::Time::scene();
    return waveRange * ((std::sin(t * waveSpeed.x) + std::cos(t * waveSpeed.y)) / 2);
}

// ---- the cup

void GolfHole::setHole(int number)
{
    flagNumber->text = std::to_string(number);
    holeTrigger->reset();
}

void GolfHole::fitCup(engine::Vec2 size)
{
    const Vec3 scale = transform().localScale();
    // size is in the parent's units, so the hole's own scale is divided out: a height of 0.025
    // under a scale of 0.5 becomes 0.05, and the cup moves down by 0.025.
    const engine::Vec2 own = size / engine::Vec2(scale), picture = cup->bounds().size();
    cup->transform().setLocalScale({own.x / picture.x, own.y / picture.y, 1});
    cup->transform().setLocalPosition({0, -own.y / 2, cup->transform().localPosition().z});
}

void GolfHole::raiseFlag(bool animated)
{
    // Must come first: a lowering still under way would otherwise switch the flag off at its end.
    resetAnims();
    holeTrigger->object().setActive(true);
    turnFlag(anglesRaised, 1, animated ? animTimeRaise : 0, animModeRaise,
             [self = Ref(this)] { self->flagActive = self->isActiveAndEnabled(); });
}

// A flag on the ground would be in the way of the next hole's picture.
void GolfHole::lowerFlag(bool animated)
{
    resetAnims();
    holeTrigger->object().setActive(false);
    turnFlag(anglesLowered, 0, animated ? animTimeLower : 0, animModeLower,
             [flag = flagTransform] { flag->object().setActive(false); });
}

void GolfHole::resetAnims()
{
    stopRoutines();
    flagActive = false;
    // Stopping the routines also cuts a fade of the distance, so its alpha is set to where that
    // fade was going.
    setDistanceAlpha(distanceShown ? distanceAlpha : 0);
    flagWaveTransform->setLocalAngles({0, 0, 0});
}

void GolfHole::turnFlag(Vec3 angles, float alpha, float time, Anims::Modes mode, Anims::Action onDone)
{
    flagTransform->object().setActive(true);
    if (time > 0 && isActiveAndEnabled()) {
        start(Anims::rotate(flagTransform, flagTransform->angles(), angles, time, 0, mode, onDone));
        // The alpha starts from the opposite end, not from its present value, while the angles
        // start from where the flag is.
        start(Anims::interp(time, 0, Anims::Modes::EaseIn, [self = Ref(this), from = 1 - alpha, alpha](float p) {
            self->setFlagAlpha(engine::blend(from, alpha, p));
        }));
        return;
    }
    // Without time, or while inactive, the end state is set at once, and onDone still runs.
    flagTransform->setAngles(angles);
    setFlagAlpha(alpha);
    onDone();
}

void GolfHole::setFlagAlpha(float alpha)
{
    for (auto* picture : flagTransform->object().allBelow<engine::SpriteRenderer>()) picture->color.a = alpha;
    flagNumber->color.a = alpha;
}

void GolfHole::update()
{
    // The wave has a transform of its own, so it doesn't overwrite the angles of the raised flag.
    if (flagActive) flagWaveTransform->setLocalAngles(wave.now());
}

void GolfHole::setDistance(Vec3 ball)
{
    const Vec3 hole = transform().position();
    // Only the way along x counts, less holeWidth: a hole at 10, a ball at 4 and a width of 1 give
    // 5 before the multiplier, and a ball within that width gives 0.
    currentDistance = std::max((std::abs(hole.x - ball.x) - holeWidth) * distanceMultiplier, 0.f);
    currentDirection = ball.x < hole.x;
    currentAltitude = hole.y - ball.y;
    const bool isOne = engine::roundHalfEven(currentDistance) == 1;
    distanceNumber->text = isOne ? "1" : Formatter::commaSep(currentDistance, 0);
    distanceLabel->text = isOne ? "yd" : "yds";
}

void GolfHole::fadeDistance(bool isShown, bool animated)
{
    distanceShown = isShown;
    // Showing goes from 0 to distanceAlpha, hiding from distanceAlpha to 0.
    const float from = isShown ? 0 : distanceAlpha, to = distanceAlpha - from;
    if (!animated || !isActiveAndEnabled()) return setDistanceAlpha(to);
    start(Anims::interp(distanceFadeTime, 0, Anims::Modes::Linear,
                        [self = Ref(this), from, to](float p) { self->setDistanceAlpha(engine::blend(from, to, p)); }));
}

void GolfHole::setDistanceAlpha(float alpha)
{
    for (const auto& label : {distanceNumber, distanceLabel}) label->color = Colors::white(alpha);
}

void GolfHole::describe(engine::Description& values) const
{
    values("distance", currentDistance);
    values("number", flagNumber ? flagNumber->text : "");
}

// ---- tees and flags

void GolfHoleTee::move(engine::Vec3 to, bool animated, float time, Anims::Modes mode)
{
    // A raise and a lower would otherwise pull at the same position; the new move starts from
    // wherever the tee is now.
    stopRoutines();
    if (animated && isActiveAndEnabled())
        start(Anims::localMove(transform(), transform().localPosition(), to, time, 0, mode));
    else
        transform().setLocalPosition(to);
}

void GolfTee::setStage(int stage)
{
    if (picture) picture->setActive(stage == 0);
}

void GolfFlag::update() { transform().setAngles(wave.now()); }
