// How tiles look where a scene sets them otherwise.
#include "tests/games/sweeper/SweeperPlayer.hpp"
#include <gtest/gtest.h>

namespace {

TEST(SweeperTileTest, HiddenTilesAreASurfaceOrStandAlone)
{
    SweeperPlayer player;
    for (const auto style : {FillStyleEnum::EdgeCells, FillStyleEnum::None}) {
        player.grid->fillStyle = style;
        player.deal("*....... .o......");
        EXPECT_TRUE(player.tile(0, 0).IsSolid()) << "beside an open one";
        EXPECT_EQ(player.tile(7, 11).IsSolid(), style == FillStyleEnum::None);
    }
}

TEST(SweeperTileTest, ACountWithoutAPictureIsWritten)
{
    SweeperPlayer player;
    player.deal("*....... .o......");
    SweeperTile &drawn = player.tile(0, 0), &written = player.tile(1, 1);
    written.hintSprites.assign(written.hintSprites.size(), nullptr);
    written.SetBombCount(written.BombCount());
    for (SweeperTile* tile : {&drawn, &written}) {
        tile->Reveal(EnumRevealedBy::Game);
        EXPECT_EQ(tile->numberLabel->object().isActive(), tile == &written);
        EXPECT_EQ(tile->numberImage->object().isActive(), tile == &drawn);
    }
    EXPECT_EQ(written.numberLabel->text, "1");
}

} // namespace
