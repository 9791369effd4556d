// How the board fills at the start of a round and again after each clear.
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>
#include <array>
#include <set>

using engine::Vec3;

// ---- the start

void MatchGameGrid::fillRandom()
{
    for (const auto& block : boardLayout->spawnBlocks)
        for (const MatchCell cell : block.cells) spawnTile(cell, *block.model);
    for (const MatchCell cell : boardLayout->overlayCells) spawnOverlay(cell);
    for (const MatchCell cell : boardLayout->blockCells) states[cell] = GridState::BlockStartingFill;
    basicTiles = int(boardLayout->blockCells.size());
    collectObjectives();
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            const MatchCell cell(col, row);
            if (states[cell] == GridState::OpenCanFill) {
                basicTiles++;
                MatchTile* tile = spawnBasic(cell, true);
                placeTile(*tile, cell, localPosition(cell) + Vec3(0, tileStartOffset, 0));
                tile->setFallDelay(getTileFallDelay(row));
            } else if (states[cell] == GridState::BlockStartingFill) {
                states[cell] = GridState::OpenCanFill;
            }
        }
}

MatchGameGrid::Type MatchGameGrid::typeOfPair(MatchCell near, MatchCell far) const
{
    const MatchTile *a = getTile(near), *b = getTile(far);
    return a && b && a->model->type == b->model->type ? a->model->type : Type::Unknown;
}

// A new tile of the column's next colour; never a third one in a row if it `avoidsRuns`.
MatchTile* MatchGameGrid::spawnBasic(MatchCell cell, bool avoidsRuns)
{
    const auto pair = [&](MatchCell step) {
        return avoidsRuns ? typeOfPair(cell - step, cell - 2 * step) : Type::Unknown;
    };
    return MatchTileSpawner::spawnRandom(cell.x, pair({1, 0}), pair({0, 1}));
}

// Puts a tile on the board, of a big one its lower left cell; it falls from `from` to its place.
void MatchGameGrid::placeTile(MatchTile& tile, MatchCell cell, Vec3 from)
{
    tile.gridPos = cell;
    forEachCellOf(tile, [&](MatchCell each) {
        tiles[each] = tile;
        states[each] = tile.model->canMove ? GridState::Filled : GridState::Solid;
        refillTiles--;
    });
    tile.scaleToSize(cellSize);
    tile.addToGrid(*this, from, localPositionBig(cell, tile.model->bigSize), cell);
}

void MatchGameGrid::spawnTile(MatchCell cell, const MatchShapeModel& model)
{
    if (getState(cell) != GridState::OpenCanFill) return;
    MatchTile* tile = MatchTileSpawner::get().spawnShape(model);
    const bool falls = model.canMove && !model.willCreep;
    placeTile(*tile, cell, localPositionBig(cell, model.bigSize) + Vec3(0, falls ? tileStartOffset : 0, 0));
    if (falls) tile->setFallDelay(getTileFallDelay(cell.y));
    if (!model.willCreep) return;
    creeperTiles.emplace_back(tile);
    tile->creeperSpawn();
}

void MatchGameGrid::spawnOverlay(MatchCell cell)
{
    MatchGridOverlay* overlay = MatchTileSpawner::get().spawnGridOverlay();
    overlays[cell] = overlay;
    overlay->addToGrid(*overlayPareny, worldPosition(cell), cellSize);
}

void MatchGameGrid::collectObjectives()
{
    objectives.clear();
    std::set<const MatchShapeModel*> kinds;
    for (const MatchCell cell : cells) {
        const MatchTile* tile = getTile(cell);
        if (!tile || tile->gridPos != cell) continue;
        const MatchShapeModel& own = *tile->model;
        const MatchShapeModel* counted = own.modelForGoals ? own.modelForGoals : &own;
        if (counted->type != Type::ObjectiveBlock) continue;
        kinds.insert(&own);
        auto known = std::ranges::find(objectives, counted, &Objective::model);
        if (known == objectives.end()) known = objectives.insert(known, {counted, 0});
        known->count += own.isBig ? own.bigGoalCount : 1;
    }
    // A goal that starts as another kind of tile is shown as that one.
    if (objectives.size() == 1 && kinds.size() == 1 && !(*kinds.begin())->isGoalIncremental)
        objectives.front().model = *kinds.begin();
}

// ---- while it is played

int MatchGameGrid::nextOpenRow(int col, int row) const
{
    for (row++; row < rows && states[{col, row}] == GridState::OpenPassthru;) row++;
    return row;
}

