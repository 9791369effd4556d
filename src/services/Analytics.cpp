/*
 * Takes an event with its labelled values, starts the product analytics if need be and hands the
 * event to three receivers. Both forms of track end in send, which may put the platform in front;
 * SendArrayToCloud then converts the values into the fewer types that the cloud accepts. User
 * properties take a path of their own, with the value turned into text for the cloud.
 */
#include "services/Analytics.hpp"
#include "core/titles/AppModel.hpp"
#include "engine/base/Errors.hpp"
#include "services/CloudServicesInit.hpp"
#include <algorithm>
#include <fmt/format.h>

void Analytics::Properties::add(std::string_view label, Value value)
{
    if (find(label))
        throw engine::ArgumentError("An item with the same key has already been added. Key: " + std::string(label));
    entries.emplace_back(label, std::move(value));
}

// The result points into this collection, so it must not be kept longer than the collection
// itself; null means that the label is missing.
const Analytics::Value* Analytics::Properties::find(std::string_view label) const
{
    const auto found = std::find_if(begin(), end(), [&](const auto& entry) { return entry.first == label; });
    return found == end() ? nullptr : &found->second;
}

void Analytics::Init()
{
    if (trackingInitiated) return;
    sdk::ProductAnalytics::setLogging(false);
    // Until a start has succeeded, a direct call of Init switches tracking back on; send returns
    // before it gets here when tracking is off.
    trackingEnabled = true;
    trackingPlatform = "Android";
    const std::string& key = AppModel::AnalyticsKey();
    // Without a key trackingInitiated stays false, so the next event tries again. The platform's
    // name is already set by then.
    if (key.empty()) return;
    sdk::ProductAnalytics::start(key);
    trackingInitiated = true;
}

void Analytics::track(const std::string& evt)
{
    Properties props;
    send(evt, props, {}); // the cloud hears nothing of the platform either
}

// Both arguments are the same object, so a "platform" added in send reaches the cloud too.
void Analytics::track(const std::string& evt, Properties& props) { send(evt, props, props); }

void Analytics::send(const std::string& evt, Properties& props, const Properties& forCloud)
{
    if (!trackingEnabled) return;
    Init();
    if (trackPlatform) {
        // Throws if the label is there already: with trackPlatform on, one Properties object can
        // be sent only once.
        props.add("platform", *trackingPlatform);
        // Moves the new last entry to the front and keeps the order of the rest: score, reason,
        // platform becomes platform, score, reason.
        std::rotate(props.entries.begin(), props.entries.end() - 1, props.entries.end());
    }
    sdk::ProductAnalytics::track(evt, props.entries);
    sdk::EngineAnalytics::track(evt, props.entries);
    SendArrayToCloud(evt, forCloud);
}

// The cloud takes texts, whole numbers and doubles; it never hears of the rest.
void Analytics::SendArrayToCloud(const std::string& evt, const Properties& props)
{
    std::vector<CloudServicesInit::Parameter> parameters;
    for (const auto& [label, value] : props) {
        // Each get_if matches one exact type, so int and float need their own branches to be
        // widened. A bool or an empty value matches none and is left out.
        if (const auto* text = std::get_if<std::string>(&value))
            parameters.emplace_back(label, *text);
        else if (const auto* number = std::get_if<int>(&value))
            parameters.emplace_back(label, (long long)(*number));
        else if (const auto* large = std::get_if<long long>(&value))
            parameters.emplace_back(label, *large);
        else if (const auto* single = std::get_if<float>(&value))
            parameters.emplace_back(label, double(*single));
        else if (const auto* precise = std::get_if<double>(&value))
            parameters.emplace_back(label, *precise);
    }
    CloudServicesInit::Track(evt, parameters);
}

void Analytics::setUserProperty(const std::string& label, const Value& value)
{
    const auto asText = [](const auto& held) -> std::string {
        using Held = std::decay_t<decltype(held)>;
        // Decided at compile time for each type the value can hold; true becomes "True", where fmt
        // would write "true", and 5 becomes "5".
        if constexpr (std::is_same_v<Held, std::monostate>)
            return "";
        else if constexpr (std::is_same_v<Held, bool>)
            return held ? "True" : "False";
        else
            return fmt::format("{}", held);
    };
    sdk::ProductAnalytics::setUserProperty(label, value);
    CloudServicesInit::SetUserProperty(label, std::visit(asText, value));
}
