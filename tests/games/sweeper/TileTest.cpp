// How tiles look where a scene sets them otherwise.
#include "tests/games/sweeper/SweeperPlayer.hpp"
#include <gtest/gtest.h>

namespace {

TEST(SweeperTileTest, HiddenTilesAreASurfaceOrStandAlone)
{
    SweeperPlayer player;
    for (const auto style : {FillStyleEnum::EdgeCells, FillStyleEnum::None}) {
        // Set before the deal, which spawns and binds the tiles again and so applies the style.
        player.grid->fillStyle = style;
        player.deal("*....... .o......");
        EXPECT_TRUE(player.tile(0, 0).IsSolid()) << "beside an open one";
        // This corner is far from the open tile. As an edge style only the border of the surface
        // is solid, while without a style each hidden tile stands alone.
        EXPECT_EQ(player.tile(7, 11).IsSolid(), style == FillStyleEnum::None);
    }
}

// The solvers know one size only; the board itself fits any.
TEST(SweeperTileTest, FewerColumnsMakeLargerCells)
{
    SweeperPlayer player;
    player.untilPlay();
    SweeperGameGrid& grid = *player.grid;
    // The distance over three columns, which both layouts have, so the two measurements compare.
    const auto width = [&] { return grid.point("3,0")->x - grid.point("0,0")->x; };
    const float before = width();
    // The old tiles are cleared before the size changes, and new ones are made to fit it.
    grid.ResetTiles();
    grid.cols = 4, grid.rows = 6;
    grid.SpawnTiles();
    EXPECT_NEAR(width(), 2 * before, 0.1f);
    player.press(3, 5);
    EXPECT_TRUE(player.tile(3, 5).IsPressed());
    // 4 * 6 cells use the backgrounds 0 to 23; the rest of the larger board must be off.
    EXPECT_TRUE(grid.backgroundCells[23]->object().isActive());
    EXPECT_FALSE(grid.backgroundCells[24]->object().isActive());
    // The finger is still down on the tile, so the touch is called off before the test ends.
    grid.CancelInput(false);
}

TEST(SweeperTileTest, ACountWithoutAPictureIsWritten)
{
    SweeperPlayer player;
    player.deal("*....... .o......");
    // Both are hidden and touch the one mine at (0, 1), so both count 1 and differ only in having
    // a picture.
    SweeperTile &drawn = player.tile(0, 0), &written = player.tile(1, 1);
    written.hintSprites.assign(written.hintSprites.size(), nullptr);
    // Sets the same count again, so that the tile chooses its display anew, now without pictures.
    written.SetBombCount(written.BombCount());
    for (SweeperTile* tile : {&drawn, &written}) {
        tile->Reveal(EnumRevealedBy::Game);
        EXPECT_EQ(tile->numberLabel->object().isActive(), tile == &written);
        EXPECT_EQ(tile->numberImage->object().isActive(), tile == &drawn);
    }
    EXPECT_EQ(written.numberLabel->text, "1");
}

TEST(SweeperTileTest, AHitMineIsTintedForOneRoundOnly)
{
    SweeperPlayer player;
    player.deal("*....... .o......");
    SweeperTile& tile = player.tile(0, 1);
    tile.bombTintColor = Colors::redLt();
    tile.Reveal(EnumRevealedBy::Player);
    EXPECT_EQ(tile.tileImage->color, Colors::redLt());
    // Tiles are used again for the next board, so the tint must not outlast the reset.
    tile.Reset();
    EXPECT_EQ(tile.tileImage->color, Colors::white());
}

} // namespace
