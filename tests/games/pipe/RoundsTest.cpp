#include "engine/draw/Graphics.hpp"
#include "frame/GameTimerView.hpp"
#include "games/pipe/PipeTrainingProgressModel.hpp"
#include "games/pipe/PipeTrainingSummary.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

// clang-format off
const std::vector<std::uint32_t> fingerprints = {
    0x4b370c2c, 0x50b995eb, 0xc4b18bc7, 0x9848d0cb, 0x1f8425d0, 0x161215d3, 0x7f80f0be, 0xcae552d6, 0x9f44caab, 0x8a060a1b,
    0x12dca62e, 0xa8b92f77, 0x047844b3, 0x99e18b0e, 0x7570feae, 0xe76ba7d1, 0xf9c1a7b8, 0xfe51c009, 0x2805a65c, 0x599b4ee8,
    0xe517219f, 0x3e7a94f5, 0xccc71780, 0xb18e99a3, 0x0103ada9, 0xbd2e5bab, 0x1acb6220, 0x4743b8f6, 0x802f9100, 0x4fec62b3,
    0x2779f27f, 0x1a0c4dc4, 0x063071b2, 0x31d68a21, 0xaee41970, 0xbd963a38, 0x5948350a, 0x62cd2a68, 0x872febd0, 0xd6d8dc02,
    0x5208ea7d, 0xf96d93b0, 0x6e67fbd2, 0xf0ecb5ee, 0x835bf448, 0x46871baf, 0x610a605e, 0x30efc5b6, 0x5f3438b0, 0x348f44bd,
    0xccbef373, 0x33858093, 0xd717e816, 0xf1f8f30e, 0x63c57c40, 0x69e9a512, 0x92ca2a62, 0x9b02d8bb, 0x54b34bdd, 0x3a6cfed7,
    0x7ad70d9a, 0x95e0c2ea, 0x8b5f2937, 0x3d66c1b6, 0x1980654d, 0x8c7fd14f, 0x3ba4a02b, 0xd2487378, 0x30cc734d, 0x6a77af8c,
    0x11b8655c, 0x1396bf14, 0xc4ff2fbe, 0x191937a3, 0x9b156e82, 0x3c2ec7a3, 0x363def32, 0xa36b6c05, 0x6c0d2564, 0x4c95c04d,
    0x61006bb8, 0xfe2c74fe, 0xbde124c4, 0x975e4c8f, 0x7af185ae, 0x4634dd2a, 0x8da6ef11, 0xee1069e9, 0xf60574cd, 0x6b0a8db3,
    0x5e38775a, 0x0a9ccb37, 0x99bfd798, 0x6a70cc74, 0x4d0b5bb5, 0x361079fd, 0x43a3e423, 0x611da2bf, 0x7f4f8730, 0x65f44ea6,
    0xc9602c43, 0x810d4255, 0x46eba1fe, 0x84691c95, 0x13265524, 0xe898cc54, 0xa31a644b, 0xc124720e, 0x23f3618e, 0xfe44fb78,
    0xabc0cb10, 0xb7bb8958, 0x3b8f3c40, 0x10f21f22, 0x323f134a, 0x6d00f6aa, 0xd7111548, 0xb16dd96c, 0xcb265259, 0x76b16cf6,
    0x7a6081cd, 0x8bac6234, 0x90a4b42d, 0xbeba59b8, 0x420fc54f, 0x10db3cf0, 0x5ff05a56, 0xd17de00b, 0x3c354ea6, 0x0592929b,
    0x346f8216, 0x7c690483, 0xe3efa0a5, 0x6ad9c3ee, 0x77127961, 0xda1b8f3f, 0xe5ca5421, 0xf3fe9744, 0xbaf18cbe, 0x9fd445fd,
    0x0c062816, 0x63c7e45f, 0xcc4cf223, 0x68cf8dde, 0x8ed2110d, 0x2edd00ff, 0xf4d9a320, 0x93e1fea7, 0x285973f7, 0x387ef979,
    0x785293f4, 0xe2e4e2b6, 0x73504f17, 0x505c60b3, 0xb35f25da, 0x34799cd0, 0xd716a0f7, 0x10c8a69d, 0x2ef66d9b, 0xe39d8377,
    0x8da8244d, 0xc10a0f51, 0x4c438906, 0xb0486e36, 0xf2cd9e85, 0x76b3cbfa, 0xa5e9b1e7, 0x8369620c, 0x3741339a, 0x223c5d9b,
    0x86435f12, 0x6a61e070, 0xdb959bff, 0xe36ae9ca, 0x324d39cd, 0xfe2eb8e1, 0xcca7ae67, 0xcd3c71ef, 0x82a72637, 0x77d4085b,
    0x1854ab0c, 0x8ea75ed5, 0x3ff0e7ff, 0x56a9164b, 0x7cc194dd, 0x47959ec6, 0x81d24f3a, 0x56eed5ed, 0x6b9702c6, 0xdc4d47fe,
    0x7a7804f4, 0x43582c6b, 0x31fbbbab, 0x6bc20136, 0x4ac29b90, 0xda92617e, 0xce3accb2, 0x9aff745b, 0x4e35fa37, 0xd9bbe669,
};
// clang-format on

