/*
 * Plays rounds through the real home and game scenes, by tapping on the texts a player would see.
 * The fixture registers both scenes and starts at home; a match takes its settings from what
 * MatchDesk was given before "Play match" is tapped, while "Practice" needs no such step. From
 * there the tests follow a round through its clock, pause menu, question and summary to the scores
 * reported at the end. Others reach into the controller to set up what tapping can't bring about,
 * such as a slowed pause, a crashing piece or the end of the program.
 */
#include "core/titles/AppModel.hpp"
#include "engine/base/Errors.hpp"
#include "engine/base/Random.hpp"
#include "engine/system/Store.hpp"
#include "frame/GameFrame.hpp"
#include "frame/round/TimedGameController.hpp"
#include "frame/session/GameSession.hpp"
#include "frame/trial/FrameTrialController.hpp"
#include "frame/trial/Scenes.hpp"
#include "sdk/MatchDesk.hpp"
#include "services/CrashHandler.hpp"
#include "tests/frame/MatchTesting.hpp"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

class RoundTest : public MatchTest {
protected:
    RoundTest()
    {
        AppModel::setActiveConfig(AppModel::GetGameConfigForAppTitle("frame"));
        engine::registerScene("FrameHome", buildFrameHome);
        engine::registerScene("FrameGame", buildFrameGame);
        engine::loadScene("FrameHome");
        wait(0.5f);
    }
    // In one place, whatever comes to lie there.
    static void tapWhereItWas(const std::string& text, int times)
    {
        // Positions on the canvas count from the middle of the screen and the pointer's from a
        // corner, hence the half screen size. The place is worked out once, before the first tap,
        // because the text may be gone by the second.
        const engine::Vec2 place = engine::Vec2(seen(text)->transform().position()) + engine::Screen::size() / 2.f;
        for (int tap = 0; tap < times; tap++) {
            engine::InputFeed::press(engine::mousePointer, place);
            engine::InputFeed::release(engine::mousePointer, place);
            wait(0.15f);
        }
    }
};

TEST_F(RoundTest, AMatchRunsFromTheHomeScreenToOneReportedScoreAndBack)
{
    sdk::MatchDesk::instance().prepare("seed=7 cash=0.6 RoundTime=40");
    tapTwice("Play match");
    ASSERT_TRUE(waitFor(":39", 5));
    EXPECT_TRUE(CrashHandler::GameInProgress);
    // Both taps count here: 2 * 150 - 40 = 260. On "Play match" and "Submit score" the second tap
    // must change nothing.
    tapTwice("150 points");
    tap("Lose 40");
    EXPECT_TRUE(waitFor("260", 3));

    EXPECT_TRUE(waitFor("30 seconds left", 15));
    EXPECT_TRUE(waitFor("Time's Up!", 45));
    // The 260 reported below shows that this tap brought no points.
    tap("150 points"); // too late
    EXPECT_TRUE(waitFor("FINAL SCORE", 8));
    EXPECT_FALSE(seen("Play again"));
    ASSERT_TRUE(waitFor("Submit score", 5));
    tapTwice("Submit score");
    wait(2);
    EXPECT_EQ(engine::sceneName(), "FrameHome");
    EXPECT_THAT(reportedScores(), ElementsAre(260));
    EXPECT_FALSE(CrashHandler::GameInProgress);
}

TEST_F(RoundTest, AnUntouchedSummarySubmitsByItself)
{
    sdk::MatchDesk::instance().prepare("RoundTime=3");
    tap("Play match");
    // Long enough for the 3 seconds of play, the summary and its own submission; nobody taps after
    // the start, so the score is 0.
    wait(25);
    EXPECT_EQ(engine::sceneName(), "FrameHome");
    EXPECT_THAT(reportedScores(), ElementsAre(0));
}

