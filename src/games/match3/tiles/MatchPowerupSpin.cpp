// The atoms among the specials.
#include "core/helpers/DestroyFuse.hpp"
#include "games/match3/board/MatchGameFlavorView.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/motion/CanvasMesh.hpp"
#include "presentation/motion/TendrilView.hpp"
#include <algorithm>
#include <ranges>

using engine::Routine;
using engine::seconds;

// From the last column to the first, from the top down.
template <class Work> void MatchPowerup::forEachMatch(Type seekType, Work work)
{
    // The tile is looked up afresh for each cell, so every pass of spin() works on the board as it
    // is after the waits. Specials of the sought colour are passed over, as is the atom's own
    // cell.
    for (const MatchCell cell : grid->allCells() | std::views::reverse) {
        MatchTile* tile = grid->getTile(cell);
        if (tile && cell != gridPos && tile->model->type == seekType && !tile->model->isPowerup()) work(*tile, cell);
    }
}

void MatchPowerup::reachFor(const MatchTile& tile)
{
    TendrilView* tendril = TendrilSpawner::Instance->get()->SpawnTendril();
    if (!tendril) return;
    tendril->canvasMesh->color = tile.model->primaryColor;
    tendril->SetEndPoints(transform().position(), tile.getPosition());
    tendril->Animate(tendrilSeekTime, tendrilStartTimeVariance);
    tendrilList.push_back(tendril);
}

void MatchPowerup::clearTendrils()
{
    // The list is emptied at the end, so calling this again does nothing; spin() does so on
    // several of its paths.
    for (const auto& tendril : tendrilList) {
        if (!tendril) continue;
        tendril->Reset();
        tendril->object().setActive(false);
    }
    tendrilList.clear();
}

// With rockets or bombs, each match turns into a special and these go off one after another.
// Without, the matches are held for a while and then cleared in a single pass.
Routine MatchPowerup::spin(Type seekType, bool addRockets, bool addBombs)
{
    playAnimation();
    MatchTileSpawner& spawner = MatchTileSpawner::get();
    const double begin = grid->now();
    const bool addsSpecials = addRockets || addBombs;
    if (addsSpecials) hideSources();
    spawnedTiles.clear();
    // The colour is settled here once, because all later passes must seek the same one.
    if (seekType == Type::Unknown) seekType = Type(spawner.getRandomType());
    if (std::size_t(seekType) < spawner.shapeColoredSpinner.size())
        if (auto* effect = spawner.spawnEffect(spawner.shapeColoredSpinner[std::size_t(seekType)]->fxCollect)) {
            effect->transform().setPosition(transform().position());
            effect->transform().setLocalScale(tileA.tile->targetScale.x);
        }

    clearTendrils();
    // Cells are kept, not tiles: after the waits a cell may be empty or hold another tile, so the
    // release below looks each one up again.
    std::vector<MatchCell> held;
    const bool hasTendrils = TendrilSpawner::Instance->get();
    const auto holdAll = [&] {
        forEachMatch(seekType, [&](MatchTile& tile, MatchCell cell) {
            if (hasTendrils) reachFor(tile);
            grid->beginCellSpinning(cell);
            held.push_back(cell);
        });
    };
    if (hasTendrils) holdAll();
    // A plain atom waits for spinAnimDelay once more further down; one that adds specials goes
    // straight on to make them.
    if (delaySpawnedTiles) co_await seconds(spinAnimDelay);

    bool isRow = true;
    if (addsSpecials)
        forEachMatch(seekType, [&](MatchTile& tile, MatchCell cell) {
            tile.collect();
            grid->removeCell(cell, RefillLength::Long, false);
            // Bombs win if both flags are set. Rockets alternate: five matches get RocketX,
            // RocketY, RocketX, RocketY, RocketX.
            const PowerupType kind = addBombs ? PowerupType::Bomb : isRow ? PowerupType::RocketX : PowerupType::RocketY;
            isRow = !isRow;
            MatchTile* made = grid->spawnPowerupTile(cell, seekType, kind, true);
            if (!made) return;
            made->isScoringPowerup = false;
            made->beginPowerupSpinAnimation();
            spawnedTiles.push_back(sourceOf(made));
        });
    else {
        if (!hasTendrils) holdAll();
        co_await seconds(spinAnimDelay);
        forEachMatch(seekType,
                     [&](MatchTile&, MatchCell cell) { grid->triggerCell(cell, RefillLength::Short, true, true); });
    }
    // endSpinAnimation() ignores a tile that isn't Spinning, so one that has moved into the cell
    // meanwhile is left alone.
    for (const MatchCell cell : held)
        if (MatchTile* tile = grid->getTile(cell)) tile->endSpinAnimation();
    if (addsSpecials) clearTendrils();

    // A plain atom has no entries here. A special that has already gone costs no wait: if two of
    // five are gone, the delay runs three times.
    for (std::size_t i = 0, n = spawnedTiles.size(); i < n; i++) {
        const MatchTile* tile = heldTile(spawnedTiles[i]);
        if (!tile) continue;
        grid->triggerCell(tile->gridPos, RefillLength::Short, false, true);
        co_await seconds(spinPopDelayTime);
    }
    if (addsSpecials) removeSources(RefillLength::Short);
    // Only what is left of minLifeTime is waited for: of 2 seconds with 1.5 used up, that is 0.5.
    if (const double rest = minLifeTime - (grid->now() - begin); rest > 0) co_await seconds(float(rest));
    MatchGameFlavorView::triggerEvent(MatchGameFlavorView::Event::SpinComboCompleted);
    clearTendrils();
    leave();
}

