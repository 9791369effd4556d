/*
 * Loads a small fitted scene and checks that a bar can reach below the margin of its parent and
 * that a resizer adds its offset to an element's size.
 */
#include "shelf/screens/ScreenFitting.hpp"
#include "presentation/kit/SmartCanvas.hpp"
#include "tests/presentation/Stage.hpp"

TEST_F(Stage, AnElementReachesDownToTheEdgeOfAFittedScreenAndBeyond)
{
    engine::registerScene("fitted", [](engine::Scene& scene) {
        engine::SceneObject& root = scene.addRect("root");
        root.rect().stretch();
        root.add<SmartCanvas>();
        engine::SceneObject& bar = root.add("bar");
        bar.rect().stretch();
        bar.add<SmartCanvasElement>().IgnoreBottomMargin = true;
        engine::SceneObject& list = root.add("list");
        list.rect().setSize({100, 100});
        list.add<SmartResizer>().offsetMaxIPhoneX = {20, 30};
        list.add<RectSizeView>();
    });
    engine::loadScene("fitted");
    frames(3);
    // The bar is stretched over its parent, so a lower offset of -35 means that it reaches 35
    // beyond it. The list grows from 100 by 100 to 120 by 130.
    EXPECT_EQ(engine::findObject("bar")->rect().offsetMin(), engine::Vec2(0, -35));
    const auto& size = engine::findObject("list")->need<RectSizeView>();
    EXPECT_EQ(engine::Vec2(size.Width, size.Height), engine::Vec2(120, 130));
}
