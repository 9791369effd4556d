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
// Up, down, left, right: updateCreepers moves the starting place in this list on, and tryToCreep
// goes round from there.
constexpr MatchCell creepDirs[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
constexpr MatchCell neighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
} // namespace

// ---- clears

bool MatchGameGrid::triggerCell(MatchCell cell, RefillLength refill, bool applySplashDamage, bool isPowerupDamage)
{
    if (!indexInRange(cell)) return false;
    // The timer is updated even where no tile stands, so a blast over empty cells affects their
    // refill too.
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    // This and fires are read before clearCell, which may take the tile off the board or swap it
    // for another.
    const bool hadBareTile = tile && !tile->model->canDamage;
    if (tile) {
        const MatchShapeModel& model = *tile->model;
        const bool fires = !tile->powerupDefused && model.isPowerup();
        clearCell(cell, refill, applySplashDamage, isPowerupDamage, false);
        // The powerup starts after its own tile has been cleared, so what it does to the board
        // finds that cell already dealt with.
        if (MatchPowerup* powerup = fires ? MatchTileSpawner::get().spawnPowerup(model.powerup) : nullptr)
            powerup->spawn(*this, scoreDelegate.get(), worldPosition(cell), cell, model.type, model.powerup, *tile);
    }
    if ((tile || damgeEmptyOverlays) && (!onlyDamageOvleraysOnTileRemoval || hadBareTile))
        damageOverlay(cell, isPowerupDamage);
    // True means the cell is on the board, even if clearCell refused to clear it.
    return true;
}

bool MatchGameGrid::clearCell(MatchCell cell, RefillLength refill, bool applySplashDamage, bool isPowerupDamage,
                              bool isCreepClear)
{
    if (!indexInRange(cell)) return false;
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    if (!tile) return true;
    const MatchShapeModel& model = *tile->model;
    if (model.type == Type::BlockNoBreak) return false;
    // A tile that pops at the bottom can't be cleared higher up. It stays, and the refill timers
    // of all the cells it covers are updated.
    if (model.popAtBottom && !isBottom(cell)) {
        forEachCellOf(*tile, [&](MatchCell each) { updateRefillTimer(each, refill); });
        return false;
    }

    // Tells whether the cells are still to be emptied below. damageCell empties them itself when
    // the tile breaks, and doing it twice would count them twice in refillTiles.
    bool leaves = true;
    if (isCreepClear) {
        // A tile eaten by a spreading fire is removed, not collected, and the overlay beneath it
        // takes no damage.
        tile->remove(true);
    } else {
        if (!onlyDamageOvleraysOnTileRemoval) damageOverlay(cell, isPowerupDamage);
        if (model.canDamage) {
            damageCell(cell, refill, isPowerupDamage, model.type);
            leaves = false;
        } else {
            // This branch has no canDamage tile, so the overlay is hit as the tile goes. Diggers
            // are left out when onlyScoreDiggersAsTheyFall is set.
            if (onlyDamageOvleraysOnTileRemoval && !(model.popAtBottom && onlyScoreDiggersAsTheyFall))
                damageOverlay(cell, isPowerupDamage);
            leaves = !model.popAtBottom || tile->isReady(); // a falling digger is taken when it has landed
            if (leaves) tile->collect();
        }
    }
    if (leaves) {
        trackTileRemoved(*tile);
        forEachCellOf(*tile, [&](MatchCell each) { emptyCell(each); });
    }
    // The splash follows even if the tile withstood the hit or is a digger still falling. The
    // early returns above give none.
    if (applySplashDamage) splash(cell, refill, model.type);
    return true;
}

void MatchGameGrid::emptyCell(MatchCell cell)
{
    tiles[cell] = nullptr;
    states[cell] = GridState::OpenCanFill;
    // Nothing checks whether the cell was already open, so call this once for each cell emptied. A
    // tile over four cells adds four.
    refillTiles++;
}

void MatchGameGrid::splash(MatchCell cell, RefillLength refill, Type damageType)
{
    // Splash counts as ordinary damage, even from a powerup, and goes no further than these four
    // cells. Tiles without canDamage are left alone by damageCell.
    for (const MatchCell step : neighbours) damageCell(cell + step, refill, false, damageType);
}

