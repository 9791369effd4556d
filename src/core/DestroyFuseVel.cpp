/*
 * Ends its object once the body has stayed slower than minVel for longer than minVelTime; without
 * a body, the time simply runs out.
 */
#include "core/DestroyFuseVel.hpp"
#include "core/DestroyFuse.hpp"
#include "engine/Physics.hpp"
#include "engine/Time.hpp"

void DestroyFuseVel::enabled() { timeRemain = minVelTime; }

void DestroyFuseVel::update()
{
    const auto* body = object().get<engine::Body>();
    if (body && engine::length(body->velocity()) >= minVel)
        timeRemain = minVelTime;
    else
        timeRemain -= engine::Time::delta();
    if (timeRemain < 0) DestroyFuse::end(object(), deactivateInsteadOfDestroy);
}
