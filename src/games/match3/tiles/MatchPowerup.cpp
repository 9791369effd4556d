#include "games/match3/tiles/MatchPowerup.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/scene/Animator.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"

using engine::Routine;
using engine::seconds;
using enum Anims::SlideDir;
using Impact = AudioModel::Impact;

void MatchPowerup::spawn(MatchGameGrid& newGrid, Vec3 pos, MatchCell cell, Type tileType, PowerupType powerupType,
                         MatchTile& newTileA, MatchTile* newTileB)
{
    tileA = sourceOf(&newTileA);
    tileB = sourceOf(newTileB);
    grid = newGrid;
    gridPos = cell;
    audioModel = grid->audioModel;
    transform().setPosition(powerupType == PowerupType::DoubleSpinner ? grid->transform().position() : pos);
    transform().setLocalScale(grid->getCellScale());
    grid->registerPowerup(*this);
    start(run(tileType, powerupType));
}

Routine MatchPowerup::run(Type tileType, PowerupType powerupType)
{
    using enum MatchShapeModel::PowerupType;
    DestroyFuse& fuse = object().need<DestroyFuse>();
    fuse.setBlock(true);
    switch (powerupType) {
    case RocketDouble:
        fireDouble();
        break;
    case RocketTriple:
        co_await fireTriple();
        break;
    case Bomb:
    case DoubleBomb:
        co_await explode(powerupType);
        break;
    case Spinner:
        co_await spin(tileType);
        break;
    case SpinnerBomb:
    case SpinnerRocket:
        co_await spinInto(tileType, powerupType == SpinnerBomb);
        break;
    case DoubleSpinner:
        co_await spinAll();
        break;
    default:
        fireSingle(powerupType);
        break;
    }
    grid->deregisterPowerup(*this);
    if (powerupType >= Spinner)
        object().setActive(false);
    else
        fuse.setBlock(false);
}

float MatchPowerup::windUpTime(PowerupType powerupType)
{
    switch (powerupType) {
    case PowerupType::RocketTriple:
        return 0.6f;
    case PowerupType::Bomb:
        return 0.15f;
    case PowerupType::DoubleBomb:
        return 0.25f;
    case PowerupType::DoubleSpinner:
        return 1.25f;
    default:
        return 0;
    }
}

void MatchPowerup::playAnimation() const
{
    if (auto* animator = object().get<engine::Animator>()) animator->play("Fire");
}

// ---- the tiles that fired

MatchPowerup::Source MatchPowerup::sourceOf(MatchTile* tile)
{
    return tile ? Source{tile, tile->useCount, tile->gridPos} : Source{};
}

MatchTile* MatchPowerup::heldTile(const Source& source) const
{
    MatchTile* tile = source.tile.get();
    return tile && tile->useCount == source.use && grid->getTile(tile->gridPos) == tile ? tile : nullptr;
}

// A cell that it has left empty still waits as long as the others.
void MatchPowerup::clearSources(RefillLength refill)
{
    for (const Source& source : {tileA, tileB}) {
        if (const MatchTile* tile = heldTile(source))
            grid->clearCell(tile->gridPos, refill, true, true);
        else if (source.tile && !grid->getTile(source.cell))
            grid->updateRefillTimer(source.cell, refill);
    }
}

void MatchPowerup::removeSources(RefillLength refill)
{
    for (const Source& source : {tileA, tileB}) {
        if (const MatchTile* tile = heldTile(source))
            grid->removeCellViaMerge(tile->gridPos, refill);
        else if (source.tile && !grid->getTile(source.cell))
            grid->removeCellViaMerge(source.cell, refill);
    }
}

void MatchPowerup::hideSources() const
{
    for (const Source& source : {tileA, tileB})
        if (MatchTile* tile = heldTile(source)) tile->transform().setLocalScale(0);
}

// ---- bolts

void MatchPowerup::fireSingle(PowerupType powerupType)
{
    clearSources(MatchGameGrid::getRefillForPowerup(powerupType, false));
    AudioModel::TriggerImpact(Impact::Light);
    const bool isRow = powerupType == PowerupType::RocketX;
    for (const auto dir : {isRow ? Left : Up, isRow ? Right : Down}) sendCharge(gridPos, dir);
}

void MatchPowerup::fireDouble()
{
    audioModel->Play(audioModel->powerupTriggerRocketDouble);
    removeSources(MatchGameGrid::getRefillForPowerup(PowerupType::RocketDouble, false));
    AudioModel::TriggerImpact(Impact::Light);
    for (const auto dir : {Left, Right, Up, Down}) sendCharge(gridPos, dir);
}

Routine MatchPowerup::fireTriple()
{
    ScreenShakeUI::startShake(false);
    playAnimation();
    audioModel->PlayButNotTooMuch(audioModel->poweruStartRocketTriple, true);
    AudioModel::TriggerImpact(Impact::Light);
    co_await seconds(windUpTime(PowerupType::RocketTriple));

    removeSources(MatchGameGrid::getRefillForPowerup(PowerupType::RocketTriple, false));
    audioModel->PlayButNotTooMuch(audioModel->powerupTriggerRocketTriple, true);
    AudioModel::TriggerImpact(Impact::Medium);
    ScreenShakeUI::startShake(true);
    // Three lanes each way, the middle one the strongest.
    for (const auto dir : {Left, Right, Up, Down})
        for (const int lane : {1, 0, -1}) {
            const bool isRow = dir == Left || dir == Right;
            sendCharge(gridPos + (isRow ? MatchCell(0, lane) : MatchCell(-lane, 0)), dir, lane);
        }
}

void MatchPowerup::sendCharge(MatchCell cell, Anims::SlideDir dir, bool isWeak)
{
    playAnimation();
    MatchTileSpawner& spawner = MatchTileSpawner::get();
    spawner.spawnEffect(isWeak ? spawner.fxRocketBlank : spawner.fxRocket)
        ->need<MatchGridActor>()
        .spawn(*grid, cell, dir);
}

// ---- bombs

Routine MatchPowerup::explode(PowerupType powerupType)
{
    constexpr RefillLength refill = RefillLength::Long;
    const bool isSingle = powerupType == PowerupType::Bomb;
    const int radius = isSingle ? grid->bombRadius : grid->bombDoubleRadius;
    playAnimation();
    if (!isSingle) audioModel->PlayButNotTooMuch(audioModel->powerupStartBombDouble, true);
    AudioModel::TriggerImpact(Impact::Light);
    co_await seconds(windUpTime(powerupType));

    audioModel->Play(isSingle ? audioModel->powerupTriggerBomb : audioModel->powerupTriggerBombDouble);
    AudioModel::TriggerImpact(Impact::Medium);
    ScreenShakeUI::startShake(!isSingle);
    clearSources(refill);
    for (int col = gridPos.x - radius; col <= gridPos.x + radius; col++)
        for (int row = gridPos.y - radius; row <= gridPos.y + radius; row++) {
            const MatchCell cell(col, row);
            if (cell == gridPos)
                grid->clearCell(cell, refill, true, true);
            else
                grid->triggerCell(cell, refill, false, true);
        }
}
