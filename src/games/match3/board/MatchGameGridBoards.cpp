// The board as a whole: emptying it, dealing anew when no move is left, and the background with its frame.
#include "engine/draw/Graphics.hpp"
#include "games/match3/board/MatchAudioModel.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchPowerup.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>
#include <array>

using engine::Vec2;
using engine::Vec3;

// ---- emptying

void MatchGameGrid::clearBoard(bool clearAll)
{
    // Hints, selection, actors, powerups and the tile lists are dropped before the tiles
    // themselves, so nothing here still refers to a tile once it is switched off.
    clearHints();
    cancelSelection();
    for (auto* actors : {&gridActors, &offGridActors}) {
        for (const auto& actor : *actors) actor->deactivate(false);
        actors->clear();
    }
    // The list is emptied before the loop, which walks a local copy: a powerup that deregistered
    // itself on being switched off would not change the vector under the loop.
    const auto powerups = std::exchange(gridPowerups, {});
    for (const auto& powerup : powerups) powerup->object().setActive(false);
    for (auto* list : {&activeTiles, &bigTiles, &creeperTiles}) list->clear();
    startTrackingCreeps();

    refillTiles = 0;
    // This pass must come before the tiles are taken: isRemoved reads tiles[cell], and with the
    // tiles gone each solid cell would count as removed. refillTiles ends as the number of cells
    // opened here.
    for (const MatchCell cell : cells) {
        // Removed cells hold no tile: a solid one without a tile was removed at the bottom.
        const bool isRemoved =
            states[cell] == GridState::OpenPassthru || (states[cell] == GridState::Solid && !tiles[cell]);
        if (const auto overlay = std::exchange(overlays[cell], nullptr)) overlay->object().setActive(false);
        // Removed cells keep their state, though they have lost their overlay by now. With
        // clearAll, as resetBoard passes it, they are opened too and the whole grid can fill.
        if (isRemoved && !clearAll) continue;
        states[cell] = GridState::OpenCanFill;
        tileRefillTimer[cell] = 0;
        refillTiles++;
    }
    for (const MatchCell cell : cells)
        if (const Tile tile = std::exchange(tiles[cell], nullptr)) tile->object().setActive(false);
}

void MatchGameGrid::resetBoard()
{
    if (audioModel) audioModel->resetTileLandTime();
    clearBoard(true);
}

// ---- no move left: the plain tiles go row by row, and others grow in their place

engine::Routine MatchGameGrid::clearLockedBoard()
{
    // The count starts anew and takes in cells that were already empty as well as those emptied
    // below. Cells whose tile stays are not counted.
    refillTiles = 0;
    clearHints();
    for (int row = 0; row < rows; row++) {
        for (int col = 0; col < cols; col++) {
            const MatchCell cell(col, row);
            MatchTile* tile = getTile(cell);
            if (tile) {
                if (!tile->shouldRemoveOnLocked()) continue;
                tile->beginTransition(false);
                trackTileRemoved(*tile);
                tiles[cell] = nullptr;
            }
            // A tile may have gone from a solid cell just above, but the cell stays solid and so
            // is not refilled.
            if (states[cell] == GridState::OpenPassthru || states[cell] == GridState::Solid) continue;
            states[cell] = GridState::OpenCanFill;
            tileRefillTimer[cell] = 0;
            refillTiles++;
        }
        // The wait comes after each row, the last one too. In between the board is half cleared,
        // from row 0 at the bottom upwards.
        co_await engine::seconds(tileScaleDelayPerRow);
    }
}

engine::Routine MatchGameGrid::refillAfterLocked()
{
    for (int row = 0; row < rows; row++) {
        for (int col = 0; col < cols; col++) {
            const MatchCell cell(col, row);
            // Tiles that stayed through clearLockedBoard are passed over, as their cells were not
            // opened.
            if (states[cell] != GridState::OpenCanFill) continue;
            MatchTile* tile = spawnBasic(cell, true);
            // The tile starts at its own cell's position, so it has no way to fall.
            placeTile(*tile, cell, localPosition(cell));
            tile->beginTransition(true);
        }
        co_await engine::seconds(tileScaleDelayPerRow);
    }
    if (strictBoardSorting) sortBoard();
}

// ---- the background

