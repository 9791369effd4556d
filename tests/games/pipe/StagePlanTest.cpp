/*
 * Checks the random plans for START, END and the fixed pieces over many seeds. isSolvable() is an
 * independent judge: it floods the free cells from the exit of START and asks whether the exit of
 * END is reached. The tests seed the shared random generator before they call find(), so a seed in
 * a failure message gives the same plan again; where START follows from the last END, that END is
 * handed on.
 */
#include "core/chance/MatchRandom.hpp"
#include "games/pipe/round/PipeTuningModel.hpp"
#include <gtest/gtest.h>
#include <set>

using End = PipeStagePlan::End;
using Kind = PipeKind::ShapeType;

namespace {

// Whether pipes can lead from the one to the other, over cells that are free and straight on through fixed bridges.
bool isSolvable(const PipeStagePlan& plan, int cols, int rows,
                const std::vector<PipeStageRules::FixedPiece>& fixed = {})
{
    // List of results and queue in one: cells found are added at the end while the loop walks on.
    // It goes by index because push_back() may move the contents.
    std::vector<GridPosition> reached{plan.start.getExitCell()};
    const auto isFixed = [&](GridPosition cell, bool onlyBridges) {
        return std::any_of(fixed.begin(), fixed.end(), [&](const auto& piece) {
            return piece.cell == cell && (!onlyBridges || piece.type == Kind::Cross);
        });
    };
    const auto isFree = [&](GridPosition cell) {
        return cell.col >= 0 && cell.row >= 0 && cell.col < cols && cell.row < rows && cell != plan.start.cell &&
               cell != plan.end.cell && !isFixed(cell, false);
    };
    // Both exits have to be free cells, or no first or last pipe could be laid. If they are the
    // same cell, a single pipe is enough and the loop succeeds at once.
    if (!isFree(reached[0]) || !isFree(plan.end.getExitCell())) return false;
    for (std::size_t i = 0; i < reached.size(); i++) {
        if (reached[i] == plan.end.getExitCell()) return true;
        for (const auto side :
             {Anims::SlideDir::Left, Anims::SlideDir::Right, Anims::SlideDir::Top, Anims::SlideDir::Bottom}) {
            // Water can't turn on a bridge, so the search goes on in the same direction until it
            // is past it: from (1,2) to the right, over a bridge at (2,2), the next cell is (3,2).
            GridPosition next = PipeKind::neighbour(reached[i], side);
            while (isFixed(next, true)) next = PipeKind::neighbour(next, side);
            if (isFree(next) && std::find(reached.begin(), reached.end(), next) == reached.end())
                reached.push_back(next);
        }
    }
    return false;
}

TEST(PipeStagePlanTest, EveryStageCanBeSolved)
{
    const std::pair<int, int> sizes[] = {{7, 7}, {8, 8}, {9, 9}, {5, 5}, {4, 6}, {3, 3}};
    for (const auto& [cols, rows] : sizes)
        for (int seed = 1; seed <= 500; seed++) {
            SCOPED_TRACE(testing::Message() << cols << " x " << rows << ", seed " << seed);
            MultiplayerModel::Random::SetSeed(seed);
            const PipeStagePlan first = PipeStagePlan::find(cols, rows, {});
            ASSERT_TRUE(isSolvable(first, cols, rows));
            // The second plan starts from the END of the first, as the next stage of a round does.
            ASSERT_TRUE(isSolvable(PipeStagePlan::find(cols, rows, first.end), cols, rows));
        }
}

TEST(PipeStagePlanTest, BlockersAndBridgesOfThePracticeLeaveAWay)
{
    const PipeTuningModel practice = PipeTuningModel::load();
    std::set<PipeKind::ShapePowerup> met;
    for (int seed = 1; seed <= 500; seed++) {
        MultiplayerModel::Random::SetSeed(seed);
        // Empty for the first stage of each seed, then the END of the stage before, so the boards
        // are linked as in a real round.
        std::optional<End> last;
        for (int stage = 0; stage < 10; stage++) {
            SCOPED_TRACE(testing::Message() << "seed " << seed << ", stage " << stage);
            const PipeStageRules rules = practice.rulesOf(stage);
            const PipeStagePlan plan = PipeStagePlan::find(rules.cols, rules.rows, last);
            const auto fixed = rules.fixedPieces(plan);
            // The fixed pieces are chosen for this plan, so they are judged together with it.
            ASSERT_TRUE(isSolvable(plan, rules.cols, rules.rows, fixed));
            for (const auto& piece : fixed)
                if (stage < 3) met.insert(piece.powerup); // a round has no more
            last = plan.end;
        }
    }
    EXPECT_EQ(met.size(), 4u); // the blocker brings nothing
}

TEST(PipeStagePlanTest, TheFirstStartStandsInside)
{
    for (int seed = 1; seed <= 100; seed++) {
        MultiplayerModel::Random::SetSeed(seed);
        const GridPosition start = PipeStagePlan::find(7, 7, {}).start.cell;
        // On 7 x 7 cells this is the middle block of 3 x 3, which leaves at least two cells to
        // every edge.
        EXPECT_TRUE(start.col >= 2 && start.col <= 4 && start.row >= 2 && start.row <= 4) << start.ToString();
    }
}

TEST(PipeStagePlanTest, TheNextStartSendsTheWaterBackOut)
{
    const std::pair<Kind, Kind> sides[] = {
        {Kind::EndT, Kind::StartT}, {Kind::EndR, Kind::StartR}, {Kind::EndB, Kind::StartB}, {Kind::EndL, Kind::StartL}};
    for (const auto& [end, start] : sides) {
        // The middle cell has room on all four sides, so START can stay where END was and open to
        // the same side.
        const PipeStagePlan plan = PipeStagePlan::find(7, 7, End{{3, 3}, end});
        EXPECT_EQ(plan.start.cell, (GridPosition{3, 3}));
        EXPECT_EQ(plan.start.type, start);
    }
}

// The practice table begins anew with its smallest board.
TEST(PipeStagePlanTest, AStartThatASmallerBoardHasNoRoomForMovesInside)
{
    // The first END lies outside a 7 x 7 board, whose last index is 6. The other two lie on it but
    // open over its edge, to (7,3) and (2,7), so START can't take over their cell.
    for (const End& last : {End{{8, 8}, Kind::EndL}, End{{6, 3}, Kind::EndR}, End{{2, 6}, Kind::EndB}}) {
        const PipeStagePlan plan = PipeStagePlan::find(7, 7, last);
        EXPECT_TRUE(isSolvable(plan, 7, 7));
        EXPECT_NE(plan.start.cell, last.cell);
    }
}

} // namespace
