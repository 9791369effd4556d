// How the board fills at the start of a round and again after each clear.
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>
#include <limits>

using engine::Vec3;

// ---- the start

void MatchGameGrid::fillRandom()
{
    // Reset before the layout is read, since fillLayoutTiles adds to this count too.
    basicTiles = 0;
    if (boardLayout) {
        // Layout tiles go in first and take their cells out of OpenCanFill, so the loop below
        // leaves them alone. Objectives are counted while only layout tiles are on the board.
        fillLayoutTiles();
        collectObjectives();
    }
    // Goes row by row from the bottom and left to right, because spawnBasic compares a new tile
    // with the two to its left and the two below, which must be in place by then.
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            const MatchCell cell(col, row);
            if (states[cell] == GridState::OpenCanFill) {
                basicTiles++;
                MatchTile* tile = spawnBasic(cell, true);
                const Vec3 floor = localPosition(cell);
                placeTile(*tile, cell, floor + Vec3(0, tileStartOffset, 0));
                tile->setFallDelay(getTileFallDelay(row));
            } else if (states[cell] == GridState::BlockStartingFill) {
                // The cell stays empty for this fill only. The loop has passed it by now, so
                // opening it here lets refill fill it later and not the start.
                states[cell] = GridState::OpenCanFill;
            }
        }
    if (strictBoardSorting) sortBoard();
}

// Gives the type that both cells share. It is Unknown if either has no tile or the types differ,
// and for spawnBasic that means there is nothing to avoid.
MatchGameGrid::Type MatchGameGrid::typeOfPair(MatchCell near, MatchCell far) const
{
    const MatchTile *a = getTile(near), *b = getTile(far);
    return a && b && a->model->type == b->model->type ? a->model->type : Type::Unknown;
}

// A new tile of the column's next colour; never a third one in a row if it `avoidsRuns`.
MatchTile* MatchGameGrid::spawnBasic(MatchCell cell, bool avoidsRuns)
{
    // For cell (4, 2) the two pairs are (3, 2) with (2, 2), and (4, 1) with (4, 0). Each pair of
    // equal tiles yields one type that the new tile must not have.
    const auto pair = [&](MatchCell step) {
        return avoidsRuns ? typeOfPair(cell - step, cell - 2 * step) : Type::Unknown;
    };
    MatchTile* tile = MatchTileSpawner::spawnRandom(cell.x, pair({1, 0}), pair({0, 1}));
    return tile ? tile : MatchTileSpawner::spawnRandom(cell.x, Type::Unknown, Type::Unknown); // with so few colours
}

// Books a single cell, so a big tile calls it once for each cell that it covers and lowers
// refillTiles by as many. isGridStable waits for that count to come down to zero.
void MatchGameGrid::take(MatchCell cell, MatchTile& tile, GridState state)
{
    tiles[cell] = tile;
    states[cell] = state;
    refillTiles--;
}

// Puts a tile of one cell on the board; it falls from `from` to its place.
void MatchGameGrid::placeTile(MatchTile& tile, MatchCell cell, Vec3 from)
{
    if (tile.model->canMove) tile.initialTileDropVelocity = tileFallInitialVelocity * getCellScale();
    // Solid makes the tile a blocker: refill lets nothing fall past it, the solver ends a run at
    // it and the player can't select it.
    take(cell, tile, tile.model->canMove ? GridState::Filled : GridState::Solid);
    tile.scaleToSize(cellSize);
    setColumnParent(tile, cell.x);
    tile.addToGrid(*this, from, localPosition(cell), cell);
}

// Does nothing unless the board is strictly sorted. With sorting, `col` must be a real column,
// since `at` throws for one outside columnParents.
void MatchGameGrid::setColumnParent(MatchTile& tile, int col)
{
    if (strictBoardSorting) tile.transform().setParent(columnParents.at(std::size_t(col)).get(), false);
}

// The order decides who gets a cell: blockSpawns marks only cells that are still open, so a tile
// placed by spawnBlocks stays even if its cell is also listed as blocked.
void MatchGameGrid::fillLayoutTiles()
{
    for (const auto& block : boardLayout->spawnBlocks)
        forEach(block.rows, block.cols, block.cells, [&](MatchCell cell) { spawnTile(cell, *block.model, false); });
    forEach(boardLayout->overlayRows, boardLayout->overlayCols, boardLayout->overlayCells,
            [this](MatchCell cell) { spawnOverlay(cell); });
    forEach(boardLayout->blockRows, boardLayout->blockCols, boardLayout->blockCells, [this](MatchCell cell) {
        blockSpawns(cell);
        // The loop in fillRandom counts only the cells that it fills itself, so the ones left
        // empty at the start are counted here.
        basicTiles++;
    });
}

