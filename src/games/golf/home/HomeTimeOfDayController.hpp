// Birds by day and crickets by night on the home screen, as its sky has it.
#pragma once
#include "frame/home/HomeAudioModel.hpp"

class GradientSky;

class HomeTimeOfDayController : public engine::Component {
public:
    enum class TimeOfDayMode { DayReady, DayActive, NightReady, NightActive }; // ready: silent, before the next begins

    engine::Ref<HomeAudioModel> audioModel;
    engine::Ref<GradientSky> skyModel;
    TimeOfDayMode timeMode = TimeOfDayMode::DayReady;

protected:
    void update() override;
};
