/*
 * Turns haptic kinds into buzzes of the Android vibrator, adapted to what the device can do.
 * Initialize reads the abilities once, and until then every request is dropped. The Trigger
 * functions hand fixed lengths and strengths to the two Vibrate overloads, which choose between
 * the older calls and those with effects.
 */
#include "presentation/sound/Vibration.hpp"
#include "engine/system/Device.hpp"
#include <algorithm>
#include <vector>

namespace {

struct Abilities {
    int ApiLevel = 1;
    bool hasVibrator = false, hasAmplitudeControl = false;
    bool doesSupportVibrationEffect = false; // from level 26 on
    int defaultAmplitude = 255;
};
engine::Static<Abilities> device;
engine::Static<bool> isInitialized{false};

// hasVibrator becomes true only where Initialize found a service, so the callers may use the
// vibrator without a null test of their own.
bool canVibrate() { return isInitialized && device->hasVibrator && Vibration::allowHaptics; }

// Stretches in turn of buzz and silence, in milliseconds.
constexpr std::int64_t successDurations[] = {25, 25, 25, 25, 45};
// Needs one entry for each duration; if the counts differ, Vibrate ignores the strengths.
constexpr int successAmplitudes[] = {40, 0, 40, 0, 128};
constexpr std::int64_t warningDurations[] = {50, 25, 50};
constexpr int warningAmplitudes[] = {128, 0, 128};
constexpr std::int64_t errorDurations[] = {20, 20, 20, 20, 20, 20, 125};
constexpr int errorAmplitudes[] = {128, 0, 128, 0, 128, 0, 128};

} // namespace

void Vibration::Initialize()
{
    if (isInitialized) return;
    Vibrator* service = engine::Device::platform() == engine::Device::android ? vibrator.get() : nullptr;
    if (service) {
        Abilities found;
        found.ApiLevel = service->apiLevel();
        found.hasVibrator = service->hasVibrator();
        found.doesSupportVibrationEffect = found.ApiLevel > 25;
        found.hasAmplitudeControl =
            found.hasVibrator && found.doesSupportVibrationEffect && service->hasAmplitudeControl();
        if (found.doesSupportVibrationEffect) found.defaultAmplitude = std::clamp(service->defaultAmplitude(), 1, 255);
        device = found;
    }
    // Set without a service too: the abilities then keep their defaults, with no vibrator, and
    // requests end in canVibrate.
    isInitialized = true;
}

void Vibration::Vibrate(std::int64_t milliseconds, int amplitude, bool cancel)
{
    if (!canVibrate()) return;
    if (cancel) Cancel();
    if (!device->doesSupportVibrationEffect) return vibrator.get()->vibrate(milliseconds);
    // 0 asks for the device's default strength. Without amplitude control any other value becomes
    // 255, so the light impact's 50 is kept on one device and is 255 on another.
    if (amplitude == 0)
        amplitude = device->defaultAmplitude;
    else if (amplitude < 1 || amplitude > 254 || !device->hasAmplitudeControl)
        amplitude = 255;
    vibrator.get()->vibrateOneShot(milliseconds, amplitude);
}

void Vibration::Vibrate(Vibrator::Timings pattern, std::span<const int> amplitudes, int repeat, bool cancel)
{
    if (!canVibrate() || pattern.empty()) return;
    if (cancel) Cancel();
    if (!device->doesSupportVibrationEffect) return vibrator.get()->vibrate(pattern, repeat);
    if (amplitudes.size() != pattern.size() || !device->hasAmplitudeControl)
        return vibrator.get()->vibrateWaveform(pattern, repeat);
    // Copied because the caller's strengths are read-only.
    std::vector<int> allowed(amplitudes.begin(), amplitudes.end());
    for (int& amplitude : allowed) amplitude = std::clamp(amplitude, 1, 255);
    vibrator.get()->vibrateWaveform(pattern, allowed, repeat);
}

void Vibration::Cancel()
{
    // Does not ask allowHaptics, so a buzz under way can be ended after haptics are switched off.
    if (isInitialized && device->hasVibrator) vibrator.get()->cancel();
}

void Vibration::TriggerSelectionChange() { Vibrate(10, 30, false); }
void Vibration::TriggerImpactLight() { Vibrate(20, 50, false); }
void Vibration::TriggerImpactMedium() { Vibrate(30, 75, false); }
void Vibration::TriggerImpactHeavy() { Vibrate(40, 100, false); }
// The -1 plays the pattern once, without repeating: 145 milliseconds in all.
void Vibration::TriggerNotificationSuccess() { Vibrate(successDurations, successAmplitudes, -1, false); }
void Vibration::TriggerNotificationWarning() { Vibrate(warningDurations, warningAmplitudes, -1, false); }
void Vibration::TriggerNotificationError() { Vibrate(errorDurations, errorAmplitudes, -1, false); }
