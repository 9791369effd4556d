// What moves do, through the real scene: boards as text, top row first.
#include "engine/draw/Graphics.hpp"
#include "games/match3/round/MatchTimerView.hpp"
#include "games/match3/tiles/MatchGridActor.hpp"
#include "games/match3/tiles/MatchGridOverlay.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include <gtest/gtest.h>

using GoalType = MatchGoalModel::Type;
using Powerup = MatchShapeModel::PowerupType;

namespace {

// Never reached.
MatchGoalModel endless(int moves = 50)
{
    MatchGoalModel goal;
    // Swaps and taps share one limit, because a round may change from one to the other, as
    // ARoundCanGoOnByTaps does.
    goal.moveLimitSwap = goal.moveLimitTap = moves;
    goal.subgoals = {{.type = GoalType::CollectRandomTile, .countSwap = 999, .countTap = 999}};
    return goal;
}
// One swap makes a line here, at the upper right; a test adds its own. 5 comes only from there.
const Board quiet{"12341661", "34123416", "12341234", "34123412", "12341234", "34123412", "12341234", "34123412"};

// One case of the table below: swapping from with to on the board has to complete the line. Cells
// give the column first and then the row counted from the floor, so {2, 1} is the third column,
// one above the bottom, although the text of a board starts with its top row.
struct Line {
    const char* name;
    Board board;
    MatchCell from, to;
    float points; // of the line itself
    // Zero means that the line leaves nothing; the test then stops before it looks at the place.
    char special; // that it leaves, and where
    // Where it lies after the turn. In the column of four the swap ends at {2, 2}, yet the special
    // is expected at {2, 0}, the lowest cell of the cleared line.
    MatchCell place;
};

// Fives are laid out so that a single swap joins them. In the first case two lie at {0, 0} and {1,
// 0} and the third at {2, 1}; moved down to {2, 0}, it completes three in the bottom row. In the
// corner, a row and a column of three share {2, 0}, which makes five gems.
const Line lines[] = {
    {"three", with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}}), {2, 1}, {2, 0}, 10, 0, {}},
    {"four in a row", with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}, {{3, 0}, "5"}}), {2, 1}, {2, 0}, 20, 'v', {2, 0}},
    {"four in a column",
     with(quiet, {{{2, 0}, "5"}, {{2, 1}, "5"}, {{3, 2}, "5"}, {{2, 3}, "5"}}),
     {3, 2},
     {2, 2},
     20,
     'h',
     {2, 0}},
    {"five", with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}, {{3, 0}, "55"}}), {2, 1}, {2, 0}, 50, 'a', {2, 0}},
    {"a corner",
     with(quiet, {{{0, 0}, "55"}, {{3, 0}, "5"}, {{2, 1}, "5"}, {{2, 2}, "5"}}),
     {3, 0},
     {2, 0},
     90,
     'b',
     {2, 0}},
};

// Each case gets a new player with the same seed, so that no score or stage is carried over from
// the case before.
TEST(MatchTurnsTest, LinesScoreAndLeaveSpecials)
{
    for (const Line& line : lines) {
        MatchPlayer player(3);
        player.playBoard(line.board, endless());
        player.play(line.from, line.to);
        EXPECT_GE(player.game().scoreFromClear, line.points) << line.name; // more may fall into place
        EXPECT_EQ(player.game().stage, 1) << line.name;
        if (!line.special) continue;
        EXPECT_EQ(player.letterAt(line.place), line.special) << line.name << " " << player.board();
    }
}

// The bottom row starts with 3 and 4. Exchanged, they form no line in their row or in columns 0
// and 1, so the gems have to go back and the turn must not be counted.
TEST(MatchTurnsTest, ARefusedSwapLeavesTheBoardAsItWas)
{
    MatchPlayer player(3);
    player.playBoard(quiet, endless());
    const std::string before = player.board();
    player.play({0, 0}, {1, 0});
    EXPECT_EQ(player.board(), before);
    EXPECT_EQ(player.game().stage, 0);
}

