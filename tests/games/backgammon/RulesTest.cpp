#include "engine/draw/Graphics.hpp"
#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// Which stacks light up, and with which dice they are reached. 12 is the goal.
std::string litText(const BackgammonPlayer& player)
{
    std::string text;
    for (const int index : player.litStacks())
        text += fmt::format("{}{}:{}", text.empty() ? "" : " ", index, player.at(index).stackMoveLabel->text);
    return text;
}

TEST(BackgammonRulesTest, TheChosenCheckerSeesWhereItMayGo)
{
    struct Case {
        const char* board;
        int first, second;
        int from;
        const char* lit;
    };
    const Case cases[] = {
        {"0:2 5:1 c:7", 5, 2, 0, "2:2 5:5 7:2+5"},
        {"0:2 5:1 c:11", 2, 2, 0, "2:2 4:2x2 6:2x3 8:2x4"},
        {"bar:1 3:2 c:11", 5, 2, -1, "1:2 4:5 6:2+5"},
        {"bar:2 3:2 c:11", 5, 2, -1, "1:2 4:5"}, // the other one has to come in, too
        {"bar:2 3:2 c:11", 3, 3, -1, "2:3"},
        {"5:1 11:1 c:0", 1, 6, 11, ""},         // the goal is closed
        {"9:1 10:1 c:0", 5, 1, 9, "10:1 12:5"}, // from behind all others a larger die will do
        {"8:1 9:1 c:0", 5, 1, 9, "10:1"},       //
        {"8:1 9:1 c:0", 2, 1, 9, "10:1 11:2 12:1+2"},
        {"8:1 9:1 c:0", 3, 1, 9, "10:1 12:3"},
        {"10:2 c:0", 6, 4, 10, "12:4"},            // the smaller of two that are too large
        {"6:1 c:0", 2, 2, 6, "8:2 10:2x2 12:2x3"}, // the part of a double, from behind all others
        {"6:1 8:1 c:0", 2, 2, 8, "10:2"},
    };
    for (const Case& test : cases) {
        BackgammonPlayer player(1);
        player.setBoard(test.board);
        player.roll(test.first, test.second);
        if (test.from >= 0) player.tap(test.from);
        EXPECT_EQ(litText(player), test.lit) << test.board << " from " << test.from;
    }
}

TEST(BackgammonRulesTest, ADoubleTapPlaysTheOneMoveThatIsClear)
{
    struct Case {
        const char* board;
        int first, second;
        int from;
        const char* after;
    };
    const Case cases[] = {
        {"0:2 1:2 c:11", 4, 4, 0, "0:1 1:2 4:1 c:11"},
        {"0:2 1:2 c:11", 4, 3, 0, "0:2 1:2 c:11"}, // which one? It shudders
        {"7:1 9:1 c:0", 6, 3, 9, "7:1 goal:1 c:0"},
        {"10:2 c:0", 6, 4, 10, "10:1 goal:1 c:0"},
        {"0:1 10:1 c:2", 6, 1, 10, "0:1 11:1 c:2"}, // the other die leads beyond the closed goal
    };
    for (const Case& test : cases) {
        BackgammonPlayer player(1);
        player.frameTime = 1 / 60.f;
        player.setBoard(test.board);
        player.roll(test.first, test.second);
        player.tap(test.from);
        player.tap(test.from);
        player.awaitTurn();
        player.awaitRest();
        EXPECT_EQ(player.text(), test.after) << test.board;
    }
}

