/*
 * Checks the points of a round on the session alone, without a scene or a clock. Pops, drops and
 * streaks pay as the round goes on, the end adds its bonus for cleared colors, and rules from
 * outside may replace the title's own values.
 */
#include "games/bubble/round/BubbleDorvoGameSession.hpp"
#include <gtest/gtest.h>

namespace {

TEST(BubbleSessionTest, WhatItPays)
{
    BubbleDorvoGameSession session;
    EXPECT_EQ(session.scorePop(0), 10);
    EXPECT_EQ(session.scorePop(2), 30);
    session.setComboMult(4);
    EXPECT_EQ(session.scoreDrop(), 40);
    // The second argument takes the place of the session's 4: 30 * 2 = 60, not 120.
    EXPECT_EQ(session.scorePop(2, 2), 60) << "a group that has its own";
    constexpr float streaks[] = {0, 10, 25, 40, 55};
    for (session.streak = 0; session.streak < 5; session.streak++)
        EXPECT_EQ(session.scoreStreak(), streaks[session.streak]);
    EXPECT_EQ(session.computeTimeBonus(90, 180, 2), 300);
    EXPECT_EQ(session.computeTimeBonus(90, 180, 0), 0);
}

TEST(BubbleSessionTest, ClearedColorsMultiplyOnceAndLateAwardsAreRaised)
{
    // Three cleared colors turn 1000 into 1300. Seven is more than the table of six has, and adds
    // nothing.
    const struct {
        int cleared;
        float score, late; // the second: a pop that comes after the end
    } cases[] = {{0, 1000, 20}, {3, 1300, 23}, {6, 2000, 30}, {7, 1000, 20}};
    for (const auto& each : cases) {
        BubbleDorvoGameSession session;
        session.score = 1000;
        EXPECT_EQ(session.scoreGameDone(each.cleared), each.score - 1000);
        EXPECT_EQ(session.scoreGameDone(6), 0);
        EXPECT_EQ(session.score, each.score);
        EXPECT_FLOAT_EQ(session.scorePop(0), each.late);
        // Holds all that goes beyond plain points. For three colors that is 300 + 23 - 10 = 313.
        EXPECT_FLOAT_EQ(session.scoreFromBonus, each.score - 1000 + each.late - 10);
    }
}

TEST(BubbleSessionTest, SenselessRulesKeepTheTitlesOwn)
{
    BubbleDorvoGameSession session;
    session.setDefaultParams();
    BubbleDorvoGameSession::Points rules;
    rules.scorePtsPop = 0;
    rules.scorePtsDrop = -1;
    rules.scoreMultColor = {5, -1, -1, -1, -1, -1};
    // A time of zero or less keeps the 180 seconds. For points zero is a valid rule, and only
    // negative values are passed over, in the color table entry by entry.
    for (const auto& [time, expected] : {std::pair(0.f, 180.f), {-1.f, 180.f}, {60.f, 60.f}}) {
        session.addParams(time, rules);
        EXPECT_EQ(session.roundTime, expected);
    }
    EXPECT_EQ(session.points.scorePtsPop, 0);
    EXPECT_EQ(session.points.scorePtsDrop, 10);
    EXPECT_EQ(session.points.scoreMultColor, (std::array<float, 6>{5, 20, 30, 40, 50, 100}));
}

} // namespace
