/*
 * Keeps a slot for each cell and lists the mobs a second time, in the order of their moves. Pieces
 * are laid by put() and leave through takeOff() or clearBoard(); moveTile() changes slots without
 * touching the mob lists. Scores go to one delegate, selections and taps to the other. setupGrid()
 * has to run before pieces are placed, as it sizes the slots and works out where the cells lie.
 * trackUndoState() stores the board as plain data, from which undo() builds it anew.
 */
#include "games/oddwick/board/OddwickGameGrid.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "games/oddwick/round/OddwickAudioModel.hpp"
#include "presentation/kit/CellFit.hpp"
#include <algorithm>
#include <numeric>

using namespace engine;
using Kind = OddwickTileModel::Type;

void OddwickGameGrid::setupGrid(IOddwickGameDelegate& newGameDelegate, IOddwickScoringDelegate& newScoreDelegate)
{
    gameDelegate = &newGameDelegate;
    scoreDelegate = &newScoreDelegate;
    // The slots must exist before anything looks up a cell, as getTile() checks against rows and
    // cols, not against the size of this list.
    tiles.assign(std::size_t(rows * cols), nullptr);
    clearBoard();
    computeGridSize();
}

void OddwickGameGrid::computeGridSize()
{
    const float size = cellWithin(rect().rect().size(), gridFitParent->rect().size(), cols, rows);
    cellSize = Vec2(size);
    cellSpacing = Vec2(size + gapSz);
    // This is the centre of cell 0,0, with the whole board centred on the origin. For 8 columns of
    // size 40 and a gap of 2.5 the spacing is 42.5, so x is -3.5 * 42.5 = -148.75, and the last
    // column lies at +148.75.
    basePos = -(Vec2(cols, rows) * 0.5f - 0.5f) * cellSpacing;
    // One scale serves both directions and follows the width: 42.5 * 8 / 336 is about 1.01.
    background->setLocalScale(cellSpacing.x * float(cols) / backgroundSz.x);
}

void OddwickGameGrid::clearBoard()
{
    for (Tile& tile : tiles) {
        if (tile) tile->object().setActive(false);
        tile = nullptr;
    }
    activeWanders.clear();
    activeJumpers.clear();
    resetBackgrounds();
}

// Has to come before fillRandom(), which places nothing while this list is empty.
void OddwickGameGrid::setMobRank(int gameRank) { startingTiles = spawner().models->mode(gameRank).startingTiles; }

// The draws and their order belong to the board: both players of a match must get the same. The second shuffle has no
// other use.
void OddwickGameGrid::fillRandom()
{
    tileSpawnDelay = tileSpawnTime + tileSpawnDelayMin;
    std::vector<int> orders(tiles.size()), models(std::max(tiles.size(), startingTiles.size()));
    std::iota(orders.begin(), orders.end(), 0);
    Tools::ShuffleList(orders);
    Tools::ShuffleList(models);
    // orders holds each number from 0 up once. With 64 cells and 10 starting pieces, the ten cells
    // that drew 0 to 9 get the piece of that number, which is also its turn to pop up. Pieces
    // beyond the number of cells are left out.
    for (std::size_t i = 0; i < tiles.size(); i++)
        if (orders[i] < int(startingTiles.size()))
            spawnTile(cellOf(i), *startingTiles[std::size_t(orders[i])], orders[i]);
}

void OddwickGameGrid::spawnTile(GridPosition cell, const Model& model, int order)
{
    if (getState(cell) != GridState::OpenCanFill) return;
    OddwickTile* tile = spawner().spawnShape(model);
    if (!tile) return;
    addTile(cell, *tile);
    tile->animateSpawn(order);
}

// ---- cells

bool OddwickGameGrid::indexInRange(GridPosition cell) const
{
    return cell.col >= 0 && cell.col < cols && cell.row >= 0 && cell.row < rows;
}

OddwickTile* OddwickGameGrid::getTile(GridPosition cell) const
{
    return indexInRange(cell) ? tiles[indexOf(cell)].get() : nullptr;
}

OddwickGameGrid::GridState OddwickGameGrid::getState(GridPosition cell) const
{
    if (!indexInRange(cell)) return GridState::OutsideGrid;
    return getTile(cell) ? GridState::Filled : GridState::OpenCanFill;
}

Vec3 OddwickGameGrid::localPosition(GridPosition cell) const
{
    return Vec3(basePos + cellSpacing * Vec2(cell.col, cell.row), 0);
}
Vec3 OddwickGameGrid::worldPosition(GridPosition cell) const { return transform().toWorld(localPosition(cell)); }

