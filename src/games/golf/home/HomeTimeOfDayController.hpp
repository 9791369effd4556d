// Birds by day and crickets by night on the home screen, as its sky has it.
#pragma once
#include "frame/home/HomeAudioModel.hpp"

class GradientSky;

class HomeTimeOfDayController : public engine::Component {
public:
    enum class TimeOfDayMode { DayReady, DayActive, NightReady, NightActive }; // ready: silent, before the next begins

    engine::Ref<HomeAudioModel> audioModel;
    engine::Ref<GradientSky> skyModel;
    // Seconds of the sky's day, in the order in which they pass: birds begin and end, crickets begin and end.
    float timeDayActive = 0, timeNightReady = 0, timeNightActive = 0, timeDayReady = 0;
    TimeOfDayMode timeMode = TimeOfDayMode::DayReady;
    float lastTimeOfDay = 0;

protected:
    void update() override;

private:
    TimeOfDayMode modeAt(float time) const;
};
