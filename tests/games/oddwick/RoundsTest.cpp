#include "tests/games/oddwick/OddwickPlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

using State = OddwickGameController::State;

// clang-format off
const std::vector<std::uint32_t> boards = {
    0x347d7e6f, 0xfe95865b, 0x8452af52, 0x1f418365, 0xf9d7efac, 0x734b4af3, 0xa3d8c5d5, 0x1c0a73fc, 0xd167505f, 0xb1176900,
    0x0517c70b, 0xc7114520, 0x2e3f0d5c, 0x02e1ff0d, 0xaa347be8, 0x3d45b82d, 0x1ff4b5ca, 0xa239b9da, 0xe3908c47, 0x69bc15f0,
    0xa1afb31d, 0xd723a4d8, 0xcc70f053, 0x0ef2a980, 0x9fee173a, 0x170d2b04, 0xdb4ea64c, 0x93ed6be0, 0x12cc39f5, 0x727033f8,
    0xb4cf51c8, 0x15b13ed6, 0xf20ab811, 0x210b250d, 0x5f260c64, 0xd38cdda5, 0x81b23a3f, 0xe9e7c44f, 0x4d92f080, 0x67278292,
    0x8275c41c, 0x062fe49f, 0x58c8acf7, 0x4c85cee1, 0x245e567d, 0x566f2e81, 0xec88b7f7, 0x9c1bbef6, 0x810c81dc, 0x6521a8c1,
    0x35b48f6b, 0xed8dbd31, 0x7953f6b6, 0x6cc539aa, 0x6517cbc0, 0x96620a7f, 0xf75aef0b, 0x86d8f026, 0x2ced8fbd, 0x69c26f1f,
    0x071f63ed, 0xc648024c, 0x8eff60d0, 0x4e2848f3, 0x47d57148, 0xb1e661b3, 0x24c2ea03, 0x760a3220, 0xb959c896, 0x857c912e,
    0x8d8d4833, 0x128d16c3, 0x269244ca, 0x6eb26a22, 0x7be9e8e2, 0x11820473, 0xc1d2dfad, 0x8b30be94, 0xa9ef879c, 0xe45e4988,
    0xf660aca6, 0xd07891cb, 0x6a8bfb09, 0x73b1bca5, 0x9db5273b, 0xd7412db6, 0x6a0347ef, 0x89e961bb, 0xf5810488, 0x4f28d358,
    0x305248fc, 0x3e2817a7, 0x54589700, 0x77af4d18, 0x4ac659a3, 0xe87880bd, 0xa0a81383, 0xfbb3b269, 0x896fa683, 0x27c43f0a,
    0x373fe990, 0x67ac0923, 0x53907760, 0x66bd167f, 0x8b5e520f, 0x2ed0a54f, 0xf8d6f3ae, 0x6e1eb58e, 0x6b021726, 0x3f8d6713,
    0x7ba3f289, 0x007dad63, 0x846e9f12, 0x1f94cb1a, 0x0dc5847c, 0x7f166f94, 0x65c14e4a, 0xe2740b67, 0x92dae746, 0xa123c0b2,
    0xf14b520c, 0xe7a02588, 0x9161c966, 0x4add76ab, 0x8a019965, 0x64c480bf, 0xdb3ef5bd, 0x3df3324b, 0x53e2dc56, 0x20adca71,
    0x49210534, 0x9219f3a1, 0x257d7f8c, 0xae71d973, 0x19ea6d62, 0xa928383f, 0xb16a99c5, 0xa39bd154, 0x193ccd95, 0xb9be1e54,
    0x7cc2b938, 0x2c797029, 0xd95951e5, 0x3bf17d66, 0xafb2fbab, 0x821b7d60, 0x9b0bda41, 0x63b557a2, 0x7524ccb6, 0x75a9357a,
    0xa7a2d872, 0x176e43d1, 0xdf04e710, 0xe585a25f, 0x7100a7dd, 0xb006075c, 0x625a42c4, 0xd66521f6, 0xb9f9939d, 0x8ba6aee8,
    0xe3431c82, 0x64439484, 0x7b9c7d36, 0x4049c1a1, 0x1bb0abd2, 0xb5a45d55, 0x6e9b3366, 0x67c0a4d5, 0xe425c438, 0xfd0ddc2f,
    0x6ff9626c, 0x0c0008e8, 0x647f0b62, 0xc4e549dc, 0x78350fc5, 0xffdc3947, 0x83cb4124, 0x61bab94a, 0x2352a283, 0x5b9b1286,
    0x34af29f5, 0xf7c33e0c, 0x2f433240, 0xf251728e, 0x5d49babc, 0x7df36921, 0x84f37c3c, 0xb33364c5, 0x115c14ac, 0x2f863156,
    0xa2f48297, 0x19488a6c, 0x1ec393e2, 0x0eac6140, 0x713b303a, 0x222a4af7, 0x56f5c880, 0x01c5c126, 0x21da400f, 0x22be36c3,
};
// clang-format on

