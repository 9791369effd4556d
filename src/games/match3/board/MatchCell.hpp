// Places on the board: column and row, counted from the lower left.
#pragma once
#include <glm/vec2.hpp>
#include <vector>

using MatchCell = glm::ivec2;
inline constexpr MatchCell noCell{-1, -1};

// One value for each cell of a board.
template <class T> class MatchCellTable {
public:
    MatchCellTable() = default;
    MatchCellTable(int cols, int rows, T first = {}) : height(rows), values(std::size_t(cols * rows), first) {}

    // Like a new one, in the same memory.
    void reset(int cols, int rows, T first = {})
    {
        height = rows;
        values.assign(std::size_t(cols * rows), first);
    }

    bool operator==(const MatchCellTable&) const = default;
    decltype(auto) operator[](MatchCell cell) { return values[std::size_t(cell.x * height + cell.y)]; }
    decltype(auto) operator[](MatchCell cell) const { return values[std::size_t(cell.x * height + cell.y)]; }

private:
    int height = 0;
    std::vector<T> values;
};
