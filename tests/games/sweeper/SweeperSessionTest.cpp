/*
 * Checks the scoring rules on a bare session, without a scene: what tiles and hits do to the
 * score, what ending early keeps, and what a complete board adds.
 */
#include "games/sweeper/round/SweeperGameSession.hpp"
#include <gtest/gtest.h>

namespace {

using Difficulty = SweeperBoardDifficulty;

struct SweeperSessionTest : testing::Test {
    SweeperGameSession session;
    // Each tile opened this way is worth 100 points.
    void open(int tiles)
    {
        for (int i = 0; i < tiles; i++) session.ScoreTileRevealed(EnumRevealedBy::Game);
    }
};

TEST_F(SweeperSessionTest, TheLastDigitCountsTheHits)
{
    open(12);
    // 12 tiles make 1200. The first hit takes 900 and adds 1, giving 301. The next finds only 300
    // points, so they drop to 0 and just the count of hits is left: 2, then 3.
    for (const float score : {301, 2, 3}) {
        session.ScoreBombRevealed();
        EXPECT_EQ(session.score, score);
    }
    for (const int tiles : {8, 9}) { // too few points to pay, and just enough
        session.resetScore();
        open(tiles);
        session.ScoreBombRevealed();
        EXPECT_EQ(session.score, 1);
    }
}

TEST_F(SweeperSessionTest, EndingEarlyKeepsFullThousandsAndTheHits)
{
    session.score = 3453;
    session.ScoreManualEndGame();
    // 3453 keeps its 3000 and the 3 hits of its last digit. The difference, 3003 - 3453, is booked
    // as the time bonus.
    EXPECT_EQ(session.score, 3003);
    EXPECT_EQ(session.timeBonus, -450);
}

TEST_F(SweeperSessionTest, ACompleteBoardEarnsTimeAndDifficulty)
{
    const std::pair<Difficulty, int> bonuses[] = {{Difficulty::Easy, 0},   {Difficulty::Intermediate, 200},
                                                  {Difficulty::Hard, 400}, {Difficulty::Expert, 800},
                                                  {Difficulty::Master, 0}, {Difficulty::All, 0}};
    for (const auto& [difficulty, bonus] : bonuses) {
        session.resetScore();
        session.ScoreTimeBonus(95.7f);
        session.ScoreDifficultyBonus(difficulty);
        // Ten points for each of the 95 whole seconds; the remaining 0.7 earns nothing.
        EXPECT_EQ(session.timeBonus, 950);
        EXPECT_EQ(session.score, 950 + bonus);
    }
}

TEST_F(SweeperSessionTest, WhatAMineOpensCountsButEarnsNothing)
{
    session.ScoreTileRevealed(EnumRevealedBy::Bomb);
    EXPECT_EQ(session.tilesRevealed, 1);
    EXPECT_EQ(session.score, 0);
}

} // namespace
