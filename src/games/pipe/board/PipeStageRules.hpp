// What a stage is like.
#pragma once
#include "games/pipe/board/PipeStagePlan.hpp"
#include <vector>

struct PipeStageRules {
    static constexpr int colsDefault = 7, rowsDefault = 7;
    int cols = colsDefault, rows = rowsDefault;
    float speed = 1;                                // of the water
    bool spillSafe = false;                         // it waits at an open end
    bool autoFastForward = false;                   // as soon as the path is closed
    bool blocks = false;                            // a blocker in the middle
    std::vector<PipeKind::ShapePowerup> powerups{}; // round it: bridges that bring something
    std::vector<PipeKind::ShapeType> shapeOrder{};  // what the rack deals; empty: from the bag
    std::optional<PipeStagePlan> ends{};            // START and END; none: by chance

    struct FixedPiece {
        GridPosition cell;
        PipeKind::ShapeType type;
        PipeKind::ShapePowerup powerup;
    };
    // What lies on the board from the start, as far as START and END leave room for it.
    std::vector<FixedPiece> fixedPieces(const PipeStagePlan& plan) const;
};
