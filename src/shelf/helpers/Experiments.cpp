/*
 * Draws a weighted group for an experiment from a seed made of its label and the device's id. The
 * constructor sets the weights, Experiment::getCohort() draws once and keeps the result, and
 * Experiments::getCohort() finds the experiment by label.
 */
#include "shelf/helpers/Experiments.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Log.hpp"
#include "engine/system/Store.hpp"
#include "services/Analytics.hpp"
#include <numeric>

namespace {

std::uint32_t hashOf(std::string_view text) // the same on every device and run
{
    // This is 32-bit FNV-1a; std::hash may differ between libraries. The cast to unsigned matters
    // because the sign of char depends on the platform.
    std::uint32_t hash = 2166136261u;
    for (const char c : text) hash = (hash ^ std::uint8_t(c)) * 16777619u;
    return hash;
}

} // namespace

Experiment::Experiment(std::string newLabel, int cohorts, int cohortSize, int fixedAt)
    : label(std::move(newLabel)), fixedCohort(fixedAt)
{
    if (fixedAt >= 0) return;
    if (cohorts <= 0 || cohortSize <= 0) {
        engine::Log::info("Incorrect definition of experiment cohorts for {0} with cohorts {1} / sz {2}", label,
                          cohorts, cohortSize);
        cohortWeights = {100};
        return;
    }
    cohortWeights.assign(std::size_t(cohorts) + 1, cohortSize);
    // Two groups of 10 give the weights 80, 10, 10. Three of 40 give 0, 40, 40, 40, whose sum is
    // 120, so the draw goes by maxWeight and not by 100.
    cohortWeights[0] = std::max(0, 100 - cohorts * cohortSize);
    updateCohortWeights();
}

void Experiment::updateCohortWeights()
{
    if (fixedCohort < 0) maxWeight = std::accumulate(cohortWeights.begin(), cohortWeights.end(), 0);
}

int Experiment::getCohort()
{
    namespace Random = MultiplayerModel::Random;
    if (fixedCohort >= 0) return fixedCohort;
    if (savedCohort >= 0) return savedCohort;

    const Random::State state = Random::GetState(); // the game's own sequences must not notice
    Random::SetSeed(int(hashOf("Experiment: " + label + engine::Store::deviceId())));
    int drawn = Random::SeededRange(0, maxWeight);
    Random::SetState(state);

    for (std::size_t i = 0; i < cohortWeights.size(); i++) {
        // With weights 80, 10, 10 a draw of 85 leaves 5, then -5, which means group 1.
        drawn -= cohortWeights[i];
        if (drawn < 0) return savedCohort = int(i);
    }
    return -1;
}

int Experiments::getCohort(const std::string& label, bool setUseProperty)
{
    for (Experiment& experiment : *activeExperiments) {
        if (experiment.name() != label) continue;
        const int cohort = experiment.getCohort();
        if (setUseProperty) Analytics::setUserProperty(label, cohort);
        return cohort;
    }
    engine::Log::info("ERROR: Unable to find experiment named {0}", label);
    return -1;
}
