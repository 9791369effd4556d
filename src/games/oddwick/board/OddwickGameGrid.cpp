#include "games/oddwick/board/OddwickGameGrid.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Numbers.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include <algorithm>
#include <numeric>

using namespace engine;
using Kind = OddwickTileModel::Type;

void OddwickGameGrid::setupGrid(IOddwickGameDelegate& newGameDelegate, IOddwickScoringDelegate& newScoreDelegate)
{
    gameDelegate = &newGameDelegate;
    scoreDelegate = &newScoreDelegate;
    clearBoard();
}

void OddwickGameGrid::clearBoard()
{
    for (Tile& tile : tiles) {
        if (tile) tile->object().setActive(false);
        tile = nullptr;
    }
    for (const auto& leaving : {animParent, riseParent})
        for (std::size_t i = leaving->childCount(); i-- > 0;) leaving->child(i).object().setActive(false);
    activeWanders.clear();
    activeJumpers.clear();
    clearHighlight();
}

// The draws and their order belong to the board: both players of a match must get the same. The second shuffle has no
// other use.
void OddwickGameGrid::fillRandom(const std::vector<const Model*>& startingTiles)
{
    std::array<std::size_t, rows * cols> orders, unused{};
    std::iota(orders.begin(), orders.end(), 0);
    Tools::ShuffleList(orders);
    Tools::ShuffleList(unused);
    for (std::size_t i = 0; i < orders.size(); i++) {
        if (orders[i] >= startingTiles.size()) continue;
        OddwickTile& tile = spawner().spawnShape(*startingTiles[orders[i]]);
        addTile(cellOf(i), tile);
        tile.animateSpawn(int(orders[i]));
    }
}

// ---- cells

bool OddwickGameGrid::indexInRange(GridPosition cell)
{
    return cell.col >= 0 && cell.col < cols && cell.row >= 0 && cell.row < rows;
}

OddwickTile* OddwickGameGrid::getTile(GridPosition cell) const
{
    return indexInRange(cell) ? tiles[indexOf(cell)].get() : nullptr;
}

Vec3 OddwickGameGrid::worldPosition(GridPosition cell) const
{
    return transform().toWorld(Vec3(firstCell + pitch * Vec2(cell.col, cell.row), 0));
}

GridPosition OddwickGameGrid::nearestCell(Vec2 local)
{
    const Vec2 at = (local - firstCell) / pitch;
    const auto snapped = [](float place, int count) {
        const int cell = int(roundHalfEven(place));
        return cell == -1 ? 0 : cell == count ? count - 1 : cell;
    };
    return {snapped(at.x, cols), snapped(at.y, rows)};
}

GridPosition OddwickGameGrid::cellUnder(Vec2 screen) const
{
    return nearestCell(Camera::toRectangle(rect(), screen, mCam.get()));
}

GridPosition OddwickGameGrid::gridCellForTile(const OddwickTile& tile) const
{
    return nearestCell(transform().toLocal(tile.transform().position()));
}

// ---- pieces come and go

bool OddwickGameGrid::canPlaceTile(const OddwickTile& tile, GridPosition cell) const
{
    return indexInRange(cell) && (!getTile(cell) || tile.isA(Kind::DamageAny));
}

void OddwickGameGrid::addTile(GridPosition cell, OddwickTile& tile)
{
    OddwickTile* placed = &tile;
    if (tile.model->modelToPlace) {
        placed = &spawner().spawnShape(*tile.model->modelToPlace);
        tile.collectAtPos(*animParent, worldPosition(cell));
    }
    put(cell, *placed, true);
    if (placed->isA(Kind::Wanderer)) activeWanders.emplace_back(placed);
    if (placed->isA(Kind::Jumper)) activeJumpers.emplace_back(placed);
    scoreDelegate->tilePlaced(cell, *placed);
}

void OddwickGameGrid::put(GridPosition cell, OddwickTile& tile, bool animated)
{
    tiles[indexOf(cell)] = tile;
    tile.addToGrid(*this, cell, animated);
    sortColumn(cell.col);
}

void OddwickGameGrid::takeOff(const OddwickTile& tile)
{
    tiles[indexOf(tile.gridPos)] = nullptr;
    for (auto* mobs : {&activeWanders, &activeJumpers})
        std::erase_if(*mobs, [&](const Tile& mob) { return mob == &tile; });
}

void OddwickGameGrid::clearCell(GridPosition cell)
{
    OddwickTile& tile = *getTile(cell);
    takeOff(tile);
    tile.collect(*animParent, false);
}

void OddwickGameGrid::collapseCells(GridPosition cell, GridPosition target, int order)
{
    OddwickTile& tile = *getTile(cell);
    takeOff(tile);
    tile.collapse(worldPosition(target), order);
}

