/*
 * Deduces which hidden cells are mines and which are safe, from a copy of the board held as sets
 * of cells. RunJobs sorts the cells into open and unknown, then repeats its rules until a pass
 * finds nothing; every rule reads the shared solution and adds its findings through mark. Where
 * the rules get stuck, the guessing methods take a number with two unknown cells, play through
 * both ways of placing one mine on a copy of the solution, and keep a way when the other fails.
 * Initialize the grid state first, then run the rules, then guess.
 */
#include "games/sweeper/board/NativeGridSolver.hpp"
#include "engine/base/Log.hpp"
#include "games/sweeper/board/SweeperBoard.hpp"
#include <algorithm>

using Flag = CellSet CellSolutions::*;

// Numbers are copied for hidden cells too, which the flood fill needs. IsRevealed is emptied first
// so that a state can be filled again from another board.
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

// Goes on only from a 0. A number is added but ends its branch, and so does a mine, being 9; a
// start on either gives a list of that one cell. The check for cells already listed is what ends
// the recursion between neighbouring zeros.
void NativeGridState::addFlood(int cell, CellList& floodedCells) const
{
    if (floodedCells.has(cell)) return;
    floodedCells.add(cell);
    if (BombCount[std::size_t(cell)] != 0) return;
    for (const int next : CellSet::around(cell)) addFlood(next, floodedCells);
}

// Each cell must be open or a known mine; KnownEmpty is not consulted. Before any run both sets
// are empty, so the answer is false, with a warning.
bool NativeGridSolver::IsSolved() const
{
    if (!(solution.Revealed | solution.Unknown).any()) engine::Log::warning("No solutions!"); // nothing has run yet
    return (solution.KnownBomb | solution.Revealed) == CellSet::all();
}

// The index in the list is the cell number. Flags can combine: a mine that was hit gets Revealed
// and KnownBomb.
std::vector<CellSolutionContext> NativeGridSolver::PopulateManagedSolutionList() const
{
    using Cell = CellSolutionContext;
    const std::pair<CellSet, int> flags[] = {
        {solution.Unknown, Cell::Unknown},           {solution.Revealed, Cell::Revealed},
        {solution.KnownBomb, Cell::KnownBomb},       {solution.KnownEmpty, Cell::KnownEmpty},
        {solution.GuessedEmpty, Cell::GuessedEmpty}, {solution.GuessedBomb, Cell::GuessedBomb}};
    std::vector<Cell> list(CellSet::cells);
    for (int i = 0; i < CellSet::cells; i++) {
        Cell& cell = list[std::size_t(i)];
        cell.PopulateIndexes(i, CellSet::cols);
        cell.BombCount = number(i);
        for (const auto& [cells, flag] : flags)
            if (cells.has(i)) cell.SetFlag(flag);
    }
    return list;
}

// Deduction

void NativeGridSolver::RunJobs(bool isRank2Enabled)
{
    PopulateGridSolutionsJob();
    // A finding of one rule can feed another, so all of them run again after any success. This
    // ends only if marked cells leave Unknown; otherwise the same ones would be found forever. The
    // |= does not short-circuit, so a later job runs even when an earlier one has found something.
    for (bool hasFound = true; hasFound;) {
        hasFound = MarkKnownBombsJob();
        hasFound |= MarkKnownEmptiesJob();
        if (!isRank2Enabled) continue;
        hasFound |= MarkKnownEmptiesPhase2Job();
        hasFound |= MarkKnownEmptiesPhase3Job();
    }
}

void NativeGridSolver::PopulateGridSolutionsJob()
{
    solution = {};
    solution.Revealed = gridState.IsRevealed;
    solution.Unknown = CellSet::all() - solution.Revealed;
    // A hit mine is open and a known mine at once, so the numbers around it count it as found.
    for (const int cell : solution.Revealed)
        if (number(cell) == SweeperBoard::bomb) solution.KnownBomb.add(cell);
}

// The rules collect first and mark once at the end, so the order in which they visit cells does
// not affect a pass. The result tells RunJobs whether to go round again.
bool NativeGridSolver::mark(CellSet cells, Flag as)
{
    solution.know(cells, as);
    return cells.any();
}

// All that is hidden around a number must be mines.
bool NativeGridSolver::MarkKnownBombsJob()
{
    CellSet found;
    for (const int cell : solution.Revealed) {
        const CellSet around = CellSet::around(cell), unknown = around & solution.Unknown;
        // A 3 with one known mine and two unknown cells: 2 + 1 = 3, so both are mines. A hit mine
        // needs no check of its own, as eight neighbours never add up to its 9.
        if (unknown.any() && unknown.count() + (around & solution.KnownBomb).count() == number(cell)) found |= unknown;
    }
    return mark(found, &CellSolutions::KnownBomb);
}

