/*
 * Plays races by seed with the random but repeatable choices of BackgammonPlayer. The shorter
 * tests turn three turns into a fingerprint and compare it between seeds and frame rates; the last
 * one plays whole rounds and checks how they end.
 */
#include "tests/games/Fairness.hpp"
#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <gtest/gtest.h>

namespace {

// The deal, and what three turns of both sides make of it.
std::uint32_t race(std::uint32_t seed, float frameTime = 0.05f)
{
    BackgammonPlayer player(seed);
    // Early enough for the whole race: the constructor has only made steps of length 0.
    player.frameTime = frameTime;
    player.awaitTurn();
    std::string all;
    while (player.awaitTurn() && player.session->stage < 3) {
        // Noted before each roll, when no move is pending; the position after the last turn is
        // added at the end.
        if (!player.controller->awaitsMove()) all += player.text() + "\n";
        player.move();
    }
    return fingerprintOf(all + player.text());
}

TEST(BackgammonRoundsTest, ASeedAlwaysGivesTheSameRace)
{
    expectBoards([](std::uint32_t seed) { return race(seed); },
                 "GQXJJLEFSNGRLAIECMLTSKSGLUBAMAIUCUDUVVCYPXCRCYATEHNNOMOMQGJOCQTRJUBERCXJLGTFABFCVBEQRFVFXYHAFLTTXCYTB"
                 "NHSSBSTIRNBYJXTWLCLTCICGYCTSGIEHMQIWWIDIXLJCHIJFSDVSBHIKQYVXJXVWGGHNDLJFFAIUSBGWGJJLJCLKDRVCINWIIVY");
}

TEST(BackgammonRoundsTest, TheFrameRateDoesntChangeTheRace)
{
    for (const float frameTime : {1 / 60.f, 1 / 144.f, 0.1f})
        for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(race(seed, frameTime), race(seed)) << frameTime;
}

TEST(BackgammonRoundsTest, EveryRaceComesToAnEnd)
{
    int complete = 0;
    const int count = roundsToPlay(20);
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
    }
    // Some rounds may run out of time, but more than half must get home: at least 11 of 20.
    EXPECT_GT(complete, count / 2);
}

} // namespace
