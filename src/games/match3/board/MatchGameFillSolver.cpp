/*
 * Finds the group of touching tiles around a tapped cell, then clears it or sets off the specials
 * in it. A move takes two steps that share markedTiles and cellTapped: markClearsFromTile fills
 * them, and triggerMarkedClears reads them later, so nothing may mark another group in between.
 * Both kinds of group come from the same flood, which differs just in the test for what belongs.
 * The same marking also serves to show on the board what a group would make, and a separate scan
 * looks for a pair that can still be tapped.
 */
#include "games/match3/board/MatchGameFillSolver.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include <algorithm>

using engine::Routine;
using GridState = MatchGameGrid::GridState;
using RefillLength = MatchGameGrid::RefillLength;

// The bolt direction starts over with the grid, so the first bolt made on a newly set up board is
// a RocketX.
void MatchGameFillSolver::setupGrid(IMatchScoringDelegate* newDel, MatchGameGrid& newGrid)
{
    MatchGameSolver::setupGrid(newDel, newGrid);
    alternatingRocketType = PowerupType::RocketX;
}

// ---- groups

bool MatchGameFillSolver::canBegin(MatchCell cell) const
{
    const GridState state = grid->getState(cell);
    return grid->getTile(cell) && state != GridState::OpenPassthru && state != GridState::Solid;
}