void MatchGameGrid::damageCell(MatchCell cell, RefillLength refill, bool isPowerupDamage, Type damageType)
{
    MatchTile* tile = getTile(cell);
    if (!tile || !tile->model->canDamage || !tile->takesHit(isPowerupDamage, damageType)) return;
    const MatchShapeModel& model = *tile->model;
    // True means the tile is broken, and it then leaves all its cells. Otherwise it stays, or
    // gives way to its swapOnDamage shape, and the cell states don't change.
    if (tile->applyDamage(1)) {
        trackTileRemoved(*tile);
        tile->collect();
        forEachCellOf(*tile, [&](MatchCell each) {
            emptyCell(each);
            updateRefillTimer(each, refill);
        });
    } else if (model.swapOnDamage) {
        swapOnDamage(*tile);
    } else if (model.isGoalIncremental) {
        const MatchShapeModel& counted = model.modelForGoals ? *model.modelForGoals : model;
        // A hit that doesn't break the tile can still count towards a goal. A big tile counts each
        // such hit as a collect, others count as damage if bigGoalCount is 1 and just powerups
        // hurt them.
        if (model.isBig)
            MatchGoalInstance::TrackCollect(tile->getPosition(), counted);
        else if (model.bigGoalCount == 1 && model.powerupDamageOnly)
            MatchGoalInstance::TrackDamage(tile->getPosition(), counted);
    }
}

// The new tile comes where the old one is, which may still be falling to its cell.
void MatchGameGrid::swapOnDamage(MatchTile& tile)
{
    const MatchCell cell = tile.gridPos;
    const Vec3 pos = tile.boardPosition();
    // The shape is dereferenced unchecked; damageCell calls this only when the model has one.
    MatchTile* next = MatchTileSpawner::get().spawnShape(*tile.model->swapOnDamage);
    next->scaleToSize(cellSize);
    setColumnParent(*next, cell.x);
    next->addToGrid(*this, pos, localPosition(cell), cell);
    tiles[cell] = next;
    // The new tile takes over the old one's slot, so a fall under way goes on being updated. If
    // the old one wasn't active, the new one is added only when it isn't ready.
    if (const auto active = std::ranges::find(activeTiles, &tile); active != activeTiles.end())
        *active = next;
    else if (!next->isReady())
        activeTiles.emplace_back(next);
    // The old tile goes last, since its model and its place in activeTiles are needed until here.
    tile.remove(false);
}

void MatchGameGrid::damageOverlay(MatchCell cell, bool isPowerupDamage)
{
    MatchGridOverlay* overlay = getOverlay(cell);
    if (!overlay || !overlay->applyDamage(isPowerupDamage)) return;
    // The overlay leaves the grid before it is collected, so a further hit on this cell doesn't
    // find it.
    overlays[cell] = nullptr;
    overlay->collect();
}

void MatchGameGrid::collapseCells(MatchCell cell, MatchCell toCell, RefillLength refill, bool applySplashDamage)
{
    // Unlike clearCell and removeCell, this checks no range, and it empties just the one cell.
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    if (!tile) return;
    const Type type = tile->model->type;
    damageOverlay(cell, false);
    trackTileRemoved(*tile);
    tile->collapse(localPosition(toCell), true);
    // The cell opens at once, while the tile is still on its way to toCell.
    emptyCell(cell);
    if (applySplashDamage) splash(cell, refill, type);
}

bool MatchGameGrid::removeCell(MatchCell cell, RefillLength refill, bool isMerge)
{
    if (!indexInRange(cell)) return false;
    updateRefillTimer(cell, refill);
    MatchTile* tile = getTile(cell);
    if (!tile) return true;
    trackTileRemoved(*tile);
    // No overlay damage, collect or splash happens here: the tile just leaves all the cells it
    // covers.
    forEachCellOf(*tile, [&](MatchCell each) { emptyCell(each); });
    if (tile->object().isActiveInScene()) tile->remove(isMerge);
    return true;
}

bool MatchGameGrid::removeCellViaMerge(MatchTile* tile, MatchCell cell, RefillLength refill)
{
    if (!indexInRange(cell)) return false;
    // The overlay is hit as by a powerup, and before the check below, so it takes damage even if
    // the tile has gone.
    damageOverlay(cell, true);
    // If another tile has since come into the cell, it is left there and the result is false. A
    // null tile accepts whatever is there.
    return (!tile || tile == getTile(cell)) && removeCell(cell, refill, true);
}

