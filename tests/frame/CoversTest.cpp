/*
 * Tries the two covers that hide the screen, the blocker used between scenes and the loading
 * screen, above all when one show or hide interrupts another. Each test starts in a scene with
 * both covers and one button, and drives the covers through static calls. Time passes only as the
 * tests step the engine, so what a call does at once can be told from what takes a while.
 */
#include "frame/covers/Covers.hpp"
#include "engine/scene/SceneObject.hpp"
#include "tests/frame/FrameTesting.hpp"

class CoversTest : public FrameTest {
protected:
    CoversTest()
    {
        // The counter is static and outlives a test, so each one has to start it from 0 again.
        taps = 0;
        engine::registerScene("Next", [](engine::Scene&) {});
        load([](engine::Scene& scene) {
            engine::SceneObject& canvas = scene.addRect("Canvas");
            canvas.add<engine::Canvas>();
            addButton(canvas, {.label = "Tap"}, {-100, 0, 100, 60}).clicked.add([] { taps++; });
            buildLoadingScreen(canvas);
            buildTransition(canvas);
        });
    }
    static inline int taps;
    static bool isCovered() { return TransitionView::Instance()->object().isActive(); }
};

TEST_F(CoversTest, TheBlockerTellsOnceWhenItCoversTheScreen)
{
    int calls = 0;
    TransitionView::ShowBlocker(Colors::red(), [&] { calls++; });
    EXPECT_EQ(calls, 0);
    wait(0.2f);
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(isCovered());
    TransitionView::HideBlocker();
    wait(0.2f);
    EXPECT_FALSE(isCovered());
    EXPECT_EQ(calls, 1);
}

TEST_F(CoversTest, NothingCanBeTappedWhileTheScreenIsBeingCovered)
{
    tap("Tap");
    EXPECT_EQ(taps, 1);
    TransitionView::LoadScene(true, "Next");
    tap("Tap"); // still to be seen
    EXPECT_EQ(taps, 1);
}

TEST_F(CoversTest, AHideUnderWayDoesntStopWhatCoversTheScreenAnew)
{
    TransitionView::ShowBlocker(Colors::red());
    wait(0.2f);
    // First the hide comes before the new show, and the cover must stay. Then it comes right after
    // the show, whose callback must still run although the cover ends up gone. So hidesFirst is
    // also the expected state.
    for (const bool hidesFirst : {true, false}) {
        bool isDone = false;
        if (hidesFirst) TransitionView::HideBlocker();
        wait(0.03f);
        TransitionView::ShowBlocker(Colors::red(), [&] { isDone = true; });
        if (!hidesFirst) TransitionView::HideBlocker();
        wait(0.3f);
        EXPECT_TRUE(isDone);
        EXPECT_EQ(isCovered(), hidesFirst);
    }
    TransitionView::HideBlocker();
    TransitionView::LoadScene(true, "Next");
    wait(0.6f);
    EXPECT_EQ(engine::sceneName(), "Next");
}

TEST_F(CoversTest, WithoutABlockerEverythingHappensAtOnce)
{
    TransitionView::LoadScene(false, "Next");
    wait(0.1f);
    ASSERT_EQ(engine::sceneName(), "Next");
    bool isDone = false;
    // "Next" is built empty and has no TransitionView, so the callback has to run before
    // ShowBlocker returns, and the calls below must do without a view as well.
    TransitionView::ShowBlocker(Colors::red(), [&] { isDone = true; });
    EXPECT_TRUE(isDone);
    TransitionView::HideBlocker();
    TransitionView::PrepareForGame();
}

TEST_F(CoversTest, TheLoadingScreenStaysForItsLeastTime)
{
    EXPECT_EQ(LoadingScreenView::Hide(true), 0);
    LoadingScreenView::Show("First", true);
    LoadingScreenView::Show("Second", true);
    wait(0.2f);
    EXPECT_TRUE(seen("First"));
    // 0.2 seconds have passed and about 0.55 remain, which makes a least time of about 0.75
    // seconds.
    EXPECT_NEAR(LoadingScreenView::Hide(true), 0.55f, 0.03f);
    wait(0.2f);
    EXPECT_TRUE(seen("First"));
    LoadingScreenView::Show("Third", false); // while it waits to leave
    wait(1);
    EXPECT_TRUE(seen("Third"));
    LoadingScreenView::Hide(false);

    LoadingScreenView::Instance()->entryStyle = LoadingScreenView::EntryStyle::Fade;
    LoadingScreenView::Show("Fourth", true);
    wait(0.1f);
    LoadingScreenView::Hide(false); // while it still appears
    wait(0.5f);
    EXPECT_FALSE(seen("Fourth"));
}

TEST_F(CoversTest, TheLoadingTextStandsInItsPlaceHoweverOftenItWasInterrupted)
{
    const auto& label = *LoadingScreenView::Instance()->label;
    // Read before the first Show: the comparison below is exact, so an interrupted entry must not
    // leave the label even slightly shifted.
    const engine::Vec3 place = label.transform().localPosition();
    for (const bool animated : {true, false}) {
        LoadingScreenView::Show("First", true);
        wait(0.05f);
        LoadingScreenView::Hide(true);
        LoadingScreenView::Show("Second", animated);
        wait(1);
        EXPECT_EQ(label.transform().localPosition(), place);
        EXPECT_EQ(label.color.a, 1);
        LoadingScreenView::Hide(false);
    }
}
