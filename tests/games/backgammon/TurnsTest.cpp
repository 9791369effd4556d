/*
 * Checks what happens over the course of a turn: clock, dice, undo, dragging, layout, pop-ups and
 * the summary. Most tests lay a position with setBoard(), force the dice with roll(first, second)
 * and act through taps, then wait with awaitTurn() and awaitRest() before they compare text() and
 * the session. Where something has to happen in mid-flight, one of these waits is left out on
 * purpose, and many such tests use a frame of 1/60 second to hit the moment.
 */
#include "engine/draw/Graphics.hpp"
#include "frame/hud/BackgammonStreakView.hpp"
#include "games/backgammon/round/BackgammonTipView.hpp"
#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <algorithm>
#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {

TEST(BackgammonTurnsTest, TheClockWaitsForTheFirstRoll)
{
    BackgammonPlayer player(1);
    player.wait(60);
    // Compared exactly, since not a single frame may have been taken off.
    EXPECT_EQ(player.controller->timeNow, 240);
    player.roll();
    player.wait(2);
    // The tap on the button takes a few frames of its own, hence the tolerance.
    EXPECT_NEAR(player.controller->timeNow, 238, 0.3);
}

// Nothing else may draw from the match: the opponents would see other dice from there on.
TEST(BackgammonTurnsTest, NeitherLayoutNorUndoChangesTheDice)
{
    // One string for the calm run, one for the restless. Only the dice are compared: an undone
    // move costs the player's own generator extra choices, so the boards may well drift apart.
    std::string dice[2];
    for (const bool isRestless : {false, true}) {
        BackgammonPlayer player(7);
        player.awaitTurn();
        for (int turn = 0; turn < 6; turn++) {
            player.awaitRest();
            if (isRestless) player.board->toggleBoardLayout();
            player.awaitRest();
            player.controller->requestRoll();
            player.controller->requestRoll(); // a nervous finger
            // All four slots are noted, as one digit each.
            for (const int die : player.controller->dice) dice[isRestless] += char('0' + die);
            // In the calm run this starts as true, so undo is left alone. The restless run takes
            // back one move per turn, as soon as the button allows it.
            for (bool wasTakenBack = !isRestless; player.controller->awaitsMove(); player.awaitTurn()) {
                player.move();
                player.awaitTurn();
                if (wasTakenBack || !player.controller->undoBtn->isInteractable) continue;
                player.tap(*player.controller->undoBtn);
                wasTakenBack = true;
            }
        }
        EXPECT_EQ(player.session->stage, 6);
    }
    EXPECT_EQ(dice[0], dice[1]);
}

TEST(BackgammonTurnsTest, AHitIsTakenBackAndPlayedAgain)
{
    for (const bool changesLayout : {false, true}) {
        BackgammonPlayer player(1);
        player.setBoard("2:2 0:2 c:5");
        player.roll(3, 1);
        const float before = player.session->score;
        // The first pass hits and takes it back, the second hits again from the restored position.
        // Both must give the same board, score and counts, so nothing of the first may be left
        // over.
        for (int i = 0; i < 2; i++) {
            player.tap(2);
            player.tap(5);
            player.awaitTurn();
            player.awaitRest();
            EXPECT_EQ(player.text(), "0:2 2:1 5:1 c:12");
            EXPECT_EQ(player.session->score, before + 500);
            EXPECT_EQ(player.session->playerCaps, 1);
            EXPECT_EQ(player.session->totalMoves, 1);
            if (i == 1) break;
            // The board is turned between the hit and its undo, which must still find the right
            // stacks.
            if (changesLayout) player.tap(*player.controller->layoutBtn);
            player.awaitTurn();
            player.awaitRest();
            player.tap(*player.controller->undoBtn);
            player.awaitTurn();
            player.awaitRest();
            EXPECT_EQ(player.text(), "0:2 2:2 c:5") << changesLayout;
            EXPECT_EQ(player.session->score, before);
            EXPECT_EQ(player.session->playerCaps, 0);
            EXPECT_EQ(player.controller->backgammonScoreView->labelCapPlayer->text, "-");
        }
    }
}

