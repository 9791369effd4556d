// The levels of the training: short boards with one goal each.
#pragma once
#include "engine/base/Static.hpp"
#include "games/pipe/PipeStagePlan.hpp"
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
        int cols = 7, rows = 7;
        float speedBase = 1, speedStageScale = 0;
        bool spillSafe = false;                         // the water waits at an open end
        bool autoFastForward = false;                   // as soon as the path is closed
        std::vector<PipeShape::ShapeType> shapeOrder{}; // what the rack deals; empty: by chance
        std::optional<PipeStagePlan> ends{};            // START and END; none: by chance
    };
    std::vector<Settings> settings;

    static inline engine::Static<int> currentStage{0}; // the level to play, from 0

    static PipeTrainingModel load();
    const Settings& getParams(int level) const; // beyond the last one they begin anew
};
