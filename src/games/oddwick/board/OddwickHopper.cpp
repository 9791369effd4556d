#include "games/oddwick/board/OddwickHopper.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/scene/Time.hpp"
#include "games/oddwick/board/OddwickGameGrid.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

static bool isHome(const OddwickTile& tile) { return tile.isA(OddwickTileModel::Type::Type1); }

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
    OddwickRankRange range = grid->getTileRange();
    for (const auto& tile : tiles)
        if (tile && isHome(*tile)) range.include(tile->model->rank);
    const bool isRefill = isEmpty();
    refills += isRefill;
    spawner().updateRange(refills, range);
    if (!isRefill) return false;
    for (auto& tile : tiles) tile = spawner().spawnRandom();
    if (firstDraw && !isHome(*tiles[0])) {
        std::swap(tiles[0], tiles[1]);
        if (!isHome(*tiles[0])) std::swap(tiles[0], tiles[2]);
    }
    for (std::size_t i = 0; i < slots; i++) tiles[i]->addToHopper(*this, *parents[i], true);
    activate(0);
    return true;
}

// ---- the piece whose turn it is

std::size_t OddwickHopper::slotOf(const OddwickTile& tile) const
{
    return std::size_t(std::find(tiles.begin(), tiles.end(), &tile) - tiles.begin());
}

void OddwickHopper::activate(std::size_t slot)
{
    activeTileIndex = slot;
    pointerMoveTime = 0;
    pointer->transform().setPosition(parents[slot]->position());
}

void OddwickHopper::setActiveTile(const OddwickTile& tile) { activate(slotOf(tile)); }

void OddwickHopper::tileRemoved(const OddwickTile& tile)
{
    tiles[slotOf(tile)] = nullptr;
    const auto next = std::ranges::find_if(tiles, [](const auto& left) { return bool(left); });
    const bool isNextOnesTurn = !getActiveTile() && next != tiles.end();
    activate(isNextOnesTurn ? std::size_t(next - tiles.begin()) : activeTileIndex);
}

void OddwickHopper::update()
{
    constexpr float fadeSpeed = 3, colorTime = 1, scaleTime = 0.25f, largest = 1.15f;
    const float step = Time::delta();
    pointer->alpha = clamp01(pointer->alpha + (isEmpty() ? -1 : 1) * fadeSpeed * step);
    pointerMoveTime += step;
    pointerImg->color = blend(Color{}, Paint::gold, Anims::getPct(pointerMoveTime, colorTime, Modes::EaseIn));
    const float size = blend(largest, 1.f, Anims::getPct(pointerMoveTime, scaleTime, Modes::EaseOut));
    pointer->transform().setLocalScale(Vec3(size, size, 1));
}

// ---- undo

OddwickHopper::Memory OddwickHopper::memory() const
{
    Memory memory;
    memory.activeTileIndex = activeTileIndex;
    for (std::size_t i = 0; i < slots; i++)
        if (tiles[i]) memory.tiles[i] = tiles[i]->memory();
    return memory;
}

void OddwickHopper::restore(const Memory& memory)
{
    for (std::size_t i = 0; i < slots; i++) {
        if (tiles[i]) tiles[i]->object().setActive(false);
        tiles[i] = nullptr;
        if (!memory.tiles[i].model) continue;
        tiles[i] = spawner().restoreShape(memory.tiles[i]);
        tiles[i]->addToHopper(*this, *parents[i], false);
    }
    activate(memory.activeTileIndex);
    spawner().updateRange(refills, grid->getTileRange());
}

// ---- hints

void OddwickHopper::showHint()
{
    OddwickTile* tile = getActiveTile();
    if (hintActive || !tile || !tile->model->hintTemplate) return;
    if (tile->isA(OddwickTileModel::Type::Collectible)) return; // its hint is about coins on the lawn
    if (!hintTypeSeen.insert(tile->model).second) return;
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
