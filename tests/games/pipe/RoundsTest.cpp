/*
 * Plays rounds of the pipe title through PipePlayer and checks what the player hears, the clock,
 * the water, the summary and the training. The fixture's player exists only after open(), and the
 * helpers use it without asking. The usual course is closePath(), which begins the stage and lays
 * pieces until START and END are joined, then finishStage() for the next stage or waitForSummary()
 * for the end of the round. Tests set the clock or the level directly where playing up to that
 * point would take too long or depend on luck.
 */
#include "engine/draw/Graphics.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "games/pipe/training/PipeTrainingSummary.hpp"
#include "presentation/motion/Pulser.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "services/CrashHandler.hpp"
#include "tests/engine/Heard.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/pipe/PipePlayer.hpp"
#include <gtest/gtest.h>

namespace {

// Gives the text of one described value, by its position in the description; the names of the
// values are ignored.
std::string describe(const engine::Component& part, std::size_t which = 0)
{
    engine::Description values;
    part.describe(values);
    return values.values[which].second;
}

class PipeRoundsTest : public testing::Test {
protected:
    // emplace() destroys the player before it makes the next one, so a test may open several
    // rounds in turn.
    void open(std::uint32_t seed = 7, const std::string& scene = "PipeGame") { player.emplace(seed, scene); }
    std::string title() const { return player->controller->scoreSummaryView->windowTitle->text; }
    bool waitForSummary(float within = 30)
    {
        return player->until([&] { return player->isShowingSummary(); }, within);
    }
    // ASSERT macros leave the function with a plain return, so this and the helpers below have to
    // be void.
    void closePath()
    {
        ASSERT_TRUE(player->beginStage());
        while (!player->isPathClosed()) ASSERT_TRUE(player->layWhenReady());
    }

    void reachSecondStage()
    {
        open();
        closePath();
        ASSERT_TRUE(player->finishStage());
        ASSERT_TRUE(player->beginStage());
    }

    // Over the bridge and back below it: the way that the third training level asks for.
    void layLoop()
    {
        ASSERT_TRUE(player->beginStage());
        // The panels are written down, so this depends on what the rack offers with the seed of
        // the training test. Panels 0 and 1 serve twice, which is why each drag waits until the
        // rack is ready again.
        for (const auto& [panel, cell] :
             {std::pair{"0", "1,2"}, {"1", "2,2"}, {"2", "3,2"}, {"0", "3,1"}, {"1", "2,1"}}) {
            ASSERT_TRUE(player->until([&] { return player->mayPlay(); }, 3));
            player->drag(panel, cell);
        }
    }

