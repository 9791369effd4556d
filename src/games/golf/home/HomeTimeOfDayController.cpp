#include "games/golf/home/HomeTimeOfDayController.hpp"
#include "games/golf/landscape/GradientSky.hpp"

void HomeTimeOfDayController::update()
{
    using enum TimeOfDayMode;
    const float time = lastTimeOfDay = skyModel->timeOfDay;
    switch (timeMode) {
    case DayReady:
        if (time <= timeDayActive) return;
        audioModel->PlayLoop(audioModel->timeOfDay, true);
        timeMode = DayActive;
        return;
    case DayActive:
        if (time <= timeNightReady) return;
        audioModel->StopLoop(audioModel->timeOfDay, true);
        timeMode = NightReady;
        return;
    case NightReady:
        if (time <= timeNightActive) return;
        audioModel->PlayLoop(audioModel->timeOfDayNight, true);
        timeMode = NightActive;
        return;
    case NightActive:
        if (time <= timeDayReady && time >= timeDayActive) return; // or the next day has begun
        audioModel->StopLoop(audioModel->timeOfDayNight, true);
        timeMode = DayReady;
    }
}
