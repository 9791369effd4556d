// Plays a board as a careful player would, without a blind guess, and says how hard that was. In play it tells what
// could be deduced. It opens cells in its own copy only.
#pragma once
#include "games/sweeper/board/NativeGridSolver.hpp"
#include <vector>

class SweeperSolverFast {
public:
    // Of the last board solved: 0 the simplest rule did it; 1 it got stuck, but never far; 2 the first step already
    // needed numbers to be compared; from there on as far as the hardest step had to look.
    int Rank = 0;
    int ThreeBeeVeeCount = 0;                                 // the clicks that the board takes at least
    std::vector<int> GuessRankings;                           // of each step at which the rules were stuck
    bool IsBombCountRelevant = false;                         // the last board or list needed the number of all mines
    std::vector<CellSolutionContext> ManagedSolutionCellList; // what was deduced last, cell by cell

    void Initialize(const SweeperBoard& gameGrid); // before anything else, and whenever the board has changed
    bool SolveBoard();                             // false if it can't be solved without a blind guess
    // In the middle of the largest area without numbers; on a board without one, the first safe cell.
    GridPosition GetFirstTile();

    // Lists what can be deduced on the board as it is: with everything there is, or by single numbers alone.
    void PopulateManagedSolutionCellListWithGuesses();
    void PopulateManagedSolutionCellList();
    void ClearManagedSolutionCellList() { ManagedSolutionCellList.clear(); }
    // How far one has to look to tell a number's last two hidden neighbours apart; none if that can't be done.
    std::optional<int> TryFindLowestRankSolution(GridPosition cellWithTwoUnknowns);

private:
    void RevealCells(CellSet cells);
    void keepResult(const NativeGridSolver& solver);
    NativeGridState gridState;
};