std::string describe(const engine::Component& part, std::size_t which = 0)
{
    engine::Description values;
    part.describe(values);
    return values.values[which].second;
}

class PipeRoundsTest : public testing::Test {
protected:
    void open(std::uint32_t seed = 7, engine::SceneBuilder scene = buildPipeGame) { player.emplace(seed, scene); }
    std::string title() const { return player->controller->scoreSummaryView->windowTitle->text; }
    bool waitForSummary(float within = 30)
    {
        return player->until([&] { return player->isShowingSummary(); }, within);
    }
    void closePath()
    {
        ASSERT_TRUE(player->beginStage());
        while (!player->isPathClosed()) ASSERT_TRUE(player->layWhenReady());
    }

    // Over the bridge and back below it: the way that the third training level asks for.
    void layLoop()
    {
        ASSERT_TRUE(player->beginStage());
        for (const auto& [panel, cell] :
             {std::pair{"0", "1,2"}, {"1", "2,2"}, {"2", "3,2"}, {"0", "3,1"}, {"1", "2,1"}}) {
            ASSERT_TRUE(player->until([&] { return player->mayPlay(); }, 3));
            player->drag(panel, cell);
        }
    }

    std::optional<PipePlayer> player;
};

// START, END and the first six pieces of all three stages.
std::uint32_t fingerprint(std::uint32_t seed, float frameTime)
{
    PipePlayer player(seed);
    player.frameTime = frameTime;
    std::uint32_t hash = 2166136261;
    const auto add = [&hash](const std::string& text) {
        for (const char letter : text) hash = (hash ^ std::uint32_t(letter)) * 16777619;
    };
    for (int stage = 0; stage < 3; stage++) {
        if (!player.beginStage()) throw std::runtime_error("the stage doesn't begin");
        add(describe(*player.grid));
        add(describe(*player.rack));
        for (int i = 0; i < 3; i++) player.layWhenReady();
        add(describe(*player.rack));
        while (!player.isPathClosed()) player.layWhenReady();
        if (stage < 2) player.finishStage();
    }
    return hash;
}

// Both players of a match must get the same stages, whatever their program was built with: these numbers never change.
TEST_F(PipeRoundsTest, ASeedAlwaysGivesTheSameStages)
{
    constexpr std::uint32_t count = 200;
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= count; seed++) found.push_back(fingerprint(seed, 1 / 20.f));
    if (found == fingerprints) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n    ", found[i]);
    ADD_FAILURE() << "the stages are now:" << list;
}

TEST_F(PipeRoundsTest, TheFrameRateDoesntChangeTheStages)
{
    for (std::uint32_t seed = 1; seed <= 3; seed++) EXPECT_EQ(fingerprint(seed, 1 / 60.f), fingerprints[seed - 1]);
}

TEST_F(PipeRoundsTest, ASimplePlayerClearsThreeStages)
{
    open();
    for (int stage = 0; stage < 3; stage++) {
        closePath();
        const float speed = player->controller->fillController->speedBase;
        EXPECT_EQ(speed, 1 + 0.5f * float(stage));
        ASSERT_TRUE(player->finishStage());
    }
    ASSERT_TRUE(waitForSummary());
    EXPECT_EQ(title(), "Game Complete");
    EXPECT_EQ(player->controller->scoreSummaryView->timeSubtext->text, "3 cleared");
}

TEST_F(PipeRoundsTest, ASpillInTheSecondStageEndsTheRound)
{
    open();
    closePath();
    ASSERT_TRUE(player->finishStage());
    ASSERT_TRUE(player->beginStage());
    ASSERT_TRUE(waitForSummary());
    EXPECT_EQ(title(), "Out of Moves");
    EXPECT_EQ(player->controller->scoreSummaryView->timeSubtext->text, "1 cleared");
}

// The water of the first stage waits at the gap; the clock waits for the first move.
TEST_F(PipeRoundsTest, HandsOffTheClockEndsTheRound)
{
    open();
    ASSERT_TRUE(player->beginStage());
    player->wait(60);
    EXPECT_EQ(player->controller->getTimeNow(), 180);
    player->drag("0", "0"); // lifted and let go
    player->wait(170);
    EXPECT_FALSE(player->isShowingSummary());
    ASSERT_TRUE(waitForSummary(15));
    EXPECT_EQ(title(), "Time's Up");
    EXPECT_EQ(player->controller->scoreSummaryView->timeSubtext->text, "0 cleared");
}

TEST_F(PipeRoundsTest, AfterTheClockTheWaterRunsOnAndTheStageCounts)
{
    open();
    closePath();
    player->controller->timeNow = 0.1f;
    player->pressAnyPiece(); // held when the clock runs out
    ASSERT_EQ(player->controller->inPlayPanel->childCount(), 1u);
    player->wait(1);
    EXPECT_FALSE(player->controller->isInputActive());
    EXPECT_EQ(player->controller->inPlayPanel->childCount(), 0u);
    player->release();
    engine::setAppPaused(true); // and the player is called away
    engine::setAppPaused(false);
    player->wait(5);
    EXPECT_FALSE(player->isShowingSummary());
    player->controller->requestUnpauseGame();
    ASSERT_TRUE(waitForSummary());
    EXPECT_EQ(title(), "Time's Up");
    EXPECT_EQ(player->session->stage, 1);
    EXPECT_GT(player->session->score, 400);
}

