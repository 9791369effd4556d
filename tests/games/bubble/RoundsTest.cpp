// Whole rounds: how they begin, go on and end, and that two players of a match get the same.
#include "engine/draw/Graphics.hpp"
#include "engine/system/Store.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "games/bubble/board/BubbleColorTheme.hpp"
#include "games/bubble/round/BubbleComboMeter.hpp"
#include "games/bubble/round/BubblePregame.hpp"
#include "tests/engine/Heard.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/bubble/BubblePlayer.hpp"
#include <cstdlib>
#include <gtest/gtest.h>
#include <map>

namespace {

std::string titleOf(const BubblePlayer& player) { return player.controller->scoreSummaryView->windowTitle->text; }

// Gives up after 1000 frames without a word, so a summary that never comes shows only in the
// checks that follow.
void waitForSummary(BubblePlayer& player)
{
    for (int frames = 0; frames < 1000 && !player.isShowingSummary(); frames++) player.step();
}

// The label groups its thousands, and atoi would stop at the first comma: "1,300" would be read as
// 1.
int summaryScore(const BubblePlayer& player)
{
    std::string text = player.controller->scoreSummaryView->finalValue->text;
    std::erase(text, ',');
    return std::atoi(text.c_str());
}

TEST(BubbleRoundsTest, TheClockWaitsForTheFirstShot)
{
    BubblePlayer player(1);
    // A whole minute without a shot must cost nothing, so the clock still shows its full 180
    // seconds.
    player.wait(60);
    EXPECT_EQ(player.controller->getTimeNow(), 180);
    player.playShot();
    player.wait(10);
    EXPECT_NEAR(player.controller->getTimeNow(), 170, 0.2f);
}

TEST(BubbleRoundsTest, OrForAToastThatIsSentAway)
{
    for (const bool isSentAway : {false, true}) {
        BubblePlayer player(1);
        player.step();
        player.controller->pregameView->isDismissed = isSentAway;
        player.wait(10);
        // Checks both ways at once: below 180 if the toast was sent away, and still at 180 if it
        // wasn't.
        EXPECT_EQ(player.controller->getTimeNow() < 180, isSentAway);
    }
}

TEST(BubbleRoundsTest, HelpBeforeTheRoundLeavesTheFirstQuestionItsFade)
{
    TitlePlayer player("BubbleGame", 1, 1 / 60.f);
    const auto round = engine::findComponent<BubbleDorvoGameController>();
    player.wait(1);
    ASSERT_TRUE(round->helpView->isVisible());
    round->helpView->hideInstructions();
    player.wait(5);
    round->requestEndGame();
    // Three frames of 1/60 second are 0.05 seconds, too short for a fade to finish. A blend of 0.9
    // or more here would mean that the blur jumped to its end instead of fading in.
    player.step(3);
    EXPECT_LT(engine::Camera::main()->blur.finalBlend, 0.9f);
}

// One way for a round to end. The shot goes to column col of the top row, and timeLeft replaces
// what is on the clock just before it.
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
        player.deal(end.board, end.shot, end.hopper);
        // Set after the deal and right before the shot, so that 0.1 seconds run out in flight and
        // 0.6 while the group is still being counted.
        player.controller->timeNow = end.timeLeft;
        player.shootAt(end.col, 0);
        waitForSummary(player);
        EXPECT_EQ(titleOf(player), end.title) << end.what;
        // The smallest group here is three bubbles, which pay 10 + 20 + 30 = 60. A lower number
        // means that the end cut off the scoring.
        const int shown = summaryScore(player);
        EXPECT_GE(shown, 60) << end.what; // the group still counts
        // Five more seconds give a second end or a late award time to show itself. Summary and
        // session must both still hold the first number.
        player.wait(5);
        EXPECT_EQ(summaryScore(player), shown) << end.what;
        EXPECT_EQ(player.session->roundedScore(), shown) << end.what;
    }
}

TEST(BubbleRoundsTest, AFullFieldEndsTheRound)
{
    BubblePlayer player(1);
    // Sixteen rows with one bubble each. The colors alternate, so no two neighbours match, and the
    // red shot finds no group either. With an empty hopper the miss then leaves no room for
    // another row.
    std::string column = "b - - - - - - - - -";
    for (int row = 1; row < 16; row++) column += row % 2 ? " / g - - - - - - - - -" : " / b - - - - - - - - -";
    player.deal(column, "r", 0);
    player.shootAt(5, 0);
    waitForSummary(player);
    EXPECT_EQ(titleOf(player), "Out of Space");
}