void OddwickGameGrid::damageTile(OddwickTile& tile)
{
    const GridPosition cell = tile.gridPos;
    takeOff(tile);
    tile.collect(*animParent, true);
    if (!tile.model->modelOnDamage) return scoreDelegate->scoreTileDamage(cell, tile);
    OddwickTile& left = spawner().spawnShape(*tile.model->modelOnDamage);
    scoreDelegate->scoreTileMergeCreate(cell, left);
    addTile(cell, left);
}

void OddwickGameGrid::moveTile(OddwickTile& tile, GridPosition cell)
{
    tiles[indexOf(tile.gridPos)] = nullptr;
    tiles[indexOf(cell)] = tile;
    tile.moveTo(worldPosition(cell), cell);
}

// ---- what lies there

OddwickRankRange OddwickGameGrid::getTileRange() const
{
    OddwickRankRange range;
    for (const Tile& tile : tiles)
        if (tile && tile->isA(Kind::Type1)) range.include(tile->model->rank);
    return range;
}

int OddwickGameGrid::countOpenCells() const { return int(std::count(tiles.begin(), tiles.end(), Tile())); }

std::vector<Ref<OddwickTile>> OddwickGameGrid::tilesOf(Model::Type type) const
{
    std::vector<Tile> found;
    for (int col = 0; col < cols; col++)
        for (int row = 0; row < rows; row++)
            if (OddwickTile* tile = getTile({col, row}); tile && tile->isA(type)) found.emplace_back(tile);
    return found;
}

// ---- how it looks

void OddwickGameGrid::highlightCell(GridPosition cell)
{
    clearHighlight();
    if (!indexInRange(cell)) return;
    highlighted = cell;
    backgroundTiles[indexOf(cell)]->color = Lawn::target;
}

void OddwickGameGrid::clearHighlight()
{
    if (indexInRange(highlighted)) backgroundTiles[indexOf(highlighted)]->color = Lawn::plot;
    highlighted = noCell;
}

void OddwickGameGrid::sortColumn(int column)
{
    const Transform* parent = columnParents[std::size_t(column)].get();
    for (int row = 0; row < rows; row++)
        if (OddwickTile* tile = getTile({column, row}); tile && tile->transform().parent() == parent)
            tile->transform().setFirstSibling();
}

// ---- undo

OddwickGameGrid::Memory OddwickGameGrid::memory() const
{
    Memory memory;
    for (const Tile& tile : tiles) memory.cells.push_back(tile ? tile->memory() : OddwickTile::Memory());
    for (const Tile& mob : activeWanders) memory.wanderers.push_back(mob->gridPos);
    for (const Tile& mob : activeJumpers) memory.jumpers.push_back(mob->gridPos);
    return memory;
}

void OddwickGameGrid::restore(const Memory& memory)
{
    clearBoard();
    for (std::size_t i = 0; i < memory.cells.size(); i++)
        if (memory.cells[i].model) put(cellOf(i), spawner().restoreShape(memory.cells[i]), false);
    for (const GridPosition cell : memory.wanderers) activeWanders.emplace_back(getTile(cell));
    for (const GridPosition cell : memory.jumpers) activeJumpers.emplace_back(getTile(cell));
}

// ---- presses

void OddwickGameGrid::beginPress(Vec2 screen)
{
    if (!gameDelegate->isMatchInputActive()) {
        dragging = false;
        return;
    }
    if (std::exchange(dragging, true)) return;
    activeCell = cellUnder(screen);
}

void OddwickGameGrid::dragged(const PointerEvent& event)
{
    activeCell = dragging && gameDelegate->isMatchInputActive() ? cellUnder(event.position) : noCell;
}

void OddwickGameGrid::endPress(Vec2 screen)
{
    const bool wasPressed = std::exchange(dragging, false);
    if (!wasPressed || !gameDelegate->isMatchInputActive()) return;
    activeCell = cellUnder(screen);
    if (indexInRange(activeCell)) gameDelegate->tapTile(activeCell);
}

// ---- for scripts and tests

std::optional<Vec3> OddwickGameGrid::point(std::string_view name) const
{
    const auto cell = engine::parsePair(name);
    if (!cell || !indexInRange({cell->x, cell->y})) return {};
    return worldPosition({cell->x, cell->y});
}

void OddwickGameGrid::describe(Description& values) const
{
    std::string board;
    for (int row = rows; row-- > 0;)
        for (int col = 0; col < cols; col++) {
            const OddwickTile* tile = getTile({col, row});
            board += (tile ? tile->model->sign() : "-") + (col < cols - 1 ? " " : row ? " / " : "");
        }
    values("board", board);
    values("open", countOpenCells());
}
