// The sounds of the backgammon, chess and marble titles.
#pragma once
#include "presentation/sound/AudioModel.hpp"

class AudioPanel;

class BackgammonAudioModel : public AudioModel {
public:
    engine::Ref<AudioPanel> audioPanel;
    Sound buttonTapped;
    Sounds music;
    Sound stackSelect, stackDeselect, goalOpen, goalClose, moveChecker, noMove;
    Sounds playerCaptured, checkMoved, playerCheckPlaced;
    Sound playerCheckPlacedInBar;
    Sounds cpuCheckPlaced, blockCombo, captureStreak;
    Sound streakBroken, bonusNoCap, bonusOneCap;
    float checkScoredDelay = 0.2f;
    Sounds checkScored, dieRolled, dieRolledCPU;
    Sound dieRolledDouble, timesUp, gameDoneTimeout, gameDoneNoMoves, gameDoneComplete, gameDoneManual;
    float secondsBetweenDings = 0.2f;

    // Let the player hear the level that a slider is being drawn to.
    void PlayAudioSliderDing();
    void PlayMusicSliderDing();

private:
    double lastPlayedDing = 0; // in real time

    void ding(float level);
};
