// The sounds of the pipe title.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class PipeAudioModel : public RoundAudioModel {
public:
    Sound buttonTappedFFWDGo, buttonTappedFFWDStop;
    Sounds music;
    Sound flowBegins, flowPathClosed;
    Sound cantPlace; // out of moves, and a spill
    Sounds shapeAppear;
    Sound shapeFillGoal;
    Sounds shapeFill; // by the length of the way so far
    Sound enterBonusShape;
    Sounds shapeBonus, shapeSpill, shapeExplode;
    Sound shapeDropped, shapePlaced, shapePlacedStart, shapePlacedEnd, shapePickup;
    Sound shapeFillLoop;               // while the path is paid
    Sounds scoreStreaks, scoreBonuses; // for titles that cheer while they count
    Sound goalBonus, goalBonusFlipToCounter, goalBonusCashIn, goalBonusPerfectFit;
    float goalBonusCounterDelay = 1;
    Sound roundIntroShow, roundIntroHide;
    Sounds roundIntroLine;
    Sound timesUp;
    Sounds timeStartingIn;
};

PipeAudioModel& addPipeSounds(engine::SceneObject& parent); // with their clips
