/*
 * Checks which sides a piece joins, how water fills it, whether a path is closed, where a dragged
 * piece ends up and how cells lie on the screen. Most of the tests write a board as text, let
 * set() lay it on the grid of a played scene, then act through drop() or a PipeSolver. Where the
 * layout matters afterwards, board() reads it back as text, so both directions must keep the same
 * notation. The table of sides and the pulse need no scene and are plain tests.
 */
#include "engine/draw/Graphics.hpp"
#include "games/pipe/round/PipeFX.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include <gtest/gtest.h>
#include <sstream>

using engine::Image;
using Side = PipeShape::Side;
using State = PipeShape::ShapeState;
using Kind = PipeShape::ShapeType;

namespace {

class PipeBoardTest : public testing::Test {
protected:
    PipeBoardTest() : player(1), grid(*player.grid) {}

    PipeShape& piece(std::string_view code) { return player.rack->spawnShape(*PipeKind::typeOf(code)); }
    // The cell must hold a piece, as the result is dereferenced without a check.
    PipeShape& at(int col, int row) { return *grid.getShapeAtPos({col, row}); }

    // Rows parted by "/", "." for an open cell.
    void set(const std::string& board, int cols, int rows)
    {
        // Tests call set() repeatedly on one grid and count on this to leave nothing of the board
        // before.
        grid.setupGrid(cols, rows);
        std::istringstream codes(board);
        std::string code;
        // The slot advances only for a cell, so "/" is there for the reader alone and the width
        // comes from cols. With 3 columns the fifth cell code is slot 4, which is column 1, row 1.
        for (int slot = 0; codes >> code;) {
            if (code == "/") continue;
            const GridPosition cell = grid.getPosForSlot(slot++);
            if (code == ".") continue;
            PipeShape& shape = piece(code);
            shape.place(grid, cell, false);
            // The state is set after the placing call, so BoardStatic stands whatever place() or
            // the grid has set before.
            if (PipeKind::isStart(shape.shapeType))
                grid.placeStart(shape, cell), shape.setState(State::BoardStatic);
            else if (PipeKind::isEnd(shape.shapeType))
                grid.placeEnd(shape, cell), shape.setState(State::BoardStatic);
            else
                grid.placeShape(shape, cell);
        }
    }
    std::string board() const
    {
        engine::Description values;
        grid.describe(values);
        return values.values[0].second;
    }
    // As the finger does it, from the rack or from a cell of the board.
    PipeGameGrid::Drop drop(PipeShape& shape, GridPosition cell, bool allowReplace = false)
    {
        shape.gameDelegate = nullptr;
        // A new piece has no parent yet, so it gets a rack panel as its home before it is picked
        // up; a returned piece needs one to drop back to. A piece already lying on the board skips
        // this and keeps its parent.
        if (!shape.transform().parent() || shape.getState() == State::Ready) {
            shape.transform().setParent(player.rack->spawnPanels[0].get(), false);
            shape.setSpawnParent();
        }
        shape.pickup(*player.controller->inPlayPanel, grid.dragSize);
        // dropShape() is not told the cell. The world position is the only thing that carries the
        // target, so it has to be set after the pickup and before the drop.
        shape.transform().setPosition(grid.transform().toWorld(grid.getLocalPos(cell)));
        return grid.dropShape(shape, allowReplace);
    }

