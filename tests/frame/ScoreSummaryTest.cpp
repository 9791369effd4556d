#include "frame/GameFrame.hpp"
#include "frame/trial/Scenes.hpp"
#include "presentation/kit/PPS_AnimateBlurWeight.hpp"
#include "tests/engine/Heard.hpp"
#include "tests/frame/FrameTesting.hpp"

using Reason = GameSession::EndGameReason;

namespace {

class RoundOwner : public engine::Component, public IGameControllerDelegate {
public:
    // One word for each call received, in order, so a test sees both what was chosen and how
    // often.
    std::string choices;
    void saveGame() override { choices += "save "; }
    void startNewGame() override { choices += "again "; }
    void exitGame() override { choices += "leave "; }
};

class ScoreSummaryTest : public FrameTest {
protected:
    ScoreSummaryTest()
    {
        load([](engine::Scene& scene) {
            GameFrame frame(scene, Look::of("golf"), {.hasStages = true});
            frame.addHud<GameTimerView>();
            frame.addSummary<ScoreSummaryView>();
            frame.system->add<RoundOwner>();
        });
        summary = engine::findComponent<ScoreSummaryView>(true);
        controller = engine::findComponent<RoundOwner>();
        camera = engine::findComponent<EndgameCameraMgr>();
    }
    void show(Reason reason, int score, int fromStages = 0, int stages = 0, int best = 0, int today = 0)
    {
        // A summary that was left has switched its object off, so it has to be switched on again
        // before show().
        summary->object().setActive(true);
        summary->show(controller.get(), reason, score, fromStages, stages, best, today);
    }
    engine::Ref<ScoreSummaryView> summary;
    engine::Ref<RoundOwner> controller;
    engine::Ref<EndgameCameraMgr> camera;
};

} // namespace

TEST_F(ScoreSummaryTest, TheHeadlineSaysWhyTheRoundEnded)
{
    const std::pair<Reason, const char*> cases[] = {{Reason::Timeout, "Time's Up"},
                                                    {Reason::NoMoves, "Out of Moves"},
                                                    {Reason::Complete, "Game Complete"},
                                                    {Reason::Manual, "Game Over"},
                                                    {Reason::Unknown, "Game Over"}};
    // The summary is shown again without having been left, so each headline must replace the one
    // before.
    for (const auto& [reason, title] : cases) {
        show(reason, 0);
        EXPECT_EQ(summary->windowTitle->text, title);
    }
}

TEST_F(ScoreSummaryTest, RowsShowWhatTheStagesBroughtAndWhichBestsAreNew)
{
    // Of 5000 points 1200 came from 3 stages, which leaves 3,800 for the first row. Today's best
    // equals the score and is marked; the all-time best is one point higher and is not.
    show(Reason::Timeout, 5000, 1200, 3, 5001, 5000);
    wait(4);
    for (const char* text : {"3,800", "1,200", "3 cleared", "5,000", "5,001", "NEW"}) EXPECT_TRUE(seen(text)) << text;
    EXPECT_EQ(summary->dayScoreLabel->color, Colors::yellowLt()); // equal counts as new
    EXPECT_EQ(summary->highScoreLabel->color, Colors::grayVeryLight());
    EXPECT_FALSE(summary->highScoreNewParent->isActive());

    // The score can still change after show(), and the all-time best is then judged anew: its
    // label turns from gray to yellow.
    summary->updateScore(6000, 6000);
    EXPECT_TRUE(seen("6,000"));
    EXPECT_EQ(summary->highScoreLabel->color, Colors::yellowLt());
}

TEST_F(ScoreSummaryTest, OneChoiceIsAcceptedEachTime)
{
    show(Reason::Manual, 10);
    wait(5);
    summary->newGame();
    // The summary is already on its way out, so neither this call nor the next may reach the
    // owner.
    summary->newGame();
    summary->exitGame();
    wait(1);
    EXPECT_EQ(controller->choices, "again ");
    EXPECT_FALSE(summary->object().isActive());

    show(Reason::Manual, 10);
    wait(1);
    summary->exitGame(); // still to be revealed: somebody goes on tapping the board
    wait(4);
    EXPECT_EQ(controller->choices, "again ");
    // The same choice counts 5 seconds after show(), and the one refused at 1 second has not been
    // kept for later.
    summary->exitGame();
    EXPECT_EQ(controller->choices, "again leave ");
}

TEST_F(ScoreSummaryTest, OnlyWinsAndBeatenBestsAreCelebrated)
{
    struct Case {
        Reason reason;
        int score, before;
        bool isCelebrated;
    };
    // Equalling the old best is not enough here, though it is for the marks in the rows. A
    // completed round is celebrated even below the best, as 10 after 11 shows. The rounds follow
    // each other on one summary, so the confetti of one must be gone for the next.
    for (const Case& round : {Case{Reason::Manual, 10, 9, true},
                              {Reason::Manual, 10, 10, false},
                              {Reason::NoMoves, 10, 0, false}, // the first round: there was no best to beat
                              {Reason::Manual, 0, 0, false},
                              {Reason::Complete, 10, 11, true}}) {
        // The old best has to be in place before show(), because the best handed to show() already
        // includes this score.
        summary->highScoreOld = round.before;
        show(round.reason, round.score, 0, 0, std::max(round.score, round.before), round.score);
        wait(4);
        EXPECT_EQ(summary->confetti->isActive(), round.isCelebrated) << round.score << " after " << round.before;
    }
}

