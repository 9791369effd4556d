// Whole rounds: how they begin, go on and end, and that two players of a match get the same.
#include "frame/GameTimerView.hpp"
#include "games/bubble/BubbleComboMeter.hpp"
#include "tests/games/bubble/BubblePlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

std::string titleOf(const BubblePlayer& player) { return player.controller->scoreSummaryView->windowTitle->text; }

void waitForSummary(BubblePlayer& player)
{
    for (int frames = 0; frames < 1000 && !player.isShowingSummary(); frames++) player.step();
}

int summaryScore(const BubblePlayer& player)
{
    std::string text = player.controller->scoreSummaryView->finalValue->text;
    std::erase(text, ',');
    return std::atoi(text.c_str());
}

TEST(BubbleRoundsTest, TheClockWaitsForTheFirstShot)
{
    BubblePlayer player(1);
    player.wait(60);
    EXPECT_EQ(player.controller->getTimeNow(), 180);
    player.playShot();
    player.wait(10);
    EXPECT_NEAR(player.controller->getTimeNow(), 170, 0.2f);
}

struct End {
    const char *what, *board, *shot;
    int col;
    float timeLeft;
    int hopper; // bubbles left in it
    const char* title;
};

TEST(BubbleRoundsTest, EveryEndComesOnce)
{
    const End ends[] = {
        {"a cleared field with bubbles to spare", "r r - - - - - - - -", "r", 2, 100, 3, "Game Complete"},
        {"a cleared field with the last bubble", "r r - - - - - - - -", "r", 2, 100, 0, "Game Complete"},
        {"the clock while a bubble flies", "r r - - - - - - - b", "r", 2, 0.1f, 3, "Time's Up"},
        {"the clock while a group is scored", "r r r r r r r - - b", "r", 7, 0.6f, 3, "Time's Up"},
    };
    for (const End& end : ends) {
        BubblePlayer player(1);
        player.waitForShot();
        player.setBoard(end.board);
        player.load(end.shot);
        while (player.spawner->bubblesRemaining() > end.hopper) player.spawner->getNextShape().deactivate();
        player.controller->timeNow = end.timeLeft;
        player.shootAt(end.col, 0);
        waitForSummary(player);
        EXPECT_EQ(titleOf(player), end.title) << end.what;
        const int shown = summaryScore(player);
        EXPECT_GE(shown, 60) << end.what; // the group still counts
        player.wait(5);
        EXPECT_EQ(summaryScore(player), shown) << end.what;
        EXPECT_EQ(player.session->roundedScore(), shown) << end.what;
    }
}

TEST(BubbleRoundsTest, AFullFieldEndsTheRound)
{
    BubblePlayer player(1);
    player.waitForShot();
    std::string column = "b - - - - - - - - -";
    for (int row = 1; row < 16; row++) column += row % 2 ? " / g - - - - - - - - -" : " / b - - - - - - - - -";
    player.setBoard(column);
    player.load("r");
    while (player.spawner->bubblesRemaining() > 0) player.spawner->getNextShape().deactivate();
    player.shootAt(5, 0);
    waitForSummary(player);
    EXPECT_EQ(titleOf(player), "Out of Space");
}

TEST(BubbleRoundsTest, AMissedGoalPushesRowsDownAndALitMeterDoesnt)
{
    for (const bool isLit : {false, true}) {
        BubblePlayer player(1);
        player.waitForShot();
        player.setBoard("r o y g b p r o y g");
        player.load("r");
        while (player.spawner->bubblesRemaining() > 0) player.spawner->getNextShape().deactivate();
        player.controller->comboMeter->filled = isLit ? player.controller->comboMeter->needed : 0;
        player.shootAt(2, 1);
        player.wait(3);
        EXPECT_EQ(player.grid->countActiveRows(), isLit ? 2 : 3);
        EXPECT_EQ(player.spawner->bubblesRemaining(), 7); // of eight, one is in the cannon
    }
}

// With each power-up: some stages are passed, others push a row down.
TEST(BubbleRoundsTest, ASimplePlayerGetsThroughSeveralStages)
{
    std::set<BubbleShape::PowerupType> powerups;
    for (const std::uint32_t seed : {2, 7, 17}) {
        BubblePlayer player(seed);
        int pushed = 0, odd = player.grid->gridOdd;
        while (player.session->stage < 12 && player.playShot()) {
            player.wait(1);
            pushed += std::exchange(odd, player.grid->gridOdd) != player.grid->gridOdd;
        }
        powerups.insert(player.spawner->activePowerup);
        EXPECT_GT(player.session->stage, pushed) << seed;
        EXPECT_GT(pushed, 0) << seed;
        EXPECT_GT(player.session->score, 1000) << seed;
    }
    EXPECT_EQ(powerups.size(), 3);
}

