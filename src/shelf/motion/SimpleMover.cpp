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
    if (reflected || loop) {
        const float p = Anims::getPctRepeated(Time::scene(), timeMax, mode, reflected);
        return transform().setLocalPosition(engine::blend(start, end, p));
    }
    if (timeNow >= timeMax) return;
    timeNow += Time::delta();
    transform().setLocalPosition(startPos + engine::blend(start, end, Anims::getPct(timeNow, timeMax, mode)));
}