TEST_F(ScoreSummaryTest, ANewBestTakesThePlaceOfTheOldOne)
{
    summary->showsOldBests = true;
    summary->highScoreOld = 700;
    summary->topScoreTodayOld = 800;
    // 800 beats the old 700 but only equals today's old 800, so just the all-time row gets its
    // mark. That row starts with 700 and changes over once it has been seen.
    show(Reason::Manual, 800, 0, 0, 800, 800);
    ASSERT_TRUE(waitFor("700", 5));
    EXPECT_FALSE(summary->highScoreNewParent->isActive());
    wait(2);
    EXPECT_FALSE(seen("700"));
    EXPECT_TRUE(summary->highScoreNewParent->isActive());
    EXPECT_FALSE(summary->dayScoreNewParent->isActive()); // only equalled
}

TEST_F(ScoreSummaryTest, EachNewBestHasItsFanfare)
{
    // The score of 10 equals the all-time best both times; today's best is met at 10 and missed at
    // 11, which makes two fanfares and then one.
    for (const auto& [bestToday, fanfares] : {std::pair(10, 2), std::pair(11, 1)}) {
        const std::string heard = heardDuring([&] {
            show(Reason::Manual, 10, 0, 0, 10, bestToday);
            wait(4);
        });
        EXPECT_EQ(timesPlayed("best", heard), fanfares);
    }
}

TEST_F(ScoreSummaryTest, ATitlesOwnRowsComeBeforeTheResult)
{
    // This replaces the fixture's scene, so its references are of no use in this test.
    load(buildFrameGallery);
    wait(1);
    tap("3 rows");
    ASSERT_TRUE(waitFor("Time bonus", 2));
    // Looked at in the same moment as the first row appears, which proves that the rows come one
    // after the other.
    EXPECT_FALSE(seen("Moves bonus"));
    ASSERT_TRUE(waitFor("Moves bonus", 1));
    EXPECT_FALSE(seen("FINAL SCORE"));
    ASSERT_TRUE(waitFor("Submit score", 4));
}

TEST_F(ScoreSummaryTest, ARoundThatEndsWhileTheLastSummaryLeavesIsShownAsWell)
{
    show(Reason::Manual, 10);
    wait(5);
    summary->newGame();
    // Too short for the summary to have left. What remains of its leaving must not switch off the
    // one shown next.
    wait(0.1f);
    show(Reason::NoMoves, 20);
    wait(5);
    EXPECT_TRUE(seen("Out of Moves"));
    EXPECT_TRUE(seen("Play again"));
    EXPECT_TRUE(camera->isOn());
}

TEST_F(ScoreSummaryTest, TheGameRestsBehindTheSummaryAndComesBackForTheNextRound)
{
    // The game's own camera, which the summary's camera takes over from and gives back to.
    const engine::Ref<engine::Camera> game = camera->previousCamera;
    for (int round = 0; round < 2; round++) {
        show(Reason::Manual, 10);
        // Halfway through, both cameras work, as the game is still drawn while its blur rises. Two
        // seconds later it is hidden and its camera can rest.
        wait(2);
        EXPECT_TRUE(camera->isOn());
        EXPECT_TRUE(game->isEnabled());
        EXPECT_GT(game->blur.finalBlend, 0.3f);
        EXPECT_LT(game->blur.finalBlend, 1);
        wait(2);
        EXPECT_FALSE(game->isEnabled());
        summary->newGame();
        wait(0.5f);
        EXPECT_FALSE(camera->isOn());
        EXPECT_TRUE(game->isEnabled());
        // The camera must draw to the screen again, not into a texture, and without any blur.
        EXPECT_FALSE(game->target);
        EXPECT_EQ(game->blur.finalBlend, 0);
    }
    game->blur.finalBlend = 1; // by the question that ended the round
    show(Reason::Manual, 10);
    // The question sets the blur back as it goes, after the summary has begun. The summary must
    // hold it at 1 through the whole second that follows, or the board would flash up.
    game->blur.finalBlend = 0; // it has gone
    for (int i = 0; i < 60; i++) {
        wait(1 / 60.f);
        EXPECT_EQ(game->blur.finalBlend, 1);
    }
    wait(3);
    summary->newGame();
    wait(0.5f);
    // Slowed to 10 seconds, so that the blur is still rising when the next round starts after 4.
    // If it went on, the blend would be above 0 at the end.
    summary->blurScript->timeToAnim = 10;
    show(Reason::Manual, 10);
    wait(4);
    summary->newGame(); // while the blur still rises
    wait(5);
    EXPECT_TRUE(game->isEnabled());
    EXPECT_EQ(game->blur.finalBlend, 0);
}
