// Whole rounds through the real scene.
#include "core/signals/GlobalContext.hpp"
#include "games/sweeper/round/SweeperTimerView.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/sweeper/SweeperPlayer.hpp"
#include <gtest/gtest.h>

namespace {

using GlobalContext = ::GlobalContext;

// Plays up to the first move and writes the grid's state as one digit per cell, from row 0 up, so
// that two deals compare as plain strings. The frame time is set before the waiting starts, so the
// search for a board runs at that rate.
std::string dealtBoard(std::uint32_t seed, float frameTime)
{
    SweeperPlayer player(seed);
    player.frameTime = frameTime;
    player.untilPlay();
    std::string all;
    for (int row = 0; row < CellSet::rows; row++)
        for (int col = 0; col < CellSet::cols; col++) all += char('0' + player.grid->boardState(col, row));
    return all;
}

TEST(RoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    // Each seed is dealt twice, at 60 and at 4 frames a second. A search that depended on the
    // number of frames would end on another board.
    for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(dealtBoard(seed, 1 / 60.f), dealtBoard(seed, 0.25f));
}

TEST(RoundsTest, AMatchSaysHowHardItIs)
{
    using enum SweeperBoardDifficulty;
    // One player goes through the cases in order, and the order matters: the Version=2.0 row
    // expects Expert only because the row before it left Expert behind.
    const std::pair<const char*, SweeperBoardDifficulty> cases[] = {
        {"Version=1.0 TournimentId=2", Intermediate}, {"Version=1.0 TournimentId=3", Hard},
        {"Version=1.0 TournimentId=4", Expert},       {"Version=2.0 TournimentId=2", Expert}, // stays as it was
        {"Version=1.0 TournimentId=1", Easy},         {"Version=1.0 TournimentId=5", All},
        {"Version=1.0 TournimentId=6", Easy}};
    SweeperPlayer player;
    player.untilPlay();
    for (const auto& [rules, difficulty] : cases) {
        sdk::MatchDesk::instance().prepare(rules);
        sdk::MatchDesk::instance().begin();
        // The desk has to have its match prepared and begun by now, as the difficulty is read
        // right after this call.
        player.controller->startNewGame();
        EXPECT_EQ(player.controller->difficulty, difficulty) << rules;
    }
}

TEST(RoundsTest, TheClockWaitsForTheFirstMove)
{
    SweeperPlayer player;
    player.untilPlay();
    EXPECT_GT(player.session->score, 0) << "the first area scores";
    player.wait(30);
    EXPECT_EQ(player.controller->timeNow, 180);
    player.hold(0, 0); // a flag, right or wrong, is a move
    player.wait(12);
    // Of the 12 seconds after the move about 10 are charged, while the 30 before it cost nothing.
    EXPECT_NEAR(player.controller->timeNow, 170, 1);
}

TEST(RoundsTest, AFloodLeavesFlagsAlone)
{
    SweeperPlayer player;
    // The last group is row 0, so the mines are at (6, 2) and (7, 2), and the flag below goes on a
    // safe, empty cell in the middle of the flood.
    player.deal("......** ........ ........");
    player.hold(0, 2);
    player.tap(0, 0);
    player.wait(2);
    EXPECT_TRUE(player.tile(0, 2).IsFlagged());
    EXPECT_TRUE(player.tile(0, 11).IsRevealed());
    // Two taps, because the tile still has its flag. With it open only the mines stay hidden,
    // which ends the round.
    player.tap(0, 2);
    player.tap(0, 2);
    EXPECT_TRUE(player.tile(0, 2).IsRevealed());
    EXPECT_FALSE(player.controller->isInputActive()) << "that was the last one";
}

TEST(RoundsTest, ABoardWithoutEmptyCellsIsPlayedAllTheSame)
{
    SweeperPlayer player;
    player.untilPlay();
    player.controller->startNewGame();
    player.wait(2);
    std::string dense;
    // Mines in columns 0, 2, 4 and 6 of each row leave no safe cell without a mine beside it, so
    // no first tile can open an area.
    for (int row = 0; row < CellSet::rows; row++) dense += "*.*.*.*. ";
    write(dense, *player.grid); // just before it is shown
    // The tiles have to be bound again after the write, or they would go on showing the board that
    // was found.
    player.grid->DataBindGridTiles();
    player.untilPlay();
    EXPECT_TRUE(player.tile(1, 0).IsRevealed());
    // One tile at 100 points: the first one opens alone, and it is the lowest safe cell.
    EXPECT_EQ(player.session->score, 100);
}

TEST(RoundsTest, ThePlayersEndStopsAllThatStillScores)
{
    SweeperPlayer player;
    player.deal("*....... .......*");
    player.session->score = 1500;
    player.tap(4, 11); // opens nearly all of the board, tile by tile
    // Both signals come while the area is still opening, so tiles of the flood are left that could
    // add to the score afterwards.
    GlobalContext::Invoke<RequestEndGameSignal>();
    GlobalContext::Invoke<EndGameSignal>();
    const int told = player.session->roundedScore();
    // Ending by hand keeps full thousands only, and without a hit the last digit is 0.
    EXPECT_EQ(told % 1000, 0);
    player.wait(5);
    EXPECT_EQ(player.session->roundedScore(), told);
    EXPECT_FALSE(player.controller->isInputActive());
}

// The clock runs out behind the open menu: there is nothing to go on with, and nothing to end.
TEST(RoundsTest, NobodyPlaysOnWhenTheTimeIsUp)
{
    SweeperPlayer player;
    player.deal("*....... .o......");
    player.hold(0, 1);
    GlobalContext::Invoke<RequestEndGameSignal>();
    EXPECT_TRUE(player.controller->endGameDialog->shown);
    // One second is left and four are waited, so the time is up while the dialog still stands.
    // Neither of the two signals that follow may bring the input back.
    player.controller->timeNow = 1;
    player.wait(4);
    GlobalContext::Invoke<ResumeGameSignal>();
    GlobalContext::Invoke<EndGameSignal>();
    EXPECT_FALSE(player.controller->isInputActive());
    player.tap(3, 3);
    EXPECT_TRUE(player.tile(3, 3).IsHidden());
    player.wait(4);
    EXPECT_TRUE(player.isShowingSummary());
    // 100 for the tile dealt open at (1, 0) and 100 for the flagged mine at (0, 1).
    EXPECT_EQ(player.session->roundedScore(), 200) << "an open tile and a mine found";
}

// They open tile by tile, the first one for longer than there is time left, and than the second one.
TEST(RoundsTest, TheAreasOfTheLastTapsStillCount)
{
    SweeperPlayer player;
    std::string wall;
    // Column 5 is all mines, which splits the board in two: columns 0 to 4 and columns 6 and 7.
    // Each side has empty cells, so two taps open everything that is safe.
    for (int row = 0; row < CellSet::rows; row++) wall += ".....*.. ";
    player.deal(wall);
    // Without a buffer the clock reaches exactly 0 within the 0.35 seconds waited below.
    player.controller->timeBuffer = 0;
    player.controller->timeNow = 0.35f;
    player.tap(0, 6);
    player.tap(7, 6);
    player.wait(0.35f);
    EXPECT_EQ(player.controller->timeNow, 0);
    EXPECT_FALSE(player.controller->isInputActive());
    player.waitFor([&] { return player.isShowingSummary(); }, "the summary", 10);
    EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete");
    // 84 safe cells and 12 mines at 100 each make 9600, so neither area was cut short by the
    // clock.
    EXPECT_EQ(player.session->roundedScore(), 100 * CellSet::rows * CellSet::cols) << "the mines were found, too";
}

// One of three mines is fenced in, and pays by itself.
TEST(RoundsTest, FlagsPayAsLongAsThereAreMinesForThem)
{
    for (const bool isOneTooMany : {false, true}) {
        SweeperPlayer player;
        // Three tiles are open, and the mines are at (0, 0), (4, 0) and (4, 1). The one in the
        // corner has only open neighbours.
        player.deal("oo..*... *o..*...");
        player.hold(0, 0);
        player.hold(4, 0);
        player.hold(4, 1);
        if (isOneTooMany) player.hold(6, 6);
        player.controller->timeNow = 1;
        player.wait(8);
        EXPECT_TRUE(player.isShowingSummary());
        // Three flags on three mines pay 300 on top of the 300 for open tiles. A fourth flag makes
        // more flags than mines, and then only the fenced-in mine pays: 300 + 100.
        EXPECT_EQ(player.session->roundedScore(), isOneTooMany ? 400 : 600) << "with three open tiles";
    }
}

TEST(RoundsTest, EachMineThatOpensCosts)
{
    SweeperPlayer player;
    player.deal("*.*..... .o...... *.*.....");
    player.session->score = 5000;
    // The open tile at (1, 1) shows 4. Flags on its four safe neighbours match that number, so the
    // tap on it opens the rest, which are the mines.
    for (const GridPosition safe : {GridPosition{1, 0}, {0, 1}, {2, 1}, {1, 2}}) player.hold(safe.col, safe.row);
    player.tap(1, 1); // opens the four mines at once
    EXPECT_EQ(player.session->bombsHit, 4);
    // A hit takes 900 points and adds 1 to the last digit, so it costs 899: 5000 - 3596 = 1404,
    // ending in 4 for four hits.
    EXPECT_EQ(player.session->roundedScore(), 5000 - 4 * 899);
}

TEST(RoundsTest, TimeAwayIsCharged)
{
    SweeperPlayer player;
    player.deal("*....... .o......");
    player.hold(0, 1);
    player.wait(3);
    // Read after the first move and three more seconds, when the clock is running; before a move
    // there would be nothing to charge.
    const float left = player.controller->timeNow;
    engine::setAppPaused(true);
    engine::addRealTime(50);
    engine::setAppPaused(false);
    EXPECT_NEAR(player.controller->timeNow, left - 50, 0.1f);
    // Some 120 seconds remain, so coming back doesn't end the round.
    EXPECT_TRUE(player.controller->isInputActive());
}

// A careful player without a plan for the hard places.
TEST(RoundsTest, EveryRoundEndsOneWayOrTheOther)
{
    const int count = roundsToPlay(120);
    SweeperPlayer player(5);
    player.frameTime = 0.14f; // just quick enough for a tap
    int complete = 0, failed = 0;
    while (player.rounds < count) {
        // Goes through the values 0 to 3 in turn. It is set before playRound, which starts the
        // next round from the summary of the last one.
        player.controller->difficulty = SweeperBoardDifficulty(player.rounds % 4);
        player.playRound();
        const int hits = player.session->bombsHit;
        // Holds for failed rounds too: the last digit of the total is the number of mines hit.
        ASSERT_EQ(player.session->roundedScore() % 10, hits) << "round " << player.rounds;
        ASSERT_EQ(player.session->score,
                  player.controller->sweeperTimerView->trueScore() +
                      (hits < 3 ? player.session->timeBonus + float(player.session->difficultyBonus) : 0));
        // Three hits fail a round, and a failed one gets neither time nor difficulty bonus. Both
        // outcomes have to occur, or one side of the sum above would go untested.
        ++(hits < 3 ? complete : failed);
    }
    EXPECT_GT(complete, 0);
    EXPECT_GT(failed, 0);
}

} // namespace
