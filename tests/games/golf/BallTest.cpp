/*
 * Checks single traits of the golf ball inside a real round: wind, kill zones, copying and the
 * thing it carries. Each test starts a GolfPlayer and waits until a shot is possible, since only
 * then does the ball lie still at a known place. The tests then reach into the round's ball or add
 * objects to its scene.
 */
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfBallSpawner.hpp"
#include "games/golf/course/GolfTrigger.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <gtest/gtest.h>

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

TEST(GolfBallTest, TheWindCarriesItWhileItFlies)
{
    // Both calls use the same seed and shoot straight up, so the wind is the one difference
    // between them. Comparing with calm air takes out whatever the ball rolls by itself.
    const auto wayWith = [](float wind) {
        GolfPlayer player(3);
        player.waitToShoot();
        const float from = player.place().x;
        player.round->ball()->windForce = {wind, 0};
        player.shoot(90, 0.6f);
        player.waitToShoot();
        return player.place().x - from;
    };
    EXPECT_GT(wayWith(12), wayWith(0) + 5);
}

// Again and again, unlike what its limit of one says.
TEST(GolfBallTest, AKillZoneSendsItBack)
{
    GolfPlayer player(3);
    player.waitToShoot();
    const Vec2 tee = player.place();
    SceneObject& pond = player.round->object().add("Pond");
    pond.transform().setPosition(Vec3(tee, 0) + Vec3(25, 0, 0));
    auto& area = pond.add<engine::BoxCollider>();
    // Ten wide and 200 high, 25 to the right of the tee: a shot at 45 degrees can't pass over it.
    area.size = {10, 200};
    area.isTrigger = true;
    pond.add<GolfTriggerKill>();
    for (int stroke = 1; stroke <= 2; stroke++) {
        player.shoot(45, 0.6f);
        player.waitToShoot();
        EXPECT_EQ(player.place(), tee);
        // The ball is back on the tee, but the lost stroke still counts.
        EXPECT_EQ(player.game->stageStrokes, stroke);
    }
}

TEST(GolfBallTest, ACopyLooksAndEndsLikeIt)
{
    GolfPlayer player(3);
    player.waitToShoot();
    GolfBall& ball = *player.round->ball();
    ball.setColorIndex(4);
    // The order is left, bottom, right, top, as the two corners read below show; their z is 0.
    ball.setKillLimits(-1, -2, 3, 4);
    const GolfBall& twin = *GolfBall::copyBall(ball);
    EXPECT_NE(&twin, &ball);
    EXPECT_EQ(twin.transform().position(), ball.transform().position());
    EXPECT_EQ(twin.image->color, ball.ballColors[4]);
    EXPECT_EQ(twin.getKillMin(), Vec3(-1, -2, 0));
    EXPECT_EQ(twin.getKillMax(), Vec3(3, 4, 0));
}

TEST(GolfBallTest, ItLetsGoOfWhatItCarries)
{
    GolfPlayer player(3);
    player.waitToShoot();
    GolfBall& ball = *player.round->ball();
    const Ref<SceneObject> star(ball.object().add("Star"));
    ball.setPowerup(star);
    ball.deactivate();
    EXPECT_FALSE(star->isActive());
    // The star moves up to the ball's own parent, so it no longer hangs below the ball that let it
    // go.
    EXPECT_EQ(star->transform().parent(), ball.transform().parent());
}

} // namespace