// Puts one tile of the layout on the board. A cell that isn't open is skipped, so of two blocks
// naming the same cell the first wins. `blockFall` has no effect on a big tile.
void MatchGameGrid::spawnTile(MatchCell cell, const MatchShapeModel& model, bool blockFall)
{
    if (model.isBig) return spawnBigTile(cell, model);
    if (getState(cell) != GridState::OpenCanFill) return;
    // There is one spawnModel for the whole board, so the last tile placed with a spawnOnDamage
    // decides it.
    if (model.spawnOnDamage) spawnModel = model.spawnOnDamage;
    MatchTile* tile = MatchTileSpawner::get().spawnShape(model);
    const Vec3 floor = localPosition(cell);
    // Only a falling tile starts above its place and gets a delay. For the others the start and
    // the end of the fall are the same point.
    const bool falls = model.canMove && !model.willCreep && !blockFall;
    placeTile(*tile, cell, falls ? floor + Vec3(0, tileStartOffset, 0) : floor);
    if (falls) tile->setFallDelay(getTileFallDelay(cell.y));
    if (!model.willCreep) return;
    creeperTiles.emplace_back(tile);
    tile->creeperSpawn();
}

void MatchGameGrid::spawnBigTile(MatchCell cell, const MatchShapeModel& model)
{
    if (getState(cell) != GridState::OpenCanFill) return;
    if (model.spawnOnDamage) spawnModel = model.spawnOnDamage;
    MatchTile* tile = MatchTileSpawner::get().spawnShape(model);
    if (model.canMove) tile->initialTileDropVelocity = tileFallInitialVelocity * getCellScale();
    // Must be set before forEachCellOf, which works out the covered cells from the tile's own
    // position.
    tile->gridPos = cell;
    forEachCellOf(*tile,
                  [&](MatchCell each) { take(each, *tile, model.canMove ? GridState::Filled : GridState::Solid); });
    tile->scaleToSize(cellSize);
    const Vec3 floor = localPositionBig(cell, model.bigSize);
    // The parent is that of the rightmost column covered: a tile two cells wide at column 3 hangs
    // under column 3 + 2 - 1 = 4.
    setColumnParent(*tile, cell.x + model.bigSize.x - 1);
    tile->addToGrid(*this, model.canMove ? floor + Vec3(0, tileStartOffset, 0) : floor, floor, cell);
    if (model.canMove) tile->setFallDelay(getTileFallDelay(cell.y));
}

void MatchGameGrid::spawnOverlay(MatchCell cell)
{
    // The range is tested first because `overlays` is indexed with the cell right after. A cell
    // listed twice keeps its first overlay.
    if (!indexInRange(cell) || overlays[cell]) return;
    MatchGridOverlay* overlay = MatchTileSpawner::get().spawnGridOverlay();
    overlays[cell] = overlay;
    overlay->scaleToSize(cellSize);
    overlay->addToGrid(*overlayPareny, worldPosition(cell), cell);
}

// The mark lasts until the loop in fillRandom reaches the cell and opens it again.
void MatchGameGrid::blockSpawns(MatchCell cell)
{
    if (getState(cell) == GridState::OpenCanFill) states[cell] = GridState::BlockStartingFill;
}