// Over the checker that stands on the way of the second die; each die can be taken back by itself.
TEST(BackgammonTurnsTest, TheSumOfTwoDiceGoesWhereItHits)
{
    BackgammonPlayer player(1);
    player.setBoard("0:3 c:4");
    player.roll(1, 4);
    // The second argument is a distance. From 0, playing the 1 first would pass over the checker
    // on 4 and land on 5 without a hit; the 4 first hits it, and the 1 goes on to 5.
    player.controller->movePlayerChecker(0, 5);
    player.waitFor([&] { return player.session->playerCaps == 1; }, "the hit");
    player.awaitTurn();
    // Each die counts as a move, though the checker was sent only once.
    EXPECT_EQ(player.session->totalMoves, 2);
    EXPECT_EQ(player.session->stage, 1);
}

// While a dropped checker plays both dice, neither can be spent on another one.
TEST(BackgammonTurnsTest, ADieIsSpentOnce)
{
    BackgammonPlayer player(1);
    player.frameTime = 1 / 60.f;
    player.setBoard("0:3 1:3 c:11");
    player.roll(2, 4);
    // Six is 2 + 4, so this drop needs the whole roll.
    player.drag(0, 6);
    for (int i = 0; i < 5; i++) { // a few frames later
        // From 1 to 3 would be a move by the 2, which the dropped checker may not have reached
        // yet.
        player.tap(1);
        player.tap(3);
    }
    player.awaitTurn();
    EXPECT_EQ(player.session->totalMoves, 2);
    EXPECT_EQ(player.session->stage, 1);
    // Stack 3 was empty, so the three from stack 1 must be on one of these two.
    EXPECT_EQ(player.at(1).countTeam(Checker::Team::Player) + player.at(3).countTeam(Checker::Team::Player), 3);
}

TEST(BackgammonTurnsTest, ADropLandsOnTheNearestLitStackOrGoesBack)
{
    BackgammonPlayer player(1);
    player.setBoard("0:3 2:2 c:11");
    player.roll(2, 5);
    player.tap(0);
    player.drag(2, 4); // though another one was chosen, which could have gone to 2
    player.awaitTurn();
    player.awaitRest();
    EXPECT_EQ(player.text(), "0:3 2:1 4:1 c:11");
    // The 2 is spent and the 5 is left, so 1 can't be reached: the checker returns and the turn
    // stays open.
    player.drag(0, 1);
    player.awaitRest();
    EXPECT_EQ(player.text(), "0:3 2:1 4:1 c:11");
    EXPECT_EQ(player.controller->awaitsMove(), true);

    player.setBoard("bar:1 0:3 c:11");
    player.controller->moveTaken = {true, true, true, true}; // nothing is lit
    player.hold(-1, {320, 500});
    player.release({320, 500});
    player.awaitRest();
    // Measured at the slot of the top checker, since the bar's text would look the same with a
    // checker lying beside it.
    EXPECT_LT(engine::length(player.at(-1).getTop()->getPosition() - player.at(-1).topPosition(true)), 1);
}

TEST(BackgammonTurnsTest, WhereverAPileIsTakenItsTopCheckerComes)
{
    BackgammonPlayer player(1);
    player.setBoard("0:4 2:2 c:11");
    player.roll(2, 5);
    // Remembered before anything moves, to tell later that this very checker has travelled.
    const engine::Ref<Checker> top = player.at(0).getTop();
    const engine::Vec2 target = player.placeOf(player.at(2)),
                       nowhere = player.placeOf(player.at(0)) + engine::Vec2(20, 60);
    // The press lands on the lowest checker of four, yet the top one must follow the finger.
    player.hold(*player.at(0).checkers[0], nowhere);
    // hold() ends one unit away from the place it is given, which the tolerance has to allow for.
    EXPECT_LT(engine::length(player.placeOf(*top) - nowhere), 2);
    player.release(nowhere); // back to its pile
    player.awaitRest();
    EXPECT_EQ(player.text(), "0:4 2:2 c:11");
    player.hold(*player.at(0).checkers[1], target);
    player.release(target);
    player.awaitTurn();
    player.awaitRest();
    EXPECT_EQ(player.text(), "0:3 2:3 c:11");
    EXPECT_EQ(player.at(2).getTop(), top.get());
}

