// How far the player has come in the training: kept in the settings, read once a run of the program.
#pragma once
#include "engine/base/Static.hpp"
#include <array>

class PipeTrainingProgressModel {
public:
    static constexpr int levelMax = 5;
    static PipeTrainingProgressModel& instance();

    // Other levels than those from 0 on are never complete, and nothing is kept of them.
    bool isComplete(int level) const { return isLevel(level) && levels[std::size_t(level)].done > 0; }
    int levelsLeft() const;
    int bestScore(int level) const { return isLevel(level) ? levels[std::size_t(level)].best : 0; }
    void completeLevel(int level, int score); // its goal was met
    void updateLevelScore(int level, int score);
    void resetAll();

private:
    struct Level {
        int done = 0, best = 0;
    };
    static bool isLevel(int level) { return level >= 0 && level < levelMax; }
    void loadSettings();

    std::array<Level, levelMax> levels{};
    bool isLoaded = false;
    static engine::Static<PipeTrainingProgressModel> only;
};
