#include "games/match3/matchgame/MatchGameSession.hpp"

namespace {

constexpr float roundLength = 180;
constexpr float pointsObjectiveDone = 1000, pointsExtraMoves = 100;
constexpr float pointsPowerup[] = {0, 50, 50, 250, 500, 75, 750, 150, 1500, 1250, 2000}; // by PowerupType

} // namespace

void MatchGameSession::setDefaultParams()
{
    roundTime = roundTimeDefault = roundLength;
    isMultiEntry = isEasyMode = false;
}

void MatchGameSession::addParams(float paramRoundTime, int paramMultiEntry, int paramEasyMode)
{
    roundTime = paramRoundTime > 0 ? paramRoundTime : roundTimeDefault;
    isMultiEntry = paramMultiEntry > 0;
    isEasyMode = paramEasyMode > 0;
}

void MatchGameSession::setGoal(const MatchGoalModel& model)
{
    goalCount = int(model.subgoals.size());
    stageMax = model.getMoveLimit();
}

void MatchGameSession::resetScore()
{
    GameSession::resetScore();
    scoreFromClear = scoreFromPups = scoreFromComboPups = scoreFromGoal = scoreFromBonusMove = 0;
    stage = movesRemain = goalsScored = 0;
    isComboTime = false;
}

float MatchGameSession::add(float points, float& part)
{
    score += points;
    part += points;
    return points;
}

// All subgoals together are worth the same, however many there are.
float MatchGameSession::scoreSubgoalComplete(int activeSubgoals)
{
    goalsScored++;
    return add(activeSubgoals == 1 ? 3000.f : activeSubgoals == 2 ? 1500.f : 1000.f, scoreFromGoal);
}

float MatchGameSession::scoreObjectiveComplete() { return add(pointsObjectiveDone, scoreFromGoal); }

float MatchGameSession::scoreMoveBonus(int len)
{
    movesRemain = len;
    return add(pointsExtraMoves * float(len), scoreFromBonusMove);
}

float MatchGameSession::scoreFill(int len)
{
    const float each = len < 5 ? 10 : len < 7 ? 15 : len < 9 ? 20 : 25;
    return add(each * float(len), scoreFromClear);
}
float MatchGameSession::scoreRun(int len) { return add(len == 3 ? 10.f : len == 4 ? 20.f : 50.f, scoreFromClear); }
float MatchGameSession::scoreCross(int len)
{
    const float each = len >= 5 ? 60 : len == 4 ? 40 : 30;
    return add(each * float(len), scoreFromClear);
}

float MatchGameSession::scorePowerup(PowerupType powerupType)
{
    isComboTime = isComboTime || isJoined(powerupType);
    return add(pointsPowerup[std::size_t(powerupType)], isComboTime ? scoreFromComboPups : scoreFromPups);
}

bool MatchGameSession::isJoined(PowerupType powerupType)
{
    using enum PowerupType;
    return powerupType != RocketX && powerupType != RocketY && powerupType != Bomb && powerupType != Spinner;
}

void MatchGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("moves", stage);
    values("movesRemain", movesRemain);
    values("scoreFromGoal", scoreFromGoal);
    values("scoreFromBonusMove", scoreFromBonusMove);
    values("parts", scoreFromClear + scoreFromPups + scoreFromComboPups + scoreFromGoal + scoreFromBonusMove);
}