// Counts the goals on the board in two ways: objectiveModelMap by the tile's own model, and
// objectiveModels by the model it counts as. objectiveModelCounts runs parallel to
// objectiveModels, so an index must mean the same goal in both.
void MatchGameGrid::collectObjectives()
{
    overlayTiles = 0;
    objectiveModelCounts.clear();
    objectiveModels.clear();
    objectiveModelMap.clear();
    for (const MatchCell cell : cells) {
        overlayTiles += bool(overlays[cell]);
        const MatchTile* tile = getTile(cell);
        // A big tile is found in each of its cells but counted only in the one that is its
        // gridPos.
        if (!tile || tile->gridPos != cell) continue;
        const MatchShapeModel& own = *tile->model;
        const MatchShapeModel& counted = own.modelForGoals ? *own.modelForGoals : own;
        if (counted.type != Type::ObjectiveBlock) continue;
        // Two big tiles with a bigGoalCount of 4 and one small tile, all counted as the same
        // model, add up to 4 + 4 + 1 = 9.
        const int count = own.isBig ? own.bigGoalCount : 1;
        objectiveModelMap[&own] += count;
        const auto known = std::ranges::find(objectiveModels, &counted);
        if (known == objectiveModels.end()) {
            objectiveModels.push_back(&counted);
            objectiveModelCounts.push_back(count);
        } else {
            objectiveModelCounts[std::size_t(known - objectiveModels.begin())] += count;
        }
    }
    // A goal that starts as another kind of tile is shown as that one.
    if (objectiveModels.size() != 1 || objectiveModelMap.size() != 1) return;
    // With a single entry in the map, all counted tiles share this model, so it can stand for the
    // goal. Only the model is exchanged; the count keeps its place.
    const MatchShapeModel* own = objectiveModelMap.begin()->first;
    if (own != objectiveModels.front() && !own->isGoalIncremental) objectiveModels.front() = own;
}

// ---- while it is played

int MatchGameGrid::nextOpenRow(int col, int row) const
{
    // The first row above `row` that isn't a passage, or `rows` if there is none. With passages at
    // rows 3 and 4, a call with row 2 gives 5.
    for (row++; row < rows && states[{col, row}] == GridState::OpenPassthru;) row++;
    return row;
}

// One pass of gravity. Each column is walked from the bottom up: tiles move down into gaps,
// colRefills counts the empty cells and colSpawns those that may be filled now. Both start again
// at a blocker, so in the end they hold only what lies above the topmost one. Big tiles span
// columns and so have to wait until all columns are done.
void MatchGameGrid::refill()
{
    bigTiles.clear();
    // Read before the drops, since each new tile lowers refillTiles through `take`. If this equals
    // what the columns count, the lowered value stays: 3 empty cells and 3 dropped tiles leave 0.
    const int before = refillTiles;
    bool isWaiting = false;
    for (int col = 0; col < cols; col++) {
        int &refills = colRefills[std::size_t(col)], &spawns = colSpawns[std::size_t(col)];
        refills = spawns = 0;
        int landing = 0; // where the next tile comes to rest
        const auto blockAt = [&](int row) {
            refills = spawns = 0;
            landing = nextOpenRow(col, row);
        };
        for (int row = 0; row < rows; row++) {
            const MatchCell cell(col, row);
            const GridState state = states[cell];
            MatchTile* tile = tiles[cell].get();
            if (state == GridState::OpenPassthru) continue;
            if (state == GridState::OpenCanFill) {
                refills++;
                // An empty cell whose time hasn't come still counts as a refill, but it starts the
                // spawns again from zero, as a new tile couldn't get past it to the cells below.
                if (clock >= tileRefillTimer[cell]) {
                    spawns++;
                    continue;
                }
                isWaiting = true;
                spawns = 0;
                landing = nextOpenRow(col, row); // nothing falls past a waiting cell
            } else if (tile && tile->model->isBig) {
                // A gap under one column makes the big tile a candidate, no more: bigTileDrop
                // decides with all its cells. It may be met in several columns, hence the search
                // for a duplicate.
                if (landing < row && tile->canFall() && std::ranges::find(bigTiles, tile) == bigTiles.end())
                    bigTiles.emplace_back(tile);
                // For this pass a big tile blocks its column even if it is about to fall, so
                // smaller tiles above it stay on top.
                blockAt(row);
            } else if (state == GridState::Solid || !tile || !tile->canFall()) {
                blockAt(row);
            } else {
                // Take tiles at rows 0 and 3 and gaps at 1 and 2. After row 0 `landing` is 1, so
                // the tile of row 3 moves to row 1 and `landing` becomes 2. The gap only changes
                // places, so `refills` must go up for the cell just left: it was not counted when
                // it still held a tile.
                if (landing < row) {
                    const MatchCell target(col, landing);
                    tiles[target] = tile;
                    states[target] = GridState::Filled;
                    tiles[cell] = nullptr;
                    states[cell] = GridState::OpenCanFill;
                    tile->fallTo(localPosition(target), target);
                    startMoving(*tile);
                }
                landing = nextOpenRow(col, landing);
            }
        }
    }
    // Comes before the drops, so that dropNewTiles looks for its targets in the cells as the big
    // tiles have left them.
    if (!bigTiles.empty()) checkBigTileSupports();
    int reachable = 0;
    for (int col = 0; col < cols; col++) {
        reachable += colRefills[std::size_t(col)];
        if (colSpawns[std::size_t(col)]) dropNewTiles(col);
    }
    // Empty cells below a blocker don't keep the board busy.
    if (!isWaiting && reachable != before) refillTiles = reachable;
}

