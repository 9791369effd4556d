/*
 * Lays out a board from a seed and answers questions about it. The mines are placed first and the
 * numbers counted afterwards, since a number depends on all the mines around its cell.
 */
#include "games/sweeper/board/SweeperBoard.hpp"
#include "core/chance/MatchRandom.hpp"

const char* nameOf(SweeperBoardDifficulty difficulty)
{
    constexpr const char* names[] = {"Easy", "Intermediate", "Hard", "Expert", "Master", "All"};
    return names[int(difficulty)];
}

void SweeperBoard::SetupBoardStateRandom(int targetBombCount)
{
    Seed = MultiplayerModel::Random::ValueInt();
    SetupBoardStateWithSeed(Seed, targetBombCount);
}

void SweeperBoard::SetupBoardStateWithSeed(int seed, int targetBombCount)
{
    // Restarting the sequence for each board makes the layout depend on seed, size and mine count
    // alone, not on boards made before.
    placeMinesRandomSequence.setSeed(seed);
    boardState = {cols, rows};
    isTileRevealed = {cols, rows};
    PlaceRandomBombs(targetBombCount);
    PopulateBombCounts();
}

void SweeperBoard::PlaceRandomBombs(int targetBombCount)
{
    for (int bombsPlaced = 0; bombsPlaced < targetBombCount;) {
        // Cells are numbered row by row: with 8 columns, 19 is column 3, row 2. A cell that
        // already has a mine is drawn again, so the loop ends only if there is room for them all.
        const int cell = int(placeMinesRandomSequence.next() * float(rows) * float(cols));
        if (IsBomb(cell % cols, cell / cols)) continue;
        boardState(cell % cols, cell / cols) = bomb;
        bombsPlaced++;
    }
}

void SweeperBoard::PopulateBombCounts()
{
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++)
            if (!IsBomb(col, row)) boardState(col, row) = GetBombCount(col, row);
}

int SweeperBoard::BombsPlaced() const
{
    int count = 0;
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) count += IsBomb(col, row);
    return count;
}

int SweeperBoard::GetBombCount(int col, int row) const
{
    int count = 0;
    ForEachNeighbor({col, row}, [&](GridPosition cell) { count += IsBomb(cell.col, cell.row); });
    // The visit includes the cell itself, so its own mine is taken off again.
    return count - IsBomb(col, row);
}

bool SweeperBoard::IsBoardSolved() const
{
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++)
            if (!IsBomb(col, row) && !isTileRevealed(col, row)) return false;
    return true;
}