// A slide that ends where it began is a tap, which chooses a gem. Once it is the very gem that is
// dragged afterwards, once another one far away; neither choice may swallow or redirect the swap.
TEST(MatchTurnsTest, AGemCanBeDraggedWhateverWasChosenBefore)
{
    for (const MatchCell chosen : {MatchCell(2, 1), MatchCell(6, 5)}) {
        MatchPlayer player(3);
        player.playBoard(lines[0].board, endless());
        player.slide(chosen, chosen);
        player.step(30);
        player.play({2, 1}, {2, 0});
        EXPECT_EQ(player.game().stage, 1) << chosen.x;
    }
}

// The next that is heard of a flick may lie cells away, or beside the board.
TEST(MatchTurnsTest, AFlickSwapsHoweverFarItGoes)
{
    // A hundred flicks could use up the default of 50 moves, so this round is given 0 as its
    // limit.
    MatchPlayer player(3);
    player.playBoard(Board(8, "........"), endless(0));
    for (int i = 0; i < 100; i++) {
        // Set anew before each flick, or the clock could run out in the course of a hundred turns.
        player.controller->timeNow = 100;
        // The remainder of i by 4 picks the direction: 0 gives (0, -1), 1 gives (-1, 0), 2 gives
        // (0, 1) and 3 gives (1, 0), so down, left, up and right take turns.
        const MatchCell way = i % 2 ? MatchCell(i % 4 - 2, 0) : MatchCell(0, i % 4 - 1);
        // The upper bound is excluded, so a flick starts in rows and columns 1 to 6 and has a
        // neighbour on each side. A distance of up to 6 can still lead outside: from column 6 to
        // the right it ends at 12 on a board of 8.
        const MatchCell from(player.dice.range(1, 7), player.dice.range(1, 7));
        player.slide(from, from + way * player.dice.range(1, 7));
        // Asked before a frame is played: the swap must have begun at once, whether or not it
        // makes a line. The dealt board isn't arranged to give one.
        EXPECT_FALSE(player.mayMove()) << from.x << "," << from.y << " towards " << way.x << "," << way.y;
        player.awaitTurn();
    }
}

// Which tiles of the board have gone since.
class Snapshot {
public:
    // Take it after playBoard and before the move, on a board where each cell holds a tile, since
    // the constructor reads from them without asking. The grid is kept by reference, so the player
    // has to outlive the snapshot.
    explicit Snapshot(const MatchPlayer& player) : grid(*player.grid)
    {
        // Tiles are used again, so the address alone doesn't tell an old tile from a new one. The
        // use count stored with it does.
        forEachTile([this](const MatchTile* tile) { uses[tile] = tile->useCount; });
    }
    // Counts the recorded tiles that are still somewhere on the grid with the same use count, and
    // takes them from the total: 50 of 64 found means 14 gone. Tiles that have merely fallen count
    // as kept.
    int gone() const
    {
        int kept = 0;
        // A cell may be empty in the middle of a turn. The null pointer isn't in the map, so
        // contains fails and the tile isn't read.
        forEachTile([&](const MatchTile* tile) { kept += uses.contains(tile) && uses.at(tile) == tile->useCount; });
        return int(uses.size()) - kept;
    }

private:
    template <class Work> void forEachTile(Work work) const
    {
        for (int col = 0; col < grid.cols; col++)
            for (int row = 0; row < grid.rows; row++) work(grid.getTile({col, row}));
    }
    const MatchGameGrid& grid;
    std::map<const MatchTile*, int> uses;
};

// The two letters of a pair are written into {3, 3} and {4, 3}, and these cells are then swapped
// with each other.
struct Join {
    const char* pair;
    Powerup made;
    int cleared; // of the 64 cells, at least
};

TEST(MatchTurnsTest, TwoSpecialsMakeAStrongerOne)
{
    const Join joins[] = {{"hv", Powerup::RocketDouble, 14}, {"hb", Powerup::RocketTriple, 38},
                          {"bb", Powerup::DoubleBomb, 48},   {"ha", Powerup::SpinnerRocket, 20},
                          {"ab", Powerup::SpinnerBomb, 30},  {"aa", Powerup::DoubleSpinner, 62}};
    for (const Join& join : joins) {
        MatchPlayer player(3);
        // The goal asks for two of the joined special, so that the first one leaves the round open
        // and its progress can be read as 1 of 2.
        player.playBoard(
            with(quiet, {{{3, 3}, join.pair}}),
            onlyGoal({.type = GoalType::Powerup, .powerupType = join.made, .countSwap = 2, .countTap = 2}));
        const Snapshot before(player);
        player.play({3, 3}, {4, 3});
        // A lower bound, because gems that fall into place afterwards may clear more.
        EXPECT_GE(before.gone(), join.cleared) << join.pair;
        EXPECT_EQ(player.controller->currentGoal.subgoals[0].progress, 1) << join.pair;
        EXPECT_GT(player.game().scoreFromComboPups, 0) << join.pair;
    }
}

