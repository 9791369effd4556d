// One row of whole numbers for the process, whose whole state is a single seed: save it with an undo step, restore it,
// and the same draws follow again. Each draw reseeds the local generator.
#pragma once
#include "engine/base/Static.hpp"

struct RandomSequence {
    static inline engine::Static<int> Seed{0};
    static void SetSeed(int seed);
    static int GenerateTourneySeed();   // from the match stream: the same for both players
    static int Range(int min, int max); // max excluded
};
