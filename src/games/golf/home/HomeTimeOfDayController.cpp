/*
 * Compares the mode for the sky's time with that of the last frame and touches the sound loops
 * only when it has changed.
 */
#include "games/golf/home/HomeTimeOfDayController.hpp"
#include "games/golf/landscape/GradientSky.hpp"

HomeTimeOfDayController::TimeOfDayMode HomeTimeOfDayController::modeAt(float time) const
{
    using enum TimeOfDayMode;
    // This mode lies at both ends of the day: with limits 100, 500, 600 and 900, times 50 and 950
    // are DayReady, while 700 is NightActive.
    if (time <= timeDayActive || time > timeDayReady) return DayReady;
    return time <= timeNightReady ? DayActive : time <= timeNightActive ? NightReady : NightActive;
}

void HomeTimeOfDayController::update()
{
    using enum TimeOfDayMode;
    lastTimeOfDay = skyModel->timeOfDay;
    const TimeOfDayMode last = std::exchange(timeMode, modeAt(lastTimeOfDay));
    if (timeMode == last) return;
    if (last == DayActive) audioModel->StopLoop(audioModel->timeOfDay, true);
    if (last == NightActive) audioModel->StopLoop(audioModel->timeOfDayNight, true);
    if (timeMode == DayActive) audioModel->PlayLoop(audioModel->timeOfDay, true);
    if (timeMode == NightActive) audioModel->PlayLoop(audioModel->timeOfDayNight, true);
}