GridPosition OddwickGameGrid::cellAt(Vec2 local) const
{
    // Undoes localPosition(). basePos is a centre, so rounding gives a cell half the spacing to
    // each side, gaps included: 100 to the right of basePos at a spacing of 42.5 is 2.35, column
    // 2. Off the board this gives -1, 8 or beyond.
    const Vec2 at = (local - basePos) / cellSpacing;
    return {int(roundHalfEven(at.x)), int(roundHalfEven(at.y))};
}

GridPosition OddwickGameGrid::nearestCell(Vec2 local) const
{
    // Pulls in just one cell's width around the board: of 8, -1 becomes 0 and 8 becomes 7, while
    // -2 and 9 stay outside for the caller to refuse.
    const auto snapped = [](int cell, int count) { return cell == -1 ? 0 : cell == count ? count - 1 : cell; };
    const GridPosition cell = cellAt(local);
    return {snapped(cell.col, cols), snapped(cell.row, rows)};
}

GridPosition OddwickGameGrid::gridCellUnbounded(Vec3 world) const { return cellAt(transform().toLocal(world)); }

std::optional<GridPosition> OddwickGameGrid::gridCell(Vec2 screen) const
{
    const GridPosition cell = nearestCell(Camera::toRectangle(rect(), screen, mCam.get()));
    return indexInRange(cell) ? std::optional(cell) : std::nullopt;
}

GridPosition OddwickGameGrid::gridCellForTile(const OddwickTile& tile) const
{
    // May still be off the board, if the piece is further away than the edge that nearestCell()
    // pulls in.
    return nearestCell(transform().toLocal(tile.transform().position()));
}

// ---- pieces come and go

bool OddwickGameGrid::canPlaceTile(const OddwickTile& tile, GridPosition cell) const
{
    return indexInRange(cell) && (!getTile(cell) || tile.isA(Kind::DamageAny));
}

bool OddwickGameGrid::addTile(GridPosition cell, OddwickTile& tile)
{
    if (!indexInRange(cell)) return false;
    OddwickTile* placed = &tile;
    // Such a piece just stands for another: it is collected over the cell, and the one spawned
    // from modelToPlace is laid there instead.
    if (tile.model->modelToPlace) {
        placed = spawner().spawnShape(*tile.model->modelToPlace);
        tile.collectAtPos(*animParent, worldPosition(cell));
    }
    // Whatever lies on the cell must have been taken off before, since the slot is simply
    // overwritten.
    put(cell, *placed, true);
    joinMobs(*placed);
    // Told last, so that the delegate finds the piece in its slot and among the mobs.
    scoreDelegate->tilePlaced(cell, *placed);
    return true;
}

// Leaves the mob lists alone: addTile() and replaceTile() call joinMobs() afterwards, while undo()
// refills the lists in their stored order.
void OddwickGameGrid::put(GridPosition cell, OddwickTile& tile, bool animated)
{
    tiles[indexOf(cell)] = tile;
    tile.scaleToSize(cellSize);
    tile.addToGrid(*gameDelegate, *this, cell, animated);
    // Needs the slot filled, because sortColumn() finds its pieces through the slots.
    sortColumn(cell.col);
}

void OddwickGameGrid::joinMobs(OddwickTile& tile)
{
    if (tile.isA(Kind::Wanderer)) activeWanders.emplace_back(tile);
    if (tile.isA(Kind::Jumper)) activeJumpers.emplace_back(tile);
}

void OddwickGameGrid::takeOff(const OddwickTile& tile)
{
    // The slot is emptied just if this very piece is in it, so another that has taken the cell
    // stays.
    if (getTile(tile.gridPos) == &tile) tiles[indexOf(tile.gridPos)] = nullptr;
    // This shrinks the mob lists, so whoever takes pieces off while going through them needs a
    // copy.
    for (auto* mobs : {&activeWanders, &activeJumpers})
        std::erase_if(*mobs, [&](const Tile& mob) { return mob == &tile; });
}

bool OddwickGameGrid::clearCell(GridPosition cell)
{
    if (OddwickTile* tile = getTile(cell)) {
        takeOff(*tile);
        tile->collect(*animParent, false);
    }
    return indexInRange(cell);
}

void OddwickGameGrid::collapseCells(GridPosition cell, GridPosition target, int order, const Model& targetModel)
{
    OddwickTile* tile = getTile(cell);
    if (!tile) return;
    // The slot is free at once, though the piece is still to slide; the joined piece can be laid
    // on the target without waiting.
    takeOff(*tile);
    tile->collapse(worldPosition(target), order, targetModel);
}