TEST(MatchTurnsTest, ASpecialGoesOffAtTheSecondTap)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{3, 3}, "h"}}), endless());
    player.slide({3, 3}, {3, 3});
    // Half a second at 60 frames sets the first tap apart from the double tap that follows. On its
    // own it must leave the special where it is, with no turn counted.
    player.step(30);
    EXPECT_EQ(player.game().stage, 0);
    player.doubleTap({3, 3});
    player.awaitTurn();
    EXPECT_EQ(player.game().stage, 1);
    EXPECT_EQ(player.game().scoreFromPups, 50);
}

// A touch beside the board isn't one on its corner.
TEST(MatchTurnsTest, ATouchBesideTheBoardIsNoTap)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{0, 0}, "h"}}), endless());
    // If this touch were moved to the nearest cell, it would be a first tap on {0, 0} and the next
    // one a second, which would set off the special there. The stage would then be 1.
    player.slide({-3, -3}, {-3, -3});
    player.slide({0, 0}, {0, 0});
    player.awaitTurn();
    EXPECT_EQ(player.game().stage, 0);
}

// Each is hit from beside by a line of three, over and over, until the goal is done.
struct Objective {
    const char* name;
    char letter;
    int matches; // beside it
};
TEST(MatchTurnsTest, ObjectivesTakeAsManyHitsAsTheyShow)
{
    // The tile is checked before each hit, so a crate has to be in place after 0, 1 and 2 hits.
    // Progress is 1 only if the third then takes it.
    for (const Objective& objective : {Objective{"balloon", 'o', 1}, {"twin balloons", 'O', 2}, {"crate", 'x', 3}}) {
        MatchPlayer player(3);
        player.playBoard(
            with(quiet, {{{3, 0}, std::string(1, objective.letter)}}),
            onlyGoal({.type = GoalType::CollectSpecificTile, .tileType = MatchShapeModel::Type::ObjectiveBlock}));
        const MatchTile* tile = player.grid->getTile({3, 0});
        for (int hit = 1; hit <= objective.matches; hit++) {
            EXPECT_TRUE(tile->object().isActiveInScene() && player.grid->getTile(tile->gridPos) == tile)
                << objective.name << " after " << hit - 1;
            // Does directly what a line of ones beside the tile would do. The position is read
            // from the tile each time, in case it has moved.
            player.grid->damageCell(tile->gridPos, MatchGameGrid::RefillLength::Short, false,
                                    MatchShapeModel::Type::BasicBlock1);
        }
        EXPECT_EQ(player.controller->currentGoal.subgoals[0].progress, 1) << objective.name;
    }
}

// The tray covers two by two cells: its letter stands at the lower left and the stars mark the
// rest. Each of its cells reports the same letter, which is why {1, 1} reads as 't'.
TEST(MatchTurnsTest, ATrayLosesACupcakeAHit)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{0, 1}, "**"}, {{0, 0}, "t*"}}), endless());
    for (int left = 5; left > 0; left--) {
        EXPECT_EQ(player.letterAt({1, 1}), 't') << left << " left";
        player.grid->damageCell({1, 1}, MatchGameGrid::RefillLength::Short, false, MatchShapeModel::Type::BasicBlock1);
    }
    // No frame has been played since the fifth hit, so nothing has fallen into the space and the
    // cell still reads as empty.
    EXPECT_EQ(player.letterAt({0, 0}), '_');
}

