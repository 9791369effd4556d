// Values that the team can change without a release. Fetched once a process; wait for `initialized` before reading.
//
//   std::string apps;
//   if (RemoteConfigManager::initialized) RemoteConfigManager::GetValue("xpromo", apps);
#pragma once
#include "engine/scene/Component.hpp"
#include "engine/scene/World.hpp"
#include <map>
#include <string>

class RemoteConfigManager {
public:
    static inline engine::Static<bool> initialized{false}; // the fetch has answered, be it with a failure

    // Sets the defaults, fetches and activates; nothing if that was done or is under way.
    static void InitRemoteConfig(const std::map<std::string, std::string>& projectDefaults);

    // A double, long long, bool or std::string: 0, false or empty, and an event that names the variable, if there is no
    // such value or it can't be converted.
    template <class T> static void GetValue(std::string name, T& v);

private:
    static inline engine::Static<bool> isFetching{false};
};

// Starts the fetch as soon as the cloud services are up.
class RemoteConfigInit : public engine::Component {
protected:
    void started() override;
};
