/*
 * Forwards to the owning object and passes the component's switch to the world and its routines to
 * the scheduler; while the object is inactive, a switch changes only the flag and a start is
 * refused.
 */
#include "engine/scene/Component.hpp"
#include "engine/scene/WorldState.hpp"

namespace engine {

void Component::failOutside() { throw NullReferenceError("a component outside every object"); }
Transform& Component::transform() const { return object().transform(); }
RectTransform& Component::rect() const { return object().rect(); }
const std::string& Component::name() const { return object().name; }
bool Component::isActiveAndEnabled() const { return isOn && owner && owner->isActiveInScene() && !isGone(); }

void Component::setEnabled(bool on)
{
    if (isOn == on) return;
    isOn = on;
    // Before creation there is nothing to enlist either.
    if (!owner || !owner->isActiveInScene() || !wasCreated) return;
    if (on)
        World::get().enlist(*this);
    else
        World::get().delist(*this);
}

RoutineHandle Component::start(Routine routine)
{
    if (!routine) return {};
    if (!owner || !owner->isActiveInScene() || isGone()) {
        Log::warning("a routine was started on the inactive object '{}'; it doesn't run", owner ? owner->name : "");
        return {};
    }
    return scheduler().start(*this, std::move(routine));
}
void Component::stopRoutines()
{
    // The scheduler keeps this count, so a component without routines is spared the search through
    // all of them.
    if (routines) scheduler().endAll(*this);
}

} // namespace engine
