/*
 * Drives the round's clock and input without any board. The fixture loads a scene with one
 * controller, whose timeouts are counted and may be forbidden; begin() starts a round with a given
 * buffer and time, and away() plays an absence from the app. The tests check how time is shared
 * between buffer and clock, when a round may end, and what is restored when the player returns.
 */
#include "frame/round/TimedGameController.hpp"
#include "tests/frame/FrameTesting.hpp"

namespace {

class Round : public TimedGameController {
public:
    bool mayEnd = true;
    int timeouts = 0;
    bool canTimeout() const override { return mayEnd; }
    void timeout() override { timeouts++; }
    using TimedGameController::timeFlowing;
};

class TimedGameControllerTest : public FrameTest {
protected:
    TimedGameControllerTest()
    {
        load([](engine::Scene& scene) { scene.add("Round").add<Round>(); });
        round = engine::findComponent<Round>();
    }
    void begin(float buffer, float time)
    {
        // The buffer and the time are set before the reset, which takes them over into the running
        // round; clock and input are started last.
        round->timeBufferMax = buffer;
        round->setRoundTime(time);
        round->timerReset();
        round->timerStart();
        round->inputStart();
    }
    static void away(float seconds)
    {
        engine::setAppPaused(true);
        // The repeat must not make the round note its own pause as the state to come back to.
        engine::setAppPaused(true); // the system may say so twice
        engine::addRealTime(seconds);
        engine::setAppPaused(false);
    }
    engine::Ref<Round> round;
};

} // namespace

TEST_F(TimedGameControllerTest, TheBufferRunsOutBeforeTheClock)
{
    struct {
        // The buffer pays first: 0.75 seconds against a buffer of 0.5 leave 0.25 for the clock, so
        // 100 becomes 99.75.
        float buffer, frame, left;
    } cases[] = {{2, 0.5f, 100}, {0.5f, 0.75f, 99.75f}, {0.5f, 0.5f, 99.5f}, {0, 0.5f, 99.5f}};
    for (const auto& [buffer, frame, left] : cases) {
        begin(buffer, 100);
        engine::step(frame);
        EXPECT_FLOAT_EQ(round->getTimeNow(), left) << "buffer " << buffer << ", frame " << frame;
    }
}

TEST_F(TimedGameControllerTest, TheRoundEndsOnceAndOnlyWhenItMay)
{
    begin(0, 1);
    round->mayEnd = false;
    wait(3);
    // The clock has been at 0 for about two seconds. It stays there, and the player may go on
    // until the round is allowed to end.
    EXPECT_EQ(round->timeouts, 0);
    EXPECT_EQ(round->getTimeNow(), 0);
    EXPECT_TRUE(round->isInputActive());
    round->mayEnd = true;
    wait(1);
    // Many frames have passed with the clock at 0, but the timeout came once.
    EXPECT_EQ(round->timeouts, 1);
    EXPECT_FALSE(round->isInputActive());
    EXPECT_TRUE(round->allowInputResume());
}

TEST_F(TimedGameControllerTest, TimeAwayIsFreeOnlyWhileTheClockMayBePaused)
{
    struct {
        bool mayPause;
        // With pausing allowed, 500 seconds cost nothing. Without it, 10 seconds leave 90, 500
        // stop at 0 rather than below, and 1 second comes out of the buffer of 1.5 before it
        // touches the clock.
        float buffer, away, bufferLeft, left;
    } cases[] = {{true, 0, 500, 0, 100}, {false, 0, 10, 0, 90}, {false, 0, 500, 0, 0}, {false, 1.5f, 1, 0.5f, 100}};
    for (const auto& [mayPause, buffer, seconds, bufferLeft, left] : cases) {
        begin(buffer, 100);
        round->allowTimePause = mayPause;
        away(seconds);
        EXPECT_FLOAT_EQ(round->getTimeNow(), left) << seconds << " s away";
        EXPECT_FLOAT_EQ(round->timeBuffer, bufferLeft) << seconds << " s away";
        EXPECT_TRUE(round->timeFlowing);
        EXPECT_TRUE(round->isInputActive());
    }
}

TEST_F(TimedGameControllerTest, WhatWasStoppedBeforeLeavingStaysStopped)
{
    begin(0, 100);
    round->timerPause();
    round->inputPause(true);
    away(5);
    // Coming back restores what was running before, so a clock and an input that were stopped
    // already must not start.
    EXPECT_FALSE(round->timeFlowing);
    EXPECT_FALSE(round->isInputActive());
}

TEST_F(TimedGameControllerTest, ANewRoundHearsOfItsFirstPauseWhateverTheLastSceneHadNoted)
{
    // The flag is static and outlives a scene. Left at false, it could make the new round take its
    // first pause for one it already knows.
    GameSession::appInForeground = false;
    load([](engine::Scene& scene) { scene.add("Round").add<Round>(); });
    round = engine::findComponent<Round>();
    begin(0, 100);
    engine::setAppPaused(true);
    EXPECT_FALSE(round->timeFlowing);
}

TEST_F(TimedGameControllerTest, InputCanBeBlockedForAMoment)
{
    begin(0, 100);
    round->inputDelay(0.5f);
    EXPECT_FALSE(round->isInputActive());
    // A little longer than the block, so that the last frame surely lies past its end.
    wait(0.6f);
    EXPECT_TRUE(round->isInputActive());
}