TEST(BackgammonTurnsTest, TheGoalLightsUpWhereACheckerWouldDropIntoIt)
{
    BackgammonPlayer player(1);
    player.setBoard("8:2 goal:1 c:1");
    player.roll(4, 1);
    const engine::Vec2 goal = player.placeOf(player.at(12));
    // From 8 the 4 leads exactly to 12. The glow is checked while the checker is still held, and
    // must go out with the release.
    player.hold(8, goal);
    EXPECT_TRUE(player.at(12).stackDragTargetGlow->isActive());
    player.release(goal);
    EXPECT_FALSE(player.at(12).stackDragTargetGlow->isActive());
    player.awaitRest();
    EXPECT_EQ(player.text(), "8:1 goal:2 c:1");
}

// A high pile has just lost one, and the others slide to their new slots.
TEST(BackgammonTurnsTest, ACheckerStaysInTheHandThatTakesItWhileItSlides)
{
    BackgammonPlayer player(1);
    player.frameTime = 1 / 60.f;
    player.setBoard("0:8 c:11");
    player.roll(3, 1);
    player.drag(0, 3);
    // There is no awaitRest() here: the pile must still be sliding when the next checker is taken.
    player.awaitTurn();
    const engine::Vec2 nowhere{320, 500};
    player.hold(0, nowhere);
    // Long enough for a slide that still pulled at the checker to show.
    player.wait(0.5f);
    EXPECT_LT(engine::length(player.placeOf(*player.at(0).getTop()) - nowhere), 2);
    player.release(nowhere);
}

TEST(BackgammonTurnsTest, TheTipLightsThePlayersCheckersInEachLayout)
{
    BackgammonPlayer player(1);
    player.awaitTurn();
    player.roll();
    const auto expectLight = [&](bool isOn) {
        // The light must be the same on all of the player's checkers, and the computer's stays
        // dark in either case.
        for (const auto& checker : player.board->playerCheckers)
            EXPECT_EQ(checker->interactiveGlow->isActive(), isOn) << player.controller->timeNow;
        EXPECT_FALSE(player.board->computerChecker->interactiveGlow->isActive()) << player.controller->timeNow;
    };
    for (int layout = 0; layout < 4; layout++) {
        // Five seconds without a touch bring up the tip.
        player.wait(5);
        expectLight(true);
        const bool isBelow = player.controller->backgammonTipView->helpLabel->rect().anchoredPosition().y < 0;
        EXPECT_EQ(isBelow, player.at(0).isUpsideDown()) << "it would cover the lit arrows";
        // Four taps lead through all four layouts. Each one also puts out the light, so the next
        // round of the loop waits for the tip anew.
        player.tap(*player.controller->layoutBtn);
        player.awaitRest();
        expectLight(false);
    }
}

// A double tap that isn't clear makes it shudder, unless it has only just been let go.
TEST(BackgammonTurnsTest, AShudderLeavesACheckerOnItsSlot)
{
    BackgammonPlayer player(1);
    player.frameTime = 1 / 60.f;
    player.setBoard("0:3 c:11");
    player.roll(3, 1);
    const engine::Vec2 nowhere = player.placeOf(player.at(0)) + engine::Vec2(20, 60);
    player.hold(0, nowhere);
    player.release(nowhere);
    // The first double tap comes right after the release, the second from rest. Both the 3 and the
    // 1 can be played from 0, so neither double tap is clear.
    for (int i = 0; i < 2; i++) {
        player.tap(0);
        player.tap(0);
        player.awaitTurn();
        player.awaitRest();
        const engine::Transform& top = player.at(0).getTop()->transform();
        // Position and scale are both checked, because a shudder that is cut short could leave
        // either of them off.
        EXPECT_LT(engine::length(top.position() - player.at(0).topPosition(true)), 1) << i;
        EXPECT_NEAR(top.localScale().x, 1, 1e-3) << i;
        // Otherwise the second pass would begin with a stack already chosen.
        player.board->clearStackSelection();
    }
}