TEST(MatchTurnsTest, ABubbleBurstsOverAnEmptyCellToo)
{
    MatchPlayer player(3);
    // The third argument is a second board of the same size that holds the overlays; here it has
    // one bubble over {0, 0}.
    player.playBoard(quiet, endless(), with(Board(8, "........"), {{{0, 0}, "o"}}));
    MatchGameGrid& grid = *player.grid;
    grid.removeCell({0, 0}, MatchGameGrid::RefillLength::Short, false);
    // The order matters, as both passes use the same bubble: it must outlast the trigger while the
    // switch is off, and burst once it is on.
    for (const bool bursts : {false, true}) {
        grid.damgeEmptyOverlays = bursts;
        grid.triggerCell({0, 0}, MatchGameGrid::RefillLength::Short, false, false);
        EXPECT_EQ(!grid.getOverlay({0, 0}), bursts);
    }
}

// A charge that looked only at the cell where it stands at the end of a frame would skip those in
// between. Here it crosses the rest of the row within a single step.
TEST(MatchTurnsTest, AChargeLeavesNoCellOutHoweverFastItFlies)
{
    MatchPlayer player(3);
    player.playBoard(quiet, endless());
    MatchGridActor* charge = MatchTileSpawner::get().spawnRocket();
    charge->moveSpeed = 1e5f; // beyond the board in one frame
    charge->spawn(*player.grid, player.grid->localPosition({2, 3}), {2, 3}, Anims::SlideDir::Right);
    player.step();
    std::string row;
    for (int col = 0; col < 8; col++) row += player.letterAt({col, 3});
    // Row 3 was 12341234. The charge starts in column 2, whose gem stays, and empties columns 3 to
    // 7. One frame is too short for others to fall in.
    EXPECT_EQ(row, "123_____");
}

// The microphone stands at {1, 1} on one of the three fives. When the line in the bottom row goes,
// it drops to the floor, which completes the goal and ends the round.
TEST(MatchTurnsTest, MicrophonesAreTakenAtTheFloor)
{
    MatchPlayer player(3);
    player.playBoard(
        with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}, {{1, 1}, "m"}}),
        onlyGoal({.type = GoalType::CollectSpecificTile, .tileType = MatchShapeModel::Type::ObjectiveBlock}));
    player.slide({2, 1}, {2, 0});
    player.awaitTurn();
    EXPECT_EQ(player.controller->currentGoal.subgoals[0].progress, 1);
    EXPECT_TRUE(player.isShowingSummary());
}

// Here it doesn't fall: the swap itself puts it at {2, 0}, while the five that goes up completes
// the line in row 1.
TEST(MatchTurnsTest, AMicrophoneThatIsSwappedOntoTheFloorIsTakenToo)
{
    MatchPlayer player(3);
    player.playBoard(
        with(quiet, {{{0, 1}, "55m"}, {{2, 0}, "5"}}),
        onlyGoal({.type = GoalType::CollectSpecificTile, .tileType = MatchShapeModel::Type::ObjectiveBlock}));
    player.play({2, 1}, {2, 0});
    EXPECT_EQ(player.controller->currentGoal.subgoals[0].progress, 1);
}

TEST(MatchTurnsTest, AnAtomSwappedWithAMicrophoneTakesAColor)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{3, 3}, "am"}}), endless());
    const Snapshot before(player);
    player.play({3, 3}, {4, 3});
    EXPECT_GE(before.gone(), 12); // of 16 of a colour some may fall out of the count
}

// The line is made in row 5 at the right edge, and the fires lie in the bottom corners, so neither
// is hit. Two fires become three and not four: a turn adds one fire, not one for each that burns.
TEST(MatchTurnsTest, FireSpreadsUnlessOneIsPutOut)
{
    const Board board = with(quiet, {{{7, 7}, "1"}, {{0, 0}, "f"}, {{5, 5}, "55"}, {{7, 6}, "5"}, {{7, 0}, "f"}});
    MatchPlayer player(3);
    player.playBoard(board, endless());
    EXPECT_EQ(player.grid->countAllCreepers(), 2);
    player.play({7, 6}, {7, 5}); // far from both
    EXPECT_EQ(player.grid->countAllCreepers(), 3);
}

