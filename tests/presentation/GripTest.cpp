#include "presentation/kit/Grip.hpp"
#include "Stage.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/ui/Input.hpp"

using engine::InputFeed;
using engine::Vec2;
using engine::Vec3;

namespace {

struct GripTest : Stage {
    engine::RectTransform& piece = makeObject().rect();
    Grip grip;

    GripTest() { piece.setSize({40, 40}); }
    // Takes the piece at this place, moves it 50 to the right and 100 up, lets it grow and tells where it is then.
    Vec2 drag(int pointer, Vec2 from)
    {
        const Vec2 at = from + engine::Screen::size() / 2.f;
        InputFeed::press(pointer, at);
        frames(1);
        grip.take(piece, pointer, {1.2f, 1.5f});
        InputFeed::move(pointer, at + Vec2(50, 100));
        frames(1);
        grip.move();
        piece.setLocalScale(2);
        grip.hold(30);
        return Vec2(piece.position());
    }
};

TEST_F(GripTest, APieceFloatsAboveAFingerAndGoesFurther) { EXPECT_EQ(drag(0, {10, 10}), Vec2(60, 180)); }

TEST_F(GripTest, WhatAMouseTakesStaysUnderIt)
{
    EXPECT_EQ(drag(engine::mousePointer, {10, 10}), Vec2(40, 90)); // the point taken is now 20 away from the middle
}

TEST_F(GripTest, AMouseBesideThePieceTakesItAtItsEdge)
{
    EXPECT_EQ(drag(engine::mousePointer, {0, 70}), Vec2(50, 130));
}

} // namespace
