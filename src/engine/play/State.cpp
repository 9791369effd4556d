/*
 * Reads the live scene for play scripts: which texts can be seen and where, which object a path
 * names, what values things report, and the whole state as JSON. Results aren't kept between
 * calls, and those that point to labels or objects don't own them, so they hold only while these
 * exist. Searches walk the object trees through visitAll until the visitor returns true. Values
 * come from describe, which fills a Description with names and values.
 */
#include "engine/play/State.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Errors.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace engine {

namespace {

std::string typeOf(const Component& component) { return typeName(typeid(component)); }

std::string withoutTags(const Label& label)
{
    // A run of line breaks becomes one space, and none at the start: New, two breaks and Game give
    // New Game.
    std::string plain;
    for (std::size_t i = 0; i < label.text.size(); i++) {
        const char letter = label.text[i];
        // A < opens a tag only before a letter or a slash, and only with a > behind it is it cut
        // out, so 3 < 5 stays as it is.
        const bool isTag = label.hasTags && letter == '<' && i + 1 < label.text.size() &&
                           (label.text[i + 1] == '/' || std::isalpha(static_cast<unsigned char>(label.text[i + 1])));
        const std::size_t end = isTag ? label.text.find('>', i) : label.text.npos;
        if (end != label.text.npos)
            i = end;
        else if (letter != '\n' && letter != '\r')
            plain += letter;
        else if (!plain.empty() && plain.back() != ' ')
            plain += ' ';
    }
    return plain;
}

bool isOnScreen(const Visible& scene, const Visible::Item& item, const Camera* camera, Vec2 at)
{
    if (!Rect{0, 0, Screen::width(), Screen::height()}.contains(at)) return false;
    // 0 ends the chain of cuts. Each clip on the way up must hold the point, so a text is on the
    // screen if its middle is, even with its edges cut off.
    for (int cut = item.cut; cut; cut = scene.cuts[std::size_t(cut)].above)
        if (!Camera::contains(scene.cuts[std::size_t(cut)].clip->rect(), at, camera)) return false;
    return true;
}

constexpr float faintest = 0.02f; // alpha that an eye can see

// Parents come before their children, and true from see ends the whole walk.
template <class Visit> bool visitAll(const SceneObject& object, const Visit& see)
{
    if (see(object)) return true;
    for (const auto& child : object.children())
        if (visitAll(*child, see)) return true;
    return false;
}
template <class Visit> bool visitAll(const Visit& see)
{
    for (const auto& root : rootObjects())
        if (visitAll(*root, see)) return true;
    return false;
}

bool endsWithPath(const SceneObject& object, std::string_view path)
{
    // Compares from the end, whole names only: Board/Cell fits a Cell right below any Board,
    // wherever that one stands, and Cell alone fits every object of that name.
    const std::size_t slash = path.rfind('/');
    if (object.name != path.substr(slash == path.npos ? 0 : slash + 1)) return false;
    return slash == path.npos || (object.parent() && endsWithPath(*object.parent(), path.substr(0, slash)));
}

Description descriptionOf(const auto& thing)
{
    Description description;
    thing.describe(description);
    return description;
}

std::optional<std::string> valueOf(const auto& thing, std::string_view name)
{
    for (const auto& [known, value] : descriptionOf(thing).values)
        if (known == name) return value;
    return {};
}

} // namespace

std::vector<SeenText> seenTexts()
{
    std::vector<SeenText> texts;
    const Visible& scene = visible();
    for (const Visible::Layer& layer : scene.layers)
        for (int i = layer.begin; i < layer.end; i++) {
            const Visible::Item& item = scene.items[std::size_t(i)];
            const auto* label = dynamic_cast<const Label*>(item.graphic);
            const float alpha = scene.groups[std::size_t(item.group)].alpha;
            // The label's own alpha counts times that of its group: 0.1 in a group of 0.1 is 0.01
            // and no longer seen.
            if (!label || label->text.empty() || label->color.a * alpha < faintest) continue;
            const Vec3 scale = label->transform().worldScale();
            if (scale.x == 0 || scale.y == 0) continue; // about to appear
            const Vec2 at = screenRect(label->object()).center();
            if (isOnScreen(scene, item, layer.camera, at)) texts.push_back({withoutTags(*label), label, at});
        }
    return texts;
}

const Camera* eyeOf(const SceneObject& object)
{
    if (const Canvas* canvas = object.getAbove<Canvas>()) return canvas->eye();
    // Without a canvas, the first camera that has no target and has the object's layer in its
    // mask; layer 3 is the bit worth 8.
    for (const Camera* camera : visible().cameras)
        if (!camera->target && (camera->mask >> object.layer & 1)) return camera;
    return Camera::main();
}

Rect screenRect(const SceneObject& object)
{
    const Camera* camera = eyeOf(object);
    const RectTransform* rect = object.asRect();
    if (!rect) {
        // Without a RectTransform there is no extent: the size is 0 and the centre is the
        // projected position itself.
        const Vec2 at = Camera::worldToScreen(object.transform().position(), camera);
        return {at.x, at.y, 0, 0};
    }
    return Camera::boundsOnScreen(*rect, camera);
}

std::string pathOf(const SceneObject& object)
{
    return object.parent() ? pathOf(*object.parent()) + "/" + object.name : object.name;
}

