/*
 * Plays rounds by script and checks that the board is whole between moves, that the points add up,
 * and that a seed alone decides how a board turns out. playRound mixes hints, random swaps and
 * specials, and has checkBoard look at the grid before each move. boardAfter makes a fixed number
 * of moves through playOn and returns name, board and score as one text, which the later tests
 * compare across frame rates, pauses and screen heights. Both wait for the turn before they touch
 * the grid, since tiles still on their way would spoil the checks as well as the moves.
 */
#include "tests/games/Fairness.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include <gtest/gtest.h>

namespace {

// What must hold whenever the player may move.
void checkBoard(MatchPlayer& player)
{
    MatchGameGrid& grid = *player.grid;
    const auto fail = [&](const std::string& what, MatchCell cell) {
        // Thrown, not expected, so the round stops at the first bad cell and the message still
        // shows the board as it was.
        throw std::runtime_error(what + " at " + std::to_string(cell.x) + "," + std::to_string(cell.y) + " of " +
                                 player.name() + ": " + player.board());
    };
    for (int col = 0; col < grid.cols; col++) {
        bool isCovered = false; // nothing refills below what never moves
        // From the top down, because tiles come from above: once a fixed or big tile has been
        // passed, an empty cell below it is no fault.
        for (int row = grid.rows - 1; row >= 0; row--) {
            const MatchCell cell(col, row);
            const MatchTile* tile = grid.getTile(cell);
            const auto state = grid.getState(cell);
            if (state == MatchGameGrid::GridState::OpenCanFill && !isCovered) fail("a cell is empty", cell);
            if (!tile) continue;
            if (!tile->object().isActiveInScene()) fail("a tile has left", cell);
            // A tile that shakes its head at a refused move isn't ready, but it doesn't hold up
            // the player.
            const bool isRefusing = tile->getState() == MatchTile::State::Shaking;
            if (!tile->isReady() && !isRefusing) fail("a tile is busy", cell);
            if (!tile->model->canMove || tile->model->isBig) isCovered = true;
            // A big tile is met in each cell it covers, so its place is worked out from its own
            // gridPos and size, not from the cell at hand.
            const auto place = tile->model->isBig ? grid.localPositionBig(tile->gridPos, tile->model->bigSize)
                                                  : grid.localPosition(cell);
            if (engine::length(tile->boardPosition() - place) > 0.5f) fail("a tile isn't in its place", cell);
        }
    }
}

void checkScore(const MatchGameSession& game)
{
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
        // ASSERT leaves just this function, so the caller has to ask HasFatalFailure before it
        // goes on.
        ASSERT_LT(moves, 3000) << "the round doesn't end";
        checkBoard(player);
        MatchGameGrid& grid = *player.grid;
        MatchCell from(0), to(0);
        from.x = player.dice.range(0, grid.cols);
        from.y = player.dice.range(0, grid.rows);
        to = from;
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
                // Picks x or y and goes one step either way. That may lead off the board, which is
                // why both cells are checked before the slide.
                to[player.dice.range(0, 2)] += way;
            }
            if (grid.indexInRange(from) && grid.indexInRange(to)) player.slide(from, to);
        }
    }
    checkScore(*GameSession::ActiveGame<MatchGameSession>());
}

TEST(MatchRoundsTest, EveryLayoutCanBePlayedToItsEnd)
{
    const int count = roundsToPlay(32);
    for (int round = 0; round < count; round++) {
        const bool isTapStyle = round % 2;
        // Two rounds in a row share a layout, one for each style, so 32 rounds take 16 layouts
        // through both. Round 5, for instance, is played by taps on layout 5 / 2 = 2 with seed 6.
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
    // Frames before the move may have drawn any amount from this generator. Setting it by the
    // number of the move makes what is drawn from here on the same at each frame rate.
    engine::Random::cosmetic().setSeed(move);
    const MatchTile* special = grid.findPowerupTile(true);
    // Even moves take the hint although a special lies ready, so both kinds of move occur in a
    // long round.
    if (!special || move % 2 == 0) return player.playHint();
    const MatchCell cell = special->gridPos;
    // Looking right and up is enough to try a neighbor; without one the special is set off where
    // it lies.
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
        // The pause differs from move to move: with 77 it is 77 frames, then 154, then none. A
        // board that depended on the time spent would drift apart.
        player.step(thinking * int(move % 3));
        playOn(player, move);
    }
    // The last move has to settle first, or the text would catch the board halfway.
    player.awaitTurn();
    return player.name() + " " + player.board() + " " + std::to_string(player.game().roundedScore());
}

TEST(MatchRoundsTest, NeitherFrameRateNorPatienceChangeTheBoard)
{
    for (std::uint32_t seed = 1; seed <= 8; seed++) {
        const std::string board = boardAfter(seed, 20, 60);
        for (const int rate : {30, 144}) EXPECT_EQ(boardAfter(seed, 20, rate), board) << seed << " at " << rate;
        EXPECT_EQ(boardAfter(seed, 20, 60, 77), board) << seed;
    }
}

// Short screens have smaller cells. These two rounds went another way there when only the cells were smaller.
TEST(MatchRoundsTest, TheHeightOfTheScreenDoesNotChangeTheBoard)
{
    constexpr int singers = 5;
    // The first board of each seed is played at the usual height of 667, and the others, two
    // shorter and one taller, must equal it in tiles and points.
    for (const std::uint32_t seed : {36, 67}) {
        const std::string board = boardAfter(seed, 40, 60, 0, singers);
        for (const float height : {500.f, 560.f, 812.f})
            EXPECT_EQ(boardAfter(seed, 40, 60, 0, singers, height), board) << seed << " at " << height;
    }
}

TEST(MatchRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    // The points are part of the text behind each fingerprint, so a change in scoring alters the
    // letters just as a change in the tiles does.
    expectBoards([](std::uint32_t seed) { return fingerprintOf(boardAfter(seed, 4, 60)); },
                 "VKFUVWLARSNHUCHMOFGHSKJIEVVXQINKMVBFLOFRPLWYDUAOLWEJFBSMIAMPOWHUUAVYYHCDBBXKXSFBPMXYLYPAGTNVEAMPQYSRP"
                 "JRTYVWDLDJVRUPCVRABIYWTHBVNCQBEBPVSHWXIOBMAAUCCSSOXTVBGUMXAJGVXKVBPDHDFUGGDNMWWOKNKRRANGCDVGYUXTYXU");
}

} // namespace
