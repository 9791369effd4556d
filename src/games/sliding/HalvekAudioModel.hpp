// The sounds of the sliding number titles.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class HalvekAudioModel : public RoundAudioModel {
public:
    Sounds music, tileSpawnedSide, tileSpawnedBoard, tileMerged;
    Sound boardSlideStart, boardSlideDrop, boardSlideEnd, cantPlace;
};
