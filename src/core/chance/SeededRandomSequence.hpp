// An endless, reproducible row of numbers of its own: what other draws do meanwhile never shifts it. Give each thing
// that is left to chance in a round (hopper, obstacles, ...) its own sequence and seed it from the match stream.
#pragma once
#include <vector>

class SeededRandomSequence {
public:
    explicit SeededRandomSequence(int poolSize); // at least 1; sequences of different sizes part after the smaller pool
    void setSeed(int nextSeed);                  // starts afresh from this seed
    float next();                                // 0 up to, not including, 1

private:
    void refill(); // reseeds the local generator and leaves it there

    int seed = -69;
    std::vector<float> values;
    std::size_t consumed;
};
