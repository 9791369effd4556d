/*
 * Reads settings from text maps and JSON, measures points and rectangles, sets alpha and converts
 * pointer positions. Readers fall back to the caller's default instead of reporting an error, and
 * the alpha setters pass from transform to object to canvas group or graphic, ignoring null on the
 * way. Nothing is remembered between calls: getDelayTime() keeps its state in the caller's
 * variable.
 */
#include "core/helpers/Tools.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include <nlohmann/json.hpp>

namespace Tools {
namespace {

using engine::Rect;
using engine::RectTransform;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

template <class T> T read(std::string_view label, const Texts& data, T def)
{
    const auto found = data.find(label);
    return found == data.end() ? def : engine::parseNumber<T>(found->second).value_or(def);
}

Rect shifted(const RectTransform& xform)
{
    Rect rect = xform.worldRect();
    const Vec3 by = xform.position();
    return {rect.x + by.x, rect.y + by.y, rect.width, rect.height};
}

} // namespace

int getInt(std::string_view label, const Texts& data, int def) { return read(label, data, def); }
float getFloat(std::string_view label, const Texts& data, float def) { return read(label, data, def); }

std::string getString(std::string_view label, const Texts& data, std::string def)
{
    const auto found = data.find(label);
    return found == data.end() ? def : found->second;
}

int getInt(std::string_view label, const nlohmann::json& data, int def)
{
    // A JSON text "12" is read as 12 here, whereas a bare 12 gives `def`; parseJson() with an int
    // default does the opposite.
    return engine::parseNumber<int>(parseJson(label, data, std::string())).value_or(def);
}

float getFloat(std::string_view label, const nlohmann::json& data, float def)
{
    return engine::parseNumber<float>(parseJson(label, data, std::string())).value_or(def);
}

std::string parseJson(std::string_view label, const nlohmann::json& data, std::string def)
{
    const auto found = data.find(label);
    return found != data.end() && found->is_string() ? found->get<std::string>() : def;
}

int parseJson(std::string_view label, const nlohmann::json& data, int def)
{
    const auto found = data.find(label);
    // Goes through the number's text so that the range is checked: 3000000000 doesn't fit an int
    // and gives `def` instead of a wrapped value.
    return found != data.end() && found->is_number_integer() ? engine::parseNumber<int>(found->dump()).value_or(def)
                                                             : def;
}

float parseJson(std::string_view label, const nlohmann::json& data, float def)
{
    const auto found = data.find(label);
    // Integers count as numbers too, so 2 is read as 2.0.
    return found != data.end() && found->is_number() ? found->get<float>() : def;
}

bool parseJson(std::string_view label, const nlohmann::json& data, bool def)
{
    const auto found = data.find(label);
    return found != data.end() && found->is_boolean() ? found->get<bool>() : def;
}

Vec3 ClosestPoint(Vec3 a, Vec3 b, Vec3 p)
{
    const Vec3 d = b - a;
    const float square = engine::dot(d, d);
    // The dot product over the squared length is the share of the way from a to b, clamped to stay
    // on the segment. From (0,0,0) to (10,0,0), the point (4,3,0) gives 40 / 100 = 0.4, hence
    // (4,0,0). If a and b coincide, a is returned and the division by zero avoided.
    return square <= 0 ? a : a + d * engine::clamp01(engine::dot(d, p - a) / square);
}

float MinDist(Vec3 a, Vec3 b, Vec3 p) { return engine::length(p - ClosestPoint(a, b, p)); }

float RectOverlap(const Rect& rect1, const Rect& rect2)
{
    const bool isApart =
        rect2.x > rect1.xMax() || rect2.xMax() < rect1.x || rect2.y > rect1.yMax() || rect2.yMax() < rect1.y;
    // Test the result for being negative, not for zero: 0 means that the centres coincide.
    return isApart ? -1 : engine::length(rect1.center() - rect2.center());
}

float RectOverlap(const RectTransform& trans1, const RectTransform& trans2)
{
    return RectOverlap(trans1.worldRect(), trans2.worldRect());
}

float RectOverlap2(const RectTransform& trans1, const RectTransform& trans2)
{
    return RectOverlap(shifted(trans1), shifted(trans2));
}

void setAlpha(const Ref<engine::SceneObject>& obj, float alpha)
{
    if (!obj) return;
    // A group takes the alpha alone; the graphic on the same object then keeps its own.
    if (auto* group = obj->get<engine::CanvasGroup>())
        group->alpha = alpha;
    else
        setAlpha(Ref<engine::Graphic>(obj->get<engine::Graphic>()), alpha);
}

void setAlpha(const Ref<engine::Transform>& xform, float alpha)
{
    if (xform) setAlpha(Ref<engine::SceneObject>(xform->object()), alpha);
}

void setAlpha(const Ref<engine::Graphic>& item, float alpha)
{
    if (item) item->color.a = alpha;
}

void setAlpha(const Ref<engine::CanvasGroup>& item, float alpha)
{
    if (item) item->alpha = alpha;
}

void setAlpha(const Ref<engine::SpriteRenderer>& item, float alpha)
{
    if (item) item->color.a = alpha;
}

Vec2 getDragInputPos(int dragFinger)
{
    const std::vector<engine::Touch>& touches = engine::Input::touches();
    if (touches.empty()) return engine::Input::mousePosition();
    if (dragFinger < 0) return touches.front().position;
    for (const engine::Touch& touch : touches)
        if (touch.finger == dragFinger) return touch.position;
    // The finger asked for is no longer among the touches, so the last one in the list stands in.
    return touches.back().position;
}

Vec2 getLocalInputPos(const RectTransform& xform, Vec2 inputPos, float accelX, float accelY)
{
    const engine::Transform* above = xform.parent();
    const RectTransform* parent = above ? above->object().asRect() : nullptr;
    // Without a rectangle above, the screen takes its place and the scale comes out as 1.
    const Rect area = parent ? parent->worldRect() : Rect{0, 0, engine::Screen::width(), engine::Screen::height()};
    Vec2 scale = area.size() / engine::Screen::size();
    if (parent) { // a parent that spans only a part of its own parent covers that part of the screen
        // With a screen 1920 wide, a parent 480 wide gives 0.25; if its anchors span half of its
        // own parent, dividing by 0.5 makes that 0.5. Anchors that meet in a point have span 0 and
        // leave the scale alone.
        const Vec2 span = parent->anchorMax() - parent->anchorMin();
        if (span.x > 0) scale.x /= span.x;
        if (span.y > 0) scale.y /= span.y;
    }
    return (inputPos - area.size() / 2.f) * scale * Vec2{accelX, accelY};
}

float getDelayTime(float& lastTime, float minDelay)
{
    // The last slot may lie in the future, which makes `elapsed` negative and the wait longer.
    // With a delay of 0.2, three calls at time 10 after a long pause wait 0, 0.2 and 0.4, and
    // leave `lastTime` at 10.4.
    const float now = engine::Time::scene(), elapsed = now - lastTime;
    const float wait = elapsed < minDelay ? minDelay - elapsed : 0;
    lastTime = now + wait;
    return wait;
}

} // namespace Tools
