/*
 * Tests Tumbro's rules in the real scene: landing, scoring, clearing, the end of a round, pauses,
 * music and layout. The fixture is a TumbroPlayer as well, so a test writes a board with fill(),
 * chooses the pieces with deal(), drags them with lay() and lets wait() run the animations before
 * it looks. fill() comes before deal() where both are used. Two tests need no scene and check the
 * piece masks and the session's parameters directly.
 */
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/tumbro/board/DragSlot.hpp"
#include "games/tumbro/board/TumbroAudioModel.hpp"
#include "games/tumbro/round/GameScreenController.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/tumbro/TumbroPlayer.hpp"
#include <bit>
#include <cstdlib>
#include <gmock/gmock.h>

using Cell = GameGrid::Cell;

namespace {

// The real scene, with pieces of our choice and a board written as text, row by row.
struct TumbroTest : testing::Test, TumbroPlayer {
    TumbroTest() : TumbroPlayer(1)
    {
        // Set before the first wait(), which steps by it. The two seconds let the opening pass
        // before a test deals its own pieces.
        frameTime = 1 / 60.f;
        wait(2);
        game = GameSession::ActiveGame<TumbroGameSession>();
    }
    void wait(float seconds)
    {
        for (float time = 0; time < seconds; time += frameTime) engine::step(frameTime);
    }
    void deal(std::initializer_list<int> presets)
    {
        std::vector<float> dice;
        // Aims at the middle of the preset's share of 0 to 1, so rounding can't tip it into a
        // neighbour: times presetCount, the draw for preset 4 is 4.5.
        for (int preset : presets) dice.push_back((float(preset) + 0.5f) / GameShape::presetCount);
        engine::Random::match().script(dice, false);
        tray->spawnShapes(engine::Ref<IDragGameDelegate>(engine::findComponent<TumbroGameController>()));
        // Gives the pieces time to reach their places before they are picked up.
        wait(1);
    }
    void fill(const std::string& rows)
    {
        for (std::size_t i = 0; i < rows.size(); i++) {
            // Each slot is emptied first, so what an earlier board left there is gone. Characters
            // other than "#" and "x" leave it open. The text may not be longer than the 100 slots.
            grid->slots[i]->setOpenClear(grid->openColor);
            if (rows[i] == '#') grid->slots[i]->setFilled({}, false, 0, tray->getImageObject(0));
            if (rows[i] == 'x') grid->slots[i]->state = GridState::Blocked;
        }
    }
    static std::string chequers() // room for single cells only
    {
        std::string board;
        // Adding the row number shifts each row by one: slot 0 is open, slot 10 below it filled,
        // slot 11 open. No two open cells share an edge.
        for (int i = 0; i < 100; i++) board += (i + i / 10) % 2 ? '#' : '.';
        return board;
    }
    std::shared_ptr<TumbroGameSession> game;
};

TEST(GameShapeTest, ThereIsNoUprightThree)
{
    int upright = 0;
    // Starts one below and ends one above the valid numbers, so that the fallback is tested too.
    for (int preset = -1; preset <= 31; preset++) {
        const GameShape::Masks masks = GameShape::getShapeMasks(preset);
        int cells = 0;
        // Each mask is one row of the piece and each set bit a cell, so {1, 1} is an upright two.
        for (int mask : masks) cells += std::popcount(unsigned(mask));
        EXPECT_THAT(cells, testing::AllOf(testing::Ge(1), testing::Le(9))) << preset;
        upright += masks == GameShape::Masks{1, 1};
        EXPECT_NE(masks, (GameShape::Masks{1, 1, 1})) << preset;
    }
    EXPECT_EQ(upright, 3) << "number 30, and whatever is no number of a piece";
}

TEST(TumbroGameSessionTest, AMatchSetsWhatItSays)
{
    TumbroGameSession session;
    session.setDefaultParams();
    session.addParams({{"RoundTime", "90"}, {"ScorePlaceDorvo", "0"}, {"ScoreClearRow", "7"}, {"TimeoutMax", "3"}});
    EXPECT_EQ(session.roundTime, 90);
    EXPECT_EQ(session.timeoutMax, 3);
    EXPECT_EQ(session.scorePlace(4), 0);
    // A second row adds 50 to what each row pays: with 7 a row, two rows bring (7 + 50) * 2 = 114.
    EXPECT_EQ(session.scoreRowsClear(2), (7 + 50) * 2);

    // Values that can't be used bring back the defaults, not the values set before: the time
    // returns to 180 and not to 90. Two rows then pay (100 + 50) * 2.
    session.addParams({{"RoundTime", "0"}, {"ScorePlaceDorvo", "-1"}, {"ScoreClearRow", "much"}, {"TimeoutMax", "0"}});
    EXPECT_EQ(session.roundTime, 180);
    EXPECT_EQ(session.timeoutMax, -1);
    EXPECT_EQ(session.scorePlace(4), 40);
    EXPECT_EQ(session.scoreRowsClear(2), 300);
}

TEST_F(TumbroTest, APieceLandsWhereItIsHeld)
{
    // 29 is the square of nine cells, 4 the lying five. Once the square is laid, index 0 means the
    // five.
    deal({29, 4, 19});
    const Cell corner{7, 7}, last{5, 9};
    lay(0, corner);
    wait(0.5f);
    EXPECT_EQ(grid->countCells(GridState::Filled), 9);
    EXPECT_FALSE(grid->checkSlot(9, 9));
    // From column 5 the five would cover columns 5 to 9 of row 9, where the square already fills 7
    // to 9. It goes back to the tray.
    lay(0, last); // the lying five would lie on it
    wait(1);
    EXPECT_EQ(grid->countCells(GridState::Filled), 9);
    EXPECT_EQ(tray->shapes.size(), 2u);
    lay(0, {-1, 0}); // one cell past the edge is meant for the edge
    wait(0.5f);
    EXPECT_FALSE(grid->checkSlot(0, 0));
    // 9 cells of the square and 5 of the bar at 10 points each; the refused drop costs nothing.
    EXPECT_EQ(game->score, 14 * 10);
}

TEST_F(TumbroTest, APieceThatIsDroppedWhileItGrowsFillsItsCells)
{
    deal({0, 0, 0});
    press(pointer("0"));
    // Named in full because TumbroPlayer::move(), which takes no place, hides the one of the base.
    TitlePlayer::move(pointer("0:4,4"));
    release(pointer("0:4,4"));
    wait(1);
    // Slots are numbered row by row, ten to a row, so 44 is column 4, row 4. The piece was let go
    // before it had its full size; its block must still reach it.
    const auto& overlay = grid->slots[44]->overlay;
    ASSERT_TRUE(overlay);
    EXPECT_NEAR(overlay->transform().localScale().x, 1, 0.01f);
}

// Screens as low as 375 x 500 shrink the board; its lift shrinks with it.
TEST_F(TumbroTest, ATapNeverPlacesAnything)
{
    for (const engine::Vec2 screen : {engine::Vec2(375, 667), engine::Vec2(375, 500), engine::Vec2(375, 812)}) {
        engine::resetWorld();
        engine::Screen::fixSize(screen);
        engine::Store::setInt("FTUE_seen_tumbro", 1);
        engine::loadScene("TumbroGame");
        wait(2);
        // The old scene is gone after the reset, so grid and tray have to be fetched again.
        grid = GameGrid::Instance(), tray = ShapeSpawnerView::instance();
        for (int preset = 0; preset < GameShape::presetCount; preset++) {
            deal({preset, preset, preset});
            for (int place = 0; place < 3; place++)
                for (const engine::Vec2 beside : {engine::Vec2(0), engine::Vec2(0, 50), engine::Vec2(0, -40)}) {
                    const engine::Vec2 at = pointer(std::to_string(place)) + beside;
                    engine::InputFeed::press(engine::mousePointer, at);
                    // Long enough for the piece to rise under a finger that stays where it is.
                    // Even then it must not count as held over the board.
                    wait(0.15f);
                    engine::InputFeed::release(engine::mousePointer, at);
                    wait(0.1f);
                    ASSERT_EQ(grid->countCells(GridState::Filled), 0) << screen.y << " " << preset << " " << place;
                }
        }
    }
}

TEST_F(TumbroTest, LinesAndStreaksPay)
{
    std::string board; // three rows and three columns wait for their corner
    for (int row = 0; row < 10; row++) board += row < 3 ? "...#######" : "###.......";
    fill(board);
    deal({29, 0, 0});
    lay(0, {0, 0});
    // Nine cells bring 90. Three rows and three columns make six lines at 100 + 5 * 50 each, which
    // is 2100.
    EXPECT_EQ(game->score, 90 + 2100);
    EXPECT_EQ(grid->countCells(GridState::Filled), 0);

    // Each piece clears a row: from the second on the streak pays more each time.
    const float streaks[] = {0, 250, 400, 550, 700};
    for (int before = 0; before < int(std::size(streaks)); before++) {
        // The streak is set by hand, so each case stands for itself. With one clearing piece
        // before it, this one brings 10 + 100 + 250 = 360.
        game->streak = before;
        game->score = 0;
        fill("#########." + std::string(90, '.'));
        deal({0, 0, 0});
        lay(0, {9, 0});
        EXPECT_EQ(game->score, 10 + 100 + streaks[before]);
    }
    // A piece that clears nothing ends the streak.
    deal({0, 0, 0});
    lay(0, {4, 4});
    EXPECT_EQ(game->streak, 0);
}

TEST_F(TumbroTest, ABlockedCellGoesWithItsLine)
{
    fill("x########." + std::string(90, '.'));
    deal({0, 0, 0});
    // A blocked cell takes no piece, yet counts as filled for its row: the single cell at column 9
    // completes it, and the blocked one becomes open with the rest.
    EXPECT_FALSE(grid->canPlaceShape(*tray->shapes[0], {0, 0}));
    lay(0, {9, 0});
    EXPECT_EQ(game->score, 10 + 100);
    EXPECT_EQ(grid->countCells(GridState::Open), 100);
}

TEST_F(TumbroTest, TheRoundEndsWhenNothingFits)
{
    fill(chequers());
    // The single cell is the one piece that fits. Once it is laid, the two squares of nine are
    // left and the round has to end.
    deal({0, 29, 29});
    lay(0, {0, 0});
    wait(1);
    EXPECT_FALSE(round->isInputActive());
    wait(2);
    ASSERT_TRUE(isShowingSummary());
    EXPECT_EQ(round->scoreSummaryView->windowTitle->text, "Out of Moves");
}

// Also a fresh one, whose pieces are still on their way.
TEST_F(TumbroTest, ATrayThatNothingFitsFromIsPale)
{
    fill(chequers());
    deal({0, 0, 0});
    for (const int x : {0, 2, 4}) {
        // Laying the third piece brings a new tray, and these draws must give it pieces larger
        // than one cell, which the chequers have no room for.
        engine::Random::match().script({0.9f}, true);
        lay(0, {x, 0});
    }
    wait(1);
    ASSERT_FALSE(round->isInputActive());
    ASSERT_EQ(tray->shapes.size(), 3u);
    for (const auto& shape : tray->shapes) {
        float alpha = 1;
        // Alpha multiplies from parent to child, so the groups of all ancestors are taken
        // together. Dimming both the tray and its pieces would give less than 0.5.
        for (const engine::Transform* each = &shape->transform(); each; each = each->parent())
            if (const auto* group = each->object().get<engine::CanvasGroup>()) alpha *= group->alpha;
        EXPECT_EQ(alpha, 0.5f);
    }
}

TEST_F(TumbroTest, AHeldPieceGoesHomeWhateverInterrupts)
{
    // Picks up the first piece and takes it over the board without letting go. While held it hangs
    // below "Panel", not in its place in the tray.
    const auto hold = [&] {
        deal({0, 0, 0});
        engine::InputFeed::press(engine::mousePointer, pointer("0"));
        wait(0.05f);
        engine::InputFeed::move(engine::mousePointer, pointer("0:5,5"));
        wait(0.2f);
        EXPECT_TRUE(ShapeSpawnerView::instance()->shapes[0]->transform().parent()->name() == "Panel");
    };
    const std::function<void()> interruptions[] = {
        [&] { engine::InputFeed::pressBack(); },
        [&] {
            engine::setAppPaused(true);
            engine::setAppPaused(false);
        },
        [&] { round->timeNow = 0.01f; },
    };
    // The clock runs out last, because the other two cases need a round that goes on.
    for (const auto& interrupt : interruptions) {
        hold();
        interrupt();
        wait(0.3f);
        // The finger lifts over open cells, but after the interruption: the piece is no longer
        // held and must not land.
        engine::InputFeed::release(engine::mousePointer, pointer("0:5,5"));
        if (!round->isInputActive()) round->requestUnpauseGame();
        wait(1.5f);
        EXPECT_EQ(grid->countCells(GridState::Filled), 0);
        // The parent has to be the very panel that the piece came from.
        EXPECT_TRUE(tray->shapes[0]->isFrom(*tray->shapes[0]->transform().parent()));
    }
    EXPECT_EQ(game->score, 0);
}

TEST_F(TumbroTest, OnlySoManyPausesStopTheClock)
{
    // The new round has five pauses to spend. The label shows what is left of them, which the
    // checks below follow down to none.
    game->timeoutMax = 5;
    round->scoreSummaryView->object().setActive(true);
    round->confirmEndGame(2);
    wait(5);
    round->scoreSummaryView->newGame();
    wait(1);
    round->timeBuffer = 0;
    deal({0, 0, 0});
    lay(0, {0, 0}); // the clock runs
    wait(0.5f);
    round->requestPauseGame();
    wait(0.5f);
    // No frame passes between the two calls, so the end question continues the same pause and the
    // label falls from 5 to 4 once.
    round->requestUnpauseGame(); // "End round" in the pause dialog
    round->requestEndGame();
    EXPECT_EQ(round->timerView->stageLabel->text, "4") << "one interruption, one pause";
    wait(0.5f);
    round->cancelEndGame();
    wait(0.5f);
    round->requestPauseGame();
    wait(0.5f);
    round->requestUnpauseGame();
    // Here a moment passes first, so the question is a new interruption: 4 becomes 3 with the
    // pause and 2 with the question.
    wait(0.05f);
    round->requestEndGame();
    EXPECT_EQ(round->timerView->stageLabel->text, "2") << "another one, though the last question still fades";
    wait(0.5f);
    round->cancelEndGame();
    wait(0.5f);
    // Two pauses are left, so the clock stands still twice. The third pause is granted, but time
    // runs on.
    const bool stops[] = {true, true, false};
    for (const bool isStopped : stops) {
        round->requestPauseGame();
        const float before = round->getTimeNow();
        wait(1);
        EXPECT_EQ(round->getTimeNow() == before, isStopped);
        round->requestUnpauseGame();
        wait(1);
    }
    round->requestPauseGame();
    // The clock runs out behind the open dialog, which then has to close by itself.
    round->timeNow = 0.1f;
    wait(1);
    EXPECT_FALSE(round->pauseGameDialog->shown) << "nothing is left to go back to";
}

TEST_F(TumbroTest, TracksTakeTurns)
{
    auto& audio = *engine::findComponent<TumbroAudioModel>();
    // Starts the pregame music again and returns what is active now, to be compared after later
    // starts. Two tracks alternate, so the third start gives the first one again.
    const auto first = [&] {
        audio.PlayMusicPregame();
        return engine::Ref(*AudioModel::activeMusic);
    };
    const auto one = first();
    EXPECT_NE(first(), one);
    EXPECT_EQ(first(), one);
    audio.toggleMusicTrack();
    EXPECT_EQ(audio.getTrackName(), "Music: Classic Dorvo");
    EXPECT_EQ(first(), audio.legacyMusic);
    audio.toggleMusicTrack(); // while the first crossfade may still run
    // Both fades must be over before the next start; the second toggle leads back to the newer
    // music.
    wait(1);
    EXPECT_EQ(first(), audio.pregameMusic);
    audio.swapToGameMusic();
    EXPECT_EQ(*AudioModel::activeMusic, audio.gameMusic);
}

TEST_F(TumbroTest, TheNearestSlotIsFound)
{
    // Adds slots 20 wide at x 0, 50 and 90, with gaps between them, so that none touches another.
    const auto add = [](engine::Vec2 at) {
        engine::SceneObject& slot = engine::findObject("Tray")->add("DragSlot");
        slot.rect().setSize(engine::Vec2(20));
        slot.transform().setPosition({at, 0});
        return engine::Ref(slot.add<DragSlot>());
    };
    const auto here = add({0, 0}), near = add({50, 0}), far = add({90, 0});
    // The second argument is the direction to search in, the third a slot to leave out. To the
    // right of 0 the slot at 50 is nearer than the one at 90; to the left there is none.
    EXPECT_EQ(DragSlot::FindSlot(here->rect(), {1, 0, 0}, here.get()), near);
    EXPECT_EQ(DragSlot::FindSlot(here->rect(), {-1, 0, 0}, here.get()), nullptr);
    // Without a direction the slot has to lie under the rectangle itself. With `here` left out
    // nothing is found, as the others don't reach that far.
    EXPECT_EQ(DragSlot::FindSlot(here->rect(), {0, 0, 0}), here);
    EXPECT_EQ(DragSlot::FindSlot(here->rect(), {0, 0, 0}, here.get()), nullptr);
    // `here` isn't left out this time, but it doesn't lie to the right of itself, so the next one
    // after 50 is found.
    EXPECT_EQ(DragSlot::FindSlot(here->rect(), {1, 0, 0}, near.get()), far);
}

TEST_F(TumbroTest, OtherBoardsLayOutTheirOwnWay)
{
    auto& around = grid->object().add<GameGrid3D>();
    around.slots = grid->slots;
    around.setupGrid(10, 10, game);
    // Ten cells, 50 apart, start at -250: the last one sits at -250 + 9 * 50 = 200 on both axes.
    EXPECT_EQ(around.slots.front()->transform().localPosition(), engine::Vec3(-250, -250, 0));
    EXPECT_EQ(around.slots.back()->transform().localPosition(), engine::Vec3(200, 200, 0));

    engine::SceneObject& panel = engine::findObject("Tray")->add("DragPanel");
    // Kept inactive until its fields are set, so that the controller starts with panel and layout
    // in place.
    panel.setActive(false);
    panel.rect().setSize(engine::Vec2(300));
    auto& plain = panel.add<GameScreenController>();
    plain.dragPanel = panel;
    plain.dragLayout = panel.add<engine::GridLayout>();
    plain.dragLayout->spacing = engine::Vec2(2);
    panel.setActive(true);
    EXPECT_EQ(plain.dragLayout->cellSize, engine::Vec2(25));
    // The 2 set above is replaced: three cells of 25 and two gaps of 112.5 fill the panel's 300.
    EXPECT_EQ(plain.dragLayout->spacing, engine::Vec2(112.5f));
}

} // namespace
