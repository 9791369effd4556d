/*
 * Runs an alert dialog through simulated frames and checks its fading group, its scaling box and
 * its active state, then a button's fuse and the pause dialog's texts. frames and seconds move the
 * clock; an expectation with neither before it asks for an effect within the call itself. The fuse
 * fixture extends the dialog fixture and puts its button below the dialog's object, so the fuse
 * waits until that object is activated.
 */
#include "Stage.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Widgets.hpp"
#include "presentation/screens/ButtonFuse.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"

namespace {

// Members are initialised in the order written, so object has to stay above group and dialog,
// which are added to it. It starts inactive, which leaves it to show to activate it.
struct AlertDialogTest : Stage {
    engine::SceneObject& object = makeObject("dialog");
    engine::CanvasGroup& group = object.add<engine::CanvasGroup>();
    AlertDialog& dialog = object.add<AlertDialog>();
    int presses = 0;

    AlertDialogTest()
    {
        dialog.dialogTransform = object.add("box").transform();
        object.setActive(false);
    }
    float boxScale() const { return dialog.dialogTransform->localScale().x; }
};

TEST_F(AlertDialogTest, GrowsInAndShrinksAway)
{
    dialog.show(true);
    EXPECT_TRUE(object.isActive());
    frames(1, 0.1f);
    EXPECT_GT(group.alpha, 0);
    EXPECT_LT(group.alpha, 1);
    EXPECT_GT(boxScale(), 0.9f);
    seconds(0.3f);
    EXPECT_EQ(group.alpha, 1);
    EXPECT_EQ(boxScale(), 1);
    dialog.hide(true);
    seconds(0.3f);
    EXPECT_EQ(group.alpha, 0);
    EXPECT_EQ(boxScale(), 1) << "ready for the next time";
    EXPECT_FALSE(object.isActive());
}

TEST_F(AlertDialogTest, ShownAgainOnItsWayOutItStays)
{
    for (bool animated : {true, false}) {
        dialog.show(true);
        seconds(0.5f);
        dialog.hide(true);
        // 0.1 s falls within the way out, and the second that follows outlasts it: a hide left
        // running would have switched the object off by then.
        frames(2, 0.05f);
        dialog.show(animated);
        seconds(1);
        EXPECT_TRUE(object.isActive());
        EXPECT_EQ(group.alpha, 1);
        EXPECT_EQ(boxScale() == 1, animated); // at once: its box stays as small as it had become
        dialog.hide(false);
        EXPECT_FALSE(object.isActive());
    }
}

TEST_F(AlertDialogTest, AppearsWhileTheGamesTimeStandsStill)
{
    engine::Time::setScale(0);
    dialog.show(true);
    seconds(0.5f);
    EXPECT_EQ(group.alpha, 1);
}

TEST_F(AlertDialogTest, WithoutTimeItIsThereAtOnce)
{
    // No frame runs after show, and alpha is zeroed first, so the 1 can only come from show
    // itself.
    dialog.animSpeed = 0;
    group.alpha = 0;
    dialog.show(true);
    EXPECT_EQ(group.alpha, 1);
}

TEST_F(AlertDialogTest, HiddenTogetherWithItsScreenItDoesNotComeBackWithIt)
{
    engine::SceneObject& screen = *engine::findObject("Canvas");
    dialog.show(false);
    screen.setActive(false);
    // An animated hide has no frame to run in here; the object must be off before its screen
    // returns.
    dialog.hide(true);
    screen.setActive(true);
    EXPECT_FALSE(object.isActiveInScene());
}

TEST_F(AlertDialogTest, HidingWhatIsNotShownDoesNothing)
{
    // Activated directly and not through show, the object does not count as shown, and hide goes
    // by that.
    object.setActive(true);
    dialog.hide(false);
    EXPECT_TRUE(object.isActive());
}

struct ButtonFuseTest : AlertDialogTest {
    engine::Button& button = object.add("button").add<engine::Button>();
    ButtonFuse& fuse = button.object().add<ButtonFuse>();

