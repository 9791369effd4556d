/*
 * Joins objects and references through a counted Life, freed by whichever side lets go last.
 */
#include "engine/base/Object.hpp"
#include "engine/base/Errors.hpp"

namespace engine {

static std::uint64_t lastId = 0;

Object::Object() : life(new Life{this, ++lastId}) {}
Object::~Object()
{
    // Cleared before the count drops, so references that remain read as empty.
    life->object = nullptr;
    if (--life->holders == 0) delete life;
}

void Reference::redirect(const std::unordered_map<const Life*, Life*>& twins)
{
    if (auto twin = twins.find(life); twin != twins.end()) hold(twin->second);
}
void Reference::failEmpty() { throw NullReferenceError("a reference to nothing, or to something destroyed, was used"); }

} // namespace engine
