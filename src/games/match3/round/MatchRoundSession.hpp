// What both match-3 titles keep of a round beside its score: moves, goals, and what a match asks for.
#pragma once
#include "frame/session/GameSession.hpp"
#include "games/match3/goals/MatchGoalModel.hpp"

class MatchRoundSession : public GameSession {
public:
    using PowerupType = MatchShapeModel::PowerupType;
    using ScoreType = MatchGoalModel::ScoreType;
    using GameSession::GameSession;

    int stage = 0;       // moves made
    int stageMax = 50;   // the goal's limit
    int movesRemain = 0; // that earned a bonus
    int goalCount = 3;
    bool goalScored1 = false, goalScored2 = false, goalScored3 = false; // one after the other
    bool isMultiEntry = false, isEasyMode = false;

    void setDefaultParams();
    void addParams(float paramRoundTime, int paramMultiEntry, int paramEasyMode);
    void setGoal(const MatchGoalModel& model);
    void resetScore() override;
    int goalsScored() const { return goalScored1 + goalScored2 + goalScored3; }

protected:
    void countSubgoal(); // sets the next one's flag
};
