/*
 * Tests how the program refuses a bad command line and how it paces its frames. The first part
 * runs the program with wrong arguments and reads its error stream. The second hands the pacing
 * code computed times instead of a real clock's, so its results don't depend on the machine's
 * speed.
 */
#include "app/App.hpp"
#include "app/Pacing.hpp"
#include <fstream>
#include <gmock/gmock.h>

using namespace app;
using testing::HasSubstr;

namespace {

// Checks the exit code 2 itself, so that callers need to look only at the words it returns.
std::string complaint(std::vector<const char*> arguments)
{
    testing::internal::CaptureStderr();
    EXPECT_EQ(run(arguments), 2);
    return testing::internal::GetCapturedStderr();
}

TEST(App, SaysInOneLineWhyItCannotStart)
{
    const std::string script = testing::TempDir() + "wrong.play";
    std::ofstream(script) << "wait 1\n\nfly away\n";
    // The case with "/dev" has a wrong title too, but the unreadable script is what must be
    // reported.
    const std::vector<std::pair<std::vector<const char*>, const char*>> cases{
        {{"--tilte", "halvek"}, "no option '--tilte'"},
        {{"--title"}, "--title needs a value"},
        {{"--window", "540x"}, "a size like 540x960"},
        {{"--headless", "--offscreen"}, "exclude each other"},
        {{"--headless"}, "--play FILE"},
        {{"--title", "nowhere", "--headless", "--play", "/dev"}, "Can't read /dev"},
        {{"--headless", "--play", script.c_str()}, "wrong.play:3: fly away"},
    };
    for (const auto& [arguments, reason] : cases) {
        const std::string said = complaint(arguments);
        EXPECT_THAT(said, HasSubstr(reason));
    }
    // With a good script, the title is all that is left to refuse.
    std::ofstream(script) << "wait 1\n";
    const std::string said = complaint({"--title", "nowhere", "--headless", "--play", script.c_str()});
    EXPECT_THAT(said, HasSubstr("no title 'nowhere'; there are"));
    EXPECT_EQ(std::count(said.begin(), said.end(), '\n'), 1);
}

TEST(Pacing, PlaysALongFrameInEqualStepsAndDropsTheRest)
{
    const auto expect = [](double seconds, int count, float step, double dropped) {
        const Steps steps = stepsFor(seconds);
        EXPECT_EQ(steps.count, count) << seconds;
        EXPECT_FLOAT_EQ(steps.seconds, step) << seconds;
        EXPECT_NEAR(steps.dropped, dropped, 1e-9) << seconds;
    };
    expect(1 / 60., 1, 1 / 60.f, 0);
    expect(0.1, 1, 0.1f, 0);
    expect(0.15, 2, 0.075f, 0);
    // Four steps of 1/12 s play a third of a second; the other 9.67 s are dropped, not caught up
    // later.
    expect(10, 4, 1 / 12.f, 10 - 1 / 3.);
}

TEST(Pacing, EvensOutJitterWithoutLosingTime)
{
    Pacing pacing;
    const Pacing::Clock::time_point start{};
    const auto at = [&](double seconds) {
        return start + std::chrono::duration_cast<Pacing::Clock::duration>(std::chrono::duration<double>(seconds));
    };
    pacing.measure(start, 60);
    double played = 0, worst = 0;
    for (int i = 1; i <= 6000; i++) { // a display with 59.94 pictures a second, each seen up to 2 ms late
        // The delays go round in fives: 1, 2, 0.5, 1.5 and 0 ms.
        const double frame = pacing.measure(at(i / 59.94 + (i * 7 % 5) * 0.0005), 60);
        played += frame;
        worst = std::max(worst, std::abs(frame - 1 / 60.));
    }
    // 6000 pictures take 100.1 s here. Answering a plain 1/60 each time would give 100 s and fail,
    // so the small corrections have to add up.
    EXPECT_NEAR(played, 6000 / 59.94, 0.01);
    EXPECT_LT(worst, 0.001);

    // A late frame doesn't move those after it.
    pacing.restart();
    pacing.measure(at(200), 30);
    pacing.measure(at(200 + 1 / 30. + 0.004), 30);
    const double next = std::chrono::duration<double>(pacing.nextFrame(30, 0) - at(200)).count();
    // Due 66.7 ms after the first frame, not 70.7, though the second came 4 ms late.
    EXPECT_NEAR(next, 2 / 30., 1e-6);

    // A display of 60 pictures a second holds the rate, if it really waits. Another rate can follow at once.
    for (const double display : {60.4, 1000.}) {
        pacing.restart();
        for (int i = 0; i <= 6000; i++) pacing.measure(at(i / display), 60);
        // At 60.4 pictures a second the next frame is already due at the last measured time, so
        // the display does the waiting. At 1000 it lies ahead, and the program has to wait itself.
        const bool isHeld = display < 100;
        EXPECT_EQ(pacing.nextFrame(60, 60) <= at(6000 / display), isHeld);
        EXPECT_LT(pacing.nextFrame(30, 60), at(6000 / display + 0.06));
    }
}

} // namespace
