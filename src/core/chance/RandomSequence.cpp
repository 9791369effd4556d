/*
 * Each draw reseeds the shared local generator from Seed, then takes the next Seed from it, so
 * draws made elsewhere in between change nothing.
 */
#include "core/chance/RandomSequence.hpp"
#include "core/chance/MatchRandom.hpp"

namespace Random = MultiplayerModel::Random;

void RandomSequence::SetSeed(int seed)
{
    Seed = seed;
    Random::SetSeed(seed);
}

int RandomSequence::GenerateTourneySeed()
{
    SetSeed(Random::ValueInt());
    return Seed;
}

int RandomSequence::Range(int min, int max)
{
    SetSeed(Seed);
    const int result = Random::SeededRange(min, max);
    Seed = Random::SeededValueInt();
    return result;
}
