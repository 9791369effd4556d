/*
 * Takes a round's length and point values from a match's rules.
 */
#include "games/sliding/SlidingGameSession.hpp"
#include "frame/session/MatchRules.hpp"

void SlidingGameSession::setDefaultParams()
{
    roundTimeDefault = 300;
    // The round time default must be set first: with no rules, addParams falls back on it, giving
    // 300.
    addParams({});
}

void SlidingGameSession::addParams(const Texts& rules)
{
    roundTime = MatchRules::roundTime(rules, roundTimeDefault);
    scorePtsSpawnValue = MatchRules::points(rules, "ScoreSpawnValue", scorePtsSpawnValueDefault);
    scorePtsMergeValue = MatchRules::points(rules, "ScoreMergeValue", scorePtsMergeValueDefault);
    scorePtsHighValue = MatchRules::points(rules, "ScoreHighValue", scorePtsHighValueDefault);
}
