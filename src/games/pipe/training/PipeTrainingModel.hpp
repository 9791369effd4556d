// The levels of the training: short boards with one goal each.
#pragma once
#include "engine/base/Static.hpp"
#include "games/pipe/board/PipeStageRules.hpp"
#include <string>
#include <vector>

struct PipeTrainingModel {
    enum class GoalType {
        Finish,    // END reached
        CrossFill, // a bridge filled both ways
        Score,
        PipeCount // of the last path
    };
    struct Settings {
        std::string goalText;
        GoalType goalType = GoalType::Finish;
        int goalThreshold = 0;
        PipeStageRules stage{};
    };
    std::vector<Settings> settings;

    static inline engine::Static<int> currentStage{0}; // the level to play, from 0

    static PipeTrainingModel load();
    const Settings& getParams(int level) const; // beyond the last one they begin anew
};
