/*
 * Checks the sliding grid by itself: a board is written as text, one grid method is called and the
 * result is read back as text. SetUp loads a real scene for its grid and spawner, then sets the
 * grid up anew with a Recorder as its delegate, so that joins and new highest values land in lists
 * instead of a score. The spawner's useTripleStyle decides which tiles match and what they are
 * worth, so tests that depend on the style set it before they fill the board.
 */
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "games/sliding/SlidingGameController.hpp"
#include "games/sliding/SlidingShapeSpawnerView.hpp"
#include <gmock/gmock.h>
#include <sstream>

using namespace engine;
using testing::ElementsAre;
using Dir = Anims::SlideDir;

namespace {

// Lets any drag begin and keeps only what the grid reports about merges and high values. The other
// calls of the interface are accepted without effect.
struct Recorder : Component, ISlidingGameDelegate {
    std::vector<int> merges, highs;
    bool beginDrag(SlidingGameGrid&) override { return true; }
    void dragGrid(SlidingGameGrid&) override {}
    void dropGrid(SlidingGameGrid&) override {}
    void scoreSpawn(int, Vec3) override {}
    void scoreMerge(int value, Vec3) override { merges.push_back(value); }
    void scoreHighValue(int value, Vec3) override { highs.push_back(value); }
};

class SlidingBoardTest : public testing::Test {
protected:
    void SetUp() override
    {
        resetWorld();
        loadScene("HalvekGame");
        step(0);
        grid = findComponent<SlidingGameGrid>();
        spawner = findComponent<SlidingShapeSpawnerView>();
        recorder = newObject("recorder").add<Recorder>();
        step(0.1f);
        // Comes after the steps, when the scene has done its own setup, and replaces the delegate
        // with the recorder.
        grid->setupGrid(recorder.get(), 4, 4);
    }
    void TearDown() override { resetWorld(); }

    // Numbers row by row, "-" for an open cell, "#" for a blocked one.
    void set(const std::string& board)
    {
        grid->setupGrid(recorder.get(), 4, 4);
        // Emptied with each new board, so that a case sees only its own merges.
        recorder->merges.clear(), recorder->highs.clear();
        std::istringstream cells(board);
        std::string cell;
        // Cells are counted from the top left. A text with fewer than sixteen leaves the remaining
        // ones open, as "3" alone does; one with more would run past the slots.
        for (std::size_t i = 0; cells >> cell; i++)
            if (cell == "#")
                grid->slots[i]->state = SlidingGameGrid::GridState::Blocked;
            else if (cell != "-")
                grid->slots[i]->setFilled(
                    SlidingShape::spawnShape(Vec2(80), SlidingShape::GetStepForValue(std::stoi(cell))));
    }
    // Writes the same notation that set() reads, with single blanks and none at the ends, so that
    // results compare directly with the literals.
    std::string board() const
    {
        std::string all;
        for (auto& slot : grid->slots)
            all += (all.empty() ? "" : " ") + (slot->heldShape  ? std::to_string(slot->heldShape->faceValue)
                                               : slot->isOpen() ? "-"
                                                                : "#");
        return all;
    }

