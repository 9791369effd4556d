// The sounds of the sliding number titles.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class HalvekAudioModel : public RoundAudioModel {
public:
    Sounds music;                             // one by chance
    Sounds tileSpawnedSide, tileSpawnedBoard; // after a move, and at the start; by value
    Sounds tileMerged;                        // by the number of joins in a move
    Sound boardSlideStart, boardSlideDrop, boardSlideEnd, cantPlace;
};
