#include "games/sliding/SlidingGameSession.hpp"

void SlidingGameSession::setDefaultParams()
{
    roundTimeDefault = 300;
    addParams({});
}

void SlidingGameSession::addParams(const Texts& rules)
{
    const float time = Tools::getFloat("RoundTime", rules, -1);
    roundTime = time > 0 ? time : roundTimeDefault;
    const auto points = [&rules](const char* rule, float usual) {
        const float said = Tools::getFloat(rule, rules, -1);
        return said >= 0 ? said : usual;
    };
    scorePtsSpawnValue = points("ScoreSpawnValue", scorePtsSpawnValueDefault);
    scorePtsMergeValue = points("ScoreMergeValue", scorePtsMergeValueDefault);
    scorePtsHighValue = points("ScoreHighValue", scorePtsHighValueDefault);
}