TEST(BubbleRoundsTest, TheQuestionAtTheEndTellsWhatWillCount)
{
    BubblePlayer player(1);
    player.deal("r r - - - - - - g g", "r");
    player.shootAt(2, 0);
    player.wait(3);
    // Asked for before the round is ended, and compared afterwards with what the summary really
    // shows. It is above the present score because the cleared red already counts in it.
    const int told = player.controller->scoreIfEnded();
    EXPECT_GT(told, player.session->roundedScore()); // red is cleared
    player.controller->confirmEndGame(2);
    waitForSummary(player);
    EXPECT_EQ(summaryScore(player), told);
}

TEST(BubbleRoundsTest, EachNewIceAndEachClearedColorIsHeard)
{
    BubblePlayer player(1);
    player.deal("r# - - - b# - - - - g#", "r");
    // Only the sounds made inside the function are gathered, so those of the deal don't count.
    // Three are expected, as many as there are bubbles marked with # on the field.
    const std::string spreading = heardDuring([&] {
        player.grid->spreadIce();
        player.wait(1);
    });
    EXPECT_EQ(timesPlayed("freeze", spreading), 3);
    // With no valid color left, all six count as cleared, and the end must play one pop for each.
    player.grid->validColors.clear();
    player.controller->confirmEndGame(2);
    EXPECT_EQ(timesPlayed("pop", heardDuring([&] { player.wait(5); })), 6);
}

TEST(BubbleRoundsTest, PointsThatComeLateReachSummaryAndBestScore)
{
    BubblePlayer player(1);
    player.deal("r r - - - - - - - -", "r");
    player.shootAt(2, 0);
    waitForSummary(player);
    const int shown = summaryScore(player);
    player.session->setComboMult(1);
    // The award is made behind the summary's back, when the round is already over. Its size is
    // taken from the return value because a pop after the end can pay more than the plain 10.
    const int late = int(player.session->scorePop(0));
    // A single frame must be enough to bring the late points to both the summary and the stored
    // best score.
    player.step();
    EXPECT_EQ(summaryScore(player), shown + late);
    EXPECT_EQ(engine::Store::getInt("HIGHSCORE_BubbleDorvo"), shown + late);
}

TEST(BubbleRoundsTest, EachPowerupDressesTheRound)
{
    BubblePlayer player(1);
    player.waitForShot();
    // The pictures stay empty, since only their addresses are compared. They must outlive the
    // rounds below, because the theme keeps pointers to them.
    const engine::Sprite pictures[3]{};
    for (const engine::Sprite& picture : pictures) player.controller->colorTheme->cannonSprites.push_back(&picture);
    std::set<const engine::Sprite*> worn;
    // Power-ups come by chance, so one round proves little. Twelve rounds from a fixed seed must
    // show all three pictures, which the size of the set checks at the end.
    for (int round = 0; round < 12; round++) {
        player.controller->adHidden(); // another round
        constexpr BubbleShape::PowerupType order[] = {BubbleShape::PowerupType::Bomb, BubbleShape::PowerupType::Rainbow,
                                                      BubbleShape::PowerupType::Ice};
        // The place of the power-up in this list, 0 to 2, is also the place of its picture. Both
        // lists have to keep the same order.
        const auto theme = std::ranges::find(order, player.spawner->activePowerup) - order;
        EXPECT_EQ(player.cannon->BackgroundImage->sprite, &pictures[theme]);
        worn.insert(player.cannon->BackgroundImage->sprite);
    }
    EXPECT_EQ(worn.size(), 3);
}

TEST(BubbleRoundsTest, TheLongestHopperStaysOnTheScreen)
{
    BubblePlayer player(1);
    player.waitForShot();
    const std::vector<int>& counts = player.controller->bubblesPerStage;
    // Takes the largest count of all stages, so the test follows when the stages are changed.
    player.spawner->loadBubbles(player.controller.get(), *std::ranges::max_element(counts),
                                *player.controller->audioModel, true);
    player.wait(1);
    // A bubble is taken before each check, and half a second lets the others move up. The last one
    // in the row is the farthest out, so if it is on the screen the others are too.
    for (player.spawner->getNextShape(); player.spawner->bubblesRemaining() > 0; player.spawner->getNextShape()) {
        player.wait(0.5f);
        const engine::Transform& last = player.spawner->getAllShapes().back()->transform();
        EXPECT_GT(player.controller->fieldCamera->toScreen(last.position()).x, 15);
    }
}

