/*
 * Each enabling refills the countdown and lifts any block, so a reused object starts afresh;
 * updates then run the time below zero and end the object.
 */
#include "core/helpers/DestroyFuse.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"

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
