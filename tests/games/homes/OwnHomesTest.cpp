// What only one title's home screen does.
#include "core/titles/AppModel.hpp"
#include "core/titles/VarnelBuildConfig.hpp"
#include "engine/scene/Time.hpp"
#include "engine/sound/Audio.hpp"
#include "engine/system/Store.hpp"
#include "frame/home/HomeAudioModel.hpp"
#include "games/bubble/home/HomeScreenBubbleController.hpp"
#include "games/golf/home/GolfHomeShooter.hpp"
#include "games/golf/home/HomeGolfBallSelector.hpp"
#include "games/golf/home/HomeTimeOfDayController.hpp"
#include "games/golf/landscape/GradientSky.hpp"
#include "games/oddwick/home/MergeDorvoHomeScreenController.hpp"
#include "games/pipe/home/HomeScreenPipeController.hpp"
#include "games/pipe/training/PipeTrainingProgressModel.hpp"
#include "tests/frame/FrameTesting.hpp"

using namespace engine;
using Title = AppModel::GameConfig;

// Store, clock and build settings are shared beyond a scene, so these tests set what they depend
// on before visiting a home screen.
class OwnHomesTest : public FrameTest {
protected:
    // The title must be active before its scene loads. Loading replaces the objects of the
    // previous visit, so components have to be looked up again afterwards.
    static void visit(Title title, float time = 1)
    {
        AppModel::setActiveConfig(title);
        loadScene(AppModel::SceneList(title).front());
        wait(time);
    }
};

TEST_F(OwnHomesTest, PipeLeadsNewPlayersToTheTrainingAndThroughTheTutorial)
{
    visit(Title::Pipe);
    EXPECT_TRUE(seen("Learn the ropes"));
    // A match asked for by a new player leads to the introduction first.
    tap("Match");
    wait(1);
    EXPECT_EQ(sceneName(), "PipeIntro");
    EXPECT_EQ(Store::getInt("FTUE_seen_pipe"), 2); // sent there, and arrived

    Store::setInt("TRAINING_seen_pipe", 1);
    PipeTrainingProgressModel::instance().completeLevel(0, 100);
    // So short a wait would still find the overlay on if the opening were played.
    visit(Title::Pipe, 0.1f); // no opening the second time
    auto& home = *findComponent<HomeScreenPipeController>();
    EXPECT_FALSE(home.overlayBG->object().isActive());
    EXPECT_TRUE(seen("Play match"));
    EXPECT_TRUE(seen("4")); // levels are left
    // Level 0 is done already; the rest go up to levelMax - 1.
    for (int level = 1; level < PipeTrainingProgressModel::levelMax; level++)
        PipeTrainingProgressModel::instance().completeLevel(level, 100);
    visit(Title::Pipe);
    EXPECT_TRUE(findComponent<HomeScreenPipeController>()->trainingCompleteParent->isActive());
}

TEST_F(OwnHomesTest, BubbleGivesItsTourOnceToThoseWhoKnowTheRainbow)
{
    for (const int timesMet : {0, 1}) {
        // Removed for both passes, so they differ only in whether the rainbow has been met.
        Store::remove("BubbleDorvo2_welcome_seen");
        Store::setInt("BubbleDorvo_powerup_seen1", timesMet);
        visit(Title::Bubble, 5.5f);
        EXPECT_EQ(bool(seen("Welcome back!")), timesMet > 0);
        // Marked as seen even when no tour was shown: whoever meets the rainbow later won't be
        // welcomed back either.
        EXPECT_EQ(Store::getInt("BubbleDorvo2_welcome_seen"), 1);
    }
    // The second pass has left the tour open on its first page.
    for (const char* page : {"Bombs", "Rainbows", "Ice", "All set!"}) {
        tap("Next");
        wait(0.2f); // quick readers
        EXPECT_TRUE(seen(page)) << page;
    }
    tap("Let's go");
    // The view is removed for good, not just hidden.
    EXPECT_FALSE(findComponent<BubbleWelcomeView>());
    visit(Title::Bubble, 5.5f);
    EXPECT_FALSE(seen("Welcome back!"));
}

