/*
 * Places its object each frame on one of three paths. reflected wins over loop, and both follow
 * the scene's time, whereas the single move counts its own from the moment the object is switched
 * on.
 */
#include "shelf/motion/SimpleMover.hpp"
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
    if (reflected)
        updateReflected();
    else if (loop)
        updateRepeating();
    else
        updateOnce();
}

void SimpleMover::updateReflected()
{
    transform().setLocalPosition(engine::blend(start, end, Anims::getPctReflected(Time::scene(), timeMax, mode)));
}

void SimpleMover::updateRepeating()
{
    const float p = Anims::getPctRepeated(Time::scene(), timeMax, mode, false);
    transform().setLocalPosition(engine::blend(start, end, p));
}

void SimpleMover::updateOnce()
{
    // The frame that reaches timeMax still sets the place; later ones leave the object alone.
    if (timeNow >= timeMax) return;
    timeNow += Time::delta();
    transform().setLocalPosition(startPos + engine::blend(start, end, Anims::getPct(timeNow, timeMax, mode)));
}