TEST_F(RoundTest, PracticeRoundsAreReportedToNobody)
{
    tapTwice("Practice");
    ASSERT_TRUE(waitFor("End round", 3));
    tapTwice("150 points");
    for (int round = 0; round < 2; round++) {
        // The first double tap only brings up the question, the second one answers it.
        tapTwice("End round");
        tapTwice("End round");
        ASSERT_TRUE(waitFor("Play again", 6));
        EXPECT_FALSE(seen("Submit score"));
        wait(10); // nothing presses these buttons by itself
        tapTwice("Play again");
        ASSERT_TRUE(waitFor("4:59", 5));
        EXPECT_FALSE(seen("FINAL SCORE"));
    }
    EXPECT_EQ(engine::sceneName(), "FrameGame");
    EXPECT_THAT(reportedScores(), IsEmpty());
}

TEST_F(RoundTest, LeavingTheAppStopsTheClockUntilThePlayerResumes)
{
    tap("Practice");
    ASSERT_TRUE(waitFor("4:55", 10));
    engine::setAppPaused(true);
    // A minute passes on the real clock while no frame runs. The round must not take it off when
    // the app returns.
    engine::addRealTime(60);
    engine::setAppPaused(false);
    wait(5);
    EXPECT_TRUE(seen("4:55"));
    EXPECT_TRUE(seen("Game Paused"));
    tapTwice("Resume");
    // 4:55 to 4:52 is three seconds of play, so the clock goes on from where it stood.
    EXPECT_TRUE(waitFor("4:52", 4));
    EXPECT_FALSE(seen("Game Paused"));
}

// The back key asks to end the round and takes the question back. Who goes on and on with it may look at the board for
// free while one question in 5 seconds of play fades, no more.
TEST_F(RoundTest, NobodyStopsTheClockOverABoardThatCanBeRead)
{
    constexpr float frame = 1 / 60.f, fades = 0.25f;
    tap("Practice");
    ASSERT_TRUE(waitFor("4:59", 5));
    const auto round = engine::findComponent<TimedGameController>();
    // Back is pressed every 6 to 30 frames, that is 10 times down to twice a second, to meet the
    // question's fading at different stages.
    for (const int framesBetween : {6, 12, 20, 30}) {
        const float begin = round->timeNow;
        float free = 0;
        for (int i = 0; i < 600; i++) {
            const float before = round->timeNow;
            if (i % framesBetween == 0) engine::InputFeed::pressBack();
            engine::step(frame);
            // A frame is free when the clock stood still and the blur was still weak enough to
            // read the board through.
            if (round->timeNow == before && engine::Camera::main()->blur.finalBlend < 0.9f) free += frame;
        }
        const float played = begin - round->timeNow;
        // Someone who played 5 of the 10 seconds may have had less than 0.25 * (1 + 5 / 5) = 0.5
        // seconds of free sight.
        EXPECT_LT(free, fades * (1 + played / 5)) << framesBetween;
        // Without this, a clock that hardly ran would go unnoticed, as long as the board was
        // blurred meanwhile.
        EXPECT_GT(played, 4) << framesBetween;
    }
}

TEST_F(RoundTest, TheGameStaysBlurredFromTheLastQuestionToTheSummary)
{
    tap("Practice");
    ASSERT_TRUE(waitFor("4:59", 5));
    tap("End round");
    wait(0.5f);
    tap("End round");
    // Taken once, so that the loop keeps watching the game's camera even if another one becomes
    // the main camera for the summary.
    const engine::Ref<engine::Camera> game = engine::Camera::main();
    // Two seconds, looked at frame by frame: a single clear frame between the question and the
    // summary would show the board.
    for (int i = 0; i < 120; i++) {
        EXPECT_EQ(game->blur.finalBlend, 1) << i;
        engine::step(1 / 60.f);
    }
    EXPECT_TRUE(seen("FINAL SCORE"));
}

