// Operations on objects, lists and maps that don't mind if the thing is missing.
#pragma once
#include "core/helpers/Tools.hpp"

namespace engine {
class Button;
class Camera;
} // namespace engine

namespace Extensions {
using engine::Ref;
using engine::SceneObject;

// Switches an object, or the object of a component, on or off if it is there and isn't so already. Returns it.
Ref<SceneObject> Activate(const Ref<SceneObject>& obj);
Ref<SceneObject> Deactivate(const Ref<SceneObject>& obj);
Ref<SceneObject> Activate(const Ref<engine::Component>& part);
Ref<SceneObject> Deactivate(const Ref<engine::Component>& part);

// From the last child to the first. They return the transform.
Ref<engine::Transform> DeactivateChildren(const Ref<engine::Transform>& tf);
Ref<engine::Transform> DestroyChildren(const Ref<engine::Transform>& tf);
Ref<engine::Transform> DestroyChildrenImmediate(const Ref<engine::Transform>& tf);

// The bounds of a UI rectangle's four corners, in the world and on the screen. Throws InvalidCastError on other
// transforms.
engine::Rect worldRect(const engine::Transform& xform);
engine::Rect screenRect(const engine::Transform& xform, const engine::Camera& cam);
// From the transform's position on, sized by its own rectangle in the world.
engine::Rect screenBounds(const engine::RectTransform& xform);

template <class List> bool isValidIndex(const List& list, int index)
{
    return index >= 0 && index < int(std::size(list));
}

// The button's colours for each state, all made from one.
void setColors(engine::Button& btn, engine::Color normal);

// The value under the label, or `def` if it is missing or can't be read as a whole.
std::string get(const Texts& data, std::string_view label, const char* def);
std::string get(const Texts& data, std::string_view label, const std::string& def);
bool get(const Texts& data, std::string_view label, bool def); // true and false in any letter case
int get(const Texts& data, std::string_view label, int def);
float get(const Texts& data, std::string_view label, float def);

// Counting in a map; a missing key counts from 0.
template <class Map, class Key> void Increment(Map& counts, const Key& key) { ++counts[key]; }
template <class Map, class Key> void Decrement(Map& counts, const Key& key) { --counts[key]; }

} // namespace Extensions
