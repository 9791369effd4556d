// The way of a shot, from the cannon to its cell.
#include "tests/games/bubble/BubblePlayer.hpp"
#include <gtest/gtest.h>

namespace {

// What one shot did: the first three fields are gathered while it flies, the board once it has
// settled.
struct Way {
    bool isFired = false;
    int bounces = 0;
    float farthest = 0; // to the side
    std::string board;
};

// Starts a new game for each shot, so no shot sees the marks of another. A refused shot never
// enters Firing: the loop body doesn't run, isFired stays false and the board comes back as dealt.
Way shoot(const std::string& board, float degrees)
{
    BubblePlayer player(1);
    player.deal(board, "g");
    const BubbleShape* shot = player.loaded();
    player.shoot(degrees);
    Way way;
    // The state is looked at before each step, so the position at the muzzle counts too. The limit
    // of 200 frames keeps a shot that never lands from hanging the test.
    for (int frames = 0; frames < 200 && shot->state() == BubbleShape::MoveState::Firing; frames++, player.step()) {
        way.isFired = true;
        way.farthest = std::max(way.farthest, std::abs(shot->transform().position().x));
    }
    way.bounces = shot->bounces;
    player.wait(0.5f);
    way.board = player.board();
    return way;
}

TEST(BubbleFlightTest, ShotsSpringOffBothWallsAlike)
{
    // Compared with the distance from x = 0 without its sign, so one number serves both walls.
    constexpr float wall = 264.5f;
    for (const float degrees : {35.f, 50.f, 65.f, 80.f}) {
        const Way right = shoot("b - - - - - - - - b", degrees), left = shoot("b - - - - - - - - b", -degrees);
        EXPECT_EQ(right.bounces, left.bounces);
        EXPECT_GE(right.bounces, 1) << degrees;
        EXPECT_LT(right.farthest, wall);
        EXPECT_NEAR(right.farthest, left.farthest, 0.01f);
    }
}

// A quick hand goes on after the last frame, above all on a slow machine.
TEST(BubbleFlightTest, AShotGoesWhereItIsLetGo)
{
    BubblePlayer player(1);
    player.deal("b - - - - - - - - b", "g");
    const BubbleShape* shot = player.loaded();
    const engine::Vec2 middle = engine::Screen::size() / 2.f, cannon(player.cannon->transform().position());
    player.press(middle);
    // The last move aims up to the left, the release up to the right. Only a shot that follows the
    // release ends up right of the cannon.
    player.move(middle + cannon + engine::Vec2(-100, 150));
    player.release(middle + cannon + engine::Vec2(100, 150));
    player.wait(0.1f);
    EXPECT_GT(shot->transform().position().x, cannon.x + 10);
}

// A quick hand has left the button, or come to it, before the next frame.
TEST(BubbleFlightTest, APressOnAButtonIsTheButtons)
{
    BubblePlayer player(1);
    player.deal("b - - - - - - - - b", "g");
    const engine::Camera* const eye = player.controller->timerView->cameraUI.get();
    const engine::Vec3 pause = engine::findObject("Hud/icon-pause")->transform().position();
    const engine::Vec2 button = engine::Camera::worldToScreen(pause, eye), field = engine::Screen::size() / 2.f;
    // Pressed on the button and let go over the field, the bubble must stay loaded. Pressed on the
    // field, it must fly although the pointer crossed the button. The order matters: the second
    // pass fires the bubble that the first one left.
    for (const bool isOnButton : {true, false}) {
        engine::InputFeed::press(engine::mousePointer, isOnButton ? button : field);
        player.move(isOnButton ? field : button);
        player.release(field + engine::Vec2(0, 100));
        EXPECT_EQ(player.loaded() != nullptr, isOnButton);
    }
}

TEST(BubbleFlightTest, TooFlatAShotIsNotFired)
{
    // 85 degrees is already refused, to either side, while 84.5 below still fires, so the limit
    // lies between them.
    for (const float degrees : {85.f, -85.f, 90.f, 180.f}) {
        const Way way = shoot("b - - - - - - - - b", degrees);
        EXPECT_FALSE(way.isFired) << degrees;
        EXPECT_EQ(way.board, "b - - - - - - - - b");
    }
    EXPECT_TRUE(shoot("b - - - - - - - - b", 84.5f).isFired);
}

TEST(BubbleFlightTest, WhereItLands)
{
    // Angles count from straight up, and negative ones lean to the left. The first and third cases
    // aim at the same gap, the fifth cell of the second row.
    const struct {
        const char *what, *board;
        float degrees;
        const char* after;
    } cases[] = {
        {"straight up, between two bubbles", "b b b b b b b b b b / b b b b - b b b b b", 0,
         "b b b b b b b b b b / b b b b g b b b b b"},
        {"under a bubble", "b b b b b b b b b b", 0, "b b b b b b b b b b / - - - - g - - - - -"},
        {"past a neighbour that it all but touches", "b b b b b b b b b b / b b b b - b b b b b", -2.3f,
         "b b b b b b b b b b / b b b b g b b b b b"},
    };
    for (const auto& each : cases) EXPECT_EQ(shoot(each.board, each.degrees).board, each.after) << each.what;
}

} // namespace
