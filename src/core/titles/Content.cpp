/*
 * Parses a JSON asset and hands out positions in it. Each position holds a share of the whole
 * document, a pointer to its own value and a text that says where it stands. load makes the first
 * one; operator[] and items step down from there through at, which lengthens the text. The readers
 * check the kind of a value before they convert it, and what they refuse goes through fail, so the
 * error names the spot.
 */
#include "core/titles/Content.hpp"
#include "engine/system/Files.hpp"
#include "engine/system/Json.hpp"

using nlohmann::ordered_json;

namespace {

// The / of std::filesystem drops its left side when the name is absolute, so a full path comes out
// unchanged.
std::filesystem::path placeOf(const std::string& name) { return std::filesystem::path("content") / name; }

} // namespace

Content Content::load(const std::string& name)
{
    const std::string place = placeOf(name).string();
    if (!exists(name))
        throw engine::Error(place + ": the file is missing in " + engine::assetPath("").parent_path().string());
    try {
        auto file = std::make_shared<const ordered_json>(engine::parseJson(engine::readFile(engine::assetPath(place))));
        // Taken before the move: braces are evaluated from left to right, so file.get() in the
        // second place would already give null.
        const ordered_json* root = file.get();
        return {std::move(file), root, place};
    } catch (const std::exception& error) {
        throw engine::Error(place + ": " + error.what());
    }
}

bool Content::exists(const std::string& name) { return std::filesystem::exists(engine::assetPath(placeOf(name))); }

// A member that is null counts as absent, which is why get falls back to its default for it.
bool Content::has(std::string_view key) const
{
    if (!value->is_object()) fail("expected an object");
    const auto found = value->find(key);
    return found != value->end() && !found->is_null();
}

Content Content::operator[](std::string_view key) const
{
    if (!value->is_object()) fail("expected an object");
    // Unlike has, this finds a null member too; it is refused later, by the reader that expects
    // another kind.
    const auto found = value->find(key);
    if (found == value->end()) fail("'" + std::string(key) + "' is missing");
    return at(*found, "." + std::string(key));
}

std::vector<Content> Content::items() const
{
    if (!value->is_array()) fail("expected a list");
    std::vector<Content> all;
    // The size before the push is the index of the entry, so the first becomes [0].
    for (const ordered_json& item : *value) all.push_back(at(item, "[" + std::to_string(all.size()) + "]"));
    return all;
}

std::vector<std::string> Content::keys() const
{
    if (!value->is_object()) fail("expected an object");
    std::vector<std::string> all;
    for (const auto& [key, member] : value->items()) all.push_back(key);
    return all;
}

std::string Content::text() const
{
    if (!value->is_string()) fail("expected a text");
    return value->get<std::string>();
}

int Content::integer() const
{
    if (!value->is_number_integer()) fail("expected a whole number");
    const auto number = value->get<long long>();
    // A number that int can't hold changes in the cast: 3000000000 becomes -1294967296, differs
    // and is refused.
    if (number != int(number)) fail("the number is too large");
    return int(number);
}

float Content::number() const
{
    if (!value->is_number()) fail("expected a number");
    return value->get<float>();
}

bool Content::flag() const
{
    if (!value->is_boolean()) fail("expected true or false");
    return value->get<bool>();
}

engine::Color Content::color() const
{
    const std::optional<engine::Color> color = engine::parseColor(text());
    if (!color) fail("'" + text() + "' is no colour");
    return *color;
}

std::vector<std::string> Content::texts() const
{
    std::vector<std::string> all;
    for (const Content& item : items()) all.push_back(item.text());
    return all;
}

void Content::fail(const std::string& reason) const { throw engine::Error(place + ": " + reason); }

Content Content::at(const ordered_json& inner, const std::string& step) const
{
    // The first step below the root follows a comma and loses its dot, as substr(true) skips one
    // character: ".tiers" gives ", tiers", but "[0]" gives ", [0]". Deeper steps are appended as
    // they are.
    const bool isTop = value == file.get();
    // Sharing file keeps the document alive, so inner stays valid after the parent position is
    // gone.
    return {file, &inner, place + (isTop ? ", " + step.substr(step[0] == '.') : step)};
}
