/*
 * Sets the scale from the scene's clock, so the size does not depend on earlier frames, while the
 * turn of SpinPulse adds up frame by frame.
 */
#include "presentation/motion/Pulser.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

using engine::Time;

void Pulser::update() { transform().setLocalScale(engine::blend(scaleMin, scaleMax, std::sin(Time::scene() * speed))); }

void SpinPulse::update()
{
    if (scaleActive) {
        const float p = Anims::getPctRepeated(Time::scene(), scalePeriod, scaleMode, scaleReflected);
        transform().setLocalScale(engine::blend(scaleMin, scaleMax, p));
    }
    if (spinActive) transform().setLocalAngles(transform().localAngles() + spinSpeed * Time::delta());
}
