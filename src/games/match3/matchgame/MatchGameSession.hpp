// The score of a Match Game round, told by where it comes from: the parts always add up to it.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/match3/goals/MatchGoalTipView.hpp"

class MatchGameSession : public GameSession {
public:
    using PowerupType = MatchShapeModel::PowerupType;
    using ScoreType = MatchGoalModel::ScoreType;

    MatchGameSession() : GameSession("MatchGameSession") {}

    // Where the points come from.
    float scoreFromClear = 0, scoreFromPups = 0;
    float scoreFromComboPups = 0; // joined specials, and all that go off after them in the same turn
    float scoreFromGoal = 0, scoreFromBonusMove = 0, scoreFromBonusBoost = 0;

    int stage = 0;       // moves made
    int stageMax = 50;   // the goal's limit
    int movesRemain = 0; // that earned the bonus
    int goalCount = 3;
    bool goalScored1 = false, goalScored2 = false, goalScored3 = false; // one after the other
    int boostRemainRow = 1, boostRemainCol = 1, boostRemainCell = 1;
    bool boostScored1 = false, boostScored2 = false, boostScored3 = false; // a column, a cell, a row
    bool isMultiEntry = false, isEasyMode = false;

    void setDefaultParams();
    void addParams(float paramRoundTime, int paramMultiEntry, int paramEasyMode);
    void setGoal(const MatchGoalModel& model);
    void resetScore() override;
    int nextStage() { return ++stage; }
    void setComboActive(bool isActive) { isComboTime = isActive; }

    // Each adds its points and returns them.
    float scoreObjective(int len, ScoreType type);
    float scoreSubgoalComplete(int activeSubgoals);
    float scoreObjectiveComplete(); // all of them
    float scoreMoveBonus(int len);
    float scoreFill(int len);
    float scoreRun(int len);
    float scoreCross(int len);
    float scorePowerup(PowerupType powerupType);
    float scoreBooster(MatchBoosterView::Type which);
    void useBooster(MatchBoosterView::Type which);

    void describe(engine::Description& values) const override;

private:
    float add(float points, float& part);
    bool isComboTime = false;
};
