/*
 * Checks a session by itself, without a scene: the time each mode gives and the points for time
 * left.
 */
#include "games/oddwick/round/OddwickGameSession.hpp"
#include <gtest/gtest.h>

TEST(OddwickGameSessionTest, RankSetsTheTime)
{
    struct Case {
        int given, rank;
        float time;
    };
    // -7 and 0 fall back to rank 2; 9 is kept but gets the common 180.
    for (const Case test : {Case{-7, 2, 180}, {0, 2, 180}, {1, 1, 180}, {3, 3, 240}, {4, 4, 600}, {9, 9, 180}}) {
        OddwickGameSession session;
        session.addParams(test.given);
        EXPECT_EQ(session.gameRank, test.rank);
        EXPECT_EQ(session.roundTime, test.time);
    }
}

TEST(OddwickGameSessionTest, EachSecondThatHasBegunCounts)
{
    // 12.2 counts as 13 seconds of 20 points, so 260.
    for (const auto& [time, points] : {std::pair(0.f, 0.f), {0.01f, 20.f}, {12.2f, 260.f}, {59.5f, 1200.f}}) {
        OddwickGameSession session;
        EXPECT_EQ(session.scoreTimeRemain(time), points);
        EXPECT_EQ(session.score, points);
    }
}
