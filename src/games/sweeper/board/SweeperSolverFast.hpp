// Plays a board as a careful player would, without a blind guess, and says how hard that was. In play it tells what
// could be deduced. It opens cells in its own copy only.
#pragma once
#include "games/sweeper/board/NativeGridSolver.hpp"

class SweeperSolverFast {
public:
    // Of the last board solved: 0 the simplest rule did it; 1 it got stuck, but never far; 2 the first step already
    // needed numbers to be compared; from there on as far as the hardest step had to look.
    int Rank = 0;
    int ThreeBeeVeeCount = 0; // the clicks that the board takes at least

    // Before anything else, and whenever the board has changed.
    void Initialize(const SweeperBoard& gameGrid) { gridState.Initialize(gameGrid); }
    bool SolveBoard(); // false if it can't be solved without a blind guess
    // In the middle of the largest area without numbers; on a board without one, the first safe cell.
    GridPosition GetFirstTile();

    CellSolutions ManagedSolutionCellList() const; // all that can be deduced on the board as it is
    // How far one has to look to tell a number's last two hidden neighbours apart; none if that can't be done.
    std::optional<int> TryFindLowestRankSolution(GridPosition cellWithTwoUnknowns) const;

private:
    void RevealCells(CellSet cells);
    NativeGridState gridState;
};
