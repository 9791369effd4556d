// Score, point values and streak of a Tumbro round.
#pragma once
#include "core/helpers/Tools.hpp"
#include "frame/session/GameSession.hpp"

class TumbroGameSession : public GameSession {
public:
    TumbroGameSession() : GameSession("TumbroGameSession") {}

    // What a match pays if its rules don't say, and what this one pays: for each cell, for a line, more of it for each
    // line beside it, and for clearing with piece after piece.
    float scorePtsPlaceDefault = 10, scorePtsPlace = scorePtsPlaceDefault;
    float scorePtsClearDefault = 100, scorePtsClear = scorePtsClearDefault;
    float scorePtsClearComboDefault = 50, scorePtsClearCombo = scorePtsClearComboDefault;
    float scorePtsClearStreakDefault = 100, scorePtsClearStreak = scorePtsClearStreakDefault;
    // The rules name them, but no round pays them.
    float scorePtsGameDoneDefault = 200, scorePtsGameDone = scorePtsGameDoneDefault;
    float scorePtsStageClearDefault = 30, scorePtsStageClear = scorePtsStageClearDefault;

    int timeoutMaxDefault = -1, timeoutMax = timeoutMaxDefault; // pauses a round; below 0 as many as the player likes
    int streak = 0;                                             // pieces in a row that have cleared something
    int stage = 0;
    float scoreFromStages = 0;

    void setDefaultParams();
    void addParams(const Texts& rules); // of a match; what is missing or makes no sense takes its default

    // All of these add to the score and return what they added.
    float scorePlace(int cells) { return add(scorePtsPlace * float(cells)); }
    float scoreRowsClear(int lines); // also counts the streak
    float scoreStreak();
    float scoreGameDone() { return add(scorePtsGameDone); }
    float scoreStagesClear();
    int nextStage() { return ++stage; }
    void resetStreak() { streak = 0; }
    void resetScore() override;

    void describe(engine::Description& values) const override;
};
