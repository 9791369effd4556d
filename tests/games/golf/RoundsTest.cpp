/*
 * Plays golf rounds from the first tee to the summary and checks the rules that span several
 * strokes: balls that come to rest, lost balls, skipped holes, the clock and interruptions. A
 * GolfPlayer shoots by touch, while the tests set the clock, move the ball or call the round's
 * requests directly to reach rare moments quickly. Most tests follow one rhythm: wait until a shot
 * is possible, act, wait again, then compare the session with the scene. The helpers skip and
 * leaveFor bundle the steps of skipping a hole and of leaving the program.
 */
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "games/golf/course/GolfCamera.hpp"
#include "games/golf/course/GolfFX.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "games/golf/round/GolfDifficultyView.hpp"
#include "games/golf/round/GolfPauseAlertDialog.hpp"
#include "presentation/screens/AudioPanel.hpp"
#include "tests/games/Fairness.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <cstdlib>
#include <gtest/gtest.h>

namespace {

using engine::Vec2;

// How far the lower end of the ball lies below the ground.
float sunk(const GolfBall& ball)
{
    constexpr float radius = 0.8f, high = 60;
    const Vec2 at(ball.transform().position());
    // Starts 60 above the ball, so the ground is found even if the ball has sunk into it, and
    // looks at the default layer only.
    const auto ground = engine::Physics::rayCast(at + Vec2(0, high), {0, -1}, 200, 1u << engine::Layer::Default);
    // Positive means sunk: with ground at 10 and the ball's middle at 10.7 the result is 0.1. A
    // ball above the ground gives a negative number, and no ground at all gives 0.
    return ground ? ground->point.y - (at.y - radius) : 0;
}

float endOf(int stage)
{
    engine::Vec3 low, high;
    GolfTerrainSpawner::instance.get()->getTerrainLimits(stage, low, high);
    // The right end of the hole's ground, which a resting ball may pass by one unit at most.
    return high.x;
}

// The round must never wait for a ball. VARNEL_ROUNDS=1000 plays on as many courses.
TEST(GolfRoundsTest, EveryShotComesToRest)
{
    constexpr float rates[] = {30, 60, 144}, longest = 9;
    for (int course = 1; course <= roundsToPlay(20); course++) {
        // The courses take turns with the frame rates: course 1 runs at 60, course 2 at 144,
        // course 3 at 30.
        GolfPlayer player(std::uint32_t(course), 1 / rates[course % 3]);
        player.waitToShoot();
        for (int shot = 0; shot < 10 && !player.isShowingSummary(); shot++) {
            // Noted before the shot, because holing the ball raises it.
            const int stage = player.game->stage;
            const float degrees = player.dice.range(0.f, 180.f), force = player.dice.range(0.05f, 1.f);
            player.shoot(degrees, force);
            // Waits far longer than the 9 seconds allowed, so that a slow ball is measured and
            // reported with its course and shot.
            const float time = player.waitToShoot(60);
            // The ball then lies on the next tee, and the time includes the way there, so none of
            // the checks below would fit.
            if (player.game->stage != stage) continue; // holed
            EXPECT_LT(time, longest) << "course " << course << ", shot " << shot;
            EXPECT_LT(sunk(*player.round->ball()), 0.1f) << "course " << course << ", shot " << shot;
            EXPECT_LE(player.place().x, endOf(stage) + 1) << "course " << course << ", shot " << shot;
        }
    }
}

// Whatever the frame rate, and whenever it is let go: of a match's players one would else miss what the other one hits.
// VARNEL_ROUNDS=4000 pulls as often.
TEST(GolfRoundsTest, TheSamePullAlwaysEndsOnTheSameSpot)
{
    constexpr float rates[] = {30, 60, 144};
    const int shots = roundsToPlay(3);
    for (int shot = 1; shot <= shots; shot++) {
        // The shot's number seeds both the pull and the course, so a failure can be played again
        // from its message.
        engine::Random dice{std::uint32_t(shot)};
        const float degrees = dice.range(15.f, 165.f), force = dice.range(0.2f, 1.f);
        std::optional<Vec2> usual;
        for (const float rate : rates)
            for (int later = 0; later < 6; later++) {
                GolfPlayer player(std::uint32_t(shot), 1 / rate);
                player.waitToShoot();
                player.shoot(35, 0.4f); // from somewhere on the grass
                player.waitToShoot();
                // Idle frames shift the moment of the pull against the steps of the physics.
                for (int i = 0; i < later; i++) engine::step(player.frameTime);
                player.shoot(degrees, force);
                player.waitToShoot();
                player.wait(0.1f); // the picture is half a step behind
                if (!usual) usual = player.place();
                EXPECT_EQ(player.place(), *usual) << "shot " << shot << " at " << rate << ", frame " << later;
            }
    }
}

TEST(GolfRoundsTest, TheMonkeyFindsTheCup)
{
    GolfPlayer player(1);
    // Ends at the first hole, or after 60 strokes without one.
    for (int stroke = 0; stroke < 60 && !player.game->stage; stroke++) {
        player.waitToShoot();
        player.round->strokeTheMonkey();
    }
    EXPECT_EQ(player.game->stage, 1);
}

// Nearly always: now and then somebody who only aims roughly needs a hundred strokes for a hole, and the clock runs
// out.
TEST(GolfRoundsTest, ASimplePlayerPlaysAllHoles)
{
    int complete = 0;
    const int rounds = roundsToPlay(10);
    for (int seed = 1; seed <= rounds; seed++) {
        GolfPlayer player{std::uint32_t(seed)};
        // Waits before each look at the summary, so a stroke is only tried when the round can take
        // it.
        for (player.waitToShoot(); !player.isShowingSummary(); player.waitToShoot()) player.shootAtHole();
        // Time left over tells a finished course from one that the clock cut short, and the title
        // has to agree.
        const bool wasInTime = player.round->timeNow > 0;
        EXPECT_EQ(player.title(), wasInTime ? "Game Complete" : "Time's Up") << seed;
        EXPECT_EQ(player.round->timerView->trueScore(), player.game->score);
        complete += player.game->stage == 5;
    }
    // Rounded down: of 10 rounds one may fail, of 1000 twenty.
    EXPECT_GE(complete, rounds * 98 / 100);
}

// ---- lost balls

// A ball lost in front of the player is played from the same place again, one lost behind him from the tee.
TEST(GolfRoundsTest, ALostBallIsPlayedAgain)
{
    // 50 degrees sends the ball ahead, 130 back over the tee.
    for (const float degrees : {50.f, 130.f}) {
        GolfPlayer player(4);
        player.waitToShoot();
        const Vec2 tee = player.place();
        // Moves the ball off the tee first, as otherwise both places to play from would be the
        // same.
        player.shoot(60, 0.35f); // somewhere on the way
        player.waitToShoot();
        int shots = 1;
        for (Vec2 from = player.place();; from = player.place()) {
            // The count starts at 1 for the stroke above and grows with each lap, so it equals all
            // strokes at the end. Nine tries are allowed to lose the ball.
            ASSERT_LT(shots++, 10);
            player.shoot(degrees, 1);
            player.waitToShoot();
            // A ball that stays on the course rests somewhere new, so the exact old place means
            // that it was lost and put back.
            if (player.place() == (degrees < 90 ? from : tee)) break;
        }
        EXPECT_EQ(player.game->allStrokes, shots);
    }
}

// However high the ball was.
TEST(GolfRoundsTest, ASignShowsWhereABallFlewOut)
{
    GolfPlayer player(4);
    player.waitToShoot();
    player.shoot(60, 1);
    player.waitToShoot();
    const engine::SpriteRenderer* sign = nullptr;
    for (const auto* picture : player.round->effects->object().allBelow<engine::SpriteRenderer>())
        if (picture->sprite == engine::Sprite::find("golf/sign-fore")) sign = picture;
    ASSERT_TRUE(sign);
    const GolfCamera& camera = *GolfCamera::instance.get();
    // The view is taken where the camera is heading, not where it happens to be.
    EXPECT_TRUE(camera.seenFrom(camera.destination()).contains(Vec2(sign->transform().position())));
    player.wait(1.2f);
    // The sign must be gone again after 1.2 seconds.
    EXPECT_FALSE(sign->object().isActiveInScene());
}

// A ball must never rest where the next shot would be lost at once.
TEST(GolfRoundsTest, AShotWhileTheCameraTravelsIsJudgedWhereItArrives)
{
    GolfPlayer player(638);
    // The limit of 100 strokes ends the loop if the ball is lost again and again from the same
    // spot; the stage then stays below 5.
    for (player.waitToShoot(); player.game->allStrokes < 100 && !player.isShowingSummary(); player.waitToShoot())
        player.shootAtHole();
    EXPECT_EQ(player.game->stage, 5);
}

// Wherever it lay in the cup.
TEST(GolfRoundsTest, EveryHoleBeginsInTheMiddleOfTheTee)
{
    GolfPlayer player(3);
    player.waitToShoot();
    // Puts the ball three to the left of the flag and one up, so that it reaches the cup from the
    // side and not through the middle.
    player.round->ball()->teleport(player.round->flag()->transform().position() + engine::Vec3(-3, 1, 0));
    player.shoot(0, 0.05f);
    player.waitFor([&] { return player.game->stage == 1; }, "the cup", 5);
    player.waitToShoot();
    const auto& cup = GolfTerrainSpawner::instance.get()->getTerrainObject(0);
    // The cup just played is the next tee, so the ball must lie at that cup's own x, not where it
    // dropped in.
    EXPECT_EQ(player.place().x, cup.getBelow<GolfHole>(true)->transform().position().x);
    EXPECT_FLOAT_EQ(player.round->flag()->currentDistance,
                    player.round->flag()->transform().position().x - player.place().x - 1);
}

TEST(GolfRoundsTest, WithoutATeeInTheLastCupTheHoleHasItsOwn)
{
    GolfPlayer player(3);
    player.waitToShoot();
    const auto& course = GolfTerrainSpawner::instance.get();
    // Must happen before the ball is holed, because the next tee is chosen after that.
    engine::destroyNow(*course->getTerrainObject(0).getBelow<GolfHoleTee>(true));
    player.shootIntoTheCup();
    player.waitToShoot();
    const Vec2 tee(course->getTerrainObject(1).getBelow<GolfTee>(true)->transform().position());
    EXPECT_EQ(player.place(), tee);
    EXPECT_TRUE(GolfCamera::instance->get()->seenFrom(GolfCamera::instance->get()->destination()).contains(tee));
}

TEST(GolfRoundsTest, ThePanelKnowsItsTiersOnly)
{
    GolfPlayer player(1);
    GolfDifficultyView& view = *player.round->difficultyView;
    // The scale from 0 to 1 is cut into five tiers; 1 itself still belongs to the fifth and
    // doesn't open a sixth.
    for (const auto& [difficulty, text] : {std::pair(0.f, "1"), {0.1f, "1"}, {0.3f, "2"}, {0.7f, "4"}, {1.f, "5"}}) {
        view.show(difficulty, false);
        EXPECT_EQ(view.rankValue->text, std::string("Difficulty: ") + text);
    }
    // Neither number names a tier, so the panel must still say 5 afterwards, as the last valid
    // call left it.
    for (const int none : {-1, 5}) view.show(none, false);
    EXPECT_EQ(view.rankNumber->text, "5");
}

TEST(GolfRoundsTest, OnlyAnUnusualDifficultyIsAnnounced)
{
    for (const int level : {8, 9, 10, 11, 12}) { // of player and course together
        GolfPlayer player(1);
        // Set before the first wait, so that it is there when the panel decides. Levels 8 to 12
        // become 0.4 to 0.6: 0.45, 0.5 and 0.55 stay quiet, and both ends are announced.
        player.game->difficulty = float(level) / 20;
        player.waitToShoot();
        const GolfDifficultyView& view = *player.round->difficultyView;
        for (const auto& part : {view.introPanel, view.tierBox})
            EXPECT_EQ(part->isActive(), level == 8 || level == 12) << level;
    }
}

// ---- skipped holes

void skip(GolfPlayer& player)
{
    player.round->requestEndGame();
    player.wait(0.1f);
    player.round->confirmSkipHole();
    player.round->confirmSkipHole(); // people tap twice
}

TEST(GolfRoundsTest, WhatWasPlayedBeforeMovesNoShot)
{
    for (const std::uint32_t seed : {3u, 5u, 8u, 12u}) {
        Vec2 spots[2];
        // The same course twice, once with a stroke before the skip. The shot on the second hole
        // must land on the same spot, so nothing random in it may depend on how many strokes came
        // before.
        for (const bool hasPlayed : {false, true}) {
            GolfPlayer player(seed);
            player.waitToShoot();
            if (hasPlayed) player.shoot(60, 0.3f), player.waitToShoot();
            skip(player);
            player.waitToShoot();
            player.shoot(50, 0.6f);
            player.waitToShoot();
            // The flag serves as index: 0 for the round without the extra stroke, 1 for the one
            // with it.
            spots[hasPlayed] = player.place();
        }
        EXPECT_EQ(spots[true], spots[false]) << seed;
    }
}

TEST(GolfRoundsTest, AHoleIsSkippedAtRest)
{
    GolfPlayer player(5);
    player.waitToShoot();
    skip(player);
    player.waitToShoot();
    EXPECT_EQ(player.game->stage, 1);
    // A skipped hole brings no points.
    EXPECT_EQ(player.game->score, 0);
    // Time must run at full speed again once the dialog is gone.
    EXPECT_EQ(engine::Time::scale(), 1);
    EXPECT_LT(std::abs(player.round->flag()->currentDistance), 130); // it lies on the next tee
    EXPECT_EQ(player.round->flag()->flagNumber->text, "2");
    player.shoot(45, 0.5f);
    // The skip itself costs no stroke, and the first shot on the new hole is taken at once.
    EXPECT_EQ(player.game->allStrokes, 1);
}

TEST(GolfRoundsTest, AHoleIsSkippedInFlight)
{
    GolfPlayer player(5);
    player.waitToShoot();
    player.shoot(70, 0.7f);
    player.wait(0.5f);
    skip(player);
    player.waitToShoot();
    EXPECT_EQ(player.game->stage, 1);
    // The stroke that was in the air stays in the total, while the new hole starts from zero.
    EXPECT_EQ(player.game->allStrokes, 1);
    EXPECT_EQ(player.game->stageStrokes, 0);
}

TEST(GolfRoundsTest, AHoleSkippedWithoutTimeEndsTheRound)
{
    GolfPlayer player(5);
    player.waitToShoot();
    player.shoot(80, 0.9f);
    player.wait(0.5f);
    player.round->timeNow = 0.01f;
    // The clock runs out here with the ball still flying. The skip then has to lead to the summary
    // instead of a hole without time.
    player.wait(0.2f);
    skip(player);
    player.waitFor([&] { return player.isShowingSummary(); }, "the end", 4);
    EXPECT_EQ(player.title(), "Time's Up");
}

TEST(GolfRoundsTest, TheLastHoleCantBeSkipped)
{
    GolfPlayer player(5);
    for (int hole = 0; hole < 5; hole++) {
        player.waitToShoot();
        player.round->requestEndGame();
        auto& dialog = player.round->endGameDialog->object().need<GolfPauseAlertDialog>();
        // The first four holes offer the skip, the fifth doesn't, as no hole follows it.
        EXPECT_EQ(dialog.skipOption->isActive(), hole < 4);
        EXPECT_EQ(dialog.object().need<engine::CanvasGroup>().alpha, 1); // it shows at once
        player.wait(0.1f);
        // Moves on to the next hole, so that the loop sees the dialog on each of the five.
        player.round->confirmSkipHole();
    }
}

// ---- the end of the clock

TEST(GolfRoundsTest, AShotInFlightIsPlayedOut)
{
    GolfPlayer player(6);
    player.waitToShoot();
    player.shoot(70, 0.8f);
    player.wait(0.3f);
    player.round->timeNow = 0.05f;
    // Time is up after 0.05 seconds, yet the round has to wait for the ball before it ends.
    player.wait(1);
    EXPECT_TRUE(player.round->ballAudioActive(*player.round->ball())); // it still flies
    player.waitFor([&] { return player.isShowingSummary(); }, "the end", 12);
    EXPECT_EQ(player.title(), "Time's Up");
    // Once the round is over there is no ball any more, so code that asks for it then must expect
    // null.
    EXPECT_EQ(player.round->ball(), nullptr);
}

// Whenever the clock runs out from the cup to the next tee: the hole counts, and nothing more.
TEST(GolfRoundsTest, TheClockRunsOutBetweenTwoHoles)
{
    // The delays reach from the moment the ball drops to the time around the arrival at the next
    // tee, since each phase could handle the end of the clock differently.
    for (const float later : {0.f, 0.7f, 1.6f, 2.6f, 3.f, 3.5f}) {
        GolfPlayer player(1);
        player.waitToShoot();
        player.shootIntoTheCup();
        player.wait(later);
        // Taken before the clock runs out, as whatever is added after that would be wrong.
        const float score = player.game->score;
        player.round->timeNow = 0.01f;
        player.wait(0.1f);
        // Tries hard to get a stroke in: none of the twenty may count.
        for (int i = 0; i < 20; i++) player.shoot(45, 0.5f);
        EXPECT_EQ(player.game->stageStrokes, 0) << later;
        player.waitFor([&] { return player.isShowingSummary(); }, "the end", 4);
        // Waits past the summary, so that points arriving late would show up in the score.
        player.wait(3);
        EXPECT_EQ(player.game->score, score) << later;
        EXPECT_EQ(player.title(), "Time's Up");
    }
}

TEST(GolfRoundsTest, ABallHoledAfterTheLastSecondCounts)
{
    GolfPlayer player(1);
    player.waitToShoot();
    player.round->timeNow = 0.1f;
    player.shootIntoTheCup();
    // The clock stops at exactly zero and doesn't go below it.
    EXPECT_EQ(player.round->timeNow, 0);
    // The same 1650 that the first hole brings in one stroke with time to spare.
    EXPECT_EQ(player.game->score, 1650);
    player.waitFor([&] { return player.isShowingSummary(); }, "the end", 4);
    EXPECT_EQ(player.title(), "Time's Up");
}

// ... and a course that is done is done, though the last points are still on their way.
TEST(GolfRoundsTest, AllHolesInOneMakeAPerfectRound)
{
    GolfPlayer player(1);
    for (int hole = 0; hole < 5; hole++) {
        player.waitToShoot();
        // Two seconds are enough to hole the ball but not for all that follows. The title must
        // still be that of a finished course.
        if (hole == 4) player.round->timeNow = 2;
        player.shootIntoTheCup();
    }
    player.waitFor([&] { return player.isShowingSummary(); }, "the end", 4);
    EXPECT_EQ(player.title(), "Game Complete");
    // Each hole in one is worth more than the one before; together they make 18750.
    EXPECT_EQ(player.game->score, 1650 + 3150 + 3900 + 4650 + 5400);
}

// The summary begins with what stood on the board.
TEST(GolfRoundsTest, TheSummaryAddsUp)
{
    GolfPlayer player(1);
    player.waitToShoot();
    player.shootIntoTheCup();
    player.waitToShoot();
    // A round number of seconds makes the bonus easy to check: 100 seconds bring 150 points, so
    // 1650 becomes 1800.
    player.round->timeNow = 100;
    player.round->confirmEndGame(2);
    const ScoreSummaryView& summary = *player.round->scoreSummaryView;
    EXPECT_EQ(summary.scoreValue->text, "1,650");
    EXPECT_EQ(summary.timeValue->text, "150");
    EXPECT_EQ(summary.finalValue->text, "1,800");
}

// ---- interruptions

void leaveFor(GolfPlayer& player, float seconds)
{
    engine::setAppPaused(true);
    engine::addRealTime(seconds);
    engine::setAppPaused(false);
    player.wait(0.4f);
}

TEST(GolfRoundsTest, TheProgramIsLeftInFlight)
{
    GolfPlayer player(7);
    player.waitToShoot();
    player.shoot(70, 0.7f);
    player.wait(0.5f);
    const float time = player.round->timeNow;
    leaveFor(player, 60);
    // Of the 60 seconds away none may be taken from the clock; the tolerance covers the 0.4
    // seconds played after the return.
    EXPECT_NEAR(player.round->timeNow, time, 0.5f);
    EXPECT_FALSE(player.round->pauseGameDialog->object().isActive());
    EXPECT_EQ(engine::Time::scale(), 1);
    player.waitToShoot();
}

TEST(GolfRoundsTest, TheProgramIsLeftWhileTheNextHoleComes)
{
    // Three moments on the way to the next hole. Leaving at any of them must neither stop the
    // change nor make it happen twice.
    for (const float later : {0.5f, 1.8f, 2.7f}) {
        GolfPlayer player(1);
        player.waitToShoot();
        player.shootIntoTheCup();
        player.wait(later);
        leaveFor(player, 60);
        EXPECT_EQ(engine::Time::scale(), 1);
        player.waitToShoot(5);
        EXPECT_EQ(player.game->stage, 1);
    }
}

// Between two holes nobody can shoot, but everything else works, and there is nothing to skip.
TEST(GolfRoundsTest, TheRoundCanBePausedAndEndedBetweenTwoHoles)
{
    GolfPlayer player(1);
    player.waitToShoot();
    player.shootIntoTheCup();
    player.wait(0.5f);
    player.round->requestPauseGame();
    player.wait(0.5f);
    player.round->requestUnpauseGame(); // as the pause dialog's "End round" does
    player.round->requestEndGame();
    player.round->confirmSkipHole(); // the second of two taps on that button
    ASSERT_TRUE(player.round->endGameDialog->shown);
    // Gives the dialog time to take the next confirmation as a tap of its own.
    player.wait(0.6f);
    player.round->confirmSkipHole();
    EXPECT_FALSE(player.round->endGameDialog->shown);
    player.waitToShoot(5);
    // Confirming closed the dialog but skipped nothing: the hole that was already on its way came,
    // and not the one after it.
    EXPECT_EQ(player.game->stage, 1);
}

TEST(GolfRoundsTest, ThePauseHoldsBallAndClock)
{
    GolfPlayer player(7);
    player.waitToShoot();
    player.shoot(70, 0.7f);
    player.wait(0.5f);
    player.round->requestPauseGame();
    // Lets the pause take hold before clock and place are noted.
    player.wait(0.05f);
    const float time = player.round->timeNow;
    const Vec2 place = player.place();
    player.wait(1);
    EXPECT_EQ(player.round->timeNow, time);
    // The clock has to stand still exactly, while the ball may drift by less than 5 units, far
    // less than a second of flight.
    EXPECT_LT(length(player.place() - place), 5);
    player.round->requestUnpauseGame();
    player.waitToShoot();
}

TEST(GolfRoundsTest, TheSoundPanelOpensInTheFirstSecond)
{
    GolfPlayer player(8);
    player.wait(0.3f);
    player.round->audioPanel->show();
    player.wait(3);
    player.shoot(45, 0.5f);
    // The panel swallows the pull, although the round would be ready for a shot by now.
    EXPECT_EQ(player.game->allStrokes, 0);
    player.round->audioPanel->hide();
    player.wait(0.3f); // it takes taps while it fades
    player.shoot(45, 0.5f);
    EXPECT_EQ(player.game->allStrokes, 1);
}

TEST(GolfRoundsTest, AnotherRoundBeginsAnew)
{
    GolfPlayer player(9);
    // Three rounds in a row, so that anything left over from one shows in the next.
    for (int round = 0; round < 3; round++) {
        player.waitToShoot();
        const float time = player.round->timeNow;
        player.wait(1);
        EXPECT_EQ(player.round->timeNow, time); // it waits for the first pull again
        // The clock is full again, although the round before had used some of it.
        EXPECT_EQ(time, player.round->timeMax);
        EXPECT_EQ(player.game->allStrokes, 0);
        player.waitToShoot();
        player.shootIntoTheCup();
        // Long enough for the ball to be holed and the way to the next tee to have begun.
        player.wait(2.4f);
        player.round->confirmEndGame(2); // while the camera travels
        // A round ended by hand has a title of its own, neither that of a finished course nor that
        // of a clock run out.
        EXPECT_EQ(player.title(), "Game Over");
        player.playAgain();
    }
}

} // namespace
