// The atoms among the specials.
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/DestroyFuse.hpp"
#include "engine/scene/Time.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/motion/CanvasMesh.hpp"
#include "presentation/motion/ScreenShakeUI.hpp"
#include "presentation/motion/TendrilView.hpp"
#include <ranges>

using engine::Routine;
using engine::seconds;
using engine::Time;

// From the last column to the first, from the top down.
template <class Work> void MatchPowerup::forEachMatch(Type seekType, Work work)
{
    for (const MatchCell cell : grid->allCells() | std::views::reverse) {
        MatchTile* tile = grid->getTile(cell);
        if (tile && cell != gridPos && tile->model->type == seekType && !tile->model->isPowerup()) work(*tile, cell);
    }
}

// Holds all tiles of a colour, and returns it: who fires an atom by itself gets one in turn.
MatchPowerup::Type MatchPowerup::reachFor(Type seekType)
{
    constexpr float seekTime = 0.3f, startTimeVariance = 0.25f;
    MatchTileSpawner& spawner = MatchTileSpawner::get();
    playAnimation();
    if (seekType == Type::Unknown) seekType = Type(spawner.getRandomType());
    if (const std::size_t color = std::size_t(seekType); color < spawner.shapeColoredSpinner.size())
        spawner.spawnEffect(spawner.shapeColoredSpinner[color]->fxCollect)
            ->transform()
            .setPosition(transform().position());
    clearTendrils(); // an old round may have ended in the middle of it
    held.clear();
    forEachMatch(seekType, [&](MatchTile& tile, MatchCell cell) {
        TendrilView* tendril = TendrilSpawner::Instance->get()->SpawnTendril();
        tendril->canvasMesh->color = tile.model->primaryColor;
        tendril->SetEndPoints(transform().position(), tile.getPosition());
        tendril->Animate(seekTime, startTimeVariance);
        tendrilList.push_back(tendril);
        tile.beginSpinAnimation();
        held.push_back(cell);
    });
    return seekType;
}

void MatchPowerup::clearTendrils()
{
    for (const auto& tendril : tendrilList) {
        tendril->Reset();
        tendril->object().setActive(false);
    }
    tendrilList.clear();
}

void MatchPowerup::letGo()
{
    for (const MatchCell cell : held)
        if (MatchTile* tile = grid->getTile(cell)) tile->endSpinAnimation();
    clearTendrils();
}

Routine MatchPowerup::spin(Type seekType)
{
    constexpr float holdTime = 0.6f;
    seekType = reachFor(seekType);
    co_await seconds(holdTime);
    forEachMatch(seekType,
                 [&](MatchTile&, MatchCell cell) { grid->triggerCell(cell, RefillLength::Short, true, true); });
    letGo();
}

// The tiles turn into bombs or bolts, and these go off one by one.
Routine MatchPowerup::spinInto(Type seekType, bool isBomb)
{
    constexpr float popTime = 0.2f;
    hideSources();
    seekType = reachFor(seekType);
    std::vector<Source> made;
    forEachMatch(seekType, [&](MatchTile& tile, MatchCell cell) {
        tile.collect();
        grid->removeCell(cell, RefillLength::Long, false);
        const PowerupType bolt = made.size() % 2 ? PowerupType::RocketY : PowerupType::RocketX;
        MatchTile* special = grid->spawnPowerupTile(cell, seekType, isBomb ? PowerupType::Bomb : bolt);
        special->isScoringPowerup = false;
        special->play(MatchTileMoves::spinSpawn);
        made.push_back(sourceOf(special));
    });
    letGo();
    for (const Source& special : made) {
        const MatchTile* tile = heldTile(special);
        if (!tile) continue;
        grid->triggerCell(tile->gridPos, RefillLength::Short, false, true);
        co_await seconds(popTime);
    }
    removeSources(RefillLength::Short);
}

// ---- two atoms: the whole board, from the middle outwards

