// The backgammon title's sounds, and what only marbles do.
#pragma once
#include "presentation/sound/BackgammonAudioModel.hpp"

class MarbleAudioModel : public BackgammonAudioModel {
public:
    Sound swapMarbles, fellIntoHole;
    Sounds pathStars; // one higher each time
};