    Ref<SlidingGameGrid> grid;
    Ref<SlidingShapeSpawnerView> spawner;
    Ref<Recorder> recorder;
};

TEST(SlidingGameSessionTest, AMatchSetsWhatItSays)
{
    HalvekGameSession session;
    session.setDefaultParams();
    session.addParams({{"RoundTime", "90"}, {"ScoreSpawnValue", "1"}, {"ScoreMergeValue", "0"}});
    EXPECT_EQ(session.roundTime, 90);
    EXPECT_EQ(session.scoreSpawn(3) + session.scoreMerge(6) + session.scoreHighVal(6), 3 + 0 + 10);
    // Values below zero are refused, and what isn't named returns to its default instead of
    // keeping the earlier setting: the round time becomes 300, a spawned 3 scores 0 and a merged 6
    // scores 12.
    session.addParams({{"RoundTime", "-5"}, {"ScoreHighValue", "-1"}});
    EXPECT_EQ(session.roundTime, 300);
    EXPECT_EQ(session.scoreSpawn(3) + session.scoreMerge(6) + session.scoreHighVal(6), 0 + 12 + 10);
}

TEST_F(SlidingBoardTest, ValuesAndStepsBelongTogether)
{
    for (bool isTriple : {true, false}) {
        spawner->useTripleStyle = isTriple;
        for (int step = isTriple ? -2 : 0; step < 12; step++)
            EXPECT_EQ(SlidingShape::GetStepForValue(SlidingShape::GetValueForStep(step)), step);
    }
    // The loop ended with the triple style off, so step 4 is 2 times 16 here and 3 times 16 after
    // the switch.
    EXPECT_EQ(SlidingShape::GetValueForStep(4), 32);
    spawner->useTripleStyle = true;
    EXPECT_EQ(SlidingShape::GetValueForStep(4), 48);
}

TEST_F(SlidingBoardTest, AMoveShiftsALineByOneCellAndJoinsWhatMatches)
{
    // The three lower rows stay open, so only the first can move. The leading blank joins them to
    // the text of a case.
    const std::string rest = " - - - - - - - - - - - -";
    // A line moves by one cell and joins at most one pair. In "3 6 6 12" to the left, the 3 is at
    // the wall, the sixes become 12, and the old 12 moves up beside it without joining: "3 12 12
    // -". In the triple style 1 joins with 2, but neither with its own kind.
    struct Case {
        bool isTriple;
        Dir dir;
        std::string before, after;
        std::vector<int> merges;
    } cases[] = {
        {true, Dir::Left, "2 1 3 3", "3 3 3 -", {3}},     {true, Dir::Left, "1 1 2 2", "1 3 2 -", {3}},
        {true, Dir::Left, "3 6 6 12", "3 12 12 -", {12}}, {true, Dir::Left, "- 3 - 6", "3 - 6 -", {}},
        {true, Dir::Left, "2 2 1 1", "2 3 1 -", {3}},     {true, Dir::Right, "3 3 - -", "- 3 3 -", {}},
        {true, Dir::Right, "6 6 1 2", "- 6 6 3", {3}},    {true, Dir::Left, "1 3 6 12", "1 3 6 12", {}},
        {false, Dir::Left, "2 2 4 4", "4 4 4 -", {4}},    {false, Dir::Right, "8 8 8 2", "- 8 16 2", {16}},
        {true, Dir::Left, "# 3 - 3", "# 3 3 -", {}},      {true, Dir::Left, "3 # 3 -", "3 # 3 -", {}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.before);
        spawner->useTripleStyle = each.isTriple;
        set(each.before + rest);
        bool moves = each.before != each.after;
        // Bit 0 stands for the first row, the only one with tiles, so the mask is 1 if the case
        // moves and 0 if not.
        EXPECT_EQ(grid->computeMoveableRows(each.dir), moves ? 1 : 0);
        grid->mergeGridOne(each.dir);
        EXPECT_EQ(board(), each.after + rest);
        EXPECT_EQ(recorder->merges, each.merges);
    }
}

TEST_F(SlidingBoardTest, ColumnsMoveUpAndDown)
{
    set("3 - - - 3 1 - - - 2 - - 6 - - 6");
    // Bits count columns from the left. Downwards, columns 0 and 1 have room; the 6 in column 3
    // already lies at the bottom. Upwards it can move too, which adds bit 3.
    EXPECT_EQ(grid->computeMoveableRows(Dir::Down), 0b0011);
    EXPECT_EQ(grid->computeMoveableRows(Dir::Up), 0b1011);
    grid->mergeGridOne(Dir::Up);
    EXPECT_EQ(board(), "6 1 - - - 2 - - 6 - - 6 - - - -");
    EXPECT_THAT(recorder->highs, ElementsAre(6));
}

TEST_F(SlidingBoardTest, SlidingAsFarAsTheyCanTilesJoinOnceALine)
{
    set("- 3 - 3 - - - 6 6 - 6 12 - - - -");
    grid->mergeGridAll(Dir::Left);
    // In the third row the two sixes meet across the gap and make 12, which then stops beside the
    // 12 that was there instead of making 24.
    EXPECT_EQ(board(), "6 - - - 6 - - - 12 12 - - - - - -");
}

TEST_F(SlidingBoardTest, TheCellsFitTheirFrameOnEveryScreen)
{
    for (const Vec2 screen : {Vec2(375, 500), Vec2(375, 667), Vec2(375, 812)}) {
        SCOPED_TRACE(screen.y);
        // The size is fixed before the scene loads, so that the layout is made for it.
        Screen::fixSize(screen);
        loadScene("HalvekGame");
        step(0);
        grid = findComponent<SlidingGameGrid>();
        step(0.1f);
        const Rect frame = grid->gridBGOuter->rect().worldRect();
        const Rect first = grid->slots.front()->rect().worldRect(), last = grid->slots.back()->rect().worldRect();
        // Equal margins left and right mean that the cells are centred. The checks below use the
        // first slot for the top edge and the last for the bottom, with y growing upwards and the
        // origin in the middle of the screen.
        EXPECT_NEAR(first.x - frame.x, frame.xMax() - last.xMax(), 0.01f);
        EXPECT_GT(first.x, frame.x + 12);
        EXPECT_GT(last.y, frame.y + 12);
        EXPECT_LT(first.yMax(), frame.yMax() - 12);
        EXPECT_GT(frame.y, -screen.y / 2);
    }
}

TEST_F(SlidingBoardTest, ANewTileEntersWhereTheMoveMadeRoom)
{
    for (int i = 0; i < 20; i++) {
        set("- 3 - - 1 3 6 12 - - - - - 6 - -");
        grid->lastMoveDir = Dir::Left;
        // Has to be computed before the merge, which changes what can move. Rows 0 and 3 have room
        // here, so the new tile must enter at their right ends, slots 3 and 15. The full row 1 and
        // the empty row 2 must stay as they are.
        grid->lastMoveMask = grid->computeMoveableRows(Dir::Left);
        grid->mergeGridOne(Dir::Left);
        ASSERT_TRUE(grid->addShape(SlidingShape::spawnShape(Vec2(80), -2), false, true));
        EXPECT_TRUE(grid->slots[3]->heldShape || grid->slots[15]->heldShape) << board();
    }
}

TEST_F(SlidingBoardTest, NoMoveIsLeftOnlyWhenEveryDirectionIsShut)
{
    set("1 3 1 3 3 1 3 1 1 3 1 3 3 1 3 1");
    EXPECT_TRUE(grid->checkGameComplete());
    set("1 3 1 3 3 1 3 1 1 3 1 3 3 1 3 3");
    // Only the last cell differs from the board above: its 3 now has equal neighbours to join
    // with.
    EXPECT_FALSE(grid->checkGameComplete());
}

TEST_F(SlidingBoardTest, ATileMayWaitBeforeItSpringsBack)
{
    set("3");
    SlidingShape& tile = *grid->slots[0]->heldShape;
    const Vec3 held = tile.startPos + Vec3(40, 0, 0);
    tile.transform().setPosition(held);
    tile.drop(true, 0.2f);
    // Three steps make 0.15 seconds, still within the wait of 0.2. The forty that follow give it
    // two seconds to get home.
    for (int i = 0; i < 3; i++) step(0.05f);
    EXPECT_EQ(tile.transform().position(), held);
    for (int i = 0; i < 40; i++) step(0.05f);
    EXPECT_EQ(tile.transform().position(), tile.startPos);

    tile.transform().setPosition(held);
    // Unlike the delayed drop, this puts the tile back at once, with no step in between.
    grid->releaseGrid(false);
    EXPECT_EQ(tile.transform().position(), tile.startPos);
}

TEST_F(SlidingBoardTest, TilesOutOfTurnNeedAHighBoard)
{
    std::map<int, int> early, late;
    for (int i = 0; i < 2000; i++) {
        early[spawner->getShapeStep(24)]++;
        late[spawner->getShapeStep(48)]++;
    }
    EXPECT_THAT(early, testing::UnorderedElementsAre(testing::Key(-2), testing::Key(-1), testing::Key(0)));
    // Step 1 comes only with the higher board. The bounds lie around 100 of 2000 draws, one in
    // twenty, with room for chance.
    EXPECT_THAT(late, testing::Contains(testing::Pair(1, testing::AllOf(testing::Gt(60), testing::Lt(140)))));
}

} // namespace
