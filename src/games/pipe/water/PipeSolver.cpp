#include "games/pipe/water/PipeSolver.hpp"

void PipeFlowHead::moveOn(const PipeShape& shape)
{
    const Anims::SlideDir exit = shape.getExitDirection(enterDir);
    cell = PipeKind::neighbour(cell, exit);
    enterDir = Anims::flip(exit);
}

PipeShape* PipeSolver::shapeAt(const PipeFlowHead& head) const
{
    PipeShape* shape = gameGrid->getShapeAtPos(head.cell);
    return shape && shape->canEnterFromDir(head.enterDir) ? shape : nullptr;
}

bool PipeSolver::isPathClosed(PipeFlowHead head, GridPosition endPos) const
{
    for (int step = 0; step < stepsMax(); step++) {
        const PipeShape* shape = shapeAt(head);
        if (!shape) return false;
        if (head.cell == endPos) return true;
        head.moveOn(*shape);
    }
    return false;
}
