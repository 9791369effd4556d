/*
 * Plays block puzzles through their scenes from fixed seeds and compares the outcome with recorded
 * hashes. A fingerprint builds a player, lets the deal pass, makes sixteen scripted moves and
 * hashes the result. The tests do this over many seeds, and for a few of them again with short
 * frames, since the length of a frame must not change a board. Two more tests play whole rounds,
 * where an exception from the player is what fails them. The players work on the engine's global
 * world, so one has to be gone before the next is built.
 */
#include "games/blockpuzzles/sliding/Scenes.hpp"
#include "tests/games/blockpuzzles/SlidingPlayer.hpp"
#include "tests/games/blockpuzzles/TumbroPlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

using engine::SceneBuilder;

namespace {

struct Title {
    SceneBuilder build;
    // The board of a seed is at index seed - 1. The seed test compares the whole vector, so it
    // needs exactly as many entries as that test plays seeds: 120.
    std::vector<std::uint32_t> boards; // of the seeds from 1 on, see `fingerprint`
};

// clang-format off
const Title titles[] = {
    {buildHalvekGame, {
        0xc11b9afd, 0x7a23fccf, 0x1f545ea1, 0x98ef96f7, 0xd8327114, 0xda61519e, 0x3c3d76ad, 0x71fae2e0, 0x3c382d97, 0x49786471,
        0x0f079f77, 0xe0f44cd3, 0xe8faf90e, 0xf7c04d8a, 0xd3ad9e50, 0x94a0e5fd, 0x65e69b3d, 0xa6560c6f, 0x70318856, 0x1b04e8ff,
        0x30373e48, 0x0be0f358, 0x9646ec31, 0x90fe4f1c, 0xb58bb261, 0xa5c352d3, 0xc73f91ab, 0x21c039bd, 0xa0a430cd, 0x7bab0bbc,
        0x9758cf65, 0xafa52c7a, 0x6ff6a6d7, 0x1b112b59, 0x42883759, 0x872822ea, 0x1d2f3671, 0x52a295e8, 0x09b131f0, 0x593d60b9,
        0x6a7c4ea2, 0xca1c4f7f, 0xd5d28f83, 0xf864dd7e, 0x7afc0fda, 0x1cdc324a, 0x8fc4dd0d, 0x6943f261, 0xf63eec3e, 0xa118bfd4,
        0xd3f8071d, 0x4aba141c, 0xad6c607b, 0x14263d1f, 0x8e8f40aa, 0xbfae030c, 0x75138860, 0xf0e1f1fa, 0x31dfa17a, 0xda904cbe,
        0xe746e655, 0x02b1fe82, 0xf9e8aadc, 0xc392d9cf, 0x9783d529, 0x647bf9bc, 0xf3e4b2dd, 0x2b6fa39f, 0x8ef33eb4, 0xcab3a19b,
        0x8631c1b1, 0x6dbcc037, 0x4bd21830, 0xd11a15fc, 0xfd56e963, 0x5234e5ec, 0xfdb4b0c6, 0xb3045f8e, 0x1f739bb0, 0x5247f3e2,
        0x114bf996, 0xffee530b, 0x4797632e, 0xf4a6b975, 0xf1537014, 0x8d77376f, 0x991f47f3, 0x8d00cba9, 0xcf70ba87, 0x4c2bcf14,
        0xec86b712, 0x74923a78, 0xd1eb2a1e, 0xa98c3104, 0xa9047851, 0x83045084, 0x8b023b90, 0xdb4d4f15, 0x6f15ef7a, 0xfc31a7f6,
        0xa4336027, 0x865b6569, 0x0f94a3fc, 0xdce96c59, 0xa14c4d59, 0x3e3e9d37, 0x1d652f79, 0x3b824218, 0xba5ce479, 0x5444569d,
        0xa779025b, 0xa8d56d85, 0xba3702fd, 0x99e0d39e, 0xc47539bd, 0x231cbf69, 0x80b394dc, 0x1ff0716a, 0x46da2bfc, 0xd5aedadf,
    }},
    {buildMorrinGame, {
        0xb3d09199, 0xfc5c3fb4, 0x8fae3d70, 0x91369875, 0x963ecedc, 0x33215315, 0xf6253961, 0x8e0bb159, 0xf4d7ae65, 0x2da1f9c0,
        0x53bb8cc0, 0xe54f0495, 0x78b3d3bc, 0xe79388d8, 0x080fc999, 0xac634c74, 0xd8fd4db4, 0x3b9f62d8, 0x76c5424c, 0xa830b4a3,
        0x826c5261, 0x68a2bb08, 0xdcb1d074, 0x53710bb5, 0x28c056f6, 0x27f17b60, 0x6cc2c67c, 0x47bd1050, 0xad183300, 0x781d1585,
        0x0cb566fd, 0x3f2f5b25, 0x371feea8, 0xcefea6fd, 0x6e118f15, 0x4638bcdc, 0x53b8272c, 0xf76afaec, 0x04e09ad1, 0x1b97fc64,
        0xd3908d61, 0x40f4f130, 0x7310715c, 0xc64a4260, 0xe5e27350, 0x3fe53095, 0x5a537380, 0x84cfa479, 0x15f33d31, 0x8d8ad2e4,
        0x71d02961, 0x375408e5, 0xc652cb45, 0x3082caf1, 0xbfbc8af0, 0x3b8d5370, 0xccb384fd, 0xc376ca74, 0x09efd929, 0xe9a92af9,
        0xcacc81d0, 0xa4d4b8e9, 0xbf0f1bfb, 0xef32fb78, 0xb20dc085, 0x02b7c6c4, 0x83b47a21, 0x65d7b544, 0xfcdea60d, 0x4a72c2ac,
        0xa88ab989, 0x9fc3f9cf, 0x6a1ce339, 0xa4cc5039, 0xd33815f9, 0x04afba41, 0x4978b184, 0xb23a6c1c, 0x8460b759, 0x54f67e01,
        0x031a1919, 0x81bc54fc, 0x12194b94, 0xc60cbb49, 0x0c06cd84, 0xd8f06efc, 0x21de36f0, 0xa2eef22d, 0xe725c4dd, 0x8bd4c1c8,
        0xbe96c3b8, 0x57739319, 0x9f2efc49, 0x92c2213c, 0x94f8dc9c, 0x0363291e, 0x1bd4f4e4, 0xac31b66d, 0xfccc3878, 0x2ecebd61,
        0xd38a92c7, 0xd79c28a0, 0x6b7691e4, 0xbb209b74, 0x39a77169, 0x26d98dcc, 0xe5230005, 0x4647da65, 0xdca9d8ad, 0x698d9e70,
        0x86211129, 0xfaed0529, 0x09eeb648, 0xd2908ced, 0x278c07b9, 0x49927de5, 0x88b3c0e4, 0x2abf271d, 0xc5099de0, 0x82ca9954,
    }},
};
// clang-format on

// Of a board that has been dealt and moved sixteen times.
std::uint32_t fingerprint(SceneBuilder title, std::uint32_t seed, float frameTime = 0.25f)
{
    SlidingPlayer player(title, seed);
    player.frameTime = frameTime;
    // Four seconds for the deal, counted in game time and not in frames: 16 steps of 0.25, or
    // about 240 of 1/60. The drags so begin at about the same moment at either frame rate.
    for (float time = 0; time < 4; time += frameTime) engine::step(frameTime);
    // Goes round the first four sides four times. The drags are fixed and not drawn from dice, so
    // the seed alone makes the difference between two boards.
    for (int i = 0; i < 16; i++) player.drag(SlidingPlayer::sides[i % 4], 100);
    return fingerprintOf(player.board());
}

// Both players of a match must get the same tiles, whatever their program was built with: these numbers never change.
TEST(RoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    // Has to match the length of the tables in `titles`: a longer or shorter `found` is unequal
    // even if all the shared entries agree.
    constexpr std::uint32_t count = 120;
    for (const Title& title : titles) {
        std::vector<std::uint32_t> found;
        for (std::uint32_t seed = 1; seed <= count; seed++) found.push_back(fingerprint(title.build, seed));
        // A title that matches has nothing to print. One that doesn't is reported below without
        // ending the test, so the other title is still checked.
        if (found == title.boards) continue;
        std::string list;
        // Laid out like the table above, ready to replace it: entries 0, 10, 20 and so on start a
        // new indented line, and the hashes are padded to eight digits, as in 0x0f079f77.
        for (std::size_t i = 0; i < found.size(); i++)
            list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
        ADD_FAILURE() << "the boards are now:" << list;
    }
}

TEST(RoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    // Compares with the boards recorded at 0.25 a frame. The wait for the deal takes fifteen times
    // as many steps at 1/60, so five seeds have to do here.
    for (const Title& title : titles)
        for (std::uint32_t seed = 1; seed <= 5; seed++)
            EXPECT_EQ(fingerprint(title.build, seed, 1 / 60.f), title.boards[seed - 1]);
}

// A quick hand, or a slow machine: press, way and release come between two frames.
TEST(RoundsTest, AFlickWithinAFrameMovesTheBoard)
{
    SlidingPlayer player(buildHalvekGame, 1);
    // Five seconds for the deal to end. If tiles were still arriving, the board would differ from
    // `dealt` without any flick.
    for (int i = 0; i < 20; i++) engine::step(0.25f);
    const std::string dealt = player.board();
    // A single flick may be towards a side where nothing can move, so all the sides get one. The
    // check at the end only asks that at least one of them changed the board.
    for (const engine::Vec2 side : SlidingPlayer::sides) {
        const engine::Vec2 from = engine::Screen::size() / 2.f;
        // No step comes between these three calls, so the next frame meets a pointer that is
        // already up again. Input that only looked at the pointer's state once a frame would miss
        // the drag.
        engine::InputFeed::press(engine::mousePointer, from);
        engine::InputFeed::move(engine::mousePointer, from + side * 30.f);
        engine::InputFeed::release(engine::mousePointer, from + side * 60.f);
        engine::step(1 / 60.f);
        engine::step(1 / 60.f);
    }
    EXPECT_NE(player.board(), dealt);
}

// VARNEL_ROUNDS=10000 plays more of them.
TEST(RoundsTest, RandomDragsAlwaysComeToAnEnd)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    // Without the variable it is 40 rounds for each title. Text that isn't a number reads as 0,
    // and then no round is played.
    const int count = wanted ? std::atoi(wanted) : 40;
    for (const Title& title : titles) {
        // One player plays all rounds of a title, so its dice run on and the rounds differ, while
        // the fixed seed lets a failure be repeated. A round that doesn't end throws out of
        // playRound, which fails the test.
        SlidingPlayer player(title.build, 5);
        while (player.rounds < count) player.playRound();
        // Ending isn't enough: rounds that were over before any real play would get through the
        // loop as well.
        EXPECT_GT(player.highest, 12);
    }
}

