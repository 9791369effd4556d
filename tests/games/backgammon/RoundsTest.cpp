#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// VARNEL_ROUNDS=5000 plays more of them.
int roundCount(int usual)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    return wanted ? std::atoi(wanted) : usual;
}

TEST(BackgammonRoundsTest, EveryRaceComesToAnEnd)
{
    int complete = 0;
    const int count = roundCount(20);
    for (int seed = 1; seed <= count; seed++) {
        BackgammonPlayer player{std::uint32_t(seed)};
        ASSERT_NO_THROW(player.playRound()) << seed << ": " << player.text();
        const int checkers = player.board->playerCheckerCount();
        EXPECT_GE(checkers, 8) << seed;
        EXPECT_LE(checkers, 16) << seed;
        const bool isHome = player.board->isGameDone();
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, isHome ? "Game Complete" : "Time's Up")
            << seed;
        EXPECT_EQ(player.session->playerGoals, player.board->playerGoalStack->countTeam(Checker::Team::Player)) << seed;
        complete += isHome;
        if (std::getenv("TELL"))
            fmt::print("{} {} {} moves {} left {}\n", seed, player.session->score, player.session->totalMoves,
                       player.controller->timeNow, player.text());
    }
    EXPECT_GT(complete, count / 2);
}

} // namespace
