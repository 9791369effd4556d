/*
 * Finds groups of alike pieces, joins them into one of a higher rank, and plays the mobs' turn. A
 * marking fills markedTiles and sets lastInputCell; triggerMarkedMerges() then works on both, so
 * no other marking may come in between. setupGrid() has to run first, since the grid is used
 * unchecked. In the mobs' turn those shut in are damaged, and what they leave may join, before
 * wanderers step and jumpers jump.
 */
#include "games/oddwick/board/OddwickFillSolver.hpp"
#include "engine/base/Log.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include <algorithm>

using engine::Log;
using Tile = engine::Ref<OddwickTile>;

namespace {

constexpr int chainLevels = 4; // ranks that one piece can sweep up

// In the order in which floods go.
constexpr GridPosition down{0, -1}, right{1, 0}, up{0, 1}, left{-1, 0};
constexpr GridPosition sides[] = {down, right, up, left};

GridPosition operator+(GridPosition a, GridPosition b) { return {a.col + b.col, a.row + b.row}; }

bool contains(const std::vector<Tile>& tiles, const Tile& tile)
{
    return std::find(tiles.begin(), tiles.end(), tile) != tiles.end();
}

} // namespace

void OddwickFillSolver::setupGrid(IOddwickScoringDelegate& newScoreDelegate, OddwickGameGrid& newGrid)
{
    scoreDelegate = &newScoreDelegate;
    grid = newGrid;
}

// Goes breadth first: visits is the queue and grows while it is read, hence the index and the
// copied cell. The start is marked as seen but not handed to `enter`, so callers add its piece
// themselves. visits and nodeSeen are members, so `enter` must not start another flood.
template <class Enter> void OddwickFillSolver::flood(GridPosition from, Enter enter)
{
    visits.clear();
    nodeSeen.assign(std::size_t(grid->cols * grid->rows), false);
    // The range check comes first because the index is meaningless off the board. Marking when a
    // cell is queued, not when it is visited, keeps one with two queued neighbours from entering
    // twice.
    const auto see = [this](GridPosition cell) {
        return grid->indexInRange(cell) &&
               !std::exchange(nodeSeen[std::size_t(cell.col + grid->cols * cell.row)], true);
    };
    const auto queueAround = [&](GridPosition cell) {
        for (const GridPosition side : sides)
            if (see(cell + side)) visits.push_back(cell + side);
    };
    see(from);
    queueAround(from);
    for (std::size_t i = 0; i < visits.size(); i++) {
        const GridPosition cell = visits[i];
        if (enter(cell)) queueAround(cell);
    }
}

// ---- what joins

void OddwickFillSolver::markTilesAtPos(GridPosition from, Type type, int rank)
{
    flood(from, [&](GridPosition cell) {
        OddwickTile* tile = grid->getTile(cell);
        if (!tile || !tile->isA(type) || tile->model->rank != rank) return false;
        markedTiles.emplace_back(tile);
        return true;
    });
}

int OddwickFillSolver::markMergesFromTile(GridPosition cell, OddwickTile* hintTile)
{
    lastInputCell = cell;
    markFills(cell, hintTile);
    return mergesThisFrame = int(markedTiles.size());
}

// Three alike, and then, rank by rank, those of the next one up that also touch the cell, if there are two of them.
void OddwickFillSolver::markFills(GridPosition cell, OddwickTile* hintTile)
{
    markedTiles.clear();
    OddwickTile* there = grid->getTile(cell);
    // A piece on the cell goes before the one held over it.
    OddwickTile* base = there ? there : hintTile;
    if (!base || !base->model->canMerge) return;
    markedTiles.emplace_back(base);
    for (int level = 0; level < chainLevels; level++) {
        const std::size_t before = markedTiles.size();
        // Each rank is searched from the cell again, so higher pieces that touch just the lower
        // ones don't count.
        markTilesAtPos(cell, base->model->type, base->model->rank + level);
        // The base stands for one, so with a minimum of 3 each rank needs two more. Two of rank 1
        // and two of rank 2 around a base of rank 1 mark five; with a single rank 2 its mark is
        // cut off again and three remain.
        if (int(markedTiles.size() - before) >= minFillsToMerge - 1) continue;
        markedTiles.resize(before);
        break;
    }
    // If the first rank falls short, the base is left alone here and nothing joins.
    if (int(markedTiles.size()) < minFillsToMerge) markedTiles.clear();
}

int OddwickFillSolver::markMergeAnyTilesNear(GridPosition cell)
{
    lastInputCell = cell;
    markedTiles.clear();
    for (const GridPosition side : {left, right, up, down}) markTilesDir(cell + side);
    // The filters compare neighbours in this order, so it has to be set before them. They also run
    // in a fixed sequence: the first finds the piece to start from, the second takes its type, the
    // third walks down its ranks.
    std::ranges::sort(markedTiles, OddwickTile::CompareByRankSpecial); // in every frame: a stable sort would allocate
    if (markedTiles.size() > 1) filterStartTile();
    if (markedTiles.size() > 1) filterTileTypes();
    if (markedTiles.size() > 1) filterTileSteps();
    if (markedTiles.size() <= 1) markedTiles.clear();
    return mergesThisFrame = int(markedTiles.size());
}

