// The tree of the scene: objects with a transform, an active flag of their own and components.
#pragma once
#include "engine/base/Errors.hpp"
#include "engine/scene/Component.hpp"
#include "engine/scene/Transform.hpp"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Layers by number; cameras draw those of their mask.
struct Layer {
    enum Number {
        Default = 0,
        TransparentFX = 1,
        IgnoreRaycast = 2,
        Water = 4,
        UI = 5,
        Player = 8,
        Boundary = 9,
        Sky = 10,
        SkyGlare = 11
    };
};

class SceneObject : public Object {
    // First, so that what every frame reads lies together.
    SceneObject* above = nullptr;
    Transform* placement = nullptr;
    std::vector<std::unique_ptr<SceneObject>> below;

public:
    ~SceneObject() override;

    std::string name;
    int layer = Layer::Default;

    Transform& transform() const { return *placement; }
    RectTransform& rect() const; // throws InvalidCastError where the object is no UI rectangle
    RectTransform* asRect() const;

    bool isActive() const { return isOn; } // its own flag
    bool isActiveInScene() const { return isLive; }
    void setActive(bool on); // created, enabled or disabled run inside this call

    SceneObject* parent() const { return above; }
    const std::vector<std::unique_ptr<SceneObject>>& children() const { return below; }
    SceneObject& add(std::string name);             // a new last child, of the parent's kind (rectangle or not)
    SceneObject* find(std::string_view path) const; // "Panel/Title", also inactive ones

    // Adds a component. On an active object created and enabled run inside the call.
    template <class T, class... Args> T& add(Args&&... args);

    // By type, base type or interface: on this object; on it or the nearest ancestor; first or all at and below.
    template <class T> T* get() const;
    template <class T> T& need() const; // throws NullReferenceError if there is none
    template <class T> T* getAbove() const;
    template <class T> T* getBelow(bool withInactive = false) const;
    template <class T> std::vector<T*> allBelow(bool withInactive = false) const;

    const std::vector<std::unique_ptr<Component>>& parts() const { return components; }
    bool isDoomed() const { return isCondemned; } // marked for destruction at the end of the frame

private:
    friend class World;
    friend class Transform;
    friend class Component;
    using Copier = std::unique_ptr<Component> (*)(const Component&);
    explicit SceneObject(std::string name) : name(std::move(name)) {}
    void adopt(std::unique_ptr<Component> component, Copier copier, unsigned char overrides);
    template <class T, class Visit> bool visit(bool withInactive, const Visit& see) const;

    std::vector<std::unique_ptr<Component>> components;
    std::vector<Copier> copiers;
    bool isOn = true, isLive = false, isCondemned = false, isLasting = false;
};

// Which methods of the frame a component type overrides, found at compile time.
enum Overrides : unsigned char { OverridesUpdate = 1, OverridesLate = 2 };
template <class T> struct OverridesOf : T {
    template <class P = OverridesOf> static constexpr unsigned char find()
    {
        unsigned char found = OverridesUpdate | OverridesLate;
        if constexpr (requires { &P::update; })
            if constexpr (std::is_same_v<decltype(&P::update), void (Component::*)()>) found &= ~OverridesUpdate;
        if constexpr (requires { &P::late; })
            if constexpr (std::is_same_v<decltype(&P::late), void (Component::*)()>) found &= ~OverridesLate;
        return found;
    }
};

template <class T, class... Args> T& SceneObject::add(Args&&... args)
{
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T& added = *component;
    unsigned char overrides = OverridesUpdate | OverridesLate;
    if constexpr (!std::is_final_v<T>) overrides = OverridesOf<T>::find();
    adopt(
        std::move(component),
        [](const Component& original) -> std::unique_ptr<Component> {
            return std::make_unique<T>(static_cast<const T&>(original));
        },
        overrides);
    return added;
}

template <class T> T* SceneObject::get() const
{
    for (const auto& component : components)
        if (!component->isGone())
            if (T* found = castTo<T>(component.get())) return found;
    return nullptr;
}

template <class T> T& SceneObject::need() const
{
    if (T* found = get<T>()) return *found;
    throw NullReferenceError("'" + name + "' lacks a component that it needs");
}

template <class T> T* SceneObject::getAbove() const
{
    for (const SceneObject* at = this; at; at = at->above)
        if (T* found = at->get<T>()) return found;
    return nullptr;
}

template <class T, class Visit> bool SceneObject::visit(bool withInactive, const Visit& see) const
{
    if (!withInactive && !isLive) return false;
    for (const auto& component : components)
        if (!component->isGone())
            if (T* found = castTo<T>(component.get()))
                if (see(found)) return true;
    for (std::size_t i = 0; i < below.size(); i++)
        if (below[i]->visit<T>(withInactive, see)) return true;
    return false;
}

template <class T> T* SceneObject::getBelow(bool withInactive) const
{
    T* first = nullptr;
    visit<T>(withInactive, [&](T* found) { return first = found, true; });
    return first;
}

template <class T> std::vector<T*> SceneObject::allBelow(bool withInactive) const
{
    std::vector<T*> all;
    visit<T>(withInactive, [&](T* found) { return all.push_back(found), false; });
    return all;
}

} // namespace engine