// Away in mid-flight, while rows come in, and between the end and its summary.
TEST(BubbleRoundsTest, LeavingTheProgramLosesNothing)
{
    for (const float moment : {0.05f, 0.3f, 0.6f}) {
        BubblePlayer player(1);
        player.waitForShot();
        player.setBoard("r o y g b p r o y g");
        player.load("r");
        while (player.spawner->bubblesRemaining() > 0) player.spawner->getNextShape().deactivate();
        player.shootAt(2, 1);
        player.wait(moment);
        engine::setAppPaused(true);
        engine::addRealTime(60);
        engine::setAppPaused(false);
        player.wait(3);
        EXPECT_FALSE(player.controller->isInputActive()); // behind the pause dialog
        EXPECT_GT(player.controller->getTimeNow(), 178);
        EXPECT_EQ(player.grid->countActiveRows(), 3);
        player.controller->requestUnpauseGame();
        player.wait(1);
        EXPECT_TRUE(player.controller->isInputActive());
    }
    BubblePlayer player(1);
    player.playShot();
    player.controller->timeNow = 0.1f;
    player.wait(1);
    engine::setAppPaused(true);
    engine::setAppPaused(false);
    waitForSummary(player);
    EXPECT_EQ(titleOf(player), "Time's Up");
}

TEST(BubbleRoundsTest, NothingOfTheOldRoundActsInTheNext)
{
    BubblePlayer player(3);
    player.playRound();
    player.playRound();
    EXPECT_EQ(player.rounds, 2);
    while (player.isShowingSummary()) player.controller->scoreSummaryView->newGame(), player.step();
    player.wait(10);
    EXPECT_EQ(player.session->score, 0);
    EXPECT_EQ(player.grid->countActiveRows(), player.controller->startRows);
    EXPECT_EQ(player.controller->getTimeNow(), 180);
}

// ---- fairness

std::uint32_t hashOf(std::uint32_t hash, const std::string& text)
{
    for (const char letter : text) hash = (hash ^ std::uint32_t(letter)) * 16777619;
    return hash;
}

// Power-up, field and hopper of a round's beginning.
std::uint32_t fingerprint(std::uint32_t seed)
{
    BubblePlayer player(seed);
    player.frameTime = 0.25f;
    player.waitForShot();
    return hashOf(hashOf(2166136261, player.board()), player.hopper());
}

