// How the board loses tiles: clears, damage, fires that spread, and the specials at work on it.
#include "engine/base/Log.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/goals/MatchGoalInstance.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>

using engine::Ref;
using engine::Vec3;

namespace {
constexpr MatchCell creepDirs[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
constexpr MatchCell neighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
} // namespace

// ---- clears

void MatchGameGrid::triggerCell(MatchCell cell, RefillLength refill, bool applySplashDamage, bool isPowerupDamage)
{
    if (!indexInRange(cell)) return;
    updateRefillTimer(cell, refill);
    if (MatchTile* tile = getTile(cell)) {
        const MatchShapeModel& model = *tile->model;
        const bool fires = !tile->powerupDefused && model.isPowerup();
        clearCell(cell, refill, applySplashDamage, isPowerupDamage);
        if (fires) firePowerup(cell, worldPosition(cell), model.type, model.powerup, *tile);
    }
    damageOverlay(cell);
}

void MatchGameGrid::clearCell(MatchCell cell, RefillLength refill, bool applySplashDamage, bool isPowerupDamage)
{
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    if (!tile) return;
    const MatchShapeModel& model = *tile->model;
    if (model.type == Type::BlockNoBreak) return;
    if (model.popAtBottom && !isBottom(cell))
        return forEachCellOf(*tile, [&](MatchCell each) { updateRefillTimer(each, refill); });

    damageOverlay(cell);
    if (model.canDamage) {
        damageCell(cell, refill, isPowerupDamage);
    } else if (!model.popAtBottom || tile->isReady()) { // a falling digger is taken when it has landed
        tile->collect();
        emptyCellsOf(*tile);
    }
    if (applySplashDamage) splash(cell, refill);
}

// Its tile has been taken or goes by itself.
void MatchGameGrid::emptyCellsOf(MatchTile& tile)
{
    if (tile.model->willCreep) {
        creepsHitThisTurn++;
        std::erase(creeperTiles, Tile(tile));
    }
    forEachCellOf(tile, [&](MatchCell each) { emptyCell(each); });
}

void MatchGameGrid::emptyCell(MatchCell cell)
{
    tiles[cell] = nullptr;
    states[cell] = GridState::OpenCanFill;
    refillTiles++;
}

void MatchGameGrid::splash(MatchCell cell, RefillLength refill)
{
    for (const MatchCell step : neighbours) damageCell(cell + step, refill, false);
}

void MatchGameGrid::damageCell(MatchCell cell, RefillLength refill, bool isPowerupDamage)
{
    MatchTile* tile = getTile(cell);
    if (!tile || !tile->model->canDamage) return;
    const MatchShapeModel& model = *tile->model;
    if (tile->applyDamage(isPowerupDamage)) {
        tile->collect();
        emptyCellsOf(*tile);
        forEachCellOf(*tile, [&](MatchCell each) { updateRefillTimer(each, refill); });
    } else if (model.swapOnDamage) {
        if (isPowerupDamage || !model.powerupDamageOnly) swapOnDamage(*tile);
    } else if (model.isGoalIncremental) {
        const MatchShapeModel& counted = model.modelForGoals ? *model.modelForGoals : model;
        if (model.isBig)
            MatchGoalInstance::Instance().trackCollect(tile->getPosition(), counted);
        else if (model.bigGoalCount == 1 && model.powerupDamageOnly && isPowerupDamage)
            MatchGoalInstance::Instance().trackDamage(tile->getPosition(), counted);
    }
}

// The new tile comes where the old one is, which may still be falling to its cell.
void MatchGameGrid::swapOnDamage(MatchTile& tile)
{
    const MatchCell cell = tile.gridPos;
    const Vec3 pos = tile.boardPosition();
    MatchTile* next = MatchTileSpawner::get().spawnShape(*tile.model->swapOnDamage);
    next->scaleToSize(cellSize);
    next->addToGrid(*this, pos, localPosition(cell), cell);
    tiles[cell] = next;
    if (const auto active = std::ranges::find(activeTiles, &tile); active != activeTiles.end())
        *active = next;
    else if (!next->isReady())
        activeTiles.emplace_back(next);
    tile.remove(false);
}

void MatchGameGrid::damageOverlay(MatchCell cell)
{
    if (!indexInRange(cell)) return;
    if (const auto overlay = std::exchange(overlays[cell], nullptr)) overlay->collect();
}

void MatchGameGrid::collapseCells(MatchCell cell, MatchCell toCell, RefillLength refill, bool applySplashDamage)
{
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    if (!tile) return;
    damageOverlay(cell);
    tile->collapse(localPosition(toCell));
    emptyCellsOf(*tile);
    if (applySplashDamage) splash(cell, refill);
}

void MatchGameGrid::removeCell(MatchCell cell, RefillLength refill, bool isMerge)
{
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    if (!tile) return;
    emptyCellsOf(*tile);
    if (tile->object().isActiveInScene()) tile->remove(isMerge);
}

void MatchGameGrid::removeCellViaMerge(MatchCell cell, RefillLength refill)
{
    damageOverlay(cell);
    removeCell(cell, refill, true);
}

bool MatchGameGrid::isBottom(MatchCell cell) const
{
    for (int row = cell.y - 1; row >= 0; row--) {
        const MatchCell below(cell.x, row);
        const GridState state = states[below];
        if (state == GridState::OpenCanFill || state == GridState::Filled) return false;
        const MatchTile* tile = getTile(below);
        if (tile && (tile->model->canDamage || tile->model->canMove || tile->model->canMerge)) return false;
    }
    return true;
}

// ---- specials

MatchTile* MatchGameGrid::spawnPowerupTile(MatchCell pos, Type type, PowerupType powerupType)
{
    if (getState(pos) != GridState::OpenCanFill) {
        engine::Log::info("Wrong cell state {0} at {1}, {2}", int(getState(pos)), pos.x, pos.y);
        return nullptr;
    }
    MatchTile* tile = MatchTileSpawner::get().spawnShape(type, powerupType);
    MatchGameFlavorView::triggerEvent(MatchGameFlavorView::Event::PowerupCreated);
    audioModel->Play(audioModel->powerupCreate);
    MatchCell target = pos;
    for (int row = pos.y; row >= 0; row--) {
        const MatchCell below(pos.x, row);
        if (states[below] == GridState::OpenCanFill)
            target = below;
        else if (states[below] != GridState::OpenPassthru)
            break;
    }
    placeTile(*tile, target, localPosition(pos));
    tile->setFallDelay(getTileFallDelay(0));
    startMoving(*tile);
    tile->appear();
    return tile;
}

MatchTile* MatchGameGrid::findPowerupTile(bool onlyStable) const
{
    for (const MatchCell cell : cells)
        if (MatchTile* tile = getTile(cell); tile && tile->model->isPowerup() && (tile->isReady() || !onlyStable))
            return tile;
    return nullptr;
}

void MatchGameGrid::firePowerup(MatchCell cell, Vec3 pos, Type tileType, PowerupType powerupType, MatchTile& tileA,
                                MatchTile* tileB)
{
    MatchPowerup& powerup = MatchTileSpawner::get().spawnPowerup(powerupType);
    scoreDelegate->scorePowerup(powerupType, pos, tileA.isScoringPowerup);
    powerup.spawn(*this, pos, cell, tileType, powerupType, tileA, tileB);
}

void MatchGameGrid::registerPowerup(MatchPowerup& pup) { gridPowerups.emplace_back(pup); }
void MatchGameGrid::deregisterPowerup(MatchPowerup& pup) { std::erase(gridPowerups, Ref(pup)); }
void MatchGameGrid::registerActor(MatchGridActor& actor) { gridActors.emplace_back(actor); }

void MatchGameGrid::updateActors()
{
    const float time = engine::Time::delta();
    if (gameDelegate->shouldBoardUpdate())
        for (std::size_t i = gridActors.size(); i-- > 0;) { // a charge may set off others meanwhile
            const Ref<MatchGridActor> actor = gridActors[i];
            if (actor->updateOnGrid(time)) continue;
            std::erase(gridActors, actor);
            offGridActors.push_back(actor);
        }
    for (std::size_t i = offGridActors.size(); i-- > 0;) {
        if (offGridActors[i]->updateOffGrid(time)) continue;
        offGridActors[i]->object().setActive(false);
        offGridActors.erase(offGridActors.begin() + std::ptrdiff_t(i));
    }
}

// ---- fires

void MatchGameGrid::startTrackingCreeps()
{
    creepsHitThisTurn = 0;
    creepLateThisTurn = creepDoneThisTurn = false;
}

bool MatchGameGrid::updateCreepers()
{
    if (std::exchange(creepDoneThisTurn, true)) return false;
    if (creeperTiles.empty() || creepsHitThisTurn > 0) return false;
    creepDirIndex = (creepDirIndex + 1) % std::size(creepDirs);
    creepTileIndex = (creepTileIndex + 1) % creeperTiles.size();
    for (std::size_t i = 0, n = creeperTiles.size(); i < n; i++)
        if (tryToCreep((creepTileIndex + i) % n)) return true;
    return false;
}

bool MatchGameGrid::tryToCreep(std::size_t which)
{
    MatchTile& creeper = *creeperTiles[which];
    for (std::size_t i = 0; i < std::size(creepDirs); i++) {
        const MatchCell next = creeper.gridPos + creepDirs[(creepDirIndex + i) % std::size(creepDirs)];
        if (!canCreepInto(next)) continue;
        removeCell(next, RefillLength::Short, true);
        spawnTile(next, *creeper.model);
        return true;
    }
    return false;
}

bool MatchGameGrid::canCreepInto(MatchCell cell) const
{
    const MatchTile* tile = getTile(cell);
    return getState(cell) == GridState::OpenCanFill || (tile && tile->isPlain());
}
