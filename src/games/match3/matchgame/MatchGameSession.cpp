#include "games/match3/matchgame/MatchGameSession.hpp"
#include <algorithm>
#include <array>

namespace {

constexpr float roundLength = 180;
constexpr int boostMax = 1;
constexpr float pointsObjectiveDone = 1000, pointsExtraMoves = 100;
constexpr std::array<float, 9> pointsObjective{0, 0, 0, 100, 50, 40, 30, 20, 10};                   // by ScoreType
constexpr std::array<float, 11> pointsPowerup{0, 50, 50, 250, 500, 75, 750, 150, 1500, 1250, 2000}; // by PowerupType

float ofList(const auto& points, int index)
{
    return index >= 0 && index < int(points.size()) ? points[std::size_t(index)] : 0;
}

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
    scoreFromClear = scoreFromPups = scoreFromComboPups = scoreFromGoal = scoreFromBonusMove = scoreFromBonusBoost = 0;
    stage = movesRemain = 0;
    goalScored1 = goalScored2 = goalScored3 = boostScored1 = boostScored2 = boostScored3 = false;
    boostRemainRow = boostRemainCol = boostRemainCell = boostMax;
    isComboTime = false;
}

float MatchGameSession::add(float points, float& part)
{
    score += points;
    part += points;
    return points;
}

float MatchGameSession::scoreObjective(int len, ScoreType type)
{
    return add(ofList(pointsObjective, int(type)) * float(len), scoreFromGoal);
}

// All subgoals together are worth the same, however many there are.
float MatchGameSession::scoreSubgoalComplete(int activeSubgoals)
{
    bool& next = !goalScored1 ? goalScored1 : !goalScored2 ? goalScored2 : goalScored3;
    next = true;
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
    using enum PowerupType;
    const float points = ofList(pointsPowerup, int(powerupType));
    if (points == 0) return 0;
    const bool isSingle =
        powerupType == RocketX || powerupType == RocketY || powerupType == Bomb || powerupType == Spinner;
    isComboTime = isComboTime || !isSingle;
    return add(points, isComboTime ? scoreFromComboPups : scoreFromPups);
}

float MatchGameSession::scoreBooster(MatchBoosterView::Type which)
{
    using enum MatchBoosterView::Type;
    (which == Col ? boostScored1 : which == Cell ? boostScored2 : boostScored3) = true;
    return add(which == Cell ? 200.f : 400.f, scoreFromBonusBoost);
}
void MatchGameSession::useBooster(MatchBoosterView::Type which)
{
    using enum MatchBoosterView::Type;
    --(which == Col ? boostRemainCol : which == Cell ? boostRemainCell : boostRemainRow);
}

void MatchGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("moves", stage);
    values("movesRemain", movesRemain);
    values("scoreFromGoal", scoreFromGoal);
    values("scoreFromBonusMove", scoreFromBonusMove);
    values("parts", scoreFromClear + scoreFromPups + scoreFromComboPups + scoreFromGoal + scoreFromBonusMove +
                        scoreFromBonusBoost);
}
