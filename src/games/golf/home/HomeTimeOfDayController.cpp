#include "games/golf/home/HomeTimeOfDayController.hpp"
#include "games/golf/landscape/GradientSky.hpp"

HomeTimeOfDayController::TimeOfDayMode HomeTimeOfDayController::modeAt(float time) const
{
    using enum TimeOfDayMode;
    if (time <= timeDayActive || time > timeDayReady) return DayReady;
    return time <= timeNightReady ? DayActive : time <= timeNightActive ? NightReady : NightActive;
}

void HomeTimeOfDayController::update()
{
    using enum TimeOfDayMode;
    lastTimeOfDay = skyModel->timeOfDay;
    timeMode = modeAt(lastTimeOfDay);
    follow(audioModel->timeOfDay, timeMode == DayActive);
    follow(audioModel->timeOfDayNight, timeMode == NightActive);
}

// In each frame: who switches the effects on hears the hour at once.
void HomeTimeOfDayController::follow(const Sound& loop, bool isItsTime)
{
    isItsTime ? audioModel->PlayLoop(loop, true) : audioModel->StopLoop(loop, true);
}
