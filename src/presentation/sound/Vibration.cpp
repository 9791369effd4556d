#include "presentation/sound/Vibration.hpp"
#include "engine/system/Device.hpp"
#include <algorithm>
#include <array>
#include <vector>

namespace {

constexpr int firstLevelWithEffects = 26;

struct Abilities {
    bool vibrates = false, hasEffects = false, hasAmplitudes = false;
    int defaultAmplitude = 255;
};
engine::Static<Abilities> device;
engine::Static<bool> isInitialized{false};

bool canVibrate() { return isInitialized && device->vibrates && Vibration::allowHaptics; }

// Stretches in turn of buzz and silence.
template <std::size_t N> struct Waveform {
    std::array<std::int64_t, N> durations;
    std::array<int, N> amplitudes;

    void play() const { Vibration::Vibrate(durations, amplitudes, -1, false); }
};
constexpr Waveform<5> success{{25, 25, 25, 25, 45}, {40, 0, 40, 0, 128}};
constexpr Waveform<3> warning{{50, 25, 50}, {128, 0, 128}};
constexpr Waveform<7> error{{20, 20, 20, 20, 20, 20, 125}, {128, 0, 128, 0, 128, 0, 128}};

} // namespace

void Vibration::Initialize()
{
    if (isInitialized) return;
    Vibrator* service = engine::Device::platform() == engine::Device::android ? vibrator.get() : nullptr;
    if (service) {
        Abilities found;
        found.vibrates = service->hasVibrator();
        found.hasEffects = service->apiLevel() >= firstLevelWithEffects;
        found.hasAmplitudes = found.vibrates && found.hasEffects && service->hasAmplitudeControl();
        if (found.hasEffects) found.defaultAmplitude = std::clamp(service->defaultAmplitude(), 1, 255);
        device = found;
    }
    isInitialized = true;
}

void Vibration::Vibrate(std::int64_t milliseconds, int amplitude, bool cancel)
{
    if (!canVibrate()) return;
    if (cancel) Cancel();
    if (!device->hasEffects) return vibrator.get()->vibrate(milliseconds);
    if (amplitude == 0)
        amplitude = device->defaultAmplitude;
    else if (amplitude < 1 || amplitude > 254 || !device->hasAmplitudes)
        amplitude = 255;
    vibrator.get()->vibrateOneShot(milliseconds, amplitude);
}

void Vibration::Vibrate(Vibrator::Timings pattern, std::span<const int> amplitudes, int repeat, bool cancel)
{
    if (!canVibrate() || pattern.empty()) return;
    if (cancel) Cancel();
    if (!device->hasEffects) return vibrator.get()->vibrate(pattern, repeat);
    if (amplitudes.size() != pattern.size() || !device->hasAmplitudes)
        return vibrator.get()->vibrateWaveform(pattern, repeat);
    std::vector<int> allowed(amplitudes.begin(), amplitudes.end());
    for (int& amplitude : allowed) amplitude = std::clamp(amplitude, 1, 255);
    vibrator.get()->vibrateWaveform(pattern, allowed, repeat);
}

void Vibration::Cancel()
{
    if (isInitialized && device->vibrates) vibrator.get()->cancel();
}

void Vibration::TriggerSelectionChange() { Vibrate(10, 30, false); }
void Vibration::TriggerImpactLight() { Vibrate(20, 50, false); }
void Vibration::TriggerImpactMedium() { Vibrate(30, 75, false); }
void Vibration::TriggerImpactHeavy() { Vibrate(40, 100, false); }
void Vibration::TriggerNotificationSuccess() { success.play(); }
void Vibration::TriggerNotificationWarning() { warning.play(); }
void Vibration::TriggerNotificationError() { error.play(); }
