/*
 * Sets the board up for a layout and converts between cells, the grid's own units and the world.
 * setupGrid sizes the tables, applies the layout's removed cells and then works out the spacing
 * and the middle of cell 0, 0. Position queries rest on those two values, so they mean nothing
 * before it has run. Each frame, update advances the clock and then moves tiles, actors and hints,
 * in that order.
 */
#include "games/match3/board/MatchGameGrid.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/kit/CellFit.hpp"
#include <algorithm>

using engine::Vec2;
using engine::Vec3;

void MatchGameGrid::created()
{
    constexpr std::size_t usualSpecials = 16;
    gridActors.reserve(usualSpecials);
    offGridActors.reserve(usualSpecials);
    gridPowerups.reserve(usualSpecials);
    Instance = engine::Ref(this);
    // Needs at least one background cell wired in the scene; hints get the same parent as the
    // cells.
    hintTransform = backgroundCells.front()->transform().parent();
    // Noted before any layout can change `cols`.
    baseCols = cols;
}

// The clock goes first, so everything else in the frame sees the new time. Actors wait until
// setupGrid has supplied a delegate.
void MatchGameGrid::update()
{
    clock += engine::Time::delta();
    moveTiles();
    if (gameDelegate) updateActors();
    updateActiveTiles();
    if (isHintsEnabled) updateHints();
}

// ---- set-up

void MatchGameGrid::setupGrid(IMatchGameDelegate* newDel, IMatchScoringDelegate* newScoreDel,
                              const MatchGameBoardLayout* newBoardLayout, const MatchGoalModel& newGoal)
{
    gameDelegate = newDel;
    scoreDelegate = newScoreDel;
    boardLayout = newBoardLayout;
    // Comes before the tables, which are sized from `cols` and `rows`.
    if (boardLayout) convertBackgroundCells(boardLayout->width, boardLayout->height);
    cells.clear();
    for (int col = 0; col < cols; col++)
        for (int row = 0; row < rows; row++) cells.emplace_back(col, row);
    states = {cols, rows, GridState::OpenCanFill};
    tiles = {cols, rows};
    overlays = {cols, rows};
    tileRefillTimer = {cols, rows, 0.};
    for (auto* list : {&activeTiles, &bigTiles, &creeperTiles}) {
        list->clear();
        list->reserve(cells.size());
    }
    colRefills.assign(std::size_t(cols), 0);
    colSpawns.assign(std::size_t(cols), 0);
    columnTops.assign(std::size_t(cols), rows - 1);
    creepDirIndex = creepTileIndex = 0;
    // Starts with every cell, 80 on a board of 8 by 10; removeFromBoard then takes off those that
    // are removed.
    refillTiles = int(cells.size());
    if (boardLayout) {
        if (auto* spawner = MatchTileSpawner::instance->get())
            spawner->setTileAdjust(std::min(newGoal.adjustSwapTiles, boardLayout->adjustTilesSwap),
                                   std::min(newGoal.adjustTapTiles, boardLayout->adjustTilesTap),
                                   boardLayout->setTilesTap);
        applyBoardLayout();
    }
    computeGridSize();
}

void MatchGameGrid::applyBoardLayout()
{
    openCells = rows * cols;
    forEach(boardLayout->removeRows, boardLayout->removeCols, boardLayout->removeCells,
            [this](MatchCell cell) { removeFromBoard(cell); });
    updateBackgroundTextures();
    // Has to follow the removals and precede the search for the tops. A column removed from top to
    // bottom is Solid by then, so its top stays at rows - 1. In a column of 10 rows that lacks its
    // upper two, the top drops from 9 to 7.
    checkSupports();
    for (int col = 0; col < cols; col++) {
        int& top = columnTops[std::size_t(col)];
        while (top > 0 && states[{col, top}] == GridState::OpenPassthru) top--;
    }
}

// A cell may be listed by row, by column and by itself, but counts once: removing row 0 and column
// 0 of 8 by 10 takes away 17 cells, not 18. This works because checkSupports, which changes the
// state to Solid, runs afterwards. Cells off the board are ignored.
void MatchGameGrid::removeFromBoard(MatchCell cell)
{
    if (!indexInRange(cell) || states[cell] == GridState::OpenPassthru) return;
    refillTiles--;
    openCells--;
    states[cell] = GridState::OpenPassthru;
    backgroundCells[std::size_t(cell.x + cell.y * cols)]->object().setActive(false);
}

// What is removed at the bottom of a column holds up the rest.
void MatchGameGrid::checkSupports()
{
    // Climbs from the floor and stops at the first cell that wasn't removed; gaps higher up stay
    // OpenPassthru, and tiles fall through them.
    for (int col = 0; col < cols; col++)
        for (int row = 0; row < rows && states[{col, row}] == GridState::OpenPassthru; row++)
            states[{col, row}] = GridState::Solid;
}

void MatchGameGrid::computeGridSize()
{
    const Vec2 count{float(cols), float(rows)};
    const float size = cellWithin(rect().rect().size(), gridFitParent->rect().size(), cols, rows);
    cellSize = Vec2(size);
    cellSpacing = Vec2(size + gapSz);
    // Centres the board on its own origin: 8 columns with a spacing of 84 put column 0 at -294 and
    // column 7 at 294.
    basePos = Vec3(-(count * 0.5f - 0.5f) * cellSpacing, 0);
    background->setLocalScale(cellSpacing.x * count.x / backgroundSz.x);
    if (!tileClip) return;
    // From below the screen up to just above the top row.
    const float top = basePos.y + (count.y - 0.5f) * cellSpacing.y + clipMargin;
    tileClip->setOffsets(tileClip->offsetMin(), {tileClip->offsetMax().x, top});
    // The tiles' parents hang below the clip, so they are put back on the grid's position after
    // its offsets change; cell positions are in the grid's units.
    for (const auto& tiles : tileClip->object().children()) tiles->transform().setPosition(transform().position());
}