// Of a board after 24 taps, in each of the four modes in turn.
std::uint32_t fingerprint(std::uint32_t seed, float frameTime = 0.1f)
{
    OddwickPlayer player(seed, int(seed % 4) + 1);
    player.frameTime = frameTime;
    player.waitForInput();
    for (int i = 0; i < 24; i++) {
        const int cell = i * 37 % 64;
        player.tap({cell % 8, cell / 8});
    }
    std::uint32_t hash = 2166136261;
    for (const char letter : player.position()) hash = (hash ^ std::uint32_t(letter)) * 16777619;
    return hash;
}

// Both players of a match must get the same pieces, whatever their program was built with: these numbers never change.
TEST(OddwickRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    constexpr std::uint32_t count = 200;
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= count; seed++) found.push_back(fingerprint(seed));
    if (found == boards) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n    ", found[i]);
    ADD_FAILURE() << "the boards are now:" << list;
}

TEST(OddwickRoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    for (std::uint32_t seed = 1; seed <= 8; seed++) EXPECT_EQ(fingerprint(seed, 1 / 60.f), boards[seed - 1]);
}

// Somebody who joins what can be joined, a piece every 0.8 s, wins half of the fast rounds at least.
TEST(OddwickRoundsTest, ASimplePlayerLightsTheWick)
{
    constexpr float pace = 0.8f;
    constexpr int rounds = 100;
    int won = 0;
    for (std::uint32_t seed = 1; seed <= rounds; seed++) {
        OddwickPlayer player(seed);
        player.waitForInput();
        while (!player.isOver()) {
            player.playSimply();
            player.wait(pace - 3 * player.frameTime);
        }
        won += !player.grid->tilesOf(OddwickTileModel::Type::Victory).empty();
    }
    EXPECT_GE(won, rounds / 2);
}

// The same taps, once straight on, and once with each of them taken back and made again.
TEST(OddwickRoundsTest, UndoAndTheSameMovesLeadToTheSameBoard)
{
    const auto play = [](std::uint32_t seed, std::optional<float> undoAfter) {
        OddwickPlayer player(seed, 3);
        player.waitForInput();
        std::string course;
        for (int i = 0; i < 30; i++) {
            const GridPosition cell{player.dice.range(0, 8), player.dice.range(0, 8)};
            const std::string before = player.position();
            player.tap(cell);
            if (undoAfter && player.controller->canUndo() && player.position() != before) {
                player.wait(*undoAfter);
                player.controller->requestUndo();
                EXPECT_EQ(player.position(), before);
                player.tap(cell);
            }
            course += player.position() + "\n";
        }
        return course;
    };
    for (std::uint32_t seed = 1; seed <= 10; seed++) {
        const std::string course = play(seed, {});
        EXPECT_EQ(play(seed, 0.f), course);
        EXPECT_EQ(play(seed, 2.f), course);
    }
}

TEST(OddwickRoundsTest, APieceHeldTooLongChangesNothing)
{
    OddwickPlayer player(1);
    player.waitForInput();
    OddwickPlayer::press(player.hopper->parents[0]->position());
    for (int i = 0; i < 2000 && !player.isShowingSummary(); i++) engine::step(player.frameTime);
    const std::string before = player.position();
    engine::InputFeed::move(engine::mousePointer, {375, 700});
    engine::step(player.frameTime);
    OddwickPlayer::release({0, 33, 0});
    player.wait(1);
    EXPECT_EQ(player.position(), before);
    EXPECT_EQ(GameSession::ActiveGame()->score, 0);
}

// A finger that has just chosen a piece and now drags it doesn't wait for it to lie still.
TEST(OddwickRoundsTest, APieceOnItsWayBackCanBeCaught)
{
    OddwickPlayer player(1);
    player.frameTime = 1 / 60.f;
    player.waitForInput();
    const engine::Vec3 slot = player.hopper->parents[0]->position();
    const int open = player.grid->countOpenCells();
    player.wait(2);
    player.drag(0, slot + engine::Vec3(20, 0, 0));
    player.drag(0, {0, 0});
    EXPECT_EQ(player.grid->countOpenCells(), open - 1);
}

