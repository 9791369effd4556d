/*
 * Picks the goal and the board for a round, copies one board's set-up into another and orders
 * boards by name. Random picks come from the shared match stream, so a draw here shifts whatever
 * is drawn after it. A catalog holds pointers to its layouts, and getLayoutIndex finds them again
 * by address, not by content.
 */
#include "games/match3/board/MatchGameBoardLayout.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Log.hpp"
#include <algorithm>
#include <strings.h>

const MatchGoalModel* MatchGameBoardLayout::randomGoal(bool isMultiEntry, bool isEasyMode) const
{
    if (goalSet) return goalSet->randomGoal(isMultiEntry, isEasyMode);
    return goals.at(std::size_t(MultiplayerModel::Random::Range(0, int(goals.size()))));
}

const MatchGoalModel* MatchGameBoardLayout::firstGoal() const
{
    if (goalSet) return goalSet->firstGoal();
    return goals.empty() ? nullptr : goals.front();
}

// The name, the colour adjustments, the easy mode note and the point and move settings of `other`
// stay as they were. Goals are copied as pointers, so both layouts refer to the same models.
void MatchGameBoardLayout::copyTo(MatchGameBoardLayout& other) const
{
    other.width = width, other.height = height;
    other.goalSet = goalSet;
    other.goals = goals;
    other.spawnBlocks = spawnBlocks;
    other.removeCells = removeCells, other.removeRows = removeRows, other.removeCols = removeCols;
    other.overlayCells = overlayCells, other.overlayRows = overlayRows, other.overlayCols = overlayCols;
    other.blockCells = blockCells, other.blockRows = blockRows, other.blockCols = blockCols;
}

int MatchGameBoardLayout::CompareByName(const MatchGameBoardLayout& a, const MatchGameBoardLayout& b)
{
    return strcasecmp(a.name.c_str(), b.name.c_str());
}

const MatchGameBoardLayout* MatchGameBoardLayoutCatalog::getLayout(int version, int which) const
{
    if (version != gameVersion) {
        engine::Log::error("Need to support alternate versions");
        return nullptr;
    }
    // Tested before the draw, so an empty catalog takes nothing from the random stream. An index
    // past the end makes at() throw.
    if (layouts.empty()) return nullptr;
    if (which < 0) which = MultiplayerModel::Random::Range(0, int(layouts.size()));
    return layouts.at(std::size_t(which));
}

int MatchGameBoardLayoutCatalog::getLayoutIndex(const MatchGameBoardLayout* layout) const
{
    const auto found = std::ranges::find(layouts, layout);
    return found == layouts.end() ? -1 : int(found - layouts.begin());
}
