/*
 * Checks the board itself and the search that picks one for a round. Small boards are written as
 * text, with the top row first, and read back as digits. The search tests feed or seed the shared
 * match random generator, then look at the goal drawn, the number of boards tried and the seed it
 * settles on. As that generator is shared, they reset the world when done. The last test holds a
 * range of seeds to their known boards.
 */
#include "engine/base/Random.hpp"
#include "engine/scene/World.hpp"
#include "games/sweeper/board/SweeperBoardSearch.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/sweeper/BoardText.hpp"
#include <gtest/gtest.h>

namespace {

// One digit per cell, from the top row down as in the board texts; a mine is 9.
std::string numbers(const SweeperBoard& board)
{
    std::string all;
    for (int row = board.rows; row-- > 0;)
        for (int col = 0; col < board.cols; col++) all += char('0' + board.boardState(col, row));
    return all;
}

TEST(SweeperBoardTest, CountsTheMinesAroundEachCell)
{
    SweeperBoard board;
    board.cols = 4, board.rows = 3;
    write("*..* .*.. ....", board);
    // The second cell of the top row is 2 for the mine to its left and the one below it.
    EXPECT_EQ(numbers(board), "9229"
                              "2921"
                              "1110");
    EXPECT_EQ(board.BombsPlaced(), 3);
}

TEST(SweeperBoardTest, IsSolvedWhenOnlyMinesAreHidden)
{
    EXPECT_FALSE(boardOf("oooooooo").IsBoardSolved());
    std::string rest;
    for (int row = 1; row < CellSet::rows; row++) rest += " oooooooo";
    // Hidden mines don't keep a board from being solved. In the next line both mines are open, but
    // one safe cell is still hidden.
    EXPECT_TRUE(boardOf("**ooo*oo" + rest).IsBoardSolved());
    EXPECT_FALSE(boardOf("xxooo.oo" + rest).IsBoardSolved());
}

TEST(SweeperBoardTest, ASeedGivesTheSameBoardWhateverWasBuiltBetween)
{
    SweeperBoard board;
    board.SetupBoardStateWithSeed(5, 20);
    const std::string first = numbers(board);
    EXPECT_EQ(board.BombsPlaced(), 20);
    // Another board in between overwrites the first, so the third build can only match if nothing
    // is carried over from the second.
    board.SetupBoardStateWithSeed(6, 20);
    EXPECT_NE(numbers(board), first);
    board.SetupBoardStateWithSeed(5, 20);
    EXPECT_EQ(numbers(board), first);
}

// ---- the search

// Both players draw the same, in the same order.
TEST(SweeperBoardSearchTest, EachDifficultyDrawsItsGoal)
{
    using enum SweeperBoardDifficulty;
    // Where two draws are scripted for Intermediate and Hard, the first one leads to 20 mines and
    // the second picks the rank. All ends like Hard for {0.99, 0.5} and like Easy for {0, 0}, so
    // its first draw picks the difficulty.
    const struct {
        SweeperBoardDifficulty difficulty;
        std::vector<float> draws; // and not one more
        int mines, rank;
    } cases[] = {{Easy, {0.5f}, 16, 1},         {Easy, {0.4f}, 16, 2},
                 {Intermediate, {0.5f}, 16, 3}, {Intermediate, {0, 0.5f}, 20, 0},
                 {Intermediate, {0, 0}, 20, 1}, {Hard, {0.5f}, 16, 5},
                 {Hard, {0, 0.5f}, 20, 2},      {Hard, {0, 0}, 20, 3},
                 {Expert, {}, 20, 4},           {Master, {}, 16, 1},
                 {All, {0.99f, 0.5f}, 16, 5},   {All, {0, 0}, 16, 2}};
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << nameOf(each.difficulty) << " " << each.draws.size());
        // Stands behind the scripted draws. If the goal took one draw too many or too few, the
        // value read at the end wouldn't be this one.
        constexpr float next = 0.125f;
        std::vector<float> draws = each.draws;
        draws.push_back(next);
        engine::Random::match().script(draws, false);
        SweeperBoardDifficulty difficulty = each.difficulty;
        const SweeperBoardGoal goal = SweeperBoardGoal::draw(difficulty);
        EXPECT_EQ(goal.targetBombCount, each.mines);
        EXPECT_EQ(goal.boardRank, each.rank);
        EXPECT_EQ(engine::Random::match().value(), next);
    }
    engine::resetWorld();
}

