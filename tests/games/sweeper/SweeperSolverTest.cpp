/*
 * Checks the solvers, from single deductions up to the ranking of whole boards. Boards are written
 * as text and handed to a solver, which may use only what is open on them; the expected results
 * say what can be known, opened or solved from there. The first tests take the parts one by one:
 * deductions, neighbours, floods and cell states. The later ones run SweeperSolverFast on full
 * boards, where GetFirstTile is called before SolveBoard.
 */
#include "games/sweeper/board/SweeperSolver.hpp"
#include "games/sweeper/board/SweeperSolverFast.hpp"
#include "tests/games/sweeper/BoardText.hpp"
#include <gtest/gtest.h>
#include <map>

namespace {

// Each step allows more: one number by itself, then two numbers compared, then trying out both
// places where a number has just two hidden neighbours left.
enum Means { Single, Pairs, Everything };

// What is known of the lowest rows: "*" a mine, "s" safe, "?" neither, "." open.
std::string deduce(const std::string& text, Means means)
{
    const SweeperBoard board = boardOf(text);
    NativeGridState state;
    state.Initialize(board);
    NativeGridSolver solver(state);
    if (means == Single)
        solver.IdentifySolutionCells();
    else
        solver.IdentifySolutionCellsRank2();
    // Comes on top of the comparison of pairs, so it starts from what that has already found.
    if (means == Everything) solver.GuessAllCellsWithTwoUnknowns(solver.GetRevealedCellsWithTwoUnknownNeighbors());
    const CellSolutions& known = solver.Solution();
    std::string all;
    // The text has one row more than it has spaces. Rows are read from the top down, so the result
    // lines up with the input.
    for (int row = int(std::count(text.begin(), text.end(), ' ')) + 1; row-- > 0;) {
        for (int col = 0; col < CellSet::cols; col++) {
            const int cell = CellSet::cellAt({col, row});
            // Mines are asked for first, because a hit mine is open and known at once and should
            // read as "*".
            all += known.KnownBomb.has(cell)    ? '*'
                   : known.KnownEmpty.has(cell) ? 's'
                   : known.Revealed.has(cell)   ? '.'
                                                : '?';
        }
        if (row) all += ' ';
    }
    return all;
}

// In the pairs case, the 1 at (0, 0) has its mine in (0, 1) or (1, 1). The 1 at (1, 0) sees both
// and (2, 1) as well, so (2, 1) is safe. In the last case, a safe (1, 0) would make (2, 1) and (3,
// 1) both mines for the 2 at (2, 0), but the 1 at (3, 0) touches both. So (1, 0) is the mine and
// (0, 1) is safe.
TEST(NativeGridSolverTest, DeducesFromWhatIsOpen)
{
    const struct {
        const char *what, *board;
        Means means;
        const char* known;
    } cases[] = {
        {"all that is hidden is a mine", "**...... o*......", Single, "**?????? .*??????"},
        {"a hit mine is the only one", "x....... o.......", Single, "*s?????? .s??????"},
        {"more may be hidden than there are mines", "*....... o.......", Single, "???????? .???????"},
        {"numbers alone tell nothing here", "*..*.... oooo....", Single, "???????? ....????"},
        {"two numbers share the last mine", "*..*.... oooo....", Pairs, "??s????? ....????"},
        {"a number with one open neighbour isn't compared", "*....... oo......", Pairs, "???????? ..??????"},
        {"the rules are stuck", "...*.... .o*..... o*oo....", Pairs, "???????? ?.?????? .?..????"},
        {"only one of two places can be", "...*.... .o*..... o*oo....", Everything, "???????? s.?????? .*..????"},
    };
    for (const auto& each : cases) EXPECT_EQ(deduce(each.board, each.means), each.known) << each.what;
}

TEST(NativeGridSolverTest, NeighborsEndAtTheEdge)
{
    // A corner has 3 neighbours and a cell on the side 5.
    EXPECT_EQ(CellSet::around(0).count(), 3);
    EXPECT_EQ(CellSet::around(CellSet::cellAt({7, 5})).count(), 5);
    EXPECT_FALSE(CellSet::around(7).has(8)); // the right end of a row and the left end of the next
    // These neighbours lie on either side of index 64, where a 64-bit word ends.
    EXPECT_TRUE(CellSet::around(63).has(71) && CellSet::around(64).has(56));
}

TEST(CellSolutionContextTest, KnowsItsNeighborsByTheirPlace)
{
    CellSolutionContext cell;
    cell.PopulateIndexes(9, CellSolutionContext::cols);
    int local;
    // Cell 9 is (1, 1) on a board of 8 columns. Its neighbours are numbered 0 to 7 in the order of
    // their indexes, leaving out the cell itself. For anything else the call returns false and
    // sets the place to -1.
    for (const auto& [neighbor, place] : {std::pair{0, 0},
                                          {1, 1},
                                          {2, 2},
                                          {8, 3},
                                          {10, 4},
                                          {16, 5},
                                          {17, 6},
                                          {18, 7},
                                          {9, -1},
                                          {19, -1},
                                          {-1, -1},
                                          {96, -1}}) {
        EXPECT_EQ(cell.TryGetLocalNeighborIndex(neighbor, local), place >= 0) << neighbor;
        EXPECT_EQ(local, place) << neighbor;
    }
    std::vector<int> possibleBombs(std::size_t(CellSet::cells * CellSolutionContext::neighbors));
    // Each cell has 8 slots, one for each neighbour. Slot 4 of cell 9 stands for cell 10, the one
    // to its right.
    possibleBombs[9 * 8 + 4] = 1;
    EXPECT_TRUE(cell.IsPossibleBomb(10, possibleBombs));
    EXPECT_FALSE(cell.IsPossibleBomb(8, possibleBombs));
    EXPECT_FALSE(cell.IsPossibleBomb(11, possibleBombs));
}

TEST(SweeperSolverTest, AnEmptyCellOpensItsAreaAndTheNumbersAroundIt)
{
    SweeperBoard board;
    board.cols = 5, board.rows = 3;
    // The mines fill the middle column. On each side lie three empty cells and three numbers, so a
    // flood from an empty cell opens 6, and from a number just itself.
    write("..*.. ..*.. ..*..", board); // two areas
    SweeperSolver solver;
    solver.Initialize(board);
    const std::pair<GridPosition, std::size_t> cases[] = {{{0, 2}, 6}, {{1, 1}, 1}, {{4, 0}, 6}};
    for (const auto& [cell, count] : cases) {
        std::vector<GridPosition> opened;
        solver.FloodFillFrom(cell, opened);
        EXPECT_EQ(opened.front(), cell);
        EXPECT_EQ(opened.size(), count);
        // The list still holds the first flood, so its cells must not be added a second time.
        solver.FloodFillFrom(cell, opened);
        EXPECT_EQ(opened.size(), count) << "each of them once";
    }
}

TEST(SweeperSolverTest, TellsWhatTheBoardShowsOfEachCell)
{
    using enum SweeperSolutionState::CellSolutionState;
    SweeperBoard board;
    board.cols = 4, board.rows = 1;
    SweeperSolutionState state;
    EXPECT_FALSE(state.IsSolved()) << "of no board at all";
    write("xo*.", board);
    state.Initialize(board);
    EXPECT_EQ(state.bombCount, 2);
    // A hidden mine and a hidden safe cell both read as Unknown, although the mine is in
    // bombCount.
    const auto expected = {KnownBomb, KnownRevealed, Unknown, Unknown};
    for (int col = 0; col < board.cols; col++)
        EXPECT_EQ(state.GetSolutionCellState({col, 0}), expected.begin()[col]) << col;
    EXPECT_FALSE(state.IsSolved());
    // Both mines are open here, and no cell is left unknown.
    write("xoox", board);
    state.Initialize(board);
    EXPECT_TRUE(state.IsSolved());
}

// What a hidden cell holds goes with it; nobody may read it from the flags.
TEST(CellSolutionContextTest, TellsWhatIsKnownOfEachCell)
{
    using Cell = CellSolutionContext;
    SweeperSolverFast solver;
    solver.Initialize(boardOf("x....... o......*"));
    solver.PopulateManagedSolutionCellList();
    const auto flagsAt = [&](int col, int row) {
        // The list is indexed by cell number, which the check of the position confirms.
        const Cell& cell = solver.ManagedSolutionCellList.at(std::size_t(CellSet::cellAt({col, row})));
        EXPECT_EQ(CellExtentions::ToGridPosition(cell), (GridPosition{col, row}));
        return cell.SolutionFlags;
    };
    EXPECT_EQ(flagsAt(0, 1), Cell::Revealed | Cell::KnownBomb);
    EXPECT_EQ(flagsAt(0, 0), Cell::Revealed);
    // The only open number is a 1 and the hit mine accounts for it, so its other neighbours are
    // known to be empty.
    EXPECT_EQ(flagsAt(1, 1), Cell::KnownEmpty);
    // This one is a mine, but no open number touches it, so the flags must not tell.
    EXPECT_EQ(flagsAt(7, 0), Cell::Unknown);
}

TEST(SweeperSolverFastTest, RanksBoards)
{
    constexpr int unsolvable = -1;
    // How many openings a board takes and whether it can be solved are separate matters: the last
    // one needs a single opening, yet its corner mine has only mines around it and stays unknown.
    const struct {
        const char* board;
        int rank, threeBeeVee;
        GridPosition first;
    } cases[] = {
        {"...*.... ........ ........ ....*... .....*.. ........ ........ *...*... "
         "........ ........ ........ ........",
         2,
         1,
         {3, 6}}, // a single opening
        {"......*. ..*..... .......* ...*.... ........ .*...... ........ ........ "
         "........ ........ ........ ........",
         0,
         6,
         {4, 6}},
        {"........ .*...... ..*..... ........ ........ ........ ......*. ........ "
         "........ ........ ........ *..*....",
         1,
         7,
         {4, 6}},
        {"....*... ........ ........ ........ ........ ........ .....*.. ......*. "
         "........ ........ ..*...*. ........",
         3,
         10,
         {3, 6}},
        {"........ ........ ........ ......*. ........ ........ ........ ........ "
         ".*...... ...*..*. ..*..... ........",
         5,
         10,
         {4, 6}},
        {"........ .......* ..*...** ........ .*...... ........ ........ ........ "
         "........ ........ ........ ........",
         unsolvable,
         3,
         {4, 6}},
        {"........ ........ ........ ........ ........ ........ ........ ........ "
         "........ ........ **...... **......",
         unsolvable,
         1,
         {4, 6}}, // nothing open touches the mine in the corner
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.board);
        SweeperSolverFast solver;
        solver.Initialize(boardOf(each.board));
        EXPECT_EQ(solver.GetFirstTile(), each.first);
        // The rank means something only if the board was solved, so it is read only then.
        EXPECT_EQ(solver.SolveBoard() ? solver.Rank : unsolvable, each.rank);
        EXPECT_EQ(solver.ThreeBeeVeeCount, each.threeBeeVee);
    }
}

