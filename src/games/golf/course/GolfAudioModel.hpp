// The sounds of a golf round; an empty slot is silent.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class GolfAudioModel : public RoundAudioModel {
public:
    Sounds scoreStreaks, scoreBonuses; // from the second ace in a row on; by strokes
    Sounds ballBouncedSM, ballBouncedMD, ballBouncedLG;
    Sounds ballShot; // by force
    Sounds music;
    Sound clubPull, clubAdjust, clubRelease, clubAimTightened, clubAimLoosened;
    Sound tooCloseGroan, ballReadyFirst, ballReady, outOfBounds, ballInHoleOne, ballInHole;
    Sound ballInFlight, ballRolling, ballInFlightStreak, ballRollingStreak; // loops; the latter after an ace
    Sound levelTransitionStreak, levelTransition, lowerFlag, raiseTee;
};