// The goal is done with moves to spare: what is left goes off, then the moves turn into points.
TEST(MatchTurnsTest, ADoneGoalFiresTheSpecialsAndPaysTheMoves)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}, {{5, 5}, "b"}, {{1, 6}, "h"}}),
                     onlyGoal({.type = GoalType::CollectSpecificTile}));
    // Counts nothing, so it is complete after the first move.
    player.play({2, 1}, {2, 0});
    // Neither the bomb nor the bolt was touched by the move, so they can only have gone off at the
    // end of the round.
    EXPECT_FALSE(player.grid->hasPowerupTiles());
    EXPECT_GE(player.game().scoreFromPups, 125);
    EXPECT_EQ(player.game().movesRemain, 49);
    // One of 50 moves was spent; the 49 left bring 100 points each.
    EXPECT_EQ(player.game().scoreFromBonusMove, 4900);
}

TEST(MatchTurnsTest, MovesRunOut)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}}), endless(1));
    player.play({2, 1}, {2, 0});
    EXPECT_TRUE(player.isShowingSummary());
    EXPECT_EQ(player.game().stage, 1);
    EXPECT_EQ(player.game().scoreFromBonusMove, 0);
}

// The only move takes the last three gems that could line up, and those that fall in their place can't.
TEST(MatchTurnsTest, ABoardWithoutAMoveIsShuffled)
{
    MatchPlayer player(3);
    player.playBoard(quiet, endless());
    std::vector<float> colors; // of the three columns: 20 draws each, and a seed
    for (const float color : {0.7f, 0.9f, 0.7f}) colors.insert(colors.end(), 21, color);
    // The draws are scripted so that the gems falling in after the move leave no other move on the
    // board. If a refill takes more or fewer draws, the list has to be adapted.
    engine::Random::local().script(colors, false);
    player.slide({7, 6}, {7, 7});
    bool wasLocked = false;
    MatchGameRunSolver solver;
    // This solver is the test's own. It looks at the live grid, so it can be asked again after
    // each frame.
    solver.setupGrid(nullptr, *player.grid);
    for (int i = 0; i < 600 && !player.mayMove(); i++) {
        player.step();
        // The locked state lasts only until the shuffle, so it is looked for in every frame and
        // remembered. A board in motion isn't judged.
        wasLocked = wasLocked || (player.grid->isGridStable() && solver.checkBoardLocked());
    }
    EXPECT_TRUE(wasLocked) << player.board();
    ASSERT_TRUE(player.mayMove()) << player.board();
    EXPECT_FALSE(solver.checkBoardLocked());
    // The shuffled board must offer a move, but no line may lie there already.
    EXPECT_EQ(solver.markClearsAuto(), 0);
    EXPECT_EQ(player.game().stage, 1);
}

// ---- the board itself

TEST(MatchTurnsTest, ABigTileFallsOnlyToWhereAllOfItFits)
{
    // It could fall by one on the left, but the removed cell on the right would hold it up nowhere.
    MatchPlayer player(3);
    // The big tile fills columns 2 and 3 in rows 2 and 3, and the removed cell is {3, 1}, right
    // below its right half.
    player.playBoard({"......", "......", "..**..", "..A*..", "...-..", "......"}, endless());
    EXPECT_EQ(player.letterAt({2, 2}), 'A');
    MatchGameGrid& grid = *player.grid;
    grid.removeCell({2, 1}, MatchGameGrid::RefillLength::Short, false);
    // No turn is running, so the test itself asks for the refill before each frame and gives the
    // tiles 120 frames to settle.
    for (int i = 0; i < 120; i++) grid.refill(), player.step();
    EXPECT_EQ(player.letterAt({2, 2}), 'A') << "it rests on a removed cell: " << player.board();
    // With the floor open as well, a fall by two would find room at {2, 0}, {3, 0} and {2, 1}, but
    // it would still need {3, 1}.
    grid.removeCell({2, 0}, MatchGameGrid::RefillLength::Short, false);
    grid.removeCell({3, 0}, MatchGameGrid::RefillLength::Short, false);
    for (int i = 0; i < 120; i++) grid.refill(), player.step();
    EXPECT_EQ(player.letterAt({2, 2}), 'A') << player.board();
}

