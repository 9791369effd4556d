// Where the mines of a round lie, and which cells it has counted as open. The solvers read it, the grid of tiles shows
// it. The same seed gives the same board on every device.
#pragma once
#include "core/chance/SeededRandomSequence.hpp"
#include "core/helpers/GridPosition.hpp"
#include <algorithm>
#include <vector>

enum class SweeperBoardDifficulty { Easy, Intermediate, Hard, Expert, Master, All };
const char* nameOf(SweeperBoardDifficulty difficulty);

// One value a cell, by column and row.
template <class T> class CellMatrix {
public:
    CellMatrix() = default;
    CellMatrix(int cols, int rows) : cols(cols), values(std::size_t(cols * rows)) {}
    auto operator()(int col, int row) -> typename std::vector<T>::reference { return values[index(col, row)]; }
    auto operator()(int col, int row) const -> typename std::vector<T>::const_reference
    {
        return values[index(col, row)];
    }
    const std::vector<T>& all() const { return values; }

private:
    std::size_t index(int col, int row) const { return std::size_t(row * cols + col); }
    int cols = 0;
    std::vector<T> values;
};

class SweeperBoard {
public:
    static constexpr int bomb = 9;

    int rows = 10, cols = 8;         // row 0 is the lowest
    CellMatrix<int> boardState;      // the mines around the cell, 0 to 8; or `bomb`
    CellMatrix<bool> isTileRevealed; // the round has counted it
    int Seed = 0;                    // of the last board from SetupBoardStateRandom

    void SetupBoardStateRandom(int targetBombCount); // draws one number from the match stream
    void SetupBoardStateWithSeed(int seed, int targetBombCount);
    void PlaceRandomBombs(int targetBombCount); // fewer than there are cells
    void PopulateBombCounts();
    int GetBombCount(int col, int row) const; // in the up to eight cells around
    int BombsPlaced() const;
    bool IsBomb(int col, int row) const { return boardState(col, row) == bomb; }
    bool IsBoardSolved() const; // every cell without a mine is open

    // The cell itself and those around it, row by row from below.
    template <class Visit> void ForEachNeighbor(GridPosition cellPos, const Visit& onVisitNeighbor) const
    {
        for (int row = std::max(cellPos.row - 1, 0); row <= std::min(cellPos.row + 1, rows - 1); row++)
            for (int col = std::max(cellPos.col - 1, 0); col <= std::min(cellPos.col + 1, cols - 1); col++)
                onVisitNeighbor(GridPosition{col, row});
    }

private:
    SeededRandomSequence placeMinesRandomSequence{20};
};
