// What is known about one cell. The solvers think in sets of cells; this is how they tell others what they have found.
#pragma once
#include "games/sweeper/board/CellSet.hpp"
#include <span>

struct CellSolutionContext {
    enum SolutionFlag {
        None = 0,
        Unknown = 1,       // neither open nor deduced
        Revealed = 2,      // open, also if only the solver has opened it
        KnownBomb = 4,     // with Revealed: a mine that was hit
        KnownEmpty = 8,    // safe, and still hidden
        PossibleBomb = 16, // no rule tells it yet
        GuessedEmpty = 32, // assumed, beside Unknown
        GuessedBomb = 64
    };
    static constexpr int rows = CellSet::rows, cols = CellSet::cols;
    static constexpr int neighbors = 8; // by local index: in reading order from the row below

    int SolutionFlags = None;
    int BombCount = 0; // the board's number, 9 = a mine; of hidden cells, too
    int row = 0, col = 0, cellIndex = 0;

    void PopulateIndexes(int index, int colsOfBoard)
    {
        cellIndex = index;
        row = index / colsOfBoard;
        col = index % colsOfBoard;
    }
    bool IsFlagSet(int flags) const { return (SolutionFlags & flags) == flags; } // every one of them
    void SetFlag(int flags) { SolutionFlags |= flags; }
    void UnsetFlag(int flags) { SolutionFlags &= ~flags; }

    bool IsNeighbor(int neighborIndex) const
    {
        return neighborIndex >= 0 && neighborIndex < CellSet::cells && CellSet::around(cellIndex).has(neighborIndex);
    }
    bool TryGetLocalNeighborIndex(int neighborIndex, int& localIndex) const
    {
        localIndex = -1;
        if (!IsNeighbor(neighborIndex)) return false;
        const int inBlock = 3 * (neighborIndex / cols - row + 1) + neighborIndex % cols - col + 1;
        localIndex = inBlock < neighbors / 2 ? inBlock : inBlock - 1; // the cell itself lies in the middle
        return true;
    }
    // Eight places a cell, 1 for a possible mine.
    bool IsPossibleBomb(int neighborIndex, std::span<const int> possibleBombCells) const
    {
        int local;
        return TryGetLocalNeighborIndex(neighborIndex, local) &&
               possibleBombCells[std::size_t(cellIndex * neighbors + local)] == 1;
    }
};

namespace CellExtentions {
inline GridPosition ToGridPosition(const CellSolutionContext& cell) { return {cell.col, cell.row}; }
} // namespace CellExtentions
