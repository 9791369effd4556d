/*
 * Solves a board in a private copy of its state, by rules as long as they yield something and by
 * looking further ahead where they are stuck. NativeGridSolver deduces, and RevealCells opens what
 * was deduced along with the areas that open with it. All methods share gridState, and SolveBoard
 * leaves its cells open there, so Initialize has to come before a fresh start.
 */
#include "games/sweeper/board/SweeperSolverFast.hpp"
#include "games/sweeper/board/SweeperBoard.hpp"
#include <algorithm>

void SweeperSolverFast::Initialize(const SweeperBoard& gameGrid)
{
    gridState.Initialize(gameGrid);
    GuessRankings.clear();
}

GridPosition SweeperSolverFast::GetFirstTile()
{
    const auto number = [this](int cell) { return gridState.BombCount[std::size_t(cell)]; };
    CellSet opened, safe;
    CellList largest;
    int openings = 0;
    for (const int cell : CellSet::all()) {
        if (number(cell) != SweeperBoard::bomb) safe.add(cell);
        if (number(cell) != 0 || opened.has(cell)) continue;
        const CellList opening = gridState.FloodFillFrom(cell);
        opened |= opening.set();
        openings++;
        // Of areas of the same size the later one is kept.
        if (opening.size() >= largest.size()) largest = opening;
    }
    // Each area takes one click and each safe cell outside them one more: 3 areas and 12 such
    // cells make 15.
    ThreeBeeVeeCount = openings + (safe - opened).count();
    if (!openings) return safe.any() ? CellSet::positionOf(*safe.begin()) : GridPosition{};

    constexpr int middle = CellSet::cellAt({CellSet::cols / 2, CellSet::rows / 2});
    const auto fromMiddle = [](int cell) { return CellSet::distance(cell, middle); };
    int first = -1; // the earliest of those that are as near
    // The numbers at the rim of the area are passed over, since a click on one would open just
    // that cell.
    for (const int cell : largest)
        if (number(cell) == 0 && (first < 0 || fromMiddle(cell) < fromMiddle(first))) first = cell;
    return CellSet::positionOf(first);
}

void SweeperSolverFast::RevealCells(CellSet cells)
{
    for (const int cell : cells) gridState.IsRevealed |= gridState.FloodFillFrom(cell).set();
}

bool SweeperSolverFast::SolveBoard()
{
    Rank = 0;
    GuessRankings.clear();
    RevealCells(CellSet(CellSet::cellAt(GetFirstTile())));
    NativeGridSolver solver(gridState);
    solver.IdentifySolutionCells();
    // Rank becomes 2 as soon as single numbers yield nothing, even if comparing them yields
    // nothing either; the loop below then keeps to the stronger rules.
    if (!solver.Solution().KnownEmpty.any()) {
        solver.IdentifySolutionCellsRank2();
        Rank = 2;
    }
    while (true) {
        while (solver.Solution().KnownEmpty.any()) {
            RevealCells(solver.Solution().KnownEmpty);
            if (Rank > 1)
                solver.IdentifySolutionCellsRank2();
            else
                solver.IdentifySolutionCells();
        }
        if (solver.IsSolved()) {
            IsBombCountRelevant = solver.IsBombCountRelevant;
            return true;
        }
        const auto guess = solver.TryToGuessLowestRankSolution(solver.GetRevealedCellsWithTwoUnknownNeighbors());
        if (!guess) return false;
        solver.SetCellSolutions(guess->SolutionCells);
        // The hardest step counts: after steps of 3, 5 and 4 Rank is 5, while GuessRankings keeps
        // all three in order. A step above 1 also moves the inner loop on to the stronger rules.
        Rank = std::max(Rank, guess->Rank);
        GuessRankings.push_back(guess->Rank);
    }
}

void SweeperSolverFast::keepResult(const NativeGridSolver& solver)
{
    ManagedSolutionCellList = solver.PopulateManagedSolutionList();
    IsBombCountRelevant = solver.IsBombCountRelevant;
}

void SweeperSolverFast::PopulateManagedSolutionCellListWithGuesses()
{
    NativeGridSolver solver(gridState);
    solver.IdentifySolutionCellsRank2();
    solver.GuessAllCellsWithTwoUnknowns(solver.GetRevealedCellsWithTwoUnknownNeighbors());
    keepResult(solver);
}

void SweeperSolverFast::PopulateManagedSolutionCellList()
{
    NativeGridSolver solver(gridState);
    solver.IdentifySolutionCells();
    keepResult(solver);
}

// Tries with what single numbers tell and compares numbers only if that fails. Where nothing is
// found, the last list and IsBombCountRelevant stay as they were.
std::optional<int> SweeperSolverFast::TryFindLowestRankSolution(GridPosition cellWithTwoUnknowns)
{
    const CellSet cell(CellSet::cellAt(cellWithTwoUnknowns));
    NativeGridSolver solver(gridState);
    solver.IdentifySolutionCells();
    auto found = solver.TryToGuessLowestRankSolution(cell);
    if (!found) {
        solver.IdentifySolutionCellsRank2();
        found = solver.TryToGuessLowestRankSolution(cell);
    }
    if (!found) return {};
    solver.SetCellSolutions(found->SolutionCells);
    keepResult(solver);
    return found->Rank;
}