// The first of the computer's four is the last to land.
TEST(BackgammonTurnsTest, ADieThatIsBlockedInTheAirLiesBelowItsLock)
{
    BackgammonPlayer player(1);
    player.awaitTurn();
    BackgammonDiceView& dice = *player.controller->diceView;
    dice.showDice(Checker::Team::Computer, 3, 3, 3, 3);
    // At this moment the first die is still in the air, so the block has to wait for its landing
    // or survive it.
    player.wait(0.7f);
    dice.setDieBlocked(0);
    player.wait(1);
    // Height and tilt must both be back at zero, or the die would lie askew.
    EXPECT_EQ(dice.diceParents[0]->transform().localPosition().y, 0);
    EXPECT_EQ(dice.diceParents[0]->transform().localAngles().z, 0);
}

// Its pop-up may be up, its points on their way to the counter, or there already.
TEST(BackgammonTurnsTest, AnUndoneHitTakesNothingElseFromTheCounter)
{
    // Each delay puts the undo at another stage of the points' way to the counter.
    for (const float later : {0.1f, 1.f, 2.f, 4.f}) {
        BackgammonPlayer player(1);
        player.setBoard("2:3 c:5");
        player.session->capStreak = 1; // this one is the second in a row
        player.session->score = 500;
        GameTimerView& hud = *player.controller->timerView;
        hud.setScore(500, false);
        player.roll(3, 1);
        player.tap(2);
        player.tap(5);
        player.awaitTurn();
        // As the second hit in a row it brings 1000, on top of 500. The true score has them at
        // once, while the text may lag behind.
        EXPECT_EQ(hud.trueScore(), 1500);
        player.wait(later);
        player.tap(*player.controller->undoBtn);
        // 80 frames of 0.05 seconds watch the counter for 4 seconds.
        for (int i = 0; i < 80; i++) {
            player.step();
            std::string shown = hud.score->text;
            // Without this, std::stoi would stop at the comma and read "1,500" as 1.
            std::erase(shown, ',');
            // Points that haven't arrived yet must not be taken off the shown number, or it would
            // dip below what was there before the hit.
            EXPECT_GE(std::stoi(shown), 500) << later;
        }
        EXPECT_EQ(hud.score->text, "500") << later;
    }
}

TEST(BackgammonTurnsTest, OnlyARaceThatEarnsItsMovesBonusShines)
{
    struct Case {
        int moves;
        bool isHome, shines;
    };
    // Bearing off adds one move, so the first three end with 29, 50 and 91. 50 is the last count
    // that earns a bonus. The fourth has few moves but isn't home, so it earns none.
    for (const Case& test : {Case{28, true, true}, {49, true, true}, {90, true, false}, {3, false, false}}) {
        BackgammonPlayer player(1);
        player.setBoard("11:1 goal:7 c:0");
        player.session->totalMoves = test.moves;
        player.session->playerCaps = 2;
        player.session->playerBlocks = 5;
        player.roll(1, 2);
        if (test.isHome) {
            player.tap(11);
            player.tap(12);
        } else {
            player.controller->confirmEndGame(0);
        }
        player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
        player.wait(4);
        auto& sheet = static_cast<BackgammonScoreSummaryView&>(*player.controller->scoreSummaryView);
        const auto isLit = [&](auto& medal) { return medal->color == sheet.backgammonScoreView->activeColor; };
        EXPECT_EQ(sheet.labelMoves->color == sheet.colorFire, test.shines) << test.moves;
        EXPECT_EQ(sheet.progressFx->isActive(), test.shines) << test.moves;
        // The bar shows what is left of 64 moves and stops at empty: 29 moves leave 35, while 91
        // leave 0.
        EXPECT_EQ(sheet.imageProgress->value(), std::max(0, 64 - player.session->totalMoves));
        // The flag serves as a number here: exactly one medal is lit when the race shines, and
        // none otherwise.
        EXPECT_EQ(std::count_if(sheet.moveBarMedals.begin(), sheet.moveBarMedals.end(), isLit), test.shines);
    }
}

