/*
 * Counts down while the body is slower than minVel or missing; one fast frame refills the time,
 * and below zero the object is ended.
 */
#include "shelf/helpers/DestroyFuseVel.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/physics/Physics.hpp"
#include "engine/scene/Time.hpp"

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
