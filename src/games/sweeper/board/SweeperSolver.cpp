/*
 * Records which cells of a board are open and collects the cells that open together with a given
 * one. The record stays as it was taken until Initialize runs again, while the flood fill reads
 * the live board through a kept pointer, so that board must outlive its use here.
 */
#include "games/sweeper/board/SweeperSolver.hpp"

void SweeperSolutionState::Initialize(const SweeperBoard& gameGrid)
{
    using enum CellSolutionState;
    bombCount = gameGrid.BombsPlaced();
    solutionCells = {gameGrid.cols, gameGrid.rows};
    for (int row = 0; row < gameGrid.rows; row++)
        for (int col = 0; col < gameGrid.cols; col++)
            solutionCells(col, row) = !gameGrid.isTileRevealed(col, row) ? Unknown
                                      : gameGrid.IsBomb(col, row)        ? KnownBomb
                                                                         : KnownRevealed;
}

bool SweeperSolutionState::IsSolved() const
{
    using enum CellSolutionState;
    const auto isSettled = [](CellSolutionState cell) { return cell == KnownBomb || cell == KnownRevealed; };
    // Without cells all_of would be true, so an empty record is ruled out first.
    return !solutionCells.all().empty() && std::ranges::all_of(solutionCells.all(), isSettled);
}

void SweeperSolver::Initialize(const SweeperBoard& gameGrid)
{
    board = &gameGrid;
    solutionState.Initialize(gameGrid);
}

void SweeperSolver::FloodFillFrom(GridPosition cellPos, std::vector<GridPosition>& floodedCells) const
{
    // Ends the recursion, since neighbours lead back to each other.
    if (std::ranges::count(floodedCells, cellPos)) return;
    floodedCells.push_back(cellPos);
    if (board->boardState(cellPos.col, cellPos.row) != 0) return;
    board->ForEachNeighbor(cellPos, [&](GridPosition next) { FloodFillFrom(next, floodedCells); });
}
