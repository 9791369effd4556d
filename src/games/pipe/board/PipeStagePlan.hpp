// Where START and END of a stage stand, and which way they face. Found by chance from the local generator, in the same
// draws for both players of a match.
#pragma once
#include "games/pipe/board/PipeKind.hpp"

struct PipeStagePlan {
    struct End {
        GridPosition cell;
        PipeKind::ShapeType type = PipeKind::ShapeType::Block;

        // Of START the cell where the water runs first, of END the one it must come from.
        GridPosition getExitCell() const;
    };
    End start, end;

    // With `last`, the END of the stage before, START stands there and sends the water back out where it came in;
    // unless that cell or the way out of it isn't on the board any more.
    static PipeStagePlan find(int cols, int rows, const std::optional<End>& last);
};
