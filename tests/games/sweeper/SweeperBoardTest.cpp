#include "engine/base/Random.hpp"
#include "engine/scene/World.hpp"
#include "games/sweeper/SweeperBoardSearch.hpp"
#include "tests/games/sweeper/BoardText.hpp"
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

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
    EXPECT_TRUE(boardOf("**ooo*oo" + rest).IsBoardSolved());
    EXPECT_FALSE(boardOf("xxooo.oo" + rest).IsBoardSolved());
}

TEST(SweeperBoardTest, ASeedGivesTheSameBoardWhateverWasBuiltBetween)
{
    SweeperBoard board;
    board.SetupBoardStateWithSeed(5, 20);
    const std::string first = numbers(board);
    EXPECT_EQ(board.BombsPlaced(), 20);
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
    for (const auto& [loadingTime, boards] : {std::pair{3.f, 342}, std::pair{0.5f, 57}}) {
        engine::Random::match().setSeed(1);
        SweeperBoard board;
        board.rows = CellSet::rows;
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
    EXPECT_EQ(seed, board.Seed);
    const std::string found = numbers(board);
    board.SetupBoardStateWithSeed(seed, 16);
    EXPECT_EQ(numbers(board), found);
    engine::resetWorld();
}

TEST(SweeperBoardSearchTest, TakesTheNearestRankInstead)
{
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
        EXPECT_EQ(result.boardSeed, each.taken + 10);
    }
    EXPECT_EQ(SweeperBoardSearch::nearest({}, 2).foundRank, -1);
}

// Both players of a match must get the same boards and the same first tile, whatever their program was built with:
// these numbers never change.
TEST(SweeperBoardSearchTest, SeedsKeepTheirBoards)
{
    constexpr int count = 200;
    std::uint32_t hash = 2166136261;
    const auto add = [&](std::uint32_t value) { hash = (hash ^ value) * 16777619; };
    std::vector<std::uint32_t> found;
    for (int seed = 1; seed <= count; seed++) {
        SweeperBoard board;
        board.rows = CellSet::rows;
        board.SetupBoardStateWithSeed(seed, seed % 2 ? 16 : 20);
        SweeperSolverFast solver;
        solver.Initialize(board);
        const GridPosition first = solver.GetFirstTile();
        const bool isSolved = solver.SolveBoard();
        hash = 2166136261;
        for (const char number : numbers(board)) add(std::uint32_t(number));
        for (const int value : {first.col, first.row, isSolved ? solver.Rank : -1}) add(std::uint32_t(value));
        found.push_back(hash);
    }
    // clang-format off
    const std::vector<std::uint32_t> boards = {
        0xa87bcc2c, 0x53974f47, 0x1cc257f7, 0x5828669d, 0xeec421a4, 0xa7931906, 0x75431bca, 0x479abd38, 0x85caaf79, 0x92578a44,
        0xffbb87ab, 0x876bfb59, 0x49c9edfb, 0x292a4bd6, 0xe7f1eb97, 0xe905bb29, 0x54b9a1d7, 0x938053ff, 0x4dc3c81c, 0x1655ae41,
        0x7a64c1af, 0xf65d0fc4, 0x3b2c92bd, 0xfa7118f2, 0x141daf33, 0xf753ef69, 0x0ac6de7b, 0x44f1daed, 0xc4255147, 0x2f7f0c12,
        0xe0a6e132, 0x5f19ee2d, 0x99411c29, 0xb25fa563, 0x0a94b88d, 0xe05efbee, 0x74e75f1a, 0x6dd62af6, 0x69bd3f55, 0x18d5ee72,
        0x68c26f70, 0xeeb529c7, 0x1ffca3a4, 0x2000ba55, 0xabd8e1be, 0x4c4b204b, 0xbccb5594, 0xf0d00dc4, 0x7273184c, 0x93e595bb,
        0x3dca3710, 0x19a1ce83, 0x997cbbec, 0x10c0d499, 0xd1bad84b, 0xafabf353, 0xfe167f35, 0x196dd1b1, 0x51e7fabd, 0x5abba5db,
        0xd905a0e3, 0xba5cc119, 0x65a7cbde, 0x98884827, 0x9f8c3b5e, 0xb2037f16, 0xbd3a5e6b, 0x0e72feb7, 0x344cbab4, 0x366db94e,
        0x6cd94686, 0xfa085f99, 0xf2389947, 0x0a953aea, 0x1e19d8a0, 0xb8ff0741, 0x1b5539f6, 0x7a3258b2, 0x04c2486f, 0xb4ef1e7f,
        0xd3d23343, 0x5ee6868d, 0x274e4113, 0x6d8db23b, 0xf05cfa94, 0x1ca22c2e, 0x2dcc8dee, 0x5ee5bac1, 0x9164d1d9, 0x29159071,
        0xff42b01a, 0xa07f633e, 0xdce074d1, 0x75aaf562, 0xf82e40f0, 0x9ea1514d, 0x2e31c18c, 0xd7d4f125, 0x2b8da533, 0x845f31f8,
        0x188947f0, 0xcc626ed3, 0xbd9adf67, 0xbfe009be, 0xe450a23a, 0xaa32281b, 0xd921d916, 0x3d7308c3, 0x469f34ab, 0xd3acc324,
        0xeb9dd225, 0x76d0b212, 0x813674bb, 0xfd8a024f, 0x475114fa, 0x318cd0a8, 0x48c1447d, 0x9c0f60d0, 0x0fc8dc4f, 0xd48ac859,
        0x0758172a, 0x91a4cf82, 0x310a82e0, 0x7906715f, 0xc4fc582a, 0x0ac4eaa9, 0x6115afcb, 0x106130c5, 0x46f9f442, 0xb1ca9a11,
        0xfa15eba4, 0x07c8f46c, 0xd0345daa, 0x1403d5f1, 0x4dfec10d, 0xb162a11a, 0x668df558, 0xfbc66cf9, 0x9424488c, 0xe79ed860,
        0xbf000137, 0xd41e2da9, 0xa8fb8744, 0x5a2ac93e, 0xfc4d0f9c, 0x6f9d9641, 0x0fc8552c, 0xedbdfdd9, 0xd48c669b, 0x91289679,
        0x3c71b465, 0x34d19abf, 0x53f991d5, 0xdd47afa5, 0xa55f31d7, 0xe325554f, 0x98f09a7a, 0xe73356f9, 0x11168a82, 0xa6122bad,
        0x61b38af1, 0xfd3e3bd0, 0x6d07fd7a, 0x27f61287, 0xa2ed7fdd, 0xf47c6eef, 0x6802bdc8, 0x921c158e, 0xdd931736, 0x59ab7aaa,
        0x1d7c9e6f, 0x1e8b6d6e, 0x8a347a86, 0x9e16bcda, 0x589b82a8, 0x3b5a4fad, 0xa52b69af, 0x4d4b9c2b, 0x340f0234, 0x5910233c,
        0x287194a5, 0xe1a11d2c, 0x3bc4f46c, 0x0ce72b91, 0x771b747e, 0x31837db4, 0x6f336a11, 0x0c786b29, 0x1711eb54, 0x8a643951,
        0x18640e7d, 0xfa20921e, 0x108f75e9, 0x5db05210, 0x0d845f45, 0xd03c27f3, 0x81903994, 0x4fe93aed, 0xb65113d9, 0xd5f32ce8,
    };
    // clang-format on
    if (found == boards) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
    ADD_FAILURE() << "the boards are now:" << list;
}

} // namespace