// All mines around a number are known.
bool NativeGridSolver::MarkKnownEmptiesJob()
{
    CellSet found;
    for (const int cell : solution.Revealed) {
        const CellSet around = CellSet::around(cell), unknown = around & solution.Unknown;
        // A 2 with two known mines makes its other unknown cells safe. An open 0 is passed over,
        // even with unknown cells around it.
        if (unknown.any() && number(cell) > 0 && (around & solution.KnownBomb).count() == number(cell))
            found |= unknown;
    }
    return mark(found, &CellSolutions::KnownEmpty);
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
        // The third argument is how many mines the number still lacks. For a hit mine it is 9 less
        // the known ones, too many for either rule to accept with the cells around it.
        found |= rule(unknown, numbers, number(cell) - (around & solution.KnownBomb).count());
    }
    return found;
}

// Only one cell around a number is safe: which one do the numbers beside it leave over?
bool NativeGridSolver::MarkKnownEmptiesPhase2Job()
{
    // Takes each unknown cell in turn as the safe one and all others as mines. Say a 2 lies below
    // A, B and C, between two 1s: the left touches A and B, the right B and C. With A safe, the
    // right 1 gets two mines; with C safe, the left 1 does. With B safe each gets one, so B is the
    // answer.
    const auto rule = [this](CellSet unknown, CellSet numbers, int bombsLeft) {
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
                    // The cell had passed an earlier number and fails at this one, so it is
                    // withdrawn. In the example this happens to A, which the left 1 lets through.
                    if (survivor == cell) survivor = -1;
                    break;
                }
                if (survivor >= 0 && survivor != cell) return CellSet();
                survivor = cell;
            }
            tested += isTested;
        }
        // Every candidate must have been tested by some number: an untested one could just as well
        // be the safe cell.
        return survivor >= 0 && tested == unknown.count() ? CellSet(survivor) : CellSet();
    };
    return mark(compareNeighbors(rule), &CellSolutions::KnownEmpty);
}

// Only one mine is left around a number: a cell is safe if a number beside it needs that mine among the others.
bool NativeGridSolver::MarkKnownEmptiesPhase3Job()
{
    const auto rule = [this](CellSet unknown, CellSet numbers, int bombsLeft) {
        CellSet found;
        if (bombsLeft != 1) return found;
        for (const int other : numbers) {
            const CellSet around = CellSet::around(other), hidden = around & solution.Unknown;
            const int needed = number(other) - (around & solution.KnownBomb).count();
            for (const int cell : unknown) {
                const int shared = ((unknown - CellSet(cell)) & hidden).count();
                // The number beside has too few hidden cells outside the shared ones for the mines
                // it needs, so the single mine lies among the shared. Example: a 1 with A, B and C
                // unknown, beside a 1 that has only A and B. For C, shared is 2 and 2 - 2 = 0 < 1,
                // so C is safe; for A, 2 - 1 = 1 and nothing follows.
                if (shared > 0 && hidden.count() - shared < needed) found.add(cell);
            }
        }
        return found;
    };
    return mark(compareNeighbors(rule), &CellSolutions::KnownEmpty);
}

// Guesses

CellSet NativeGridSolver::GetRevealedCellsWithTwoUnknownNeighbors() const
{
    CellSet found;
    for (const int cell : solution.Revealed)
        if ((CellSet::around(cell) & solution.Unknown).count() == 2) found.add(cell);
    return found;
}

bool NativeGridSolver::IsGuessValid(int testCell, int guessBombPos, int guessEmptyPos, Guess& guess) const
{
    // Works on a copy, so a failed guess leaves the solver's own solution untouched. Rank starts
    // at 1.
    guess = {{1, solution}};
    const bool isValid = followGuess(testCell, guessBombPos, guessEmptyPos, guess);
    // A guess that fits all the numbers it reached is still refused if it needs more mines than
    // the board holds.
    guess.isBombCountAFactor = guess.SolutionCells.KnownBomb.count() > gridState.BombsPlaced;
    return isValid && !guess.isBombCountAFactor;
}

bool NativeGridSolver::followGuess(int testCell, int guessBombPos, int guessEmptyPos, Guess& guess) const
{
    CellSolutions& cells = guess.SolutionCells;
    cells.GuessedBomb.add(guessBombPos);
    cells.GuessedEmpty.add(guessEmptyPos);

    CellList toCheck;
    toCheck.add(CellSet::block(guessBombPos) & cells.Revealed);
    toCheck.add(CellSet::block(guessEmptyPos) & cells.Revealed);
    // Numbers nearest to the tested cell come first, equal distances keeping their order. Those
    // added during the loop go to the end unsorted.
    std::stable_sort(toCheck.begin(), toCheck.end(),
                     [=](int a, int b) { return CellSet::distance(a, testCell) < CellSet::distance(b, testCell); });

    // The list grows while it is walked, so its size is read anew each time. It takes a cell only
    // once, which bounds the loop at 96 steps.
    for (int i = 0; i < toCheck.size(); i++) {
        const int cell = toCheck[i];
        if (!IsContextValid(cell, cells)) return false;
        CommitGuessesToSolution(cell, cells);
        // Both are worked out before either is applied. They cannot both hold cells: one needs the
        // unknown cells to fill the number, the other needs it to be full already.
        const CellSet bombs = GetNewKnownBombs(cell, cells), empties = GetNewKnownEmpties(cell, cells);
        cells.know(bombs, &CellSolutions::KnownBomb);
        cells.know(empties, &CellSolutions::KnownEmpty);
        for (const int changed : bombs | empties) {
            const int before = toCheck.size();
            toCheck.add(CellSet::block(changed) & cells.Revealed);
            // Rank counts the deduced cells that brought new numbers into the check, so a low one
            // means a short chain of consequences.
            guess.Rank += toCheck.size() > before;
        }
    }
    return true;
}

