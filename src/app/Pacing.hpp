// Turns the time that passes into frames.
#pragma once
#include <chrono>

namespace app {

struct Steps {
    int count;
    float seconds;  // of each
    double dropped; // time that is not played
};

// The frames that a stretch of real time is played as. Springs and physics bear no long steps, and a program that hung
// must not run a round's clock down.
Steps stepsFor(double seconds);

// Holds a frame rate and measures the frames. Small unevenness of the measured times is evened out, without losing any
// time, so that steady movement looks steady.
class Pacing {
public:
    using Clock = std::chrono::steady_clock;

    // Seconds that the next frame has to cover.
    double measure(Clock::time_point now, int framesPerSecond);
    // When the next frame should begin. `refresh`: pictures a second that the display shows if showing waits for it,
    // else 0. Some drivers only claim that it waits: frames that come far too early tell.
    Clock::time_point nextFrame(int framesPerSecond, int refresh) const;
    void restart() { isRunning = false; } // after a pause

private:
    Clock::time_point last, due;
    double owed = 0; // measured but not played yet; may be below 0
    bool isRunning = false;
    int hasty = 0; // frames in a row that came far too early
};

} // namespace app