// Of the pieces that are dealt and the board that they make, sixteen pieces into a round.
std::uint32_t tumbroFingerprint(std::uint32_t seed, float frameTime)
{
    TumbroPlayer player(seed);
    player.frameTime = frameTime;
    // Has to be set before the first choose, as the moves are part of what is hashed.
    player.isCareless = false;
    std::string dealt;
    for (float time = 0; time < 4; time += frameTime) engine::step(frameTime);
    for (int i = 0; i < 16; i++) {
        // Writes down the whole tray before each move, so a piece that stays there for several
        // moves is written several times. The space keeps masks apart: 1 and 2 give "1 2 ", not
        // the "12 " of a single mask.
        for (const auto& shape : player.tray->shapes)
            for (int mask : shape->masks) dealt += std::to_string(mask) + " ";
        // Only the first piece of the tray is ever laid. If there is no place for it, the turn
        // passes with nothing laid, and the next turn writes down the tray again.
        if (const auto at = player.choose(*player.tray->shapes[0])) player.lay(0, *at);
        // Time for the move to play out and the tray to be ready again: three frames at 0.2, about
        // 36 at 1/60. The next turn reads shapes[0] without asking whether there is one.
        for (float time = 0; time < 0.6f; time += frameTime) engine::step(frameTime);
    }
    // The pieces and the board go into one hash, so a different deal shows even where the final
    // board happens to be the same.
    return fingerprintOf(dealt + player.board());
}