void MatchGameGrid::defuseCell(MatchCell cell)
{
    // triggerCell then clears the tile without setting off its powerup.
    if (MatchTile* tile = getTile(cell)) tile->powerupDefused = true;
}
void MatchGameGrid::markCellForPowerup(MatchTile& tile, PowerupType type) { tile.overrideDecal(type); }
void MatchGameGrid::clearCellForPowerup(MatchCell cell)
{
    if (MatchTile* tile = getTile(cell)) tile->overrideDecal(PowerupType::None);
}
bool MatchGameGrid::beginCellSpinning(MatchCell cell)
{
    if (MatchTile* tile = getTile(cell)) tile->beginSpinAnimation();
    return indexInRange(cell);
}

bool MatchGameGrid::isBottom(MatchCell cell) const
{
    // Removed cells and fixed tiles below don't count. With rows 0 to 2 all OpenPassthru, a tile
    // in row 3 is at the bottom; one OpenCanFill cell among them and it isn't. Row 0 always is.
    for (int row = cell.y - 1; row >= 0; row--) {
        const MatchCell below(cell.x, row);
        const GridState state = states[below];
        if (state == GridState::OpenCanFill || state == GridState::Filled) return false;
        const MatchTile* tile = getTile(below);
        if (tile && (tile->model->canDamage || tile->model->canMove || tile->model->canMerge)) return false;
    }
    return true;
}

void MatchGameGrid::trackTileRemoved(MatchTile& tile)
{
    if (!tile.model->willCreep) return;
    // One fire removed is enough to stop the spread in updateCreepers until startTrackingCreeps
    // sets the count back.
    creepsHitThisTurn++;
    std::erase(creeperTiles, Tile(tile));
}

void MatchGameGrid::tileDamaged(MatchTile& tile)
{
    if (tile.model->hitsToBreak != 1 || !audioModel) return;
    audioModel->PlayButNotTooMuch(
        tile.model->powerupDamageOnly ? audioModel->objectivePowerupDamageHit : audioModel->objectiveIceCrack, true);
}

void MatchGameGrid::deactivateTileSpawers()
{
    for (const MatchCell cell : cells)
        if (MatchTile* tile = getTile(cell); tile && tile->model->spawnOnDamage) tile->setSpawnComplete();
}

// ---- specials

MatchTile* MatchGameGrid::spawnPowerupTile(MatchCell pos, Type type, PowerupType powerupType, bool)
{
    using Event = MatchGameFlavorView::Event;
    // The tile being replaced must have left the cell first. Callers have to expect null when it
    // hasn't.
    if (getState(pos) != GridState::OpenCanFill) {
        engine::Log::info("Wrong cell state {0} at {1}, {2}", int(getState(pos)), pos.x, pos.y);
        return nullptr;
    }
    MatchTile* tile = MatchTileSpawner::get().spawnShape(type, powerupType);
    // The sound comes as a pointer to member, so that it is read only once audioModel is known to
    // exist.
    const auto announce = [&](Event event, Sound MatchAudioModel::*sound) {
        MatchGameFlavorView::triggerEvent(event);
        if (audioModel) audioModel->Play((*audioModel).*sound);
    };
    if (powerupType == PowerupType::RocketX || powerupType == PowerupType::RocketY)
        announce(Event::PowerupCreatedRocket, &MatchAudioModel::powerupCreateRocket);
    else if (powerupType == PowerupType::Bomb)
        announce(Event::PowerupCreatedBomb, &MatchAudioModel::powerupCreateBomb);
    else if (powerupType == PowerupType::Spinner)
        announce(Event::PowerupCreatedSpin, &MatchAudioModel::powerupCreateSpin);
    MatchCell target = pos;
    // Finds the lowest cell the tile can fall to, passing through removed cells. From row 5, with
    // row 4 open, 3 removed, 2 open and 1 filled, the target is row 2.
    for (int row = pos.y; row >= 0; row--) {
        const MatchCell below(pos.x, row);
        if (states[below] == GridState::OpenCanFill)
            target = below;
        else if (states[below] != GridState::OpenPassthru)
            break;
    }
    // The tile belongs to the target cell from the start but is drawn at pos, and falls from
    // there.
    placeTile(*tile, target, localPosition(pos));
    tile->setFallDelay(getTileFallDelay(0));
    startMoving(*tile);
    tile->appear();
    return tile;
}

