#include "games/pipe/round/PipeGameSession.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/titles/AppModel.hpp"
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
    setDefaultParams();
    const auto take = [&rules](const char* rule, float& value) {
        const float said = Tools::getFloat(rule, rules, -1);
        if (said >= 0) value = said;
    };
    take("ScoreDestroy", scorePtsDestroy);
    take("ScoreStreak", scorePtsStreak);
    take("ScoreStreakPerStage", scorePtsStreakPerStage);
    take("ScoreStageClear", scorePtsStageClear);
    take("ScoreFillBonus", scorePtsFillBonus);
    take("ScoreFillBonusPerStage", scorePtsFillBonusPerStage);
    take("ScoreGameDone", scorePtsGameDone);
    take("ScoreBonusShape", scorePtsBonusShape);
    const float time = Tools::getFloat("RoundTime", rules, -1);
    if (time > 0) roundTime = time;
    const auto takeCount = [&rules](const char* rule, int& value, int least) {
        const int said = Tools::getInt(rule, rules, -1);
        if (said >= least) value = said;
    };
    takeCount("StepBonusShape", scoreStepBonusShape, 0);
    takeCount("TimeoutMax", timeoutMax, 1);
    takeCount("StageMax", stageMax, 1);
    constexpr int mostStages = 256; // as without tournaments
    stageMax = std::min(stageMax, mostStages);
}

void PipeGameSession::computeStageSeeds()
{
    stageSeeds.clear();
    stageSeedDefault = Random::ValueInt();
    for (int i = 0; i < stageMax; i++) stageSeeds.push_back(Random::ValueInt());
    timeSeed = Random::Value();
}

int PipeGameSession::getStageSeed(int which) const
{
    return which >= 0 && which < int(stageSeeds.size()) ? stageSeeds[std::size_t(which)] : which;
}

float PipeGameSession::scoreStreak() { return streak > 0 ? add(getStreakBaseScore() * float(streak)) : 0; }

float PipeGameSession::scoreBonusShape()
{
    streak += scoreStepBonusShape;
    return add(scorePtsBonusShape);
}

float PipeGameSession::scoreFillBonus()
{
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
