#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// The deal, and what three turns of both sides make of it.
std::uint32_t race(std::uint32_t seed, float frameTime = 0.05f)
{
    BackgammonPlayer player(seed);
    player.frameTime = frameTime;
    player.awaitTurn();
    std::string all;
    while (player.awaitTurn() && player.session->stage < 3) {
        if (!player.controller->awaitsMove()) all += player.text() + "\n";
        player.move();
    }
    all += player.text();
    std::uint32_t hash = 2166136261;
    for (const char letter : all) hash = (hash ^ std::uint32_t(letter)) * 16777619;
    return hash;
}

// clang-format off
const std::vector<std::uint32_t> races = { // of the seeds from 1 on
    0x50f774bd, 0x36a3796d, 0xdc67a17b, 0xd5595012, 0xd498e63a, 0xdd60d2a5, 0x84110ebe, 0x99627c12, 0x378bebc8, 0x5294f6e2,
    0x40c447c7, 0x1e6703e7, 0x4438273e, 0x66c34115, 0x62a31c70, 0x6da40c30, 0xf7b3371a, 0x41a08dce, 0xbd53e973, 0x6c1fc594,
    0xbeefdc83, 0x485eafbb, 0xac97e84c, 0xd58379ff, 0xea392526, 0x08189b4a, 0xdc164cad, 0x1c04c07a, 0xd6c46dbe, 0x00f6da43,
    0x26e0c393, 0x9f5cf49d, 0x692f0c5e, 0x7637d833, 0x3a605cc6, 0xfb73458b, 0xffe8adf2, 0xd435f3ff, 0x2f6c2249, 0x42b1b152,
    0xc42288ca, 0x9561c3d4, 0x0a013317, 0x7de73763, 0x31a35e9b, 0x4fdcb5db, 0xe979e1f9, 0x3ce19751, 0xf2af4251, 0xadc88852,
    0x2d35bc06, 0x0bd39079, 0x3bc25476, 0xf5a49531, 0x19d55639, 0xbbd1e0f9, 0xeadf523d, 0x4318c837, 0x86038968, 0x9b427ecc,
    0x796aafeb, 0xbced8154, 0x768dc4c2, 0x7fb9384e, 0x088ad631, 0xbd0965f3, 0x92312a07, 0xa5a326c4, 0x012be5d9, 0xdb68b406,
    0x5473175b, 0x76c0dfb4, 0xbeb07bf1, 0xa4521fc0, 0xd7724f00, 0x6c43f1c7, 0x34820237, 0xdd4e30c1, 0xfad8aaa6, 0x5fcb8b9a,
    0xe14d411a, 0x3dc211d4, 0xb0ecb72c, 0x3c38bdee, 0x60a8020d, 0xdca4cf2f, 0x2ffb4a69, 0x2580a899, 0xe3cb6f29, 0x1b2766ba,
    0xe88756ef, 0xbf790083, 0xe4da0101, 0xe1768a6b, 0x3139d137, 0xfe488af5, 0x1b2a9755, 0xe16e1c2f, 0xa99bbb71, 0x96b37ad5,
    0xc7170a64, 0x7de35b6e, 0xa9f15965, 0x5e7eb396, 0x22a3dc85, 0xc091e4f9, 0x36bcf0fe, 0x84b8ee74, 0xab4b9586, 0x282a6145,
    0x2e7724fb, 0x9f506e26, 0x9a9be7fc, 0x31d77608, 0x23d769b3, 0xd9324b6a, 0xf649a4ce, 0xaacf0d50, 0x7c30b3a3, 0x79e3a2d8,
    0x0daa75c3, 0xacc67add, 0x1b196a9a, 0x08a4de55, 0xca057d7b, 0x0bafba95, 0x62e512be, 0x400f354f, 0x3354db88, 0xce3bcc7b,
    0xacd34f9d, 0xcfc85417, 0x77978844, 0x3292aae5, 0xf48ab0a7, 0xaa301603, 0x897be721, 0x82f4b2b0, 0x7f5a0a86, 0x8bc775ad,
    0x61a1fd24, 0x3f15c43b, 0x69d6b577, 0xb6b5c509, 0x622a89f4, 0x53cefb67, 0xa3595f6f, 0x727ca82c, 0xb657901e, 0xcb184964,
    0xbe1a18c9, 0x6433f695, 0x75c851b4, 0xc82b8aa1, 0xd581cb5d, 0x75ed7537, 0xd78bbd9a, 0x3ecb690d, 0xae68b076, 0x7647a2f0,
    0x5b85bb72, 0x566891fb, 0xd4ab3d1a, 0xd6e81954, 0x137fa578, 0x15b4a96a, 0x8abcf6d4, 0xb64ce229, 0x6974bcc3, 0x44e0e115,
    0xa272d4f4, 0x85d843a7, 0x9bb64d57, 0xe19112ae, 0x068adc3d, 0x36105af7, 0x49038727, 0xf33440ae, 0xabb340b2, 0xac297048,
    0xaa212f1f, 0xb2202a40, 0xa10fb061, 0xdbfff4fa, 0x739b3fc0, 0xa7ad4771, 0xb46aa3df, 0xcb77b2d9, 0xd4abbe9f, 0x7b4aa3c7,
    0x7019d0ca, 0x9281396b, 0xe16dbe69, 0x05496b6a, 0x716d696a, 0xff25d54d, 0xe98ef2dc, 0x98ad1fed, 0xf8511aca, 0x484143f6,
};
// clang-format on

// Both players of a match must face the same board and dice, whatever their program was built with: these numbers never
// change.
TEST(BackgammonRoundsTest, ASeedAlwaysGivesTheSameRace)
{
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= 200; seed++) found.push_back(race(seed));
    if (found == races) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n    ", found[i]);
    ADD_FAILURE() << "the races are now:" << list;
}

TEST(BackgammonRoundsTest, TheFrameRateDoesntChangeTheRace)
{
    for (const float frameTime : {1 / 60.f, 1 / 144.f, 0.1f})
        for (std::uint32_t seed = 1; seed <= 5; seed++) EXPECT_EQ(race(seed, frameTime), races[seed - 1]) << frameTime;
}

// VARNEL_ROUNDS=5000 plays more of them.
int roundCount(int usual)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    return wanted ? std::atoi(wanted) : usual;
}

TEST(BackgammonRoundsTest, EveryRaceComesToAnEnd)
{
    int complete = 0;
    const int count = roundCount(20);
    for (int seed = 1; seed <= count; seed++) {
        BackgammonPlayer player{std::uint32_t(seed)};
        ASSERT_NO_THROW(player.playRound()) << seed << ": " << player.text();
        const int checkers = player.board->playerCheckerCount();
        EXPECT_GE(checkers, 8) << seed;
        EXPECT_LE(checkers, 16) << seed;
        const bool isHome = player.board->isGameDone();
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, isHome ? "Game Complete" : "Time's Up")
            << seed;
        EXPECT_EQ(player.session->playerGoals, player.board->playerGoalStack->countTeam(Checker::Team::Player)) << seed;
        complete += isHome;
    }
    EXPECT_GT(complete, count / 2);
}

} // namespace
