/*
 * Lays out the board, deals its tiles and works out how the hidden ones join into one surface. Row
 * 0 is the lowest, and the tiles are stored row by row from there. SpawnTiles has to come before
 * DataBindGridTiles, which gives the tiles their counts. A tile's picture depends on whether its
 * neighbours are solid, so UpdateTileTreatments has to follow whatever changes that. At the end
 * RevealGameOver tells which mines the player has found.
 */
#include "games/sweeper/board/SweeperTileGrid.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/Time.hpp"

using Library = TiledFillSpriteLibrary;

// ---- places

// The cells hang downwards from the upper edge of what holds them.
void SweeperTileGrid::ConvertBackgroundCells(int colsNew, int rowsNew)
{
    cols = colsNew;
    rows = rowsNew;
    const float size = backgroundCells.at(0)->rect().width() * cellScale();
    // In cells, from the middle of the upper edge to the centre of the lower left cell. With 8
    // columns and 10 rows that is -3.5 and -9.5, so the columns run to 3.5 and the top row lies at
    // -0.5, its upper edge at 0.
    const engine::Vec3 first(0.5f * float(1 - cols), 0.5f - float(rows), 0);
    for (int i = 0; i < int(backgroundCells.size()); i++) {
        engine::Transform& cell = backgroundCells[std::size_t(i)]->transform();
        cell.object().setActive(i < cols * rows);
        cell.setLocalScale(cellScale());
        cell.setLocalPosition(size * (first + engine::Vec3(i % cols, i / cols, 0)));
    }
}

void SweeperTileGrid::ComputeGridSize()
{
    const auto cellIn = [this](const engine::RectTransform& room) {
        return std::min(room.width() / float(cols), room.height() / float(rows));
    };
    const float fitting = cellIn(*gridFitParent), own = background->width() / float(cols);
    // Cells that have to shrink are rounded down to a whole size. With 8 columns and 10 rows, a
    // room of 500 by 700 allows 62.5; a background 560 wide has cells of 70, so they become 62 and
    // the scale 496 / 560. With enough room the background's own measures decide.
    cellSize = engine::Vec2(fitting < own ? std::floor(fitting) : cellIn(*background));
    for (const auto& scaled : {background, backgroundFrame})
        scaled->setLocalScale(cellSize.x * float(cols) / background->width());
}

void SweeperTileGrid::UpdateBackgroundTextures()
{
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            engine::Image& cell = cellBehind({col, row});
            cell.sprite = cellImage;
            cell.color = (col + row) % 2 ? darkColor : lightColor;
        }
}

// ---- tiles

void SweeperTileGrid::SpawnTiles()
{
    // The background cells have to be in place before the tiles are spawned, since each tile takes
    // its position from the cell behind it.
    ConvertBackgroundCells(cols, rows);
    ComputeGridSize();
    UpdateBackgroundTextures();
    tiles.resize(std::size_t(cols * rows));
    for (int row = rows; row-- > 0;)
        for (int col = 0; col < cols; col++) tiles[std::size_t(row * cols + col)] = SpawnTile(col, row);
    // Only now, because a tile looks at its neighbours and all of them have to exist.
    UpdateTileTreatments();
}

SweeperTile& SweeperTileGrid::SpawnTile(int col, int row)
{
    SweeperTile& tile = SweeperTileSpawner::instance()->SpawnTile();
    tile.transform().setPosition(cellBehind({col, row}).transform().position());
    tile.col = col;
    tile.row = row;
    tile.InitalizeSprites(TileFillSprites);
    return tile;
}

void SweeperTileGrid::ResetTiles()
{
    forEachTile([](SweeperTile& tile) { tile.object().setActive(false); });
    tiles.clear();
}

void SweeperTileGrid::AnimateGridGeneration(float duration)
{
    // Ends a deal that is still running, which would go on switching tiles on beside the new one.
    stopRoutines();
    forEachTile([](SweeperTile& tile) { tile.object().setActive(false); });
    start(deal(duration));
}

// Column by column from the left, each from the top.
engine::Routine SweeperTileGrid::deal(float duration)
{
    const float begin = engine::Time::scene(), pause = duration / float(cols * rows);
    for (int dealt = 0; dealt < cols * rows;) {
        // Deals as many tiles as the time passed allows, so a slow frame catches up. With 80 tiles
        // in 2 seconds one is due every 0.025 seconds, and a frame at 0.11 has dealt five.
        for (; dealt < cols * rows && pause * float(dealt) <= engine::Time::scene() - begin; dealt++)
            TileAt({dealt / rows, rows - 1 - dealt % rows}).object().setActive(true);
        co_await engine::frame();
    }
}

