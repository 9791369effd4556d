// The sounds of the backgammon, chess and marble titles.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

class AudioPanel;

class BackgammonAudioModel : public RoundAudioModel {
public:
    engine::Ref<AudioPanel> audioPanel;
    Sounds music;
    Sound stackSelect, stackDeselect, goalOpen, goalClose, moveChecker, noMove;
    Sounds playerCaptured, checkMoved, playerCheckPlaced;
    Sound playerCheckPlacedInBar;
    Sounds cpuCheckPlaced, blockCombo, captureStreak;
    Sound streakBroken, bonusNoCap, bonusOneCap;
    float checkScoredDelay = 0.2f;
    Sounds checkScored, dieRolled, dieRolledCPU;
    Sound dieRolledDouble, timesUp;
    float secondsBetweenDings = 0.2f;

    // Let the player hear the level that a slider is being drawn to.
    void PlayAudioSliderDing();
    void PlayMusicSliderDing();

private:
    double lastPlayedDing = 0; // in real time

    void ding(float level);
};
