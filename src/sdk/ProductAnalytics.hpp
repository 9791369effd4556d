// The product analytics service. Everything is accepted silently, also before the start.
#pragma once
#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace sdk {

struct ProductAnalytics {
    using Value = std::variant<std::monostate, bool, int, long long, float, double, std::string>;
    using Properties = std::vector<std::pair<std::string, Value>>;

    static void start(const std::string& key);
    static void setLogging(bool on); // the service's own chatter on the error stream; off at first
    static void track(const std::string& event, const Properties& properties = {});
    static void setUserProperty(const std::string& name, const Value& value);
};

// The analytics that come with the engine: custom events, nothing else.
struct EngineAnalytics {
    static bool track(const std::string& event, const ProductAnalytics::Properties& properties = {});
};

} // namespace sdk
