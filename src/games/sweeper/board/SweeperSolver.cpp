#include "games/sweeper/board/SweeperSolver.hpp"

void SweeperSolver::FloodFillFrom(GridPosition cellPos, std::vector<GridPosition>& floodedCells) const
{
    if (std::ranges::count(floodedCells, cellPos)) return;
    floodedCells.push_back(cellPos);
    if (board->boardState(cellPos.col, cellPos.row) != 0) return;
    board->ForEachNeighbor(cellPos, [&](GridPosition next) { FloodFillFrom(next, floodedCells); });
}
