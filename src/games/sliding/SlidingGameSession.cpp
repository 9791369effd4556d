#include "games/sliding/SlidingGameSession.hpp"

void SlidingGameSession::setDefaultParams()
{
    roundTime = roundTimeDefault = 300;
    scorePtsSpawnValue = 0;
    scorePtsMergeValue = 2;
    scorePtsHighValue = 10;
}

void SlidingGameSession::addParams(float newRoundTime, float ptsSpawn, float ptsMerge, float ptsHighVal)
{
    setDefaultParams();
    if (newRoundTime > 0) roundTime = newRoundTime;
    if (ptsSpawn >= 0) scorePtsSpawnValue = ptsSpawn;
    if (ptsMerge >= 0) scorePtsMergeValue = ptsMerge;
    if (ptsHighVal >= 0) scorePtsHighValue = ptsHighVal;
}
