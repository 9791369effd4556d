/*
 * Keeps the wanted look of the two system bars and sends it to the Android window. The setters
 * change fields here; applyStates and applyColors then queue work for the UI thread, which fetches
 * the single instance again and reads the fields at that moment. Flags and visibility are compared
 * with the last value first, colours are not.
 */
#include "services/AndroidApplicationSettings.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "services/AndroidActivity.hpp"

using engine::Log;

namespace {

// The work reads the settings when it runs: of several changes in one frame the last one counts.
template <class Work> void onUiThread(const Work& work)
{
    // The work dereferences the activity unchecked: it is queued only if there was one, which must
    // stay set until the work has run.
    AndroidApplicationSettings::runOnAndroidUiThread(
        [work] { work(*AndroidActivity::current(), AndroidApplicationSettings::instance()); });
}

} // namespace

void AndroidApplicationSettings::runOnAndroidUiThread(std::function<void()> target)
{
    if (AndroidActivity* activity = AndroidActivity::current()) activity->runOnUiThread(std::move(target));
}

AndroidApplicationSettings& AndroidApplicationSettings::instance()
{
    static engine::Static<AndroidApplicationSettings> only;
    if (!only->isLoaded) {
        // Set before anything is applied, since the queued work calls instance() too; if it ran at
        // once, a flag set later would start this over without end.
        only->isLoaded = true;
        only->applyStates();
        only->applyColors();
    }
    return *only;
}

void AndroidApplicationSettings::applyStates()
{
    // The flags depend on the colours as well, so after a change to or from black applyStates has
    // to be called again.
    const bool isBlack = _statusBarColor == DEFAULT_BACKGROUND_COLOR && _navigationBarColor == DEFAULT_BACKGROUND_COLOR;
    if (AndroidActivity::current() && engine::Screen::isFullScreen()) engine::Screen::setFullScreen(false);
    // Two black bars give 0x800, any other colour 0x80000800. The cast keeps the bits, though the
    // second value is negative as a signed number.
    setFlags(std::int32_t(WINDOW_FLAG_FORCE_NOT_FULLSCREEN | (isBlack ? 0 : WINDOW_FLAG_DRAWS_SYSTEM_BAR_BACKGROUNDS)));
    setSystemUiVisibility(VIEW_SYSTEM_UI_FLAG_LAYOUT_STABLE);
}

void AndroidApplicationSettings::applyColors()
{
    onUiThread([](AndroidActivity& activity, const AndroidApplicationSettings& bars) {
        Log::info("Colors SET: {0}", bars._statusBarColor);
        activity.setStatusBarColor(std::int32_t(bars._statusBarColor));
        activity.setNavigationBarColor(std::int32_t(bars._navigationBarColor));
    });
}

void AndroidApplicationSettings::setFlags(std::int32_t value)
{
    // Stores the value and compares the old one in a single step. The field starts at 0, so a
    // first call with 0 sends nothing.
    if (std::exchange(flagsValue, value) == value) return;
    onUiThread([](AndroidActivity& activity, const AndroidApplicationSettings& bars) {
        Log::info("FLAGS: {0}", bars.flagsValue);
        // The mask of -1 has all bits set, so flags missing from the value are cleared, not left
        // as they were.
        activity.setWindowFlags(bars.flagsValue, -1);
    });
}

void AndroidApplicationSettings::setSystemUiVisibility(std::int32_t value)
{
    if (std::exchange(systemUiVisibilityValue, value) == value) return;
    onUiThread([](AndroidActivity& activity, const AndroidApplicationSettings& bars) {
        Log::info("SYSTEM FLAGS: {0}", bars.systemUiVisibilityValue);
        activity.setSystemUiVisibility(bars.systemUiVisibilityValue);
    });
}
