/*
 * Carries out what a special does to the board, as a routine that may wait between its steps.
 * spawn() notes the tiles that fired, registers with the grid and starts run(), which picks the
 * effect by powerup type and ends in finish(). Because the board can change during the waits, the
 * tiles are looked up again through heldTile() before they are cleared or removed. Bolts leave
 * their cells to the charges that they spawn, while bombs go through their square themselves.
 */
#include "games/match3/tiles/MatchPowerup.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/scene/Animator.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"

using engine::Routine;
using engine::seconds;
using enum Anims::SlideDir;
using Impact = AudioModel::Impact;

void MatchPowerup::created()
{
    fuse = object().get<DestroyFuse>();
    spawnedTiles.reserve(32);
}

void MatchPowerup::spawn(MatchGameGrid& newGrid, IMatchScoringDelegate* scoring, Vec3 pos, MatchCell cell,
                         Type tileType, PowerupType powerupType, MatchTile& newTileA, MatchTile* newTileB)
{
    tileA = sourceOf(&newTileA);
    tileB = sourceOf(newTileB);
    grid = newGrid;
    gridPos = cell;
    audioModel = grid->audioModel;
    transform().setPosition(positionAtGridCenter ? grid->transform().position() : pos);
    transform().setLocalScale(grid->getCellScale());
    grid->registerPowerup(*this);
    // Blocked until finish() releases it, since run() may still be waiting; leave() doesn't
    // release it.
    if (fuse) fuse->setBlock(true);
    // Scoring gets the place where it fired, even if the effect shows in the middle of the board.
    if (scoring) scoring->scorePowerup(powerupType, pos, newTileA.isScoringPowerup);
    // Has to come last: run() works with the grid, sources and audio set above, and with no
    // mergeDelayTime it doesn't wait before using them.
    start(run(tileType, powerupType));
}

Routine MatchPowerup::run(Type tileType, PowerupType powerupType)
{
    if (mergeDelayTime > 0) co_await seconds(mergeDelayTime);
    switch (powerupType) {
    case PowerupType::RocketX:
    case PowerupType::RocketY:
        fireSingle(powerupType);
        break;
    case PowerupType::RocketDouble:
        fireDouble();
        break;
    case PowerupType::RocketTriple:
        ScreenShakeUI::startShake(false);
        co_await fireTriple();
        break;
    case PowerupType::Bomb:
        co_await explode(grid->bombRadius, false);
        break;
    case PowerupType::DoubleBomb:
        co_await explode(grid->bombDoubleRadius, true);
        break;
    case PowerupType::Spinner:
        co_await spin(tileType, false, false);
        break;
    case PowerupType::SpinnerBomb:
        co_await spin(tileType, false, true);
        break;
    case PowerupType::SpinnerRocket:
        co_await spin(tileType, true, false);
        break;
    case PowerupType::DoubleSpinner:
        ScreenShakeUI::startShake(true);
        co_await spinAll();
        break;
    default:
        break;
    }
    // Bolts get here as soon as their charges are off; those have registered with the grid on
    // their own and fly on without this object.
    finish();
}

void MatchPowerup::finish()
{
    grid->deregisterPowerup(*this);
    if (fuse) fuse->setBlock(false);
}

void MatchPowerup::leave()
{
    grid->deregisterPowerup(*this);
    object().setActive(false);
}

void MatchPowerup::playAnimation() const
{
    if (animator) animator->play(animName);
}

// ---- the tiles that fired

MatchPowerup::Source MatchPowerup::sourceOf(MatchTile* tile)
{
    // The use count is noted along with the tile, so that a later use of the same object can be
    // told from this one. No tile gives an empty source, which the loops over both sources pass
    // over.
    return tile ? Source{tile, tile->useCount, tile->gridPos} : Source{};
}

MatchTile* MatchPowerup::heldTile(const Source& source) const
{
    MatchTile* tile = source.tile.get();
    // A source noted at use 3 no longer matches once its object is at use 4. The grid is asked as
    // well, because a tile may keep its count and yet be gone from its cell.
    return tile && tile->useCount == source.use && grid->getTile(tile->gridPos) == tile ? tile : nullptr;
}

// A cell that it has left empty still waits as long as the others.
void MatchPowerup::clearSources(RefillLength refill)
{
    for (const Source& source : {tileA, tileB}) {
        if (const MatchTile* tile = heldTile(source))
            grid->clearCell(tile->gridPos, refill, true, true, false);
        else if (source.tile && !grid->getTile(source.cell))
            grid->updateRefillTimer(source.cell, refill);
    }
}

void MatchPowerup::removeSources(RefillLength refill)
{
    for (const Source& source : {tileA, tileB}) {
        // Works like clearSources(), but takes the tiles off as merged. A cell that was left empty
        // goes the same way without a tile, while one that holds another tile by now is left
        // alone.
        if (MatchTile* tile = heldTile(source))
            grid->removeCellViaMerge(tile, tile->gridPos, refill);
        else if (source.tile && !grid->getTile(source.cell))
            grid->removeCellViaMerge(nullptr, source.cell, refill);
    }
}

