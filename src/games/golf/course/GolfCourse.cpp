/*
 * Draws the seeds of a round from one random stream in a fixed order: another order of the same
 * draws would change the holes.
 */
#include "games/golf/course/GolfCourse.hpp"
#include "core/chance/MatchRandom.hpp"
#include <climits>

namespace Random = MultiplayerModel::Random;

void GolfCourse::computeStageSeeds()
{
    stageSeeds.clear();
    stageSeedDefault = Random::ValueInt();
    for (int i = 0; i < stageMax; i++) stageSeeds.push_back(Random::ValueInt());
    for (float* seed : {&timeSeed, &cloudSeed, &clutterSeed, &weatherSeed}) *seed = Random::Value();
}

int GolfCourse::getStageSeed(int which) const
{
    return which >= 0 && which < int(stageSeeds.size()) ? stageSeeds[std::size_t(which)] : stageSeedDefault;
}

int seedOf(float value)
{
    // 0.5 becomes 1073741824; 1 would land one above INT_MAX, hence the cap.
    const double seed = double(value) * 2147483648.0;
    return seed >= INT_MAX ? INT_MAX : int(seed);
}
