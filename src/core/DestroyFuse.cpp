/*
 * A countdown, begun again whenever the component is enabled, that deactivates or destroys its
 * object once below zero, unless blockEnd holds it back.
 */
#include "core/DestroyFuse.hpp"
#include "engine/Time.hpp"
#include "engine/World.hpp"

void DestroyFuse::enabled()
{
    blockEnd = false;
    restart();
}

void DestroyFuse::update()
{
    timeRemain -= engine::Time::delta();
    if (timeRemain < 0 && !blockEnd) end(object(), deactivateInsteadOfDestroy);
}

void DestroyFuse::end(engine::SceneObject& object, bool deactivates)
{
    if (deactivates)
        object.setActive(false);
    else
        engine::destroy(object);
}
