/*
 * Sets the frame rate and reports changes of screen size and orientation. A routine wakes at
 * intervals, picks the rate by the time that highFPS has set and compares the screen with what it
 * last saw. With alwaysOn the rate stays high and the routine never starts, so started brings no
 * change events.
 */
#include "services/DeviceMonitor.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/system/Device.hpp"
#include "services/AndroidApplicationSettings.hpp"

using engine::Screen;
using engine::Time;

namespace {

constexpr int smooth = 60, calm = 30;

DeviceOrientation currentOrientation() { return DeviceOrientation(engine::Device::orientation()); }

} // namespace

void DeviceMonitor::highFPS(float delayTime)
{
    // Replaces the earlier end even if that was later. At 10 with a delay of 2 the high rate lasts
    // until 12, and then until the routine next wakes.
    highFPSTime = Time::scene() + delayTime;
    Time::setTargetFrameRate(smooth);
}

void DeviceMonitor::started()
{
    if (showAndroidNav && Screen::isFullScreen()) Screen::setFullScreen(false);
    if (alwaysOn)
        Time::setTargetFrameRate(smooth);
    else
        start(watch());
}

engine::Routine DeviceMonitor::watch()
{
    // The starting values are taken without an event, so listeners hear only of later changes.
    resolution = Screen::size();
    orientation = currentOrientation();
    for (isAlive = true; isAlive; co_await engine::seconds(updateDelay)) {
        Time::setTargetFrameRate(Time::scene() <= highFPSTime ? smooth : calm);
        compareScreen();
    }
}

void DeviceMonitor::compareScreen()
{
    if (Screen::size() != resolution) {
        // Stored before the listeners are called, so the same change is not reported twice.
        resolution = Screen::size();
        (*onResolutionChanged)(resolution);
    }
    const DeviceOrientation now = currentOrientation();
    // Relies on the upright orientations standing next to each other in the enum; values outside
    // that range change nothing.
    const bool isUpright = now >= DeviceOrientation::Portrait && now <= DeviceOrientation::LandscapeRight;
    if (!isUpright || now == orientation) return; // a device lying on the table keeps its last one
    orientation = now;
    (*onOrientationChanged)(now);
}

void DeviceMonitor::setNavColor()
{
    using Settings = AndroidApplicationSettings;
    constexpr std::uint32_t gray = 0xFF888888;
    Settings& bars = Settings::instance();
    // The colours come before the states, because applyStates derives a window flag from them.
    bars.setStatusBarColor(gray);
    bars.setNavigationBarColor(gray);
    bars.setStatusBarState(Settings::States::Visible);
    bars.setNavigationBarState(Settings::States::Visible);
    bars.applyColors();
    // Needed although the states were just set: their setters do nothing if the bars were Visible
    // already, and the flag for coloured bars would not be sent.
    bars.applyStates();
}