// ---- two atoms: the whole board, from the middle outwards

Routine MatchPowerup::spinAll()
{
    hideSources();
    transform().setLocalScale(0); // it is still on its way
    co_await animateAtomToMid();
    transform().setLocalScale(grid->getCellScale());
    playAnimation();
    // Taken after the flight, so the way to the middle doesn't count toward minLifeTime.
    const double begin = grid->now();
    if (spinSpinStartDelay > 0) co_await seconds(spinSpinStartDelay);
    // Seven columns clear as 3, then 2 and 4, 1 and 5, 0 and 6. Eight clear as 3 and 4, 2 and 5, 1
    // and 6, 0 and 7. An odd board waits before each pair, since the middle column has just begun;
    // an even one waits after it.
    const int cols = grid->cols, half = cols / 2;
    if (cols % 2) start(spinAndClearColumn(half));
    for (int k = 0; k < half; k++) {
        if (cols % 2 && spinSpinColPrepDelay > 0) co_await seconds(spinSpinColPrepDelay);
        start(spinAndClearColumn(half - 1 - k));
        start(spinAndClearColumn(half + cols % 2 + k));
        if (cols % 2 == 0 && spinSpinColPrepDelay > 0) co_await seconds(spinSpinColPrepDelay);
    }
    // The columns run on their own and aren't awaited. leave() ends what runs on this tile, so
    // minLifeTime has to outlast the last column's pop delay.
    if (const double rest = minLifeTime - (grid->now() - begin); rest > 0) co_await seconds(float(rest));
    leave();
}

Routine MatchPowerup::spinAndClearColumn(int col)
{
    // The whole column is held first and cleared in a second pass, from the top row down.
    for (int row = grid->rows - 1; row >= 0; row--) beginSpinSpinAnim({col, row});
    if (spinSpinPopDelay > 0) co_await seconds(spinSpinPopDelay);
    for (int row = grid->rows - 1; row >= 0; row--) removeOrTrigger({col, row});
}

bool MatchPowerup::isSourceCell(MatchCell cell) const
{
    // Without the null check an empty cell would equal a source that has already gone.
    const MatchTile* tile = grid->getTile(cell);
    return tile && (tile == heldTile(tileA) || tile == heldTile(tileB));
}

void MatchPowerup::beginSpinSpinAnim(MatchCell cell)
{
    if (!isSourceCell(cell)) grid->beginCellSpinning(cell);
}

void MatchPowerup::removeOrTrigger(MatchCell cell)
{
    // The two atoms are taken out by a merge instead of being triggered like the rest.
    if (isSourceCell(cell))
        grid->removeCellViaMerge(nullptr, cell, RefillLength::Long);
    else
        grid->triggerCell(cell, RefillLength::Long, false, true);
    // What survives the hit must be let go, or canFall() would keep refusing it.
    if (MatchTile* tile = grid->getTile(cell)) tile->endSpinAnimation();
}

namespace {

// Angle 0 points up and pi / 2 to the right.
engine::Vec3 towards(float angle) { return {std::sin(angle), std::cos(angle), 0}; }

// The angles at which the atom leaves its cell and reaches the middle, by where it comes from.
std::pair<float, float> pathAngles(engine::Vec3 from)
{
    constexpr float pi = engine::pi;
    // Start and end coincide, so the two handles point to different sides and the path becomes a
    // loop.
    if (engine::approximately(engine::dot(from, from), 0)) return {pi / 4, -pi / 4};
    const bool isRight = from.x > 0, isUp = from.y > 0;
    // From (0.8, 0.6) the atom leaves straight down, at pi, and the handle at the middle lies to
    // its lower right, at 3 * pi / 4. Equal distances go to the vertical case below.
    if (std::abs(from.x) > std::abs(from.y))
        return isUp ? std::pair(pi, isRight ? 3 * pi / 4 : -3 * pi / 4) : std::pair(0.f, isRight ? pi / 4 : -pi / 4);
    const float side = isRight ? -1.f : 1.f;
    return {side * pi / 2, side * (isUp ? pi / 4 : 3 * pi / 4)};
}

} // namespace

Routine MatchPowerup::animateAtomToMid()
{
    engine::SceneObject* atom = MatchTileSpawner::get().spawnEffect(templateAnimateAtomToMid);
    // With no effect to fly, spinAll() carries on at once.
    if (!atom) co_return;
    DestroyFuse* atomFuse = atom->get<DestroyFuse>();
    if (atomFuse) atomFuse->setBlock(true);

    // In the units of the board, so that a shaken screen can't change how long it takes.
    const Vec3 begin = grid->localPosition(gridPos), end = positionAtGridCenter ? Vec3(0) : begin;
    const auto [leaving, reaching] = pathAngles(engine::normalized(begin - end));
    const float size = grid->getCellScale();
    // Start, two handles and end of the curve; the handles grow with the cells, so the path keeps
    // its shape at any board size.
    co_await fly(atom,
                 {begin, begin + towards(leaving) * (pathOffsetStart * size),
                  end + towards(reaching) * (pathOffsetEnd * size), end},
                 size);
    if (atomFuse && !autoDisableTemplate) {
        atomFuse->restart();
        atomFuse->setBlock(false);
    } else {
        atom->setActive(false);
    }
}