TEST_F(OwnHomesTest, OddwickComesBackWhereNoPlatformOpens)
{
    // A shared setting, which is why the end of the test turns it on again.
    VarnelBuildConfig::Instance()->TourneyEnabled = false;
    visit(Title::Oddwick, 2);
    auto& home = *findComponent<MergeDorvoHomeScreenController>();
    const RectTransform& buttons = *home.animator->moveParents[1];
    // A copy, while `buttons` follows the moving object, so the two can be compared later.
    const Vec3 place = buttons.localPosition();
    home.PlayMultiplayer();
    // The screen is already on its way out for the match, so this second request must be dropped;
    // otherwise the scene would change to the game.
    home.PlayGame(); // too soon
    wait(0.05f);
    // Shows that the buttons really left, or their return below would prove nothing.
    EXPECT_NE(buttons.localPosition(), place);
    wait(1.5f);
    EXPECT_EQ(sceneName(), "OddwickHome");
    EXPECT_EQ(buttons.localPosition(), place);
    // The failed attempt must not leave the screen locked.
    tap("Practice");
    wait(1);
    EXPECT_EQ(sceneName(), "OddwickGame");
    VarnelBuildConfig::Instance()->TourneyEnabled = true;
}

TEST_F(OwnHomesTest, GolfKeepsThePickedBallAndItsTimeToItself)
{
    Store::setInt("GOLF_custom_ball_index", 9); // there is no such ball
    visit(Title::Golf);
    auto& picker = *findComponent<HomeGolfBallSelector>(true);
    // A stored index out of range falls back to the first ball.
    EXPECT_EQ(picker.selectedBall, 0);
    picker.showPanel();
    // The home screen goes on in slow motion while the panel is open.
    EXPECT_EQ(Time::scale(), 0.25f);
    // Indexes below and above the list are ignored and leave the panel open.
    for (const int none : {-1, 7}) picker.selectBall(none);
    EXPECT_TRUE(picker.shown);
    picker.selectBall(3);
    EXPECT_FALSE(picker.shown);
    EXPECT_EQ(Time::scale(), 1);
    EXPECT_EQ(Store::getInt("GOLF_custom_ball_index"), 3);
    EXPECT_EQ(picker.selectIcon->parent(), picker.ballSelections[3].get());
    picker.showPanel();
    visit(Title::Golf);
    // The time scale outlives the scene, so leaving with the panel open has to restore it, or the
    // next scene would run at a quarter of its speed.
    EXPECT_EQ(Time::scale(), 1); // though nobody has closed it
}

TEST_F(OwnHomesTest, GolfHearsBirdsByDayAndCricketsByNight)
{
    visit(Title::Golf);
    auto& hours = *findComponent<HomeTimeOfDayController>();
    // Keeps the sky's own clock from overwriting the times set below.
    hours.skyModel->updateLocalTime = false;
    using enum HomeTimeOfDayController::TimeOfDayMode;
    // The order counts, since the controller moves on from its present mode. At 241 the night is
    // over and the day is ready, but 242 doesn't make it active, though it is far past 3: the
    // clock has to start again first.
    const std::pair<float, HomeTimeOfDayController::TimeOfDayMode> day[] = {
        {1, DayReady},   {3, DayActive},  {121, NightReady}, {151, NightActive},
        {241, DayReady}, {242, DayReady}, {1, DayReady},     {3, DayActive}};
    for (const auto& [time, mode] : day) {
        hours.skyModel->timeOfDay = time;
        wait(0.02f);
        EXPECT_EQ(hours.timeMode, mode) << time;
    }
}

TEST_F(OwnHomesTest, GolfsBirdsAndCricketsComeAsTheirHourBegins)
{
    visit(Title::Golf);
    auto& hours = *findComponent<HomeTimeOfDayController>();
    hours.skyModel->updateLocalTime = false;
    hours.skyModel->timeOfDay = 1;
    // The day begins while the sound is off. Birds are started by the change of mode, not by the
    // hour as such, so turning the sound on later doesn't bring them.
    AudioModel::enableAudio(false);
    wait(0.02f);
    hours.skyModel->timeOfDay = 3;
    wait(0.02f);
    AudioModel::enableAudio(true); // too late for today's birds
    wait(0.02f);
    EXPECT_FALSE(hours.audioModel->timeOfDay->isPlaying());
    // Jumps over the time at which the night gets ready; the crickets must start all the same.
    hours.skyModel->timeOfDay = 151;
    wait(0.02f);
    EXPECT_TRUE(hours.audioModel->timeOfDayNight->isPlaying());
}
