/*
 * Plays Tumbro from fixed seeds. One test turns dealt pieces and final board into a fingerprint
 * that must match stored letters and not depend on the frame time; the other plays many careless
 * rounds in a row with one player.
 */
#include "tests/games/Fairness.hpp"
#include "tests/games/tumbro/TumbroPlayer.hpp"
#include <gtest/gtest.h>

namespace {

// Of the pieces that are dealt and the board that they make, sixteen pieces into a round.
std::uint32_t fingerprint(std::uint32_t seed, float frameTime)
{
    TumbroPlayer player(seed);
    player.frameTime = frameTime;
    // Makes choose() take the first best place without throwing dice, so the moves follow from
    // pieces and board.
    player.isCareless = false;
    std::string dealt;
    for (float time = 0; time < 4; time += frameTime) engine::step(frameTime);
    for (int i = 0; i < 16; i++) {
        for (const auto& shape : player.tray->shapes)
            for (int mask : shape->masks) dealt += std::to_string(mask) + " ";
        if (const auto at = player.choose(*player.tray->shapes[0])) player.lay(0, *at);
        for (float time = 0; time < 0.6f; time += frameTime) engine::step(frameTime);
    }
    return fingerprintOf(dealt + player.board());
}

TEST(RoundsTest, ASeedAlwaysDealsTheSamePieces)
{
    expectBoards([](std::uint32_t seed) { return fingerprint(seed, 0.2f); },
                 "INWFMCQRRDTHTGYXDBROFHHCYRKMGFKIAQMHTIKISRQUVTIOLBXCHINOUBQVIBSNTRJBKODRBUQTDLEBSAQTRIKROBFMRPGWWMKAM"
                 "AAVLQCKSWBDDQHWJYBXSTFFQUSBNDPBVMQQAGNNVXFPMWXMLPCCICXAAJDHXYQFPKWNEUGXRCTCCWLBGMBQYWQTVFPDGCQSVDPR");
    // The long table is checked with coarse frames to save time; five seeds at 60 frames a second
    // show that fine ones deal the same.
    for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(fingerprint(seed, 1 / 60.f), fingerprint(seed, 0.2f));
}

TEST(RoundsTest, PiecesFitUntilNoneDoes)
{
    TumbroPlayer player(5);
    while (player.rounds < roundsToPlay(40)) player.playRound();
}

} // namespace
