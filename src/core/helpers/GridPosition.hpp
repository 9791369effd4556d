// A cell of a board, by column and row. Usable as a key of maps.
#pragma once
#include <cstdint>
#include <functional>
#include <string>

struct GridPosition {
    int col = 0, row = 0;

    bool operator==(const GridPosition&) const = default;
    int GetHashCode() const { return int(std::uint32_t(col) * 0xA5555529u + std::uint32_t(row) + 0x521F7BD4u); }
    std::string ToString() const { return "< col = " + std::to_string(col) + ", row = " + std::to_string(row) + ">"; }
};

template <> struct std::hash<GridPosition> {
    std::size_t operator()(const GridPosition& cell) const { return std::uint32_t(cell.GetHashCode()); }
};
