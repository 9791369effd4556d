/*
 * Sets what a round asks for and wipes its progress; setDefaultParams() comes first, because
 * addParams() falls back on roundTimeDefault.
 */
#include "games/match3/round/MatchRoundSession.hpp"

void MatchRoundSession::setDefaultParams()
{
    roundTime = roundTimeDefault = 180;
    isMultiEntry = isEasyMode = false;
}

void MatchRoundSession::addParams(float paramRoundTime, int paramMultiEntry, int paramEasyMode)
{
    roundTime = paramRoundTime > 0 ? paramRoundTime : roundTimeDefault;
    isMultiEntry = paramMultiEntry > 0;
    isEasyMode = paramEasyMode > 0;
}

void MatchRoundSession::setGoal(const MatchGoalModel& model)
{
    goalCount = int(model.subgoals.size());
    stageMax = model.getMoveLimit();
}

void MatchRoundSession::resetScore()
{
    GameSession::resetScore();
    stage = movesRemain = 0;
    goalScored1 = goalScored2 = goalScored3 = false;
}

// The conditional picks the first flag still false and sets it; a fourth call sets goalScored3
// again, so goalsScored() stays at 3.
void MatchRoundSession::countSubgoal()
{
    (!goalScored1 ? goalScored1 : !goalScored2 ? goalScored2 : goalScored3) = true;
}
