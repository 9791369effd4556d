/*
 * Plays whole rounds of the merge game with automatic taps and checks that score and board follow
 * from those taps alone. For the score, a component on the grid books each combo as it ends, and
 * its total is compared with the session's after stars and seconds are applied. For the board, a
 * fixed way of choosing taps is replayed from the same seed at other frame rates and screen
 * heights, and the resulting text must be equal. Each tap waits for the turn before it, since a
 * board in motion would give other choices.
 */
#include "tests/games/Fairness.hpp"
#include "tests/games/mergegame/MergePlayer.hpp"
#include <gtest/gtest.h>

namespace {

// Counts along, frame by frame: what the taps of a round must have brought.
class Accountant : public engine::Component {
public:
    // The last combo may still be open when the round ends, so it is added to what has been
    // booked.
    float total() const { return booked + worth(running); }

protected:
    // A turn may end after its last step in the same frame, and the next one begin before the next update.
    void update() override { count(); }
    void late() override { count(); }

private:
    // The first block counts once and the others twice, with a bonus from 5, 10, 15 and 20 blocks
    // on. At 40 points each, 5 blocks give 40 * 9 + 10 = 370. No blocks must give 0, as the
    // formula alone would go below it.
    static float worth(int blocks)
    {
        const float each = GameSession::ActiveGame<MergeGameSession>()->scorePtsObjectiveSm;
        const float bonus = blocks >= 20 ? 100 : blocks >= 15 ? 50 : blocks >= 10 ? 25 : blocks >= 5 ? 10 : 0;
        return blocks ? each * float(2 * blocks - 1) + bonus : 0;
    }
    void count()
    {
        const int now = GameSession::ActiveGame<MergeGameSession>()->comboCount;
        // A count that drops means that the combo is over: after 3, 7, 0 it is worth 7 blocks. If
        // the next tap has already begun, the count drops to its first blocks instead of 0.
        if (now < running) booked += worth(running);
        running = now;
    }
    float booked = 0;
    int running = 0;
};

// A block may still shake its head, and a new fire grow.
bool isAtRest(const MatchGameGrid& grid)
{
    // Empty cells are passed over; they don't make a board restless.
    for (int col = 0; col < grid.cols; col++)
        for (int row = 0; row < grid.rows; row++)
            if (const MatchTile* tile = grid.getTile({col, row}))
                if (!tile->isReady() && tile->getState() != MatchTile::State::Shaking) return false;
    return true;
}

// Half of the taps are good ones; specials are set off now and then.
void playRound(MergePlayer& player)
{
    constexpr int mostTaps = 3000;
    for (int taps = 0;; taps++) {
        player.awaitTurn();
        if (player.isShowingSummary()) return;
        ASSERT_LT(taps, mostTaps) << "the round doesn't end";
        MatchGameGrid& grid = *player.grid;
        ASSERT_TRUE(isAtRest(grid)) << player.name() << " " << player.board();
        // May find none, in which case the tap falls back to a hint or a random cell.
        const MatchTile* special = player.dice.value() < 0.3f ? grid.findPowerupTile(true) : nullptr;
        const MatchCell any(player.dice.range(0, grid.cols), player.dice.range(0, grid.rows));
        player.touch(special ? special->gridPos : player.dice.value() < 0.5f ? player.hint() : any);
    }
}

TEST(MergeRoundsTest, TheScoreIsWhatTheTapsHaveBrought)
{
    constexpr int layouts = 16;
    const int count = roundsToPlay(2 * layouts);
    for (int i = 0; i < count; i++) {
        MergePlayer player(std::uint32_t(i + 1), i % layouts);
        player.awaitTurn();
        // Added before the first tap and to an object of the scene, so that it runs along in each
        // frame of the round.
        const auto& accountant = player.grid->object().add<Accountant>();
        playRound(player);
        // A fatal failure in playRound leaves only that function, so the test has to stop itself
        // here.
        if (HasFatalFailure()) return;
        if (player.name() == "Fires") continue; // some of them are worth less
        const MergeGameSession& game = player.game();
        const bool isComplete = player.controller->currentGoal.isComplete(game.stage);
        const float times = isComplete ? std::max(1.f, game.getStarMultiplier(player.bar().GetActiveStarCount())) : 1;
        // Ten points for each whole second left, and none if the goal was missed: 47.9 seconds
        // bring 470.
        const float seconds = isComplete ? 10 * std::trunc(player.controller->getTimeNow()) : 0;
        EXPECT_EQ(game.score, accountant.total() * times + seconds) << i << " " << player.name();
    }
}

// After taps that hang on nothing but the board.
std::string boardAfter(std::uint32_t seed, int taps, int framesPerSecond = 60, float screenHeight = 667)
{
    MergePlayer player(seed, -1, screenHeight);
    player.frameTime = 1 / float(framesPerSecond);
    for (int i = 0; i < taps; i++) {
        player.awaitTurn();
        // Every other tap prefers a special. No dice are thrown, so equal boards lead to equal
        // taps.
        const MatchTile* special = i % 2 ? player.grid->findPowerupTile(true) : nullptr;
        player.touch(special ? special->gridPos : player.hint());
    }
    player.awaitTurn();
    return player.name() + " " + player.board() + " " + std::to_string(player.game().roundedScore());
}

TEST(MergeRoundsTest, NoFrameRateChangesTheBoard)
{
    for (std::uint32_t seed = 1; seed <= 8; seed++)
        for (const int rate : {30, 144})
            EXPECT_EQ(boardAfter(seed, 20, rate), boardAfter(seed, 20)) << seed << " at " << rate;
}

// Short screens have smaller cells.
TEST(MergeRoundsTest, NoScreenChangesTheBoard)
{
    for (std::uint32_t seed = 1; seed <= 12; seed++) {
        const std::string usual = boardAfter(seed, 25);
        for (const float height : {500.f, 812.f})
            EXPECT_EQ(boardAfter(seed, 25, 60, height), usual) << seed << " at " << height;
    }
}

TEST(MergeRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    // The fingerprint covers layout, board and score after six taps, so a change to any of them
    // shows here.
    expectBoards([](std::uint32_t seed) { return fingerprintOf(boardAfter(seed, 6)); },
                 "VJYCJEKRSEWHHVNIQNWUVJKKVNMHTYIWLFTOIMPWITNYSVGCHSLKEMQWHMGUSOYSAJIDVWJCPXKRVDDIOSKPXYCMHHSLLFIFKXRXD"
                 "KPXXEEUAMIKDDGFQIUYGMAJBBENOEOIKQSRGKDXOAQSTLMQKGPCFPIEYLPYJKSCHSVUNKYALRMXTFLOETPEIGEWEBQNNPLGGIND");
}

} // namespace