void MatchGameGrid::refill()
{
    std::array<int, MatchTileSpawner::channelCount> spawns{}; // by column: the tiles that may drop in
    std::vector<MatchTile*> bigTiles;
    int reachable = 0;
    bool isWaiting = false;
    for (int col = 0; col < cols; col++) {
        int &spawned = spawns[std::size_t(col)], refills = 0;
        int landing = 0; // where the next tile comes to rest
        for (int row = 0; row < rows; row++) {
            const MatchCell cell(col, row);
            const GridState state = states[cell];
            MatchTile* tile = tiles[cell].get();
            if (state == GridState::OpenPassthru) continue;
            if (state == GridState::OpenCanFill) {
                refills++;
                if (clock >= tileRefillTimer[cell]) {
                    spawned++;
                    continue;
                }
                isWaiting = true;
                spawned = 0;
                landing = nextOpenRow(col, row); // nothing falls past a waiting cell
            } else if (state == GridState::Solid || !tile || !tile->canFall() || tile->model->isBig) {
                const bool mayDrop = tile && tile->model->isBig && tile->canFall() && landing < row;
                if (mayDrop && std::ranges::find(bigTiles, tile) == bigTiles.end()) bigTiles.push_back(tile);
                refills = spawned = 0;
                landing = nextOpenRow(col, row);
            } else {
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
        reachable += refills;
    }
    const int before = refillTiles;
    for (MatchTile* tile : bigTiles) dropBigTile(*tile);
    for (int col = 0; col < cols; col++) dropNewTiles(col, spawns[std::size_t(col)]);
    // Empty cells below a blocker don't keep the board busy.
    if (!isWaiting && reachable != before) refillTiles = reachable;
}

void MatchGameGrid::dropNewTiles(int col, int count)
{
    if (count == 0) return;
    int spawnRow = rows;
    for (int row = 0; row < rows; row++)
        if (const MatchTile* tile = getTile({col, row}))
            spawnRow = std::max(spawnRow, cellAt(tile->boardPosition() + Vec3(0, closestPlaces, 0)).y + 1);
    for (int i = 0; i < count; i++) {
        int target = -1;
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
        tile->setFallDelay(getTileFallDelay(spawnRow - rows));
        startMoving(*tile);
        spawnRow++;
    }
}

void MatchGameGrid::dropBigTile(MatchTile& tile)
{
    const int drop = bigTileDrop(tile);
    if (drop == 0) return;
    forEachCellOf(tile, [&](MatchCell cell) {
        tiles[cell] = nullptr;
        states[cell] = GridState::OpenCanFill;
        tileRefillTimer[cell] = 0;
    });
    const MatchCell cell = tile.gridPos - MatchCell(0, drop);
    tile.fallTo(localPositionBig(cell, tile.model->bigSize), cell);
    forEachCellOf(tile, [&](MatchCell each) {
        tiles[each] = tile;
        states[each] = GridState::Filled;
    });
    startMoving(tile);
}

// The deepest place on its way down where every cell is open or its own. It falls through removed cells, but doesn't
// rest on them.
int MatchGameGrid::bigTileDrop(const MatchTile& tile) const
{
    int deepest = 0;
    for (int drop = 1; drop <= tile.gridPos.y; drop++) {
        bool isFree = true, isOpen = true;
        forEachCellOf(tile, [&](MatchCell own) {
            const MatchCell cell = own - MatchCell(0, drop);
            const bool canRest = states[cell] == GridState::OpenCanFill || getTile(cell) == &tile;
            isFree = isFree && canRest;
            isOpen = isOpen && (canRest || states[cell] == GridState::OpenPassthru);
        });
        if (!isOpen) break;
        if (isFree) deepest = drop;
    }
    return deepest;
}

void MatchGameGrid::startMoving(MatchTile& tile)
{
    if (std::ranges::find(activeTiles, &tile) == activeTiles.end()) activeTiles.emplace_back(tile);
}

void MatchGameGrid::moveTiles()
{
    const float time = engine::Time::delta();
    for (const MatchCell cell : cells)
        if (MatchTile* tile = getTile(cell); tile && tile->gridPos == cell) tile->step(time);
}

void MatchGameGrid::updateActiveTiles()
{
    for (std::size_t i = activeTiles.size(); i-- > 0;) {
        if (i >= activeTiles.size()) continue; // a clear has taken more than one away
        MatchTile* tile = activeTiles[i].get();
        if (tile && !tile->isReady()) continue;
        activeTiles.erase(activeTiles.begin() + std::ptrdiff_t(i));
        if (tile && tile->model->popAtBottom && getTile(tile->gridPos) == tile && isBottom(tile->gridPos))
            clearCell(tile->gridPos, RefillLength::Short, false, false);
    }
}

bool MatchGameGrid::isGridStable() const
{
    return gridActors.empty() && activeTiles.empty() && refillTiles <= 0 && gridPowerups.empty();
}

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
    const float share = std::sqrt(engine::clamp01(float(rowOffset + 1) / tileFallDelayPerRowMax));
    return (useCascadeTiming ? tileCascadeFallScale : 1) * (share * tileFallDelayPerRow * tileFallDelayPerRowMax);
}

void MatchGameGrid::updateRefillTimer(MatchCell cell, RefillLength refill)
{
    if (indexInRange(cell)) tileRefillTimer[cell] = std::max(tileRefillTimer[cell], getRefillTime(refill));
}
void MatchGameGrid::setRefillTimer(MatchCell cell, double refillTime)
{
    if (indexInRange(cell)) tileRefillTimer[cell] = refillTime;
}

double MatchGameGrid::getRefillTime(RefillLength refill) const
{
    constexpr float waits[] = {0.1f, 0.25f, 0.5f, 1.2f}; // by RefillLength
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
