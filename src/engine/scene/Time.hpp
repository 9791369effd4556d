// The clocks of the program.
#pragma once

namespace engine {

struct Time {
    static float delta();         // this frame's step, scaled
    static float unscaledDelta(); // the same without the scale
    static float scene();         // scaled seconds since the scene was loaded
    static double real();         // unscaled seconds since the program started, time away included
    static int frame();           // 0 in the first frame
    static float scale();         // acts on delta, waits and physics; 0 stands still
    static void setScale(float scale);

    static int targetFrameRate(); // what the window loop holds
    static void setTargetFrameRate(int framesPerSecond);

    struct Date {
        int year, dayOfYear; // the day counts from 1
    };
    static Date localDate();
    static long long utcSeconds(); // since 1970
    // For tests: a fixed date and a fixed moment; both are forgotten by resetWorld().
    static void setLocalDate(Date date);
    static void setUtcSeconds(long long seconds);
};

} // namespace engine
