/*
 * Checks how a root rectangle fits itself to phones and tablets, how large screens are scaled down
 * and how two rectangles trade places. Screen size and safe area are set through Screen. The
 * fitting tests load a scene of the wanted size and give the fitter a few frames before they read
 * anchors and offsets.
 */
#include "presentation/kit/SmartCanvas.hpp"
#include "Stage.hpp"
#include "engine/scene/Screen.hpp"
#include "presentation/kit/RectTransformExtentions.hpp"

using engine::RectTransform;
using engine::Screen;
using engine::Vec2;

namespace {

struct SmartCanvasTest : Stage {
    // A root rectangle that fills the screen, with a fitter.
    static RectTransform& fit(Vec2 screen)
    {
        static Vec2 size;
        // Assigned apart from the declaration, because a static's initialiser would run only on
        // the first call. Being static, it also outlives this call for the registered scene
        // function.
        size = screen;
        engine::registerScene("fitted", [](engine::Scene& scene) {
            scene.screen = size;
            engine::SceneObject& root = scene.addRect("root");
            root.rect().stretch();
            root.add<SmartCanvas>();
        });
        engine::loadScene("fitted");
        frames(3);
        return engine::findObject("root")->rect();
    }
};

TEST_F(SmartCanvasTest, TellsPhonesTabletsAndCutOuts)
{
    // Width over height decides: 1644 / 2504 = 0.66 is still a phone, 2048 / 2732 = 0.75 a tablet.
    // Screens lying on their side therefore count as tablets too.
    struct {
        Vec2 screen;
        bool isTablet, hasSafeArea;
    } cases[] = {
        {{375, 667}, false, true},   {{1080, 1920}, false, true}, {{1644, 2504}, false, true},
        {{2048, 2732}, true, false}, {{2436, 1125}, true, true},  {{1920, 1080}, true, false},
    };
    for (const auto& [screen, isTablet, hasSafeArea] : cases) {
        SCOPED_TRACE(screen.x);
        Screen::setSize(screen);
        EXPECT_EQ(SmartCanvas::isTablet(), isTablet);
        EXPECT_EQ(SmartCanvas::useSafeArea(), hasSafeArea);
    }
    // The screen is still 1920 x 1080 from the last case, which had no safe area. 20 units less in
    // width are enough to change that.
    Screen::setSafeArea({0, 0, 1900, 1080});
    EXPECT_TRUE(SmartCanvas::useSafeArea());
}

TEST_F(SmartCanvasTest, PhonesKeepClearOfTheEdges)
{
    const RectTransform& root = fit({375, 667});
    EXPECT_EQ(root.offsetMin(), Vec2(0, 10));
    EXPECT_EQ(root.offsetMax(), Vec2(0, 0));
}

TEST_F(SmartCanvasTest, TabletsUseTheMiddle)
{
    const RectTransform& root = fit({1536, 2048});
    EXPECT_EQ(root.anchorMin(), Vec2(0.1f, 0));
    EXPECT_EQ(root.anchorMax(), Vec2(0.9f, 1));
}

TEST_F(SmartCanvasTest, LargeScreensAreLimited)
{
    // The longer side comes down to 1080 and the other follows: 1440 * 1080 / 3040 = 511.6,
    // rounded to 512.
    for (const auto& [screen, limited] : {std::pair{Vec2(1440, 3040), Vec2(512, 1080)},
                                          {Vec2(1080, 1920), Vec2(608, 1080)},
                                          {Vec2(1080, 1080), Vec2(1080, 1080)}}) {
        Screen::setSize(screen);
        SmartCanvas::limitScreenResolution();
        EXPECT_EQ(Screen::size(), limited);
    }
}

TEST_F(SmartCanvasTest, RectanglesSwapTheirPlaces)
{
    const RectTransform& root = fit({375, 667});
    RectTransform& a = root.object().add("a").rect();
    RectTransform& b = root.object().add("b").rect();
    // One is stretched and the other hangs on a corner, so swapping positions alone wouldn't do;
    // anchors and sizes have to change as well.
    a.stretch(1, 2, 3, 4);
    b.setAnchor({1, 0});
    b.setAnchoredPosition({-20, 30});
    b.setSize({50, 60});
    const engine::Rect first = a.worldRect(), second = b.worldRect();
    RectTransformExtentions::SwapWith(a, b);
    EXPECT_EQ(a.worldRect(), second);
    EXPECT_EQ(b.worldRect(), first);
}

} // namespace
