/*
 * Plays chess rounds with scripted players and checks that a seed alone decides the board, and
 * that rounds come to an end. The helpers duel and walk each play a fresh game from a seed and
 * boil the board down to one fingerprint, which the first two tests compare. The other two tests
 * play whole rounds and read the result from the title of the summary window.
 */
#include "tests/games/Fairness.hpp"
#include "tests/games/chess/ChessPlayer.hpp"
#include <gtest/gtest.h>

namespace {

// Of the board after three moves, so with two new men.
std::uint32_t duel(std::uint32_t seed, float frameTime = 0.25f)
{
    DuelPlayer player(seed);
    player.frameTime = frameTime;
    for (const char* move : {"a2a3", "h2h3", "a3a4"}) {
        // A move is played only once it is the player's turn; the wait after the loop lets the
        // last answer land before the board is read.
        player.awaitTurn();
        player.play(move);
    }
    player.awaitTurn();
    return fingerprintOf(player.grid->text());
}

std::uint32_t walk(std::uint32_t seed, float frameTime = 0.25f)
{
    WalkPlayer player(seed);
    player.frameTime = frameTime;
    player.awaitTurn();
    // The path is added to the text, so two boards with the same men but another way through them
    // differ.
    std::string all = player.grid->text();
    for (const GridPosition cell : player.grid->path()) all += nameOf(cell);
    return fingerprintOf(all);
}

TEST(ChessRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    expectBoards([](std::uint32_t seed) { return duel(seed); },
                 "NOAGYAPFYABTYLBSHSCOYNLFMELPBNUNPPVKBTDFUGMTDDUTAFRMVRDLUENXKRKWATMHPSEXPBFHEYFTGKKTTIRRMVBJAAGXYWYNL"
                 "IDSPBAAOIRFVJVCMBTIOEBMITQASPVGLWSYRLSASTWWIWPRLBDUKVXCGWYVATMJTCWSNWKDKDBNGUNQHYFWKAMLCCKTATDBJTAB");
    expectBoards([](std::uint32_t seed) { return walk(seed); },
                 "KEBRMMPBIEEYYCKYJXMLJEFQCFMAFCFLKLFLNKFHFQEADYNVQFJAUSGQWPUDTIPDHFBOYDIOJEVPOOXTVYKWSKJJFTIIXKPLEDRRA"
                 "IJKOYLJHCYLQDJAWRWLLFJHRORCBLSGHDOBXVPWXQADSSJQYTYAHVIRKYSQVFUHNWWCRXPIHTLVOTTUALMLLIEKJSCGXGEVHGJV");
}

TEST(ChessRoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    for (const auto board : {duel, walk})
        for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(board(seed, 1 / 60.f), board(seed, 0.25f));
}

TEST(ChessRoundsTest, ASimplePlayerBringsTheKingToTheStar)
{
    const int count = roundsToPlay(10);
    int stars = 0;
    for (int seed = 1; seed <= count; seed++) {
        WalkPlayer player(std::uint32_t(seed) + 1000);
        player.runLength = 1 + seed % 2;
        try {
            player.playRound();
        } catch (const WalkPlayer::TooHard&) {
            continue;
        }
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete") << seed;
        stars++;
    }
    // Integer division rounds down: of 10 rounds 7 stars are enough, and a round given up as too
    // hard counts as none.
    EXPECT_GE(stars, count * 3 / 4);
}

TEST(ChessRoundsTest, EveryDuelComesToAnEnd)
{
    int mates = 0;
    for (int seed = 1; seed <= roundsToPlay(10); seed++) {
        DuelPlayer player(std::uint32_t(seed) + 1000);
        player.playRound();
        mates += player.controller->scoreSummaryView->windowTitle->text == "Game Complete";
    }
    // Losing is fine as long as playRound returns, but one win at least must be among the rounds.
    EXPECT_GT(mates, 0);
}

} // namespace
