// The sounds of round banners and of titles to come, by name: for word games, trivia and the choice of topics. A scene
// fills in what it has; an empty slot is silent.
#pragma once
#include "presentation/sound/RoundAudioModel.hpp"

// Adds nothing but slots to AudioModel, as do the other sets here, so playing remains the base's
// work.
class RoundIntroAudioModel : public AudioModel {
public:
    Sound transitionFromGame, transitionToGame, scoreEntry, scoreCounting, roundSpin, roundNumber, topicShow,
        topicTitle, topicSubtitle, bonusTitle, bonusSubtitle;
};

// Has a single slot for music, next to those for help and for moving topics.
class PickBanAudioModel : public AudioModel {
public:
    Sound helpShow, helpHide, helpPageChanged, music, topicShowDelay, topicShow, topicPickup, topicDrop, topicPlace,
        playBtn;
};

// Default, quick, bonus and ban each have their own slot for the move to the summary, but only
// default and ban have one for showing the name.
class TopicSummaryAudioModel : public AudioModel {
public:
    Sound topicDefaultMoveToSummary, topicQuickMoveToSummary, topicBonusMoveToSummary, topicDefaultShowName,
        topicBanMoveToSummary, topicBanShowName, topicAnimateOut;
};

// Music has three slots, so whoever plays it must choose between default, quick and bonus.
class TriviaAudioModel : public AudioModel {
public:
    // Options have one numbered slot each, up to five; a sixth would need a new field.
    Sound topicReveal, questionReveal, optionReveal1, optionReveal2, optionReveal3, optionReveal4, optionReveal5,
        pickRight, pickWrong, pickReveal, musicDefault, musicQuick, musicBonus, comboPanel, comboTime, comboMultiplier,
        comboScore, strikePanel, strikeAppear;
};

// Builds on RoundAudioModel, so it can stand wherever one is expected, which the sets above can't.
class WordDorvoAudioModel : public RoundAudioModel {
public:
    Sound music, pregameTips, pregameTimeStart, pregameTime5s, dropTileInvalid, startTilePlaced, errorInvalidWord,
        errorInvalidLayout, roundStarting, submitWords, wordScore, wordFail, tileSpawnRack, tileSpawnRackBonus,
        tilePickup, tileDropRack, tileDropBoard, tileDropSwapper, tileSlideOnRack, tileDropSwapBoard,
        tileDropSwapRackToBoard, tileRecall, blankTileOpen, blankTileKeyboardTap, blankTileDone, blankTileCancel,
        tileShuffle, tileSwapOpen, tileSwapDone, tileSwapCancel, scoreBonuses;
};

// The slots from music to wordFail repeat those of WordDorvoAudioModel, but the two types are
// siblings. A slot added to one doesn't appear in the other.
class LexmoorAudioModel : public RoundAudioModel {
public:
    Sound music, pregameTips, pregameTimeStart, pregameTime5s, dropTileInvalid, startTilePlaced, errorInvalidWord,
        errorInvalidLayout, roundStarting, submitWords, wordScore, wordFail, tileDropBoard, tileHighlight,
        tileSpawnBonus, tileSpawnDL, tileSpawnDW, tileSpawnTL, tileSpawnTW, tileSpawn, scoreBonuses;
};
