#include "games/tumbro/round/TumbroGameSession.hpp"

void TumbroGameSession::setDefaultParams()
{
    roundTime = roundTimeDefault = 180;
    points = {};
    timeoutMax = -1;
}

void TumbroGameSession::addParams(float newRoundTime, const Points& rules, int newTimeoutMax)
{
    setDefaultParams();
    if (newRoundTime > 0) roundTime = newRoundTime;
    for (float Points::*each : {&Points::gameDone, &Points::stageClear, &Points::place, &Points::clear,
                                &Points::clearCombo, &Points::clearStreak})
        if (rules.*each >= 0) points.*each = rules.*each;
    if (newTimeoutMax > 0) timeoutMax = newTimeoutMax;
}

float TumbroGameSession::scoreRowsClear(int lines)
{
    if (lines <= 0) return 0;
    streak++;
    return add((points.clear + points.clearCombo * float(lines - 1)) * float(lines));
}

float TumbroGameSession::scoreStreak()
{
    if (streak <= 0) return 0;
    return add(points.clearStreak * float(streak) + points.clearStreak * 0.5f * float(streak - 1));
}

float TumbroGameSession::scoreStagesClear()
{
    scoreFromStages = points.stageClear * float(stage);
    return add(scoreFromStages);
}

void TumbroGameSession::resetScore()
{
    GameSession::resetScore();
    scoreFromStages = 0;
    streak = stage = 0;
}

void TumbroGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("streak", streak);
}
