/*
 * Plays rounds through OddwickPlayer and checks what only shows in the running game: repeatable
 * boards, undo, lessons, the clock, scores and the ways a round ends. A test builds a player from
 * a seed, usually waits for input, lays out a board or takes the one dealt, and acts by taps and
 * drags. Then it compares the controller's state, the text of position() or the score of the
 * active session. Seeds fix the cart, so changing one can break a test that counts on certain
 * pieces. Held pieces are pressed and released in separate calls, with the clock running in
 * between.
 */
#include "core/helpers/Formatter.hpp"
#include "games/oddwick/board/OddwickSpawnerKey.hpp"
#include "games/oddwick/round/OddwickMatchConfigView.hpp"
#include "games/oddwick/round/OddwickPregameTipsView.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/oddwick/OddwickPlayer.hpp"
#include <algorithm>
#include <gtest/gtest.h>

namespace {

using State = OddwickGameController::State;

// Of a board after 24 taps, in each of the four modes in turn.
std::uint32_t fingerprint(std::uint32_t seed, float frameTime = 0.1f)
{
    // Seed 1 plays mode 2, seed 3 mode 4 and seed 4 mode 1.
    OddwickPlayer player(seed, int(seed % 4) + 1);
    // Set before the wait for input, so that the way to the first move already runs at this rate.
    player.frameTime = frameTime;
    player.waitForInput();
    for (int i = 0; i < 24; i++) {
        // 37 and 64 share no factor, so the 24 taps go to 24 different cells, far apart: 0, 37,
        // 10, 47 and so on.
        const int cell = i * 37 % 64;
        player.tap({cell % 8, cell / 8});
    }
    return fingerprintOf(player.position());
}

TEST(OddwickRoundsTest, ASeedAlwaysGivesTheSameBoard)
{
    // What counts is the text of position(), so a change in how that is written makes other boards
    // here, even if the rules stay as they are.
    expectBoards([](std::uint32_t seed) { return fingerprint(seed); },
                 "YRSOIECAQRPDFLMPMJCYMHYSMQIWXKYXPTGVNWMCWHDNHBWTBHSNQWEGRFOYQBSTYLSGCDIOVXCTBVETOKPGXDCPPQDEEFDXFJVJY"
                 "MICXAPGVJALUBLNVDNUHSBAPUWGANNKMCFWIHGMEBAYYYAHISJUJMTFFDXAGMTENTKOQTAIYXCMDEOLACLVLEYBHTEMJKWEWHIV");
}

TEST(OddwickRoundsTest, TheFrameRateDoesntChangeTheBoard)
{
    // Eight seeds in a row play each mode twice, with steps of a sixtieth against steps of a
    // tenth.
    for (std::uint32_t seed = 1; seed <= 8; seed++) EXPECT_EQ(fingerprint(seed, 1 / 60.f), fingerprint(seed));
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
            // A drag takes a step each for press, move and release. With 0.3 s of them taken off,
            // the wait is 0.5 s and a move takes 0.8 s in all.
            player.wait(pace - 3 * player.frameTime);
        }
        // The round is won if the goal's piece lies on the board when the state leaves Ready, so
        // this is asked before anything else steps the game.
        won += !player.grid->tilesOf(OddwickTileModel::Type::Victory).empty();
    }
    EXPECT_GE(won, rounds / 2);
}

// Whoever leaves the winning join for the last seconds has more time for small points, and earns less.
TEST(OddwickRoundsTest, KeepingTheGoalWaitingDoesntPay)
{
    const auto play = [](std::uint32_t seed, float winsAt) {
        OddwickPlayer player(seed);
        player.waitForInput();
        while (!player.isOver()) {
            // The time runs down: with 12 the winning join is left alone until 12 s remain, with
            // 1000 it is taken as soon as it can be, since no round is that long.
            player.playSimply(player.controller->getTimeNow() > winsAt);
            player.wait(0.5f);
        }
        while (!player.isShowingSummary()) player.step();
        // The score is complete only with the summary, which also brings the points for time left
        // and for coins still waiting.
        return GameSession::ActiveGame()->score;
    };
    for (std::uint32_t seed = 1; seed <= 10; seed++) EXPECT_LT(play(seed, 12), play(seed, 1000)) << seed;
}