SceneObject* findByPath(std::string_view path)
{
    SceneObject *active = nullptr, *hidden = nullptr;
    visitAll([&](const SceneObject& object) {
        if (!endsWithPath(object, path)) return false;
        // Remembers the first active and the first inactive match apart. The walk ends at an
        // active one; an inactive one is returned only if the whole scene has no active match, so
        // the caller can still name it.
        auto*& found = object.isActiveInScene() ? active : hidden;
        if (!found) found = const_cast<SceneObject*>(&object);
        return active != nullptr;
    });
    return active ? active : hidden;
}

std::optional<std::string> reportedValue(std::string_view name)
{
    // The last dot parts the owner from the value: Board.isBusy asks Board for isBusy, while score
    // alone takes any owner that reports such a value.
    const std::size_t dot = name.rfind('.');
    const std::string_view who = dot == name.npos ? "" : name.substr(0, dot);
    const std::string_view what = dot == name.npos ? name : name.substr(dot + 1);
    for (const Described* thing : Described::all()) {
        if (!who.empty() && thing->describedAs() != who) continue;
        if (auto value = valueOf(*thing, what)) return value;
    }
    std::optional<std::string> active, hidden;
    visitAll([&](const SceneObject& object) {
        for (const auto& part : object.parts()) {
            // The owner may be given as a component's type or as the end of its object's path.
            if (part->isGone() || (!who.empty() && typeOf(*part) != who && !endsWithPath(object, who))) continue;
            auto& found = object.isActiveInScene() ? active : hidden;
            if (!found) found = valueOf(*part, what);
        }
        return active.has_value();
    });
    return active ? active : hidden;
}

std::vector<std::string> reportedNames()
{
    std::vector<std::string> names;
    const auto add = [&](const std::string& who, const auto& thing) {
        for (const auto& [what, value] : descriptionOf(thing).values) {
            std::string name = who + "." + what;
            // Components of one type share their names, so each name is listed once.
            if (std::find(names.begin(), names.end(), name) == names.end()) names.push_back(std::move(name));
        }
    };
    for (const Described* thing : Described::all()) add(thing->describedAs(), *thing);
    visitAll([&](const SceneObject& object) {
        for (const auto& part : object.parts())
            if (!part->isGone()) add(typeOf(*part), *part);
        return false;
    });
    return names;
}

// ---- the whole state as text

namespace {

std::string asJson(std::string_view text)
{
    // Adds the quotes and escapes; bytes that aren't valid UTF-8 are replaced, where the default
    // would throw.
    return nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

// Hundredths are all that an eye can tell.
std::string rounded(float value)
{
    const double hundredths = std::round(double(value) * 100) / 100;
    // -0.001 rounds to -0, which would be written with its sign; this makes it a plain 0.
    return fmt::format("{}", hundredths == 0 ? 0. : hundredths);
}

std::string valuesOf(const auto& thing)
{
    // The opening brace makes a size of 1, so a longer text means that an entry came before and a
    // comma is needed. Values are written as strings, numbers too.
    std::string text = "{";
    for (const auto& [name, value] : descriptionOf(thing).values)
        text += (text.size() > 1 ? ", " : "") + asJson(name) + ": " + asJson(value);
    return text + "}";
}

void write(std::string& out, const SceneObject& object, int depth)
{
    out += std::string(std::size_t(depth) * 2, ' ') + "{\"name\": " + asJson(object.name);
    if (!object.isActive()) out += ", \"active\": false";
    const Rect rect = screenRect(object);
    out += fmt::format(", \"at\": [{}, {}", rounded(rect.x), rounded(rect.y));
    if (object.asRect()) out += fmt::format(", {}, {}", rounded(rect.width), rounded(rect.height));
    out += "]";
    for (const auto& part : object.parts()) {
        if (part->isGone()) continue;
        const std::string type = typeOf(*part);
        if (type == "Transform" || type == "RectTransform") continue;
        out += ", " + asJson(type) + ": " + valuesOf(*part);
        // Goes in before the closing brace that valuesOf has just written. Values end with a
        // quote, so {} at the end means that there are none and no comma is needed.
        if (!part->isEnabled())
            out.insert(out.size() - 1, out.ends_with("{}") ? "\"on\": \"false\"" : ", \"on\": \"false\"");
    }
    if (!object.children().empty()) {
        out += ", \"below\": [\n";
        for (const auto& child : object.children()) {
            write(out, *child, depth + 1);
            out += child == object.children().back() ? "]" : ",\n";
        }
    }
    out += "}";
}

} // namespace

std::string describeState()
{
    std::string out =
        fmt::format("{{\"scene\": {}, \"frame\": {}, \"time\": {}, \"screen\": [{}, {}],\n", asJson(sceneName()),
                    Time::frame(), rounded(Time::scene()), rounded(Screen::width()), rounded(Screen::height()));
    out += "\"values\": {";
    for (const Described* thing : Described::all()) {
        // A { at the end marks the first entry; later ones find the } of the one before.
        out += (out.back() == '{' ? "\n  " : ",\n  ") + asJson(thing->describedAs()) + ": " + valuesOf(*thing);
    }
    out += "},\n\"objects\": [\n";
    for (const auto& root : rootObjects()) {
        write(out, *root, 1);
        if (root != rootObjects().back()) out += ",\n";
    }
    return out + "]}\n";
}

} // namespace engine
