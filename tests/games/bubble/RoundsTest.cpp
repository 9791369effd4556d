#include "tests/games/bubble/BubblePlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

TEST(BubbleRoundsTest, Probe)
{
    for (std::uint32_t seed = 1; seed < 20; seed++) {
        BubblePlayer player(seed);
        if (seed == 0)
            while (player.waitForShot()) {
                const float a = player.bestAngle();
                const BubbleShape* t = player.target(a);
                fmt::print("{} with {} at {} group {} -> {} {}\n", player.shots, player.loaded()->colorIndex, a, t ? player.groupOf(*t):0, t ? t->transform().position().x:0, t ? t->transform().position().y:0);
                player.shoot(a); player.shots++;
                player.wait(0.7f);
                std::string b = player.board();
                for (char& c : b) if (c == '/') c = '\n';
                fmt::print("{}\n", b);
            }
        player.playRound();
        fmt::print("seed {} shots {} stage {} score {} title {} colors {}\n", seed, player.shots, player.session->stage,
                   player.session->score, player.controller->scoreSummaryView->windowTitle->text,
                   player.grid->validColors.size());
    }
}

} // namespace
