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

std::vector<PipeSolver::Step> PipeSolver::pathFrom(PipeFlowHead head) const
{
    const std::size_t longest = 2 * gameGrid->slots.size(); // over each bridge twice
    std::vector<Step> path;
    while (path.size() < longest) {
        PipeShape* shape = shapeAt(head);
        if (!shape) break;
        path.push_back({shape, head.enterDir});
        if (PipeKind::isEnd(shape->shapeType)) break;
        head.moveOn(*shape);
    }
    return path;
}

bool PipeSolver::isClosed(const std::vector<Step>& path)
{
    return !path.empty() && PipeKind::isEnd(path.back().shape->shapeType);
}