    // Must stay declared ahead of grid: members are initialised in the order of declaration, and
    // grid is bound to what player.grid points at.
    PipePlayer player;
    PipeGameGrid& grid;
};

// Tries 16 pieces from five sides, None included, so the sides a piece must refuse are checked as
// well as those it joins. None as the way in stands for a start, where the water springs; as the
// way out it stands for an end.
TEST(PipeKindTest, EveryPieceJoinsItsSides)
{
    // Sides in pairs: in by the first, out by the second. "-" is none.
    const std::pair<const char*, const char*> pieces[] = {
        {"-", "LR RL"},  {"|", "TB BT"}, {"+", "LR RL TB BT"}, {"TL", "TL LT"}, {"TR", "TR RT"}, {"BL", "BL LB"},
        {"BR", "BR RB"}, {"ST", "-T"},   {"SR", "-R"},         {"SB", "-B"},    {"SL", "-L"},    {"ET", "T-"},
        {"ER", "R-"},    {"EB", "B-"},   {"EL", "L-"},         {"X", ""},
    };
    const std::pair<char, Side> sides[] = {
        {'-', Side::None}, {'L', Side::Left}, {'R', Side::Right}, {'T', Side::Top}, {'B', Side::Bottom}};
    // The table must hold whatever side exitOf() can return, because the found entry is used
    // without comparing it to the end.
    const auto letterOf = [&](Side side) {
        return std::find_if(std::begin(sides), std::end(sides), [&](auto& each) { return each.second == side; })->first;
    };
    for (const auto& [code, ways] : pieces) {
        const Kind type = *PipeKind::typeOf(code);
        for (const auto& [letter, side] : sides) {
            if (letter == '-' && type == Kind::Cross) continue; // no water springs in a bridge
            // Braces make a string of these two letters; parentheses would mean a count and a fill
            // character. "TL" entered from the top gives "TL", which is listed. From the right the
            // way begins with R, which no pair of "TL" does, so canEnter() must say no. A match
            // cannot straddle two pairs, as they are parted by a space.
            std::string way{letter, letterOf(PipeKind::exitOf(type, side))};
            const bool isWay = std::string(ways).find(way) != std::string::npos;
            EXPECT_EQ(PipeKind::canEnter(type, side), isWay) << code << " from " << letter;
        }
    }
}

TEST_F(PipeBoardTest, WaterFillsTheSamePicturesFromEitherEnd)
{
    PipeShape& shape = piece("-");
    PipeShape::Channel& run = shape.primary;
    const PipeShape::Image picture = run.fillImages[0];
    // The pictures must be separate objects, or they would share one fillAmount.
    run.fillImages = {picture, engine::copy(*picture), engine::copy(*picture)};
    // The thresholds cut the run into parts of 0.25, 0.5 and 0.25. Half the water fills the first
    // part and leaves 0.25 for the middle one, which is half of it: 1, 0.5, 0. The parts are
    // symmetrical, so from the right the same amounts come out mirrored.
    run.fillImageThresholds = {0.25f, 0.75f, 1};
    const auto amounts = [&](Side from, float part) {
        shape.resetFills(true);
        shape.orientFillsToDir(from, true);
        shape.setFill(part, from, true);
        std::vector<float> found;
        for (const auto& image : run.fillImages) found.push_back(image->fillAmount);
        return found;
    };
    for (int i = 0; i < 2; i++) { // also the second time
        EXPECT_EQ(amounts(Side::Left, 0.5f), (std::vector<float>{1, 0.5f, 0}));
        // The origin must come back to 0 in the second round, after water from the right has
        // turned it to 1.
        EXPECT_EQ(picture->fillOrigin, 0);
        EXPECT_EQ(amounts(Side::Right, 0.5f), (std::vector<float>{0, 0.5f, 1}));
        EXPECT_EQ(picture->fillOrigin, 1);
    }
}

TEST_F(PipeBoardTest, ABridgeFillsTwice)
{
    PipeShape& bridge = piece("+");
    EXPECT_TRUE(bridge.startFilling(Side::Left));
    EXPECT_FALSE(bridge.isFullyFilled());
    // False is no failure here: this second call is the one that makes the bridge full.
    EXPECT_FALSE(bridge.startFilling(Side::Top));
    EXPECT_TRUE(bridge.isFullyFilled());
}

TEST_F(PipeBoardTest, APathIsClosedWhenWaterWouldReachEndByItsOpenSide)
{
    struct Case {
        const char* board;
        bool isClosed;
    } cases[] = {
        {"SR - EL / . . . / . . .", true},     {"SR . EL / . . . / . . .", false},
        {"SR - ET / . . . / . . .", false},    {"SR BL . / . TR EL / . . .", true},
        {"SR | EL / . . . / . . .", false},    {". SL . / . . . / . . EL", false},
        {"BR - BL / + - TL / ET . ST", false}, {"BR - BL / + EL | / . . ST", false},
        {"SR + BL / . + TL / . ET .", false},  {". BR BL / SR + TL / . ET .", true}, // through the bridge and back
    };
    PipeSolver solver;
    solver.gameGrid = grid;
    for (const Case& each : cases) {
        set(each.board, 3, 3);
        EXPECT_EQ(solver.isPathClosed(), each.isClosed) << each.board;
    }
}

TEST_F(PipeBoardTest, ThePathsOpenEndIsTold)
{
    const std::pair<const char*, GridPosition> cases[] = {
        {"SR . EL / . . . / . . .", {1, 0}}, {"SR - ET / . . . / . . .", {2, 0}}, {"SR BL . / . | . / . | EL", {1, 2}}};
    PipeSolver solver;
    solver.setupGrid(grid);
    for (const auto& [board, gap] : cases) {
        set(board, 3, 3);
        // The search begins with None because no water enters a start from a neighbour.
        const int cell =
            solver.findPathExitCell(Side::None, grid.getPosForSlot(grid.startSlot), grid.getPosForSlot(grid.endSlot));
        EXPECT_EQ(grid.getPosForSlot(cell), gap) << board; // beyond the edge: the last cell before it
    }
}

TEST_F(PipeBoardTest, APieceIsLaidSwappedOrGoesBack)
{
    using Drop = PipeGameGrid::Drop;
    const std::string before = "SR . - / . | . / . . EL";
    // Lays the board anew and takes a new bridge from the rack, since a drop may change both.
    const auto fresh = [&]() -> PipeShape& { return set(before, 3, 3), piece("+"); };

    EXPECT_EQ(drop(fresh(), {1, 0}).result, Drop::Laid);
    EXPECT_EQ(board(), "SR + - / . | . / . . EL");
    // In order: the start, a laid piece, the end, a cell beyond the right edge and one above the
    // top.
    for (const GridPosition taken : {GridPosition{0, 0}, {1, 1}, {2, 2}, {3, 1}, {0, -1}}) {
        PipeShape& shape = fresh();
        EXPECT_EQ(drop(shape, taken).result, Drop::Returned) << taken.ToString();
        EXPECT_EQ(board(), before);
        EXPECT_EQ(shape.getState(), State::DroppingToSpawn);
    }
    EXPECT_TRUE(drop(fresh(), {1, 1}, true).hasReplaced);
    EXPECT_EQ(board(), "SR . - / . + . / . . EL");
    EXPECT_FALSE(drop(fresh(), {2, 2}, true).hasReplaced); // END stays

    set(before, 3, 3);
    EXPECT_EQ(drop(at(1, 1), {0, 2}).result, Drop::Laid);
    EXPECT_EQ(board(), "SR . - / . . . / | . EL");
    // Replacing is not allowed here either, yet the pieces change places. A piece from the rack
    // was sent back from a taken cell, but one from the board has a cell to give in exchange.
    EXPECT_EQ(drop(at(0, 2), {2, 0}).result, Drop::Swapped);
    EXPECT_EQ(board(), "SR . | / . . . / - . EL");
    for (const GridPosition taken : {GridPosition{0, 0}, {2, 2}, {5, 5}}) {
        EXPECT_EQ(drop(at(2, 0), taken).result, Drop::Returned);
        EXPECT_EQ(board(), "SR . | / . . . / - . EL");
    }
}

TEST_F(PipeBoardTest, TheWarningGoesWhenAPieceLiesBeforeStart)
{
    set("SR . . / . . EL", 3, 2);
    PipeShape& end = at(2, 1);
    end.hideText(false);
    grid.showExitWarning({1, 0});
    // The start opens towards {1, 0}. A piece further along leaves the warning up and the end's
    // label hidden; only the one laid on the warned cell reverses both.
    drop(piece("-"), {2, 0});
    EXPECT_TRUE(grid.exitObj->isActive());
    EXPECT_FALSE(end.textLabel->object().isActive());
    drop(piece("-"), {1, 0});
    EXPECT_FALSE(grid.exitObj->isActive());
    EXPECT_TRUE(end.textLabel->object().isActive());
}

TEST_F(PipeBoardTest, WaterEntersAndLeavesInTheMiddleOfItsSides)
{
    set("TR . / . .", 2, 2);
    const PipeShape& elbow = at(0, 0);
    const engine::Vec3 middle = grid.getWorldPos({0, 0}), next = grid.getWorldPos({1, 0});
    EXPECT_NEAR(elbow.getStart(Side::Top).y - middle.y, grid.dragSize.y / 2, 0.1f);
    EXPECT_NEAR(elbow.getEnd(Side::Top).x - middle.x, grid.dragSize.x / 2, 0.1f);
    // The right side of the piece ends short of the left side of its neighbour, so the edge points
    // of two adjacent pieces do not coincide.
    EXPECT_LT(elbow.getEnd(Side::Top).x, next.x - grid.dragSize.x / 2); // there is a gap
}

TEST_F(PipeBoardTest, MovesAreLeftWhileAnythingCanBeMoved)
{
    set("SR - EL / | | |", 3, 2);
    PipeSolver solver;
    solver.gameGrid = grid;
    EXPECT_FALSE(solver.checkGameComplete(1));
    // Slot 0 is left out because set() has already made the start BoardStatic. After this no piece
    // is left that could be moved.
    for (int slot = 1; slot < 6; slot++) at(slot % 3, slot / 3).setState(State::BoardFilling);
    EXPECT_TRUE(solver.checkGameComplete(1));
    EXPECT_FALSE(solver.checkGameComplete(0));
}

TEST_F(PipeBoardTest, CellsFitTheirWellOnEveryBoardAndScreen)
{
    for (const engine::Vec2 screen : {engine::Vec2(1080, 1440), {1080, 1920}, {1080, 2339}}) {
        engine::Screen::fixSize(screen);
        engine::loadScene("PipeGame");
        engine::step(0);
        engine::step(0);
        // The scene has just been loaded again, so the board is looked up anew instead of using
        // the fixture's grid.
        auto& board = *engine::findComponent<PipeGameGrid>();
        for (const GridPosition size : {GridPosition{7, 7}, {9, 9}, {5, 8}, {4, 3}}) {
            board.setupGrid(size.col, size.row);
            const engine::Rect well = board.imageBG->rect().worldRect();
            const engine::Vec3 first = board.transform().toWorld(board.getLocalPos({0, 0}));
            const engine::Vec3 last = board.transform().toWorld(board.getLocalPos({size.col - 1, size.row - 1}));
            const float half = board.dragSize.x / 2;
            EXPECT_GT(first.x - half, well.x);
            EXPECT_LT(first.y + half, well.yMax());
            // Equal margins on opposite sides carry the two checks above over to the right and the
            // bottom, which are not measured against the piece's size.
            EXPECT_NEAR(first.x - well.x, well.xMax() - last.x, 0.1f);
            EXPECT_NEAR(well.yMax() - first.y, last.y - well.y, 0.1f);
        }
    }
}

TEST_F(PipeBoardTest, ABadgeStaysOnTheScreenWhereverWaterIsSpilled)
{
    // World coordinates have their origin in the middle of the screen, so its edges lie at plus
    // and minus half.
    const engine::Vec2 half = engine::Screen::size() / 2.f;
    const std::pair<GridPosition, Side> spills[] = {
        {{0, 3}, Side::Left}, {{6, 3}, Side::Right}, {{3, 0}, Side::Top}, {{3, 6}, Side::Bottom}};
    for (const auto& [cell, side] : spills) {
        const engine::Vec3 end = grid.transform().toWorld(grid.getLocalPos(cell));
        player.controller->effects->spawnSpillEffect(end, side, grid.dragSize.x, {});
        player.wait(0.9f);
        const engine::Rect badge = engine::findComponent<PipeBadge>()->rect().worldRect();
        EXPECT_GE(badge.x, -half.x - 1);
        EXPECT_LE(badge.xMax(), half.x + 1);
        EXPECT_LE(badge.yMax(), half.y + 1);
        // Must come before the next spill, or findComponent() could find the old badge.
        player.controller->effects->clearEffects();
    }
}

TEST(PipePulseTest, RisesHoldsAndFalls)
{
    using Modes = Anims::Modes;
    // 5.2 is half way up and 6.6 half way down in a pulse from 5 to 7. With even timing the rise
    // would end at 5.4 and the fall begin at 6.2, so 5.8 lies in the hold.
    EXPECT_NEAR(PipeShape::getHighlightPercent(5.2f, 5, 7), Anims::getPct(0.5f, 1, Modes::EaseOut), 1e-4f);
    EXPECT_EQ(PipeShape::getHighlightPercent(5.8f, 5, 7), 1);
    EXPECT_NEAR(PipeShape::getHighlightPercent(6.6f, 5, 7), Anims::getPct(0.5f, 1, Modes::EaseIn), 1e-4f);
    EXPECT_EQ(PipeShape::getHighlightPercent(9, 5, 7), 0);
}

} // namespace
