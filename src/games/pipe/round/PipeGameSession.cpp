/*
 * Keeps the figures of a round: the points for each event, the score they add up to, and the seeds
 * of the stages. addParams lays a match's rules over the defaults and has to run before
 * computeStageSeeds, which draws one seed per stage. The scoring methods then read streak, stage
 * and the perfect flag, so callers must update those in the right order around them.
 */
#include "games/pipe/round/PipeGameSession.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/titles/AppModel.hpp"
#include "frame/session/MatchRules.hpp"
#include <algorithm>

namespace Random = MultiplayerModel::Random;

void PipeGameSession::setDefaultParams()
{
    const bool isTourney = AppModel::TourneyEnabled();
    static_cast<PipePoints&>(*this) = defaults;
    timeoutMax = timeoutMaxDefault;
    stageMax = stageMaxDefault = isTourney ? 3 : 256;
    roundTime = roundTimeDefault = isTourney ? 180 : 3600;
}

void PipeGameSession::addParams(const Texts& rules)
{
    // Starting from the defaults each time keeps values of earlier rules from lingering where the
    // new ones are silent.
    setDefaultParams();
    using MatchRules::points;
    scorePtsDestroy = points(rules, "ScoreDestroy", scorePtsDestroy);
    scorePtsStreak = points(rules, "ScoreStreak", scorePtsStreak);
    scorePtsStreakPerStage = points(rules, "ScoreStreakPerStage", scorePtsStreakPerStage);
    scorePtsStageClear = points(rules, "ScoreStageClear", scorePtsStageClear);
    scorePtsFillBonus = points(rules, "ScoreFillBonus", scorePtsFillBonus);
    scorePtsFillBonusPerStage = points(rules, "ScoreFillBonusPerStage", scorePtsFillBonusPerStage);
    scorePtsGameDone = points(rules, "ScoreGameDone", scorePtsGameDone);
    scorePtsBonusShape = points(rules, "ScoreBonusShape", scorePtsBonusShape);
    // Here 0 is a valid step; a missing or negative one leaves the default.
    if (const int step = Tools::getInt("StepBonusShape", rules, -1); step >= 0) scoreStepBonusShape = step;
    roundTime = MatchRules::roundTime(rules, roundTime);
    timeoutMax = MatchRules::count(rules, "TimeoutMax", timeoutMax);
    stageMax = MatchRules::count(rules, "StageMax", stageMax);
    constexpr int mostStages = 256; // as without tournaments
    stageMax = std::min(stageMax, mostStages);
}

void PipeGameSession::computeStageSeeds()
{
    stageSeeds.clear();
    // The order and number of draws matter: one more or one fewer shifts all the values that
    // follow, and players with different stageMax would part ways at timeSeed.
    stageSeedDefault = Random::ValueInt();
    for (int i = 0; i < stageMax; i++) stageSeeds.push_back(Random::ValueInt());
    timeSeed = Random::Value();
}

int PipeGameSession::getStageSeed(int which) const
{
    // Beyond the list the number itself serves as seed: with 3 seeds, asking for 5 gives 5.
    return which >= 0 && which < int(stageSeeds.size()) ? stageSeeds[std::size_t(which)] : which;
}

// With the default points, a streak of 3 earns (10 - 5) * 3 = 15 in stage 0 and 10 * 3 = 30 in
// stage 1.
float PipeGameSession::scoreStreak() { return streak > 0 ? add(getStreakBaseScore() * float(streak)) : 0; }

float PipeGameSession::scoreBonusShape()
{
    streak += scoreStepBonusShape;
    return add(scorePtsBonusShape);
}

float PipeGameSession::scoreFillBonus()
{
    // By default 50 for a piece, or 100 when the perfect bonus is active.
    return add((scorePtsFillBonus + scorePtsFillBonusPerStage * float(stage)) *
               (perfectBonusActive ? scorePtsPerfectFillBonus : 1));
}

void PipeGameSession::resetScore()
{
    score = 0;
    stage = 0;
    resetStreak();
}

void PipeGameSession::describe(engine::Description& values) const
{
    GameSession::describe(values);
    values("stage", stage);
    values("stageMax", stageMax);
    values("streak", streak);
}
