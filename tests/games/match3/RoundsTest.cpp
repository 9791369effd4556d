/*
 * Plays seeded rounds of the match game through its real scene and checks that each board at rest
 * is whole, that rounds end and that a seed decides the board. One test makes random moves on each
 * layout and inspects the board before every move and the score at the end. The others make moves
 * that follow from the board and the move number alone, turn the result into text and compare it
 * across frame rates, pauses and screen heights, or with a stored list of hashes.
 */
#include "tests/games/match3/MatchPlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// What must hold whenever the player may move.
void checkBoard(MatchPlayer& player)
{
    MatchGameGrid& grid = *player.grid;
    // Throws instead of recording a failure, so the round stops at the first broken cell and the
    // message still shows the board as it was.
    const auto fail = [&](const std::string& what, MatchCell cell) {
        throw std::runtime_error(what + " at " + std::to_string(cell.x) + "," + std::to_string(cell.y) + " of " +
                                 player.name() + ": " + player.board());
    };
    for (int col = 0; col < grid.cols; col++) {
        bool isCovered = false; // nothing refills below what never moves
        // Goes from the top row down, so that a tile which blocks the refill is known before the
        // cells below it are judged.
        for (int row = grid.rows - 1; row >= 0; row--) {
            const MatchCell cell(col, row);
            const MatchTile* tile = grid.getTile(cell);
            const auto state = grid.getState(cell);
            if (state == MatchGameGrid::GridState::OpenCanFill && !isCovered) fail("a cell is empty", cell);
            if (!tile) continue;
            if (!tile->object().isActiveInScene()) fail("a tile has left", cell);
            // A tile that shakes to refuse a move isn't ready, yet the player may already move
            // again, so it counts as being at rest.
            const bool isRefusing = tile->getState() == MatchTile::State::Shaking;
            if (!tile->isReady() && !isRefusing) fail("a tile is busy", cell);
            if (!tile->model->canMove || tile->model->isBig) isCovered = true;
            // A big tile fills several cells and is met once for each. Its place follows from its
            // own grid position and size, not from the cell being looked at.
            const auto place = tile->model->isBig ? grid.localPositionBig(tile->gridPos, tile->model->bigSize)
                                                  : grid.localPosition(cell);
            if (engine::length(tile->boardPosition() - place) > 0.5f) fail("a tile isn't in its place", cell);
        }
    }
}

void checkScore(const MatchGameSession& game)
{
    // Every point must belong to exactly one of these six sources; one booked twice or in none of
    // them breaks the sum.
    const float parts = game.scoreFromClear + game.scoreFromPups + game.scoreFromComboPups + game.scoreFromGoal +
                        game.scoreFromBonusMove + game.scoreFromBonusBoost;
    EXPECT_EQ(parts, game.score);
}

// Half of the moves are good ones.
void playRound(MatchPlayer& player, bool isTapStyle)
{
    for (int moves = 0;; moves++) {
        player.awaitTurn();
        if (player.isShowingSummary()) break;
        // Each pass counts, even one whose move does nothing. The assertion only leaves this
        // function, so the caller has to ask for fatal failures itself.
        ASSERT_LT(moves, 3000) << "the round doesn't end";
        checkBoard(player);
        MatchGameGrid& grid = *player.grid;
        MatchCell from(0), to(0);
        from.x = player.dice.range(0, grid.cols);
        from.y = player.dice.range(0, grid.rows);
        to = from;
        // In about three of ten turns a special tile is set off; if the board has none, the turn
        // falls through to an ordinary move.
        if (const MatchTile* special = player.dice.value() < 0.3f ? grid.findPowerupTile(true) : nullptr) {
            player.doubleTap(special->gridPos);
        } else if (isTapStyle) {
            player.slide(from, from);
        } else {
            if (player.dice.value() < 0.5f) {
                MatchGameRunSolver solver;
                solver.setupGrid(nullptr, grid);
                solver.getHintCells(from, to);
            } else {
                const int way = player.dice.value() < 0.5f ? 1 : -1;
                // Index 0 is x and 1 is y, so the target is one of the four neighbours. It may lie
                // off the board, as x = -1 does from column 0; the check below then drops the
                // move.
                to[player.dice.range(0, 2)] += way;
            }
            if (grid.indexInRange(from) && grid.indexInRange(to)) player.slide(from, to);
        }
    }
    checkScore(*GameSession::ActiveGame<MatchGameSession>());
}

