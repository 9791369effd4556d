/*
 * Starts the cloud services and lets waiting code run once they have answered. The answer only
 * sets a flag; update looks at it each frame, empties the queue when it is set and then switches
 * the component off. Events and user properties pass through Sterilize and depend on the same
 * flag.
 */
#include "services/CloudServicesInit.hpp"
#include "core/titles/ServicesSettings.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Utf8.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Files.hpp"
#include <algorithm>

using engine::Log;

void CloudServicesInit::started()
{
    Log::info("CloudServicesInit start initialization.");
    pathToConfig = engine::assetPath(std::filesystem::path("content") / ServicesSettings::file).string();
    // Settled before the services start, so the choice about crash reports is already made by
    // then.
    sdk::CrashReporter::setCollecting(ServicesSettings::instance().collectCrashes);
    sdk::Cloud::setLogLevel(sdk::Cloud::LogLevel::Debug);
    sdk::Cloud::start([](sdk::Cloud::Status status) {
        if (status != sdk::Cloud::Status::Available) {
            Log::error("Could not resolve all CloudServices dependencies: {0}.  QUITTING", sdk::Cloud::name(status));
            engine::Device::quit();
        }
        // Also reached after a failed check, right after the request to quit, so the queue does
        // not wait forever.
        initialized = true;
        Log::info("CloudServicesInit initialization complete!");
        sdk::CloudAnalytics::trackAppOpen();
    });
}

void CloudServicesInit::update()
{
    if (!initialized) return;
    // The queue is swapped for an empty one first: a callback that calls afterInit then adds to
    // the new list and cannot disturb the loop.
    const std::vector<DoAfterCloudInit> callbacks = std::exchange(*postInitCallbacks, {});
    try {
        for (const DoAfterCloudInit& callback : callbacks) callback();
    } catch (const std::exception& error) { // the later ones are dropped with it
        Log::exception(error);
    }
    setEnabled(false);
}

// "home Multiplayer" becomes "thome_Multiplayer". Digits turn into "_" as well, so "level1" and
// "level2" both give "tlevel_". Bytes that beginsLetter rejects add nothing.
std::string CloudServicesInit::Sterilize(const std::string& n)
{
    std::string clean = "t";
    for (const char c : n) {
        const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        if (engine::beginsLetter(c)) clean += isLetter ? c : '_';
    }
    // The leading "t" counts towards the 40, which leaves 39 for the name.
    return clean.substr(0, 40);
}

void CloudServicesInit::Track(const std::string& evt, const std::vector<Parameter>& plist)
{
    const std::string clean = Sterilize(evt);
    if (initialized)
        sdk::CloudAnalytics::track(clean, plist);
    else
        Log::warning("CloudServices not initialized yet, cannot track event [{0}]", clean);
}

void CloudServicesInit::SetUserProperty(const std::string& name, const std::string& value)
{
    const std::string clean = Sterilize(name);
    if (initialized)
        sdk::CloudAnalytics::setUserProperty(clean, value);
    else
        Log::warning("CloudServices not initialized yet, cannot setUserProperty [{0}]", clean);
}
