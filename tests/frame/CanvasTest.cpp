// The shared screens look the same on every canvas: on each all that can be seen is compared with a screen 375 wide.
#include "core/helpers/Extensions.hpp"
#include "frame/GameFrame.hpp"
#include "frame/trial/FrameTrialController.hpp"
#include "frame/trial/Scenes.hpp"
#include "tests/frame/FrameTesting.hpp"

namespace {

using engine::Rect;
using engine::Vec2;

// One visible graphic. The screen's label and the graphic's name together form the key by which it
// can be found in another list.
struct Seen {
    std::string what;
    Rect place; // in units of a screen whose shorter side is 375
};

class CanvasTest : public FrameTest {
protected:
    // Hands the canvas size to buildEmptyGame, which is given only the scene, so it must be set
    // before load.
    static inline Vec2 canvas;

    static void buildEmptyGame(engine::Scene& scene)
    {
        scene.screen = canvas;
        const bool isWide = canvas.x > canvas.y;
        GameFrame frame(scene, Look::of("golf"),
                        {.hasStages = true, .buildHud = isWide ? buildWideHud : buildHud, .help = trialHelp()});
        frame.wire(frame.system->add<FrameTrialController>());
    }
    static void look(std::vector<Seen>& all, const char* screen)
    {
        wait(4); // until nothing moves but what always does
        // The shorter side decides: 750 x 1334 gives 2, and a button 88 wide is noted as 44.
        // Upright and wide screens thus share one unit.
        const float scale = std::min(canvas.x, canvas.y) / 375;
        for (const auto& item : engine::visible().items) {
            const Rect at = Extensions::worldRect(item.graphic->transform());
            all.push_back({std::string(screen) + ": " + item.graphic->name(),
                           {at.x / scale, at.y / scale, at.width / scale, at.height / scale}});
        }
    }
    // shape goes to the engine as the fixed screen size, ofCanvas becomes the scene's own. One
    // round is led through its screens, each dialog closed before the next opens, and all are
    // noted in one list. The fixed order is what lets two runs be compared index by index.
    static std::vector<Seen> lookAtAllScreens(Vec2 shape, Vec2 ofCanvas)
    {
        engine::resetWorld();
        canvas = ofCanvas;
        engine::Screen::fixSize(shape);
        load(buildEmptyGame);
        std::vector<Seen> all;
        auto& round = *engine::findComponent<FrameTrialController>();
        look(all, "HUD");
        round.requestPauseGame();
        look(all, "pause dialog");
        round.requestUnpauseGame();
        round.requestEndGame();
        look(all, "end dialog");
        round.cancelEndGame();
        round.viewHelp(true);
        look(all, "help");
        round.helpView->scrollView->setPage(1, false);
        look(all, "help with a picture");
        round.helpView->hideInstructions();
        engine::findComponent<AudioPanel>(true)->show();
        look(all, "sound");
        engine::findComponent<AudioPanel>(true)->hide();
        round.confirmEndGame(2);
        look(all, "summary");
        return all;
    }
};

} // namespace

TEST_F(CanvasTest, TheSharedScreensAreAsLargeOnEveryCanvas)
{
    for (const float height : {500, 667, 812}) {
        const std::vector<Seen> usual = lookAtAllScreens({375, height}, {375, 667});
        // Guards against passing with lists that are empty or nearly so, where little would be
        // compared.
        ASSERT_GT(usual.size(), 150u);
        for (const Vec2 size : {Vec2(750, 1334), Vec2(640, 1136), Vec2(1080, 1920)}) {
            const std::vector<Seen> here = lookAtAllScreens({375, height}, size);
            // Has to stop the test, because the loop below indexes both lists by the length of
            // one.
            ASSERT_EQ(here.size(), usual.size());
            for (std::size_t i = 0; i < here.size(); i++) {
                const Rect &a = here[i].place, &b = usual[i].place;
                // The worst of the four differences counts; the 0.1 allowed is 0.2 on a canvas 750
                // wide.
                const float apart = std::max({std::abs(a.x - b.x), std::abs(a.y - b.y), std::abs(a.width - b.width),
                                              std::abs(a.height - b.height)});
                EXPECT_LT(apart, 0.1f) << here[i].what << " on " << size.x << " x " << size.y << ", height " << height;
            }
        }
    }
}

TEST_F(CanvasTest, AcrossAWideScreenButtonsAreAsLargeAsOnAnUprightOne)
{
    const std::vector<Seen> upright = lookAtAllScreens({375, 667}, {375, 667});
    const std::vector<Seen> wide = lookAtAllScreens({667, 375}, {667, 375});
    for (const char* button : {"HUD: icon-pause", "pause dialog: Resume", "end dialog: Keep playing", "help: Got it"}) {
        const auto sizeIn = [&](const std::vector<Seen>& all) {
            // A missing button counts as size 0. Missing from both lists, it would pass the
            // comparison of sizes, so the check for more than 40 is what catches it.
            const auto found = std::ranges::find(all, button, &Seen::what);
            return found == all.end() ? Vec2(0) : found->place.size();
        };
        EXPECT_GT(sizeIn(wide).x, 40) << button;
        EXPECT_LT(engine::length(sizeIn(wide) - sizeIn(upright)), 0.1f) << button;
    }
}
