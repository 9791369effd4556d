/*
 * Builds the how-to-play pages on a canvas and drives them through opening, turning and closing in
 * simulated time, then checks what is seen, what is heard and what the delegate is told. The
 * fixture loads a scene with an introduction page and one rule page; tests that need other pages
 * load their own scene over it. Timing carries the meaning here: each wait is chosen to end either
 * in the middle of an animation or after it.
 */
#include "engine/scene/Time.hpp"
#include "frame/Sounds.hpp"
#include "frame/help/HowToPlay.hpp"
#include "presentation/screens/Dialogs.hpp"
#include "tests/engine/Heard.hpp"
#include "tests/frame/FrameTesting.hpp"

namespace {

// Counts the closings reported to it, so a double report shows as a number too high.
class PageReader : public engine::Component, public IInstructionViewDelegate {
public:
    int closed = 0;
    void instructionsDone() override { closed++; }
};

class HelpTest : public FrameTest {
protected:
    HelpTest()
    {
        for (int visit = 0; visit < 2; visit++) // the second visit's pages must hear as well
            load([](engine::Scene& scene) {
                engine::SceneObject& canvas = scene.addRect("Canvas");
                canvas.add<engine::Canvas>();
                const Look& look = Look::of("sweeper");
                buildHowToPlay(canvas, look,
                               {"Mines", {{"icon-star", "One"}, {"icon-star", "Two"}}, {{"Rule", "Text", {}}}});
                scene.add("Controller").add<PageReader>();
            });
    }
};

} // namespace

TEST_F(HelpTest, HelpIntroducesItselfOnceAnOpening)
{
    auto& controller = *engine::findComponent<PageReader>();
    auto& help = *engine::findComponent<InstructionsView>(true);
    // The introduction must start afresh for each opening: after 0.3 s its second line is still
    // missing. Coming back to the page within the same opening must not replay it, so there the
    // line is seen after the same 0.3 s.
    for (int opening = 1; opening <= 2; opening++) {
        help.showInstructions(&controller);
        wait(0.3f);
        EXPECT_FALSE(seen("Two"));
        EXPECT_TRUE(waitFor("Two", 2));
        help.scrollView->setPage(1, true);
        wait(1);
        help.scrollView->setPage(0, true);
        wait(0.3f);
        EXPECT_TRUE(seen("Two"));

        help.hideInstructions();
        // The second call finds the help already closing and must not report again: closed equals
        // the number of the opening, not twice that.
        help.hideInstructions();
        wait(0.5f);
        EXPECT_FALSE(help.isVisible());
        EXPECT_EQ(controller.closed, opening);
    }
    help.hideInstructions();
    EXPECT_EQ(controller.closed, 2);
}

TEST_F(HelpTest, HelpThatClosesWhileItIntroducesItselfFallsSilentWhenItHasGone)
{
    // Closing starts at 1 s, so the last sound may begin at most 0.35 s later.
    constexpr float gone = 1.35f;
    auto& help = *engine::findComponent<InstructionsView>(true);
    help.audioModel = addHelpSounds(*help.object().parent());
    const std::string heard = heardDuring([&] {
        help.showInstructions();
        wait(1);
        help.hideInstructions();
        wait(1);
    });
    EXPECT_NE(heard.find("play reveal"), heard.npos);
    // Each line of the record starts with its time. The search goes back from the last "play" to
    // the line break before it, and stof reads the number that follows; without a break, npos + 1
    // is 0, the start of the text.
    EXPECT_LT(std::stof(heard.substr(heard.rfind('\n', heard.rfind("play")) + 1)), gone) << heard;
}

TEST_F(HelpTest, TheIconOfTheHelpRestsInItsPlaceHoweverOftenItWasInterrupted)
{
    auto& help = *engine::findComponent<InstructionsView>(true);
    auto& intro = *help.object().getBelow<InstructionPageIntro>(true);
    const auto& icon = intro.dorvoIcon->transform();
    // Taken before the first opening, since an interrupted introduction could leave the icon
    // somewhere on its way and the next one would take that for its place.
    const engine::Vec3 place = icon.localPosition();
    for (int opening = 0; opening < 3; opening++) {
        help.showInstructions();
        // Short enough to cut the introduction off just after it has begun.
        wait(0.05f);
        help.hideInstructions();
        wait(0.4f);
    }
    help.showInstructions();
    wait(2);
    EXPECT_EQ(icon.localPosition(), place);
    intro.showPage(false); // at once
    EXPECT_EQ(icon.object().get<engine::CanvasGroup>()->alpha, 1);
}

TEST_F(HelpTest, HelpTurnsItsPagesAndClosesWhileTheGamesTimeStandsStill)
{
    auto& help = *engine::findComponent<InstructionsView>(true);
    // At scale 0 whatever counts the game's time stands still, so turning and closing must run on
    // a clock that ignores the scale.
    engine::Time::setScale(0);
    help.showInstructions();
    wait(0.1f);
    help.scrollView->nextPage(true);
    wait(1);
    EXPECT_EQ(help.scrollView->curPage, 1);
    help.hideInstructions();
    wait(0.5f);
    EXPECT_FALSE(help.isVisible());
}

TEST_F(HelpTest, EachClickTurnsAPageHoweverQuickTheyCome)
{
    load([](engine::Scene& scene) {
        engine::SceneObject& canvas = scene.addRect("Canvas");
        canvas.add<engine::Canvas>();
        buildHowToPlay(canvas, Look::of("sweeper"),
                       {.rules = {{"One"}, {"Two"}, {"Three"}, {"Four"}}, .hasIntro = false});
    });
    auto& help = *engine::findComponent<InstructionsView>(true);
    help.showInstructions();
    wait(0.5f);
    // Three clicks come before the first turn has ended. Each must count from the page being
    // turned to, not from the one in sight: 0, 1, 2, 3. The two steps back then lead from 3 to 1.
    tapTwice("Got it");
    press("Got it");
    wait(1);
    EXPECT_EQ(help.scrollView->curPage, 3);
    for (int click = 0; click < 2; click++) help.scrollView->prevPage(true);
    wait(1);
    EXPECT_EQ(help.scrollView->curPage, 1);
}

TEST_F(HelpTest, TheButtonLeadsThroughThePagesAndTheCrossOutOfAny)
{
    load([](engine::Scene& scene) {
        engine::SceneObject& canvas = scene.addRect("Canvas");
        canvas.add<engine::Canvas>();
        buildHowToPlay(canvas, Look::of("sweeper"), {.rules = {{"One"}, {"Two"}}, .hasIntro = false});
    });
    auto& help = *engine::findComponent<InstructionsView>(true);
    // The same view is shown in both rounds, so the caption on its last page must be chosen anew
    // at each opening.
    for (const bool leadsToRound : {true, false}) {
        help.leadsToRound = leadsToRound;
        help.showInstructions();
        wait(0.5f);
        EXPECT_TRUE(seen("One"));
        tap("Got it");
        wait(1);
        EXPECT_TRUE(seen("Two") && help.isVisible());
        tap(leadsToRound ? "Play" : "Done");
        wait(0.5f);
        EXPECT_FALSE(help.isVisible());
    }

    help.showInstructions();
    wait(0.5f);
    // Pressed on the first page, with the second still unread.
    engine::findObject("HowToPlay/icon-close")->need<engine::Button>().press();
    wait(0.5f);
    EXPECT_FALSE(help.isVisible());
}
