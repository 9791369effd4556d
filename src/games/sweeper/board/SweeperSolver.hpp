// What opens together with a cell. Unlike the solvers that deduce, it looks at the board itself, whatever its size.
#pragma once
#include "games/sweeper/board/SweeperBoard.hpp"

// What the board showed of each cell when it was asked.
class SweeperSolutionState {
public:
    enum class CellSolutionState { KnownBomb, KnownEmpty, KnownRevealed, Unknown, GuessedEmpty, GuessedBomb };

    int bombCount = 0;

    void Initialize(const SweeperBoard& gameGrid);
    CellSolutionState GetSolutionCellState(GridPosition gridPos) const
    {
        return solutionCells(gridPos.col, gridPos.row);
    }
    bool IsSolved() const; // each cell is open, or a mine that is known

private:
    CellMatrix<CellSolutionState> solutionCells;
};

class SweeperSolver {
public:
    SweeperSolutionState solutionState;

    void Initialize(const SweeperBoard& gameGrid);
    // Adds the cell, and if nothing lies around it, also those around it, and so on; each of them once, depth first.
    void FloodFillFrom(GridPosition cellPos, std::vector<GridPosition>& floodedCells) const;

private:
    const SweeperBoard* board = nullptr;
};
