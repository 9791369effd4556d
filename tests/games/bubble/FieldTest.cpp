// What pops, what falls, what ice and bombs do, and where a shot lands: on boards written as text.
#include "tests/games/bubble/BubblePlayer.hpp"
#include <gtest/gtest.h>

namespace {

// A round that has begun, with a field of its own.
struct Field : BubblePlayer {
    explicit Field(const std::string& board) : BubblePlayer(1)
    {
        // The round deals its own field first. A board set earlier could be overwritten by that,
        // and points from before must not count towards a test's score.
        waitForShot();
        session->points = {};
        setBoard(board);
    }
    std::string after(std::string_view shot, int col, int row)
    {
        load(shot);
        shootAt(col, row);
        // Long enough for the flight, the pops one after another and the falls, so that board and
        // score are both final when they are read.
        wait(2.5f);
        return board();
    }
};

TEST(BubbleFieldTest, WhatAShotDoes)
{
    // Pops in one shot score 10, 20, 30 and so on, a falling bubble 10. In the bomb case the three
    // red ones make 60, and the bomb's three green neighbours 40 each: 180 in all. In the chain
    // the second bomb goes for 40 and its neighbour for 50, while the yellow one beside that
    // neighbour stays. The blue one in the last column is out of reach and has to survive each
    // case.
    const struct {
        const char *what, *board, *shot;
        int col, row;
        const char* after;
        float score;
    } cases[] = {
        {"three of a colour pop", "r r - - - - - - - b", "r", 2, 0, "- - - - - - - - - b", 10 + 20 + 30},
        {"two don't", "r - - - - - - - - b", "r", 1, 0, "r r - - - - - - - b", 0},
        {"what hung on them falls", "r r - - - - - - - b / g - - - - - - - - b", "r", 2, 0,
         "- - - - - - - - - b / - - - - - - - - - b", 60 + 10},
        {"a rainbow counts for any colour", "r r? - - - - - - - b", "r", 2, 0, "- - - - - - - - - b", 60},
        {"a group that is too small still colours a rainbow", "r? - - - - - - - - b", "g", 1, 0, "g? g - - - - - - - b",
         0},
        {"a flying rainbow takes the colour that it hits", "r r - - - - - - - b", "b?", 1, 0, "- - - - - - - - - b",
         60},
        {"a bomb takes its neighbours along", "g r* r - y - - - - b / g g - - - - - - - b", "r", 3, 0,
         "- - - - y - - - - b / - - - - - - - - - b", 10 + 20 + 30 + 3 * 40},
        {"and sets off the next", "y g g* r* r - - - - b", "r", 5, 0, "y - - - - - - - - b", 10 + 20 + 30 + 40 + 50},
        {"a doubler doubles all of the group", "r r+ - - - - - - - b", "r", 2, 0, "- - - - - - - - - b", 2 * 60},
        {"with nothing in its way it hangs from the top", "r r - - - - - - - b", "g", 5, 0, "r r - - - g - - - b", 0},
    };
    // A new round for each case, so neither score nor bubbles carry over. EXPECT lets the other
    // cases run on after a failure.
    for (const auto& each : cases) {
        Field field(each.board);
        EXPECT_EQ(field.after(each.shot, each.col, each.row), each.after) << each.what;
        EXPECT_EQ(field.session->score, each.score) << each.what;
    }
}

TEST(BubbleFieldTest, SupportRunsDownAndSidewaysButNeverUp)
{
    // In the third case p touches the red one above it, and b and g hold on through p. In the
    // fourth, b is one column too far right to touch it, so both fall. The expected text then ends
    // after the first row, as an emptied last row isn't told.
    const struct {
        const char *board, *after;
    } cases[] = {
        {"r - - - - - - - - - / g - b - - - - - - - / - y y - - - - - - -",
         "r - - - - - - - - - / g - - - - - - - - - / - y y - - - - - - -"}, // the blue one hangs on what is below it
        {"r - - - - - - - - - / g b p - - - - - - -", "r - - - - - - - - - / g b p - - - - - - -"},
        {"- - - r - - - - - - / g b p - - - - - - -", "- - - r - - - - - - / g b p - - - - - - -"},
        {"r - - - - - - - - - / - b p - - - - - - -", "r - - - - - - - - -"},
    };
    for (const auto& each : cases) {
        Field field(each.board);
        // Called directly, with no shot fired, so nothing but support decides what goes. The
        // supports have to be worked out before the danglers are dropped.
        field.grid->computeSupports();
        field.grid->dropDanglers();
        EXPECT_EQ(field.board(), each.after);
    }
}

TEST(BubbleFieldTest, IceFreezesOneFreeCellBesideItEachTime)
{
    // The first ice has only the cell below it free, as b stands beside it. By the second call it
    // has none left, and the ice made before spreads instead. Ice made within a call doesn't
    // spread in that same call, or the first result would already hold more.
    Field field("r# b - - - - - - - - / - - - - - - - - - -");
    for (const char* after :
         {"r# b - - - - - - - - / r# - - - - - - - - -", "r# b - - - - - - - - / r# r# - - - - - - - -"}) {
        field.grid->spreadIce();
        EXPECT_EQ(field.board(), after);
    }
}

TEST(BubbleFieldTest, NewIceAppearsOnceWhileItsRowMoves)
{
    Field field("r# - - b# - - g# - - y#");
    field.grid->spreadIce();
    bool isOverfull = false;
    field.grid->shiftRowsDown(1, isOverfull);
    // The ice that y# made in column 8, now one row down. The reference is kept over all the
    // steps, so the bubble must stay the same object.
    const engine::Transform& last = field.grid->getShapeForSpot(8, 1)->transform();
    for (float largest = 0, time = 0; time < 2; time += field.frameTime) {
        field.step();
        largest = std::max(largest, last.localScale().x);
        // Its size may swing a little while it appears, but a fall to half of the largest so far
        // would mean that it started to appear again.
        ASSERT_GT(last.localScale().x, largest / 2) << time;
    }
    EXPECT_EQ(last.localScale().x, field.grid->getShapeForSpot(9, 1)->transform().localScale().x);
}

TEST(BubbleFieldTest, RowsShiftAndKeepTheirPlaceSideways)
{
    Field field("r g - - - - - - - - / b - - - - - - - - -");
    const float x = field.grid->getGridPosition(0, 1).x;
    // Starts as the opposite of what is expected, so the check below fails if the call doesn't
    // write it.
    bool isOverfull = true;
    field.grid->shiftRowsDown(1, isOverfull);
    EXPECT_FALSE(isOverfull);
    EXPECT_EQ(field.grid->gridOdd, 0);
    // The row that was 1 is now 2, and the flipped gridOdd makes up for the change between odd and
    // even rows. Without it the bubbles would jump sideways at each shift.
    EXPECT_EQ(field.grid->getGridPosition(0, 2).x, x);
    EXPECT_EQ(field.grid->getShapeForSpot(0, 2)->colorIndex, 4);
    // Takes the blue one from row 2 to row 16, which is more than the grid has room for.
    field.grid->shiftRowsDown(14, isOverfull);
    EXPECT_TRUE(isOverfull);
}

TEST(BubbleFieldTest, AFallEndsAtTheCounterOrWhereTheSceneSaysSo)
{
    const auto fallTime = [](bool hasFloor) {
        Field field("r - - - - - - - - b");
        engine::SceneObject& floor = field.grid->object().add("Floor");
        floor.layer = engine::Layer::Boundary;
        // Both runs get the same collider and differ only in the type, so a shorter fall comes
        // from the Kill boundary and not from something being in the way.
        floor.add<BubbleBoundary>().type = hasFloor ? BubbleBoundary::Type::Kill : BubbleBoundary::Type::Spawn;
        floor.add<engine::BoxCollider>().size = {600, 50};
        field.controller->dropShape(*field.grid->getShapeForSpot(0, 0), 0, 0);
        const float time = field.waitFor([&] { return field.session->score > 0; }, "its points", 5);
        // Time for a second score to turn up, should the bubble count at the floor and again at
        // the counter.
        field.wait(1);
        EXPECT_EQ(field.session->score, 10) << "once";
        return time;
    };
    EXPECT_LT(fallTime(true), fallTime(false) - 0.2f);
}

TEST(BubbleFieldTest, BubblesAreNamedAfterTheirColor)
{
    // The middle one is red as well as a rainbow, and its name has to go by the rainbow.
    Field field("b r? y - - - - - - -");
    for (const auto& [col, name] : {std::pair(0, "bubble BLUE "), {1, "bubble RAINBOW "}, {2, "bubble YELLOW "}})
        EXPECT_TRUE(field.grid->getShapeForSpot(col, 0)->name().starts_with(name)) << name;
}

TEST(BubbleFieldTest, EachVariantScoresInItsOwnTime)
{
    using enum BubbleDorvoGameController::VariantEnum;
    for (const auto& [variant, delay] : {std::pair(DefaultCombo, 0.f), {DelayedCombo, 0.15f}, {SnappyCombo, 0.05f}}) {
        Field field("r r - - - - - - - b");
        // Set after the round has begun and before the shot, so the controller has to read it when
        // it scores, not only at the start.
        field.controller->gameplayVariant = variant; // while the round runs
        field.load("r");
        field.shootAt(2, 0);
        // Only the blue one is left in the row once the three have matched. The clock for the
        // points starts here, so the flight isn't part of the delay.
        field.waitFor([&] { return field.grid->countRow(0) == 1; }, "the match", 5);
        // The tolerance is a little more than one frame of 1/60, which is as finely as the wait
        // can measure.
        EXPECT_NEAR(field.waitFor([&] { return field.session->score > 0; }, "its points", 5), delay, 0.02f);
    }
}

TEST(BubbleFieldTest, BubblesThatArentMadeLeaveTheNextOnesAsTheyWere)
{
    const auto next = [](bool areMade) {
        BubblePlayer player(1);
        player.waitForShot();
        const auto make = [&] {
            return player.spawner->letterOf(
                player.spawner->spawnRandom(player.controller.get(), BubbleSpawnerView::RandomChannel::Grid));
        };
        // Has to use up as much of the random sequence as 30 real bubbles do. One number more or
        // less would shift all that come after.
        if (!areMade) player.spawner->dontSpawn(30);
        for (int i = 0; i < 30 && areMade; i++) make();
        std::string bubbles;
        // Only these ten are compared. Both runs start from seed 1 and have 30 bubbles behind
        // them, made in one and skipped in the other.
        for (int i = 0; i < 10; i++) bubbles += make();
        return bubbles;
    };
    EXPECT_EQ(next(false), next(true));
}

} // namespace