    std::optional<PipePlayer> player;
};

// START, END and the first six pieces of all three stages of a match.
std::uint32_t fingerprint(std::uint32_t seed, float frameTime)
{
    // A match, not a practice round. The frame time is set right after the start, so that the
    // whole play runs at the rate under test.
    PipePlayer player(seed, "PipeGame", true);
    player.frameTime = frameTime;
    std::string all;
    for (int stage = 0; stage < 3; stage++) {
        if (!player.beginStage()) throw std::runtime_error("the stage doesn't begin");
        all += describe(*player.grid);
        all += describe(*player.rack);
        // Three pieces are laid between the two descriptions of the rack, so the second shows the
        // pieces that came after the first three.
        for (int i = 0; i < 3; i++) player.layWhenReady();
        all += describe(*player.rack);
        while (!player.isPathClosed()) player.layWhenReady();
        // The third stage is only closed: finishing it would add nothing to the text.
        if (stage < 2) player.finishStage();
    }
    return fingerprintOf(all);
}

TEST_F(PipeRoundsTest, ACardThatWaitsForNobodyGoesByItself)
{
    open();
    // beginStage() can't be used here, as it would hide the card itself.
    player->controller->roundIntroView->waitForInput = false;
    EXPECT_TRUE(player->until([&] { return player->mayPlay(); }, 12));
}

TEST_F(PipeRoundsTest, APieceIsHeardAtThePressAndWhenItBecomesADrag)
{
    open();
    ASSERT_TRUE(player->beginStage());
    // The press alone gives the sound once, the first move once more when the piece begins to
    // follow. Further moves of the same drag are silent.
    EXPECT_EQ(timesPlayed("pickup", heardDuring([&] { player->press("0"); })), 1);
    EXPECT_EQ(timesPlayed("pickup", heardDuring([&] { player->move("3,3"); })), 1);
    EXPECT_EQ(timesPlayed("pickup", heardDuring([&] { player->move("3,4"); })), 0);
}

TEST_F(PipeRoundsTest, WhatComesOutOfTheRackIsHeardWhenItLands)
{
    struct Drag {
        const char *from, *to, *heard;
    };
    // The rows build on each other. The first two fill (3,3) and (0,0), so the third meets a taken
    // cell and is heard as a drop, and the fourth drags between two taken cells without a sound.
    // The fifth ends over the rack and leaves a piece at (3,3), since the sixth takes one from
    // there to a free cell.
    constexpr Drag drags[] = {{"0", "3,3", "place"}, {"1", "0,0", "place"}, {"2", "0,0", "drop"},
                              {"0,0", "3,3", ""},    {"3,3", "0", ""},      {"3,3", "0,1", "place"}};
    open();
    ASSERT_TRUE(player->beginStage());
    for (const auto& [from, to, expected] : drags) {
        // The wait belongs to what is recorded, because the landing is heard only after the
        // release. The names are captured anew, as not every compiler lets a lambda capture
        // structured bindings.
        const std::string heard =
            heardDuring([&, from = from, to = to] { player->drag(from, to), player->wait(0.5f); });
        for (const std::string clip : {"place", "drop"})
            EXPECT_EQ(heard.find("play " + clip) != heard.npos, clip == expected) << from << " to " << to << "\n"
                                                                                  << heard;
    }
}

TEST_F(PipeRoundsTest, APieceTakenWhileItStillSettlesLiesStraightWhereItIsSwapped)
{
    open();
    ASSERT_TRUE(player->beginStage());
    player->drag("0", "0,0");
    player->wait(0.5f);
    player->drag("1", "3,3");
    // Short enough that the face is still off its resting height. The assertion below makes sure
    // of it, or the rest of the test would prove nothing.
    player->wait(0.13f);
    const engine::Ref<PipeShape> piece = player->grid->getShapeAtPos({3, 3});
    ASSERT_NE(piece->face->localPosition().y, 0);
    player->drag("3,3", "0,0");
    player->wait(0.5f);
    EXPECT_EQ(player->grid->getShapeAtPos({0, 0}), piece.get());
    EXPECT_EQ(piece->face->localPosition().y, 0);
}

TEST_F(PipeRoundsTest, ASeedAlwaysGivesTheSameStages)
{
    // The letters depend on the described texts as well as on the order of the random draws, so a
    // change to either shows here.
    expectBoards([](std::uint32_t seed) { return fingerprint(seed, 1 / 20.f); },
                 "DMDXURHSBDTAKRQQQFUPPRMGSDUBCGJDBNKQCXHTWPMTPQRQXOPPFIROJVJVWOKTHFBNMEGXEDOXBSRUKOYVVXCPKFRSXBKGRNOYF"
                 "WHCNUDNEBMIWPOAJGUBNDWLKIMRPQWQLFWKLNUKSHARSGOKAUXPMJRYCRMSYBIJGIOVYRXSYKCORPAQMYOWLVFQDAWOWGSCRBAY");
}

TEST_F(PipeRoundsTest, TheFrameRateDoesntChangeTheStages)
{
    // A draw made once per frame would come three times as often at the higher rate and shift all
    // that follows.
    for (std::uint32_t seed = 1; seed <= 3; seed++) EXPECT_EQ(fingerprint(seed, 1 / 60.f), fingerprint(seed, 1 / 20.f));
}

TEST_F(PipeRoundsTest, ASimplePlayerClearsThreeStages)
{
    open();
    for (int stage = 0; stage < 3; stage++) {
        closePath();
        const float speed = player->controller->fillController->speedBase;
        // The stages run at 1, 1.5 and 2. Read before finishStage(), as the next stage sets its
        // own speed.
        EXPECT_EQ(speed, 1 + 0.5f * float(stage));
        ASSERT_TRUE(player->finishStage());
    }
    ASSERT_TRUE(waitForSummary());
    EXPECT_EQ(title(), "Game Complete");
    EXPECT_EQ(player->controller->scoreSummaryView->timeValue->text, "3 cleared");
}

TEST_F(PipeRoundsTest, StartAndEndKeepTheirNamesUntilWaterComesInTheFirstRoundOfAll)
{
    // One sign for START and then one for END, a plus where the name is shown.
    const auto names = [&] {
        std::string shown;
        for (const int slot : {player->grid->startSlot, player->grid->endSlot})
            shown += player->grid->slots[std::size_t(slot)].shape->textLabel->object().isActive() ? "+" : "-";
        return shown;
    };
    open();
    ASSERT_TRUE(player->beginStage());
    // After 5 seconds the water is still held back; after 11 it has come into START, whose name is
    // gone while END keeps its own.
    player->wait(5);
    EXPECT_EQ(names(), "++");
    player->wait(6);
    EXPECT_EQ(names(), "-+");

    player->controller->confirmEndGame(2);
    // newGame() is asked for at every poll and its result dropped by the comma; only the summary
    // being gone ends the wait.
    ASSERT_TRUE(player->until(
        [&] { return player->controller->scoreSummaryView->newGame(), !player->isShowingSummary(); }, 20));
    ASSERT_TRUE(player->beginStage());
    player->wait(1);
    // From the second round on both names are hidden at first. END gets its name back once exitObj
    // is switched off, which the laying of pieces brings about.
    EXPECT_EQ(names(), "--");
    while (player->grid->exitObj->isActive()) ASSERT_TRUE(player->layWhenReady());
    EXPECT_EQ(names(), "-+");
}

// START opens to the right in the first column, END to the left in the last one; the rack holds three level pipes.
TEST_F(PipeRoundsTest, WhereNothingSpillsWaterWaitsOnlyForWhatThePlayerCanMend)
{
    // Rows count down from the top edge. In the fourth case TL sends the water up from (1,2), BR
    // turns it right at (1,1), two level pipes carry it to (4,1), and BL drops it into (4,2),
    // where END opens only to the left.
    struct Case {
        std::vector<std::pair<const char*, GridPosition>> pipes;
        const char* end; // none: it waits
    } const cases[] = {
        {{}, nullptr},
        {{{"-", {1, 2}}, {"-", {2, 2}}}, nullptr},
        {{{"-", {1, 2}}, {"|", {2, 2}}}, nullptr}, // that one can be moved away
        {{{"TL", {1, 2}}, {"BR", {1, 1}}, {"-", {2, 1}}, {"-", {3, 1}}, {"BL", {4, 1}}},
         "Wrong side of END"},                                          // END from above
        {{{"TL", {1, 2}}, {"|", {1, 1}}, {"|", {1, 0}}}, "Spilled!"},   // the board's edge
        {{{"BL", {1, 2}}, {"TL", {1, 3}}, {"TR", {0, 3}}}, "Spilled!"}, // START itself
        {{{"BL", {1, 2}}}, "Spilled!"},                                 // no piece is left that goes on from above
        {{{"BL", {1, 2}}, {"|", {4, 4}}}, nullptr},                     // but here
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(&each - cases);
        // This is static and outlives the players, so without it the level left by an earlier test
        // would be opened.
        PipeTrainingModel::currentStage = 0;
        open(3, "PipeTrainingGame");
        ASSERT_TRUE(player->beginStage());
        for (const auto& [code, cell] : each.pipes) {
            // These pieces are made for the board directly, so no drag uses up the three level
            // pipes that the cases count on.
            PipeShape& shape = player->rack->spawnShape(*PipeKind::typeOf(code));
            shape.place(*player->grid, cell, false);
            player->grid->placeShape(shape, cell);
        }
        player->controller->requestFastForward();
        player->wait(15);
        EXPECT_EQ(player->isShowingSummary(), each.end != nullptr);
        // Where the water waits, the player can still act; where the round is lost, input has
        // ended too.
        EXPECT_EQ(player->controller->isInputActive(), !each.end);
        if (each.end) {
            EXPECT_EQ(player->controller->endWords.noMoves, each.end);
        }
    }
}

TEST_F(PipeRoundsTest, ASpillInTheSecondStageEndsTheRound)
{
    // Nothing is laid in the second stage, so its water runs out of START into an empty cell. Only
    // the first stage counts as cleared.
    reachSecondStage();
    ASSERT_TRUE(waitForSummary());
    EXPECT_EQ(title(), "Out of Moves");
    EXPECT_EQ(player->controller->scoreSummaryView->timeValue->text, "1 cleared");
}

// The water of the first stage waits at the gap; the clock waits for the first move.
TEST_F(PipeRoundsTest, HandsOffTheClockEndsTheRound)
{
    open();
    ASSERT_TRUE(player->beginStage());
    player->wait(60);
    // A minute has passed and the clock still shows its full 180 seconds.
    EXPECT_EQ(player->controller->getTimeNow(), 180);
    player->drag("0", "0"); // lifted and let go
    // 170 of the 180 seconds are used, so the summary must not be there yet; it has to come within
    // the next 15.
    player->wait(170);
    EXPECT_FALSE(player->isShowingSummary());
    ASSERT_TRUE(waitForSummary(15));
    EXPECT_EQ(title(), "Time's Up");
    EXPECT_EQ(player->controller->scoreSummaryView->timeValue->text, "0 cleared");
}

TEST_F(PipeRoundsTest, AfterTheClockTheWaterRunsOnAndTheStageCounts)
{
    open();
    closePath();
    // The path is closed before the clock is cut short, so the water can still reach END although
    // the player can do nothing more.
    player->controller->timeNow = 0.1f;
    player->pressAnyPiece(); // held when the clock runs out
    ASSERT_EQ(player->controller->inPlayPanel->childCount(), 1u);
    player->wait(1);
    EXPECT_FALSE(player->controller->isInputActive());
    // The piece was taken out of the player's hand when input ended, so the release that follows
    // finds nothing held.
    EXPECT_EQ(player->controller->inPlayPanel->childCount(), 0u);
    player->release();
    player->controller->requestEndGame(); // would give the stage away
    EXPECT_FALSE(player->controller->endGameDialog->shown);
    engine::setAppPaused(true); // and the player is called away
    engine::setAppPaused(false);
    player->wait(5);
    // The pause dialog holds up the water, hence no summary after 5 seconds.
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
    // Counted before the press, so a piece that is lost or doubled on its way back shows as a
    // difference.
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
    // Plays the same stage with or without an interruption and gives the score. EXPECT is used
    // instead of ASSERT because the lambda returns a value.
    const auto play = [this](bool isAway) {
        open();
        closePath();
        player->controller->requestFastForward();
        // A score above 150 and 3 more seconds lead into the tally, while the stage still counts
        // as 0.
        EXPECT_TRUE(player->until([&] { return player->session->score > 150; }, 20));
        player->wait(3);
        if (isAway) {
            engine::setAppPaused(true);
            engine::setAppPaused(false);
            player->wait(20);
            EXPECT_EQ(player->session->stage, 0);
            player->controller->requestUnpauseGame();
        }
        // From here until the stage has changed and 5 seconds beyond, the clock must not move at
        // all.
        const float time = player->controller->getTimeNow();
        EXPECT_TRUE(player->until([&] { return player->session->stage == 1; }, 20));
        player->wait(5);
        EXPECT_EQ(player->controller->getTimeNow(), time);
        EXPECT_TRUE(player->beginStage());
        return player->session->score;
    };
    // Each run opens its own player with the same seed, so it doesn't matter which is evaluated
    // first.
    EXPECT_EQ(play(false), play(true));
}

TEST_F(PipeRoundsTest, WhoEndsTheRoundDuringTheTallyLosesNothing)
{
    open();
    closePath();
    player->controller->requestFastForward();
    ASSERT_TRUE(player->until([&] { return player->session->score > 150; }, 20));
    player->wait(3);
    const int before = player->session->roundedScore();
    player->controller->confirmEndGame(2);
    ASSERT_TRUE(waitForSummary());
    // What the tally hadn't paid out yet is added when the round ends, so the score rises once
    // more.
    EXPECT_GT(player->session->roundedScore(), before);
}

TEST_F(PipeRoundsTest, ALostRoundStaysLost)
{
    reachSecondStage();
    // The water has spilled and input has ended, but the summary isn't shown yet. None of the
    // calls below may open the pause dialog or give input back in between.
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
    reachSecondStage();
    player->controller->confirmEndGame(2);
    ASSERT_TRUE(player->until(
        [&] { return player->controller->scoreSummaryView->newGame(), !player->isShowingSummary(); }, 20));
    ASSERT_TRUE(player->beginStage());
    EXPECT_EQ(player->session->score, 0);
    EXPECT_EQ(player->session->stage, 0);
    // The second stage had raised the speed to 1.5, so this shows that it is set back.
    EXPECT_EQ(player->controller->fillController->speedBase, 1);
    EXPECT_EQ(player->controller->getTimeNow(), 180);
    EXPECT_EQ(describe(*player->rack, 1), "3");
}

TEST_F(PipeRoundsTest, TheTrainingCanBeDone)
{
    open(3, "PipeTrainingGame");
    auto& progress = PipeTrainingProgressModel::instance();
    auto& summary = *player->controller->trainingSummaryView;
    ASSERT_TRUE(player->beginStage());
    // The first try is given up on purpose: newGame() must offer level 0 again, as the loop
    // expects.
    player->controller->confirmEndGame(2);
    EXPECT_EQ(summary.goalResultText->text, "NOPE");
    ASSERT_TRUE(player->until([&] { return summary.newGame(), !player->isShowingSummary(); }, 20));
    for (int level = 0; level < PipeTrainingProgressModel::levelMax; level++) {
        SCOPED_TRACE(level);
        EXPECT_EQ(PipeTrainingModel::currentStage, level);
        // The later levels need a long way, so plan() is told to pass over those with fewer than
        // 13 pipes. layLoop() doesn't plan and is not affected.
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
        // saveGame() leads to the next level, which the loop checks at its top. After the last
        // level there is none, so one call is enough and the summary may stay.
        ASSERT_TRUE(player->until([&] { return summary.saveGame(), isLast || !player->isShowingSummary(); }, 20));
    }
}

TEST_F(PipeRoundsTest, TheBackKeyTakesAwayNoLevelWhoseClockHasRunOut)
{
    PipeTrainingModel::currentStage = 0;
    open(3, "PipeTrainingGame");
    closePath();
    player->controller->timeNow = 0.1f;
    // Waits for exactly 0, where the clock stops, so the back key comes after time is up but
    // before the water has reached END.
    ASSERT_TRUE(player->until([&] { return player->controller->timeNow == 0; }, 1));
    engine::InputFeed::pressBack();
    player->step();
    EXPECT_TRUE(CrashHandler::GameInProgress) << "the water still reaches END";
}

TEST_F(PipeRoundsTest, ATapBeforeStartIsSeenBeginsNothing)
{
    open();
    const auto& card = player->controller->roundIntroView;
    // The type of part is deduced, so the word template is needed for the compiler to read need as
    // a template.
    const auto alphaOf = [](const auto& part) { return part->template need<engine::CanvasGroup>().alpha; };
    ASSERT_TRUE(player->until([&] { return alphaOf(card->window) > 0; }, 5));
    // Sent while the card is only fading in. It must not close the card then; the rows and the
    // input part still have to appear.
    card->hide();
    ASSERT_TRUE(player->until([&] { return alphaOf(card->score.parent) == 1; }, 5));
    EXPECT_EQ(alphaOf(card->inputParent), 0); // it comes after all rows
    player->wait(1);
    EXPECT_TRUE(card->object().isActive());
    EXPECT_EQ(alphaOf(card->inputParent), 1);
}

TEST_F(PipeRoundsTest, TheLastSecondsAreFeltAfterAPauseToo)
{
    open();
    ASSERT_TRUE(player->beginStage());
    player->controller->timeNow = 9;
    // The second turn makes sure that the pulse can be stopped and resumed more than once.
    for (int i = 0; i < 2; i++) {
        player->controller->requestEndGame();
        player->wait(1);
        EXPECT_FALSE(player->controller->borderPulse->scaleActive);
        player->controller->cancelEndGame();
        player->wait(1);
        EXPECT_TRUE(player->controller->borderPulse->scaleActive);
    }
}

// A player who taps and drags anything at any time.
TEST_F(PipeRoundsTest, RandomPlayAlwaysComesToAnEnd)
{
    open(5);
    // The same player goes on from round to round, so whatever one round leaves behind is carried
    // into the next.
    for (int i = 0; i < roundsToPlay(20); i++) player->playAtRandom();
}

} // namespace