TEST(SweeperSolverFastTest, NeverOpensAMineFirst)
{
    std::string dense;
    for (int row = 0; row < CellSet::rows; row++) dense += "**.**.** ";
    SweeperSolverFast solver;
    solver.Initialize(boardOf(dense));
    // No cell is empty, so the lowest safe one is taken.
    EXPECT_EQ(solver.GetFirstTile(), (GridPosition{2, 0}));
    // Each safe cell touches a mine and has to be opened by itself: 2 in each of 12 rows.
    EXPECT_EQ(solver.ThreeBeeVeeCount, 24);
}

TEST(SweeperSolverFastTest, TellsHowFarOneHasToLookFromANumber)
{
    SweeperSolverFast solver;
    solver.Initialize(boardOf("...*.... .o*..... o*oo...."));
    // The 1 at (0, 0) has two hidden neighbours, and comparing numbers doesn't settle them, but
    // trying both places does.
    EXPECT_EQ(solver.TryFindLowestRankSolution({0, 0}), 1);
    EXPECT_EQ(solver.TryFindLowestRankSolution({1, 1}), std::nullopt); // more than two hidden neighbours
}

// How hard random boards are hardly changes; a solver that misses a rule, or sees too much, stands out.
TEST(SweeperSolverFastTest, FindsTheUsualShareOfEachRank)
{
    // The seeds are fixed, so each run gives the same shares. One board is a thirtieth of a
    // percent, and the tolerance of 4 allows 120 boards more or less.
    constexpr int count = 3000;
    const struct {
        int mines;
        // In percent of all boards. More mines make far more boards unsolvable: 84 with 20 mines
        // against 50 with 16.
        double unsolvable, rank0, rank2;
    } usual[] = {{16, 50, 20, 10}, {20, 84, 3, 6}};
    for (const auto& each : usual) {
        std::map<int, double> shares;
        for (int seed = 1; seed <= count; seed++) {
            SweeperBoard board;
            board.rows = CellSet::rows;
            board.SetupBoardStateWithSeed(seed, each.mines);
            SweeperSolverFast solver;
            solver.Initialize(board);
            // Boards that can't be solved are collected under -1, so they don't mix with rank 0.
            shares[solver.SolveBoard() ? solver.Rank : -1] += 100. / count;
        }
        EXPECT_NEAR(shares[-1], each.unsolvable, 4);
        EXPECT_NEAR(shares[0], each.rank0, 2.5);
        EXPECT_NEAR(shares[2], each.rank2, 2.5);
    }
}

} // namespace