TEST(BubbleRoundsTest, AMissedGoalPushesRowsDownAndALitMeterDoesnt)
{
    for (const bool isLit : {false, true}) {
        BubblePlayer player(1);
        player.deal("r o y g b p r o y g", "r", 0);
        // A meter counts as lit when filled has reached needed. The hopper is empty in both
        // passes, so the one shot decides the stage.
        player.controller->comboMeter->filled = isLit ? player.controller->comboMeter->needed : 0;
        player.shootAt(2, 1);
        player.wait(3);
        // The red shot lands under the dealt row without a match, which makes two rows. An unlit
        // meter adds a third by pushing one in from above.
        EXPECT_EQ(player.grid->countActiveRows(), isLit ? 2 : 3);
        EXPECT_EQ(player.spawner->bubblesRemaining(), 7); // of eight, one is in the cannon
    }
}

TEST(BubbleRoundsTest, AGroupPaysMoreFromStepToStep)
{
    BubblePlayer player(1);
    player.deal("r r r r - - - - - b", "r");
    player.shootAt(4, 0);
    player.wait(2);
    // Four dealt bubbles and the shot make five pops, each worth 10 more than the one before: 150
    // in all.
    EXPECT_EQ(player.session->score, 10 + 20 + 30 + 40 + 50);
}

// A miss while the group is still being counted and what hung on it is still falling.
TEST(BubbleRoundsTest, AGroupKeepsItsMultiplierWhateverFollows)
{
    // Plays the same two shots with a different pause between them. The first clears sixteen reds,
    // one of them marked with +, and the greens that hung on them fall. The second is a miss.
    const auto play = [](float pause) {
        BubblePlayer player(1);
        player.deal("r r r r r r r r+ - b / r r r r r r r r - - / g g g g g g g - - -", "r");
        player.shootAt(8, 1);
        player.wait(pause);
        player.load("o");
        player.waitForShot();
        player.shootAt(9, 1);
        player.wait(4);
        // The scores can only be compared if both games went the same way, so the field is checked
        // first: just the blue bubble and the missed orange one are left.
        EXPECT_EQ(player.board(), "- - - - - - - - - b / - - - - - - - - - o");
        return player.session->score;
    };
    // After 0.4 seconds the first group is still paying, after 4 it is done. A miss that reset the
    // multiplier too early would make the first score smaller.
    EXPECT_EQ(play(0.4f), play(4));
}

// What the multiplier brings is shown once: by the text that flies from its badge.
TEST(BubbleRoundsTest, TheCounterGetsTheMultipliersPartFromTheBadge)
{
    BubblePlayer player(1);
    player.deal("r r+ - - - - - - - b", "r");
    player.shootAt(2, 0);
    const auto shown = [&] { return std::atoi(player.controller->timerView->score->text.c_str()); };
    // Three pops pay 10 + 20 + 30 = 60, doubled by the bubble marked with +. The session has all
    // 120 before the counter on the screen does.
    for (int frames = 0; frames < 100 && player.session->score < 2 * 60; frames++) player.step();
    // At this moment the counter may show the plain 60 at most. The other 60 are still on their
    // way with the badge's text and must have arrived three seconds later.
    player.wait(0.4f);
    EXPECT_LE(shown(), 60);
    player.wait(3);
    EXPECT_EQ(shown(), 2 * 60);
}

// However many texts the group itself had.
TEST(BubbleRoundsTest, TheBadgesPartFliesAsSoonAsTheGroupIsCounted)
{
    BubblePlayer player(1);
    player.deal("r r r r r r r r+ - b / r r r r r r r r - - / r r r r r r r r - -", "r");
    // Without a rise from step to step each pop pays a flat 10, which makes the sum easy to
    // foresee: 24 dealt reds and the shot give 250, doubled 500. The badge's own part is therefore
    // the "+250" looked for below.
    player.session->points.scorePtsPopPerDepth = 0;
    player.shootAt(8, 1);
    player.waitFor([&] { return player.session->score == 25 * 2 * 10; }, "the last pop", 5);
    const auto isFlying = [&] {
        // A label can still be there when it has faded out, so its alpha has to be above zero as
        // well.
        return std::ranges::any_of(
            player.controller->timerView->fxParent->object().allBelow<engine::Label>(),
            [](const engine::Label* label) { return label->text == "+250" && label->color.a > 0; });
    };
    EXPECT_TRUE(player.until(isFlying, 1));
}