// Marks the tiles that hang together with this one, nearest first; not itself.
template <class Belongs> void MatchGameFillSolver::flood(MatchCell basePos, Belongs belongs)
{
    constexpr MatchCell steps[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    nodeSeen.reset(grid->cols, grid->rows);
    nodeSeen[basePos] = true;
    visits.clear();
    const auto queueAround = [&](MatchCell cell) {
        for (const MatchCell step : steps)
            if (const MatchCell next = cell + step; grid->indexInRange(next) && !nodeSeen[next]) {
                nodeSeen[next] = true;
                visits.push_back(next);
            }
    };
    queueAround(basePos);
    for (std::size_t i = 0; i < visits.size(); i++) {
        // A copy, not a reference: queueAround appends to `visits` and may move its memory.
        const MatchCell cell = visits[i];
        MatchTile* tile = grid->getTile(cell);
        if (!tile || !belongs(*tile)) continue;
        markedTiles.emplace_back(tile);
        queueAround(cell);
    }
}

// A special is marked alone, giving a count of 1, so a tap on it counts as a move; its neighbours
// are gathered later by combinePowerups. A block without an equal neighbour leaves the list empty,
// while one with two equal neighbours gives 2 from the flood plus itself, 3 in all.
void MatchGameFillSolver::markFills(MatchCell basePos)
{
    MatchTile* base = grid->getTile(basePos);
    if (!base) return;
    if (base->model->isPowerup()) return void(markedTiles.emplace_back(base));
    if (!canBegin(basePos) || !base->model->canMerge) return;
    const Type type = base->model->type;
    flood(basePos, [type](const MatchTile& tile) { return !tile.model->isPowerup() && tile.model->type == type; });
    if (!markedTiles.empty()) markedTiles.emplace_back(base);
}

void MatchGameFillSolver::markPowerupFills(MatchCell basePos)
{
    if (!canBegin(basePos) || !grid->getTile(basePos)->model->isPowerup()) return;
    flood(basePos, [](const MatchTile& tile) { return tile.model->isPowerup(); });
    markedTiles.emplace_back(grid->getTile(basePos));
}

int MatchGameFillSolver::markClearsFromTile(MatchCell fromGridPos)
{
    cellTapped = fromGridPos;
    markedTiles.clear();
    markFills(fromGridPos);
    clearsThisFrame = int(markedTiles.size());
    return clearsThisFrame;
}

int MatchGameFillSolver::markClearsAuto()
{
    markedTiles.clear();
    return clearsThisFrame = 0;
}

// ---- carrying it out

MatchShapeModel::PowerupType MatchGameFillSolver::powerupFor(int count) const
{
    return count >= fillsToPopwerupAtom   ? PowerupType::Spinner
           : count >= fillsToPopwerupBomb ? PowerupType::Bomb
           : count >= fillsToPopwerupBolt ? alternatingRocketType
                                          : PowerupType::None;
}

// Marks the tapped special with those connected to it and boils them down to one effect. Spinners
// outrank bombs, and bombs outrank rockets: a spinner, a bomb and a rocket give SpinnerBomb, and
// the rocket adds nothing. A single rocket keeps its own kind, and with it its direction. The
// other tiles are then drawn into the tapped cell, but markedTiles still lists them for
// firePowerups.
MatchGameFillSolver::Combination MatchGameFillSolver::combinePowerups(MatchCell cell)
{
    using enum PowerupType;
    Combination result;
    markedTiles.clear();
    markPowerupFills(cell);
    if (markedTiles.empty()) return result;

    int rockets = 0, bombs = 0, spinners = 0;
    for (const auto& tile : markedTiles) {
        const int kind = MatchShapeModel::PowerupClass(tile->model->powerup, false);
        // Taken from the first spinner in flood order, so the tapped one supplies the type only if
        // no other spinner is in the group.
        if (kind == 3 && !spinners) result.tileType = tile->model->type;
        ++(kind == 1 ? rockets : kind == 2 ? bombs : spinners);
    }
    if (spinners)
        result.pupType = spinners > 1 ? DoubleSpinner : bombs ? SpinnerBomb : rockets ? SpinnerRocket : Spinner;
    else if (bombs)
        result.pupType = bombs > 1 ? DoubleBomb : rockets ? RocketTriple : Bomb;
    else
        result.pupType = rockets > 1 ? RocketDouble : grid->getTile(cell)->model->powerup;

    const RefillLength refill = MatchGameGrid::getRefillForPowerup(result.pupType, true);
    for (const auto& tile : markedTiles)
        if (tile->gridPos != cell) grid->collapseCells(tile->gridPos, cell, refill, true);
    return result;
}

void MatchGameFillSolver::firePowerups()
{
    MatchTile& tapped = *grid->getTile(cellTapped);
    const Combination fired = combinePowerups(cellTapped);
    engine::Vec3 pos = grid->worldPosition(cellTapped);
    // With exactly two bombs the blast is centred halfway between them. The front entry is the
    // other bomb, because the tapped tile is appended last.
    if (markedTiles.size() == 2 && fired.pupType == PowerupType::DoubleBomb)
        pos = (pos + grid->worldPosition(markedTiles.front()->gridPos)) / 2.f;
    // The flag is set on the whole group before the tapped cell is cleared; the combined effect is
    // then fired once, by the firePowerup call at the end.
    for (const auto& tile : markedTiles) tile->powerupDefused = true;
    grid->clearCell(cellTapped, MatchGameGrid::getRefillForPowerup(fired.pupType, true), false, false, false);
    grid->requestLateCreep();
    firePowerup(cellTapped, pos, fired.tileType, fired.pupType, tapped);
}

Routine MatchGameFillSolver::triggerMarkedClears()
{
    MatchTile* tapped = grid->getTile(cellTapped);
    if (!tapped) co_return;
    if (tapped->model->isPowerup()) {
        firePowerups();
        co_return;
    }
    const int count = int(markedTiles.size());
    const Type type = tapped->model->type;
    // Scored while the group is still on the board, as the tile's position is read here.
    if (scoreDelegate) scoreDelegate->scoreFill(count, type, tapped->getPosition());
    const PowerupType made = powerupFor(count);
    if (made == PowerupType::None) {
        for (const auto& tile : markedTiles) grid->triggerCell(tile->gridPos, RefillLength::Short, true, false);
        co_return;
    }
    // Type and wait are read before the collapse. The tapped tile is itself in the group, and its
    // pointer isn't used again after the pause. A scalar of 0.4 makes the new special appear after
    // 0.2 seconds.
    const float wait = tapped->collapseTimeScalar * 0.5f;
    for (const auto& tile : markedTiles) grid->collapseCells(tile->gridPos, cellTapped, RefillLength::Short, true);
    co_await engine::seconds(wait);
    grid->spawnPowerupTile(cellTapped, type, made, false);
    // Bombs and spinners don't match, so they leave the turn-taking alone: bolt, bomb, bolt gives
    // RocketX, Bomb, RocketY.
    if (made == alternatingRocketType)
        alternatingRocketType = made == PowerupType::RocketX ? PowerupType::RocketY : PowerupType::RocketX;
}

// ---- is there a move? what would a group make?

bool MatchGameFillSolver::checkBoardLocked()
{
    hintTile = noCell;
    const auto isGroup = [this](MatchCell cell, MatchCell before) {
        const MatchTile *tile = grid->getTile(cell), *other = grid->getTile(before);
        return tile && other && !tile->model->isPowerup() && !other->model->isPowerup() && tile->model->canMerge &&
               tile->model->type == other->model->type;
    };
    const auto find = [&](MatchCell cell, MatchCell step) {
        if (!isGroup(cell, cell - step)) return false;
        hintTile = cell;
        return true;
    };
    for (int row = 0; row < grid->rows; row++)
        for (int col = 1; col < grid->cols; col++)
            if (find({col, row}, {1, 0})) return false;
    for (int col = 0; col < grid->cols; col++)
        for (int row = 1; row < grid->rows; row++)
            if (find({col, row}, {0, 1})) return false;
    return true;
}

// Gives what the last checkBoardLocked found, noCell if that was nothing. The second cell stays
// empty because a tap needs just one.
void MatchGameFillSolver::getHintCells(MatchCell& tileA, MatchCell& tileB)
{
    tileA = hintTile;
    tileB = noCell;
}

void MatchGameFillSolver::markTilePowerupFills()
{
    tilesNow.reset(grid->cols, grid->rows);
    // The use count goes with the pointer because pooled tiles come back: the same address in the
    // same cell may be a different tile by now.
    for (int col = 0; col < grid->cols; col++)
        for (int row = 0; row < grid->rows; row++)
            if (const MatchTile* tile = grid->getTile({col, row})) tilesNow[{col, row}] = {tile, tile->useCount};
    if (tilesNow == tilesShown) return;
    std::swap(tilesNow, tilesShown);

    allSeen.reset(grid->cols, grid->rows);
    for (int row = 0; row < grid->rows; row++)
        for (int col = 0; col < grid->cols; col++) {
            const MatchCell cell(col, row);
            // A group is flooded once, from the first of its cells that the scan meets; the other
            // five cells of a group of six are skipped here.
            if (allSeen[cell]) continue;
            if (markClearsFromTile(cell) == 0) {
                grid->clearCellForPowerup(cell);
                continue;
            }
            applyMarkedTileDecals();
            for (const auto& tile : markedTiles) allSeen[tile->gridPos] = true;
        }
}

// Works on the group markClearsFromTile has just left: seven marked tiles are all shown as making
// a Bomb, three are passed None.
void MatchGameFillSolver::applyMarkedTileDecals()
{
    const PowerupType made = powerupFor(int(markedTiles.size()));
    for (const auto& tile : markedTiles) grid->markCellForPowerup(*tile, made);
}
