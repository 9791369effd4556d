// Finds out which hidden cells are certainly mines and which are certainly safe, from what is open. Never guesses at
// random and draws nothing: the same board gives the same answer on every device.
#pragma once
#include "games/sweeper/board/CellSolutionContext.hpp"
#include <optional>
#include <vector>

class SweeperBoard;

// The solvers' own copy of a board. What they open in it stays between them.
struct NativeGridState {
    static constexpr int Rows = CellSet::rows, Cols = CellSet::cols, CellCount = CellSet::cells;

    std::array<std::uint8_t, CellSet::cells> BombCount{}; // around the cell, 0 to 8; 9 = a mine itself
    CellSet IsRevealed;
    int BombsPlaced = 0;

    void Initialize(const SweeperBoard& gameGrid);
    CellList FloodFillFrom(int cell) const; // what opening the cell uncovers, depth first

private:
    void addFlood(int cell, CellList& floodedCells) const;
};

// The cells that have a flag; see CellSolutionContext. A cell starts as Unknown or Revealed. What is deduced is Unknown
// no more; what is only assumed still is.
struct CellSolutions {
    CellSet Unknown, Revealed, KnownBomb, KnownEmpty, GuessedEmpty, GuessedBomb;

    void know(CellSet cells, CellSet CellSolutions::*as)
    {
        Unknown -= cells;
        this->*as |= cells;
    }
};

class NativeGridSolver {
public:
    explicit NativeGridSolver(const NativeGridState& gridState) : gridState(gridState) {} // which must outlive it

    bool IsBombCountRelevant = false; // a guess was decided by how many mines there are on the whole board

    // One run of deduction, from what is open now: by single numbers, or also by numbers beside each other.
    void IdentifySolutionCells() { RunJobs(false); }
    void IdentifySolutionCellsRank2() { RunJobs(true); }
    bool IsSolved() const;
    const CellSolutions& Solution() const { return solution; }
    void SetCellSolutions(const CellSolutions& cells) { solution = cells; }
    std::vector<CellSolutionContext> PopulateManagedSolutionList() const; // the same cell by cell

    // Where the rules are stuck: one of a number's last two hidden neighbours is the mine. Both placements are followed
    // through the numbers around them; if only one can be, it is taken. Its rank tells how far one has to look.
    struct RankedSolution {
        int Rank = 1;
        CellSolutions SolutionCells;
    };
    CellSet GetRevealedCellsWithTwoUnknownNeighbors() const;
    std::optional<RankedSolution> TrySolvingTwoUnknownsByGuessing(int cell);
    std::optional<RankedSolution> TryToGuessLowestRankSolution(CellSet cellsWithTwoUnknowns);
    // Takes over all that can be resolved, each on top of those before it.
    void GuessAllCellsWithTwoUnknowns(CellSet cellsWithTwoUnknowns);

private:
    struct Guess : RankedSolution {
        bool isBombCountAFactor = false; // it would need more mines than there are
    };
    bool IsGuessValid(int testCell, int guessBombPos, int guessEmptyPos, Guess& guess) const;
    bool followGuess(int testCell, int guessBombPos, int guessEmptyPos, Guess& guess) const;
    bool IsContextValid(int cell, const CellSolutions& cells) const;
    static void CommitGuessesToSolution(int cell, CellSolutions& cells);
    CellSet GetNewKnownBombs(int cell, const CellSolutions& cells) const;
    CellSet GetNewKnownEmpties(int cell, const CellSolutions& cells) const;

    // Each job judges all cells on the same knowledge, and only then adds what it has found. It returns whether there
    // was anything. A board is so few bits that no job is worth a thread of its own.
    void RunJobs(bool isRank2Enabled);
    void PopulateGridSolutionsJob();
    bool MarkKnownBombsJob();
    bool MarkKnownEmptiesJob();
    bool MarkKnownEmptiesPhase2Job();
    bool MarkKnownEmptiesPhase3Job();
    bool mark(CellSet cells, CellSet CellSolutions::*as);
    template <class Rule> CellSet compareNeighbors(const Rule& rule) const;

    int number(int cell) const { return gridState.BombCount[std::size_t(cell)]; }

    const NativeGridState& gridState;
    CellSolutions solution;
};
