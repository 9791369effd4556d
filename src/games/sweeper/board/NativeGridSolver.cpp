#include "games/sweeper/board/NativeGridSolver.hpp"
#include "games/sweeper/board/SweeperBoard.hpp"
#include <algorithm>

using Flag = CellSet CellSolutions::*;

void NativeGridState::Initialize(const SweeperBoard& gameGrid)
{
    BombsPlaced = gameGrid.BombsPlaced();
    IsRevealed = {};
    for (int cell = 0; cell < CellSet::cells; cell++) {
        const GridPosition at = CellSet::positionOf(cell);
        BombCount[std::size_t(cell)] = std::uint8_t(gameGrid.boardState(at.col, at.row));
        if (gameGrid.isTileRevealed(at.col, at.row)) IsRevealed.add(cell);
    }
}

CellList NativeGridState::FloodFillFrom(int cell) const
{
    CellList floodedCells;
    addFlood(cell, floodedCells);
    return floodedCells;
}

void NativeGridState::addFlood(int cell, CellList& floodedCells) const
{
    if (floodedCells.has(cell)) return;
    floodedCells.add(cell);
    if (BombCount[std::size_t(cell)] != 0) return;
    for (const int next : CellSet::around(cell)) addFlood(next, floodedCells);
}

// Deduction. Every rule judges all cells on the same knowledge; what it finds is added afterwards.

void NativeGridSolver::deduce(bool isRank2Enabled)
{
    solution = {};
    solution.Revealed = gridState.IsRevealed;
    solution.Unknown = CellSet::all() - solution.Revealed;
    for (const int cell : solution.Revealed)
        if (number(cell) == SweeperBoard::bomb) solution.KnownBomb.add(cell);

    for (bool hasFound = true; hasFound;) {
        hasFound = learn(knownBombs(), &CellSolutions::KnownBomb);
        hasFound |= learn(knownEmpties(), &CellSolutions::KnownEmpty);
        if (!isRank2Enabled) continue;
        hasFound |= learn(lastSafeCells(), &CellSolutions::KnownEmpty);
        hasFound |= learn(cellsBesideTheLastBomb(), &CellSolutions::KnownEmpty);
    }
}

bool NativeGridSolver::learn(CellSet cells, Flag as)
{
    solution.know(cells, as);
    return cells.any();
}

// All that is hidden around a number must be mines.
CellSet NativeGridSolver::knownBombs() const
{
    CellSet found;
    for (const int cell : solution.Revealed) {
        const CellSet around = CellSet::around(cell), unknown = around & solution.Unknown;
        if (unknown.any() && unknown.count() + (around & solution.KnownBomb).count() == number(cell)) found |= unknown;
    }
    return found;
}

// All mines around a number are known.
CellSet NativeGridSolver::knownEmpties() const
{
    CellSet found;
    for (const int cell : solution.Revealed) {
        const CellSet around = CellSet::around(cell), unknown = around & solution.Unknown;
        if (unknown.any() && number(cell) > 0 && (around & solution.KnownBomb).count() == number(cell))
            found |= unknown;
    }
    return found;
}

// Calls the rule with every number that has hidden cells and at least two open ones around it.
template <class Rule> CellSet NativeGridSolver::compareNeighbors(const Rule& rule) const
{
    CellSet found;
    for (const int cell : solution.Revealed) {
        const CellSet around = CellSet::around(cell), unknown = around & solution.Unknown;
        const CellSet open = around & solution.Revealed;
        if (!unknown.any() || open.count() < 2) continue;
        CellSet numbers; // a hit mine and a 0 tell nothing
        for (const int other : open)
            if (number(other) > 0 && number(other) != SweeperBoard::bomb) numbers.add(other);
        found |= rule(unknown, numbers, number(cell) - (around & solution.KnownBomb).count());
    }
    return found;
}

// Only one cell around a number is safe: which one do the numbers beside it leave over?
CellSet NativeGridSolver::lastSafeCells() const
{
    return compareNeighbors([this](CellSet unknown, CellSet numbers, int bombsLeft) {
        if (unknown.count() - bombsLeft != 1) return CellSet();
        int survivor = -1, tested = 0;
        for (const int cell : unknown) {
            const CellSet others = unknown - CellSet(cell);
            bool isTested = false;
            for (const int other : numbers) {
                const CellSet around = CellSet::around(other);
                const int shared = (others & around).count();
                if (shared == 0) continue;
                isTested = true;
                if ((around & solution.KnownBomb).count() + shared > number(other)) {
                    if (survivor == cell) survivor = -1;
                    break;
                }
                if (survivor >= 0 && survivor != cell) return CellSet();
                survivor = cell;
            }
            tested += isTested;
        }
        return survivor >= 0 && tested == unknown.count() ? CellSet(survivor) : CellSet();
    });
}

