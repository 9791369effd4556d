// The sounds that shared views and titles play, by name. A scene fills in what it has; an empty slot is silent.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

// How-to-play pages.
class FTUEAudioModel : public AudioModel {
public:
    Sound pageChanged, helpShown, helpHide, revealIcon, revealName, revealText, revealButton;
};

// The rows of a score summary as they appear.
class SummaryAudioModel : public AudioModel {
public:
    Sound titleRow, baseScoreRow, bonusRow, timeRow, bubbleCleared, bubbleNotCleared, finalScoreRow, separatorRow,
        highScoreRowOld, highScoreRowNew, topWordRow, scoreSubmit;
};

// The clock and the score of the HUD.
class TimerAudioModel : public AudioModel {
public:
    Sound timeWarnMinutes, timeWarnMinute1, timeWarn30s, timeWarn10s, timeWarnLowSecs, scoreCountingLoop;
    Sounds scoreBonusToScore;
};