// Can the number still be right? Cells assumed safe count as open questions until the assumption is taken over.
bool NativeGridSolver::IsContextValid(int cell, const CellSolutions& cells) const
{
    // A hit mine's 9 is no count, and eight neighbours could never reach it.
    if (number(cell) == SweeperBoard::bomb) return true;
    const CellSet around = CellSet::around(cell), bombs = cells.GuessedBomb | cells.KnownBomb;
    const int sure = (around & bombs).count(), possible = (around & (cells.Unknown - bombs)).count();
    // A 1 beside a known mine and an assumed one has sure = 2 and fails. A 3 with one sure mine
    // and one further unknown cell fails as well, as 1 + 1 < 3.
    return sure <= number(cell) && number(cell) <= sure + possible;
}

// What was assumed about the number's neighbours holds from here on.
void NativeGridSolver::CommitGuessesToSolution(int cell, CellSolutions& cells)
{
    const CellSet block = CellSet::block(cell);
    const CellSet bombs = block & cells.GuessedBomb, empties = block & cells.GuessedEmpty;
    cells.know(bombs, &CellSolutions::KnownBomb);
    cells.know(empties, &CellSolutions::KnownEmpty);
    cells.GuessedBomb -= bombs;
    cells.GuessedEmpty -= empties;
}

CellSet NativeGridSolver::GetNewKnownBombs(int cell, const CellSolutions& cells) const
{
    const CellSet block = CellSet::block(cell), unknown = block & cells.Unknown;
    // The check is needed because the block includes the cell itself: a hit mine with eight mines
    // or unknown cells around it would reach 9 and match.
    const bool isHit = number(cell) == SweeperBoard::bomb; // tells nothing about its neighbours
    return !isHit && (block & cells.KnownBomb).count() + unknown.count() == number(cell) ? unknown : CellSet();
}

CellSet NativeGridSolver::GetNewKnownEmpties(int cell, const CellSolutions& cells) const
{
    const CellSet block = CellSet::block(cell);
    return number(cell) > 0 && (block & cells.KnownBomb).count() == number(cell) ? block & cells.Unknown : CellSet();
}

std::optional<NativeGridSolver::RankedSolution> NativeGridSolver::TrySolvingTwoUnknownsByGuessing(int cell)
{
    const CellSet unknown = CellSet::around(cell) & solution.Unknown;
    // The solution may have moved on since the cells were collected, so the count is taken again.
    if (unknown.count() != 2) return {};
    const int first = *unknown.begin(), second = *(unknown - CellSet(first)).begin();
    Guess guess, other;
    const bool isValid = IsGuessValid(cell, first, second, guess);
    const bool isOtherValid = IsGuessValid(cell, second, first, other);
    // When both ways work out, the numbers do not decide between them.
    if (isValid && isOtherValid) return {};
    const Guess& taken = isValid ? guess : other;
    IsBombCountRelevant |= taken.isBombCountAFactor;
    return taken;
}

std::optional<NativeGridSolver::RankedSolution>
NativeGridSolver::TryToGuessLowestRankSolution(CellSet cellsWithTwoUnknowns)
{
    std::optional<RankedSolution> lowest;
    // On equal rank the lower cell number stays. The result is only returned; the solution is not
    // changed here.
    for (const int cell : cellsWithTwoUnknowns)
        if (const auto found = TrySolvingTwoUnknownsByGuessing(cell); found && (!lowest || found->Rank < lowest->Rank))
            lowest = found;
    return lowest;
}

void NativeGridSolver::GuessAllCellsWithTwoUnknowns(CellSet cellsWithTwoUnknowns)
{
    // Each result is taken over at once, so later cells start from it, unlike in the search for
    // the lowest rank.
    for (const int cell : cellsWithTwoUnknowns)
        if (const auto found = TrySolvingTwoUnknownsByGuessing(cell)) solution = found->SolutionCells;
    if (IsBombCountRelevant) engine::Log::debug("IsBombCountRelevent:true");
    // With as many mines known as were placed, whatever is still unknown must be safe, even far
    // from any open number.
    if (solution.KnownBomb.count() == gridState.BombsPlaced)
        solution.know(solution.Unknown, &CellSolutions::KnownEmpty);
}
