// What taps do, through the real scene: boards as text, top row first.
#include "engine/draw/Graphics.hpp"
#include "engine/sound/Audio.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "games/match3/goals/MatchGoalView.hpp"
#include "games/match3/pregame/MatchLessons.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/mergegame/MergePlayer.hpp"
#include <gtest/gtest.h>

using GoalType = MatchGoalModel::Type;
using Powerup = MatchShapeModel::PowerupType;

namespace {

// Never reached, and no block counts for it.
MatchGoalModel endless()
{
    return onlyGoal({.type = GoalType::Powerup, .powerupType = Powerup::DoubleSpinner, .countTap = 99});
}
// All blocks of one colour, which the seed chooses.
MatchGoalModel collect(int count) { return onlyGoal({.type = GoalType::CollectRandomTile, .countTap = count}); }

// Only the two fives at the upper right touch.
const Board quiet{"12341255", "34123412", "12341234", "34123412", "12341234", "34123412", "12341234", "34123412"};

// A group of so many fives around the tap, without touching others.
Board withGroup(int count)
{
    // Each cell touches one before it, so any number taken from the front is a connected group
    // around {3, 3}. There are ten, the most that may be asked for.
    constexpr MatchCell cells[] = {{3, 3}, {3, 4}, {4, 3}, {2, 3}, {3, 2}, {4, 4}, {2, 4}, {2, 2}, {4, 2}, {5, 3}};
    Board board = quiet;
    for (int i = 0; i < count; i++) board = with(board, {{cells[i], "5"}});
    return board;
}

// Fewer than 5 blocks leave nothing, 5 and 6 a bolt, 7 and 8 a bomb, 9 and 10 an atom. Both ends
// of each range are tried.
TEST(MergeTurnsTest, BigGroupsLeaveSpecialsWhereTheyWereTapped)
{
    for (const auto& [count, special] :
         {std::pair(2, 0), {4, 0}, {5, 'h'}, {6, 'h'}, {7, 'b'}, {8, 'b'}, {9, 'a'}, {10, 'a'}}) {
        MergePlayer player(3);
        player.playBoard(withGroup(count), endless());
        player.tap({3, 3});
        EXPECT_EQ(player.game().stage, 1) << count;
        const MatchTile* found = player.grid->findPowerupTile(true);
        EXPECT_EQ(found ? found->model->letter : 0, special) << count << " " << player.board();
        if (found && special == 'a') {
            EXPECT_EQ(found->model->type, MatchShapeModel::Type::BasicBlock5) << "it keeps its colour";
        }
        EXPECT_EQ(player.game().score, 0) << "groups bring no points";
    }
}

TEST(MergeTurnsTest, ASingleBlockOnlyShakes)
{
    MergePlayer player(3);
    player.playBoard(quiet, endless());
    const std::string before = player.board();
    // Only touched, because the shaking has to be seen before the turn is waited for.
    player.touch({0, 0});
    EXPECT_EQ(player.grid->getTile({0, 0})->getState(), MatchTile::State::Shaking);
    player.awaitTurn();
    player.step(60);
    EXPECT_EQ(player.board(), before);
    EXPECT_EQ(player.game().stage, 0);
    // The round starts with 180 seconds, and even a tap that takes nothing sets the clock going.
    EXPECT_LT(player.controller->getTimeNow(), 180) << "but the clock runs";
}

TEST(MergeTurnsTest, SpecialsThatTouchGoOffAsOneAndFillTheBar)
{
    // Further specials don't add to the strongest pair: "hhb" earns the 6 of "hb", and "aab" the
    // 16 of "aa".
    struct {
        const char* specials;
        float points;
    } const joins[] = {{"h", 2},     {"b", 2},     {"a", 6},   {"hv", 5},  {"hb", 6},  {"bb", 6},
                       {"ha", 4.4f}, {"ab", 5.4f}, {"aa", 16}, {"hhb", 6}, {"aab", 16}};
    for (const auto& join : joins) {
        MergePlayer player(3);
        player.playBoard(with(quiet, {{{3, 3}, join.specials}}), endless());
        player.touch({3, 3}); // what an atom makes counts .4 each, the first one at once
        // The bar stores its aim as a share of the most points possible, so it is multiplied back
        // into points. It is read before a frame is played, or the atoms would go on adding to it.
        const float earned = player.bar().TargetFillPercent * float(player.controller->MaxPowerupPoints());
        EXPECT_NEAR(earned, join.points, 0.001f) << join.specials;
        player.awaitTurn();
        EXPECT_EQ(player.game().stage, 1) << join.specials;
    }
}

TEST(MergeTurnsTest, TwoAtomsLeaveNoLightOnWhatTheyCantTake)
{
    MergePlayer player(3);
    player.playBoard(with(quiet, {{{3, 3}, "aa"}, {{0, 0}, "$"}, {{7, 0}, "x"}}), endless());
    player.tap({3, 3});
    // These two are no plain blocks and stay when the atoms clear the board, so a light put on
    // them would have nothing to end it but the turn itself.
    for (const MatchCell cell : {MatchCell(0, 0), MatchCell(7, 0)})
        EXPECT_FALSE(player.grid->getTile(cell)->highlight->object().isActive()) << cell.x;
}

TEST(MergeTurnsTest, SignsTellWhatAGroupWouldMake)
{
    MergePlayer player(3);
    player.playBoard(withGroup(5), endless());
    const MatchShapeModel& five = player.controller->boards->tile("Basic5");
    const auto shown = [&](MatchCell cell) { return player.grid->getTile(cell)->image->sprite; };
    // A tile in the group of five shows the sign of a bolt, while the pair of fives at the upper
    // right keeps the plain picture.
    EXPECT_EQ(shown({3, 3}), five.decalSpriteRocket);
    EXPECT_EQ(shown({6, 7}), five.tileSprite);
}

TEST(MergeTurnsTest, LessonsSpeakOfTaps)
{
    constexpr int layouts = 16;
    for (int i = 0; i < layouts; i++) {
        const MergePlayer player(3, i);
        for (const auto& subgoal : player.controller->currentGoal.subgoals) {
            const MatchLesson* lesson =
                MatchLessons::lessonFor(subgoal.goal->type, subgoal.goal->powerupType, subgoal.tile);
            ASSERT_TRUE(lesson) << player.name();
            // Leaves out the first letter to find the word with a capital or without.
            EXPECT_EQ(MatchLessons::worded(lesson->text).find("atch"), std::string::npos) << lesson->label;
        }
    }
}

// ---- points

// The colour that the round collects, as a letter.
char wanted(const MergePlayer& player)
{
    // The type counts from 0, so 0 becomes '1', the letter that boards use for the first colour.
    return char('1' + int(player.controller->currentGoal.subgoals[0].randomType));
}

// Columns of ones that stand on the floor, with nothing of their colour beside them.
Board columns(std::initializer_list<int> sizes)
{
    // Twos and threes alternate like a chessboard, so none of them touches its own kind. Ones go
    // into columns 0, 2, 4 and 6, which allows four sizes of up to 8 each.
    Board board{"23232323", "32323232", "23232323", "32323232", "23232323", "32323232", "23232323", "32323232"};
    std::size_t col = 0;
    for (const int size : sizes) {
        // The text starts with the top row, so row 0 is the last string, at index 7.
        for (int row = 0; row < size; row++) board[7 - std::size_t(row)][col] = '1';
        col += 2;
    }
    return board;
}

// A round that collects them: the colour of a goal is drawn.
void dealColumns(MergePlayer& player, std::initializer_list<int> sizes, int count)
{
    // Each deal draws the colour again, so the board is dealt until ones are asked for. The number
    // of tries is limited so that a draw that can't give them fails instead of hanging.
    for (int i = 0; i < 40; i++) {
        player.playBoard(columns(sizes), collect(count));
        if (wanted(player) == '1') return;
    }
    throw std::runtime_error("the goal never asks for the first color");
}

// The steps share 1200 points: 24 blocks get 50 each, 28 would get 42.9 and are rounded to 45, two
// crates get 600. A microphone in row 6 has six steps to fall, 200 each. Goals with steps of two
// kinds, or with none, give 0.
TEST(MergeTurnsTest, AllStepsOfAGoalShareTheSamePoints)
{
    const auto objective = onlyGoal(
        {.type = GoalType::CollectSpecificTile, .tileType = MatchShapeModel::Type::ObjectiveBlock, .countTap = -1});
    MatchGoalModel mixed = collect(20);
    mixed.subgoals.push_back(mixed.subgoals.front());
    mixed.subgoals.back().scoreType = MatchGoalModel::ScoreType::ObjectiveMedium;
    const struct {
        const char* name;
        Board board;
        MatchGoalModel goal;
        float each;
    } cases[] = {{"24 blocks", quiet, collect(24), 50},
                 {"28 blocks, rounded to fives", quiet, collect(28), 45},
                 {"a microphone six rows up", with(quiet, {{{3, 6}, "m"}}), objective, 200},
                 {"two crates", with(quiet, {{{2, 0}, "x"}, {{5, 0}, "x"}}), objective, 600},
                 {"steps of two kinds", quiet, mixed, 0},
                 {"no steps at all", quiet, collect(0), 0}};
    // One player plays all cases in turn, so the zeros at the end also show that the value of the
    // round before is replaced.
    MergePlayer player(3);
    for (const auto& each : cases) {
        player.playBoard(each.board, each.goal);
        EXPECT_EQ(player.game().scorePtsObjectiveSm, each.each) << each.name;
    }
}

TEST(MergeTurnsTest, EveryComboIsPaidOnceToItsOwnTap)
{
    MergePlayer player(3);
    // The 23 ones stay far below the 90 asked for, so the goal can't end the round between the
    // taps.
    dealColumns(player, {5, 6, 7, 5}, 90);
    const float each = player.game().scorePtsObjectiveSm;
    float expected = 0;
    for (const auto& [col, count] : {std::pair(0, 5), {2, 6}, {4, 7}, {6, 5}}) {
        player.tap({col, 0}); // while the last popup still shows
        // All four sizes lie between 5 and 9 blocks, where the bonus is 10. Five blocks bring nine
        // times the points of one, plus 10.
        expected += each * float(2 * count - 1) + 10;
    }
    // Six seconds, enough for the last combo to be paid and for the shown score to catch up.
    player.step(60 * 6);
    EXPECT_EQ(player.game().score, expected);
    EXPECT_EQ(player.controller->timerView->trueScore(), expected);
    EXPECT_FALSE(player.controller->comboBonusScoreView->isVisible());
}

TEST(MergeTurnsTest, PointsStandBesideTheCombo)
{
    for (const int col : {0, 2, 4, 6}) {
        MergePlayer player(3);
        dealColumns(player, {5, 5, 5, 5}, 90);
        player.touch({col, 0});
        player.step(30);
        const engine::RectTransform& combo = player.controller->comboBonusScoreView->rect();
        int texts = 0;
        for (const auto& text : player.controller->matchTimerView->fxParentCombo->object().children()) {
            if (!text->isActive()) continue;
            texts++;
            const float x = text->transform().position().x;
            EXPECT_GT(std::abs(x - combo.position().x), 0.9f * combo.worldRect().width) << col;
            EXPECT_LT(std::abs(x), 280) << col << ": it leaves the screen";
        }
        // Without this the test would pass if no text were shown at all.
        EXPECT_GT(texts, 0) << col;
    }
}

TEST(MergeTurnsTest, GoalsAreCountedAfterTheTurn)
{
    MergePlayer player(3);
    dealColumns(player, {8}, 90);
    const engine::Label& count = *player.controller->goalView->subgoalViews.front()->countLabel;
    // Until the next move is allowed, the label has to keep the old number, although the blocks
    // are already gone. Only then does it go down by the 8 that were taken.
    for (player.touch({0, 7}); !player.mayMove(); player.step()) EXPECT_EQ(count.text, "90");
    player.step(60);
    EXPECT_EQ(count.text, "82");
}

TEST(MergeTurnsTest, TheComboMakesRoomForTheBannerAtTheEnd)
{
    MergePlayer player(3);
    dealColumns(player, {8}, 8);
    const ComboBonusScoreView& combo = *player.controller->comboBonusScoreView;
    float highest = -999, last = 0;
    // Notes the greatest height of the combo and the one where it was last seen. It has to start
    // well above the limit and be below it by the time the results appear.
    for (player.touch({0, 7}); !player.isShowingSummary(); player.step())
        if (combo.isVisible()) highest = std::max(highest, last = combo.rect().anchoredPosition().y);
    EXPECT_GT(highest, combo.highestAtEnd + 50);
    EXPECT_LE(last, combo.highestAtEnd);
}

TEST(MergeTurnsTest, PointsOfHastyTapsStandApart)
{
    constexpr int threeColors = 13, taps = 8;
    constexpr float height = 30, width = 100;
    for (std::uint32_t seed = 1; seed <= 10; seed++) {
        MergePlayer player(seed, threeColors);
        player.awaitTurn();
        const auto& texts = player.controller->matchTimerView->fxParentCombo->object().children();
        // Two texts are too close only if they are near in both directions: within 100 across and
        // within 30 up or down.
        const auto standsAlone = [&](const auto& text) {
            return std::ranges::none_of(texts, [&](const auto& other) {
                const engine::Vec3 away = other->transform().position() - text->transform().position();
                return other != text && other->isActive() && std::abs(away.x) < width && std::abs(away.y) < height;
            });
        };
        // The next tap comes as soon as a move is allowed, while texts of the last one may still
        // be in view. Every frame is checked, since texts move and could meet on their way.
        for (int tap = 0; tap < taps; tap++)
            for (player.touch(player.hint()), player.step(); !player.mayMove(); player.step())
                for (const auto& text : texts)
                    ASSERT_TRUE(!text->isActive() || standsAlone(text)) << seed << " " << tap;
    }
}

TEST(MergeTurnsTest, AnOpenComboIsPaidBeforeTheRoundIsCounted)
{
    MergePlayer player(3);
    dealColumns(player, {5}, 90);
    player.tap({0, 0});
    // Holds the points of the five blocks but not yet their bonus of 10, because the combo is
    // still open.
    const float before = player.game().score;
    player.controller->confirmEndGame(2);
    EXPECT_EQ(player.game().score, before + 10);
    player.step(60 * 5);
    EXPECT_EQ(player.game().score, before + 10) << "nothing is paid behind the results";
    player.controller->startNewGame();
    player.awaitTurn();
    // Long enough for a payment left over from the old round to arrive, if there were one.
    player.step(60 * 3);
    EXPECT_EQ(player.game().score, 0) << "nor in the next round";
}

TEST(MergeTurnsTest, ACompletedGoalIsMultipliedByItsStars)
{
    MergePlayer player(3);
    dealColumns(player, {5}, 5);
    // Sets the aim and not the shown length, so the stars have to be counted from where the bar is
    // going.
    player.bar().TargetFillPercent = 0.85f; // the second star, not shown yet
    player.touch({0, 0});
    while (!player.isShowingSummary()) player.step();
    const MergeGameSession& game = player.game();
    // Five blocks count nine times the points of one, plus the bonus of 10. Two stars triple this
    // and a full bar makes it fourfold; the seconds are added afterwards and not multiplied.
    const float points = game.scorePtsObjectiveSm * 9 + 10, seconds = std::trunc(player.controller->getTimeNow());
    const float stars = player.bar().TargetFillPercent >= 1 ? 4 : 3; // the bolt that was left fills it further
    EXPECT_EQ(game.score, points * stars + 10 * seconds);
    EXPECT_EQ(game.scoreFromTime, 10 * seconds);
}

TEST(MergeTurnsTest, TwoBoltsEarnTheFirstStarOnEveryBoard)
{
    constexpr int layouts = 16;
    // A single bolt fills the bar by 2, so two of them make 4.
    constexpr float points = 4;
    for (int i = 0; i < layouts; i++) {
        MergePlayer player(3, i);
        player.awaitTurn();
        player.bar().TargetFillPercent = points / float(player.controller->MaxPowerupPoints());
        EXPECT_EQ(player.bar().GetActiveStarCount(), 1) << player.name();
    }
}

TEST(MergeTurnsTest, LowScreensLeaveTheButtonsRoomToTheBoard)
{
    constexpr float leastBlock = 58; // on a canvas of 750
    MergePlayer player(3, 0, 500);
    const MatchGameGrid& grid = *player.grid;
    // The distance between the centres of two neighbours is the width of a cell.
    EXPECT_GT(grid.worldPosition({1, 0}).x - grid.worldPosition({0, 0}).x, leastBlock);
}

TEST(MergeTurnsTest, MovesThatRunOutCostNothing)
{
    MergePlayer player(3);
    MatchGoalModel goal = endless();
    goal.moveLimitTap = 2;
    player.playBoard(quiet, goal);
    // Twice as many taps as the limit allows: the stage stops at 2, but the round goes on and
    // takes further taps.
    for (int i = 0; i < 4; i++) player.tap(player.hint());
    EXPECT_EQ(player.game().stage, 2);
    EXPECT_FALSE(player.isShowingSummary());
    EXPECT_TRUE(player.mayMove());
}

TEST(MergeTurnsTest, TheLayoutsMovesDoNotStayWithItsGoal)
{
    MergePlayer player(3);
    const MatchGoalModel* before = player.grid->boardLayout->firstGoal();
    // The goal of the round takes the move count of the layout, whereas the goal stored in the
    // layout keeps its own 50. The round must therefore not write into the stored one.
    EXPECT_EQ(player.controller->currentGoal.model->moveLimitTap, player.grid->boardLayout->moveCount);
    EXPECT_EQ(before->moveLimitTap, 50);
}

// ---- time

TEST(MergeTurnsTest, TheLastTapStillCountsWhenTimeRunsOutMeanwhile)
{
    MergePlayer player(3);
    dealColumns(player, {4}, 4);
    // A lone block, so the clock starts without anything being taken from the board.
    player.touch({7, 7}); // starts the clock
    player.awaitTurn();
    // About two frames at 60 a second, so time is up while the four blocks are still being taken.
    // The round must wait for them and count their points.
    player.controller->timeNow = 0.03f;
    player.touch({0, 0});
    while (!player.isShowingSummary()) player.step();
    EXPECT_EQ(player.controller->gameGrid->isGridStable(), true);
    EXPECT_GT(player.game().score, 0);
}

TEST(MergeTurnsTest, TheEndDialogWaitsForTheBoard)
{
    MergePlayer player(3);
    player.playBoard(withGroup(5), endless());
    player.touch({3, 3});
    // Asked for in the middle of a turn: the dialog may open only after it, and the board takes no
    // moves until the dialog is cancelled.
    player.controller->requestEndGame();
    EXPECT_FALSE(player.controller->endGameDialog->shown);
    for (int i = 0; i < 600 && !player.controller->endGameDialog->shown; i++) player.step();
    EXPECT_TRUE(player.controller->endGameDialog->shown);
    EXPECT_FALSE(player.mayMove());
    player.controller->cancelEndGame();
    player.awaitTurn();
    EXPECT_TRUE(player.mayMove());
}

TEST(MergeTurnsTest, BackFromTheHelpMenuTheMusicGoesOn)
{
    MergePlayer player(3);
    player.playBoard(quiet, endless());
    player.touch({7, 7});
    player.awaitTurn();
    player.controller->viewHelpHome();
    player.step(60);
    EXPECT_FALSE((*AudioModel::activeMusic)->isPlaying());
    // Closes the help menu as the back key would. The music, silent while the menu was open, has
    // to play again once the board is back.
    engine::InputFeed::pressBack();
    player.awaitTurn();
    EXPECT_TRUE((*AudioModel::activeMusic)->isPlaying());
}

} // namespace