// The question comes up with its own "End round" in the same place.
TEST_F(RoundTest, ADoubleTapOnEndRoundOnlyAsks)
{
    tap("Practice");
    ASSERT_TRUE(waitFor("4:59", 5));
    // Leaving and coming back opens the pause menu, which has an "End round" of its own.
    engine::setAppPaused(true);
    engine::setAppPaused(false);
    wait(0.5f);
    tapWhereItWas("End round", 2);
    // This waits the full 5 seconds, so a round that ended late would be caught as well.
    EXPECT_FALSE(waitFor("FINAL SCORE", 5));
    EXPECT_TRUE(seen("End this round?"));
    tap("End round");
    EXPECT_TRUE(waitFor("FINAL SCORE", 5));
}

// "End round" lies under the button that closes the help pages.
TEST_F(RoundTest, SomeMoreTapsOnPlayDontAskToEndTheRound)
{
    tap("Practice");
    ASSERT_TRUE(waitFor("4:59", 5));
    engine::findComponent<FrameTrialController>()->viewHelp(true);
    wait(0.5f);
    tap("Got it");
    ASSERT_TRUE(waitFor("Play", 1));
    // Five taps take 0.75 seconds. The first closes the help, the others land on "End round",
    // which must not take them yet; the later tap below has to work again.
    tapWhereItWas("Play", 5);
    EXPECT_FALSE(waitFor("End this round?", 1));
    tap("End round");
    EXPECT_TRUE(waitFor("End this round?", 1));
}

// The window is closed in mid-round, with the summary up, and while the score is on its way.
TEST_F(RoundTest, AMatchLeftByClosingTheProgramCountsOnce)
{
    // `until` names the moment of leaving. In mid-round no score is expected in spite of the 150
    // points; from the summary on, 150 is expected once, whether it was submitted before the
    // program ended or not.
    struct {
        const char* until;
        std::vector<int> scores;
    } const cases[] = {{":02", {}}, {"Submit score", {150}}, {"Done", {150}}};
    for (const auto& [until, scores] : cases) {
        SCOPED_TRACE(until);
        // Each case counts its own scores, so those of the case before have to go.
        std::filesystem::remove(folder / "scores.jsonl");
        engine::loadScene("FrameHome");
        wait(0.5f);
        sdk::MatchDesk::instance().prepare("RoundTime=5");
        tap("Play match");
        ASSERT_TRUE(waitFor(":05", 5));
        tap("150 points");
        ASSERT_TRUE(waitFor(scores.empty() ? until : "Submit score", 20));
        // "Done" is not waited for: the program ends right after the tap, while the score is on
        // its way.
        if (until == std::string("Done")) tap("Submit score");
        TimedGameController::programEnds();
        // The second call must find nothing left to report.
        TimedGameController::programEnds();
        EXPECT_EQ(reportedScores(), scores);
        EXPECT_FALSE(sdk::Tournament::isMatchInProgress());
        wait(3);
    }
}

TEST_F(RoundTest, ARoundThatKeepsCrashingIsNotPlayedToItsEnd)
{
    class Broken : public engine::Component {
        void update() override { throw engine::Error("a piece broke"); }
    };
    sdk::MatchDesk::instance().prepare("RoundTime=5");
    tap("Play match");
    ASSERT_TRUE(waitFor("Time's Up!", 15));
    // Added after the time is up but before the summary, so that the end of the program still has
    // a round to bring to its end, with a piece that throws in each update.
    engine::newObject("piece").add<Broken>();
    EXPECT_EQ(exceptionsIn([] { TimedGameController::programEnds(); }), 1); // not one for each frame
    EXPECT_FALSE(sdk::Tournament::isMatchInProgress());
}

TEST_F(RoundTest, TheClockStandsAlsoWhereTheRoundOnlySlowsDown)
{
    tap("Practice");
    ASSERT_TRUE(waitFor("4:59", 5));
    const auto round = engine::findComponent<FrameTrialController>();
    // With a scale of 0 the clock would stand anyway. At 0.5 the frames still bring time, 2.5
    // seconds over the wait below, and the clock itself has to refuse it.
    round->timeScalePaused = 0.5f;
    round->requestPauseGame();
    wait(0.1f);
    const float left = round->timeNow;
    wait(5);
    EXPECT_EQ(round->timeNow, left);
    round->requestUnpauseGame();
    // 1.5 seconds for a loss of more than 1 leave half a second for the pause to end.
    wait(1.5f);
    EXPECT_LT(round->timeNow, left - 1);
}

