// The board as a whole: emptying it, dealing anew when no move is left, and the background with its frame.
#include "engine/draw/Graphics.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <array>

using engine::Vec2;
using engine::Vec3;

// ---- emptying

void MatchGameGrid::clearBoard()
{
    clearHints();
    cancelSelection();
    for (auto* actors : {&gridActors, &offGridActors}) {
        for (const auto& actor : *actors) actor->object().setActive(false);
        actors->clear();
    }
    const auto powerups = std::exchange(gridPowerups, {});
    for (const auto& powerup : powerups) powerup->object().setActive(false);
    for (auto* list : {&activeTiles, &creeperTiles}) list->clear();
    startTrackingCreeps();

    refillTiles = backgroundCellCount();
    for (const MatchCell cell : cells) {
        if (const auto overlay = std::exchange(overlays[cell], nullptr)) overlay->object().setActive(false);
        // Removed cells hold no tile: a solid one without a tile was removed at the bottom.
        if (states[cell] == GridState::OpenPassthru || (states[cell] == GridState::Solid && !tiles[cell])) continue;
        states[cell] = GridState::OpenCanFill;
        tileRefillTimer[cell] = 0;
    }
    for (const MatchCell cell : cells)
        if (const Tile tile = std::exchange(tiles[cell], nullptr)) tile->object().setActive(false);
}

// ---- no move left: the plain tiles go row by row, and others grow in their place

engine::Routine MatchGameGrid::clearLockedBoard()
{
    refillTiles = 0;
    clearHints();
    for (int row = 0; row < rows; row++) {
        for (int col = 0; col < cols; col++) {
            const MatchCell cell(col, row);
            MatchTile* tile = getTile(cell);
            if (tile) {
                if (!tile->isPlain()) continue;
                tile->beginTransition(false);
                tiles[cell] = nullptr;
            }
            if (states[cell] == GridState::OpenPassthru || states[cell] == GridState::Solid) continue;
            states[cell] = GridState::OpenCanFill;
            tileRefillTimer[cell] = 0;
            refillTiles++;
        }
        co_await engine::seconds(tileScaleDelayPerRow);
    }
}

engine::Routine MatchGameGrid::refillAfterLocked()
{
    for (int row = 0; row < rows; row++) {
        for (int col = 0; col < cols; col++) {
            const MatchCell cell(col, row);
            if (states[cell] != GridState::OpenCanFill) continue;
            MatchTile* tile = spawnBasic(cell, true);
            placeTile(*tile, cell, localPosition(cell));
            tile->beginTransition(true);
        }
        co_await engine::seconds(tileScaleDelayPerRow);
    }
}

// ---- the background

// The cells row by row, then the ring around them.
std::vector<MatchCell> MatchGameGrid::groundCells() const
{
    std::vector<MatchCell> places;
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) places.emplace_back(col, row);
    for (int row = -1; row <= rows; row++)
        for (const int col : {-1, cols}) places.emplace_back(col, row);
    for (int col = 0; col < cols; col++)
        for (const int row : {-1, rows}) places.emplace_back(col, row);
    return places;
}

void MatchGameGrid::layGround()
{
    const float scale = float(baseCols) / float(cols);
    const float width = backgroundCells.front()->rect().width() * scale;
    const Vec2 origin = (0.5f - Vec2(float(cols), float(rows)) * 0.5f) * width;
    const std::vector<MatchCell> places = groundCells();
    for (const auto& image : backgroundCells) image->object().setActive(false);
    for (std::size_t i = 0; i < places.size(); i++) {
        const MatchCell cell = places[i];
        const bool isCell = borderFilled(cell);
        const int piece = isCell ? (cell.x + cell.y) % 2 : getBorderTexture(cell);
        engine::Image& image = *backgroundCells.at(i);
        image.transform().setLocalScale(scale);
        image.transform().setLocalPosition(Vec3(origin + Vec2(cell) * width, 0));
        image.color = backgroundColor;
        image.object().setActive(piece >= 0);
        if (piece >= 0) image.sprite = (isCell ? backgroundImages : borderImages).at(std::size_t(piece));
    }
}

void MatchGameGrid::flashFrame(engine::Color light)
{
    constexpr float fadeTime = 0.2f;
    start(Anims::interp(fadeTime, 0, Anims::Modes::EaseOut, [this, light](float way) {
        for (std::size_t i = cells.size(); i < std::size_t((cols + 2) * (rows + 2)); i++)
            backgroundCells[i]->color = engine::blend(light, backgroundColor, way);
    }));
}

bool MatchGameGrid::borderFilled(MatchCell cell) const
{
    return indexInRange(cell) && states[cell] != GridState::OpenPassthru;
}

// Which of the 46 pieces fits the playable cells around a cell that isn't one.
int MatchGameGrid::getBorderTexture(MatchCell cell) const
{
    const auto at = [&](int x, int y) { return borderFilled(cell + MatchCell(x, y)); };
    const bool ul = at(-1, 1), ur = at(1, 1), dl = at(-1, -1), dr = at(1, -1);
    // One side: with both, the first or the second of the corners across, or neither.
    const auto across = [](bool first, bool second, int piece, int bare) {
        return first ? (second ? piece : piece + 1) : second ? piece + 2 : bare;
    };
    const int edges = at(0, 1) * 8 + at(0, -1) * 4 + at(-1, 0) * 2 + at(1, 0); // up, down, left, right
    switch (edges) {
    case 0b1000:
        return across(dl, dr, 30, 5);
    case 0b0100:
        return across(ul, ur, 33, 1);
    case 0b0010:
        return across(ur, dr, 36, 3);
    case 0b0001:
        return across(ul, dl, 39, 7);
    case 0b1010:
        return dr ? 43 : 14;
    case 0b1001:
        return dl ? 42 : 17;
    case 0b0110:
        return ur ? 45 : 11;
    case 0b0101:
        return ul ? 44 : 8;
    case 0b0011:
        return 21;
    case 0b1100:
        return 22;
    case 0b0111:
        return 10;
    case 0b1011:
        return 16;
    case 0b1101:
        return 19;
    case 0b1110:
        return 13;
    case 0b1111:
        return 20;
    default:
        break;
    }
    constexpr std::array<int, 16> corners{-1, 0, 2, 9, 6, 18, 29, 26, 4, 28, 12, 27, 15, 25, 24, 23};
    return corners[std::size_t(ul * 8 + ur * 4 + dl * 2 + dr)];
}
