#include "app/Pacing.hpp"
#include <algorithm>
#include <cmath>

namespace app {

Steps stepsFor(double seconds)
{
    constexpr double longestStep = 0.1, longestStretch = 1 / 3.;
    const double played = std::min(seconds, longestStretch);
    const int count = std::max(1, int(std::ceil(played / longestStep - 1e-6)));
    return {count, float(played / count), seconds - played};
}

constexpr int proof = 20; // hasty frames that settle it

double Pacing::measure(Clock::time_point now, int framesPerSecond)
{
    const double usual = 1. / std::max(1, framesPerSecond);
    if (!isRunning) {
        isRunning = true;
        last = due = now;
        owed = 0;
        return usual;
    }
    const double sinceLast = std::chrono::duration<double>(now - last).count();
    if (hasty < proof) hasty = sinceLast < usual / 2 ? hasty + 1 : 0;
    const double measured = sinceLast + owed;
    last = now;
    // The next due time follows from the last one, so that oversleeping doesn't add up. A display that is a little
    // faster must not leave it ahead.
    const auto frame = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(usual));
    due += frame;
    if (due < now - frame || due > now + frame) due = now;

    const double even = std::max(1., std::round(measured / usual)) * usual;
    const bool isNear = std::abs(measured - even) < usual * 0.4;
    const double played = isNear ? even + (measured - even) * 0.1 : std::max(0.0005, measured);
    owed = measured - played;
    return played;
}

Pacing::Clock::time_point Pacing::nextFrame(int framesPerSecond, int refresh) const
{
    const double usual = 1. / std::max(1, framesPerSecond);
    double wait = usual;
    if (refresh > 0 && hasty < proof) {
        const double pictures = usual * refresh; // of the display, for each frame
        if (pictures < 1.1) return last;         // the display holds the rate by itself
        wait -= 0.5 / refresh;                   // in time for the picture that is due
    }
    return due + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(wait));
}

} // namespace app
