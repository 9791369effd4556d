// Follows the pipes as the water will, and tells whether it reaches END and whether anything can still be laid.
#pragma once
#include "games/pipe/board/PipeGameGrid.hpp"
#include "games/pipe/board/PipeShape.hpp"

class PipeSolver {
public:
    using Side = Anims::SlideDir;

    engine::Ref<PipeGameGrid> gameGrid;

    // Where water stands, and the side by which it came in; none: it springs here.
    struct Lead {
        GridPosition cell;
        Side enterDir = Side::None;

        void moveOn(const PipeShape& shape); // to the next cell
    };
    // What water will run through, piece by piece: up to END, or to the last one before a gap.
    struct Step {
        engine::Ref<PipeShape> shape;
        Side enterDir;
    };

    void setupGrid(PipeGameGrid& newGrid) { gameGrid = newGrid; }
    std::vector<Step> pathFrom(Lead lead) const;
    std::vector<Step> path() const { return pathFrom({gameGrid->getPosForSlot(gameGrid->startSlot)}); }
    // -1 if water that stands at `leadPos` will reach `endPos`; else the number of the cell where it can't go on.
    int findPathExitCell(Side enterDir, GridPosition leadPos, GridPosition endPos) const;
    bool isPathClosed() const; // from START to END
    // The player can lay nothing any more.
    bool checkGameComplete(std::size_t piecesInRack) const;
    // The piece where the water stands, if it can get in there.
    PipeShape* shapeAt(const Lead& lead) const;
};