// VARNEL_ROUNDS=5000 plays more of them.
TEST(MatchRoundsTest, EveryLayoutCanBePlayedToItsEnd)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 32;
    for (int round = 0; round < count; round++) {
        const bool isTapStyle = round % 2;
        // Rounds 0 and 1 share layout 0, one for each style, rounds 2 and 3 layout 1, so the
        // default 32 rounds cover 16 layouts both ways.
        MatchPlayer player(std::uint32_t(round + 1), isTapStyle, round / 2 % 16);
        playRound(player, isTapStyle);
        if (HasFatalFailure()) return;
    }
}

// A move that hangs on nothing but the board: specials are joined or set off, else the next hint is taken.
void playOn(MatchPlayer& player, std::uint32_t move)
{
    MatchGameGrid& grid = *player.grid;
    player.awaitTurn();
    // How often this generator was drawn from may depend on the frames that have passed. Starting
    // it afresh from the move's number gives every run the same draws from here on.
    engine::Random::cosmetic().setSeed(move);
    const MatchTile* special = grid.findPowerupTile(true);
    // Even moves take the hint even if there is a special, so both kinds of move occur in a run.
    if (!special || move % 2 == 0) return player.playHint();
    const MatchCell cell = special->gridPos;
    // Looks only to the right and above; a special with no other special there is set off on its
    // own.
    for (const MatchCell step : {MatchCell(1, 0), MatchCell(0, 1)})
        if (const MatchTile* next = grid.getTile(cell + step); next && next->model->isPowerup())
            return player.slide(cell, cell + step);
    player.doubleTap(cell);
}

// `thinking`: frames before each move.
std::string boardAfter(std::uint32_t seed, std::uint32_t moves, int framesPerSecond, int thinking = 0, int layout = -1,
                       float screenHeight = 667)
{
    MatchPlayer player(seed, false, layout, screenHeight);
    player.frameTime = 1 / float(framesPerSecond);
    for (std::uint32_t move = 1; move <= moves && !player.isShowingSummary(); move++) {
        player.awaitTurn();
        // The wait differs from move to move: with 77 it is 77, 154 and 0 frames, then again from
        // the start.
        player.step(thinking * int(move % 3));
        playOn(player, move);
    }
    // The last move must have come to rest, or the text would show a board in motion that depends
    // on the frame rate.
    player.awaitTurn();
    return player.name() + " " + player.board() + " " + std::to_string(player.game().roundedScore());
}

TEST(MatchRoundsTest, NeitherFrameRateNorPatienceChangeTheBoard)
{
    for (std::uint32_t seed = 1; seed <= 8; seed++) {
        // The run at 60 frames without waiting is the measure for the other rates and for the slow
        // player.
        const std::string board = boardAfter(seed, 20, 60);
        for (const int rate : {30, 144}) EXPECT_EQ(boardAfter(seed, 20, rate), board) << seed << " at " << rate;
        EXPECT_EQ(boardAfter(seed, 20, 60, 77), board) << seed;
    }
}

// Short screens have smaller cells. These two rounds went another way there when only the cells were smaller.
TEST(MatchRoundsTest, TheHeightOfTheScreenDoesNotChangeTheBoard)
{
    constexpr int singers = 5;
    for (const std::uint32_t seed : {36, 67}) {
        // Played at the default height of 667, which the shorter and taller screens must match.
        const std::string board = boardAfter(seed, 40, 60, 0, singers);
        for (const float height : {500.f, 560.f, 812.f})
            EXPECT_EQ(boardAfter(seed, 40, 60, 0, singers, height), board) << seed << " at " << height;
    }
}