void OddwickFillSolver::markTilesDir(GridPosition from)
{
    OddwickTile* tile = grid->getTile(from);
    if (!tile || !tile->model->canMerge) return;
    markedTiles.emplace_back(tile);
    markTilesAtPos(from, tile->model->type, tile->model->rank);
}

int OddwickFillSolver::markJoinOf(OddwickTile& hintTile, GridPosition cell)
{
    // Where a MergeAny piece joins nothing this way, it is tried like any other piece, and that
    // marking replaces the empty one.
    const int joined = hintTile.isA(Type::MergeAny) ? markMergeAnyTilesNear(cell) : 0;
    return joined ? joined : markMergesFromTile(cell, &hintTile);
}

// Those in front that have nothing equal beside them.
void OddwickFillSolver::filterStartTile()
{
    const auto pair = std::adjacent_find(markedTiles.begin(), markedTiles.end(),
                                         [](const Tile& a, const Tile& b) { return a->equals(*b); });
    // Without a pair just the last piece stays, and the caller clears a group of one. The list
    // must not be empty here, because of end() - 1.
    markedTiles.erase(markedTiles.begin(), pair == markedTiles.end() ? markedTiles.end() - 1 : pair);
}

void OddwickFillSolver::filterTileTypes()
{
    const Type kept = markedTiles.front()->model->type;
    std::erase_if(markedTiles, [kept](const Tile& tile) { return !tile->isA(kept); });
}

// What is left goes down rank by rank, with at least two of each.
void OddwickFillSolver::filterTileSteps()
{
    std::size_t levelStart = 0;
    const auto rankAt = [this](std::size_t i) { return markedTiles[i]->model->rank; };
    // Runs one past the end to close the last rank too. Ranks 5 5 4 4 4 2 2 become 5 5 4 4 4, as 3
    // is skipped; 5 5 4 3 3 become 5 5, as a single 4 ends the row.
    for (std::size_t i = 1; i <= markedTiles.size(); i++) {
        if (i < markedTiles.size() && rankAt(i) == rankAt(levelStart)) continue;
        if (i - levelStart < 2) return markedTiles.resize(levelStart);
        if (i < markedTiles.size() && rankAt(i) != rankAt(levelStart) - 1) return markedTiles.resize(i);
        levelStart = i;
    }
}

void OddwickFillSolver::triggerMarkedMerges()
{
    if (markedTiles.empty()) return;
    // The front piece after this sort gives the type, and its rank plus one is that of the new
    // piece.
    std::stable_sort(markedTiles.begin(), markedTiles.end(), OddwickTile::CompareByRank);
    const Tile placed = grid->getTile(lastInputCell);
    const Type type = markedTiles.front()->model->type;
    const int rank = markedTiles.front()->model->rank + 1;
    OddwickTile* joined = spawner().spawnShape(int(type), rank);
    // Nothing has been taken off or scored yet, so the board stays as it was if no piece can be
    // had.
    if (!joined) return Log::error("Failed to get tile {0} rank {1}", OddwickTileModel::nameOf(type), rank);

    if (joined->isA(Type::Victory))
        scoreDelegate->scoreVictoryTile(lastInputCell, type);
    else
        scoreDelegate->scoreTileMergeCreate(lastInputCell, *joined);
    std::stable_sort(markedTiles.begin(), markedTiles.end(), OddwickTile::CompareByRankReverse);
    for (std::size_t i = 0; i < markedTiles.size(); i++) {
        const GridPosition cell = markedTiles[i]->gridPos;
        // The piece on the target has no way to slide, so it is collected in place. The others
        // slide there, with their place in the list as their order.
        if (markedTiles[i] == placed)
            grid->triggerCell(cell);
        else
            grid->collapseCells(cell, lastInputCell, int(i), *joined->model);
    }
    // Comes after the removals, because addTile() writes over the slot without looking what is in
    // it.
    grid->addTile(lastInputCell, *joined);
}

void OddwickFillSolver::hintMarkedTiles(GridPosition target, float hintStartTime)
{
    for (const Tile& tile : markedTiles)
        if (tile != grid->getTile(target)) tile->addHint(grid->worldPosition(target), hintStartTime);
}

// ---- the mobs' turn

void OddwickFillSolver::updateActiveTiles()
{
    // Damage and the joins that follow it may open cells, which the wanderers and jumpers can then
    // use in the same turn.
    killClosedWanderers();
    updateWanderers();
    updateJumpers();
}

