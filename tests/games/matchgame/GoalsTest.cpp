// What goals and tiles can do beside what today's boards ask for.
#include "engine/system/Files.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include <fstream>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using GoalType = MatchGoalModel::Type;
using TileType = MatchShapeModel::Type;

namespace {

// Fives line up at the lower left, beside a balloon; 5 comes only from there.
const Board board{"12341661", "34123416", "12341234", "34123412", "12341234", "34123412", "12541234", "554o3412"};
// Cells are column and row, with row 0 at the bottom. The move swaps the 5 at {2, 1} with the 4
// below it, which turns the bottom row from 554o into 555o: three fives with the balloon right
// next to them. Tests that change this corner of the board change what the move does.
void makeTheLine(MatchPlayer& player) { player.play({2, 1}, {2, 0}); }

TEST(MatchGoalsTest, EveryKindIsReachedInItsOwnWay)
{
    // `never` asks for 999 tiles, more than one move can bring, so it keeps a round open.
    // `endless` has no number to reach at all.
    const MatchGoalModel::SubGoal anything{.type = GoalType::BreakAny, .countSwap = -1},
        endless{.type = GoalType::AccumulateRandomTile}, never{.type = GoalType::CollectRandomTile, .countSwap = 999};
    MatchGoalModel::SubGoal blocked = anything;
    blocked.blockedByOtherGoal = true;
    // An index into the goal's own subgoals. In the last case 1 is `never`, which stays unmet, so
    // the round must go on although the balloon breaks.
    blocked.blockingGoal = 1;
    const struct {
        const char* name;
        std::vector<MatchGoalModel::SubGoal> subgoals;
        int moves; // allowed
        bool isWon;
    } cases[] = {{"whatever breaks", {anything}, 50, true},
                 {"as many as the moves give", {endless}, 1, true},
                 {"with moves left there may be more", {endless}, 2, false},
                 {"one that waits for another", {blocked, never}, 50, false}};
    // One move is made in each case. An endless count is complete when the moves run out: with 1
    // allowed the round is won after that move, with 2 there is one left and no summary may show.
    for (const auto& each : cases) {
        MatchPlayer player(3);
        MatchGoalModel goal;
        goal.moveLimitSwap = each.moves;
        goal.subgoals = each.subgoals;
        player.playBoard(board, goal);
        EXPECT_EQ(player.controller->pregameView->movesLabel->text, std::to_string(each.moves) + " moves");
        makeTheLine(player);
        EXPECT_EQ(player.isShowingSummary(), each.isWon) << each.name << ": " << player.board();
        if (!each.isWon) continue;
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete") << each.name;
    }
}

TEST(MatchGoalsTest, WhatABoardWasGivenCanBeCountedWithoutEnd)
{
    MatchPlayer player(3);
    // Taken once and read in both rounds, as the view outlives a round. A count left over from the
    // first round would therefore show up in the second.
    const MatchSubgoalView& counter = *player.controller->goalView->subgoalViews[0];
    for (const char* round : {"first", "second"}) {
        player.playBoard(board,
                         onlyGoal({.type = GoalType::AccumulateSpecificTile, .tileType = TileType::ObjectiveBlock}));
        // No move has been made yet, so the second round must have set the label back from the 1
        // of the first.
        EXPECT_EQ(counter.countLabel->text, "0") << round;
        makeTheLine(player);
        player.step(30);
        // The line of fives breaks the one balloon beside it, and the fives themselves add nothing
        // to this count.
        EXPECT_EQ(counter.countLabel->text, "1") << round << ": " << player.board();
        EXPECT_FALSE(counter.doneParent->isActive()) << "there is no end to it";
        EXPECT_FALSE(player.isShowingSummary());
    }
}

TEST(MatchGoalsTest, ContentMayAskForEveryKindAndItsCardHasWords)
{
    auto content = nlohmann::json::parse(engine::readFile(engine::assetPath("content/match3.json")));
    auto& layout = content["layouts"][0];
    // Eight rows of eight, the same size as the board, since overlays of another size are refused.
    // The marks in the first column give BreakOverlay something to break.
    const Board overlays(8, "o.......");
    layout["board"] = board;
    layout["overlays"] = overlays;
    layout["goalSet"] = nlohmann::json::array();
    for (const char* kind : {"CollectRandomTile", "CollectSpecificTile", "PowerupClass", "Powerup", "BreakAny",
                             "BreakOverlay", "AccumulateRandomTile", "AccumulateSpecificTile", "SpawnTile"})
        layout["goalSet"].push_back(
            {{"name", kind},
             {"subgoals",
              nlohmann::json::array(
                  {{{"type", kind}, {"tileType", "ObjectiveBlock"}, {"powerupType", "Bomb"}, {"countSwap", 9}}})}});
    const std::string file = testing::TempDir() + "every-kind.json";
    std::ofstream(file) << content;
    // The goals played below belong to this object, so it must live as long as the loop. The
    // player keeps boards of its own.
    const MatchBoards boards(file);
    MatchPlayer player(3);
    for (const MatchGoalModel* goal : boards.layouts().front().goalSet->goals) {
        player.playBoard(board, *goal, overlays);
        const MatchSubgoalCardView& card = *player.controller->pregameView->cardViews.front();
        EXPECT_NE(card.labelTitle->text, "") << goal->name;
        EXPECT_NE(card.labelBody->text, "") << goal->name;
        EXPECT_TRUE(card.image->sprite) << goal->name;
    }
}

TEST(MatchGoalsTest, ATileMayTakeHitsOfOneColorOnly)
{
    // The move breaks fives, so a tile that takes hits of BasicBlock5 is hurt and one that waits
    // for BasicBlock1 isn't.
    for (const TileType color : {TileType::BasicBlock5, TileType::BasicBlock1}) {
        const bool isHit = color == TileType::BasicBlock5;
        // The tiles are changed in this player's own boards, so each color gets a new player and
        // the tests that follow see none of it.
        MatchPlayer player(3);
        for (const char* name : {"Balloon", "SealedBox"}) {
            MatchShapeModel& tile = player.controller->boards->tile(name);
            tile.damageByColor = color;
            // Without this a tile that yields to powerups alone would ignore the line, and its
            // color would never be asked about.
            tile.powerupDamageOnly = false;
        }
        // K takes the place of the balloon at {3, 0}, next to the line. The count of 999 keeps the
        // round open, so the cell can be read after the move.
        player.playBoard(with(board, {{{3, 0}, "K"}}), onlyGoal({.countSwap = 999}));
        makeTheLine(player);
        EXPECT_EQ(player.letterAt({3, 0}) != 'K', isHit) << "it opens: " << player.board();
        // Now the balloon is back, and breaking it wins the round. With the wrong color the fives
        // still go but no summary shows, so ordinary tiles don't meet this goal.
        player.playBoard(board, onlyGoal({.type = GoalType::BreakAny, .countSwap = -1}));
        makeTheLine(player);
        EXPECT_EQ(player.isShowingSummary(), isHit) << player.board();
    }
}

TEST(MatchGoalsTest, WhatIsCollectedIsCountedByItsOwnKind)
{
    const MatchGoalModel::SubGoal given{.type = GoalType::CollectSpecificTile, .tileType = TileType::ObjectiveBlock};
    MatchGoalModel::SubGoal few = given;
    few.countSwap = 1;
    MatchGoalModel goal;
    // What stands first must not disturb the second subgoal: the same wish, the same wish for a
    // single tile, or a wish for whatever breaks.
    for (const auto& first : {given, few, MatchGoalModel::SubGoal{.type = GoalType::BreakAny}}) {
        goal.subgoals = {first, given};
        MatchPlayer player(3);
        // No move follows, so the numbers checked below are those set when the round is laid out.
        // The board has one balloon and now two x as well. A count of 1 means that the x weren't
        // added to the balloon's.
        player.playBoard(with(board, {{{0, 0}, "xx"}}), goal);
        const auto& second = player.controller->currentGoal.subgoals[1];
        EXPECT_EQ(second.tile->name, "Balloon");
        EXPECT_EQ(second.count, 1);
    }
}

} // namespace
