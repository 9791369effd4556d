/*
 * Plays whole rounds of Merge Game through MergePlayer and checks that score and boards follow
 * from the taps alone. For the score, an Accountant sits on the grid's object and adds up what
 * each combo is worth, while playRound taps until the summary shows; the sum is then compared with
 * the session's score. For the boards, boardAfter plays a fixed way of tapping from a seed and
 * returns name, board and score as text. That text must be the same at other frame rates and
 * screen heights, and its hashes must match a stored table.
 */
#include "tests/games/tapblast/MergePlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// Counts along, frame by frame: what the taps of a round must have brought.
class Accountant : public engine::Component {
public:
    // The running turn counts as well, so the sum is right even if the round ends before the combo
    // count falls back.
    float total() const { return booked + worth(running); }

protected:
    // A turn may end after its last step in the same frame, and the next one begin before the next update.
    void update() override { count(); }
    void late() override { count(); }

private:
    // n blocks bring 2n - 1 times the session's points plus the bonus of the highest step they
    // reach. At 10 points, 5 blocks would bring 9 * 10 + 10 = 100. No blocks bring nothing; the
    // formula alone would go below zero.
    static float worth(int blocks)
    {
        const float each = GameSession::ActiveGame<MergeGameSession>()->scorePtsObjectiveSm;
        const float bonus = blocks >= 20 ? 100 : blocks >= 15 ? 50 : blocks >= 10 ? 25 : blocks >= 5 ? 10 : 0;
        return blocks ? each * float(2 * blocks - 1) + bonus : 0;
    }
    void count()
    {
        const int now = GameSession::ActiveGame<MergeGameSession>()->comboCount;
        // A count that falls marks the start of another turn. If it goes 3, 7, 2, the 7 blocks are
        // booked as one combo and the 2 run on.
        if (now < running) booked += worth(running);
        running = now;
    }
    float booked = 0;
    int running = 0;
};

// A block may still shake its head, and a new fire grow.
bool isAtRest(const MatchGameGrid& grid)
{
    // Cells without a tile are passed over; a tile in any other state than ready or shaking means
    // that the turn is not over.
    for (int col = 0; col < grid.cols; col++)
        for (int row = 0; row < grid.rows; row++)
            if (const MatchTile* tile = grid.getTile({col, row}))
                if (!tile->isReady() && tile->getState() != MatchTile::State::Shaking) return false;
    return true;
}

// Half of the taps are good ones; specials are set off now and then.
void playRound(MergePlayer& player)
{
    // Bounds the loop, so that a round without an end fails the test instead of hanging it.
    constexpr int mostTaps = 3000;
    for (int taps = 0;; taps++) {
        player.awaitTurn();
        if (player.isShowingSummary()) return;
        ASSERT_LT(taps, mostTaps) << "the round doesn't end";
        MatchGameGrid& grid = *player.grid;
        ASSERT_TRUE(isAtRest(grid)) << player.name() << " " << player.board();
        const MatchTile* special = player.dice.value() < 0.3f ? grid.findPowerupTile(true) : nullptr;
        const MatchCell any(player.dice.range(0, grid.cols), player.dice.range(0, grid.rows));
        // touch() and not tap(), since the loop waits for the turn at its top. Without a special,
        // the hint and a random cell have even odds, and the random one may well do nothing.
        player.touch(special ? special->gridPos : player.dice.value() < 0.5f ? player.hint() : any);
    }
}

// VARNEL_ROUNDS=5000 plays more of them.
TEST(MergeRoundsTest, TheScoreIsWhatTheTapsHaveBrought)
{
    constexpr int layouts = 16;
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    // By default each layout gets two rounds: layout 0 is played with seeds 1 and 17, layout 1
    // with 2 and 18.
    const int count = wanted ? std::atoi(wanted) : 2 * layouts;
    for (int i = 0; i < count; i++) {
        MergePlayer player(std::uint32_t(i + 1), i % layouts);
        player.awaitTurn();
        // Added once the board is at rest and before the first tap, so that no combo is missed.
        const auto& accountant = player.grid->object().add<Accountant>();
        playRound(player);
        // A failed ASSERT leaves playRound alone, not this test, so the loop has to stop here
        // itself.
        if (HasFatalFailure()) return;
        if (player.name() == "Fires") continue; // some of them are worth less
        const MergeGameSession& game = player.game();
        const bool isComplete = player.controller->currentGoal.isComplete(game.stage);
        // A reached goal multiplies by the stars, at least by 1, and then adds 10 points for each
        // whole second. For 800 points, a multiplier of 2 and 12.7 s that is 800 * 2 + 120 = 1720.
        // Without the goal the plain sum stands.
        const float times = isComplete ? std::max(1.f, game.getStarMultiplier(player.bar().GetActiveStarCount())) : 1;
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
        // Odd taps set off a special if there is one, the others follow the hint. No dice are
        // thrown, so equal boards get equal taps.
        const MatchTile* special = i % 2 ? player.grid->findPowerupTile(true) : nullptr;
        player.touch(special ? special->gridPos : player.hint());
    }
    // Lets the last tap run its course; a board still in motion would differ between frame rates.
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
    for (std::uint32_t seed = 1; seed <= 24; seed++)
        for (const float height : {500.f, 812.f})
            EXPECT_EQ(boardAfter(seed, 25, 60, height), boardAfter(seed, 25)) << seed << " at " << height;
}

