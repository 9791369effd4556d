/*
 * Lays marble chains of known colours and distances on the path of a running round, strikes them
 * with shots and checks what is left, what it pays and when the round ends. The fixture starts a
 * seeded round and steps it until input opens; a test then lays chains, shoots at an element or
 * taps the screen, lets time pass and reads the path back as text. Laying wipes the path but not
 * the session, so bonuses and the chain count carry over between layouts of one test. The second
 * suite builds its own players and follows supplies and whole rounds.
 */
#include "games/marble/board/MarbleDebugView.hpp"
#include "games/marble/board/MarbleFx.hpp"
#include "games/marble/board/SegmentUtils.hpp"
#include "games/marble/board/ShootBehavior.hpp"
#include "games/marble/round/MarbleScoreSummaryView.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/marble/MarblePlayer.hpp"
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
    // Builds the chains from rear to front: the first fills the block left by the reset, a later
    // one opens its own block ahead. Marbles are 50 wide and placed by their centres, so "RGY" at
    // 1000 sits at 1025, 1075 and 1125 and ends at 1150. A later chain needs at least one letter,
    // or its start and speed would go to the block before it.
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
                // The place has already moved on by 50 here, so start + 75 holds only right after
                // a chain's first marble. That keeps a repeated letter, as in "RRG", from opening
                // another block.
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
    // The letter's index becomes the colour's value, and chain() turns it back through a string of
    // the same order, so the two must agree: R is 1 in both. Other letters have no index.
    static MarbleColor colorOf(char letter) { return MarbleColor(std::string_view("YRGB").find(letter)); }
    // A marble that strikes the element of that number in the block, from its front or rear side.
    void shoot(std::size_t block, std::size_t element, float side, char color)
    {
        MarbleElement& marble = MarbleSpawner::instance()->SpawnMarble(nullptr);
        marble.setNamedColor(MarbleSpawner::instance()->GetNamedColor(colorOf(color)));
        const PathElement& struck = *path->marbleBlocks[block]->blockElements[element];
        // A side of 1 is the front, -1 the rear; one radius from the centre is where two marbles
        // touch. The radius is a distance but positions are fractions of the path, hence the
        // conversion.
        const float place = struck.pathPosition + side * path->GetDistanceAsPercent(struck.radius);
        marble.transform().setLocalPosition(path->spline->GetPoint(place, true, true));
        // A failed assertion leaves this helper only; the test that called it goes on.
        ASSERT_TRUE(round->AddElementToPath(*path->marbleBlocks[block], place, marble));
    }
    float wayTo(engine::Vec3 place) const
    {
        // Walks up from the path's start one unit at a time to the first point within 1 of the
        // place. The place must lie on the path, or the walk has no end.
        float way = 0;
        while (engine::length(path->spline->GetPoint(way / path->length(), true, true) - place) > 1) way++;
        return way;
    }
    void load(char color)
    {
        // Recolours the marble already in the cannon, so the next tap fires this colour whatever
        // the seed has dealt.
        round->cannon->activeMarble->setNamedColor(MarbleSpawner::instance()->GetNamedColor(colorOf(color)));
    }
    std::string chain() const
    {
        std::string all;
        for (const auto& block : path->marbleBlocks) {
            // An empty block adds neither letters nor a space, so a space in the result stands
            // between two blocks that hold something.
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
    // Ahead of one marble and behind the next is the same place: {0, 1} and {1, -1} both give
    // "RBGY".
    const std::tuple<std::size_t, float, const char*> cases[] = {
        {0, -1, "BRGY"}, {0, 1, "RBGY"}, {1, -1, "RBGY"}, {1, 1, "RGBY"}, {2, 1, "RGYB"}};
    for (const float start : {-20, 1000}) // the first: the rearmost one is still half in the gate
        for (const auto& [element, side, result] : cases) {
            lay({{"RGY", start}});
            shoot(0, element, side, 'B');
            wait(0.3f);
            EXPECT_EQ(chain(), result) << start;
            // Four marbles of 50 must fill 200, with neither gap nor overlap once the newcomer has
            // settled.
            EXPECT_FLOAT_EQ(path->marbleBlocks[0]->endDistance - path->marbleBlocks[0]->startDistance, 200);
        }
}

// The next lap may be nearer to where it strikes than the marble's own.
TEST_F(MarbleTest, AShotLandsOnTheSideThatItStrikes)
{
    // Each pair is the x at which a lap crosses the axis and whether marbles climb there. At 235
    // they climb, so a tap 30 above lands ahead and gives "YB", one 30 below gives "BY"; at 291 it
    // is the other way round.
    constexpr std::pair<float, bool> ways[] = {{291, false}, {235, true},   {179, false},
                                               {-179, true}, {-235, false}, {-291, true}};
    for (const auto& [x, leadsUp] : ways)
        for (const float y : {-30, 30}) {
            // A chain starts at its rear edge, so 25 less puts the marble's centre right on the
            // axis.
            lay({{"Y", wayTo({x, 0, 0}) - 25}});
            load('B');
            tap({x, y});
            wait(0.6f);
            EXPECT_EQ(chain(), leadsUp == (y > 0) ? "YB" : "BY") << x << ", " << y;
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
    // Once the three G are gone, the R ahead rolls back to the two R behind and makes a second
    // set. Each set pays 30 and the combo 100 more.
    shoot(0, 2, 1, 'G');
    wait(2);
    EXPECT_EQ(chain(), "") << "equal ends meet, and are a combo";
    EXPECT_EQ(game->score, 30 + 30 + 100);

    lay({{"GGY", 1000}}, true);
    path->pathColorQueue = {{{}, MarbleColor::red}, {{}, MarbleColor::green}, {{}, MarbleColor::green}};
    // The third G completes a set that reaches the chain's rear end, where the queue would go on
    // with more green. Both queued greens must go with it, which leaves the red.
    shoot(0, 0, 1, 'G');
    wait(0.2f);
    EXPECT_EQ(path->pathColorQueue.size(), 1u) << "those that would follow go, too";

    lay({{"GGY", 1000}, {"RR", 2000}});
    // A pair is enough for this call, and it takes the rearmost one: GG goes, RR farther ahead
    // stays.
    round->ClearFirstSet();
    wait(0.6f);
    EXPECT_EQ(chain(), "Y RR");
}

// The chain goes on pushing them until they are gone.
TEST_F(MarbleTest, ASetThatVanishesAtTheHoleDoesNotFallIntoIt)
{
    path->targetSpeed = 100;
    // Three marbles take 150, so the front edge starts 50 short of the end. At speed 100 the chain
    // covers 80 in the 0.8 seconds waited, enough to reach the hole if the set were still there.
    lay({{"YRR", path->length() - 25 - 175, 100}});
    shoot(0, 1, 1, 'R');
    wait(0.8f);
    EXPECT_EQ(game->score, 30);
    EXPECT_EQ(chain(), "Y");
    EXPECT_TRUE(round->isInputActive());
}

// They have been pushed back out of the gate.
TEST_F(MarbleTest, WhoComesBackToOthersDoesNotJumpToThem)
{
    constexpr float speed = -300;
    lay({{"Y", -150}, {"RGRG", 160, speed}});
    const PathElement& front = *path->marbleBlocks.back()->GetLastElement();
    // The front centre starts at 335 and loses 5 a frame. By 80 the chain's rear edge has come
    // down from 160 to -95, still just ahead of the waiting marble's front edge at -100, so no
    // frame of this loop may show a larger step.
    for (float before = front.distanceAlongPath(); before > 80; before = front.distanceAlongPath()) {
        engine::step(frameTime);
        ASSERT_NEAR(front.distanceAlongPath(), before + speed * frameTime, 0.1f);
    }
}

TEST_F(MarbleTest, NeighboursTouch)
{
    lay({{"RGY", 1000}});
    const auto& elements = path->marbleBlocks[0]->blockElements;
    PathElement& marble = MarbleSpawner::instance()->SpawnMarble(path);
    // The spare marble belongs to no block, so it can be put on top of the neighbours to compare
    // positions.
    marble.PositionBeforeElementOnPath(*elements[1]);
    EXPECT_FLOAT_EQ(marble.pathPosition, elements[0]->pathPosition);
    marble.PositionAfterElementOnPath(*elements[1]);
    EXPECT_FLOAT_EQ(marble.pathPosition, elements[2]->pathPosition);
}

TEST_F(MarbleTest, ASecondOneOfWhatAllAskGoesAgain)
{
    const auto& spawner = *MarbleSpawner::instance();
    engine::newObject("Second").add<MarbleGameController>();
    engine::newObject("Second").add<MarbleSpawner>();
    engine::newObject("Second").add<MarbleFx>();
    engine::step(frameTime);
    engine::step(frameTime);
    // All three share one name, so finding nothing proves that each of them is gone.
    EXPECT_EQ(engine::findObject("Second"), nullptr);
    EXPECT_EQ(MarbleSpawner::instance(), &spawner);
    EXPECT_EQ(IMarbleGameDelegate::instance(), round.get());
}

TEST_F(MarbleTest, BlocksThatMeetInOneFrameBecomeTheRearmost)
{
    // At speed 600 the rear chain moves 10 in a frame: its front edge goes from 1100 past the next
    // one's rear at 1101, which in turn touches the last. One frame must therefore join all three,
    // and no three neighbours are equal, so none vanish.
    lay({{"RY", 1000, 600}, {"GB", 1101}, {"YR", 1200.9f}});
    wait(1 / 60.f);
    EXPECT_EQ(chain(), "RYGBYR");
    EXPECT_EQ(path->marbleBlocks.size(), 1u);
}

TEST_F(MarbleTest, SetsThatVanishMeanwhileLoseNothing)
{
    lay({{"YRRBBGGY", 1000}});
    shoot(0, 1, 1, 'R');
    // Indices count the marbles shot in before. With the red the block reads YRRRBBGGY, so 7 is
    // the second G; later 5 is the second B, as the vanishing reds still hold their places.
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
    // The bonus adds up in the session, hence the difference: four landings pay nothing, the fifth
    // 100, the sixth 110. The blue shot afterwards completes no set and so ends the chain.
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
    // Up to 200 a gap pays the full 500, then the pay falls in a line towards 600: a gap of 300
    // gives 500 * (600 - 300) / 400 = 375. Very wide ones still pay 10. The first argument
    // multiplies this, and with 0 nothing is scored.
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
    GapData gaps[2];
    // Scaling the point by 0.8 and 1.2 gives a line from the board's middle outwards that crosses
    // the path at the gap.
    EXPECT_EQ(path->TryFindGapsInPath(at * 0.8f, at * 1.2f, gaps), 1);
    EXPECT_EQ(SegmentUtils::SegmentIntersects({0, 0}, {10, 0}, {4, 5}, {4, -5}), engine::Vec2(4.5f, -0.5f));
    EXPECT_FALSE(SegmentUtils::SegmentIntersects({0, 0}, {10, 0}, {0, 1}, {10, 1}));
}

TEST_F(MarbleTest, AShotThroughTheInnerLapEarnsItsGap)
{
    const float outer = wayTo({235, 0, 0}), inner = wayTo({179, 0, 0});
    // The red pair's middle lies exactly on the outer crossing. On the inner lap the chains end 75
    // before and start 75 after the crossing, so the shot passes a gap of 150, which pays the full
    // 500.
    lay({{"YRRY", outer - 100}, {"GB", inner - 175}, {"YG", inner + 75}});
    load('R');
    tap({235, 0});
    wait(0.6f);
    EXPECT_EQ(chain(), "Y Y GB YG");
    EXPECT_EQ(game->playerGapShotBonus, 500);
}

TEST_F(MarbleTest, TheTimeThatIsLeftIsAPartOfAThousand)
{
    EXPECT_EQ(game->scoreBonusTime(75, 300), 250);
    EXPECT_EQ(game->score, 250);
}

TEST_F(MarbleTest, TheSummaryCanTellItsEndsApart)
{
    using Reason = GameSession::EndGameReason;
    auto& summary = dynamic_cast<MarbleScoreSummaryView&>(*round->scoreSummaryView);
    const std::tuple<Reason, int, const char*> cases[] = {{Reason::Complete, 0, "Game Complete"},
                                                          {Reason::NoMoves, 2, "Out of Cards"},
                                                          {Reason::NoMoves, 3, "Out of Moves"},
                                                          {Reason::Timeout, 0, "Time's Up"},
                                                          {Reason::Manual, 0, "Game Over"}};
    for (const auto& [reason, strikes, title] : cases) {
        // Running out of moves has two titles, and only the number of strikes tells them apart.
        summary.setTitle(reason, strikes);
        EXPECT_EQ(summary.windowTitle->text, title);
    }
}

TEST_F(MarbleTest, ItsLinesComeOnRequestOnly)
{
    const auto& lines = *engine::findComponent<MarbleDebugView>();
    lay({{"RGY", 1000}});
    PathElement& marble = *path->marbleBlocks[0]->blockElements[1];
    marble.debugHighlightFrames = 1;
    wait(0.1f);
    EXPECT_TRUE(lines.mesh.vertices.empty());
    engine::InputFeed::pressDebug();
    engine::step(frameTime);
    // This frame still holds the circle, as the highlight's one frame wasn't used up while the
    // lines were off. The next has only the marks along the chain: at 0, 20 and so on to 140 that
    // makes 8, with 4 vertices each.
    const std::size_t first = lines.mesh.vertices.size();
    EXPECT_EQ(marble.debugHighlightFrames, 0);
    engine::step(frameTime);
    EXPECT_LT(lines.mesh.vertices.size(), first) << "without the circle";
    EXPECT_EQ(lines.mesh.vertices.size(), 4 * 8) << "every 20 of its 150";
}

TEST_F(MarbleTest, AClearedBoardPaysItsWayOnce)
{
    // With the third marble the front centre is 325 before the end. The way pays 100 for each full
    // 60 beyond the first 50: (325 - 50) / 60 is 4.58, so 400.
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

TEST_F(MarbleTest, WhoEndsTheRoundWhileTheLastSetVanishesIsPaidTheWay)
{
    lay({{"RR", path->length() - 350 - 100}});
    shoot(0, 1, 1, 'R');
    while (game->score == 0) engine::step(frameTime);
    // The score has just changed, so the set is paid but the board isn't yet counted as cleared
    // when the round is ended.
    round->confirmEndGame(2);
    wait(8);
    ASSERT_TRUE(isShowingSummary());
    EXPECT_EQ(game->pathBonus, 400);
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
    // The third marble's centre is at 300 + 125 = 425; the rest is the way's pay, cut to whole
    // steps of 60.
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
    // However long the pause lasts, the cleared board may pay only after play goes on.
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
            forEachElement([&](auto&, auto&) { all++; });
            return all;
        };
        wait(0.05f);
        const int before = count();
        const float place = path->marbleBlocks.back()->endDistance;
        // Coming back to the app doesn't resume the round: marbles stay exactly where they were
        // for two seconds, until the pause is lifted by request.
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
    const auto supplies = [](std::uint32_t seed) {
        MarblePlayer player(seed);
        engine::step(0);
        std::uint32_t hash = emptyFingerprint;
        const auto add = [&](const auto& queue) {
            for (const NamedColor& color : queue) addTo(hash, std::uint32_t(color.name));
        };
        // Both supplies go into one hash, the path's first, so a change in either shows.
        add(player.path->pathColorQueue);
        add(player.round->cannon->hopperColorQueue);
        return hash;
    };
    expectBoards(supplies,
                 "OMDCDUCASQKPCDEQTUFMAKCWAUGILEEEPEVWOTSDIPDCFUGFLHWRMMVJVPVWEUOAXEROIOWIDBXTVRMKLPSLINUVMFMURAQDMLGPM"
                 "BDXHRGNJKXXCWBDNEPARTCBEWHVIOLPRHXTWDDKRJXBVGGKNMAKBPHNBQXSYVGJLNKIBQCTSTBTKXOIYHDGXWLFHDHWARCNIKKJ");
}

TEST(MarbleRoundsTest, TheFrameRateDecidesNothing)
{
    const auto play = [](std::uint32_t code, float rate) {
        MarblePlayer player(code);
        player.frameTime = 1 / rate;
        const auto waitUntil = [&](float time) { player.waitFor([=] { return engine::Time::scene() > time; }, "it"); };
        for (int shot = 0; shot < 10; shot++) {
            // Shots wait for scene time, 4.99, 5.99 and so on to 13.99, not for a number of
            // frames, so that each rate takes them at nearly the same moment.
            waitUntil(4.99f + float(shot));
            player.shootWell();
        }
        waitUntil(16.99f);
        return fmt::format("{}: {}", player.chain(), GameSession::ActiveGame<MarbleGameSession>()->score);
    };
    for (int code = 1; code <= roundsToPlay(3); code++)
        for (const float rate : {30, 120, 144}) EXPECT_EQ(play(code, rate), play(code, 60)) << code << ", " << rate;
}

TEST(MarbleRoundsTest, OneThumbShootsWhileTheOtherIsStillDown)
{
    MarblePlayer player(1);
    player.waitFor([&] { return player.round->isInputActive(); }, "the cannon", 10);
    const engine::Ref<MarbleElement> loaded = player.round->cannon->activeMarble;
    const auto at = [&](float x) { return player.onScreen(player.round->transform().toWorld({x, 200, 0})); };
    player.press(at(-200), 0);
    // The first pointer is never released. A different marble in the cannon shows that the second
    // pointer's tap has fired the loaded one.
    player.TitlePlayer::tap(at(200), 1);
    EXPECT_NE(player.round->cannon->activeMarble, loaded);
}

TEST(MarbleRoundsTest, MarblesKeepTheirPaceToTheHole)
{
    for (const bool isMatch : {false, true}) {
        MarblePlayer player(1, isMatch);
        player.waitFor([&] { return player.round->isInputActive(); }, "the cannon", 10);
        player.wait(3); // the rush is over
        // What is left is measured from the leading marble's centre; at 100 a second it gives the
        // time until input closes, with and without a match.
        const float left =
            player.path->length() - player.path->marbleBlocks.back()->GetLastElement()->distanceAlongPath();
        EXPECT_NEAR(player.waitFor([&] { return !player.round->isInputActive(); }, "the hole"), left / 100, 0.1f);
    }
}

TEST(MarbleRoundsTest, EveryRoundEnds)
{
    const int count = roundsToPlay(6);
    int cleared = 0;
    float best = 0, gapShots = 0;
    MarblePlayer player(3);
    for (int i = 0; i < count; i++) {
        player.playRound(1.3f, 0);
        const auto game = GameSession::ActiveGame<MarbleGameSession>();
        // Only the first round of each pair is counted; the second, played with other arguments,
        // just has to end.
        cleared += game->pathBonus > 0;
        best = std::max(best, game->score);
        gapShots += game->playerGapShotBonus;
        player.playRound(2.5f, 3);
    }
    EXPECT_GE(cleared * 2, count) << "a good eye clears most boards";
    EXPECT_GT(best, 4000);
    EXPECT_GT(gapShots, 0) << "even without looking for them";
    player.playRound(0, 0);
}

} // namespace
