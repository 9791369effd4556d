// Boards written as text, row by row from the top: "*" a mine, "x" one that was hit, "." a hidden and "o" an open cell.
// Rows may be left out at the top: they are hidden and without mines.
#pragma once
#include "games/sweeper/board/CellSet.hpp"
#include "games/sweeper/board/SweeperBoard.hpp"
#include <sstream>
#include <string>

inline void write(const std::string& text, SweeperBoard& board)
{
    board.boardState = {board.cols, board.rows};
    board.isTileRevealed = {board.cols, board.rows};
    std::istringstream lines(text);
    std::vector<std::string> rows;
    for (std::string line; lines >> line;) rows.insert(rows.begin(), line);
    for (int row = 0; row < int(rows.size()); row++)
        for (int col = 0; col < board.cols; col++) {
            const char sign = rows[std::size_t(row)].at(std::size_t(col));
            if (sign == '*' || sign == 'x') board.boardState(col, row) = SweeperBoard::bomb;
            board.isTileRevealed(col, row) = sign == 'o' || sign == 'x';
        }
    board.PopulateBombCounts();
}

inline SweeperBoard boardOf(const std::string& text)
{
    SweeperBoard board;
    board.rows = CellSet::rows;
    write(text, board);
    return board;
}