TEST(SweeperBoardSearchTest, TriesAsManyBoardsAsTheLoadingTimeAllows)
{
    // Both come to 114 boards for each second of loading time: 3 * 114 = 342 and 0.5 * 114 = 57.
    for (const auto& [loadingTime, boards] : {std::pair{3.f, 342}, std::pair{0.5f, 57}}) {
        engine::Random::match().setSeed(1);
        SweeperBoard board;
        board.rows = CellSet::rows;
        // No board reaches this rank, so the search can't end early and uses up its whole count.
        // It still has to offer a board that can be solved.
        constexpr int impossible = 1000;
        SweeperBoardSearch search({20, impossible}, loadingTime);
        int tried = 0;
        for (; !search.isDone(); tried++) search.tryNext(board);
        EXPECT_EQ(tried, boards);
        EXPECT_GE(search.result().foundRank, 0);
    }
    engine::resetWorld();
}

TEST(SweeperBoardSearchTest, EndsWithTheFirstBoardOfTheRankAndCanBuildItAgain)
{
    engine::Random::match().setSeed(3);
    SweeperBoard board;
    board.rows = CellSet::rows;
    SweeperBoardSearch search({16, 3}, 3);
    while (!search.isDone()) search.tryNext(board);
    const auto [seed, rank] = search.result();
    EXPECT_EQ(rank, 3);
    // The search stops at once, so the board passed in is still the one found and needs no second
    // build.
    EXPECT_EQ(seed, board.Seed);
    const std::string found = numbers(board);
    board.SetupBoardStateWithSeed(seed, 16);
    EXPECT_EQ(numbers(board), found);
    engine::resetWorld();
}

TEST(SweeperBoardSearchTest, TakesTheNearestRankInstead)
{
    // The next higher rank wins even if a lower one is closer: 4 rather than 1 for a wanted 2.
    // With none above, the highest below is taken. Ranks from 20 on come last: 1 is preferred to
    // 20, and 21 is taken only where there is nothing lower.
    const struct {
        std::map<int, int> seeds; // by rank
        int wanted, taken;
    } cases[] = {{{{1, 11}, {4, 14}}, 2, 4},
                 {{{0, 10}, {1, 11}}, 3, 1},
                 {{{0, 10}, {2, 12}, {6, 16}}, 3, 6},
                 {{{1, 11}, {20, 30}}, 2, 1},
                 {{{21, 31}, {25, 35}}, 2, 21}};
    for (const auto& each : cases) {
        const auto result = SweeperBoardSearch::nearest(each.seeds, each.wanted);
        EXPECT_EQ(result.foundRank, each.taken);
        // Each seed in the table is its rank plus 10, so seed and rank must come from the same
        // entry.
        EXPECT_EQ(result.boardSeed, each.taken + 10);
    }
    EXPECT_EQ(SweeperBoardSearch::nearest({}, 2).foundRank, -1);
}

// The mines, the first tile and how hard the board is.
std::uint32_t fingerprint(std::uint32_t seed)
{
    SweeperBoard board;
    board.rows = CellSet::rows;
    // Odd seeds get 16 mines and even ones 20, so both sizes in use are covered.
    board.SetupBoardStateWithSeed(int(seed), seed % 2 ? 16 : 20);
    SweeperSolverFast solver;
    solver.Initialize(board);
    const GridPosition first = solver.GetFirstTile();
    const bool isSolved = solver.SolveBoard();
    std::uint32_t hash = fingerprintOf(numbers(board));
    // A board that can't be solved goes in as -1, apart from all real ranks.
    for (const int value : {first.col, first.row, isSolved ? solver.Rank : -1}) addTo(hash, std::uint32_t(value));
    return hash;
}

TEST(SweeperBoardSearchTest, SeedsKeepTheirBoards)
{
    // Any change to how a seed places its mines, to the choice of the first tile or to the ranking
    // shows here.
    expectBoards(fingerprint,
                 "QDLVNKJATOOIFPHWEOBVQKDIIVPWHJBNTNRAVXGRPTXVBNLXICSFLBLXADIUAYMRFYPLADDOSJWWNCYPORPOOUPYUDUGLESAHRPGQ"
                 "CPLSPWJCNIMKYTOPPHQUCBUSSBNFGIPOPIGQQSDVNQRMBUHYRNFWQKPXMAWFOPMXBVNWNDCBNECXIXQWGDRAWTODDHJNHDXHHEA");
}

} // namespace
