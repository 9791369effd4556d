/*
 * Gives access to the clocks that World holds and keeps no state of its own. Date and time come
 * from the system unless a fixed value has been set.
 */
#include "engine/scene/Time.hpp"
#include "engine/scene/WorldState.hpp"
#include <ctime>

namespace engine {

float Time::delta() { return World::get().delta; }
float Time::unscaledDelta() { return World::get().unscaled; }
float Time::scene() { return float(World::get().sceneTime); }
double Time::real() { return World::get().realTime; }
int Time::frame() { return std::max(0, World::get().frame); }
float Time::scale() { return World::get().nextScale; }
// Negative scales become 0. scale() reads the new value back at once, but delta follows it from
// the next frame played.
void Time::setScale(float scale) { World::get().nextScale = std::max(0.f, scale); }
int Time::targetFrameRate() { return World::get().frameRate; }
void Time::setTargetFrameRate(int rate) { World::get().frameRate = rate; }
long long Time::utcSeconds() { return World::get().utc.value_or(std::time(nullptr)); }
void Time::setUtcSeconds(long long seconds) { World::get().utc = seconds; }
void Time::setLocalDate(Date date) { World::get().date = date; }
Time::Date Time::localDate()
{
    if (World::get().date) return *World::get().date;
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // tm_yday counts from 0: 1 February has 31 there and gives day 32.
    return {local.tm_year + 1900, local.tm_yday + 1};
}

} // namespace engine