TEST(RoundsTest, ASeedAlwaysDealsTheSamePieces)
{
    // clang-format off
    const std::vector<std::uint32_t> boards = {
        0x95c3e30b, 0xc988f7cc, 0xe738ffdf, 0x185322ae, 0x2f7b0c23, 0x71c2559f, 0xf2ae7a51, 0x67ee6794, 0x7d810ce7, 0xa56b9652,
        0xff7057b6, 0xcd3d75a8, 0x7cae9420, 0xdb45ce0e, 0x763cd287, 0xf704adae, 0x6a5783f9, 0x1d5c9028, 0xc9db7108, 0x36a46e22,
        0x25495497, 0xacacccf2, 0x64922467, 0xd75e93b4, 0x30558413, 0x044bec18, 0xeac30fe5, 0xbd9a8aa3, 0xc0d7b982, 0xd9ede2be,
        0x7e0dfcd1, 0x773c2a31, 0x677754d3, 0x7cee4b7e, 0x972b2f72, 0x9a6497f2, 0x2cd38389, 0xe177379f, 0xeea3575b, 0xe32471c6,
        0xede6a739, 0x954596f3, 0xd8e252df, 0x702221b7, 0xa051eee0, 0xd90d01cc, 0x2928b80d, 0x41ec98bb, 0xd705bacf, 0x728ca7ee,
        0xaa7a1d39, 0x88d71783, 0x351c04e3, 0x340d999b, 0x4cec3974, 0x931d96d3, 0xb6380137, 0xfe8c0a01, 0xe38c68c3, 0x469b7b5b,
        0xd23b24f8, 0x30f8814f, 0x98c0e661, 0xea5eec30, 0x3b8b7b68, 0xa9601aa6, 0x44d46f80, 0x2712e1ed, 0xd2858263, 0x8839c9f9,
        0x02069dbe, 0xcd044d84, 0xa7e42a25, 0xeaa1a962, 0xb5145285, 0xb5b31c21, 0x30fb0681, 0x34261211, 0xb585e423, 0x99c5b724,
        0x08b0af86, 0xb34f94c3, 0x2f68a67f, 0x1db2cf5d, 0xd141b3f9, 0xd1879d0e, 0x6bc80f1d, 0x09021625, 0xdcc5d2ba, 0x195f7d15,
        0xb5eef396, 0x2f872e49, 0x9fc1076f, 0x93c3af54, 0xc8a8c4d7, 0x0a6cadce, 0x17deb400, 0x647063d4, 0xdddbfbae, 0x80a779dc,
        0x06d8ad5b, 0x0999ad4c, 0x8b989489, 0x0e83b11d, 0xb7d08ff6, 0x35d62dfd, 0x5c9e37fc, 0xf7ef4378, 0x885ac5d7, 0x778dab10,
        0x05758522, 0xa5e45c60, 0x0608efaf, 0x8b29e457, 0xe7669c81, 0x4cd4555f, 0x836d301b, 0x38f6a15e, 0x53fdeedd, 0x9e28665a,
        0xbf443157, 0xa9b45115, 0xa8e9327e, 0x45ae75ee, 0xcd409d58, 0xf3a1db84, 0x3cb3102d, 0xa5e44f04, 0xc498c4b5, 0x76c13fd1,
        0x5b0f2ecf, 0x190ec1e0, 0x2da7ef4e, 0x448079c9, 0x19408169, 0xdae095b9, 0x5e7f5e56, 0xdd714423, 0x6a5987e6, 0x42210649,
        0x903f3098, 0x188d0677, 0xce7ad8ff, 0x609b39ed, 0xf4221b67, 0xb10ceca2, 0x8bae6369, 0x1ef9b844, 0xd3e67a13, 0x1861a8b6,
        0x0990ee52, 0x3405dc76, 0xf86ab0f7, 0xab357da4, 0xae168f29, 0x79307c46, 0x4337b8bc, 0x40f0c9aa, 0xdbb50014, 0x6f994b35,
        0x7ce378da, 0x20ef0080, 0xe300ab86, 0xd272d11b, 0x38f98a79, 0x9d15d9b6, 0xe61d4320, 0x3e0fbd35, 0xe4cd0d16, 0x302458d5,
        0x8086e572, 0x29d45230, 0xdb3defc0, 0xe0f7f50d, 0x9010f146, 0x661f91cf, 0x2b5176b0, 0x616885f9, 0xa85fb106, 0x8f2c50dd,
        0x3f73df01, 0xd7b07781, 0x77706d53, 0x7bc58ff5, 0xcdad0a83, 0x2f107ac3, 0x68d138aa, 0x75af852e, 0xb5f0b886, 0xf8d3afff,
        0x925664b6, 0x4b68c469, 0x06463f2f, 0xf426ee96, 0x7f8ed9dc, 0x46531310, 0xd63d1e22, 0x4da6dd46, 0x8f54815d, 0x11617d01,
    };
    // clang-format on
    std::vector<std::uint32_t> found;
    // 200 seeds, one for each entry of the table and in its order.
    for (std::uint32_t seed = 1; seed <= 200; seed++) found.push_back(tumbroFingerprint(seed, 0.2f));
    if (found != boards) {
        std::string list;
        for (std::size_t i = 0; i < found.size(); i++)
            list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
        ADD_FAILURE() << "the boards are now:" << list;
    }
    // Measured against `found` and not the table: when the deal itself has changed, this still
    // tells whether the frame rate matters.
    for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(tumbroFingerprint(seed, 1 / 60.f), found[seed - 1]);
}

TEST(RoundsTest, PiecesFitUntilNoneDoes)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 40;
    // There is no EXPECT here: the test passes when all rounds reach their summary, and fails by
    // the exception of one that doesn't.
    TumbroPlayer player(5);
    while (player.rounds < count) player.playRound();
}

} // namespace