MatchTile* MatchGameGrid::findPowerupTile(bool) const
{
    // A powerup still falling is passed over here, while hasPowerupTiles counts it.
    for (const MatchCell cell : cells)
        if (MatchTile* tile = getTile(cell); tile && tile->isReady() && tile->model->isPowerup()) return tile;
    return nullptr;
}

bool MatchGameGrid::hasPowerupTiles() const
{
    return std::ranges::any_of(cells, [this](MatchCell cell) {
        const MatchTile* tile = getTile(cell);
        return tile && tile->model->isPowerup();
    });
}

void MatchGameGrid::registerPowerup(MatchPowerup& pup) { gridPowerups.emplace_back(pup); }
void MatchGameGrid::deregisterPowerup(MatchPowerup& pup) { std::erase(gridPowerups, Ref(pup)); }
void MatchGameGrid::registerActor(MatchGridActor& actor) { gridActors.emplace_back(actor); }

void MatchGameGrid::updateActors()
{
    const float time = engine::Time::delta();
    // Actors on the grid wait while the board is held, but those off the grid move on regardless.
    if (gameDelegate->shouldBoardUpdate())
        for (std::size_t i = gridActors.size(); i-- > 0;) { // a charge may set off others meanwhile
            // The Ref is copied, and later erased by value, because updateOnGrid may add actors,
            // which can move the vector's storage. Those added at the end get their first update
            // on the next call.
            const Ref<MatchGridActor> actor = gridActors[i];
            if (actor->updateOnGrid(time)) continue;
            actor->deactivate(true);
            std::erase(gridActors, actor);
            // The loop below updates it off the grid in this same call.
            offGridActors.push_back(actor);
        }
    // Going backwards, an erase shifts only entries that have already been updated.
    for (std::size_t i = offGridActors.size(); i-- > 0;) {
        if (offGridActors[i]->updateOffGrid(time)) continue;
        offGridActors[i]->deactivate(false);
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
    // Only the first call after startTrackingCreeps can spread a fire. The turn is used up even if
    // nothing spreads.
    if (std::exchange(creepDoneThisTurn, true)) return false;
    // The empty check must come before the remainder below, which would otherwise divide by zero.
    if (creeperTiles.empty() || creepsHitThisTurn > 0) return false;
    creepDirIndex = (creepDirIndex + 1) % std::size(creepDirs);
    // Each spread starts from the next fire, so they take turns. With three fires and the index at
    // 2, it wraps to 0 and fires 0, 1 and 2 are tried until one spreads.
    creepTileIndex = (creepTileIndex + 1) % creeperTiles.size();
    for (std::size_t i = 0, n = creeperTiles.size(); i < n; i++)
        if (tryToCreep((creepTileIndex + i) % n)) return true;
    return false;
}

bool MatchGameGrid::tryToCreep(std::size_t which)
{
    MatchTile& creeper = *creeperTiles[which];
    for (std::size_t i = 0; i < std::size(creepDirs); i++) {
        // All four directions are tried, from creepDirIndex on: at 3 the order is right, up, down,
        // left.
        const MatchCell dir = creepDirs[(creepDirIndex + i) % std::size(creepDirs)], next = creeper.gridPos + dir;
        if (!canCreepInto(next)) continue;
        creeper.creepTo(dir);
        // What stands there has to go first, leaving the cell open for the new fire. Cleared as a
        // creep, it earns no collect and causes no splash.
        clearCell(next, RefillLength::Short, false, false, true);
        spawnTile(next, *creeper.model, true);
        if (strictBoardSorting) sortColumn(next.x);
        return true;
    }
    return false;
}

bool MatchGameGrid::canCreepInto(MatchCell cell) const
{
    const GridState state = getState(cell);
    if (state == GridState::OpenPassthru || state == GridState::Solid || state == GridState::OutsideGrid) return false;
    const MatchTile* tile = getTile(cell);
    // An empty cell can be spread into as well as one whose tile can be eaten.
    return !tile || tile->canCreeperEat();
}
