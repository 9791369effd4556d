// Cells of the board that deduction works on, 8 columns by 12 rows. A cell is a number: row x 8 + column, row 0 below.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include <array>
#include <bit>
#include <cstdint>
#include <iterator>

// Any of the cells, a bit each: what the solver asks for every cell (how many of its neighbours are unknown?) is one
// step for the machine. Goes through them from the lowest number up, which is row by row from below.
class CellSet {
public:
    static constexpr int cols = 8, rows = 12, cells = cols * rows;

    constexpr CellSet() = default;
    constexpr explicit CellSet(int cell) { add(cell); }

    constexpr bool has(int cell) const { return (half(cell) >> (cell % 64)) & 1; }
    constexpr void add(int cell) { half(cell) |= std::uint64_t(1) << (cell % 64); }
    constexpr bool any() const { return low | high; }
    constexpr int count() const { return std::popcount(low) + std::popcount(high); }

    constexpr CellSet operator|(CellSet o) const { return {low | o.low, high | o.high}; }
    constexpr CellSet operator&(CellSet o) const { return {low & o.low, high & o.high}; }
    constexpr CellSet operator-(CellSet o) const { return {low & ~o.low, high & ~o.high}; }
    constexpr CellSet& operator|=(CellSet o) { return *this = *this | o; }
    constexpr CellSet& operator-=(CellSet o) { return *this = *this - o; }
    constexpr bool operator==(const CellSet&) const = default;

    class Iterator;
    constexpr Iterator begin() const;
    constexpr std::default_sentinel_t end() const { return {}; }

    static constexpr CellSet all() { return {~std::uint64_t(0), 0xFFFFFFFF}; }
    static constexpr CellSet around(int cell); // its up to eight neighbours
    static constexpr CellSet block(int cell);  // the same with the cell itself
    static constexpr int cellAt(GridPosition at) { return at.row * cols + at.col; }
    static constexpr GridPosition positionOf(int cell) { return {cell % cols, cell / cols}; }
    static constexpr int distance(int a, int b) // squared
    {
        const int col = a % cols - b % cols, row = a / cols - b / cols;
        return col * col + row * row;
    }

private:
    constexpr CellSet(std::uint64_t low, std::uint64_t high) : low(low), high(high) {}
    constexpr std::uint64_t& half(int cell) { return cell < 64 ? low : high; }
    constexpr std::uint64_t half(int cell) const { return cell < 64 ? low : high; }
    std::uint64_t low = 0, high = 0;
};

class CellSet::Iterator {
public:
    constexpr explicit Iterator(CellSet left) : left(left) {}
    constexpr int operator*() const { return left.low ? std::countr_zero(left.low) : 64 + std::countr_zero(left.high); }
    constexpr Iterator& operator++()
    {
        std::uint64_t& half = left.low ? left.low : left.high;
        half &= half - 1;
        return *this;
    }
    constexpr bool operator==(std::default_sentinel_t) const { return !left.any(); }

private:
    CellSet left;
};
constexpr CellSet::Iterator CellSet::begin() const { return Iterator(*this); }

inline constexpr std::array<CellSet, CellSet::cells> neighborhoods = [] {
    std::array<CellSet, CellSet::cells> all{};
    for (int cell = 0; cell < CellSet::cells; cell++)
        for (int other = 0; other < CellSet::cells; other++) {
            const int rows = cell / CellSet::cols - other / CellSet::cols;
            const int cols = cell % CellSet::cols - other % CellSet::cols;
            if (other != cell && rows * rows <= 1 && cols * cols <= 1) all[std::size_t(cell)].add(other);
        }
    return all;
}();
constexpr CellSet CellSet::around(int cell) { return neighborhoods[std::size_t(cell)]; }
constexpr CellSet CellSet::block(int cell) { return around(cell) | CellSet(cell); }

// Cells in the order in which they came, each of them once.
class CellList {
public:
    void add(int cell)
    {
        if (members.has(cell)) return;
        members.add(cell);
        order[std::size_t(length++)] = std::uint8_t(cell);
    }
    void add(CellSet cells)
    {
        for (const int cell : cells) add(cell);
    }
    bool has(int cell) const { return members.has(cell); }
    const CellSet& set() const { return members; }
    int size() const { return length; }
    int operator[](int index) const { return order[std::size_t(index)]; }
    std::uint8_t* begin() { return order.data(); }
    std::uint8_t* end() { return order.data() + length; }
    const std::uint8_t* begin() const { return order.data(); }
    const std::uint8_t* end() const { return order.data() + length; }

private:
    std::array<std::uint8_t, CellSet::cells> order;
    CellSet members;
    int length = 0;
};
