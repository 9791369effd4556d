/*
 * Walks the pipes from cell to cell: a lead holds a cell and the side water came in by, and the
 * piece there gives the exit to the next one. The walk ends at END or at a gap, and its steps tell
 * whether the path is closed.
 */
#include "games/pipe/water/PipeSolver.hpp"
#include <algorithm>

void PipeSolver::Lead::moveOn(const PipeShape& shape)
{
    const Side exit = shape.getExitDirection(enterDir);
    cell = PipeKind::neighbour(cell, exit);
    enterDir = Anims::flip(exit);
}

PipeShape* PipeSolver::shapeAt(const Lead& lead) const
{
    PipeShape* shape = gameGrid->getShapeAtPos(lead.cell);
    return shape && shape->canEnterFromDir(lead.enterDir) ? shape : nullptr;
}

std::vector<PipeSolver::Step> PipeSolver::pathFrom(Lead lead) const
{
    // A piece is passed at most twice, so a walk longer than this circles, and the limit ends it.
    const std::size_t longest = std::size_t(2 * gameGrid->cols * gameGrid->rows); // over each bridge twice
    std::vector<Step> path;
    while (path.size() < longest) {
        PipeShape* shape = shapeAt(lead);
        if (!shape) break;
        path.push_back({shape, lead.enterDir});
        if (PipeKind::isEnd(shape->shapeType)) break;
        lead.moveOn(*shape);
    }
    return path;
}

int PipeSolver::findPathExitCell(Side enterDir, GridPosition leadPos, GridPosition endPos) const
{
    Lead lead{leadPos, enterDir};
    for (const Step& step : pathFrom(lead)) {
        if (lead.cell == endPos) return -1;
        lead.moveOn(*step.shape);
    }
    // The cell past the last piece may lie outside the board: column -1 becomes 0.
    return gameGrid->slotOf(
        {std::clamp(lead.cell.col, 0, gameGrid->cols - 1), std::clamp(lead.cell.row, 0, gameGrid->rows - 1)});
}

bool PipeSolver::isPathClosed() const
{
    const auto cellOf = [this](int slot) { return gameGrid->getPosForSlot(slot); };
    return findPathExitCell(Side::None, cellOf(gameGrid->startSlot), cellOf(gameGrid->endSlot)) < 0;
}

bool PipeSolver::checkGameComplete(std::size_t piecesInRack) const
{
    return piecesInRack > 0 && !gameGrid->canPlaceShapeAnywhere();
}
