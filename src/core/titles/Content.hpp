// Reads the JSON files of assets/content. Whatever is missing or of the wrong kind throws an engine::Error that names
// the file, the key and the reason; members that nobody asks for are ignored.
//
//   for (const Content& level : Content::load("pipe.json")["training"].items())
//       add(level["text"].text(), level["cols"].integer(), level.get("spillSafe", false));
#pragma once
#include "engine/base/Math.hpp"
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

class Content {
public:
    static Content load(const std::string& name); // a path below assets/content, or a full one
    static bool exists(const std::string& name);

    bool has(std::string_view key) const;           // present and not null
    Content operator[](std::string_view key) const; // throws if it isn't there
    std::vector<Content> items() const;             // the entries of a list
    std::vector<std::string> keys() const;          // the member names of an object, in the order of the file

    std::string text() const;
    int integer() const;
    float number() const;
    bool flag() const;
    engine::Color color() const; // "#rrggbb", "#rrggbbaa" or a plain name
    std::vector<std::string> texts() const;

    // The member's value, or `def` where the file doesn't have it.
    std::string get(std::string_view key, const char* def) const { return has(key) ? (*this)[key].text() : def; }
    int get(std::string_view key, int def) const { return has(key) ? (*this)[key].integer() : def; }
    float get(std::string_view key, float def) const { return has(key) ? (*this)[key].number() : def; }
    bool get(std::string_view key, bool def) const { return has(key) ? (*this)[key].flag() : def; }
    engine::Color get(std::string_view key, engine::Color def) const { return has(key) ? (*this)[key].color() : def; }

    const nlohmann::ordered_json& json() const { return *value; }
    [[noreturn]] void fail(const std::string& reason) const; // "content/golf.json, tiers[2].wind: " and the reason

private:
    Content(std::shared_ptr<const nlohmann::ordered_json> file, const nlohmann::ordered_json* value, std::string place)
        : file(std::move(file)), value(value), place(std::move(place))
    {
    }
    Content at(const nlohmann::ordered_json& inner, const std::string& step) const;

    std::shared_ptr<const nlohmann::ordered_json> file;
    const nlohmann::ordered_json* value;
    std::string place;
};