TEST(BackgammonTurnsTest, ThePanelCountsHitsAndBlocksInARow)
{
    BackgammonPlayer player(1);
    const BackgammonScoreView& panel = *player.controller->backgammonScoreView;
    player.setBoard("2:1 3:1 10:2 c:5");
    // Totals that the panel must not show: it counts from the last break in the row, not from the
    // start of the round.
    player.session->playerCaps = player.session->playerBlocks = 7; // before
    player.roll(3, 1);
    // The hit sends the computer to its bar, at 12. A 2 leads it to 10, where two checkers block
    // it, and the double makes that four times.
    engine::Random::match().script({0.3f}, true); // the computer's dice: twos
    player.tap(2);
    player.tap(5);
    player.awaitTurn();
    player.tap(3);
    player.tap(4);
    player.waitFor([&] { return panel.labelBlocks->text == "4"; }, "four blocked dice");
    EXPECT_EQ(panel.labelCapPlayer->text, "1");
    player.awaitTurn();
    // The row of blocks is cleared by the time the next turn begins, while the row of hits lasts
    // until the computer hits.
    EXPECT_EQ(panel.labelBlocks->text, "-");
    EXPECT_EQ(panel.labelCapPlayer->text, "1") << "it has not hit back";
}

TEST(BackgammonTurnsTest, TheSheetCountsAllHitsAndBlocks)
{
    // This seed gives a round with hits as well as blocks. The assertions below make sure of it,
    // since the comparison would mean little with zeros.
    BackgammonPlayer player(5);
    player.playRound();
    auto& sheet = static_cast<BackgammonScoreSummaryView&>(*player.controller->scoreSummaryView);
    ASSERT_GT(player.session->playerCaps, 0);
    ASSERT_GT(player.session->playerBlocks, 0);
    EXPECT_EQ(sheet.labelCaps->text, std::to_string(player.session->playerCaps));
    EXPECT_EQ(sheet.labelBlocks->text, std::to_string(player.session->playerBlocks));
    // The amount belongs to this seed and this player's choices, so a change in how either draws
    // its numbers changes it too.
    EXPECT_EQ(sheet.scoreLabel->text, "Score (red took 2,650)");
}

TEST(BackgammonTurnsTest, NothingCountsAfterTheTimeIsUp)
{
    enum Moment { Held, ComputersTurn, InFlight, AwaitingRoll };
    for (const Moment moment : {Held, ComputersTurn, InFlight, AwaitingRoll}) {
        BackgammonPlayer player(1);
        player.frameTime = 1 / 60.f;
        player.setBoard("11:1 9:1 8:2 c:10");
        const auto timeUp = [&] {
            // Less than one frame of 1/60 second, so the next one uses it up.
            player.controller->timeNow = 0.01f;
            player.controller->timeBuffer = 0;
        };
        if (moment == AwaitingRoll) {
            player.controller->requestRoll(); // the clock runs from here on
            player.setBoard("11:1 9:1 8:2 c:10");
        }
        player.roll(1, 2);
        const engine::Vec2 goal = player.placeOf(player.at(12));
        if (moment == Held) player.hold(11, goal);
        if (moment == ComputersTurn) { // about to be blocked four times
            // Only the 1 is left, which takes the checker from 11 to the goal and ends the turn.
            // The computer then throws twos from 10 and meets the pair on 8.
            player.controller->moveTaken[1] = true;
            engine::Random::match().script({0.3f}, true);
            player.tap(11);
            player.tap(12);
            player.wait(0.5f);
        }
        if (moment == InFlight) {
            player.tap(11);
            player.tap(12);
        }
        timeUp();
        // About three frames, so that the end of the time has been noticed before the score is
        // read as the mark to compare with.
        player.wait(0.05f);
        const float score = player.session->score;
        const int goals = player.session->playerGoals;
        // The checker is let go over the goal, but too late to count.
        if (moment == Held) player.release(goal);
        // A roll and two taps that would be a move in play; after the end they must change
        // nothing.
        player.controller->requestRoll();
        player.tap(9);
        player.tap(12);
        EXPECT_FALSE(player.controller->isInputActive()) << moment;
        player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
        // Leaves time for anything late, such as a landing or a block, to change the score after
        // all.
        player.wait(5);
        EXPECT_EQ(player.session->score, score) << moment;
        EXPECT_EQ(player.session->playerGoals, goals) << moment;
        EXPECT_FALSE(player.controller->isInputActive()) << moment;
        EXPECT_FALSE(player.board->isAnyMoving()) << moment;
        EXPECT_EQ(player.controller->scoreSummaryView->windowTitle->text, "Game Complete") << moment;
    }
}