void OddwickGameGrid::damageTile(OddwickTile& tile)
{
    const GridPosition cell = tile.gridPos;
    if (!indexInRange(cell)) return;
    takeOff(tile);
    tile.collect(*animParent, true);
    // Where a model is named for it, damage leaves another piece on the cell. That one is scored
    // as created and then as placed by addTile(); with nothing left, the damage itself is scored.
    OddwickTile* left = tile.model->modelOnDamage ? spawner().spawnShape(*tile.model->modelOnDamage) : nullptr;
    if (!left) return scoreDelegate->scoreTileDamage(cell, tile);
    scoreDelegate->scoreTileMergeCreate(cell, *left);
    addTile(cell, *left);
}

void OddwickGameGrid::killAllActiveTiles()
{
    // A copy, as damageTile() removes mobs from these lists and may add new ones through
    // addTile().
    std::vector<Tile> mobs = activeWanders;
    mobs.insert(mobs.end(), activeJumpers.begin(), activeJumpers.end());
    for (const Tile& mob : mobs) damageTile(*mob);
}

bool OddwickGameGrid::replaceTile(GridPosition cell, OddwickTile& tile)
{
    // Off the board nothing changes. Unlike addTile(), this lays the given piece itself, whatever
    // its modelToPlace.
    if (!clearCell(cell)) return false;
    put(cell, tile, true);
    joinMobs(tile);
    return true;
}

void OddwickGameGrid::moveTile(OddwickTile& tile, GridPosition cell)
{
    if (getState(cell) != GridState::OpenCanFill)
        return Log::error("ERROR: moving {0} into invalid cell {1} which has {2}", tile.object().name, cell.ToString(),
                          getTile(cell) ? getTile(cell)->object().name : "no room");
    // The old slot is found through gridPos, so it has to be emptied before moveTo() is given the
    // new cell. The piece must be on the board, as this index isn't checked.
    tiles[indexOf(tile.gridPos)] = nullptr;
    tiles[indexOf(cell)] = tile;
    tile.moveTo(worldPosition(cell), cell);
}

void OddwickGameGrid::shakeTile(GridPosition cell)
{
    if (OddwickTile* tile = getTile(cell)) tile->shake();
}

void OddwickGameGrid::tileLanded(const OddwickTile&) { audioModel->Play(audioModel->tileLanded); }

// ---- what lies there

OddwickRankRange OddwickGameGrid::getTileRange() const
{
    OddwickRankRange range;
    // Pieces of other types don't count; with no Type1 on the board the range stays as it was
    // constructed.
    for (const Tile& tile : tiles)
        if (tile && tile->isA(Kind::Type1)) range.include(tile->model->rank);
    return range;
}

// An open slot equals an empty reference.
int OddwickGameGrid::countOpenCells() const { return int(std::count(tiles.begin(), tiles.end(), Tile())); }

std::vector<Ref<OddwickTile>> OddwickGameGrid::tilesOf(Model::Type type) const
{
    std::vector<Tile> found;
    for (int col = 0; col < cols; col++)
        for (int row = 0; row < rows; row++)
            if (OddwickTile* tile = getTile({col, row}); tile && tile->isA(type)) found.emplace_back(tile);
    return found;
}

OddwickTile* OddwickGameGrid::getVictoryTile() const
{
    const std::vector<Tile> goals = tilesOf(Kind::Victory);
    return goals.empty() ? nullptr : goals.front().get();
}

// ---- how it looks

void OddwickGameGrid::highlightCell(GridPosition cell)
{
    if (cell == highlighted) return; // every frame asks for it
    // colorHighlighted() works on `highlighted`, so the old cell is painted back before that
    // changes. noCell matches no column or row, which makes clearing the same as lighting up
    // nothing.
    colorHighlighted(colorBackDefault);
    highlighted = cell;
    colorHighlighted(colorBackHighlighted);
}

void OddwickGameGrid::clearHighlight() { highlightCell(noCell); }

void OddwickGameGrid::resetBackgrounds()
{
    for (const auto& background : backgroundTiles) background->color = colorBackDefault;
    highlighted = noCell;
}

void OddwickGameGrid::colorHighlighted(Color color)
{
    // backgroundTiles must run parallel to the slots. With highlightSingleCell off, a cell on an 8
    // x 8 board lights up 8 + 8 - 1 = 15 plots.
    for (std::size_t i = 0; i < tiles.size(); i++) {
        const GridPosition cell = cellOf(i);
        const bool isOneOfThem = cell.col == highlighted.col || cell.row == highlighted.row;
        if (highlightSingleCell ? cell == highlighted : isOneOfThem) backgroundTiles[i]->color = color;
    }
}

