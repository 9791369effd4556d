/*
 * Follows a ring on a canvas while the mouse, the second pointer and a finger in turn press, move
 * and lift. The same ring serves for each, so it must let go of one pointer before it can follow
 * the next.
 */
#include "frame/hud/TouchVisualizerView.hpp"
#include "tests/frame/FrameTesting.hpp"

using TouchVisualizerViewTest = FrameTest;

TEST_F(TouchVisualizerViewTest, TheTouchRingFollowsThePointerAndPopsAway)
{
    load([](engine::Scene& scene) { scene.addRect("Canvas").add<engine::Canvas>(); });
    engine::SceneObject& object = engine::findObject("Canvas")->add("Ring");
    auto& ring = object.add<TouchVisualizerView>();
    ring.CanvasGroup = object.add<engine::CanvasGroup>();
    engine::Input::setSecondPointer(engine::Vec2(200, 400));
    engine::InputFeed::press(0, {10, 10});
    // The second finger stays when the first one has lifted.
    for (const int pointer : {engine::mousePointer, engine::secondPointerId, 1}) {
        SCOPED_TRACE(pointer);
        engine::InputFeed::press(pointer, {100, 300});
        engine::step(0.01f);
        // The other finger lifts first, which must not end the ring's hold on its own pointer.
        engine::InputFeed::release(0, {10, 10});
        engine::PointerEvent press;
        press.position = {100, 300};
        press.pointer = pointer;
        ring.TrackTouch(press);
        engine::InputFeed::move(pointer, {200, 400});
        wait(0.1f);
        // Canvas positions count from the middle: 200 on a screen 375 wide is 200 - 187.5 = 12.5.
        EXPECT_FLOAT_EQ(object.transform().position().x, 12.5f);
        engine::InputFeed::release(pointer, {200, 400});
        wait(0.3f);
        // The ring is now off, and the next pass has to bring it back through TrackTouch.
        EXPECT_FALSE(object.isActive());
    }
    EXPECT_EQ(ring.TouchId, TouchVisualizerView::noTouch);
}
