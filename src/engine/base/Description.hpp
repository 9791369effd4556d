// What components tell about themselves, for `state` and `expect` in play scripts.
#pragma once
#include "engine/base/Math.hpp"
#include <string>
#include <utility>
#include <vector>

namespace engine {

class Description {
public:
    void operator()(std::string_view name, std::string value) { values.emplace_back(name, std::move(value)); }
    void operator()(std::string_view name, const char* value) { values.emplace_back(name, value); }
    void operator()(std::string_view name, bool value) { values.emplace_back(name, value ? "true" : "false"); }
    void operator()(std::string_view name, int value) { values.emplace_back(name, std::to_string(value)); }
    void operator()(std::string_view name, long long value) { values.emplace_back(name, std::to_string(value)); }
    void operator()(std::string_view name, double value); // shortest text that reads back the same
    void operator()(std::string_view name, float value);

    std::vector<std::pair<std::string, std::string>> values;
};

// A component, or anything else that lives long, can name points for scripts: `tap Board/Grid 3,4`.
class NamesPoints {
public:
    virtual ~NamesPoints() = default;
    // Where the point called `name` ("3,4") lies in the world, if there is one.
    virtual std::optional<Vec3> point(std::string_view name) const = 0;
};

// Sessions and other things that are no components: describe them under a name as long as they live.
class Described {
public:
    explicit Described(std::string name);
    Described(const Described& other) : Described(other.label) {}
    Described& operator=(const Described&) { return *this; }
    virtual ~Described();
    const std::string& describedAs() const { return label; }
    virtual void describe(Description&) const = 0;
    static const std::vector<Described*>& all();

private:
    std::string label;
};

} // namespace engine
