// Follows the pipes as the water will, and tells whether it reaches END and whether anything can still be laid.
#pragma once
#include "games/pipe/board/PipeGameGrid.hpp"
#include "games/pipe/board/PipeShape.hpp"

// Where water stands: the cell, and the side by which it came in.
struct PipeFlowHead {
    GridPosition cell;
    Anims::SlideDir enterDir = Anims::SlideDir::None; // none: it springs here

    void moveOn(const PipeShape& shape); // to the next cell
};

class PipeSolver {
public:
    engine::Ref<PipeGameGrid> gameGrid;

    // What water will run through, piece by piece: up to END, or to the last one before a gap.
    struct Step {
        engine::Ref<PipeShape> shape;
        Anims::SlideDir enterDir;
    };
    std::vector<Step> pathFrom(PipeFlowHead head) const;
    std::vector<Step> path() const { return pathFrom({gameGrid->getPosForSlot(gameGrid->startSlot)}); }

    static bool isClosed(const std::vector<Step>& path);
    bool isOutOfMoves(std::size_t piecesInRack) const { return piecesInRack > 0 && !gameGrid->canPlaceShapeAnywhere(); }
    // The piece where the water stands, if it can get in there.
    PipeShape* shapeAt(const PipeFlowHead& head) const;
};