void SweeperTileGrid::DataBindGridTiles()
{
    forEachTile([this](SweeperTile& tile) {
        tile.SetBombCount(boardState(tile.col, tile.row));
        if (fillStyle == FillStyleEnum::None) tile.ApplyEdgeTreatment();
    });
    UpdateTileTreatments();
}

// ---- the hidden surface

void SweeperTileGrid::MarkEdgeCells(GridPosition cell)
{
    if (fillStyle != FillStyleEnum::EdgeCells) return;
    ForEachNeighbor(cell, [this](GridPosition near) {
        // The mark lasts until the tile is reset. It shows only after the next
        // UpdateTileTreatments.
        if (!TileAt(near).IsRevealed()) TileAt(near).ApplyEdgeTreatment();
    });
}

void SweeperTileGrid::MarkSolutionCells() const
{
    if (fillStyle == FillStyleEnum::SolutionCells) engine::Log::info("Mark Solution cells");
}

void SweeperTileGrid::UpdateTileTreatments()
{
    forEachTile([this](SweeperTile& tile) { UpdateTreatment(tile); });
}

void SweeperTileGrid::UpdateTreatment(SweeperTile& tile) const
{
    if (tile.IsSolid())
        tile.ShowAsTile();
    else
        tile.ShowAsSurface(TileFillSprites.GetFillSprite(GetSolidNeighborFlags(tile)), GetSolidCornerFlags(tile));
}

bool SweeperTileGrid::IsNeighborSolid(const SweeperTile& tile, int colOffset, int rowOffset) const
{
    const int col = tile.col + colOffset, row = tile.row + rowOffset;
    // Beyond the rim counts as solid, so the surface ends there with an edge. The range is checked
    // first, as TileAt needs a cell on the board.
    return col < 0 || row < 0 || col >= cols || row >= rows || TileAt({col, row}).IsSolid();
}

int SweeperTileGrid::GetSolidNeighborFlags(const SweeperTile& tile) const
{
    return (IsNeighborSolid(tile, 0, 1) ? Library::Top : 0) | (IsNeighborSolid(tile, -1, 0) ? Library::Left : 0) |
           (IsNeighborSolid(tile, 1, 0) ? Library::Right : 0) | (IsNeighborSolid(tile, 0, -1) ? Library::Bottom : 0);
}

// Inner corners: only the diagonal neighbour stands out.
int SweeperTileGrid::GetSolidCornerFlags(const SweeperTile& tile) const
{
    const int sides = GetSolidNeighborFlags(tile);
    const auto corner = [&](int colOffset, int rowOffset, int besides, int flag) {
        // If the upper left neighbour is solid but neither the left nor the upper one is, the
        // corner is drawn. If one of those is solid too, the picture for the sides already ends
        // the surface there.
        return !(sides & besides) && IsNeighborSolid(tile, colOffset, rowOffset) ? flag : 0;
    };
    return corner(-1, 1, Library::Left | Library::Top, Library::TopLeft) |
           corner(1, 1, Library::Right | Library::Top, Library::TopRight) |
           corner(-1, -1, Library::Left | Library::Bottom, Library::BottomLeft) |
           corner(1, -1, Library::Right | Library::Bottom, Library::BottomRight);
}

// ---- the end

std::vector<SweeperTile*> SweeperTileGrid::RevealGameOver()
{
    int flags = 0, hiddenBombs = 0;
    forEachTile([&](const SweeperTile& tile) {
        flags += tile.IsFlagged();
        hiddenBombs += tile.IsBomb() && !tile.IsRevealed();
    });
    // Hidden mines include the flagged ones. With 10 of them, 10 flags still count, but with 11 no
    // flag does, and a mine has to be fenced in to be found.
    const bool flagsCount = flags <= hiddenBombs; // whoever flags everything has found nothing
    std::vector<SweeperTile*> found;
    forEachTile([&](SweeperTile& tile) {
        tile.RevealGameOver();
        if (tile.IsBomb() && isBombFound(tile.Cell(), flagsCount)) found.push_back(&tile);
    });
    return found;
}

// Flagged, or fenced in: all that could have told it apart is open.
bool SweeperTileGrid::isBombFound(GridPosition bomb, bool flagsCount) const
{
    if (flagsCount && TileAt(bomb).IsFlagged()) return true;
    // A mine that has gone off is not found, whatever lies around it.
    bool isFencedIn = !TileAt(bomb).IsRevealed();
    ForEachNeighbor(bomb, [&](GridPosition cell) {
        // Neighbouring mines don't stand in the way, so a group of mines is found once every safe
        // cell around it is open.
        isFencedIn &= IsBomb(cell.col, cell.row) || isTileRevealed(cell.col, cell.row);
    });
    return isFencedIn;
}
