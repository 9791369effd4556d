/*
 * Checks which calls reach a phone's vibrator for each kind of haptic feedback. Phone stands in
 * for the device and writes each call down as text. Vibration keeps its state in statics, so
 * start() sets the platform and the vibrator before Initialize, and a test that needs a second
 * start resets the world first.
 */
#include "presentation/sound/Vibration.hpp"
#include "engine/system/Device.hpp"
#include "presentation/sound/AudioModel.hpp"
#include "tests/FreshWorld.hpp"
#include <fmt/ranges.h>

using testing::ElementsAre;

namespace {

struct Phone : Vibrator {
    int level = 30;
    bool hasStrength = true;
    mutable int questions = 0;
    std::vector<std::string> calls;

    // Counts the question, then returns the level, so a test can tell whether the device was asked
    // again.
    int apiLevel() const override { return questions++, level; }
    bool hasVibrator() const override { return true; }
    bool hasAmplitudeControl() const override { return hasStrength; }
    int defaultAmplitude() const override { return -1; }
    void vibrate(std::int64_t time) override { calls.push_back(fmt::format("plain {}", time)); }
    void vibrate(Timings pattern, int repeat) override
    {
        calls.push_back(fmt::format("plain {} {}", fmt::join(pattern, ","), repeat));
    }
    void cancel() override { calls.push_back("cancel"); }
    void vibrateOneShot(std::int64_t time, int strength) override
    {
        calls.push_back(fmt::format("shot {} at {}", time, strength));
    }
    void vibrateWaveform(Timings pattern, int repeat) override
    {
        calls.push_back(fmt::format("wave {} {}", fmt::join(pattern, ","), repeat));
    }
    void vibrateWaveform(Timings pattern, std::span<const int> strengths, int repeat) override
    {
        calls.push_back(fmt::format("wave {} at {} {}", fmt::join(pattern, ","), fmt::join(strengths, ","), repeat));
    }
};

struct VibrationTest : FreshWorld {
    Phone phone;

    // The platform is set globally, so it is put back for the tests that follow.
    ~VibrationTest() override { engine::Device::setPlatform(engine::Device::desktop); }
    void start(int platform = engine::Device::android)
    {
        engine::Device::setPlatform(platform);
        Vibration::vibrator = &phone;
        Vibration::Initialize();
    }
};

TEST_F(VibrationTest, EachKindHasItsPattern)
{
    start();
    // Nine kinds give seven calls, so two of them make no vibration. In the waves, strength 1
    // fills the gaps between pulses and -1 means no repeat.
    for (int kind = 0; kind <= 8; kind++) AudioModel::TriggerImpact(AudioModel::Impact(kind));
    EXPECT_THAT(phone.calls, ElementsAre("shot 20 at 50", "shot 30 at 75", "shot 40 at 100",
                                         "wave 25,25,25,25,45 at 40,1,40,1,128 -1", "wave 50,25,50 at 128,1,128 -1",
                                         "wave 20,20,20,20,20,20,125 at 128,1,128,1,128,1,128 -1", "shot 10 at 30"));
}

TEST_F(VibrationTest, OddStrengthsAreFullOnes)
{
    start();
    // Values out of range, 300 and -5, become 255. For 0 the last argument is true, so a cancel
    // comes first, and the strength is raised to 1.
    for (int strength : {300, -5, 255, 254, 0}) Vibration::Vibrate(5, strength, strength == 0);
    EXPECT_THAT(phone.calls, ElementsAre("shot 5 at 255", "shot 5 at 255", "shot 5 at 255", "shot 5 at 254", "cancel",
                                         "shot 5 at 1"));
}

TEST_F(VibrationTest, SimplerDevicesGetSimplerCalls)
{
    phone.hasStrength = false;
    start();
    Vibration::TriggerImpactLight();
    Vibration::TriggerNotificationWarning();
    EXPECT_THAT(phone.calls, ElementsAre("shot 20 at 255", "wave 50,25,50 -1"));

    // Initialize asks the device only once, so the lower level counts only after a reset.
    engine::resetWorld();
    phone.calls.clear();
    phone.level = 25;
    start();
    Vibration::TriggerImpactHeavy();
    Vibration::TriggerNotificationWarning();
    EXPECT_THAT(phone.calls, ElementsAre("plain 40", "plain 50,25,50 -1"));
}

TEST_F(VibrationTest, StaysStillWhereItMay)
{
    // Comes before Initialize and must do nothing.
    Vibration::TriggerImpactHeavy();
    start();
    const int asked = phone.questions;
    Vibration::Initialize();
    EXPECT_EQ(phone.questions, asked) << "the device is asked once";
    Vibration::allowHaptics = false;
    Vibration::TriggerImpactHeavy();
    // Would cancel first if haptics were allowed; even that call is held back.
    Vibration::Vibrate(5, 5, true);
    EXPECT_THAT(phone.calls, ElementsAre());

    engine::resetWorld();
    start(engine::Device::desktop);
    Vibration::TriggerImpactHeavy();
    EXPECT_THAT(phone.calls, ElementsAre());
}

} // namespace