// Only one mine is left around a number: a cell is safe if a number beside it needs that mine among the others.
CellSet NativeGridSolver::cellsBesideTheLastBomb() const
{
    return compareNeighbors([this](CellSet unknown, CellSet numbers, int bombsLeft) {
        CellSet found;
        if (bombsLeft != 1) return found;
        for (const int other : numbers) {
            const CellSet around = CellSet::around(other), hidden = around & solution.Unknown;
            const int needed = number(other) - (around & solution.KnownBomb).count();
            for (const int cell : unknown) {
                const int shared = ((unknown - CellSet(cell)) & hidden).count();
                if (shared > 0 && hidden.count() - shared < needed) found.add(cell);
            }
        }
        return found;
    });
}

// Guesses

CellSet NativeGridSolver::RevealedCellsWithTwoUnknownNeighbors() const
{
    CellSet found;
    for (const int cell : solution.Revealed)
        if ((CellSet::around(cell) & solution.Unknown).count() == 2) found.add(cell);
    return found;
}

NativeGridSolver::Guess NativeGridSolver::tryPlacement(int testCell, int guessBomb, int guessEmpty) const
{
    Guess guess{{1, solution}};
    CellSolutions& cells = guess.SolutionCells;
    cells.GuessedBomb.add(guessBomb);
    cells.GuessedEmpty.add(guessEmpty);

    CellList toCheck;
    toCheck.add(CellSet::block(guessBomb) & cells.Revealed);
    toCheck.add(CellSet::block(guessEmpty) & cells.Revealed);
    std::stable_sort(toCheck.begin(), toCheck.end(),
                     [=](int a, int b) { return CellSet::distance(a, testCell) < CellSet::distance(b, testCell); });

    for (int i = 0; i < toCheck.size() && guess.isValid; i++) {
        guess.isValid = IsContextValid(toCheck[i], cells);
        if (!guess.isValid) break;
        for (const int changed : deduceAround(toCheck[i], cells)) {
            const int before = toCheck.size();
            toCheck.add(CellSet::block(changed) & cells.Revealed);
            guess.Rank += toCheck.size() > before;
        }
    }
    guess.isValid = guess.isValid && cells.KnownBomb.count() <= gridState.BombsPlaced;
    return guess;
}

// Can the number still be right? Cells assumed safe count as open questions until the assumption is taken over.
bool NativeGridSolver::IsContextValid(int cell, const CellSolutions& cells) const
{
    if (number(cell) == SweeperBoard::bomb) return true;
    const CellSet around = CellSet::around(cell), bombs = cells.GuessedBomb | cells.KnownBomb;
    const int sure = (around & bombs).count(), possible = (around & (cells.Unknown - bombs)).count();
    return sure <= number(cell) && number(cell) <= sure + possible;
}

// Takes over what was assumed about the number's neighbours, then what follows for the rest of them, which is returned.
CellSet NativeGridSolver::deduceAround(int cell, CellSolutions& cells) const
{
    const CellSet block = CellSet::block(cell);
    const CellSet bombs = block & cells.GuessedBomb, empties = block & cells.GuessedEmpty;
    cells.know(bombs, &CellSolutions::KnownBomb);
    cells.know(empties, &CellSolutions::KnownEmpty);
    cells.GuessedBomb -= bombs;
    cells.GuessedEmpty -= empties;

    const CellSet unknown = block & cells.Unknown;
    const int bombsLeft = number(cell) - (block & cells.KnownBomb).count();
    if (number(cell) == 0 || number(cell) == SweeperBoard::bomb) return {};
    if (bombsLeft != 0 && bombsLeft != unknown.count()) return {};
    cells.know(unknown, bombsLeft ? &CellSolutions::KnownBomb : &CellSolutions::KnownEmpty);
    return unknown;
}

std::optional<NativeGridSolver::RankedSolution> NativeGridSolver::TrySolvingTwoUnknownsByGuessing(int cell) const
{
    const CellSet unknown = CellSet::around(cell) & solution.Unknown;
    if (unknown.count() != 2) return {};
    const int first = *unknown.begin(), second = *(unknown - CellSet(first)).begin();
    const Guess a = tryPlacement(cell, first, second), b = tryPlacement(cell, second, first);
    if (a.isValid && b.isValid) return {};
    return a.isValid ? a : b;
}

std::optional<NativeGridSolver::RankedSolution>
NativeGridSolver::TryToGuessLowestRankSolution(CellSet cellsWithTwoUnknowns) const
{
    std::optional<RankedSolution> lowest;
    for (const int cell : cellsWithTwoUnknowns)
        if (const auto found = TrySolvingTwoUnknownsByGuessing(cell); found && (!lowest || found->Rank < lowest->Rank))
            lowest = found;
    return lowest;
}

void NativeGridSolver::GuessAllCellsWithTwoUnknowns(CellSet cellsWithTwoUnknowns)
{
    for (const int cell : cellsWithTwoUnknowns)
        if (const auto found = TrySolvingTwoUnknownsByGuessing(cell)) solution = found->SolutionCells;
    if (solution.KnownBomb.count() == gridState.BombsPlaced)
        solution.know(solution.Unknown, &CellSolutions::KnownEmpty);
}