// The player bears off from stack 11 with his last die, and the computer's two dice follow.
TEST(BackgammonRulesTest, TheComputerHitsRunsAndIsBlocked)
{
    struct Case {
        const char* board;
        int first, second;
        const char* after;
        int points, blocks, laps;
    };
    const Case cases[] = {
        {"7:1 8:1 c:10", 2, 3, "bar:1 7:1 goal:1 c:5", 0, 0, 0},  // the first die hits before the second
        {"7:1 8:2 c:10", 2, 3, "bar:1 8:2 goal:1 c:5", 0, 0, 0},  //
        {"7:2 8:2 c:10", 2, 3, "7:2 8:2 goal:1 c:10", 500, 2, 0}, // the sum isn't tried
        {"7:2 c:10", 1, 2, "7:2 goal:1 c:9", 250, 1, 0},          // the second one is blocked
        {"8:2 c:10", 2, 2, "8:2 goal:1 c:10", 1000, 4, 0},        //
        {"6:2 c:10", 2, 2, "6:2 goal:1 c:8", 750, 3, 0},          //
        {"6:2 c:1", 3, 4, "6:2 goal:1 c:10", 250, 1, 1},          // past its goal and on
        {"6:2 c:2", 5, 1, "6:2 goal:1 c:8", 0, 0, 1},             //
        {"6:2 c:12", 1, 6, "6:2 goal:1 c:5", 0, 0, 0},            // in from the bar
        {"8:1 c:10", 2, 2, "bar:1 goal:1 c:2", 0, 0, 0},          // goes on after a hit
    };
    for (const Case& test : cases) {
        BackgammonPlayer player(1);
        player.setBoard(std::string("11:1 ") + test.board);
        player.roll(1, 6);
        player.controller->moveTaken[1] = true;
        player.tap(11);
        engine::Random::match().script({(float(test.first) - 0.5f) / 6, (float(test.second) - 0.5f) / 6}, false);
        player.tap(12);
        player.awaitTurn();
        player.awaitRest();
        const auto& session = *player.session;
        EXPECT_EQ(player.text(), test.after) << test.board;
        EXPECT_EQ(session.score, 50 + test.points) << test.board;
        EXPECT_EQ(session.playerBlocks, test.blocks) << test.board;
        EXPECT_EQ(session.cpuGoals, test.laps) << test.board;
    }
}

TEST(BackgammonRulesTest, PointsForHitsBlocksAndARaceOfFewMoves)
{
    BackgammonGameSession session;
    session.resetScore();
    EXPECT_EQ(session.scoreCaptureForPlayer(), 500);
    EXPECT_EQ(session.scoreCaptureForPlayer(), 1000);
    EXPECT_EQ(session.scoreCaptureForComputer(), 0);
    EXPECT_EQ(session.scoreCapBonus, 1000);
    EXPECT_EQ(session.scoreCaptureForPlayer(), 500); // in a row from the beginning
    EXPECT_EQ(session.scoreCaptureForComputer(), 0);
    EXPECT_EQ(session.scoreCapBonus, 0);
    EXPECT_EQ(session.scoreCaptureForComputer(), -100);
    EXPECT_EQ(session.scoreCaptureForComputer(), -200);
    session.score = 60;
    EXPECT_EQ(session.scoreCaptureForComputer(), -60);
    EXPECT_EQ(session.scoreFromCpuCaps, -360);

    const std::pair<int, float> tiers[] = {{0, 10000}, {30, 10000}, {31, 7000}, {36, 5000},
                                           {45, 2000}, {50, 1000},  {51, 0}};
    for (const auto& [moves, bonus] : tiers) {
        session.resetScore();
        session.totalCheckers = session.playerGoals = 8;
        session.totalMoves = moves;
        EXPECT_EQ(session.scoreMoveTiers(), bonus) << moves;
        EXPECT_EQ(session.scoreTimeRemain(20.9f), 200);
        session.playerGoals = 7;
        EXPECT_EQ(session.scoreMoveTiers() + session.scoreTimeRemain(20), 0);
    }
}

TEST(BackgammonRulesTest, AMatchWithoutATimeHasTheUsualOne)
{
    BackgammonGameSession session;
    const std::pair<float, float> times[] = {{60, 60}, {7200, 7200}, {0, 240}, {-1, 240}};
    for (const auto& [rule, time] : times) {
        session.addParams(rule);
        EXPECT_EQ(session.roundTime, time);
    }
}

} // namespace
