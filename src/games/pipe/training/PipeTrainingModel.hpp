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
        int stages = 1;
        int rows = 7, cols = 7;
        float speedBase = 1, speedStageScale = 0; // of the first stage, and more in each that follows
        float scoreBase = 0, scoreStageScale = 0; // carried along: the session has the points
        bool spillSafe = false;                   // the water waits at an open end
        bool randomShapes = true;                 // off: the rack deals this, in this order
        std::vector<PipeKind::ShapeType> shapeOrder{};
        std::string goalText{};
        GoalType goalType = GoalType::Finish;
        int goalThreshold = 0;
        bool randomStart = true; // off: START and END stand here
        GridPosition startPos{};
        PipeKind::ShapeType startType = PipeKind::ShapeType::StartR;
        GridPosition endPos{};
        PipeKind::ShapeType endType = PipeKind::ShapeType::EndL;
        bool autoFastForward = false; // as soon as the path is closed

        PipeStageRules rulesOf(int stage) const;
    };
    std::vector<Settings> settings;
    int defaultStage = 0; // for who comes without having chosen a level

    static inline engine::Static<int> currentStage{-1}; // the level to play, from 0; none is chosen yet

    static PipeTrainingModel load();
    const Settings& getParams(int level) const; // beyond the last one they begin anew
};