TEST(MatchTurnsTest, TilesFallThroughHolesButNotIntoRemovedFloors)
{
    MatchPlayer player(3);
    player.playBoard({"123456", "34-234", "12-412", "341234", "-24412"}, endless());
    MatchGameGrid& grid = *player.grid;
    using State = MatchGameGrid::GridState;
    // Both cells are removed ones. {2, 2} has tiles above and below and lets them through, whereas
    // {0, 0} lies in the lowest row and counts as solid.
    EXPECT_EQ(grid.getState({2, 2}), State::OpenPassthru);
    EXPECT_EQ(grid.getState({0, 0}), State::Solid);
    EXPECT_EQ(grid.getState({-1, 0}), State::OutsideGrid);
    // From the floor up, column 2 holds 4, 1, two holes and 3. Without the 4, the 1 drops to row 0
    // and the 3 passes both holes to land in row 1.
    grid.removeCell({2, 0}, MatchGameGrid::RefillLength::Short, false);
    for (int i = 0; i < 120; i++) grid.refill(), player.step();
    EXPECT_TRUE(grid.isGridStable());
    EXPECT_EQ(player.letterAt({2, 0}), '1');
    EXPECT_EQ(player.letterAt({2, 1}), '3') << "the tile above the hole has come down";
}

// Beside two pairs of different colours no third one is left to take.
TEST(MatchTurnsTest, TwoColorsFillABoardToo)
{
    MatchPlayer player(3, true);
    MatchGoalModel goal = endless();
    // Taps are dealt four colours otherwise, as the next test shows. Two fewer leave ones and
    // twos, so any higher digit or an empty cell is wrong.
    goal.adjustTapTiles = -2;
    player.playBoard(Board(8, "........"), goal);
    EXPECT_EQ(player.board().find_first_of("3456_"), std::string::npos) << player.board();
}

TEST(MatchTurnsTest, ARoundCanGoOnByTaps)
{
    MatchPlayer player(3);
    player.playBoard(Board(8, "........"), endless());
    // Changes the rules in the middle of a round. The board has to come to rest with the colours
    // of a tap round before a group is looked for.
    player.controller->swapSolverStyle();
    player.awaitTurn();
    EXPECT_EQ(player.board().find_first_of("56_"), std::string::npos) << "four colors: " << player.board();
    MatchCell group(0), none(0);
    MatchGameFillSolver solver;
    solver.setupGrid(nullptr, *player.grid);
    ASSERT_FALSE(solver.checkBoardLocked());
    // The second cell isn't needed, since a tap takes a single one: playing from the group to
    // itself is that tap.
    solver.getHintCells(group, none);
    player.play(group, group);
    EXPECT_EQ(player.game().stage, 1);
    EXPECT_GE(player.game().scoreFromClear, 20);
}

// ---- the course of the round

TEST(MatchTurnsTest, TimeThatRunsOutInATurnWaitsForIt)
{
    MatchPlayer player(3);
    player.playBoard(quiet, endless());
    // A tenth of a second is over long before the swap has been played out, so the clock reaches
    // zero during the turn.
    player.controller->timeNow = 0.1f;
    player.slide({7, 6}, {7, 7});
    for (int i = 0; i < 60 * 8 && !player.isShowingSummary(); i++) player.step();
    ASSERT_TRUE(player.isShowingSummary());
    EXPECT_EQ(player.game().stage, 1);
    const float score = player.game().score;
    player.slide({7, 6}, {7, 7}); // behind the results
    player.step(120);
    EXPECT_EQ(player.game().score, score);
    EXPECT_FALSE(player.mayMove());
}

TEST(MatchTurnsTest, AGoalThatIsReachedWhileTimeRunsOutIsReached)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{0, 0}, "55"}, {{2, 1}, "5"}}), onlyGoal({.type = GoalType::CollectSpecificTile}));
    // Without the buffer the time really reaches 0 while the turn is running. The one move
    // completes the goal, so the round must still end as a success and pay for the moves left.
    player.controller->timeBuffer = 0;
    player.controller->timeNow = 0.1f;
    player.slide({2, 1}, {2, 0});
    for (int i = 0; i < 60 * 8 && !player.isShowingSummary(); i++) player.step();
    EXPECT_EQ(player.controller->getTimeNow(), 0);
    EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete");
    EXPECT_GT(player.game().scoreFromBonusMove, 0);
}

