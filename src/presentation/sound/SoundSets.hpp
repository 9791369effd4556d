// The sounds that shared views and whole titles play, by name. A scene fills in what it has; an empty slot is silent.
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

class RoundIntroAudioModel : public AudioModel {
public:
    Sound transitionFromGame, transitionToGame, scoreEntry, scoreCounting, roundSpin, roundNumber, topicShow,
        topicTitle, topicSubtitle, bonusTitle, bonusSubtitle;
};

class HalvekAudioModel : public RoundAudioModel {
public:
    Sounds music, tileSpawnedSide, tileSpawnedBoard, tileMerged;
    Sound boardSlideStart, boardSlideDrop, boardSlideEnd, cantPlace;
};

class PickBanAudioModel : public AudioModel {
public:
    Sound helpShow, helpHide, helpPageChanged, music, topicShowDelay, topicShow, topicPickup, topicDrop, topicPlace,
        playBtn;
};

class TopicSummaryAudioModel : public AudioModel {
public:
    Sound topicDefaultMoveToSummary, topicQuickMoveToSummary, topicBonusMoveToSummary, topicDefaultShowName,
        topicBanMoveToSummary, topicBanShowName, topicAnimateOut;
};

class TriviaAudioModel : public AudioModel {
public:
    Sound topicReveal, questionReveal, optionReveal1, optionReveal2, optionReveal3, optionReveal4, optionReveal5,
        pickRight, pickWrong, pickReveal, musicDefault, musicQuick, musicBonus, comboPanel, comboTime, comboMultiplier,
        comboScore, strikePanel, strikeAppear;
};

class WordDorvoAudioModel : public RoundAudioModel {
public:
    Sound music, pregameTips, pregameTimeStart, pregameTime5s, dropTileInvalid, startTilePlaced, errorInvalidWord,
        errorInvalidLayout, roundStarting, submitWords, wordScore, wordFail, tileSpawnRack, tileSpawnRackBonus,
        tilePickup, tileDropRack, tileDropBoard, tileDropSwapper, tileSlideOnRack, tileDropSwapBoard,
        tileDropSwapRackToBoard, tileRecall, blankTileOpen, blankTileKeyboardTap, blankTileDone, blankTileCancel,
        tileShuffle, tileSwapOpen, tileSwapDone, tileSwapCancel, scoreBonuses;
};

class LexmoorAudioModel : public RoundAudioModel {
public:
    Sound music, pregameTips, pregameTimeStart, pregameTime5s, dropTileInvalid, startTilePlaced, errorInvalidWord,
        errorInvalidLayout, roundStarting, submitWords, wordScore, wordFail, tileDropBoard, tileHighlight,
        tileSpawnBonus, tileSpawnDL, tileSpawnDW, tileSpawnTL, tileSpawnTW, tileSpawn, scoreBonuses;
};