// Between the end of the clock and the summary a held piece may still be put down, but starts nothing again.
TEST(OddwickRoundsTest, APieceHeldWhenTheTimeRunsOutStillCounts)
{
    OddwickPlayer player(1);
    player.waitForInput();
    OddwickPlayer::press(player.hopper->parents[0]->position());
    engine::InputFeed::move(engine::mousePointer, {375, 700});
    while (player.controller->getState() == State::Ready) engine::step(player.frameTime);
    OddwickPlayer::release({0, 33, 0});
    player.wait(0.5f);
    EXPECT_EQ(GameSession::ActiveGame()->score, 5);
    EXPECT_FALSE(player.controller->isInputActive());
    EXPECT_FALSE(player.controller->isTimeFlowing());
}

// Coins that lie there when the round is won are collected one by one; those still waiting when the clock's end brings
// the summary sooner are booked with it.
TEST(OddwickRoundsTest, CoinsCountAfterTheWinningJoin)
{
    for (const bool isLate : {false, true}) {
        OddwickPlayer player(1);
        player.waitForInput();
        player.controller->tileSpawner->setMaxRanks(2, 4); // two acorns and the one in the cart make the goal
        player.set("C C C C C C / 1 - 1");
        OddwickPlayer::press(player.hopper->parents[0]->position());
        engine::step(player.frameTime);
        ASSERT_EQ(player.hopper->getTile(0)->model->sign(), "1");
        engine::InputFeed::move(engine::mousePointer,
                                engine::Vec2(player.grid->worldPosition({1, 0})) + engine::Screen::size() / 2.f);
        engine::step(player.frameTime);
        while (isLate && player.controller->getState() == State::Ready) engine::step(player.frameTime);
        OddwickPlayer::release(player.grid->worldPosition({1, 0}));
        player.wait(1.2f);
        EXPECT_EQ(GameSession::ActiveGame()->score, 10000 + 250);
        while (!player.isShowingSummary()) engine::step(player.frameTime);
        EXPECT_EQ(GameSession::ActiveGame()->score, 10000 + 6 * 250 + (isLate ? 0 : 180 * 20));
    }
}

// The goal's piece leaves the board as a trophy; whatever it is in the next round, it must be seen.
TEST(OddwickRoundsTest, AWonRoundLeavesNoGapInTheNext)
{
    OddwickPlayer player(1);
    player.waitForInput();
    player.controller->tileSpawner->setMaxRanks(2, 4);
    player.set("1 - 1");
    player.drag(0, {1, 0});
    player.wait(12);
    player.controller->scoreSummaryView->newGame();
    player.wait(1);
    player.waitForInput();
    std::string full;
    for (int row = 0; row < 8; row++) full += "1 2 1 2 1 2 1 2 /";
    player.set(full);
    EXPECT_EQ(player.grid->countOpenCells(), 0);
    player.checkBoard();
}

// The last open cell is filled: nothing fits any more, unless coins make room.
TEST(OddwickRoundsTest, AFullBoardEndsTheRound)
{
    for (const bool hasCoin : {false, true}) {
        OddwickPlayer player(1);
        player.waitForInput();
        std::string board;
        for (int row = 0; row < 7; row++) board += row % 2 ? "2 3 2 3 2 3 2 3 /" : "3 2 3 2 3 2 3 2 /";
        player.set(board + (hasCoin ? "2 3 2 - 2 3 2 c" : "2 3 2 - 2 3 2 3"));
        player.tap({3, 0}); // an acorn
        EXPECT_EQ(player.controller->getState(), hasCoin ? State::Ready : State::AnimatingPostGame);
        EXPECT_EQ(player.grid->countOpenCells(), hasCoin ? 1 : 0);
        EXPECT_EQ(GameSession::ActiveGame()->score, hasCoin ? 55 : 5);
    }
}

// VARNEL_ROUNDS=5000 plays more of them.
TEST(OddwickRoundsTest, RandomPlayAlwaysComesToAnEnd)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 40;
    for (int mode = 1; mode <= 4; mode++) {
        OddwickPlayer player(std::uint32_t(mode), mode);
        player.frameTime = 0.2f;
        for (int round = 0; round < count / 4; round++) {
            player.waitForInput();
            int moves = 0;
            for (; !player.isShowingSummary(); moves++) {
                if (moves > 20000) throw std::runtime_error("the round doesn't end");
                player.playByChance();
                player.checkBoard();
            }
            const float score = GameSession::ActiveGame()->score;
            player.wait(8); // until the buttons can be seen
            EXPECT_EQ(GameSession::ActiveGame()->score, score);
            player.controller->scoreSummaryView->newGame();
            player.wait(1);
            EXPECT_FALSE(player.isShowingSummary());
        }
    }
}

} // namespace
