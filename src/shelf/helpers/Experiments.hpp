// Splits the devices into weighted groups. A device always falls into the same group of an experiment.
#pragma once
#include "engine/base/Static.hpp"
#include <string>
#include <vector>

class Experiment {
public:
    // `cohorts` test groups of `cohortSize` per cent each; group 0, the control group, is the rest. With `fixedAt` 0 or
    // more everybody is in that group.
    Experiment(std::string newLabel, int cohorts, int cohortSize, int fixedAt = -1);

    const std::string& name() const { return label; }
    void updateCohortWeights(); // their sum; nothing for a fixed one
    int getCohort();

private:
    std::string label;
    std::vector<int> cohortWeights;
    int savedCohort = -1;
    int maxWeight = 0;
    int fixedCohort;
};

struct Experiments {
    static inline engine::Static<std::vector<Experiment>> activeExperiments;
    // -1 for an unknown experiment. `setUseProperty` tells the analytics.
    static int getCohort(const std::string& label, bool setUseProperty);
};