TEST_F(PipeRoundsTest, APieceHeldWhenEndIsReachedGoesBack)
{
    open();
    closePath();
    ASSERT_TRUE(player->until([&] { return player->mayPlay(); }, 3));
    player->controller->requestFastForward();
    const std::size_t inRack = player->rack->shapes.size();
    player->pressAnyPiece();
    player->move("3,3");
    ASSERT_TRUE(player->until([&] { return !player->controller->isInputActive(); }, 20));
    player->release();
    player->wait(1);
    EXPECT_EQ(player->rack->shapes.size(), inRack);
    for (const auto& shape : player->rack->shapes) EXPECT_EQ(shape->getState(), PipeShape::ShapeState::Ready);
}

// Time stands still while the tally is made, however long the player is away.
TEST_F(PipeRoundsTest, LeavingTheProgramDuringTheTallyLosesNothing)
{
    const auto play = [this](bool isAway) {
        open();
        closePath();
        player->controller->requestFastForward();
        EXPECT_TRUE(player->until([&] { return player->session->score > 150; }, 20));
        player->wait(3);
        if (isAway) {
            engine::setAppPaused(true);
            engine::setAppPaused(false);
            player->wait(20);
            EXPECT_EQ(player->session->stage, 0);
            player->controller->requestUnpauseGame();
        }
        const float time = player->controller->getTimeNow();
        EXPECT_TRUE(player->until([&] { return player->session->stage == 1; }, 20));
        player->wait(5);
        EXPECT_EQ(player->controller->getTimeNow(), time);
        EXPECT_TRUE(player->beginStage());
        return player->session->score;
    };
    EXPECT_EQ(play(false), play(true));
}

TEST_F(PipeRoundsTest, ALostRoundStaysLost)
{
    open();
    closePath();
    ASSERT_TRUE(player->finishStage());
    ASSERT_TRUE(player->beginStage());
    ASSERT_TRUE(player->until([&] { return !player->controller->isInputActive(); }, 30));
    engine::setAppPaused(true);
    engine::setAppPaused(false);
    player->controller->audioPanelShown();
    player->controller->audioPanelHidden();
    player->controller->requestFastForward();
    EXPECT_FALSE(player->controller->pauseGameDialog->shown);
    EXPECT_FALSE(player->controller->isInputActive());
    ASSERT_TRUE(waitForSummary(10));
}

TEST_F(PipeRoundsTest, AnotherRoundBeginsWithTheFirstStage)
{
    open();
    closePath();
    ASSERT_TRUE(player->finishStage());
    ASSERT_TRUE(player->beginStage());
    player->controller->confirmEndGame(2);
    ASSERT_TRUE(player->until(
        [&] { return player->controller->scoreSummaryView->newGame(), !player->isShowingSummary(); }, 20));
    ASSERT_TRUE(player->beginStage());
    EXPECT_EQ(player->session->score, 0);
    EXPECT_EQ(player->session->stage, 0);
    EXPECT_EQ(player->controller->fillController->speedBase, 1);
    EXPECT_EQ(player->controller->getTimeNow(), 180);
    EXPECT_EQ(describe(*player->rack, 1), "3");
}

TEST_F(PipeRoundsTest, TheTrainingCanBeDone)
{
    open(3, buildPipeTrainingGame);
    auto& progress = PipeTrainingProgressModel::instance();
    auto& summary = *player->controller->trainingSummaryView;
    ASSERT_TRUE(player->beginStage());
    player->controller->confirmEndGame(2);
    EXPECT_EQ(summary.goalResultText->text, "NOPE");
    ASSERT_TRUE(player->until([&] { return summary.newGame(), !player->isShowingSummary(); }, 20));
    for (int level = 0; level < PipeTrainingProgressModel::levelMax; level++) {
        SCOPED_TRACE(level);
        EXPECT_EQ(PipeTrainingModel::currentStage, level);
        player->leastPipes = level < 3 ? 0 : 13;
        if (level == 2)
            layLoop();
        else
            closePath();
        ASSERT_TRUE(waitForSummary(300)); // where Fast doesn't go on by itself the water takes its time
        EXPECT_EQ(summary.goalResultText->text, "SUCCESS");
        EXPECT_EQ(summary.windowTitle->text, "Goal Complete");
        EXPECT_TRUE(progress.isComplete(level));
        const bool isLast = level == PipeTrainingProgressModel::levelMax - 1;
        ASSERT_TRUE(player->until([&] { return summary.saveGame(), isLast || !player->isShowingSummary(); }, 20));
    }
}

// A player who taps and drags anything at any time. VARNEL_ROUNDS=5000 plays more of them.
TEST_F(PipeRoundsTest, RandomPlayAlwaysComesToAnEnd)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 20;
    open(5);
    for (int i = 0; i < count; i++) player->playAtRandom();
}

} // namespace