// Whoever does what the first lesson's hand does joins three, or at least puts like beside like.
TEST(OddwickRoundsTest, TheFirstLessonLeadsToAJoin)
{
    constexpr int rounds = 40;
    int joins = 0;
    for (std::uint32_t seed = 1; seed <= rounds; seed++) {
        OddwickPlayer player(seed, int(seed % 4) + 1);
        player.waitForInput();
        // Held by reference, so that the wait below sees the hint's piece appear while the game
        // steps.
        const auto& shown = player.controller->pregameView->getShownMove();
        ASSERT_TRUE(player.until([&] { return bool(shown.tile); }, 5));
        const int open = player.grid->countOpenCells();
        // The hint names a piece but drag() wants its slot. The search has no end of its own and
        // relies on the piece lying in the cart.
        std::size_t slot = 0;
        while (player.hopper->getTile(slot) != shown.tile.get()) slot++;
        player.drag(slot, shown.cell);
        EXPECT_FALSE(player.hopper->getTile(slot)) << "refused on board " << seed;
        // A piece that just lies down takes one open cell. One that joins two others leaves a
        // single piece where two were, so one cell more is open than before.
        joins += player.grid->countOpenCells() > open;
    }
    EXPECT_GE(joins, rounds * 3 / 4);
}

TEST(OddwickRoundsTest, ASceneCanSayWhatTheFirstLessonPointsAt)
{
    OddwickPlayer player(1);
    OddwickPregameTipsView& tips = *player.controller->pregameView;
    // With the search for joins off, the hand points at the cells given here, in their order.
    tips.findsJoins = false;
    tips.stage2BoardPos = {GridPosition{0, 0}, {3, 4}, {7, 7}};
    std::vector<GridPosition> shown;
    player.until(
        [&] {
            const OddwickMove& move = tips.getShownMove();
            // Only a change of cell is noted, so a hint that stays where it is counts once,
            // however many steps it is seen.
            if (move.tile && (shown.empty() || shown.back() != move.cell)) shown.push_back(move.cell);
            return shown.size() == 7;
        },
        20);
    // The given cells come twice, and the seventh hint goes to a cell that isn't among them.
    EXPECT_EQ(shown, (std::vector<GridPosition>{{0, 0}, {3, 4}, {7, 7}, {0, 0}, {3, 4}, {7, 7}, {2, 1}}));
}

// A piece that is tapped onto the lawn counts for two turns, a dragged one for one.
TEST(OddwickRoundsTest, TooManyTurnsEndTheRound)
{
    OddwickPlayer player(1);
    player.waitForInput();
    auto& session = *GameSession::ActiveGame<OddwickGameSession>();
    // The tap leads to 998, where play still goes on, and the drag to 999, where it ends. This
    // tests both sides of the limit.
    session.stage = 996;
    player.tap({0, 0});
    EXPECT_EQ(player.controller->getState(), State::Ready);
    player.drag(2, {0, 7});
    EXPECT_EQ(session.stage, 999);
    EXPECT_EQ(player.controller->getState(), State::AnimatingPostGame);
}

