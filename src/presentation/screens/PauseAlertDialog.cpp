/*
 * Fits the pause dialog to the clock and the timeouts: the heading tells whether the clock has
 * stopped, and at most one of the two body texts is visible.
 */
#include "presentation/screens/PauseAlertDialog.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include <fmt/format.h>

namespace {

std::string timeoutsLeft(int timeouts)
{
    if (timeouts == 0) return "Zero timeouts remaining.\nThe clock will continue to run until the game ends.";
    if (timeouts == 1) return "You have 1 timeout remaining.";
    return fmt::format("You have {} timeouts remaining.", timeouts);
}

void setVisible(const engine::Ref<engine::Label>& label, bool visible)
{
    if (label) label->object().setActive(visible);
}

} // namespace

void PauseAlertDialog::setTimeouts(int timeouts, bool canPause)
{
    if (const auto heading = tm_title ? tm_title : title) heading->text = canPause ? "Game Paused" : "Game NOT Paused";
    setVisible(bodyNoPause, !canPause);
    // A negative count leaves both texts hidden while the clock stands still. If it runs on,
    // `bodyNoPause` shows whatever the count is.
    const bool tellsTimeouts = canPause && timeouts >= 0;
    if (bodyPaused && tellsTimeouts) bodyPaused->text = timeoutsLeft(timeouts);
    setVisible(bodyPaused, tellsTimeouts);
}
