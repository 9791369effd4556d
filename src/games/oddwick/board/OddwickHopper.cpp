/*
 * Keeps the waiting pieces in three slots, loads new ones only once all slots are empty, and marks
 * the active slot with a pointer that pulses after each move. setup has to come before loading or
 * undo, since they rely on the delegate and cell size it stores. Slots are set to null as pieces
 * leave, through popActiveTile for the active one and tileRemoved for a given one, after which the
 * pointer is placed again. trackUndoState copies the slots, and undo rebuilds them from that copy
 * through the spawner.
 */
#include "games/oddwick/board/OddwickHopper.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

static bool isHome(const OddwickTile& tile) { return tile.isA(OddwickTileModel::Type::Type1); }

void OddwickHopper::setup(IOddwickGameDelegate& delegate, Vec2 newCellSize)
{
    gameDelegate = &delegate;
    cellSize = newCellSize;
    updateCellSize();
}

void OddwickHopper::updateCellSize()
{
    // One spawned piece serves as the measure and is switched off again. The slots take over its
    // scale, because addToHopper gives a piece the scale 1 inside its slot.
    OddwickTile& measure = *spawner().spawnRandom();
    measure.scaleToSize(cellSize);
    targetScale = measure.transform().localScale();
    measure.object().setActive(false);
    for (const auto& slot : parents) slot->setLocalScale(targetScale);
}

void OddwickHopper::reset()
{
    for (auto& tile : tiles) {
        if (tile) tile->object().setActive(false);
        tile = nullptr;
    }
    refills = 0;
    activeTileIndex = 0;
    hintActive = false;
    hintTypeSeen.clear();
}

bool OddwickHopper::isEmpty() const { return std::count(tiles.begin(), tiles.end(), nullptr) == slots; }

bool OddwickHopper::loadTiles(bool firstDraw)
{
    OddwickRankRange range = gameDelegate->getTileRange();
    // Homes still waiting here widen the range, so it covers their ranks even if the delegate's
    // own range does not.
    for (const auto& tile : tiles)
        if (tile && isHome(*tile)) range.include(tile->model->rank);
    if (!isEmpty()) {
        spawner().updateRange(refills, range);
        return false;
    }
    spawner().updateRange(++refills, range);
    activeTileIndex = 0;
    for (auto& tile : tiles) tile = spawner().spawnRandom();
    // A, B, home becomes B, A, home and then home, A, B. If none of the three is a home, they
    // merely change places.
    if (firstDraw && !isHome(*tiles[0])) {
        std::swap(tiles[0], tiles[1]);
        if (!isHome(*tiles[0])) std::swap(tiles[0], tiles[2]);
    }
    for (std::size_t i = 0; i < slots; i++) {
        // Comes before addToHopper, which sets the scale to 1; the other way round the piece would
        // be scaled by itself and by its slot.
        tiles[i]->scaleToSize(cellSize);
        tiles[i]->addToHopper(*gameDelegate, *this, *parents[i], true);
    }
    setPointerPos();
    return true;
}

// ---- the piece whose turn it is

void OddwickHopper::updateActiveTileIndex()
{
    const auto first = std::ranges::find_if(tiles, [](const auto& tile) { return bool(tile); });
    // With no piece left the index stays as it was, so it is still a valid slot for the pointer,
    // and getActiveTile returns null.
    if (first != tiles.end()) activeTileIndex = std::size_t(first - tiles.begin());
}

void OddwickHopper::setActiveTile(const OddwickTile& tile)
{
    const auto found = std::find(tiles.begin(), tiles.end(), &tile);
    if (found == tiles.end()) return;
    activeTileIndex = std::size_t(found - tiles.begin());
    setPointerPos();
}

void OddwickHopper::popActiveTile()
{
    tiles[activeTileIndex] = nullptr;
    updateActiveTileIndex();
    setPointerPos();
}

void OddwickHopper::tileRemoved(const OddwickTile& tile)
{
    // Asked before the slots are cleared, since getActiveTile reads those same slots.
    const bool wasActive = getActiveTile() == &tile;
    for (auto& slot : tiles)
        if (slot == &tile) slot = nullptr;
    if (wasActive) updateActiveTileIndex();
    setPointerPos();
}

void OddwickHopper::setPointerPos()
{
    pointerMoveTime = 0;
    pointer->transform().setPosition(parents[activeTileIndex]->position());
}

void OddwickHopper::update()
{
    const float step = Time::delta();
    pointer->alpha = clamp01(pointer->alpha + (isEmpty() ? -1 : 1) * targetFadeSpeed * step);
    pointerMoveTime += step;
    pointerImg->color =
        blend(Color{}, pointerColor, Anims::getPct(pointerMoveTime, pointerColorTime, pointerColorMode));
    const float back = Anims::getPct(pointerMoveTime, pointerScaleTime, pointerScaleMode, pointerScaleCurve);
    const float size = blend(pointerScaleMax, 1.f, back);
    pointer->transform().setLocalScale(targetScale * Vec3(size, size, 1));
}

// ---- undo

void OddwickHopper::trackUndoState()
{
    // The older copy moves back one place, so a second undo in a row reaches a different state
    // from the first; a third would repeat the second.
    last2 = last;
    for (std::size_t i = 0; i < slots; i++) last.tiles[i] = tiles[i] ? tiles[i]->memory() : OddwickTile::Memory();
    last.activeTileIndex = activeTileIndex;
}

void OddwickHopper::undo()
{
    for (std::size_t i = 0; i < slots; i++) {
        if (tiles[i]) tiles[i]->object().setActive(false);
        tiles[i] = last.tiles[i].model ? spawner().restoreShape(last.tiles[i]) : nullptr;
        if (!tiles[i]) continue;
        tiles[i]->scaleToSize(cellSize);
        tiles[i]->addToHopper(*gameDelegate, *this, *parents[i], false);
    }
    activeTileIndex = last.activeTileIndex;
    setPointerPos();
    spawner().updateRange(refills, gameDelegate->getTileRange());
    last = last2;
}

// ---- hints

void OddwickHopper::showHint()
{
    OddwickTile* tile = getActiveTile();
    if (hintActive || !tile || !tile->model->hintTemplate) return;
    if (tile->isA(OddwickTileModel::Type::Collectible)) return; // its hint is about coins on the lawn
    // Counted after the checks above, so a call made while another tip is showing does not use up
    // this model's one turn.
    if (++hintTypeSeen[tile->model] != 1) return;
    tile->showHintTip();
    hintActive = true;
}

void OddwickHopper::hideHint(bool animated)
{
    if (!std::exchange(hintActive, false)) return;
    for (const auto& tile : tiles)
        if (tile) tile->hideHintTip(animated);
}

// ---- for scripts and tests

std::optional<Vec3> OddwickHopper::point(std::string_view name) const
{
    const auto slot = engine::parseNumber<std::size_t>(name);
    if (!slot || *slot >= slots) return {};
    return parents[*slot]->position();
}

void OddwickHopper::describe(Description& values) const
{
    std::string all;
    for (const auto& tile : tiles) all += (all.empty() ? "" : " ") + (tile ? tile->model->sign() : "-");
    values("tiles", all);
    values("active", int(activeTileIndex));
}