// Both players of a match must get the same boards, whatever their program was built with: these numbers never change.
TEST(MatchRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    // clang-format off
    const std::vector<std::uint32_t> boards{
        0xcb811db7, 0xcaaed389, 0xb79aad86, 0xe9d1a1f3, 0x2fc00d45, 0x24434eab, 0x24d0b8c8, 0x8e119877, 0xbfe3103d, 0xc283f943,
        0x4bff5aa5, 0x31c0a7c7, 0x61de564e, 0x71c4eed6, 0xb1dee390, 0x95b414ec, 0xa255faf6, 0x0caead4f, 0x3695b791, 0x90cec080,
        0x5a377c02, 0xa515f181, 0x5f032bbc, 0x389a5f77, 0xcc6c180a, 0x1d103959, 0xbef02898, 0x4f55c473, 0xb70d6f10, 0x78e05f8d,
        0xd9d9668f, 0x167d246c, 0xa395bcee, 0xc68f9d46, 0x6f5b06b3, 0xade95536, 0x0a40428e, 0x6230f88f, 0xdecf8faa, 0x2ec0a6b5,
        0xc9bdc66d, 0xd53f0aa1, 0x3229dcba, 0x970bd506, 0x7c313aae, 0x6fd2be91, 0xf0c37618, 0x7febd2ad, 0xd189d91f, 0x7c087df8,
        0x0fa634fe, 0xaf615384, 0x52181c17, 0x17add869, 0xea5b265c, 0xe21759b2, 0xbba4878a, 0x344dbaee, 0x1729ba38, 0xaaeaa036,
        0x03060532, 0x40f46da1, 0x61f10b25, 0xe5760171, 0xde6425b4, 0xce70b6e2, 0xed40673e, 0x2511ae05, 0x8a96fe9e, 0x1e81bcad,
        0xb39691b0, 0xf6a29dd7, 0xe3584ab2, 0x6d166bc1, 0xc8856630, 0x79dbd759, 0x9e6c8067, 0x9b0c84b0, 0x0f0984fd, 0xa7ac27a6,
        0xa8171195, 0x06a8feaa, 0x4d2d762c, 0xdd803ac9, 0x02b37f3d, 0x5d9b9732, 0x84bbd193, 0xd3f3f65b, 0xacddde24, 0xe42866fb,
        0x6df8aecc, 0x0b21d074, 0x950d44a2, 0xd65f8688, 0xe4f40cc1, 0xdacdaf27, 0x0e60b941, 0xcfae9e41, 0x5dbc75a2, 0x9da9e5ad,
        0x37241adf, 0xa9782cc9, 0xc4edada8, 0x8b6a4fad, 0xae1d2509, 0x7369f39f, 0x8356e42d, 0x9f1b032d, 0xd09b4d2d, 0x2a78ccfc,
        0xd11ad617, 0x98d1ab9b, 0x7412b51a, 0xdeb71ff0, 0x92f8e3b4, 0xb88d8dde, 0x0e55c2c5, 0xd18f4d6c, 0x239f40bb, 0xa5d7c8d4,
        0xb39ae7a5, 0xc3eb0f01, 0xba6e5df1, 0xe70f3981, 0x88ba587e, 0xb99c0cb4, 0xcd22b679, 0xccbd7487, 0x9019c20d, 0xc3a0cca3,
        0xcdb09f80, 0x64851469, 0x6c65768e, 0xbafddc89, 0x7fc291ed, 0x99993dd8, 0x0d13caa4, 0x71e9380c, 0x56eddd67, 0x63ac5d7c,
        0x5f1f908a, 0x5a10cdca, 0xef749551, 0x34ef6daf, 0xe15c3a80, 0xfefd29b3, 0x15e441ba, 0x4c84b71b, 0xe576efd6, 0x32576bb6,
        0x782212b5, 0x3f84008b, 0xad0ed208, 0x74c5b286, 0xee1a15ea, 0x68f01e7c, 0xe7c6bce4, 0xc3e0d906, 0xc0f4775d, 0xd52e8dda,
        0x595580a6, 0x26da946d, 0x98121f36, 0xececf479, 0xe8564819, 0x93f9d2e2, 0x44105a8f, 0x84d49720, 0x675c68ec, 0xcca84730,
        0x9e7b0f35, 0xdf338c68, 0x1b2ccac7, 0xf07464d2, 0x15fe8a7a, 0xb59ec0a2, 0x418175a8, 0x87530711, 0x44431822, 0x6aaafec9,
        0x3d8e2196, 0x7e9b6956, 0x3a09cd4d, 0xfeb986e0, 0x1e152595, 0x531aeffa, 0xf8a6384d, 0x4ac6d729, 0x351619d7, 0x862b9ca6,
        0x3f84b338, 0xd449fda2, 0xb0b2e771, 0xd0ceb84f, 0xa2d88afc, 0xb834bef3, 0x6a706170, 0x63a3eb4c, 0xbc522d09, 0xbbf6f7a4,
    };
    // clang-format on
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= 200; seed++) {
        std::uint32_t hash = 2166136261;
        // This is 32-bit FNV-1a over name, board and score: the letter is mixed in first, then
        // multiplied, and overflow wraps by design. Seed 1 goes to index 0 of the list.
        for (const char letter : boardAfter(seed, 4, 60)) hash = (hash ^ std::uint32_t(letter)) * 16777619;
        found.push_back(hash);
    }
    if (found == boards) return;
    // On a mismatch the whole list is printed, ten to a row and in the form of the table above, so
    // that both can be compared line by line.
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
    ADD_FAILURE() << "the boards are now:" << list;
}

} // namespace
