/*
 * Opens a game's store link on a phone; on the desktop it writes the visit down and keeps the
 * title for takeChosen().
 */
#include "sdk/GameStore.hpp"
#include "engine/base/Static.hpp"
#include "engine/system/Device.hpp"
#include "sdk/StandIn.hpp"
#include <nlohmann/json.hpp>
#include <utility>

namespace sdk {

static engine::Static<std::string> chosen;

void GameStore::visit(const std::string& appTitle, const std::string& link)
{
    if (engine::Device::platform() != engine::Device::desktop) return engine::Device::openLink(link);
    record("store", "visit", {{"appTitle", appTitle}, {"link", link}});
    chosen = appTitle;
}

// Empties the title while handing it out, so a visit counts once.
std::string GameStore::takeChosen() { return std::exchange(*chosen, {}); }

} // namespace sdk