// A bomb that goes off late in its group pushes others when they have all but arrived.
TEST(BubbleRoundsTest, APoppedBubbleFliesStraightToItsSwatch)
{
    BubblePlayer player(1);
    player.deal("b b b b b b b b b b / b r r r* r* r* r r b b / b r r r r r r r b b / b r r r - r r r b b", "r");
    const engine::Vec3 swatch = player.grid->seedColors.at(0)->transform().position();
    std::map<const BubbleShape*, float> ways; // that are left
    player.shootAt(4, 3);
    // Counts game time and not frames, so the three seconds hold for whatever frame time the
    // player has.
    for (float time = 0; time < 3; time += player.frameTime, player.step())
        for (const BubbleShape* shape : player.grid->object().allBelow<BubbleShape>()) {
            if (shape->colorIndex != 0 || shape->image->sortingLayer != "fx_over") continue; // the others fall
            const float left = length(shape->transform().position() - swatch);
            // The first sight of a bubble stores its distance. Later try_emplace changes nothing
            // and hands back the entry, which then holds the distance of the frame before.
            const auto way = ways.try_emplace(shape, left).first;
            // A bubble may come closer or stand still. The 0.1 only allows for rounding, so a push
            // away from the swatch fails here.
            EXPECT_LE(left, way->second + 0.1f) << time;
            way->second = left;
        }
    // Without this the test would also pass if the filter above let no bubble through.
    EXPECT_GT(ways.size(), 15u);
}

TEST(BubbleRoundsTest, QuickMatchesAfterAPassedStageLightTheirLamps)
{
    BubblePlayer player(1);
    player.waitForShot();
    BubbleComboMeter& meter = *player.controller->comboMeter;
    // The state after a passed stage: three lamps, all lit. The change to four lamps has only just
    // begun when the first match comes.
    meter.setActiveSlots(3, false);
    meter.setSlotsFilled(3, false);
    meter.setActiveSlots(4, true);
    for (int match = 1; match <= 3; match++) {
        // The three matches take about two seconds together, so each can fall into what the change
        // of stage or the match before it has set going.
        player.wait(0.68f);
        meter.setSlotsFilled(match, true);
    }
    player.wait(6);
    for (int slot = 0; slot < 3; slot++) {
        // The lamp itself may be active while something above it is hidden, so the whole scene is
        // asked. The unlit fourth lamp must be off by itself.
        EXPECT_TRUE(meter.slotFilled[slot]->object().isActiveInScene()) << slot;
        EXPECT_EQ(meter.slotFilled[slot]->color.a, 1);
    }
    EXPECT_FALSE(meter.slotFilled[3]->object().isActive());
}

// With each power-up: some stages are passed, others push a row down.
TEST(BubbleRoundsTest, ASimplePlayerGetsThroughSeveralStages)
{
    std::set<BubbleShape::PowerupType> powerups;
    for (const std::uint32_t seed : {2, 7, 17}) {
        BubblePlayer player(seed);
        // A pushed row flips gridOdd, which shows a push without asking the game for it.
        int pushed = 0, odd = player.grid->gridOdd;
        while (player.session->stage < 12 && player.playShot()) {
            player.wait(1);
            // exchange hands back the value after the last shot and stores the present one, so
            // each change adds one. Two flips within the same shot would cancel out and go
            // uncounted.
            pushed += std::exchange(odd, player.grid->gridOdd) != player.grid->gridOdd;
        }
        powerups.insert(player.spawner->activePowerup);
        EXPECT_GT(player.session->stage, pushed) << seed;
        EXPECT_GT(pushed, 0) << seed;
        EXPECT_GT(player.session->score, 1000) << seed;
    }
    // The seeds are chosen so that each brings another power-up. If the order of random draws
    // changes, this fails first and other seeds are needed.
    EXPECT_EQ(powerups.size(), 3);
}

// Away in mid-flight, while rows come in, and between the end and its summary.
TEST(BubbleRoundsTest, LeavingTheProgramLosesNothing)
{
    for (const float moment : {0.05f, 0.3f, 0.6f}) {
        BubblePlayer player(1);
        player.deal("r o y g b p r o y g", "r", 0);
        player.shootAt(2, 1);
        player.wait(moment);
        engine::setAppPaused(true);
        // A minute passes outside while the program is paused. The clock check below shows that it
        // isn't taken from the round once the program is back.
        engine::addRealTime(60);
        engine::setAppPaused(false);
        player.wait(3);
        EXPECT_FALSE(player.controller->isInputActive()); // behind the pause dialog
        EXPECT_GT(player.controller->getTimeNow(), 178);
        player.controller->requestUnpauseGame();
        player.wait(3);
        // The dealt row, the shot's row and the one pushed in for the missed goal. A row lost or
        // doubled by the pause would change the number.
        EXPECT_EQ(player.grid->countActiveRows(), 3);
        EXPECT_TRUE(player.controller->isInputActive());
    }
    BubblePlayer player(1);
    player.playShot();
    player.controller->timeNow = 0.1f;
    player.wait(1);
    // The time has run out but the summary isn't up yet. The short absence must not swallow it.
    engine::setAppPaused(true);
    engine::setAppPaused(false);
    waitForSummary(player);
    EXPECT_EQ(titleOf(player), "Time's Up");
}