// ---- cells and positions

MatchGameGrid::GridState MatchGameGrid::getState(MatchCell cell) const
{
    return indexInRange(cell) ? states[cell] : GridState::OutsideGrid;
}
MatchTile* MatchGameGrid::getTile(MatchCell cell) const { return indexInRange(cell) ? tiles[cell].get() : nullptr; }
MatchGridOverlay* MatchGameGrid::getOverlay(MatchCell cell) const
{
    return indexInRange(cell) ? overlays[cell].get() : nullptr;
}
bool MatchGameGrid::indexInRange(MatchCell cell) const
{
    return cell.x >= 0 && cell.x < cols && cell.y >= 0 && cell.y < rows;
}

Vec3 MatchGameGrid::localPosition(MatchCell cell) const { return basePos + Vec3(Vec2(cell) * cellSpacing, 0); }
// Halfway between the first and the last cell covered: a 2 by 2 tile at 3, 4 has its middle at
// 3.5, 4.5.
Vec3 MatchGameGrid::localPositionBig(MatchCell cell, MatchCell bigSize) const
{
    return (localPosition(cell) + localPosition(cell + bigSize - 1)) / 2.f;
}
Vec3 MatchGameGrid::worldPosition(MatchCell cell) const { return transform().toWorld(localPosition(cell)); }
Vec3 MatchGameGrid::worldPositionBig(MatchCell cell, MatchCell bigSize) const
{
    return transform().toWorld(localPositionBig(cell, bigSize));
}

// Rounds to the nearest middle: with a spacing of 84, a point 40 to the right of a cell's middle
// is still in that cell, one 44 away is in the next. The result may be negative.
MatchCell MatchGameGrid::cellAt(Vec3 localPos) const
{
    const Vec2 at = Vec2(localPos - basePos) / cellSpacing;
    return {int(std::lround(at.x)), int(std::lround(at.y))};
}
MatchCell MatchGameGrid::gridCellUnbounded(Vec3 worldPos) const { return cellAt(transform().toLocal(worldPos)); }

// When it returns false, `cell` still holds the place off the board, unlike with gridCell.
bool MatchGameGrid::gridCellStrict(Vec3 localPos, MatchCell& cell) const
{
    cell = cellAt(localPos);
    return indexInRange(cell);
}

std::optional<Vec3> MatchGameGrid::boardPoint(Vec2 screenPos) const
{
    return mCam->ray(screenPos).meetsPlane(transform().position());
}

bool MatchGameGrid::gridCell(Vec2 screenPos, MatchCell& cell) const
{
    const auto at = boardPoint(screenPos);
    // Set before the test, so a ray that misses the board's plane gives cell 0, 0 as well.
    cell = MatchCell(0);
    return at && gridCell(*at, cell);
}

bool MatchGameGrid::gridCell(Vec3 worldPos, MatchCell& cell) const
{
    cell = gridCellUnbounded(worldPos);
    for (int axis = 0; axis < 2; axis++) {
        const int count = axis ? rows : cols;
        // Each axis forgives one cell on its own, so a point just off a corner counts as the
        // corner cell. With 8 columns, 8 becomes 7, but 9 stays off the board.
        if (cell[axis] == -1) cell[axis] = 0;
        if (cell[axis] == count) cell[axis] = count - 1;
    }
    const bool isOn = indexInRange(cell);
    if (!isOn) cell = MatchCell(0);
    return isOn;
}

// The limit is the middle of the cell above the column's highest open one, so columns with removed
// tops have a lower limit. The column isn't checked against the board.
bool MatchGameGrid::isAboveColumn(int col, float localY) const
{
    return localY > localPosition({col, columnTops[std::size_t(col)] + 1}).y;
}

// Gives nothing for a name that isn't a pair or for a cell off the board.
std::optional<Vec3> MatchGameGrid::point(std::string_view name) const
{
    const auto cell = engine::parsePair(name);
    if (!cell || !indexInRange(*cell)) return {};
    return worldPosition(*cell);
}

// The board as text, top row first, as the content file has it.
void MatchGameGrid::describe(engine::Description& values) const
{
    std::string text;
    for (int row = rows - 1; row >= 0; row--) {
        for (int col = 0; col < cols; col++) {
            const MatchTile* tile = getTile({col, row});
            // All cells of a big tile refer to it, but just the one at its gridPos prints the
            // letter; the others print a star. Without a tile, an underscore is a cell that can be
            // filled and a dash any other state.
            const bool isRest = tile && tile->gridPos != MatchCell(col, row);
            const GridState state = states[{col, row}];
            text += isRest ? '*' : tile ? tile->model->letter : state == GridState::OpenCanFill ? '_' : '-';
        }
        if (row) text += '/';
    }
    values("board", text);
    values("isStable", isGridStable());
    values("layout", boardLayout ? boardLayout->name : "");
    values("areHintsShown", !activeHints.empty());
}
