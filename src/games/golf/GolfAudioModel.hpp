// The sounds of a golf round; an empty slot is silent.
#pragma once
#include "presentation/sound/AudioModel.hpp"

class GolfAudioModel : public AudioModel {
public:
    Sound buttonTapped;
    Sounds scoreStreaks, scoreBonuses; // from the second ace in a row on; by strokes
    Sounds ballBouncedSM, ballBouncedMD, ballBouncedLG;
    Sounds ballShot; // by force
    Sounds music;
    Sound clubPull, clubAdjust, clubRelease, clubAimTightened, clubAimLoosened;
    Sound tooCloseGroan, ballReadyFirst, ballReady, outOfBounds, ballInHoleOne, ballInHole;
    Sound ballInFlight, ballRolling, ballInFlightStreak, ballRollingStreak; // loops; the latter after an ace
    Sound levelTransitionStreak, levelTransition, lowerFlag, raiseTee;
    Sound gameDoneTimeout, gameDoneNoMoves, gameDoneComplete, gameDoneManual;
};