// It plays both dice, and the time runs out before the first one has landed.
TEST(BackgammonTurnsTest, AMoveBegunInTimeIsPlayedToItsEnd)
{
    for (const bool isLast : {false, true}) {
        BackgammonPlayer player(1);
        player.frameTime = 1 / 60.f;
        // From 8 to the goal takes both dice, 1 + 3. In one case this is the last checker, in the
        // other one more stays on 9.
        player.setBoard(isLast ? "8:1 goal:7 c:0" : "8:1 9:1 goal:6 c:0");
        const int before = player.session->playerGoals;
        player.roll(1, 3);
        player.wait(1);
        player.tap(8);
        player.tap(12);
        // Set while the checker is flying. The round may end only after both dice are played, so
        // the goal still counts.
        player.controller->timeNow = 0.01f;
        player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
        EXPECT_EQ(player.session->playerGoals, before + 1);
        // Getting the last one home in two moves earns the full bonus for moves, though the clock
        // has run out. With a checker left on 9 there is none.
        EXPECT_EQ(player.session->scoreFromMoves, isLast ? 10000 : 0);
        EXPECT_EQ(player.session->scoreFromTime, 0);
        EXPECT_EQ(player.session->stage, 0) << "no other turn";
        EXPECT_FALSE(player.controller->isInputActive());
    }
}

TEST(BackgammonTurnsTest, ANewRoundLiesAsThePlayerWantsIt)
{
    BackgammonPlayer player(1);
    player.awaitTurn();
    player.awaitRest();
    // The player's wish is now TopLeft, and flipX() turns the board away from it. reset() must go
    // back to the wish and not to what was last shown.
    player.board->toggleBoardLayout();
    player.board->flipX(); // by the scene, not by him
    EXPECT_EQ(player.board->getBoardLayout(), BoardLayout::TopRight);
    player.board->reset();
    EXPECT_EQ(player.board->getBoardLayout(), BoardLayout::TopLeft);
}

TEST(BackgammonTurnsTest, TheLayoutWaitsUntilTheCheckersRest)
{
    BackgammonPlayer player(1);
    player.setBoard("0:3 1:3 c:3");
    player.roll(3, 1);
    player.tap(0);
    player.tap(3);
    // The checker from 0 is on its way to 3, so the request must be dropped and not kept for
    // later.
    player.board->toggleBoardLayout();
    EXPECT_EQ(player.board->getBoardLayout(), BoardLayout::TopRight);
    EXPECT_FALSE(player.controller->layoutBtn->isInteractable);
    // A reference, so each comparison below reads the current value.
    const float& light = player.controller->layoutBtn->object().need<engine::CanvasGroup>().alpha;
    player.wait(0.3f);
    EXPECT_EQ(light, 1) << "for such a moment";
    player.awaitTurn();
    player.awaitRest();
    const engine::Vec2 nowhere = player.placeOf(player.at(0)) + engine::Vec2(20, 60);
    player.hold(0, nowhere);
    // A held checker blocks the layout just as a flying one does, however long it is held.
    player.wait(3);
    player.board->toggleBoardLayout();
    EXPECT_EQ(player.board->getBoardLayout(), BoardLayout::TopRight);
    player.release(nowhere);
    player.wait(0.3f);
    EXPECT_EQ(light, 1) << "nor for a slow hand";
    player.awaitRest();
    // Starting from TopRight, four taps go round all layouts and back. The position must read the
    // same in each, as stacks are numbered along the race and not by their place on the screen.
    for (const BoardLayout next :
         {BoardLayout::TopLeft, BoardLayout::BottomLeft, BoardLayout::BottomRight, BoardLayout::TopRight}) {
        player.tap(*player.controller->layoutBtn);
        EXPECT_EQ(player.board->getBoardLayout(), next);
        player.awaitRest();
        player.wait(0.2f);
        EXPECT_EQ(player.text(), "0:2 1:3 3:1 c:12");
        EXPECT_EQ(player.board->IsGoalOnRight(), next == BoardLayout::TopRight || next == BoardLayout::BottomRight);
        // Stacks may hang upside down, but the checkers on them must stay upright.
        for (const auto& checker : player.board->playerCheckers) EXPECT_NEAR(checker->transform().up().y, 1, 1e-3);
    }
}