void MatchGameGrid::convertBackgroundCells(int colsNew, int rowsNew)
{
    // Fewer columns give larger cells, so the board keeps its width: with baseCols 9 and colsNew 6
    // the scale is 1.5.
    const float scale = float(baseCols) / float(colsNew);
    const float width = backgroundCells.front()->rect().width() * scale;
    // This is the centre of cell (0, 0), with the board centred on zero. Six columns put the first
    // at -2.5 widths and the last at +2.5.
    const Vec2 origin = (0.5f - Vec2(float(colsNew), float(rowsNew)) * 0.5f) * width;
    std::size_t next = 0;
    // Images are taken from the pool in turn, (cols + 2) * (rows + 2) in all: a 9 by 9 board needs
    // 81 + 22 + 18 = 121. With too few, at() throws.
    const auto place = [&](int col, int row) {
        engine::Image& cell = *backgroundCells.at(next++);
        cell.transform().setLocalScale(scale);
        cell.transform().setLocalPosition(Vec3(origin + Vec2(float(col), float(row)) * width, 0));
        cell.object().setActive(true);
    };
    // Inner cells come first, then both side columns with the corners, then the bottom and top
    // rows. updateBackgroundTextures finds images by this order alone, so the two must change
    // together.
    for (int row = 0; row < rowsNew; row++)
        for (int col = 0; col < colsNew; col++) place(col, row);
    for (int row = -1; row <= rowsNew; row++)
        for (const int col : {-1, colsNew}) place(col, row);
    for (int col = 0; col < colsNew; col++)
        for (const int row : {-1, rowsNew}) place(col, row);
    for (; next < backgroundCells.size(); next++) backgroundCells[next]->object().setActive(false);
    cols = colsNew;
    rows = rowsNew;
    // The list grows but does not shrink, and growing it points every column back at the board's
    // own transform.
    if (columnParents.size() < std::size_t(cols))
        columnParents.assign(std::size_t(cols), engine::Ref<engine::Transform>(transform()));
}

void MatchGameGrid::updateBackgroundTextures()
{
    std::size_t next = 0;
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++, next++) {
            const MatchCell cell(col, row);
            // A removed cell inside the board shows a piece of the frame, or nothing, in place of
            // its background.
            if (states[cell] == GridState::OpenPassthru) {
                assignBorderTexture(cell, next);
                continue;
            }
            engine::Image& image = *backgroundCells[next];
            image.sprite = getTextureForCell(cell);
            image.color = (col + row) % 2 ? backgroundColorOdd : backgroundColorEven;
        }
    for (int row = -1; row <= rows; row++)
        for (const int col : {-1, cols}) assignBorderTexture({col, row}, next++);
    for (int col = 0; col < cols; col++)
        for (const int row : {-1, rows}) assignBorderTexture({col, row}, next++);
}

void MatchGameGrid::flashFrame(Color light)
{
    constexpr float fadeTime = 0.2f;
    // The callback outlives this call, so it holds its own copy of light. It picks the frame cells
    // by sprite at each step, which works as long as borderImages shares no sprite with
    // backgroundImages.
    start(Anims::interp(fadeTime, 0, Anims::Modes::EaseOut, [this, light](float way) {
        for (const auto& cell : backgroundCells) // where cells are removed, the frame runs inside the board
            if (std::ranges::find(borderImages, cell->sprite) != borderImages.end())
                cell->color = engine::blend(light, backgroundColorEven, way);
    }));
}

void MatchGameGrid::assignBorderTexture(MatchCell cell, std::size_t bgIndex)
{
    engine::Image& image = *backgroundCells[bgIndex];
    const int piece = getBorderTexture(cell);
    // A negative piece means no playable cell touches this one, so the image is hidden.
    image.object().setActive(piece >= 0);
    if (piece >= 0) image.sprite = borderImages.at(std::size_t(piece));
    // Frame cells can have negative sums: -1 % 2 is -1, which still counts as odd in this test.
    image.color = (cell.x + cell.y) % 2 ? backgroundColorOdd : backgroundColorEven;
}

const engine::Sprite* MatchGameGrid::getTextureForCell(MatchCell cell) const
{
    // Here the remainder is an index, so the sum must not be negative. The caller passes cells
    // inside the board.
    return backgroundImages[std::size_t((cell.x + cell.y) % 2)];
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
        // For across(dl, dr, 30, 5), both corners give 30, dl alone 31, dr alone 32 and neither 5.
        return first ? (second ? piece : piece + 1) : second ? piece + 2 : bare;
    };
    // Each filled side sets one bit. Left of a full board, cell (-1, 3) has just its right side
    // filled, so edges is 1, and with ul and dl empty the piece is 7.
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
    // With two sides that meet, the one corner touching neither of them still matters: up and left
    // leave dr.
    case 0b1010:
        return dr ? 43 : 14;
    case 0b1001:
        return dl ? 42 : 17;
    case 0b0110:
        return ur ? 45 : 11;
    case 0b0101:
        return ul ? 44 : 8;
    // From here on each corner touches a filled side, so the corners no longer change the piece.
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
        return getBorderCorner(ul, ur, dl, dr);
    }
}

int MatchGameGrid::getBorderCorner(bool fillUL, bool fillUR, bool fillDL, bool fillDR)
{
    // Just corners touch the cell. Below and left of a full board, cell (-1, -1) has only ur
    // filled, so the index is 4 and the piece 6. Index 0 gives -1, for no piece.
    constexpr std::array<int, 16> corners{-1, 0, 2, 9, 6, 18, 29, 26, 4, 28, 12, 27, 15, 25, 24, 23};
    return corners[std::size_t(fillUL * 8 + fillUR * 4 + fillDL * 2 + fillDR)];
}
