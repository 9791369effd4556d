// Vibrations of the device. Nothing happens where there is no vibrator, or while the player has haptics switched off.
#pragma once
#include "engine/base/Static.hpp"
#include <cstdint>
#include <span>

// The Android service, as far as it is needed here.
class Vibrator {
public:
    using Timings = std::span<const std::int64_t>; // milliseconds
    virtual ~Vibrator() = default;
    virtual int apiLevel() const = 0;
    virtual bool hasVibrator() const = 0;
    virtual bool hasAmplitudeControl() const = 0;
    virtual int defaultAmplitude() const = 0;
    virtual void vibrate(std::int64_t milliseconds) = 0;
    virtual void vibrate(Timings pattern, int repeat) = 0;
    virtual void cancel() = 0;
    // From API level 26 on.
    virtual void vibrateOneShot(std::int64_t milliseconds, int amplitude) = 0;
    virtual void vibrateWaveform(Timings pattern, int repeat) = 0;
    virtual void vibrateWaveform(Timings pattern, std::span<const int> amplitudes, int repeat) = 0;
};

struct Vibration {
    static inline engine::Static<bool> allowHaptics{true};

    // Set by the platform before the first `Initialize`; it stays with the caller.
    static inline engine::Static<Vibrator*> vibrator;

    static void Initialize(); // asks the device, once
    // An amplitude of 0 is the device's own; 1 to 255 otherwise.
    static void Vibrate(std::int64_t milliseconds, int amplitude, bool cancel);
    // One amplitude for each stretch of the pattern, or none at all. `repeat`: from which stretch on; -1 for never.
    static void Vibrate(Vibrator::Timings pattern, std::span<const int> amplitudes, int repeat, bool cancel);
    static void Cancel();

    static void TriggerSelectionChange();
    static void TriggerImpactLight();
    static void TriggerImpactMedium();
    static void TriggerImpactHeavy();
    static void TriggerNotificationSuccess();
    static void TriggerNotificationWarning();
    static void TriggerNotificationError();
};
