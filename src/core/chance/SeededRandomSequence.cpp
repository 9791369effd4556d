/*
 * Hands out values from a pool that is filled in one go, so draws made elsewhere between two
 * refills can't shift the sequence.
 */
#include "core/chance/SeededRandomSequence.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Errors.hpp"

SeededRandomSequence::SeededRandomSequence(int poolSize)
{
    if (poolSize < 1) throw engine::ArgumentError("A random sequence needs a pool of at least 1 value");
    values.resize(std::size_t(poolSize));
    consumed = values.size();
}

void SeededRandomSequence::setSeed(int nextSeed)
{
    seed = nextSeed;
    // Marks the pool as used up, so the next call of next() refills it from the new seed.
    consumed = values.size();
}

float SeededRandomSequence::next()
{
    if (consumed >= values.size()) refill();
    return values[consumed++];
}

void SeededRandomSequence::refill()
{
    MultiplayerModel::Random::SetSeed(seed);
    for (float& value : values) value = MultiplayerModel::Random::SeededValue();
    seed = MultiplayerModel::Random::SeededValueInt();
    consumed = 0;
}
