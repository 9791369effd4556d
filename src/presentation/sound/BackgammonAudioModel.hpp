// The sounds of the backgammon, chess and marble titles.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

// Adds the sounds of board and dice play to those of every round: single slots and lists, in the
// two forms that the inherited play methods accept.
class BackgammonAudioModel : public RoundAudioModel {
public:
    Sounds music;
    Sound stackSelect, stackDeselect, goalOpen, goalClose, moveChecker, noMove;
    Sounds playerCaptured, checkMoved, playerCheckPlaced;
    Sound playerCheckPlacedInBar;
    Sounds cpuCheckPlaced, blockCombo, captureStreak;
    Sound streakBroken, bonusNoCap, bonusOneCap;
    float checkScoredDelay = 0.2f;
    Sounds checkScored, dieRolled, dieRolledCPU;
    Sound dieRolledDouble, timesUp;
};
