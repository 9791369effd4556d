// Ways to choose a tap in Merge Game, by what a player sees of the board.
#pragma once
#include "tests/games/mergegame/MergePlayer.hpp"
#include <algorithm>

namespace MergeTaps {

// What a player sees of a board.
struct Sight {
    struct Block {
        int kind = -1; // the same touch as a group; below 0 nothing can be tapped
        bool isSpecial = false, isWanted = false, isFixed = false;
    };
    MatchCellTable<Block> blocks;
    int cols, rows;
};
constexpr int specialKind = 99;

inline Sight see(const MergePlayer& player)
{
    const MatchGameGrid& grid = *player.grid;
    Sight sight{{grid.cols, grid.rows}, grid.cols, grid.rows};
    for (int col = 0; col < grid.cols; col++)
        for (int row = 0; row < grid.rows; row++) {
            const MatchTile* tile = grid.getTile({col, row});
            Sight::Block& block = sight.blocks[MatchCell(col, row)];
            block.isFixed = !tile || !tile->model->canMove;
            if (!tile) continue;
            block.isSpecial = tile->model->isPowerup();
            block.isWanted = player.controller->currentGoal.isActiveGoalTile(*tile->model);
            if (block.isSpecial || tile->model->canMerge)
                block.kind = block.isSpecial ? specialKind : int(tile->model->type);
        }
    return sight;
}

// A group, and what a tap on it would do.
struct Tap {
    std::vector<MatchCell> cells;
    int wanted = 0; // goal blocks that it takes or hits
    bool isSpecial = false;
    int size() const { return int(cells.size()); }
    int blocks() const { return isSpecial ? 0 : size(); }
    int specials() const { return isSpecial ? size() : 0; }
    float made() const { return blocks() >= 9 ? 6 : blocks() >= 5 ? 2 : 0; } // points for the star bar
};

inline Tap groupAt(const Sight& sight, MatchCell start, MatchCellTable<unsigned char>& seen)
{
    const Sight::Block& first = sight.blocks[start];
    Tap tap{.cells = {start}, .isSpecial = first.isSpecial};
    seen[start] = true;
    for (std::size_t i = 0; i < tap.cells.size(); i++) {
        bool isWanted = sight.blocks[tap.cells[i]].isWanted;
        for (const MatchCell step : {MatchCell(0, 1), {1, 0}, {0, -1}, {-1, 0}}) {
            const MatchCell next = tap.cells[i] + step;
            if (next.x < 0 || next.y < 0 || next.x >= sight.cols || next.y >= sight.rows) continue;
            const Sight::Block& block = sight.blocks[next];
            isWanted |= block.isWanted && block.kind < 0; // a crate beside it
            if (seen[next] || block.kind != first.kind) continue;
            seen[next] = true;
            tap.cells.push_back(next);
        }
        tap.wanted += isWanted;
    }
    return tap;
}

inline std::vector<Tap> allTaps(const Sight& sight)
{
    MatchCellTable<unsigned char> seen(sight.cols, sight.rows);
    std::vector<Tap> taps;
    for (int col = 0; col < sight.cols; col++)
        for (int row = 0; row < sight.rows; row++) {
            if (seen[MatchCell(col, row)] || sight.blocks[MatchCell(col, row)].kind < 0) continue;
            Tap tap = groupAt(sight, {col, row}, seen);
            if (tap.isSpecial || tap.size() > 1) taps.push_back(std::move(tap));
        }
    return taps;
}

template <class Worth> MatchCell best(const std::vector<Tap>& taps, Worth worth)
{
    return taps.empty() ? MatchCell(0) : std::ranges::max_element(taps, {}, worth)->cells.front();
}

// The board after a tap, as far as anybody can know: what lies above falls, and new blocks are unknown.
inline Sight after(Sight sight, const Tap& tap)
{
    constexpr Sight::Block none{};
    for (const MatchCell cell : tap.cells) sight.blocks[cell] = none;
    if (tap.made() > 0) sight.blocks[tap.cells.front()] = {.kind = specialKind, .isSpecial = true};
    for (int col = 0; col < sight.cols; col++)
        for (int row = 0, free = 0; row < sight.rows; row++) {
            Sight::Block& block = sight.blocks[MatchCell(col, row)];
            if (block.isFixed) free = row + 1;
            if (block.isFixed || block.kind < 0) continue;
            std::swap(sight.blocks[MatchCell(col, free)], block);
            free++;
        }
    return sight;
}

// A special alone is set off early: it makes room for large groups.
inline float worth(const Tap& tap, float wanted)
{
    if (tap.isSpecial) return tap.size() > 1 ? 2 * float(tap.size()) : 4;
    return 2 * tap.made() + wanted * float(tap.wanted) + 0.05f * float(tap.size());
}
// Makes large groups, and thinks of the next tap, too.
inline MatchCell plan(const MergePlayer& player, float wanted)
{
    constexpr float patience = 0.75f;
    const Sight sight = see(player);
    return best(allTaps(sight), [&](const Tap& tap) {
        float next = 0;
        for (const Tap& other : allTaps(after(sight, tap))) next = std::max(next, worth(other, wanted));
        return worth(tap, wanted) + patience * next;
    });
}
inline MatchCell careful(MergePlayer& player) { return plan(player, 0.25f); }

} // namespace MergeTaps