TEST(BackgammonTurnsTest, ARoundEndedDuringTheDealEarnsNothing)
{
    BackgammonPlayer player(1);
    // Breaks in after the first checker has appeared, before the player's first turn.
    player.waitFor([&] { return !player.board->playerCheckers.empty(); }, "the first checker");
    player.controller->confirmEndGame(2);
    player.waitFor([&] { return player.isShowingSummary(); }, "the summary");
    // The clock is still full at this point, and no bonus for the time left may come of it.
    EXPECT_EQ(player.session->score, 0);
}

TEST(BackgammonTurnsTest, PlayAgainStartsAfresh)
{
    BackgammonPlayer player(3);
    player.setBoard("0:2 8:6 c:11"); // the far side's points hang upside down
    // A roll and a move give the session and the clock something that the new round has to clear.
    player.roll();
    player.move();
    player.controller->confirmEndGame(2);
    player.wait(10);
    player.controller->scoreSummaryView->newGame();
    player.waitFor([&] { return player.controller->isInputActive(); }, "the next round");
    EXPECT_EQ(player.session->score, 0);
    EXPECT_EQ(player.session->totalMoves, 0);
    // The new deal must be counted afresh, without any checkers of the old board.
    EXPECT_EQ(player.board->playerCheckerCount(), player.session->totalCheckers);
    EXPECT_EQ(player.controller->timeNow, 240);
    player.awaitRest();
    for (const auto& checker : player.board->playerCheckers) {
        EXPECT_NEAR(checker->transform().worldScale().x, 640 / 375.f, 1e-3);
        EXPECT_NEAR(checker->transform().up().y, 1, 1e-3);
    }
    // A round that merely looks new could still get stuck, so it is played to its end.
    player.playRound();
}

// With a 1 the computer is hit; with a 6 it stands before a wall, and the roll button comes while that is cheered.
TEST(BackgammonTurnsTest, NoPopUpCoversAButton)
{
    const auto crosses = [](const engine::Rect& a, const engine::Rect& b) {
        // Strict comparisons: rectangles that only touch at an edge don't cross.
        return a.x < b.xMax() && b.x < a.xMax() && a.y < b.yMax() && b.y < a.yMax();
    };
    for (const engine::Vec2 screen : {engine::Vec2(375, 500), engine::Vec2(375, 667), engine::Vec2(375, 812)}) {
        BackgammonPlayer player(1, screen);
        const auto& roll = player.controller->diceView->rollButton->getBelow<engine::Button>(true);
        const engine::Button* const buttons[] = {roll, &*player.controller->undoBtn, &*player.controller->layoutBtn};
        for (int pile = 0; pile < 12; pile++)
            for (const int die : {1, 6}) {
                // The computer stands one step ahead of six checkers. A 1 hits it, except from 11,
                // where it leads into the goal. After a 6, five are left to block its ones.
                player.setBoard(fmt::format("{}:6 c:{}", pile, pile + 1));
                player.session->capStreak = 1;
                player.roll(die, die);
                // One die is left, so this single move ends the turn.
                player.controller->moveTaken = {true, true, true, false};
                engine::Random::match().script({0}, true); // the computer's dice: ones
                // Cut off at the goal: from 9 a 6 becomes 3 steps, which is allowed because no
                // other checker lies further back.
                player.controller->movePlayerChecker(pile, std::min(die, 12 - pile));
                int seen = 0;
                // 120 frames of 0.05 seconds follow the pop-up for 6 seconds. It is looked up in
                // each of them, as it comes and goes.
                for (int frame = 0; frame < 120; frame++) {
                    player.step();
                    const auto* popup = engine::findObject("FxLayer")->getBelow<BackgammonStreakView>();
                    if (!popup) continue;
                    for (const engine::Button* button : buttons) {
                        if (!button->isActiveAndEnabled()) continue;
                        // Counts the frames in which pop-up and roll button are there together.
                        seen += button == roll;
                        for (const auto& part : {popup->streakLabel, popup->subtextLabel, popup->valueLabel})
                            ASSERT_FALSE(crosses(part->rect().worldRect(), button->rect().worldRect()))
                                << part->text << " at " << pile << " on " << screen.y;
                    }
                }
                // With a 6 they must have met at least once, or the check for overlaps would have
                // passed without testing that button.
                EXPECT_TRUE(die == 1 || seen > 0) << pile;
            }
    }
}

} // namespace
