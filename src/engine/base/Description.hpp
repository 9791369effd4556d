// What components tell about themselves, for `state` and `expect` in play scripts.
#pragma once
#include "engine/base/Math.hpp"
#include <fmt/format.h>
#include <string>
#include <utility>
#include <vector>

namespace engine {

class Description {
public:
    template <class Value> void operator()(std::string_view name, const Value& value)
    {
        values.emplace_back(name, fmt::format("{}", value));
    }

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
