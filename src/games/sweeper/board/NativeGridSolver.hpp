// Finds out which hidden cells are certainly mines and which are certainly safe, from what is open. Never guesses at
// random and draws nothing: the same board gives the same answer on every device.
#pragma once
#include "games/sweeper/board/CellSet.hpp"
#include <optional>

class SweeperBoard;

// The solvers' own copy of a board. What they open in it stays between them.
struct NativeGridState {
    std::array<std::uint8_t, CellSet::cells> BombCount{}; // around the cell, 0 to 8; 9 = a mine itself
    CellSet IsRevealed;
    int BombsPlaced = 0;

    void Initialize(const SweeperBoard& gameGrid);
    CellList FloodFillFrom(int cell) const; // what opening the cell uncovers, depth first

private:
    void addFlood(int cell, CellList& floodedCells) const;
};

// What is known, by cell. A cell starts as Unknown or Revealed; a mine that was hit is Revealed and KnownBomb. What is
// deduced is Unknown no more; what is only assumed still is.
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

    // One run of deduction, from what is open now: by single numbers, or also by numbers beside each other.
    void IdentifySolutionCells() { deduce(false); }
    void IdentifySolutionCellsRank2() { deduce(true); }
    bool IsSolved() const { return (solution.KnownBomb | solution.Revealed) == CellSet::all(); }
    const CellSolutions& Solution() const { return solution; }
    void SetCellSolutions(const CellSolutions& cells) { solution = cells; }

    // Where the rules are stuck: one of a number's last two hidden neighbours is the mine. Both placements are followed
    // through the numbers around them; if only one can be, it is taken. Its rank tells how far one has to look.
    struct RankedSolution {
        int Rank = 1;
        CellSolutions SolutionCells;
    };
    CellSet RevealedCellsWithTwoUnknownNeighbors() const;
    std::optional<RankedSolution> TrySolvingTwoUnknownsByGuessing(int cell) const;
    std::optional<RankedSolution> TryToGuessLowestRankSolution(CellSet cellsWithTwoUnknowns) const;
    // Takes over all that can be resolved, each on top of those before it.
    void GuessAllCellsWithTwoUnknowns(CellSet cellsWithTwoUnknowns);

private:
    struct Guess : RankedSolution {
        bool isValid = true;
    };
    Guess tryPlacement(int testCell, int guessBomb, int guessEmpty) const;
    bool IsContextValid(int cell, const CellSolutions& cells) const;
    CellSet deduceAround(int cell, CellSolutions& cells) const;

    void deduce(bool isRank2Enabled);
    bool learn(CellSet cells, CellSet CellSolutions::*as);
    CellSet knownBombs() const;
    CellSet knownEmpties() const;
    CellSet lastSafeCells() const;
    CellSet cellsBesideTheLastBomb() const;
    template <class Rule> CellSet compareNeighbors(const Rule& rule) const;

    int number(int cell) const { return gridState.BombCount[std::size_t(cell)]; }

    const NativeGridState& gridState;
    CellSolutions solution;
};