TEST(MatchTurnsTest, ARoundThatIsEndedUnderFlyingBoltsEnds)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{3, 3}, "h"}}), endless());
    player.doubleTap({3, 3});
    // Called straight after the taps, with no frame in between, so the end of the round meets a
    // special that has just been set off.
    player.controller->confirmEndGame(2);
    EXPECT_TRUE(player.until([&] { return player.isShowingSummary(); }, 10));
}

TEST(MatchTurnsTest, NothingOfAnOldRoundIsLeftInTheNext)
{
    MatchPlayer player(3);
    player.playBoard(with(quiet, {{{0, 0}, "f"}, {{3, 3}, "aa"}}), endless());
    player.slide({3, 3}, {4, 3});
    player.step(40);
    player.controller->confirmEndGame(2); // in the middle of it
    while (!player.isShowingSummary()) player.step();
    player.step(300);
    // The new round deals the same board, so it has to show one fire, an atom at {3, 3} and a
    // score of 0. Another fire, a gap or any points would come from the round that was cut short.
    player.controller->scoreSummaryView->newGame();
    player.step(60);
    player.awaitTurn();
    EXPECT_TRUE(player.grid->isGridStable());
    EXPECT_EQ(player.grid->countAllCreepers(), 1);
    EXPECT_EQ(player.game().score, 0);
    EXPECT_EQ(player.letterAt({3, 3}), 'a');
    for (int col = 0; col < 8; col++)
        for (int row = 0; row < 8; row++) EXPECT_TRUE(player.grid->getTile({col, row})) << col << "," << row;
}

TEST(MatchTurnsTest, AtomsFlyAgainOnABoardThatComesInTheMiddleOfTheirFlight)
{
    MatchPlayer player(3);
    const auto framesOfFlight = [&] { // until they take the first tiles
        player.playBoard(with(quiet, {{{3, 3}, "aa"}}), endless());
        const Snapshot before(player);
        player.slide({3, 3}, {4, 3});
        int frames = 0;
        // The two atoms account for the first two tiles gone, so the count has to pass 2 before
        // another one has been taken.
        for (; before.gone() <= 2; frames++) player.step();
        return frames;
    };
    const int frames = framesOfFlight();
    player.playBoard(with(quiet, {{{3, 3}, "aa"}}), endless());
    player.slide({3, 3}, {4, 3});
    // Stops in the middle of the flight. The next call deals a new board over it, and its atoms
    // must take as many frames as on the undisturbed one.
    player.step(40);
    EXPECT_EQ(framesOfFlight(), frames);
}

TEST(MatchTurnsTest, ManyPointsAreWrittenLikeFew)
{
    MatchPlayer player(3);
    player.awaitTurn();
    MatchTimerView& hud = *player.controller->matchTimerView;
    for (const float score : {10, 510}) hud.setMatchScore(score, {}, false);
    hud.setMatchScore(1010, {}, true); // of joined specials
    // Gathered before the joined score is added from its own parent. The two labels must match in
    // size, although one stands for far more points.
    auto texts = hud.fxParent->object().allBelow<engine::Label>();
    ASSERT_EQ(texts.size(), 2);
    EXPECT_EQ(texts[0]->size, texts[1]->size);
    texts.push_back(hud.fxParentCombo->object().getBelow<engine::Label>());
    // The labels may be fading, so the colours are compared at full opacity.
    for (const engine::Label* text : texts) EXPECT_EQ(text->color.withAlpha(1), hud.colorScoreAdd) << text->text;
}

TEST(MatchTurnsTest, APressOnPauseDuringATurnWaitsForItsEnd)
{
    MatchPlayer player(3);
    player.playBoard(quiet, endless());
    player.slide({7, 6}, {7, 7});
    // Asked for while the swap is running: the dialog has to wait until the grid is stable, then
    // block moves until the game is resumed.
    player.controller->requestPauseGame();
    EXPECT_FALSE(player.controller->pauseGameDialog->shown);
    for (int i = 0; i < 300 && !player.controller->pauseGameDialog->shown; i++) player.step();
    EXPECT_TRUE(player.controller->pauseGameDialog->shown);
    EXPECT_TRUE(player.grid->isGridStable());
    EXPECT_FALSE(player.mayMove());
    player.controller->requestUnpauseGame();
    EXPECT_TRUE(player.mayMove());
}

} // namespace
