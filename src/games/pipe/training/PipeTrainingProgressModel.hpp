// How far the player has come in the training: kept in the settings, read once a run of the program.
#pragma once
#include "engine/base/Static.hpp"
#include <array>

class PipeTrainingProgressModel {
public:
    static constexpr int levelMax = 5;
    static PipeTrainingProgressModel& instance();
    static void LoadSettings(); // the first time it is called

    // Other levels than those from 0 on are never complete, and nothing is kept of them.
    bool isComplete(int level) const { return isLevel(level) && levelComplete[std::size_t(level)] > 0; }
    int levelsLeft() const;
    int bestScore(int level) const { return isLevel(level) ? levelBest[std::size_t(level)] : 0; }
    void completeLevel(int level, int score); // its goal was met
    void updateLevelScore(int level, int score);
    void resetAll();

private:
    static bool isLevel(int level) { return level >= 0 && level < levelMax; }
    void loadSettings();

    std::array<int, levelMax> levelComplete{}, levelBest{}; // how often its goal was met, and its best score
    static engine::Static<PipeTrainingProgressModel> only;
    static inline engine::Static<bool> settingsLoaded{false};
};
