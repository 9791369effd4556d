#include "games/golf/home/HomeTimeOfDayController.hpp"
#include "games/golf/landscape/GradientSky.hpp"

using enum HomeTimeOfDayController::TimeOfDayMode;

// By the seconds of the sky's day.
static HomeTimeOfDayController::TimeOfDayMode modeAt(float time)
{
    if (time <= 2 || time > 240) return DayReady;
    return time <= 120 ? DayActive : time <= 150 ? NightReady : NightActive;
}

void HomeTimeOfDayController::update()
{
    const TimeOfDayMode last = std::exchange(timeMode, modeAt(skyModel->timeOfDay));
    if (timeMode == last) return;
    if (last == DayActive) audioModel->StopLoop(audioModel->timeOfDay, true);
    if (last == NightActive) audioModel->StopLoop(audioModel->timeOfDayNight, true);
    if (timeMode == DayActive) audioModel->PlayLoop(audioModel->timeOfDay, true);
    if (timeMode == NightActive) audioModel->PlayLoop(audioModel->timeOfDayNight, true);
}