// clang-format off
const std::vector<std::uint32_t> rounds = { // of the seeds from 1 on
    0xc71cb948, 0x46d538fc, 0x4b5c3a3e, 0xe3752a0a, 0x57b97de8, 0xc037c7f2, 0xfb1358cb, 0xb99e2fed, 0x16f0be2f, 0x6cd4f409,
    0xd44cd41e, 0xd92e9807, 0xa205b1e0, 0xcda1668b, 0x8bd76d9a, 0xcd812c28, 0x8a522004, 0x9cfc368d, 0x7091fd2d, 0xa1623687,
    0xe619c03f, 0xfa0c4774, 0xf2d38013, 0xa4305cb9, 0xb3929748, 0xe7a1c188, 0x64e54a8f, 0xf4a82c23, 0x3e1b5985, 0x18eaa003,
    0x5b67c886, 0x91380329, 0x328e9a77, 0x3b00c1f8, 0xa11cd76f, 0xed15ae3a, 0x3f694819, 0xcf03a63b, 0xb80f7e86, 0x59cd80e7,
    0x71ca3da9, 0xe138ec6f, 0x1a9beaa6, 0x16c375c1, 0x1b823c3a, 0xab2f196c, 0xd4a6b690, 0xe904064d, 0xd43fa873, 0x2aaddf9c,
    0xa60d20e6, 0x48f9e39b, 0x7ef83de9, 0x09304cc3, 0x2734fe22, 0xd029bf6a, 0xfac329f4, 0xe8a70a9e, 0xe841d822, 0x887f18b0,
    0x57b94df7, 0x0aabde33, 0x5fb3903a, 0x7993fe00, 0xc74e243c, 0x7835cd37, 0x553524de, 0xab145e14, 0xdac0198d, 0x9ba180fc,
    0x2b63ed33, 0x8a2548ba, 0xd73ba938, 0x15fcf139, 0x512b1680, 0x49307be6, 0x9847b7c7, 0x4a4f0a93, 0xa8679af8, 0xf2167c82,
    0xf58b87de, 0xa8b8cfaf, 0xa4acaefd, 0xd4bc6a80, 0x1fae3d4f, 0xbfbf9eeb, 0xe45630d2, 0x7ef47e5a, 0x83dd2cb8, 0x60f15ab6,
    0x81439e3a, 0xf890a72f, 0x70d6002e, 0x2984b29b, 0xe1b19034, 0xb544838a, 0x28ec94b2, 0x6fc7d228, 0x137276a0, 0x3373db97,
    0x4243ce35, 0x936ef1b4, 0x353c0e4d, 0xe1c1ea7b, 0x2d88403b, 0x0723304e, 0x722b279b, 0x3ca8bb30, 0x52c72d92, 0xc5a68fc8,
    0x5e626cf5, 0x4d93c6ea, 0x86c29f4a, 0xf7991304, 0x4f067506, 0x5e1af927, 0xe19465f4, 0x3d990a1e, 0x3666b974, 0x7f1d3996,
    0xd5e6478d, 0x8f2fccfb, 0xeedbbe50, 0xe0405bf6, 0xe3329cb5, 0xe2050a54, 0xc8f27c40, 0xc2888148, 0x24b5392b, 0x5dc6fcfa,
    0x94c38f05, 0x568e097c, 0x2dc144f1, 0xad62390e, 0xd18fe189, 0x0c54d9cf, 0x3ab39d36, 0x8f1caa67, 0xa7017105, 0x8b0dcca0,
    0x9fcbdb26, 0xf8bbbc65, 0x7b9870d2, 0xfce1b76f, 0xb7d5ee25, 0x5fe5f57b, 0xe8f90915, 0x6d7fff43, 0x55b6042b, 0x00047b52,
    0x5a6af7f4, 0x4914e7bc, 0x9147346b, 0x9d107a5e, 0xf854d772, 0x0ba8f900, 0x2c2c78fa, 0x1db1f4db, 0xd0deddad, 0x0ecb00b9,
    0xb12ee240, 0x9686ee56, 0xb81ae47a, 0x42ce8228, 0x2be34366, 0x616572ca, 0xcac7e87c, 0x92ffd781, 0xc62b43db, 0x6ad9b036,
    0xc892be44, 0xaafe0ab4, 0xbddbc66c, 0xed84141c, 0xb81cee5a, 0x9b208ee0, 0x595ede5c, 0xd17a76f9, 0xaece9ff9, 0xce2c0a46,
    0xee786d4a, 0x1caf3fa3, 0xaa3bb055, 0x6c23d8dd, 0xad4aa482, 0x1d61489d, 0xf41462ee, 0x7a5c01e0, 0xeae59a19, 0x35b10054,
    0x7de22464, 0xff9d7df5, 0xc1826502, 0x0b4f5759, 0xb8223fbe, 0x8a7f8109, 0x624e5e68, 0x9d91cfd3, 0xe8cadfd9, 0x0787073a,
};
// clang-format on

// Both players of a match must get the same, whatever their program was built with: these numbers never change.
TEST(BubbleRoundsTest, ASeedAlwaysGivesTheSameRound)
{
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= 200; seed++) found.push_back(fingerprint(seed));
    if (found == rounds) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n    ", found[i]);
    ADD_FAILURE() << "the rounds are now:" << list;
}

// The same shots, on a quick and on a slow machine: the same fields and hoppers, four stages long.
TEST(BubbleRoundsTest, TheFrameRateDoesntChangeTheRound)
{
    const auto play = [](std::uint32_t seed, float frameTime) {
        BubblePlayer player(seed);
        player.frameTime = frameTime;
        std::string all;
        for (int shot = 0; player.session->stage < 4 && shot < 40; shot++) {
            player.waitForShot();
            player.wait(1.5f);
            player.shoot(-70 + float(shot * 37 % 140));
            player.wait(1.5f);
            all += player.board() + " | " + player.hopper() + "\n";
        }
        return all;
    };
    for (std::uint32_t seed = 1; seed <= 6; seed++) EXPECT_EQ(play(seed, 1 / 60.f), play(seed, 1 / 30.f)) << seed;
}

// VARNEL_ROUNDS=5000 plays more of them. The player checks after every frame that no bubble is in two cells.
TEST(BubbleRoundsTest, RandomShotsAlwaysComeToAnEnd)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 20;
    BubblePlayer player(5);
    while (player.rounds < count) player.playRound(player.rounds % 2 == 0);
    EXPECT_GT(player.shots, count);
}

} // namespace
