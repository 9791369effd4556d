/*
 * Records calls to the social network and plays its part: the start succeeds in a later frame, and
 * nobody is ever signed in.
 */
#include "sdk/Social.hpp"
#include "engine/scene/World.hpp"
#include "sdk/StandIn.hpp"
#include <nlohmann/json.hpp>

namespace sdk {

namespace {
engine::Static<bool> hasStarted{false};
}

void Social::start(const std::string& appId, std::function<void()> started)
{
    record("social", "start", {{"app", appId}});
    later(0, [started = std::move(started)] {
        // Set before the callback, which can then already call activateApp().
        hasStarted = true;
        if (started) started();
    });
}
bool Social::isStarted() { return hasStarted; }
void Social::activateApp()
{
    if (hasStarted) record("social", "activateApp", nlohmann::ordered_json::object());
}
bool Social::isSignedIn() { return false; }
std::string Social::user() { return {}; }

} // namespace sdk