// Drops colSpawns tiles into one column. Each starts a row higher than the one before, so they
// come down as a queue.
void MatchGameGrid::dropNewTiles(int col)
{
    int spawnRow = rows;
    // Looks at where the tiles are now, not at where they are bound. If one is still falling at
    // row 9 of a board of 8 rows, the next starts at row 10 and not inside it.
    for (int row = 0; row < rows; row++)
        if (const MatchTile* tile = getTile({col, row}))
            spawnRow = std::max(spawnRow, cellAt(tile->boardPosition() + Vec3(0, closestPlaces, 0)).y + 1);
    for (int i = 0; i < colSpawns[std::size_t(col)]; i++) {
        int target = -1;
        // Walks down from the top to the deepest cell that can be reached and filled now. With
        // rows 5 to 7 open above a tile at 4, the first target is 5; that cell is then Filled, so
        // the next is 6.
        for (int row = rows - 1; row >= 0; row--) {
            const MatchCell cell(col, row);
            if (states[cell] == GridState::OpenPassthru) continue;
            if (states[cell] != GridState::OpenCanFill || clock < tileRefillTimer[cell]) break;
            target = row;
        }
        if (target < 0) continue;
        const MatchCell cell(col, target);
        MatchTile* tile = spawnBasic(cell, false);
        placeTile(*tile, cell, localPosition({col, spawnRow}));
        // The first tile above the board, at row `rows`, has offset 0 and the one behind it 1, so
        // later tiles set off later.
        tile->setFallDelay(getTileFallDelay(spawnRow - rows));
        startMoving(*tile);
        spawnRow++;
    }
}

void MatchGameGrid::checkBigTileSupports()
{
    for (const Tile& big : bigTiles) {
        MatchTile& tile = *big;
        const int drop = bigTileDrop(tile);
        if (drop == 0) continue;
        // All old cells are freed before new ones are taken, as they can overlap: a tile on rows 3
        // and 4 that drops by one needs row 3 again. The timer is cleared so that the cells left
        // behind needn't wait.
        forEachCellOf(tile, [&](MatchCell cell) {
            tiles[cell] = nullptr;
            states[cell] = GridState::OpenCanFill;
            tileRefillTimer[cell] = 0;
        });
        const MatchCell cell = tile.gridPos - MatchCell(0, drop);
        // Gives the tile its new place, which the second forEachCellOf depends on.
        tile.fallTo(localPositionBig(cell, tile.model->bigSize), cell);
        // Written directly and not through `take`: as many cells are filled as were freed, so
        // refillTiles must not change.
        forEachCellOf(tile, [&](MatchCell each) {
            tiles[each] = tile;
            states[each] = GridState::Filled;
        });
        startMoving(tile);
    }
}

// The deepest place on its way down where every cell is open or its own. It falls through removed cells, but doesn't
// rest on them.
int MatchGameGrid::bigTileDrop(const MatchTile& tile) const
{
    int deepest = 0;
    // The bound keeps the lowest row from going below 0. If drops 1 and 3 are free and 2 meets a
    // passage, the result is 3; if 2 is blocked, the search ends and the result is 1.
    for (int drop = 1; drop <= tile.gridPos.y; drop++) {
        bool isFree = true, isOpen = true;
        forEachCellOf(tile, [&](MatchCell own) {
            const MatchCell cell = own - MatchCell(0, drop);
            // Its own cells count as free, since a drop smaller than its height overlaps the place
            // where it is now.
            const bool canRest = states[cell] == GridState::OpenCanFill || getTile(cell) == &tile;
            isFree = isFree && canRest;
            isOpen = isOpen && (canRest || states[cell] == GridState::OpenPassthru);
        });
        if (!isOpen) break;
        if (isFree) deepest = drop;
    }
    return deepest;
}

// A tile may be sent on while it is still falling, so it is added only if it isn't listed yet.
// While it is listed, isGridStable is false.
void MatchGameGrid::startMoving(MatchTile& tile)
{
    if (std::ranges::find(activeTiles, &tile) == activeTiles.end()) activeTiles.emplace_back(tile);
}

