/*
 * Keeps two numbers for each training level, in memory for reading and in the Store for the next
 * run. instance() loads them at its first use; after that each change is written to both places at
 * once.
 */
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "engine/system/Store.hpp"
#include <algorithm>
#include <string>

using engine::Store;

namespace {

std::string doneKey(int level) { return "PIPE_TrainingDone_" + std::to_string(level); }
std::string bestKey(int level) { return "PIPE_TrainingBest_" + std::to_string(level); }

} // namespace

engine::Static<PipeTrainingProgressModel> PipeTrainingProgressModel::only;

PipeTrainingProgressModel& PipeTrainingProgressModel::instance()
{
    LoadSettings();
    return *only;
}

void PipeTrainingProgressModel::LoadSettings()
{
    // The exchange sets the flag and tells its old value, so only the first call loads.
    if (!std::exchange(*settingsLoaded, true)) only->loadSettings();
}

void PipeTrainingProgressModel::loadSettings()
{
    for (int i = 0; i < levelMax; i++) {
        levelComplete[std::size_t(i)] = Store::getInt(doneKey(i));
        levelBest[std::size_t(i)] = Store::getInt(bestKey(i));
    }
}

// Counts the zeros in all levelMax slots: with two of the five levels done it gives 3.
int PipeTrainingProgressModel::levelsLeft() const { return int(std::ranges::count(levelComplete, 0)); }

void PipeTrainingProgressModel::completeLevel(int level, int score)
{
    if (!isLevel(level)) return;
    Store::setInt(doneKey(level), ++levelComplete[std::size_t(level)]);
    updateLevelScore(level, score);
}

void PipeTrainingProgressModel::updateLevelScore(int level, int score)
{
    // An equal score writes nothing.
    if (isLevel(level) && score > levelBest[std::size_t(level)])
        Store::setInt(bestKey(level), levelBest[std::size_t(level)] = score);
}

void PipeTrainingProgressModel::resetAll()
{
    for (int i = 0; i < levelMax; i++) {
        Store::setInt(doneKey(i), 0);
        Store::setInt(bestKey(i), 0);
    }
    // The settings aren't read again in this run, so the arrays must be cleared along with the
    // Store.
    levelComplete = levelBest = {};
}
