/*
 * Writes analytics calls as JSON lines through record(). The product's calls pass through send(),
 * which can also echo them on the error stream; the engine's events go straight to record(), into
 * a file of their own, without an echo. Both build their events with the same toJson().
 */
#include "sdk/ProductAnalytics.hpp"
#include "engine/scene/World.hpp"
#include "sdk/StandIn.hpp"
#include <nlohmann/json.hpp>

namespace sdk {

namespace {
using Json = nlohmann::ordered_json;

Json toJson(const ProductAnalytics::Value& value)
{
    return std::visit(
        [](const auto& held) -> Json {
            using T = std::decay_t<decltype(held)>;
            // An empty value becomes null. A float goes through shortest(), as a plain conversion
            // to double would write 0.6f as 0.6000000238418579.
            if constexpr (std::is_same_v<T, std::monostate>)
                return nullptr;
            else if constexpr (std::is_same_v<T, float>)
                return shortest(held);
            else
                return held;
        },
        value);
}

Json toJson(const std::string& event, const ProductAnalytics::Properties& properties)
{
    // Starts as an object, so that an event without properties gets {} and not null. Of two
    // properties with the same name, the later one counts.
    Json values = Json::object();
    for (const auto& [name, value] : properties) values[name] = toJson(value);
    return {{"event", event}, {"properties", std::move(values)}};
}

engine::Static<bool> isLogging{false};

void send(const char* call, const Json& details)
{
    record("product-analytics", call, details);
    if (isLogging) std::fprintf(stderr, "product analytics: %s %s\n", call, details.dump().c_str());
}
} // namespace

void ProductAnalytics::start(const std::string& key) { send("start", {{"key", key}}); }
void ProductAnalytics::setLogging(bool on) { isLogging = on; }
void ProductAnalytics::track(const std::string& event, const Properties& properties)
{
    send("event", toJson(event, properties));
}
void ProductAnalytics::setUserProperty(const std::string& name, const Value& value)
{
    send("userProperty", {{"name", name}, {"value", toJson(value)}});
}

bool EngineAnalytics::track(const std::string& event, const ProductAnalytics::Properties& properties)
{
    record("engine-analytics", "event", toJson(event, properties));
    return true;
}

} // namespace sdk