// Both players of a match must get the same boards, whatever their program was built with: these numbers never change.
TEST(MergeRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    // clang-format off
    const std::vector<std::uint32_t> boards{
        0x8d33d844, 0x3583aece, 0x739965b3, 0x22b39bf0, 0x401fa685, 0x5746744e, 0xada06e6b, 0xd2527339, 0xa479d6a7, 0x28bb206f,
        0x4bf3decd, 0xa685aa8b, 0xb6a00213, 0x2b568009, 0xe5abeeef, 0x12db1529, 0x9b530453, 0x072b746a, 0x7e605227, 0x15814c1d,
        0xeaf0efd2, 0x183fdb27, 0x14a72f43, 0x79aebb36, 0x298f96d5, 0x3a2b9557, 0xf7e1d717, 0x553dc815, 0xe48c86b5, 0xc5327ec1,
        0xa8a000f2, 0x66cbfc19, 0x4b31fe12, 0xe21838b3, 0x1d107ff8, 0x2b3fe243, 0xb082a14f, 0x718a1d86, 0x0a830a7a, 0x49498d39,
        0xc602a91e, 0x30fd7f23, 0x86956602, 0xf56c89cf, 0x63f1ae32, 0xbd4fde1c, 0xc9df838b, 0x3de11614, 0x36b3f0bd, 0xc6d6c4c2,
        0x9867e3b9, 0x4a7a9697, 0xbb1f7941, 0xaff189ad, 0x8bbbd352, 0x5e840055, 0xef282138, 0xe69b3be4, 0x4d9e23a8, 0x3903a612,
        0x17af4716, 0xa1734fe0, 0x277902f9, 0xa86f9aa2, 0x54abe237, 0xf0a432e9, 0x61906b02, 0xe5473a8b, 0x48ef36b3, 0xe65f75b4,
        0xb4834bd2, 0x720c83f5, 0xa157a053, 0x3423bee4, 0xd194c1fc, 0xfdb15c96, 0x19d3b9e6, 0x79c0e377, 0x4be1dc14, 0x21a455b7,
        0xf7a19597, 0xf046757d, 0xc19bf4d5, 0x2723db6b, 0xa3f8f5bd, 0xcb09df22, 0x1ccb6472, 0xa689ac37, 0xb50fc257, 0x561c84d2,
        0xf1319540, 0x910af81d, 0x89cfdfcb, 0x41c35e87, 0x31576e2e, 0x10c87ecf, 0x69283ce0, 0x9d8c7b16, 0x3ff61c04, 0x8d0aec3c,
        0x0980af50, 0x142f3702, 0x98813b1e, 0x8543891f, 0x9897ac28, 0xe5df7e2b, 0xc20b3796, 0x0810885a, 0xf92c7b25, 0xd7cddaaf,
        0x08c5b711, 0x17b98120, 0x52153479, 0xad62cc1b, 0x02c3068e, 0x992c9a12, 0x12c3a58c, 0x5f5a8e91, 0x1c537b50, 0xd326dfb8,
        0x912eb0ae, 0xcebd406f, 0x5fb89cbf, 0x894ca093, 0xc3dc9a97, 0x29ae65f6, 0xa24e8c81, 0x32d14505, 0x3485dbda, 0x00998fd1,
        0x5f9e768c, 0xc79698ff, 0x3296cd58, 0x8928fd6a, 0x973ca697, 0x096e48fc, 0x7fb121c0, 0x576672c8, 0x37f32cfc, 0x0fcf79d4,
        0x6757a842, 0x1a9faccf, 0xcba00100, 0xa8c187ac, 0xc98c569d, 0x23ad354c, 0x5af700e3, 0x59e95ea2, 0xe07452db, 0xf2787e18,
        0x7cfa33b4, 0x7e836167, 0x4229a3cf, 0x33c22bc9, 0xeb322001, 0x2774ca9d, 0x15ad6b6f, 0xf4c49ba8, 0x5f6867aa, 0x5a1a03c1,
        0xa93897b9, 0x0d39a278, 0xe68cf475, 0xa2aed5f2, 0x49ef56ac, 0x2a688861, 0x95ce58dd, 0xa3df50ef, 0xd574d2bd, 0xdc1d11cd,
        0x5b18eba2, 0x1938db69, 0x05ec9a6d, 0x874db357, 0x903b4261, 0xe136445a, 0xf997a2f6, 0x40cc5ae1, 0x47da112c, 0x6aa9f26d,
        0xcfb6786c, 0x6350ee91, 0xcbcba235, 0xa2214304, 0xc9722e9e, 0x9f7b7f03, 0x82c48b66, 0xa6b6cf7a, 0x5e465cf9, 0x9440fc58,
        0x627e4045, 0x6d85ac47, 0xe6a58491, 0xf3aba4d0, 0xf7ba3867, 0xa0c463cc, 0x66d8a06e, 0x8aec16d6, 0x9106a524, 0x8ba7b19a,
    };
    // clang-format on
    std::vector<std::uint32_t> found;
    // Seeds start at 1, so entry i of the table belongs to seed i + 1.
    for (std::uint32_t seed = 1; seed <= 200; seed++) {
        std::uint32_t hash = 2166136261;
        // 32-bit FNV-1a: xor with the letter, then multiply. The unsigned product wraps round,
        // which gives the same value on any machine.
        for (const char letter : boardAfter(seed, 6)) hash = (hash ^ std::uint32_t(letter)) * 16777619;
        found.push_back(hash);
    }
    if (found == boards) return;
    // On a difference the full new list is printed in the form of the table, ten to a row.
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
    ADD_FAILURE() << "the boards are now:" << list;
}

} // namespace
