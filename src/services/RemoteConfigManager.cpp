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

template <class T, class Convert> void read(std::string name, T& v, const char* type, const Convert& convert)
{
    v = T{};
    if (!RemoteConfigManager::initialized) return Log::error("Accessing RemoteConfigManager before initialization.");
    std::replace(name.begin(), name.end(), ' ', '_');
    const sdk::RemoteConfig::Value value = sdk::RemoteConfig::value(name);
    if (value.source == sdk::RemoteConfig::Source::Static)
        return report("RemoteConfig requested unknown parameter", name);
    try {
        v = convert(value);
    } catch (const std::exception&) {
        report(fmt::format("RemoteConfig requested invalid {} parameter", type), name);
    }
}

} // namespace

void RemoteConfigManager::InitRemoteConfig(const std::map<std::string, std::string>& projectDefaults)
{
    if (initialized || isFetching) return;
    sdk::RemoteConfig::setDefaults(projectDefaults);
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

void RemoteConfigManager::GetValue(const std::string& name, double& v)
{
    read(name, v, "double", [](const auto& value) { return value.toDouble(); });
}

void RemoteConfigManager::GetValue(const std::string& name, long long& v)
{
    read(name, v, "long", [](const auto& value) { return value.toInteger(); });
}

void RemoteConfigManager::GetValue(const std::string& name, std::string& v)
{
    read(name, v, "string", [](const auto& value) { return value.toText(); });
}

void RemoteConfigManager::GetValue(const std::string& name, bool& v)
{
    read(name, v, "bool", [](const auto& value) { return value.toBool(); });
}

void RemoteConfigInit::started()
{
    CloudServicesInit::afterInit([] { RemoteConfigManager::InitRemoteConfig({}); });
}
