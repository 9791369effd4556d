// Starts the cloud services once the program runs. What needs them queues up and is called in the first frame after
// that:
//
//   CloudServicesInit::afterInit([] { ... });
//
// One of them lives in the boot scene and outlives it; a callback added after the queue has run is never called.
#pragma once
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include "sdk/Cloud.hpp"
#include <functional>
#include <string>
#include <vector>

class CloudServicesInit : public engine::Component {
public:
    using DoAfterCloudInit = std::function<void()>;
    using Parameter = sdk::CloudAnalytics::Parameter; // a name with a std::string, long long or double

    static inline engine::Static<bool> initialized{false}; // the check has answered, be it with a failure
    static inline engine::Static<std::vector<DoAfterCloudInit>> postInitCallbacks;
    static void afterInit(DoAfterCloudInit callback) { postInitCallbacks->push_back(std::move(callback)); }
    static inline engine::Static<std::string> pathToConfig; // the settings that the services were started with

    // To the cloud analytics, under the cleaned name. Before the start a warning, and the value is dropped.
    static void Track(const std::string& evt, const std::vector<Parameter>& plist = {});
    static void SetUserProperty(const std::string& name, const std::string& value);
    // "t" and the name, with "_" for all but ASCII letters, at most 40 characters.
    static std::string Sterilize(const std::string& n);

protected:
    void started() override;
    void update() override;
};
