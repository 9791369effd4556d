/*
 * Moves its object from `start` to `end`, either repeatedly by the scene's clock or once, as an
 * offset from the place that initAnim stored.
 */
#include "presentation/motion/SimpleMover.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

using engine::Time;

void SimpleMover::initAnim()
{
    timeNow = 0;
    startPos = transform().localPosition();
}

void SimpleMover::update()
{
    if (reflected || loop) {
        const float now = Time::scene();
        // When looping with a timeMax of 2, second 5 gives fmod 1, half of the time; a timeMax of
        // 0 would make fmod return NaN.
        const float p = reflected ? Anims::getPctReflected(now, timeMax, mode)
                                  : Anims::getPct(timeMax > 0 ? std::fmod(now, timeMax) : 0, timeMax, mode);
        return transform().setLocalPosition(engine::blend(start, end, p));
    }
    if (timeNow >= timeMax) return;
    timeNow += Time::delta();
    transform().setLocalPosition(startPos + engine::blend(start, end, Anims::getPct(timeNow, timeMax, mode)));
}