void MatchPowerup::hideSources() const
{
    // Only scales them to nothing: the tiles stay on the grid and still have to be cleared or
    // removed.
    for (const Source& source : {tileA, tileB})
        if (MatchTile* tile = heldTile(source)) tile->transform().setLocalScale(0);
}

// ---- bolts

void MatchPowerup::fireSingle(PowerupType powerupType)
{
    const Vec3 pos = grid->localPosition(gridPos);
    clearSources(MatchGameGrid::getRefillForPowerup(powerupType, false));
    AudioModel::TriggerImpact(Impact::Light);
    const bool isRow = powerupType == PowerupType::RocketX;
    for (const auto dir : {isRow ? Left : Up, isRow ? Right : Down}) spawnRocketActor(powerupType, pos, gridPos, dir);
}

void MatchPowerup::fireDouble()
{
    const Vec3 pos = grid->localPosition(gridPos);
    audioModel->Play(audioModel->powerupTriggerRocketDouble);
    removeSources(MatchGameGrid::getRefillForPowerup(PowerupType::RocketDouble, false));
    AudioModel::TriggerImpact(Impact::Light);
    for (const auto dir : {Left, Right}) spawnRocketActor(PowerupType::RocketX, pos, gridPos, dir);
    for (const auto dir : {Up, Down}) spawnRocketActor(PowerupType::RocketY, pos, gridPos, dir);
}

Routine MatchPowerup::fireTriple()
{
    playAnimation();
    audioModel->PlayButNotTooMuch(audioModel->poweruStartRocketTriple, true);
    AudioModel::TriggerImpact(Impact::Light);
    if (tripleBoltDelayTime > 0) co_await seconds(tripleBoltDelayTime);

    // The sources stay on the board through the wind-up and go just before the charges start.
    removeSources(MatchGameGrid::getRefillForPowerup(PowerupType::RocketTriple, false));
    audioModel->PlayButNotTooMuch(audioModel->powerupTriggerRocketTriple, true);
    AudioModel::TriggerImpact(Impact::Medium);
    ScreenShakeUI::startShake(true);
    // Three lanes each way, the middle one the strongest.
    for (const auto dir : {Left, Right, Up, Down}) {
        const bool isRow = dir == Left || dir == Right;
        for (const int lane : {1, 0, -1}) {
            // From cell (4, 4), the row lanes start at (4, 5), (4, 4) and (4, 3), the column lanes
            // at (3, 4), (4, 4) and (5, 4). A charge doesn't trigger the cell it starts in; for
            // the outer lanes, the middle charges that cross them do.
            const MatchCell cell = gridPos + (isRow ? MatchCell(0, lane) : MatchCell(-lane, 0));
            spawnRocketActor(lane ? PowerupType::None : PowerupType::RocketTriple, grid->localPosition(cell), cell,
                             dir);
        }
    }
}

void MatchPowerup::spawnRocketActor(PowerupType type, Vec3 pos, MatchCell cell, Anims::SlideDir dir)
{
    playAnimation();
    MatchTileSpawner& spawner = MatchTileSpawner::get();
    // None stands for the outer lanes of a triple here. Single and double bolts use one template
    // for left and up and another for right and down.
    MatchGridActor* actor = type == PowerupType::None           ? spawner.spawnRocketBlank()
                            : type == PowerupType::RocketTriple ? spawner.spawnRocketTriple()
                            : dir == Left || dir == Up          ? spawner.spawnRocketTop()
                                                                : spawner.spawnRocket();
    if (!actor) return;
    actor->object().name = "Rocket " + std::to_string(totalRockets++);
    actor->spawn(*grid, pos, cell, dir);
}

// ---- bombs

Routine MatchPowerup::explode(int radius, bool bigShake)
{
    // The kind is told by the radius alone, so the double sounds need a bombDoubleRadius that
    // differs from bombRadius.
    const bool isSingle = radius == grid->bombRadius;
    playAnimation();
    audioModel->PlayButNotTooMuch(isSingle ? audioModel->powerupStartBomb : audioModel->powerupStartBombDouble, true);
    AudioModel::TriggerImpact(Impact::Light);
    if (bombPopDelayTime > 0) co_await seconds(bombPopDelayTime);

    audioModel->Play(isSingle ? audioModel->powerupTriggerBomb : audioModel->powerupTriggerBombDouble);
    AudioModel::TriggerImpact(Impact::Medium);
    ScreenShakeUI::startShake(bigShake);
    // Done after the delay, and before the square, so that the tiles that fired are cleared rather
    // than triggered if they lie within it.
    clearSources(bombRefillDelay);
    // The square reaches the radius to each side of the centre: a radius of 2 covers 5 by 5, or 25
    // cells.
    for (int col = gridPos.x - radius; col <= gridPos.x + radius; col++)
        for (int row = gridPos.y - radius; row <= gridPos.y + radius; row++) {
            const MatchCell cell(col, row);
            // The bomb's own cell is cleared directly, as its sources are; the others are
            // triggered, the same call that a charge makes on its way.
            if (cell == gridPos)
                grid->clearCell(cell, bombRefillDelay, true, true, false);
            else
                grid->triggerCell(cell, bombRefillDelay, false, true);
        }
}
