// What opens together with a cell. Unlike the solvers that deduce, it looks at the board itself, whatever its size.
#pragma once
#include "games/sweeper/board/SweeperBoard.hpp"

class SweeperSolver {
public:
    void Initialize(const SweeperBoard& gameGrid) { board = &gameGrid; }
    // Adds the cell, and if nothing lies around it, also those around it, and so on; each of them once, depth first.
    void FloodFillFrom(GridPosition cellPos, std::vector<GridPosition>& floodedCells) const;

private:
    const SweeperBoard* board = nullptr;
};