    ButtonFuseTest()
    {
        engine::SceneObject& track = makeObject("track");
        fuse.fuseBG = track.add<engine::Image>();
        fuse.fuseFG = track.add("bar").add<engine::Image>();
        fuse.fuseFG->rect().setAnchors({0, 0}, {1, 1});
        button.clicked.add([this] { presses++; });
    }
    float bar() const { return fuse.fuseFG->rect().anchorMax().x; }
};

// The bar holds for 2 s and burns for 4: at 3 s a quarter is gone, leaving 0.75, and the press
// falls at 6 s, between the checks at 5.9 s and 10.9 s.
TEST_F(ButtonFuseTest, HoldsBurnsAndPressesOnce)
{
    dialog.show(false);
    seconds(1.9f);
    EXPECT_EQ(bar(), 1);
    seconds(1.1f);
    EXPECT_NEAR(bar(), 0.75f, 0.01f);
    seconds(2.9f);
    EXPECT_EQ(presses, 0);
    seconds(5);
    EXPECT_EQ(presses, 1);
    EXPECT_EQ(bar(), 0);
}

TEST_F(ButtonFuseTest, CanBeStoppedPausedAndRefilled)
{
    fuse.startFuse(0.5f, [this] { presses++; });
    object.setActive(true);
    seconds(1.5f);
    fuse.pause();
    seconds(20);
    EXPECT_NEAR(bar(), 0.75f, 0.01f);
    fuse.resume();
    fuse.reset();
    // Burning on from 0.75 would end after 3 s, so no press within 3.9 s proves the refill.
    seconds(3.9f);
    EXPECT_EQ(presses, 0) << "it burns anew from the top";
    // The object was activated by hand, so hide needs this flag to act at all.
    dialog.shown = true;
    dialog.hide(true);
    seconds(10);
    EXPECT_EQ(presses, 0);
}

TEST_F(ButtonFuseTest, ItsActionMayStartItAnew)
{
    std::vector<float> bars;
    fuse.timeMax = 1;
    fuse.startFuse(0.1f, [&] {
        // The first call restarts the fuse with the very action that is running, the second does
        // not, hence two presses.
        if (!presses++) fuse.startFuse(0.1f, fuse.onDone);
        bars.push_back(bar());
    });
    object.setActive(true);
    seconds(5);
    EXPECT_EQ(presses, 2);
    EXPECT_EQ(bars.front(), 1) << "full again at once";
}

TEST_F(ButtonFuseTest, ItsActionMayDestroyItsDialog)
{
    const engine::Ref<engine::SceneObject> track = fuse.fuseBG->object();
    fuse.timeMax = 1;
    // The track carries both images of the fuse, the bar being its child, so they vanish while the
    // fuse is still at work.
    fuse.startFuse(0.1f, [this, track] { presses++, engine::destroyNow(*track); });
    object.setActive(true);
    const Complaints complaints;
    seconds(2);
    EXPECT_EQ(presses, 1);
    EXPECT_THAT(complaints.heard, testing::ElementsAre());
}

TEST_F(AlertDialogTest, PausesTellTheTimeoutsLeft)
{
    PauseAlertDialog& pause = make<PauseAlertDialog>("pause");
    pause.title = make<engine::Label>();
    pause.bodyPaused = make<engine::Label>();
    pause.bodyNoPause = make<engine::Label>();
    struct {
        int timeouts;
        bool canPause;
        const char *title, *body; // no body: the text for a clock that runs on, or none at all
    } cases[] = {
        {5, true, "Game Paused", "You have 5 timeouts remaining."},
        {1, true, "Game Paused", "You have 1 timeout remaining."},
        {0, true, "Game Paused", "Zero timeouts remaining.\nThe clock will continue to run until the game ends."},
        {-1, true, "Game Paused", nullptr},
        {3, false, "Game NOT Paused", nullptr},
    };
    for (const auto& [timeouts, canPause, title, body] : cases) {
        SCOPED_TRACE(timeouts);
        pause.setTimeouts(timeouts, canPause);
        EXPECT_EQ(pause.title->text, title);
        EXPECT_EQ(pause.bodyPaused->object().isActive(), bool(body));
        if (body) {
            EXPECT_EQ(pause.bodyPaused->text, body);
        }
        EXPECT_EQ(pause.bodyNoPause->object().isActive(), !canPause);
    }
}

} // namespace
