#include "frame/GameTimerView.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include <gtest/gtest.h>

namespace {

TEST(PipeRoundsTest, ASimplePlayerClearsThreeStages)
{
    for (std::uint32_t seed = 1; seed <= 5; seed++) {
        PipePlayer player(seed);
        for (int stage = 0; stage < 3; stage++) {
            ASSERT_TRUE(player.beginStage()) << stage;
            for (int pieces = 0; !player.isPathClosed() && pieces < 60; pieces++) {
                ASSERT_TRUE(player.until([&] { return player.mayPlay(); }, 3));
                player.layPiece();
                player.wait(0.2f);
                if (getenv("DBG")) {
                    engine::Description d;
                    player.grid->describe(d);
                    player.rack->describe(d);
                    for (auto& [k, v] : d.values) printf("%s  ", v.c_str());
                    puts("");
                }
            }
            ASSERT_TRUE(player.isPathClosed());
            player.controller->requestFastForward();
            ASSERT_TRUE(player.until([&] { return player.session->stage == stage + 1; }, 60));
        }
        ASSERT_TRUE(player.until([&] { return player.isShowingSummary(); }, 3));
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete");
        printf("%g %g\n", player.session->score, player.controller->getTimeNow());
    }
}

} // namespace