void MatchGameGrid::moveTiles()
{
    const float time = engine::Time::delta();
    // The test of gridPos gives a big tile one step per frame, not one for each cell.
    for (const MatchCell cell : cells)
        if (MatchTile* tile = getTile(cell); tile && tile->gridPos == cell) tile->step(time);
}

void MatchGameGrid::updateActiveTiles()
{
    // Goes from the end, so that erasing an entry doesn't shift those still to come.
    for (std::size_t i = activeTiles.size(); i-- > 0;) {
        if (i >= activeTiles.size()) continue; // a clear has taken more than one away
        MatchTile* tile = activeTiles[i].get();
        if (tile && !tile->isReady()) continue;
        activeTiles.erase(activeTiles.begin() + std::ptrdiff_t(i));
        // The tile must still be the one on the board at its gridPos, or another tile's cell would
        // be cleared.
        if (tile && tile->model->popAtBottom && getTile(tile->gridPos) == tile && isBottom(tile->gridPos))
            clearCell(tile->gridPos, RefillLength::Short, false, false, false);
    }
}

bool MatchGameGrid::isGridStable() const
{
    return gridActors.empty() && activeTiles.empty() && refillTiles <= 0 && gridPowerups.empty();
}

// Asks the tiles themselves, where isGridStable goes by lists and counters. Empty cells don't
// matter here.
bool MatchGameGrid::areTilesAtRest() const
{
    return std::ranges::all_of(cells, [this](MatchCell cell) {
        const MatchTile* tile = getTile(cell);
        return !tile || tile->isReady();
    });
}

float MatchGameGrid::getTileGravity(bool isDelayed) const
{
    const float usual = useCascadeTiming ? (isDelayed ? tileCascadeGravityDelayed : tileCascadeGravity)
                        : isDelayed      ? tileGravityDelayed
                                         : tileGravity;
    return usual * getCellScale();
}

float MatchGameGrid::getTileFallDelay(int rowOffset) const
{
    // The delay rises fast for the first rows and then levels off. With tileFallDelayPerRowMax at
    // 4, offset 0 gives sqrt(1/4) = 0.5 of the full share, and offset 3 or more gives all of it.
    const float share = std::sqrt(engine::clamp01(float(rowOffset + 1) / tileFallDelayPerRowMax));
    return (useCascadeTiming ? tileCascadeFallScale : 1) *
           (tileFallDelayBase + share * tileFallDelayPerRow * tileFallDelayPerRowMax);
}

void MatchGameGrid::updateRefillTimer(MatchCell cell, RefillLength refill)
{
    // The later time wins, so a short clear can't cut a longer wait. setRefillTimer overwrites the
    // time instead.
    if (indexInRange(cell)) tileRefillTimer[cell] = std::max(tileRefillTimer[cell], getRefillTime(refill));
}
void MatchGameGrid::setRefillTimer(MatchCell cell, double refillTime)
{
    if (indexInRange(cell)) tileRefillTimer[cell] = refillTime;
}

double MatchGameGrid::getRefillTime(RefillLength refill) const
{
    // Indexed by the enumerator, so the order here must match that of RefillLength. The result is
    // a moment on `clock`, not a duration.
    const float waits[] = {refillDelayShort, refillDelayMedium, refillDelayLong, refillDelayVeryLong};
    return clock + waits[int(refill)];
}

MatchGameGrid::RefillLength MatchGameGrid::getRefillForPowerup(PowerupType powerupType, bool useFizzbangOverrides)
{
    switch (powerupType) {
    case PowerupType::None:
        return RefillLength::Short;
    case PowerupType::RocketX:
    case PowerupType::RocketDouble:
    case PowerupType::RocketTriple:
        return RefillLength::Long;
    case PowerupType::DoubleBomb:
    case PowerupType::Spinner:
    case PowerupType::SpinnerBomb:
    case PowerupType::SpinnerRocket:
        return useFizzbangOverrides ? RefillLength::VeryLong : RefillLength::Medium;
    default:
        return RefillLength::Medium;
    }
}

void MatchGameGrid::tileLanded(MatchTile&)
{
    if (audioModel) audioModel->playTileLanded();
}

void MatchGameGrid::sortColumn(int col)
{
    // Each tile is moved behind the ones before it, so the topmost row ends up last.
    for (int row = 0; row < rows; row++)
        if (MatchTile* tile = getTile({col, row})) tile->transform().setLastSibling();
}
void MatchGameGrid::sortBoard()
{
    for (int col = 0; col < cols; col++) sortColumn(col);
}