Routine MatchPowerup::spinAll()
{
    constexpr float startTime = 0.05f, columnTime = 0.05f, wholeTime = 1.4f;
    ScreenShakeUI::startShake(true);
    hideSources();
    transform().setLocalScale(0); // it is still on its way
    co_await animateAtomToMid();
    transform().setLocalScale(grid->getCellScale());
    playAnimation();
    const double begin = grid->now();
    co_await seconds(startTime);
    const int cols = grid->cols, half = cols / 2;
    if (cols % 2) start(spinAndClearColumn(half));
    for (int k = 0; k < half; k++) {
        if (cols % 2) co_await seconds(columnTime);
        start(spinAndClearColumn(half - 1 - k));
        start(spinAndClearColumn(half + cols % 2 + k));
        if (cols % 2 == 0) co_await seconds(columnTime);
    }
    if (const double rest = wholeTime - (grid->now() - begin); rest > 0) co_await seconds(float(rest));
}

Routine MatchPowerup::spinAndClearColumn(int col)
{
    constexpr float holdTime = 0.7f;
    const auto isSource = [this](MatchCell cell) {
        const MatchTile* tile = grid->getTile(cell);
        return tile && (tile == heldTile(tileA) || tile == heldTile(tileB));
    };
    for (int row = grid->rows - 1; row >= 0; row--)
        if (const MatchCell cell(col, row); grid->getTile(cell) && !isSource(cell))
            grid->getTile(cell)->beginSpinAnimation();
    co_await seconds(holdTime);
    for (int row = grid->rows - 1; row >= 0; row--) {
        const MatchCell cell(col, row);
        if (isSource(cell))
            grid->removeCellViaMerge(cell, RefillLength::Long);
        else
            grid->triggerCell(cell, RefillLength::Long, false, true);
        if (MatchTile* tile = grid->getTile(cell)) tile->endSpinAnimation();
    }
}

namespace {

engine::Vec3 towards(float angle) { return {std::sin(angle), std::cos(angle), 0}; }

// The angles at which the atom leaves its cell and reaches the middle, by where it comes from.
std::pair<float, float> pathAngles(engine::Vec3 from)
{
    constexpr float pi = engine::pi;
    if (engine::approximately(engine::dot(from, from), 0)) return {pi / 4, -pi / 4};
    const bool isRight = from.x > 0, isUp = from.y > 0;
    if (std::abs(from.x) > std::abs(from.y))
        return isUp ? std::pair(pi, isRight ? 3 * pi / 4 : -3 * pi / 4) : std::pair(0.f, isRight ? pi / 4 : -pi / 4);
    const float side = isRight ? -1.f : 1.f;
    return {side * pi / 2, side * (isUp ? pi / 4 : 3 * pi / 4)};
}

} // namespace

Routine MatchPowerup::animateAtomToMid()
{
    constexpr float nearest = 400, farthest = 800, shortest = 0.55f, longest = 0.85f, handle = 100;
    engine::SceneObject& atom = *MatchTileSpawner::get().spawnEffect(templateAnimateAtomToMid);
    auto& path = *atom.getBelow<BezierSpline>(true);
    atom.need<DestroyFuse>().setBlock(true);

    // In the units of the board, so that a shaken screen can't change how long it takes.
    const Vec3 begin = grid->localPosition(gridPos), end(0);
    const auto [leaving, reaching] = pathAngles(engine::normalized(begin - end));
    path.transform().setParent(transform().parent(), false);
    const float size = grid->getCellScale();
    atom.transform().setLocalScale(size);
    path.SetPath({begin, begin + towards(leaving) * (handle * size), end + towards(reaching) * (handle * size), end});
    const float share = engine::clamp01((path.getLength() / size - nearest) / (farthest - nearest));
    const float duration = engine::blend(shortest, longest, share);
    for (float time = 0; time < duration;) {
        time += Time::delta();
        const float at = Anims::getPct(time, duration, Anims::Modes::EaseIn);
        atom.transform().setLocalPosition(path.GetPoint(std::min(at, 1.f), true, true));
        co_await engine::frame();
    }
    path.transform().setParent(&atom.transform(), false);
    atom.need<DestroyFuse>().restart();
    atom.need<DestroyFuse>().setBlock(false);
}
