#include "games/marble/SegmentUtils.hpp"
#include "games/marble/ShootBehavior.hpp"
#include "tests/games/marble/MarblePlayer.hpp"
#include <cstdlib>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sstream>

namespace {

// Chains as text: "RRG GY" are two blocks, each with the distance of its rear edge.
struct MarbleTest : testing::Test, MarblePlayer {
    MarbleTest() : MarblePlayer(1)
    {
        frameTime = 1 / 60.f;
        while (!round->isInputActive()) engine::step(frameTime);
        path->targetSpeed = 0.01f; // marbles move for a reason only
        game = GameSession::ActiveGame<MarbleGameSession>();
    }
    struct Chain {
        std::string colors;
        float start;
        float speed = 0;
    };
    void lay(const std::vector<Chain>& chains, bool keepsQueue = false)
    {
        path->Reset();
        path->marbleBlocks.front()->RecyclePathElements();
        if (!keepsQueue) path->pathColorQueue.clear();
        MarbleBlock* block = path->marbleBlocks.front().get();
        for (const Chain& chain : chains) {
            float place = chain.start + 25;
            for (const char letter : chain.colors) {
                MarbleElement& marble = MarbleSpawner::instance()->SpawnMarble(path);
                marble.setNamedColor(MarbleSpawner::instance()->GetNamedColor(colorOf(letter)));
                marble.setDistanceAlongPath(std::exchange(place, place + 50));
                if (&chain != &chains.front() && letter == chain.colors.front() && place == chain.start + 75)
                    block = &path->addBlockAfter(*block, marble);
                else
                    block->blockElements.emplace_back(marble);
            }
            block->startDistance = chain.start;
            block->speed = chain.speed;
            block->isFixedSpeed = true;
            block->PackElements();
        }
        engine::step(0);
    }
    static MarbleColor colorOf(char letter) { return MarbleColor(std::string_view("YRGB").find(letter)); }
    // A marble that strikes the element of that number in the block, from its front or rear side.
    void shoot(std::size_t block, std::size_t element, float side, char color)
    {
        MarbleElement& marble = MarbleSpawner::instance()->SpawnMarble(nullptr);
        marble.setNamedColor(MarbleSpawner::instance()->GetNamedColor(colorOf(color)));
        const PathElement& struck = *path->marbleBlocks[block]->blockElements[element];
        const float place = struck.pathPosition + side * path->GetDistanceAsPercent(struck.radius);
        marble.transform().setLocalPosition(path->spline->GetPoint(place, true, true));
        ASSERT_TRUE(round->AddElementToPath(*path->marbleBlocks[block], place, marble));
    }
    std::string chain() const
    {
        std::string all;
        for (const auto& block : path->marbleBlocks) {
            if (block->isEmpty()) continue;
            if (!all.empty()) all += " ";
            for (const auto& element : block->blockElements)
                all += element->isMarble() ? "YRGBW"[int(element->namedColor().name)] : '_';
        }
        return all;
    }
    std::shared_ptr<MarbleGameSession> game;
};

TEST_F(MarbleTest, AShotFindsItsPlaceAtBothEndsAndBetween)
{
    const std::tuple<std::size_t, float, const char*> cases[] = {
        {0, -1, "BRGY"}, {0, 1, "RBGY"}, {1, -1, "RBGY"}, {1, 1, "RGBY"}, {2, 1, "RGYB"}};
    for (const auto& [element, side, result] : cases) {
        lay({{"RGY", 1000}});
        shoot(0, element, side, 'B');
        wait(0.3f);
        EXPECT_EQ(chain(), result);
        EXPECT_FLOAT_EQ(path->marbleBlocks[0]->endDistance - path->marbleBlocks[0]->startDistance, 200);
    }
}

TEST_F(MarbleTest, ThreeVanishAndWhatLiesAheadWaitsOrComesBack)
{
    lay({{"RGGY", 1000}});
    shoot(0, 1, 1, 'G');
    wait(0.6f);
    EXPECT_EQ(chain(), "R Y") << "different ends stand still";
    EXPECT_EQ(game->score, 30);

    lay({{"RRGGR", 1000}});
    game->resetScore();
    shoot(0, 2, 1, 'G');
    wait(2);
    EXPECT_EQ(chain(), "") << "equal ends meet, and are a combo";
    EXPECT_EQ(game->score, 30 + 30 + 100);

    lay({{"GGY", 1000}}, true);
    path->pathColorQueue = {{{}, MarbleColor::red}, {{}, MarbleColor::green}, {{}, MarbleColor::green}};
    shoot(0, 0, 1, 'G');
    wait(0.2f);
    EXPECT_EQ(path->pathColorQueue.size(), 1u) << "those that would follow go, too";
}

TEST_F(MarbleTest, BlocksThatMeetInOneFrameBecomeTheRearmost)
{
    lay({{"RY", 1000, 600}, {"GB", 1101}, {"YR", 1200.9f}});
    wait(1 / 60.f);
    EXPECT_EQ(chain(), "RYGBYR");
    EXPECT_EQ(path->marbleBlocks.size(), 1u);
}

TEST_F(MarbleTest, SetsThatVanishMeanwhileLoseNothing)
{
    lay({{"YRRBBGGY", 1000}});
    shoot(0, 1, 1, 'R');
    shoot(0, 7, -1, 'G');
    wait(0.25f);
    shoot(0, 5, -1, 'B');
    wait(3);
    EXPECT_EQ(chain(), "YY");
    EXPECT_GE(game->score, 90);
}

TEST_F(MarbleTest, ChainsPayFromTheFifthLandingAndBreak)
{
    float before = 0;
    for (const float bonus : {0, 0, 0, 0, 100, 110}) {
        lay({{"YRRY", 1000}});
        shoot(0, 1, 1, 'R');
        wait(0.2f);
        EXPECT_EQ(game->playerChainBonus - before, bonus);
        before = game->playerChainBonus;
        wait(0.4f);
    }
    lay({{"YRRY", 1000}});
    shoot(0, 0, -1, 'B');
    wait(0.3f);
    EXPECT_EQ(game->chainCount, 0);
}

TEST_F(MarbleTest, GapsPayTheMoreTheNarrowerTheyAre)
{
    const std::pair<float, float> cases[] = {{90, 500},  {150, 500},   {200, 500}, {300, 375},
                                             {500, 125}, {590, 12.5f}, {900, 10}};
    for (const auto& [gap, points] : cases) {
        game->resetScore();
        EXPECT_TRUE(game->TryScoreGapBonus(2, gap));
        EXPECT_NEAR(game->score, 2 * points, 0.01f) << gap;
    }
    EXPECT_FALSE(game->TryScoreGapBonus(0, 100));

    lay({{"RR", 1000}, {"GG", 1250}});
    const float middle = (1100 + 1250) / 2 / path->length();
    EXPECT_FLOAT_EQ(path->TryGetGapSize(middle).value_or(0), 150);
    EXPECT_FALSE(path->TryGetGapSize(0.9f));
    const engine::Vec3 at = path->spline->GetPoint(middle, true, true);
    GapData gaps[1];
    EXPECT_EQ(path->TryFindGapsInPath(at * 0.8f, at * 1.2f, gaps), 1);
    EXPECT_EQ(SegmentUtils::SegmentIntersects({0, 0}, {10, 0}, {4, 5}, {4, -5}), engine::Vec2(4.5f, -0.5f));
    EXPECT_FALSE(SegmentUtils::SegmentIntersects({0, 0}, {10, 0}, {0, 1}, {10, 1}));
}

TEST_F(MarbleTest, AShotThroughTheInnerLapEarnsItsGap)
{
    const auto wayTo = [&](engine::Vec3 place) {
        float way = 0;
        while (engine::length(path->spline->GetPoint(way / path->length(), true, true) - place) > 1) way++;
        return way;
    };
    const float outer = wayTo({232, 0, 0}), inner = wayTo({157, 0, 0});
    lay({{"YRRY", outer - 100}, {"GB", inner - 175}, {"YG", inner + 75}});
    round->cannon->activeMarble->setNamedColor(MarbleSpawner::instance()->GetNamedColor(MarbleColor::red));
    tap({232, 0});
    wait(0.6f);
    EXPECT_EQ(chain(), "Y Y GB YG");
    EXPECT_EQ(game->playerGapShotBonus, 500);
}

TEST_F(MarbleTest, AClearedBoardPaysItsWayOnce)
{
    lay({{"RR", path->length() - 350 - 100}});
    shoot(0, 1, 1, 'R');
    wait(0.6f);
    round->requestPauseGame();
    EXPECT_FALSE(round->isInputActive());
    round->timeNow = 0.5f; // the clock runs out meanwhile
    wait(8);
    ASSERT_TRUE(isShowingSummary());
    EXPECT_EQ(game->pathBonus, 400);
    EXPECT_EQ(game->score, 30 + 400);
    EXPECT_EQ(engine::Store::getInt("HIGHSCORE_marble"), 430);
}

// The summary comes while most of the stars are still due: they belong to the score it shows, and to no other.
TEST_F(MarbleTest, NothingScoresBehindTheSummary)
{
    lay({{"RR", 300}});
    shoot(0, 1, 1, 'R');
    wait(0.6f);
    round->timeNow = 0.1f;
    while (!isShowingSummary()) wait(0.1f);
    const float shown = game->score;
    EXPECT_EQ(shown, 30 + 100 * std::trunc((path->length() - 425 - 50) / 60));
    wait(6);
    EXPECT_EQ(game->score, shown);
}

TEST_F(MarbleTest, ASetVanishesForGoodOnlyWhilePlayIsOn)
{
    lay({{"RR", 1000}});
    shoot(0, 1, 1, 'R');
    wait(0.3f);
    round->requestPauseGame();
    wait(5);
    EXPECT_EQ(game->pathBonus, 0) << "behind a dialog";
    round->requestUnpauseGame();
    while (!isShowingSummary()) wait(0.1f);
    EXPECT_GT(game->pathBonus, 0);
}

TEST_F(MarbleTest, WhoeverIsCalledAwayLosesNothing)
{
    round->scoreSummaryView->object().setActive(true);
    round->confirmEndGame(2);
    wait(5);
    round->scoreSummaryView->newGame();
    wait(1.5f); // in the rush
    for (const float later : {0.f, 1.5f, 0.1f}) {
        wait(later);
        if (round->isInputActive()) tap({200, 0}); // a shot in the air
        const auto count = [&] {
            int all = 0;
            path->forEachElement([&](auto&, auto&) { all++; });
            return all;
        };
        wait(0.05f);
        const int before = count();
        const float place = path->marbleBlocks.back()->endDistance;
        engine::setAppPaused(true);
        engine::setAppPaused(false);
        wait(2);
        EXPECT_EQ(count(), before);
        EXPECT_EQ(path->marbleBlocks.back()->endDistance, place);
        round->requestUnpauseGame();
        wait(0.4f);
        EXPECT_GT(path->marbleBlocks.back()->endDistance, place);
    }
}

TEST(MarbleRoundsTest, ASeedAlwaysBringsTheSameMarbles)
{
    // clang-format off
    const std::vector<std::uint32_t> supplies = {
        0x15f17109, 0x135218b2, 0xf339310b, 0x48712061, 0x97e70e4a, 0x01bda3db, 0x048e4662, 0x23d294c3, 0x6a60e913, 0x1afa6bf6,
        0xcc587778, 0xf40ff20c, 0x76706ed2, 0xa2795cb3, 0x5721b9ed, 0x9aad78bc, 0xb14a395c, 0x13e81ccb, 0xaf9ed846, 0x6d31cc0d,
        0xa87045e9, 0x6205aa72, 0x34995cb3, 0x3a9b3eeb, 0xe3243ad4, 0x9b07e8de, 0xedbcac57, 0x168fedfa, 0x03e3c9f0, 0xc56c7850,
        0x42ae7cac, 0x54cfdc8e, 0xb46c249f, 0x1c395331, 0x9f0a7de2, 0x70e2e07e, 0x3037eea1, 0x2579ad49, 0x6c0f8e79, 0x987b223b,
        0x421bd2b8, 0xc579a2a0, 0x5b4ef3e3, 0x3fa38af6, 0x4c18a61f, 0x16c16e26, 0x1b2e471f, 0xc5af9a2d, 0x7ef1c84c, 0x337fe566,
        0x4ca2858e, 0x1c90a730, 0x56975de1, 0x38702e4b, 0x9efd0f48, 0xd6f1b0ca, 0x181046b8, 0xab17e401, 0x64d8e741, 0x75bb3fef,
        0x49b651a0, 0x1e464e25, 0x0e279b4d, 0x28116a6d, 0xade653cc, 0xb2b538e6, 0xa31f74cd, 0x09c35eed, 0x69c7929e, 0x209f5240,
        0x8f36f0b2, 0xf1368824, 0x587185bf, 0x02757083, 0xd29f3b34, 0x53dc94c4, 0x090b0e50, 0x362e1593, 0xdbd43384, 0x4ac58f78,
        0xbbc3e3f5, 0x3a15b4ff, 0x0218cc8d, 0xc49c0406, 0x43784f3a, 0x7309bba4, 0x7b54b49c, 0x1e868f35, 0xe78a49f2, 0x2efe1b3b,
        0x198e5ca1, 0x80bbae67, 0x843a7ce7, 0xc2c8fb38, 0x30f20f74, 0x467e0b89, 0xda474cca, 0x04028336, 0xf1b1cba8, 0x3f77704e,
        0x77d3637a, 0xbf996d9b, 0x266debcc, 0xb5f3eef5, 0x0ad21ec1, 0x6afeb48e, 0x67889be5, 0xe474dd14, 0x14b610e0, 0xaddb6518,
        0x1c07bcca, 0x15e83cb3, 0x8c061c6e, 0x27814e87, 0x144cc6f7, 0x247edefe, 0x5ec96a48, 0xdb5c19e5, 0xc9939c46, 0xeba864c1,
        0x90b4a3f4, 0x2d12e89b, 0xb9268a20, 0xa8355db9, 0xefc8b489, 0xe9df0aba, 0x7fd26569, 0xfbd71067, 0x04d497b1, 0xe9a0f7a9,
        0x9992346e, 0xd4169ab9, 0xaf207c83, 0xeb739537, 0x7eca3749, 0x02fd4648, 0x0cb89c41, 0x05776d3d, 0x1b786077, 0xa9e489fa,
        0xedb79e54, 0x238797c4, 0x99846be4, 0xb3fb18ab, 0x006e62c4, 0x90ebcaa7, 0x2a3c5c3b, 0x87a9e8a4, 0xce2ae473, 0x2055e32e,
        0x672559d8, 0xeb433da3, 0x5282b84e, 0x5acbcc0b, 0xb019f6e7, 0x24b1a9f8, 0x91296daa, 0xef4d009f, 0x818e398c, 0x698df9b3,
        0x210eda8d, 0x57dd0669, 0x5a602e98, 0xb498d83f, 0x5380c68e, 0xd0cba6a4, 0x88f88865, 0xa9ca74e1, 0x48d7a0f7, 0xb27e6f8a,
        0xa653448b, 0x777b6b6d, 0x2f16253e, 0x6b191301, 0xb059af9f, 0x39bbe883, 0x2b5eed9b, 0x441d8227, 0xd4dc938a, 0x2a717abe,
        0x76e7697e, 0x65525ee0, 0xdd822da2, 0xc19fd4e3, 0x2c29d5e3, 0x50308f8b, 0x43de4acb, 0x3b6620e3, 0xbdfa2ab2, 0xa93d8070,
        0xa5046351, 0x23898d22, 0x1cfb7ce7, 0xefb78d0f, 0x311a28e4, 0x272139c1, 0x7c8856e5, 0x00500b1d, 0x623a6560, 0xe249c584,
    };
    // clang-format on
    std::vector<std::uint32_t> found;
    for (std::uint32_t seed = 1; seed <= 200; seed++) {
        MarblePlayer player(seed);
        engine::step(0);
        std::uint32_t hash = 2166136261;
        const auto add = [&](const NamedColor& color) { hash = (hash ^ std::uint32_t(color.name)) * 16777619; };
        for (const NamedColor& color : player.path->pathColorQueue) add(color);
        for (const NamedColor& color : player.round->cannon->hopperColorQueue) add(color);
        found.push_back(hash);
    }
    if (found == supplies) return;
    std::string list;
    for (std::size_t i = 0; i < found.size(); i++)
        list += fmt::format("{}0x{:08x},", i % 10 ? " " : "\n        ", found[i]);
    ADD_FAILURE() << "the marbles are now:" << list;
}

// VARNEL_ROUNDS=1000 plays more of them.
TEST(MarbleRoundsTest, EveryRoundEnds)
{
    const char* wanted = std::getenv("VARNEL_ROUNDS");
    const int count = wanted ? std::atoi(wanted) : 6;
    int cleared = 0;
    float best = 0;
    MarblePlayer player(3);
    for (int i = 0; i < count; i++) {
        player.playRound(1.3f, 0);
        const auto game = GameSession::ActiveGame<MarbleGameSession>();
        cleared += game->pathBonus > 0;
        best = std::max(best, game->score);
        player.playRound(2.5f, 3);
    }
    EXPECT_GE(cleared * 2, count) << "a good eye clears most boards";
    EXPECT_GT(best, 4000);
    player.playRound(0, 0);
}

} // namespace