TEST_F(RoundTest, AClockThatRunsOnBehindTheHelpMenuClosesItAtTheEnd)
{
    load([](engine::Scene& scene) {
        GameFrame frame(scene, Look::of("halvek"), {.help = trialHelp(), .scoreGuide = {.rules = {{"Points"}}}});
        auto& round = frame.system->add<FrameTrialController>();
        frame.wire(round);
        // Now the help menu can't stop the clock, so the round may run out behind it.
        round.allowTimePause = false;
    });
    const auto round = engine::findComponent<FrameTrialController>();
    wait(2.5f);
    round->viewScoreGuide(); // above the menu
    wait(0.5f);
    ASSERT_TRUE(seen("Keep playing"));
    // The clock ends with two layers open, the score guide over the menu; both have to make way
    // for the summary.
    round->timeNow = 0.1f;
    ASSERT_TRUE(waitFor("Play again", 10));
    EXPECT_FALSE(seen("Keep playing"));
    wait(1);
    // The tap gets through only if nothing of the menu still lies over the button.
    tap("Play again");
    EXPECT_TRUE(waitFor("4:59", 5));
}

TEST_F(RoundTest, ABestScoreIsKeptWhateverHappensToTheProgram)
{
    engine::Store::open("frame");
    tap("Practice");
    ASSERT_TRUE(waitFor("4:59", 5));
    tap("150 points");
    tap("End round");
    wait(0.5f);
    tap("End round");
    wait(0.5f);
    // Read from the disk while the program still runs, since asking the Store would not show
    // whether the value had been written.
    const auto saved = nlohmann::json::parse(std::ifstream(folder / "frame.settings.json"));
    EXPECT_EQ(saved.at("HIGHSCORE_frame"), 150);
}

// Wherever somebody taps, whenever they leave: a match ends with at most one score, and nothing throws.
TEST_F(RoundTest, RandomTapsNeverReportTwice)
{
    engine::registerScene("FrameGallery", buildFrameGallery);
    int matches = 0;
    // A fixed seed, so that a failure comes back with the same taps.
    engine::Random chance(5);
    std::string scene;
    const auto tapAround = [&] {
        // A new scene is the sign that a match may have begun. It is counted once, on entering,
        // and the settings for the next match are laid out at the same time.
        if (scene != engine::sceneName()) {
            scene = engine::sceneName();
            matches += sdk::Tournament::isMatchInProgress();
            sdk::MatchDesk::instance().prepare("RoundTime=8");
        }
        const engine::Vec2 at{chance.range(0.f, 375.f), chance.range(0.f, 667.f)};
        engine::InputFeed::press(engine::mousePointer, at);
        // One tap in five is dragged 90 to the right before it is let go at its starting point.
        if (chance.value() < 0.2f) engine::InputFeed::move(engine::mousePointer, at + engine::Vec2(90, 0));
        engine::InputFeed::release(engine::mousePointer, at);
        if (chance.value() < 0.02f) {
            engine::setAppPaused(true);
            engine::addRealTime(3);
            engine::setAppPaused(false);
        }
        // The waits average 0.95 * 0.05 + 0.05 * 1 = 0.0975 seconds, so 30000 taps make up about
        // 49 minutes.
        wait(chance.value() < 0.05f ? 1.f : 0.05f);
    };
    EXPECT_EQ(exceptionsIn([&] {
                  for (int i = 0; i < 30000; i++) tapAround();
              }),
              0);
    // The bounds below would mean little if the taps had hardly ever started a match.
    EXPECT_GT(matches, 10);
    EXPECT_LE(reportedScores().size(), std::size_t(matches));
    // The last match may still be running when the taps stop: 12 matches must have brought 11 or
    // 12 scores.
    EXPECT_GE(reportedScores().size() + 1, std::size_t(matches));
}
