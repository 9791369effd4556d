/*
 * Turns the rules of a match into point values and adds what lines, streaks and stages earn to the
 * score. The scoring methods read those values at the moment they pay, so addParams() has to run
 * before the first payment. scoreRowsClear() lengthens the streak that scoreStreak() then pays, so
 * a clear is paid in that order.
 */
#include "games/tumbro/round/TumbroGameSession.hpp"
#include "frame/session/MatchRules.hpp"

void TumbroGameSession::setDefaultParams()
{
    roundTimeDefault = 180;
    // Empty rules name nothing, so each value takes its default, including the round time set just
    // above.
    addParams({});
}

void TumbroGameSession::addParams(const Texts& rules)
{
    roundTime = MatchRules::roundTime(rules, roundTimeDefault);
    scorePtsPlace = MatchRules::points(rules, "ScorePlaceDorvo", scorePtsPlaceDefault);
    scorePtsClear = MatchRules::points(rules, "ScoreClearRow", scorePtsClearDefault);
    scorePtsClearCombo = MatchRules::points(rules, "ScoreClearRowCombo", scorePtsClearComboDefault);
    scorePtsClearStreak = MatchRules::points(rules, "ScoreClearRowStreak", scorePtsClearStreakDefault);
    scorePtsGameDone = MatchRules::points(rules, "ScoreGameDone", scorePtsGameDoneDefault);
    scorePtsStageClear = MatchRules::points(rules, "ScoreStageClear", scorePtsStageClearDefault);
    timeoutMax = MatchRules::count(rules, "TimeoutMax", timeoutMaxDefault);
}

float TumbroGameSession::scoreRowsClear(int lines)
{
    if (lines <= 0) return 0;
    streak++;
    // The bonus per line grows with the lines beside it: at 100 and 50, one line pays 100 and
    // three pay (100 + 50 * 2) * 3 = 600.
    return add((scorePtsClear + scorePtsClearCombo * float(lines - 1)) * float(lines));
}

float TumbroGameSession::scoreStreak()
{
    if (streak <= 0) return 0;
    // Grows faster than the streak: at 100 points, streaks of 1, 2 and 3 pay 100, 250 and 400.
    return add(scorePtsClearStreak * (float(streak) + 0.5f * float(streak - 1)));
}

float TumbroGameSession::scoreStagesClear()
{
    // Counts from the first stage at each call, not from the last payment: at 30 points, stage 3
    // adds 90.
    scoreFromStages = scorePtsStageClear * float(stage);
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