TEST(OddwickRoundsTest, TheModeMakesRoomForTheKey)
{
    const auto shows = [](const char* name) {
        const engine::SceneObject& object = *engine::findObject(name);
        // The alpha has to be exactly 1, so a view that is still fading counts as not shown.
        return object.isActiveInScene() && object.get<engine::CanvasGroup>()->alpha == 1;
    };
    for (const bool tellsMode : {true, false})
        for (const bool moves : {true, false}) {
            OddwickPlayer player(1);
            // Has to be set before the wait for input, because the views are already judged right
            // after it.
            player.controller->showConfigView = tellsMode;
            player.waitForInput();
            EXPECT_EQ(shows("Key"), !tellsMode);
            if (moves) player.tap({0, 0});
            // The first move clears the way for the key within a second. Without a move it comes
            // by itself, for which 6 s are allowed.
            player.wait(moves ? 1 : 6);
            EXPECT_TRUE(shows("Key"));
            EXPECT_FALSE(player.controller->configView->isActiveAndEnabled());
        }
}

TEST(OddwickRoundsTest, TheKeySaysWhenTheGoalComesNext)
{
    OddwickPlayer player(1);
    player.waitForInput();
    OddwickTileSpawner& spawner = *player.controller->tileSpawner;
    for (const int highest : {4, 5}) {
        // The first argument has to be at least 1, as the range doesn't move for 0. With the goal
        // at rank 6, only a highest rank of 5 turns the label on.
        spawner.updateRange(1, {highest - 3, highest});
        EXPECT_EQ(spawner.spawnKey->labelVictory->isActive(), highest == spawner.maxRank1 - 1);
    }
}

