// What the course and the garden of a round grow from. It is drawn from the match stream: both players see the same.
#pragma once
#include <vector>

struct GolfCourse {
    float difficulty = 0.5f;
    int stageMax = 5;            // holes
    std::vector<int> stageSeeds; // a hole each
    int stageSeedDefault = 0;    // of what lies before the first and behind the last hole
    float timeSeed = 0, cloudSeed = 0, clutterSeed = 0, weatherSeed = 0; // 0 to 1

    void computeStageSeeds();
    int getStageSeed(int which) const;
    bool stageSeedsReady() const { return !stageSeeds.empty(); }
};

// The integer that a seed from 0 to 1 stands for.
int seedOf(float value);