void OddwickGameGrid::sortColumn(int column)
{
    const Transform* parent = columnParents[std::size_t(column)].get();
    // Each piece goes to the front of the siblings in turn, so the one from the highest row ends
    // up first and is drawn first, behind the others. Pieces under another parent, such as
    // animParent, are passed over.
    for (int row = 0; row < rows; row++)
        if (OddwickTile* tile = getTile({column, row}); tile && tile->transform().parent() == parent)
            tile->transform().setFirstSibling();
}

void OddwickGameGrid::sortBoard()
{
    for (int col = 0; col < cols; col++) sortColumn(col);
}

// ---- undo

void OddwickGameGrid::trackUndoState()
{
    // The newest state becomes the second newest, and the oldest is given up for its storage.
    std::swap(last, last2);
    last.cells.clear();
    // Open cells are stored too, as empty entries, because undo() takes the position in this list
    // for the cell.
    for (const Tile& tile : tiles) last.cells.push_back(tile ? tile->memory() : OddwickTile::Memory());
    // Mobs are kept as cells, not as references, since undo() puts other pieces in their place.
    // The order is that of their moves.
    const auto cellsOf = [](std::vector<GridPosition>& cells, const std::vector<Tile>& mobs) {
        cells.clear();
        for (const Tile& mob : mobs) cells.push_back(mob->gridPos);
    };
    cellsOf(last.wanderers, activeWanders);
    cellsOf(last.jumpers, activeJumpers);
}

// Draws nothing, and gives the mobs back what they were about to do: the same moves lead to the same board again.
void OddwickGameGrid::undo()
{
    clearBoard();
    // Uses put() instead of addTile(), so nothing is scored or replaced by what it stands for.
    // With no state stored the board just stays empty.
    for (std::size_t i = 0; i < last.cells.size(); i++)
        if (last.cells[i].model)
            if (OddwickTile* tile = spawner().restoreShape(last.cells[i])) put(cellOf(i), *tile, false);
    // The mobs are looked up by cell, so the pieces have to be back first.
    for (const GridPosition cell : last.wanderers) activeWanders.emplace_back(getTile(cell));
    for (const GridPosition cell : last.jumpers) activeJumpers.emplace_back(getTile(cell));
    sortBoard();
    last = last2;
}

// ---- presses

void OddwickGameGrid::selectCell(GridPosition cell)
{
    // A finger that stays on its cell reports nothing new. On a change the old cell is unselected
    // before the new one is selected.
    if (cell == activeCell) return;
    unselectCell();
    activeCell = cell;
    if (indexInRange(cell)) gameDelegate->selectCell(cell);
}

void OddwickGameGrid::unselectCell()
{
    // The delegate is told first, so getSelectedCell() still gives the old cell during the call.
    if (indexInRange(activeCell)) gameDelegate->unselectCell(activeCell);
    activeCell = noCell;
}

void OddwickGameGrid::cancelSelection()
{
    unselectCell();
    dragging = false;
}

void OddwickGameGrid::selectCellAt(Vec2 screen) { selectCell(gridCell(screen).value_or(noCell)); }

void OddwickGameGrid::beginPress(Vec2 screen)
{
    if (!gameDelegate->isMatchInputActive()) {
        dragging = false;
        return;
    }
    // Both pointerDown() and dragBegan() lead here; while a press is held, the second does
    // nothing.
    if (!std::exchange(dragging, true)) selectCellAt(screen);
}

void OddwickGameGrid::dragged(const PointerEvent& event)
{
    if (dragging && gameDelegate->isMatchInputActive())
        selectCellAt(event.position);
    else
        unselectCell();
}

void OddwickGameGrid::endPress(Vec2 screen)
{
    // Both pointerUp() and dragEnded() lead here; the first takes the flag, so a press taps once
    // at most.
    const bool wasPressed = std::exchange(dragging, false);
    if (!wasPressed || !gameDelegate->isMatchInputActive()) return;
    selectCellAt(screen);
    // Released off the board, the press has become noCell and taps nothing.
    if (activeCell != noCell) gameDelegate->tapTile(activeCell);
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
    // Rows go from the top down, so the text reads as the board looks: two by two gives "a b / c
    // d", with the upper row first.
    for (int row = rows; row-- > 0;)
        for (int col = 0; col < cols; col++) {
            // Before setupGrid() there are no slots to look into, and each cell counts as open in
            // the text.
            const OddwickTile* tile = tiles.empty() ? nullptr : getTile({col, row});
            board += (tile ? tile->model->sign() : "-") + (col < cols - 1 ? " " : row ? " / " : "");
        }
    values("board", board);
    values("open", countOpenCells());
}