// The same taps, once straight on, and once with each of them taken back and made again.
TEST(OddwickRoundsTest, UndoAndTheSameMovesLeadToTheSameBoard)
{
    const auto play = [](std::uint32_t seed, std::optional<float> undoAfter) {
        OddwickPlayer player(seed, 3);
        player.waitForInput();
        std::string course;
        for (int i = 0; i < 30; i++) {
            // Taking back draws nothing from the dice, so the plays with and without undo tap the
            // same cells.
            const GridPosition cell{player.dice.range(0, 8), player.dice.range(0, 8)};
            const std::string before = player.position();
            player.tap(cell);
            // A refused tap leaves the position as it was. An undo would then take back an earlier
            // move instead, and the two courses would part.
            if (undoAfter && player.controller->canUndo() && player.position() != before) {
                player.wait(*undoAfter);
                player.controller->requestUndo();
                // Compared without a step in between: the pieces, the cart and the mobs' next
                // turns have to be back at once.
                EXPECT_EQ(player.position(), before);
                player.tap(cell);
            }
            // Every position is kept, not just the last, so courses that part and meet again still
            // differ.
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
    player.press(player.onScreen(player.hopper->parents[0]->position()));
    // At 0.1 s a step this allows 200 s, enough for the 180 s of the round, and ends the loop even
    // if no summary comes.
    for (int i = 0; i < 2000 && !player.isShowingSummary(); i++) engine::step(player.frameTime);
    const std::string before = player.position();
    player.move({375, 700});
    player.release(player.onScreen({0, 33, 0}));
    player.wait(1);
    EXPECT_EQ(player.position(), before);
    // A piece put down in time would have paid, so 0 shows that the late release placed nothing.
    EXPECT_EQ(GameSession::ActiveGame()->score, 0);
}

// A finger that has just chosen a piece and now drags it doesn't wait for it to lie still.
TEST(OddwickRoundsTest, APieceOnItsWayBackCanBeCaught)
{
    OddwickPlayer player(1);
    // With short steps the second press follows the first release while the piece is still on its
    // way. Steps of 0.1 s could let it arrive in between.
    player.frameTime = 1 / 60.f;
    player.waitForInput();
    const engine::Vec3 slot = player.hopper->parents[0]->position();
    const int open = player.grid->countOpenCells();
    player.wait(2);
    // Let go only 20 beside its slot, the piece isn't on the lawn and has to go back.
    player.drag(0, slot + engine::Vec3(20, 0, 0));
    player.drag(0, {0, 0});
    EXPECT_EQ(player.grid->countOpenCells(), open - 1);
}

TEST(OddwickRoundsTest, OnlyWhoPlaysWithAFingerChoosesADragSpeed)
{
    OddwickPlayer player(1);
    EXPECT_FALSE(player.controller->audioPanel->speedSlider);
    // The base class's tap with pointer 0 is a finger, where the other taps here come from the
    // mouse.
    player.TitlePlayer::tap({10, 10}, 0);
    // Whether there is a slider is settled as the scene loads, so it has to load again. The
    // player's own controller belongs to the scene before, which is why it is looked up anew
    // below.
    engine::loadScene("OddwickGame");
    player.step(2);
    EXPECT_TRUE(engine::findComponent<OddwickGameController>()->audioPanel->speedSlider);
}

// Between the end of the clock and the summary a held piece may still be put down, but starts nothing again.
TEST(OddwickRoundsTest, APieceHeldWhenTheTimeRunsOutStillCounts)
{
    OddwickPlayer player(1);
    player.waitForInput();
    player.press(player.onScreen(player.hopper->parents[0]->position()));
    engine::InputFeed::move(engine::mousePointer, {375, 700});
    while (player.controller->getState() == State::Ready) engine::step(player.frameTime);
    player.release(player.onScreen({0, 33, 0}));
    player.wait(0.5f);
    // The piece in the first slot is an acorn for this seed, and putting one down pays 2.
    EXPECT_EQ(GameSession::ActiveGame()->score, 2);
    EXPECT_FALSE(player.controller->isInputActive());
    EXPECT_FALSE(player.controller->isTimeFlowing());
}

TEST(OddwickRoundsTest, ACellThatIsHeldWhenTheTimeRunsOutGoesDark)
{
    OddwickPlayer player(1);
    player.waitForInput();
    player.set("1");
    player.tap({2, 2}); // the clock waits for it
    player.waitForInput();
    player.press(player.onScreen(player.grid->worldPosition({4, 4})));
    player.step();
    const auto isLit = [&](const auto& cell) { return cell->color == player.grid->colorBackHighlighted; };
    // Makes sure that a cell is lit to begin with, or the last check would hold without testing
    // anything.
    EXPECT_TRUE(std::ranges::any_of(player.grid->backgroundTiles, isLit));
    // Cuts the round short: the clock runs out almost at once, with the finger still down.
    player.controller->timeNow = 0.1f;
    ASSERT_TRUE(player.until([&] { return player.controller->getState() != State::Ready; }, 10));
    player.step();
    EXPECT_TRUE(std::ranges::none_of(player.grid->backgroundTiles, isLit));
}

TEST(OddwickRoundsTest, APieceLetGoBehindAQuestionGoesBackToTheCart)
{
    OddwickPlayer player(1);
    player.waitForInput();
    const std::string before = player.position();
    const auto holdAndLetGo = [&](bool isAsked) {
        player.press(player.onScreen(player.hopper->parents[0]->position()));
        player.move(player.onScreen({0, 33, 0}));
        // Asked while the piece is in the air, so that the release comes with the question open.
        if (isAsked) player.controller->requestEndGame();
        player.wait(1);
        player.release(player.onScreen({0, 33, 0}));
        player.wait(1);
    };
    holdAndLetGo(true);
    EXPECT_EQ(player.position(), before);
    player.controller->cancelEndGame();
    player.wait(1);
    // The same movement without the question does place the piece, which shows that the target was
    // a good one and the question made the difference.
    holdAndLetGo(false);
    EXPECT_NE(player.position(), before);
}

// Coins that lie there when the round is won are collected one by one; those still waiting when the clock's end brings
// the summary sooner are booked with it.
TEST(OddwickRoundsTest, CoinsCountAfterTheWinningJoin)
{
    for (const bool isLate : {false, true}) {
        OddwickPlayer player(1);
        player.waitForInput();
        player.setGoalRank(2); // two acorns and the one in the cart make the goal
        // The gap at {1, 0} lies between the two acorns, and the six big coins above wait to be
        // collected.
        player.set("C C C C C C / 1 - 1");
        player.press(player.onScreen(player.hopper->parents[0]->position()));
        ASSERT_EQ(player.hopper->getTile(0)->model->sign(), "1");
        player.move(player.onScreen(player.grid->worldPosition({1, 0})));
        while (isLate && player.controller->getState() == State::Ready) engine::step(player.frameTime);
        player.release(player.onScreen(player.grid->worldPosition({1, 0})));
        player.wait(1.2f);
        // The goal pays 10000, and after 1.2 s the first of the coins has added its 50.
        EXPECT_EQ(GameSession::ActiveGame()->score, 10000 + 50);
        EXPECT_FALSE(engine::findObject("Time's Up!")->isActive()) << "it would hide the goal";
        while (!player.isShowingSummary()) engine::step(player.frameTime);
        // Six coins make 300. The early win adds 180 * 20 = 3600 for the time left, 13900 in all;
        // a few steps off the clock don't matter, since a second that has begun counts in full.
        // The late one has no time left and ends at 10300.
        EXPECT_EQ(GameSession::ActiveGame()->score, 10000 + 6 * 50 + (isLate ? 0 : 180 * 20));
    }
}

// The goal's piece leaves the board as a trophy; whatever it is in the next round, it must be seen.
TEST(OddwickRoundsTest, AWonRoundLeavesNoGapInTheNext)
{
    OddwickPlayer player(1);
    player.waitForInput();
    player.setGoalRank(2);
    player.set("1 - 1");
    player.drag(0, {1, 0});
    // The summary needs this long until its buttons can be used, and newGame() stands for pressing
    // one.
    player.wait(12);
    player.controller->scoreSummaryView->newGame();
    player.wait(1);
    player.waitForInput();
    std::string full;
    for (int row = 0; row < 8; row++) full += "1 2 1 2 1 2 1 2 /";
    // set() joins nothing, so like pieces may lie above each other here. All 64 cells need a
    // piece, which brings used ones back, and checkBoard() throws if one can't be seen.
    player.set(full);
    EXPECT_EQ(player.grid->countOpenCells(), 0);
    player.checkBoard();
}

TEST(OddwickRoundsTest, ASecondVictoryIsShownAsLargeAsTheFirst)
{
    OddwickPlayer player(1);
    for (int round = 0; round < 2; round++) {
        player.waitForInput();
        // The goal is put there outright. The tap elsewhere is the move after which the game finds
        // it and ends the round.
        player.set("W");
        player.tap({4, 4});
        player.wait(12);
        ScoreSummaryView& summary = *player.controller->scoreSummaryView;
        EXPECT_EQ(summary.popupWindow->transform().localScale(), engine::Vec3(1));
        summary.newGame();
        player.wait(1);
    }
}

// The last open cell is filled: nothing fits any more, unless coins make room.
TEST(OddwickRoundsTest, AFullBoardEndsTheRound)
{
    for (const bool hasCoin : {false, true}) {
        OddwickPlayer player(1);
        player.waitForInput();
        std::string board;
        // The rows alternate so that no two like homes touch; otherwise the acorn might not be the
        // last word on a full board.
        for (int row = 0; row < 7; row++) board += row % 2 ? "2 3 2 3 2 3 2 3 /" : "3 2 3 2 3 2 3 2 /";
        player.set(board + (hasCoin ? "2 3 2 - 2 3 2 c" : "2 3 2 - 2 3 2 3"));
        player.tap({3, 0}); // an acorn
        EXPECT_EQ(player.controller->getState(), hasCoin ? State::Ready : State::AnimatingPostGame);
        EXPECT_EQ(player.grid->countOpenCells(), hasCoin ? 1 : 0);
        // The acorn pays 2. With the coin, the full board collects it for 10 more, which opens its
        // cell and keeps the round going.
        EXPECT_EQ(GameSession::ActiveGame()->score, hasCoin ? 12 : 2);
    }
}

// Whoever taps twice neither bombs the home that has just come nor puts one where a coin has lain.
TEST(OddwickRoundsTest, ASecondTapPlaysNoSecondPiece)
{
    OddwickPlayer player(58); // an acorn, a bomb and a star
    player.waitForInput();
    player.set("- c");
    const auto tapTwice = [&](GridPosition cell) {
        player.tap(cell);
        player.tap(cell);
        return player.grid->countOpenCells();
    };
    // The first tap collects the coin and the second puts nothing in its place, so the whole board
    // is open.
    EXPECT_EQ(tapTwice({1, 0}), 64);
    EXPECT_EQ(tapTwice({0, 0}), 63);
    player.wait(0.5f);
    // After the pause a tap counts again: the bomb is next and clears the acorn that the double
    // tap left there.
    player.tap({0, 0});
    EXPECT_EQ(player.grid->countOpenCells(), 64);
}

// The piece goes to the second cell of the lowest row; without one, what lies there is tapped.
TEST(OddwickRoundsTest, TheScoreGuideTellsWhatIsPaid)
{
    struct Case {
        const char *card, *row, *piece;
    };
    const std::vector<std::string> cart{"1", "*", "b"};
    for (const Case& test : {Case{"Acorn", "2 - 2", "1"},
                             {"Thimble", "1 - 1", "1"},
                             {"Cotton reel", "1 - 2 / 1 - 2", "1"}, // the thimble on the way isn't paid
                             {"Jam jar", "4 - 4", "*"},
                             {"Great Wick", "5 - 5", "*"},
                             {"Crescent", "1 j", "b"},
                             {"Half moon", "m1 - m1", "*"},
                             {"Full moon", "m2 - m2", "*"},
                             {"Sun", "m3 - m3", "*"},
                             {"Star", "-", "*"},
                             {"Coin", "1 c", ""},
                             {"Big coin", "1 C", ""},
                             {"Rubble", "1 r", "b"}}) {
        OddwickPlayer player(22); // with that cart
        player.waitForInput();
        player.set(test.row);
        // An empty piece isn't found, which gives the cart's size instead of a slot and leads to
        // the tap below.
        const auto slot = std::size_t(std::ranges::find(cart, test.piece) - cart.begin());
        if (slot < cart.size())
            player.drag(slot, {1, 0});
        else
            player.tap({1, 0});
        // The last label below the card holds the price, and hidden ones are included since the
        // guide needn't be open. Only the text up to the first blank is compared.
        const std::string told = engine::findObject(test.card)->allBelow<engine::Label>(true).back()->text;
        const std::string paid = "+" + Formatter::commaSep(int(GameSession::ActiveGame()->score));
        EXPECT_EQ(told.substr(0, told.find(' ')), paid) << test.card;
    }
}

TEST(OddwickRoundsTest, RandomPlayAlwaysComesToAnEnd)
{
    const int count = roundsToPlay(40);
    for (int mode = 1; mode <= 4; mode++) {
        OddwickPlayer player(std::uint32_t(mode), mode);
        player.frameTime = 0.2f;
        // The rounds follow each other in one player, ten for each mode with a count of 40, so
        // what one round leaves behind can show in the next.
        for (int round = 0; round < count / 4; round++) {
            player.waitForInput();
            int moves = 0;
            for (; !player.isShowingSummary(); moves++) {
                // Without this limit a round that never ends would hang the test instead of
                // failing it.
                if (moves > 20000) throw std::runtime_error("the round doesn't end");
                player.playByChance();
                player.checkBoard();
            }
            const float score = GameSession::ActiveGame()->score;
            player.wait(12); // until the buttons can be seen: a winning record takes longest
            // Once the summary shows, everything has been booked, and nothing may be added while
            // it plays out.
            EXPECT_EQ(GameSession::ActiveGame()->score, score);
            player.controller->scoreSummaryView->newGame();
            player.wait(1);
            EXPECT_FALSE(player.isShowingSummary());
        }
    }
}

} // namespace
