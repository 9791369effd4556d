// The sounds of a home screen.
#pragma once
#include "presentation/sound/AudioModel.hpp"

class HomeAudioModel : public AudioModel {
public:
    Sound bubbleReveal, dorvoSpin, dorvoSpinDone, buttonShow, buttonTap, music, timeOfDay, timeOfDayNight;
    bool isMusicFadingIn = true;
};
