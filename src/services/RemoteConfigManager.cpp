/*
 * Fetches the remote values once and hands them out by type. The component's start waits for the
 * cloud services and then requests the fetch, whose callback activates the values and sets
 * `initialized`. The typed reader refuses to look anything up before that flag is set.
 */
#include "services/RemoteConfigManager.hpp"
#include "engine/base/Log.hpp"
#include "sdk/Cloud.hpp"
#include "services/CloudServicesInit.hpp"
#include <algorithm>
#include <ctime>
#include <fmt/chrono.h>

using engine::Log;

namespace {

// Told to the cloud analytics as they are, without the cleaning of ordinary events.
void report(const std::string& event, const std::string& name)
{
    sdk::CloudAnalytics::track(event + ".", {{"variable", name}});
    Log::info("{0}: {1}", event, name);
}

} // namespace

void RemoteConfigManager::InitRemoteConfig(const std::map<std::string, std::string>& projectDefaults)
{
    // One flag covers the time after the fetch, the other the time while it is on its way.
    if (initialized || isFetching) return;
    sdk::RemoteConfig::setDefaults(projectDefaults);
    // Set before the call, because the callback clears it: one that ran at once would otherwise
    // leave it set.
    isFetching = true;
    sdk::RemoteConfig::fetch([] {
        sdk::RemoteConfig::activate();
        initialized = true; // also after a failure: the home screen waits for it
        isFetching = false;
        const std::time_t time = sdk::RemoteConfig::lastFetchTime();
        if (!time) Log::warning("The remote configuration could not be fetched; what was there before stays.");
        Log::info("CloudServices.RemoteConfig fetch completed.  LastFetchTime={0:%Y-%m-%d %H:%M:%S}",
                  fmt::localtime(time));
    });
}

template <class T> void RemoteConfigManager::GetValue(std::string name, T& v)
{
    constexpr const char* type = std::is_same_v<T, double>      ? "double"
                                 : std::is_same_v<T, long long> ? "long"
                                 : std::is_same_v<T, bool>      ? "bool"
                                                                : "string";
    // Cleared first, so the early returns and a failed conversion leave this value and not what
    // the caller had put in.
    v = T{};
    if (!initialized) return Log::error("Accessing RemoteConfigManager before initialization.");
    // "max ads" is looked up, and reported, as "max_ads".
    std::replace(name.begin(), name.end(), ' ', '_');
    const sdk::RemoteConfig::Value value = sdk::RemoteConfig::value(name);
    if (value.source == sdk::RemoteConfig::Source::Static)
        return report("RemoteConfig requested unknown parameter", name);
    try {
        v = value.as<T>();
    } catch (const std::exception&) {
        report(fmt::format("RemoteConfig requested invalid {} parameter", type), name);
    }
}
// The template's body is visible only here, so another type needs its own line, or its callers
// won't link.
template void RemoteConfigManager::GetValue(std::string, double&);
template void RemoteConfigManager::GetValue(std::string, long long&);
template void RemoteConfigManager::GetValue(std::string, std::string&);
template void RemoteConfigManager::GetValue(std::string, bool&);

void RemoteConfigInit::started()
{
    CloudServicesInit::afterInit([] { RemoteConfigManager::InitRemoteConfig({}); });
}