void OddwickFillSolver::killClosedWanderers()
{
    openTiles.clear(), closedTiles.clear();
    // On a full board jumpers are shut in as well. Otherwise just wanderers are checked, as a
    // jumper can reach any open cell.
    if (checkBoardLocked()) {
        closedTiles = grid->getWanderers();
        closedTiles.insert(closedTiles.end(), grid->getJumpers().begin(), grid->getJumpers().end());
    } else
        for (const Tile& tile : grid->getWanderers())
            if (!contains(openTiles, tile) && !contains(closedTiles, tile)) fillWandersFrom(*tile);
    if (closedTiles.empty()) return;

    std::vector<Tile> tilesToCheck = closedTiles;
    std::ranges::stable_sort(tilesToCheck, OddwickTile::CompareByPlaced);
    std::vector<GridPosition> cellsToCheck{lastInputCell};
    for (const Tile& tile : tilesToCheck) {
        // Cells are noted before the damage, for the joins below. lastInputCell was copied first
        // for the same reason: each marking overwrites it.
        cellsToCheck.push_back(tile->gridPos);
        grid->damageTile(*tile);
    }
    // Joins wait until the damage is done, so that what several mobs leave behind can join
    // together. A cell left empty, or emptied by an earlier join, marks nothing.
    for (const GridPosition cell : cellsToCheck)
        if (markMergesFromTile(cell)) triggerMarkedMerges();
}

// Mobs that touch each other breathe through each other: one open cell beside any of them is enough for all.
void OddwickFillSolver::fillWandersFrom(OddwickTile& tile)
{
    // markedTiles serves as a scratch list here and is emptied at the end.
    markedTiles.assign(1, tile);
    bool isOpen = false;
    flood(tile.gridPos, [&](GridPosition cell) {
        OddwickTile* beside = grid->getTile(cell);
        // An open cell settles the question but isn't passed through, or mobs across a gap would
        // count as one group. The flood still goes on, so that the whole group lands in the same
        // list.
        if (!beside) isOpen = true;
        if (!beside || !beside->model->canMove) return false;
        // Other pieces that can move pass the air on without being listed.
        if (beside->isA(Type::Wanderer)) markedTiles.emplace_back(beside);
        return true;
    });
    std::vector<Tile>& group = isOpen ? openTiles : closedTiles;
    group.insert(group.end(), markedTiles.begin(), markedTiles.end());
    markedTiles.clear();
}

// The first that can step moves to the front of the list, then the next: whoever was in the way may have left it.
void OddwickFillSolver::updateWanderers()
{
    std::vector<Tile>& mobs = grid->getWanderers();
    for (std::size_t slot = 0; slot < mobs.size(); slot++) {
        std::optional<GridPosition> target;
        std::size_t who = slot;
        while (who < mobs.size() && !(target = checkWandererOpenDir(*mobs[who]))) who++;
        if (!target) return;
        // If A is blocked and B can step, B takes A's slot and moves, and A is tried again in the
        // next one. No mob moves twice. The swap changes the grid's own list, so the new order
        // lasts.
        std::swap(mobs[slot], mobs[who]);
        grid->moveTile(*mobs[slot], *target);
    }
}

std::optional<GridPosition> OddwickFillSolver::checkWandererOpenDir(OddwickTile& tile) const
{
    // getWanderDir() is the index into this: 0 up, 1 down, 2 left, 3 right. The order differs from
    // that of `sides`, and a value outside 0 to 3 would read past the array.
    constexpr GridPosition directions[] = {up, down, left, right};
    for (int i = 0; i < tile.getWanderCount(); i++) {
        const GridPosition target = tile.gridPos + directions[tile.getWanderDir()];
        if (grid->getState(target) == OddwickGameGrid::GridState::OpenCanFill) return target;
    }
    return std::nullopt;
}

void OddwickFillSolver::updateJumpers()
{
    // moveTile() leaves the list of jumpers alone, so it can be walked meanwhile.
    for (const Tile& tile : grid->getJumpers()) {
        const int distance = tile->getJumpDist();
        if (const auto target = findOpenJumpCell(tile->gridPos, distance))
            grid->moveTile(*tile, *target);
        else
            Log::error("ERROR: Jumper {0} failed to find open from {1}", tile->object().name, tile->gridPos.ToString());
    }
}

// Cells are counted row by row from below, and on from the first after the last.
std::optional<GridPosition> OddwickFillSolver::findOpenJumpCell(GridPosition cell, int distance) const
{
    const int count = grid->cols * grid->rows, from = cell.col + grid->cols * cell.row;
    for (int i = 0; i < count; i++) {
        // On 8 x 8, a jumper at column 7, row 0 with distance 3 tries index 10 first: column 2,
        // row 1. From index 62 a distance of 5 wraps to 3. If that cell is taken the next ones
        // follow, so failing means that no cell is open.
        const int index = (from + distance + i) % count;
        const GridPosition target{index % grid->cols, index / grid->cols};
        if (index != from && grid->getState(target) == OddwickGameGrid::GridState::OpenCanFill) return target;
    }
    return std::nullopt;
}
