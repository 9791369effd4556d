/*
 * Wraps calls on scene objects so that a null reference does nothing, and reads typed values from
 * text maps. The component forms of Activate and Deactivate look up the owning object and hand it
 * to the object forms. The three child operations share one backward walk and differ only in the
 * work done per child. Strings and numbers are read by Tools, while bools are parsed here.
 */
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Widgets.hpp"
#include <algorithm>

namespace Extensions {
namespace {

using engine::Rect;
using engine::Vec2;
using engine::Vec3;

Ref<SceneObject> ownerOf(const Ref<engine::Component>& part) { return part ? &part->object() : nullptr; }

// What hears of a child's end may take others, or the parent, along.
template <class Work> Ref<engine::Transform> eachChildFromLast(const Ref<engine::Transform>& tf, const Work& work)
{
    // Counting down means that removing the current child doesn't shift those still to come. The
    // reference and the index are tested again before each call because the work may remove more
    // than its own child: if 5 children shrink to 2 after i = 4, then 3 and 2 are skipped and 1 is
    // next.
    for (std::size_t i = tf ? tf->childCount() : 0; i-- > 0;)
        if (tf && i < tf->childCount()) work(tf->child(i).object());
    return tf;
}

const engine::RectTransform& asRectangle(const engine::Transform& xform) { return xform.object().rect(); }

} // namespace

Ref<SceneObject> Activate(const Ref<SceneObject>& obj)
{
    if (obj && !obj->isActive()) obj->setActive(true);
    return obj;
}

Ref<SceneObject> Deactivate(const Ref<SceneObject>& obj)
{
    if (obj && obj->isActive()) obj->setActive(false);
    return obj;
}

Ref<SceneObject> Activate(const Ref<engine::Component>& part) { return Activate(ownerOf(part)); }
Ref<SceneObject> Deactivate(const Ref<engine::Component>& part) { return Deactivate(ownerOf(part)); }

Ref<engine::Transform> DeactivateChildren(const Ref<engine::Transform>& tf)
{
    return eachChildFromLast(tf, [](SceneObject& child) { Deactivate(Ref<SceneObject>(child)); });
}

Ref<engine::Transform> DestroyChildren(const Ref<engine::Transform>& tf)
{
    return eachChildFromLast(tf, [](SceneObject& child) { engine::destroy(child); });
}

Ref<engine::Transform> DestroyChildrenImmediate(const Ref<engine::Transform>& tf)
{
    return eachChildFromLast(tf, [](SceneObject& child) { engine::destroyNow(child); });
}

Rect worldRect(const engine::Transform& xform) { return asRectangle(xform).worldRect(); }

Rect screenRect(const engine::Transform& xform, const engine::Camera& cam)
{
    return engine::Camera::boundsOnScreen(asRectangle(xform), &cam);
}

Rect screenBounds(const engine::RectTransform& xform)
{
    const Vec3 size = xform.vector({xform.width(), xform.height(), 0}), position = xform.position();
    return {position.x, position.y, size.x, size.y};
}

void setColors(engine::Button& btn, engine::Color normal)
{
    // Only the normal colour keeps the alpha passed in; lighter and darker give opaque results.
    btn.colors.normal = normal;
    btn.colors.highlighted = Colors::lighter(normal, 1);
    btn.colors.pressed = Colors::darker(normal, 1);
    btn.colors.disabled = Colors::darker(normal, 2);
}

std::string get(const Texts& data, std::string_view label, const char* def)
{
    return Tools::getString(label, data, def);
}

std::string get(const Texts& data, std::string_view label, const std::string& def)
{
    return Tools::getString(label, data, def);
}

bool get(const Texts& data, std::string_view label, bool def)
{
    const auto found = data.find(label);
    if (found == data.end()) return def;
    std::string word(engine::trimmed(found->second));
    // Only ASCII letters are lowered, so the locale has no say.
    std::transform(word.begin(), word.end(), word.begin(),
                   [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    // Any word other than the two falls back to `def`: " True " gives true, while "yes" gives true
    // only if `def` is true.
    return word == "true" || (word != "false" && def);
}

int get(const Texts& data, std::string_view label, int def) { return Tools::getInt(label, data, def); }
float get(const Texts& data, std::string_view label, float def) { return Tools::getFloat(label, data, def); }

} // namespace Extensions
