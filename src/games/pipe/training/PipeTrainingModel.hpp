// The levels of the training: short boards with one goal each.
#pragma once
#include "engine/base/Static.hpp"
#include "games/pipe/board/PipeStageRules.hpp"
#include <string>
#include <vector>

struct PipeTrainingModel {
    enum class GoalType {
        Finish,    // all stages cleared
        CrossFill, // a bridge filled both ways
        Score,
        PipeCount // of the last path
    };
    struct Settings {
        std::string goalText;
        GoalType goalType = GoalType::Finish;
        int goalThreshold = 0;
        int stages = 1;
        PipeStageRules stage{};    // the first of them
        float speedStageScale = 0; // that each adds to the speed of the one before
    };
    std::vector<Settings> settings;

    static inline engine::Static<int> currentStage{0}; // the level to play, from 0

    static PipeTrainingModel load();
    const Settings& getParams(int level) const; // beyond the last one they begin anew
};
