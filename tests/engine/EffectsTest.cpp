/*
 * Checks particles and trails over time, without a window. The tests move the world on in frames
 * of 0.1 s, mostly through run(), then either count the living particles or call paint() with a
 * painter of their own and measure the corners it collects. As lifetimes may be random and time
 * comes in whole frames, many checks allow a range.
 */
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/World.hpp"
#include <gtest/gtest.h>

using namespace engine;

namespace {

class EffectsTest : public testing::Test {
protected:
    void SetUp() override { resetWorld(); }
    void TearDown() override { resetWorld(); }
    static void run(int frames)
    {
        for (int i = 0; i < frames; i++) step(0.1f);
    }
    // The corners that a thing paints.
    static std::vector<Vec3> painted(WorldGraphic& graphic)
    {
        Painter painter;
        // The painter only holds a pointer to the object's matrix, so it has to be set before
        // anything is painted.
        painter.matrix = &graphic.transform().matrix();
        graphic.paint(painter);
        std::vector<Vec3> corners;
        for (auto& vertex : painter.vertices) corners.push_back(vertex.position);
        return corners;
    }
};

TEST_F(EffectsTest, AOneShotEffectHidesItselfAndPlaysAgainWhenShown)
{
    SceneObject& object = newObject("pop");
    // Hidden while it is set up, so that the burst comes with the finished settings, at the moment
    // the object is shown.
    object.setActive(false);
    Particles& pop = object.add<Particles>();
    pop.burst = 5;
    pop.duration = 0.2f;
    pop.lifetime = {0.1f, 0.5f};
    pop.deactivatesAtEnd = true;
    for (int round = 0; round < 2; round++) {
        object.setActive(true);
        EXPECT_EQ(pop.count(), 5u);
        // The effect may last for its duration and the longest lifetime, 0.2 + 0.5 = 0.7 s. It
        // must still be shown after 0.6 s, even if all its particles are gone by then, and be
        // hidden after 0.8 s.
        run(6);
        EXPECT_TRUE(object.isActive()); // whatever chance made of the lifetimes
        run(2);
        EXPECT_FALSE(object.isActive());
        EXPECT_EQ(pop.count(), 0u);
    }
}

TEST_F(EffectsTest, EmissionCanPauseAndEnd)
{
    Particles& sparks = newObject("sparks").add<Particles>();
    sparks.isLooping = true;
    sparks.rate = 20;
    sparks.lifetime = 0.45f;
    run(10);
    // 20 particles a second that live 0.45 s each make 9 at a time.
    EXPECT_NEAR(float(sparks.count()), 9, 1);
    sparks.setEmitting(false);
    run(50);
    // Playing again must not undo setEmitting(false): only setEmitting(true) brings particles
    // back.
    sparks.play(); // as when its object is shown again
    run(2);
    EXPECT_EQ(sparks.count(), 0u);
    sparks.setEmitting(true);
    run(2);
    EXPECT_GT(sparks.count(), 2u);
    sparks.stop();
    // 2 s are well beyond the lifetime of 0.45 s, so no particle can be a reason to count as
    // playing any longer.
    run(20);
    EXPECT_FALSE(sparks.isPlaying());
}

TEST_F(EffectsTest, ANegativeScaleMirrorsTheFlight)
{
    for (float mirror : {1.f, -1.f}) {
        SceneObject& object = newObject("jet");
        object.transform().setLocalScale({2 * mirror, 2, 1});
        Particles& jet = object.add<Particles>();
        jet.burst = 1;
        // With both at zero, the only particle flies exactly along the x axis of its object.
        jet.direction = jet.spread = 0;
        jet.speed = 100;
        jet.lifetime = 9;
        jet.play();
        run(5);
        const auto corners = painted(*object.get<WorldGraphic>());
        ASSERT_EQ(corners.size(), 4u);
        // Corners 0 and 2 lie opposite each other, so their mean is the middle of the particle:
        // 100 units a second for 0.5 s at scale 2 are 100. One frame is worth 20 units, which the
        // tolerance just covers.
        EXPECT_NEAR((corners[0].x + corners[2].x) / 2, 100 * mirror, 21);
    }
}

TEST_F(EffectsTest, ATrailEndsWhereTheThingWasOneFadeTimeAgo)
{
    TrailRenderer& trail = newObject("ball").add<TrailRenderer>();
    trail.fadeTime = 0.5f;
    for (int i = 0; i <= 20; i++) {
        trail.transform().setLocalPosition({float(i) * 10, 0, 0});
        step(0.1f);
    }
    // The thing moves 10 units a frame and ends at 200; 0.5 s earlier it was at 150. The tail may
    // lie up to about a frame nearer. If nothing were painted, these starting values would fail
    // both checks.
    float low = 1000, high = 0;
    for (Vec3 corner : painted(trail)) low = std::min(low, corner.x), high = std::max(high, corner.x);
    EXPECT_NEAR(high, 200, 1);
    EXPECT_NEAR(low, 155, 6);
    trail.clear();
    EXPECT_TRUE(painted(trail).empty());
}

TEST_F(EffectsTest, TheTrailOfAFastThingIsRound)
{
    constexpr float radius = 100;
    TrailRenderer& trail = newObject("ball").add<TrailRenderer>();
    // Without width, the corners lie on the middle line of the trail, so their distance from the
    // centre shows how well it keeps to the circle.
    trail.startWidth = trail.endWidth = 0;
    for (int i = 0; i <= 12; i++) { // 40 degrees a frame: as corners, they would cut off 6 units
        const float angle = radians(float(i) * 40);
        trail.transform().setLocalPosition({radius * std::cos(angle), radius * std::sin(angle), 0});
        step(1 / 60.f);
    }
    for (Vec3 corner : painted(trail)) EXPECT_NEAR(length(corner), radius, 4.5f);
}

} // namespace