TEST(BubbleRoundsTest, AShotAfterAPauseLeavesNewRowsInTheirPlaces)
{
    BubblePlayer player(1);
    player.deal("r o y g b p r o y g", "r", 0);
    player.shootAt(2, 1);
    // gridOdd turns to 0 as soon as the new row belongs to the field, which is while the bubbles
    // still move down.
    player.waitFor([&] { return player.grid->gridOdd == 0; }, "the missed goal", 5);
    player.controller->requestPauseGame();
    player.controller->requestUnpauseGame();
    player.wait(0.4f);
    // Rows 0 to 2 are taken after the push, so the shot lands in row 3 and disturbs the field
    // while it may still be moving.
    player.shootAt(4, 3);
    player.wait(3);
    for (int col = 0; col < player.grid->cols; col++)
        EXPECT_NEAR(player.grid->getShapeForSpot(col, 0)->transform().position().y,
                    player.grid->getGridPosition(col, 0).y, 0.1f);
}

TEST(BubbleRoundsTest, NothingOfTheOldRoundActsInTheNext)
{
    BubblePlayer player(3);
    player.playRound();
    player.playRound();
    EXPECT_EQ(player.rounds, 2);
    while (player.isShowingSummary()) player.controller->scoreSummaryView->newGame(), player.step();
    // Nobody shoots in these ten seconds, so the clock must stay at 180. Points, rows or lost time
    // could only come from something left over from the rounds before.
    player.wait(10);
    EXPECT_EQ(player.session->score, 0);
    EXPECT_EQ(player.grid->countActiveRows(), player.controller->startRows);
    EXPECT_EQ(player.controller->getTimeNow(), 180);
}

// ---- fairness

// Power-up, field and hopper of a round's beginning.
std::uint32_t fingerprint(std::uint32_t seed)
{
    BubblePlayer player(seed);
    // Only the state before the first shot matters here, and long frames reach it in fewer steps.
    player.frameTime = 0.25f;
    player.waitForShot();
    return fingerprintOf(player.board() + player.hopper());
}

TEST(BubbleRoundsTest, ASeedAlwaysGivesTheSameRound)
{
    expectBoards(fingerprint,
                 "CHNGTGEGCCTNWOETCVVNHSNRCCLSIAKTICNEAAQQDBNWPTJDJSNIRYQORLDMUKIUVJLGTDSIGKAMOPKIXQGQBPHNPMXSIWTVTSRAD"
                 "MVMOSFSQYEDQNCBEMVVRFJCQXGOYEWMFPJCSIUSHPHRRFVJUTSEKXCDABYPWFJHKIRMDIYUJEQQQCGTSPDIHJNHIKBMJWARLKXX");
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
            // The waits before and after the shot let the field come to rest, so that both frame
            // times shoot at and write down a settled board.
            player.wait(1.5f);
            // Spreads the shots without chance: -70, -33, 4, 41, then -62 and so on. The range
            // from -70 to 69 stays within the angles that the cannon accepts.
            player.shoot(-70 + float(shot * 37 % 140));
            player.wait(1.5f);
            all += player.board() + " | " + player.hopper() + "\n";
        }
        return all;
    };
    for (std::uint32_t seed = 1; seed <= 3; seed++) EXPECT_EQ(play(seed, 1 / 60.f), play(seed, 1 / 30.f)) << seed;
}

// The player checks after every frame that no bubble is in two cells.
TEST(BubbleRoundsTest, RandomShotsAlwaysComeToAnEnd)
{
    const int count = roundsToPlay(20);
    BubblePlayer player(5);
    while (player.rounds < count) player.playRound(player.rounds % 2 == 0);
    // Rounds that ended without being played would also satisfy the loop, so there must be more
    // shots than rounds.
    EXPECT_GT(player.shots, count);
}

} // namespace
