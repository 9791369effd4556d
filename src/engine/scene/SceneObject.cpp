/*
 * Builds, searches and switches the object tree. New children and components are linked in
 * completely before the world wakes or greets them, because their own code then runs inside the
 * call.
 */
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/WorldState.hpp"

namespace engine {

SceneObject::~SceneObject() = default;

RectTransform* SceneObject::asRect() const { return placement ? placement->asRect() : nullptr; }
RectTransform& SceneObject::rect() const
{
    if (RectTransform* found = asRect()) return *found;
    throw InvalidCastError("'" + name + "' is no UI rectangle");
}

void SceneObject::setActive(bool on)
{
    if (isOn == on || isGone()) return;
    isOn = on;
    World& world = World::get();
    // Waking needs a live parent, or for a root a place in the world; otherwise only the flag is
    // kept.
    if (!on)
        world.sleep(*this);
    else if (above ? above->isLive : world.isInWorld(*this))
        world.wake(*this);
}

SceneObject& SceneObject::add(std::string childName)
{
    below.push_back(World::make(std::move(childName), asRect()));
    SceneObject& child = *below.back();
    child.above = this;
    // Taken over once; a later change of the parent's layer doesn't reach the child.
    child.layer = layer;
    if (isLive) World::get().wake(child);
    return child;
}

SceneObject* SceneObject::find(std::string_view path) const
{
    std::size_t cut = path.find('/');
    std::string_view first = path.substr(0, cut);
    for (const auto& child : below) {
        if (child->name != first) continue;
        if (cut == path.npos) return child.get();
        // Siblings may share a name: if the first "Panel" has no "Title", the search for
        // "Panel/Title" goes on in the next.
        if (SceneObject* found = child->find(path.substr(cut + 1))) return found;
    }
    return nullptr;
}

void SceneObject::adopt(std::unique_ptr<Component> component, Copier copier, unsigned char overrides)
{
    Component& added = *component;
    added.owner = this;
    added.overrides = overrides;
    if (auto* transform = castTo<Transform>(&added)) {
        // Thrown before either list grows, so the object keeps its first transform.
        if (placement) throw InvalidOperationError("'" + name + "' has a transform already");
        placement = transform;
    }
    // A copier belongs to the component at the same index.
    components.push_back(std::move(component));
    copiers.push_back(copier);
    if (isLive) World::get().greet(added);
}

} // namespace engine
