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
    if (!only->isLoaded) only->loadSettings();
    return *only;
}

void PipeTrainingProgressModel::loadSettings()
{
    for (int i = 0; i < levelMax; i++) levels[std::size_t(i)] = {Store::getInt(doneKey(i)), Store::getInt(bestKey(i))};
    isLoaded = true;
}

int PipeTrainingProgressModel::levelsLeft() const { return int(std::ranges::count(levels, 0, &Level::done)); }

void PipeTrainingProgressModel::completeLevel(int level, int score)
{
    if (!isLevel(level)) return;
    Store::setInt(doneKey(level), ++levels[std::size_t(level)].done);
    updateLevelScore(level, score);
}

void PipeTrainingProgressModel::updateLevelScore(int level, int score)
{
    if (isLevel(level) && score > levels[std::size_t(level)].best)
        Store::setInt(bestKey(level), levels[std::size_t(level)].best = score);
}

void PipeTrainingProgressModel::resetAll()
{
    for (int i = 0; i < levelMax; i++) {
        Store::setInt(doneKey(i), 0);
        Store::setInt(bestKey(i), 0);
    }
    levels = {};
}
