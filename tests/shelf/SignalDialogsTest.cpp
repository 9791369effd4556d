/*
 * Checks that dialogs open and close on global signals, and that buttons raise those signals. The
 * fixture builds a frame whose controller registers the signals as soon as it is created; the
 * dialogs listen, and the buttons reach them only through signals. The tests raise signals
 * directly or press buttons, then wait for the dialogs to fade before they look. Signals must be
 * registered before a listener starts, which the plain button test does by hand.
 */
#include "shelf/frame/SignalDialogs.hpp"
#include "shelf/frame/SignalButton.hpp"
#include "tests/frame/FrameTesting.hpp"

namespace {

class SignalDialogsTest : public FrameTest {
protected:
    // Registers the signals before any listener starts.
    class Controller : public engine::Component {
    public:
        void requestPauseGame() { GlobalContext::Invoke<PauseGameSignal>(); }

    protected:
        void created() override { GlobalContext::RegisterSignals(std::make_shared<SignalContextCommon>()); }
    };

    SignalDialogsTest()
    {
        for (int visit = 0; visit < 2; visit++) // the second visit's dialogs must hear as well
            load([](engine::Scene& scene) {
                GameFrame frame(scene, Look::of("sweeper"));
                frame.addHud<GameTimerView>();
                makeSignalDialog<CommonPauseGameDialog>(frame.pause);
                makeSignalDialog<CommonEndGameDialog>(frame.end);
                raiseSignals(frame, frame.system->add<Controller>());
            });
        wait(1);
    }
    static void press(const std::string& name) { engine::findObject(name)->need<engine::Button>().press(); }
};

} // namespace

TEST_F(SignalDialogsTest, FollowTheSignals)
{
    EXPECT_FALSE(seen("Game Paused"));
    GlobalContext::Invoke<PauseGameSignal>();
    // Nothing is awaited here: the signal is delivered within Invoke, and the dialog counts as
    // seen at once. Closing takes time to fade.
    EXPECT_TRUE(seen("Game Paused"));
    GlobalContext::Invoke<ResumeGameSignal>();
    wait(0.4f);
    EXPECT_FALSE(seen("Game Paused"));

    auto* end = engine::findComponent<CommonEndGameDialog>();
    // This signal works as a switch: it opens the dialog when it is closed and closes it when it
    // is open.
    GlobalContext::Invoke<RequestEndGameSignal>();
    wait(0.05f);
    const auto& seal = end->DialogTransform->object().getBelow<PopIn>()->transform();
    EXPECT_LT(seal.localScale().x, 1); // pops up
    wait(0.4f);
    EXPECT_EQ(seal.localScale().x, 1);
    EXPECT_TRUE(seen("End this round?"));
    GlobalContext::Invoke<RequestEndGameSignal>(); // closes it again
    wait(0.4f);
    EXPECT_FALSE(seen("End this round?"));
    // A closed dialog that still blocked input would swallow the taps meant for the game below.
    EXPECT_FALSE(end->CanvasGroup->blocksInput);
    for (int i = 0; i < 2; i++) GlobalContext::Invoke<RequestEndGameSignal>(); // closes while it still opens
    wait(0.4f);
    EXPECT_EQ(end->CanvasGroup->alpha, 0);

    // From here on the dialog no longer hears the signal, but it can still be shown by a direct
    // call.
    end->disableSignals();
    GlobalContext::Invoke<RequestEndGameSignal>();
    EXPECT_FALSE(end->IsVisible());
    end->Show(true);
    EXPECT_TRUE(end->IsVisible());
}

TEST_F(SignalDialogsTest, ButtonsLeadInAndOut)
{
    // The same icon is found in several places, so the path names the parent that is meant.
    press("Hud/icon-pause");
    EXPECT_TRUE(seen("Game Paused"));
    press("PauseDialog/Fit/Box/icon-sound-on");
    EXPECT_TRUE(engine::findComponent<AudioPanel>()->isOpen());
    engine::findComponent<AudioPanel>()->hide();
    press("PauseDialog/Fit/Box/icon-help");
    EXPECT_TRUE(engine::findComponent<InstructionsView>()->isVisible());
    engine::findComponent<InstructionsView>()->hideInstructions();
    wait(0.4f);
    tap("End round");
    wait(0.4f);
    EXPECT_TRUE(seen("End this round?"));
    tap("Keep playing");
    wait(0.4f);
    EXPECT_FALSE(seen("End this round?"));
    // Keeping on playing closes the pause dialog as well, from which the question was opened.
    EXPECT_FALSE(seen("Game Paused"));

    tap("End round"); // of the HUD
    wait(0.4f);
    tap("End round");
    wait(0.4f);
    EXPECT_FALSE(seen("End this round?"));
}

using SignalButtonTest = FrameTest;

TEST_F(SignalButtonTest, RaisesItsSignalOnce)
{
    class Counter : public SignalListenerComponent {
    public:
        int pauses = 0;
        void pause() { pauses++; }
        ListenTo<PauseGameSignal, &Counter::pause> paused{this};
    };
    auto& counter = engine::newObject("counter").add<Counter>();
    auto& button = engine::newObject("button").add<engine::Button>();
    button.object().add<SignalButton>().InvokeOnClick = "PauseGameSignal";
    GlobalContext::RegisterSignals(std::make_shared<SignalContextCommon>());
    // This step lets the counter and the button start, and so comes after the signals are
    // registered.
    engine::step(0);
    button.clicked();
    EXPECT_EQ(counter.pauses, 1);
    // A copy must raise the signal once as well. If it took over a listener and added its own, the
    // count would go from 1 to 3.
    engine::Button& other = engine::copy(button);
    engine::step(0);
    other.clicked();
    EXPECT_EQ(counter.pauses, 2);
    // The name is looked up when the button is clicked, with case observed, and an unknown one
    // does nothing.
    other.object().get<SignalButton>()->InvokeOnClick = "pauseGameSignal"; // no such signal
    other.clicked();
    EXPECT_EQ(counter.pauses, 2);
}
