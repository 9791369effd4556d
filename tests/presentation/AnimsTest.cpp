/*
 * Checks the easing curves as plain functions of time and length, then the tweens built on them as
 * routines that the host steps once a frame. A frame lasts 0.125 s unless told otherwise, and the
 * expected values are multiples of that. A tween with a begin shows its start when it is started
 * and moves a frame later; one without takes its first step at once. The fixture's callbacks
 * record each progress value and count the endings, so a test can tell steps from completion.
 */
#include "presentation/motion/Anims.hpp"
#include "Stage.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"

using engine::Vec3;
using testing::ElementsAre;
using enum Anims::Modes;

namespace {

struct AnimsTest : Stage {
    std::vector<float> seen;
    int done = 0;

    Anims::Step see()
    {
        return [this](float p) { seen.push_back(p); };
    }
    Anims::Action finish()
    {
        return [this] { done++; };
    }
    static engine::Transform& thing() { return makeObject("thing").transform(); }
};

TEST(AnimsEasing, HoldsTheCurvesThatAllScreensWereTunedWith)
{
    // Each row is read at 1, 2 and 9 of a length of 4, so end is the value past the end, where
    // progress stops at 1. EaseOut mirrors EaseIn, 1 - 0.2 = 0.8 at half; Sine runs a full wave
    // and ends at 0; the springs overshoot 1 on the way. A custom mode without a curve and an
    // unknown mode both come out linear.
    struct {
        Anims::Modes mode;
        float quarter, half, end;
    } cases[] = {
        {None, 0.25f, 0.5f, 1},
        {EaseIn, 0.04375f, 0.2f, 1},
        {EaseOut, 0.49375f, 0.8f, 1},
        {EaseInOut, 0.15625f, 0.5f, 1},
        {Exp, 0.0625f, 0.25f, 1},
        {Sqrt, 0.5f, 0.70711f, 1},
        {Spring, 1.0478f, 1.0110f, 1},
        {SpringLoose, 1.3738f, 0.9460f, 1},
        {SpringTight, 1.1585f, 0.9930f, 1},
        {Clamp, 0, 0, 1},
        {Sine, 1, 0, 0},
        {ExpSCurve, 0.125f, 0.5f, 1},
        {CustomCurve, 0.25f, 0.5f, 1},
        {Anims::Modes(99), 0.25f, 0.5f, 1},
    };
    for (const auto& [mode, quarter, half, end] : cases) {
        SCOPED_TRACE(int(mode));
        EXPECT_NEAR(Anims::getPct(1, 4, mode), quarter, 6e-5f);
        EXPECT_NEAR(Anims::getPct(2, 4, mode), half, 6e-5f);
        EXPECT_NEAR(Anims::getPct(9, 4, mode), end, 1e-6f);
        EXPECT_NEAR(Anims::getPct(0, 0, mode), end, 1e-6f) << "no time at all is the end";
        EXPECT_NEAR(Anims::getPct(-1, 4, mode), 0, 1e-6f);
    }
}

TEST(AnimsEasing, CurvesOfAnyLengthAreRunThroughOnce)
{
    // The keys run from time 0 to 4 and from value 0 to 8. Progress is stretched to the curve's
    // own length, so 0.5 reads it at time 2 and gives 4, and anything past the end gives the last
    // key's 8.
    const engine::Curve curve{{0, 0, 2, 2}, {4, 8, 2, 2}};
    EXPECT_FLOAT_EQ(Anims::getPct(0.5f, 1, CustomCurve, curve), 4);
    EXPECT_FLOAT_EQ(Anims::getPct(2, 1, CustomCurve, curve), 8);
}

TEST(AnimsEasing, ReflectedPeriodsRunBackwards)
{
    EXPECT_FLOAT_EQ(Anims::getPctReflected(1.5f, 2, Linear), 0.75f);
    // Half a second into the second period is a quarter of it, run backwards: 1 - 0.25 = 0.75. At
    // 5 the third period is half done and runs forwards again.
    EXPECT_FLOAT_EQ(Anims::getPctReflected(2.5f, 2, Linear), 0.75f);
    EXPECT_FLOAT_EQ(Anims::getPctReflected(5, 2, Linear), 0.5f);
}

TEST(AnimsEasing, DirectionsTurnRound)
{
    using enum Anims::SlideDir;
    for (const auto& [dir, other] : {std::pair{Left, Right}, {Up, Down}, {Top, Bottom}}) {
        EXPECT_EQ(Anims::flip(dir), other);
        EXPECT_EQ(Anims::flip(other), dir);
        EXPECT_EQ(Anims::toVector(dir), -Anims::toVector(other));
    }
    EXPECT_EQ(Anims::flip(Center), Center);
    EXPECT_EQ(Anims::flip(Anims::SlideDir::None), Anims::SlideDir::None);
}

TEST_F(AnimsTest, WithoutABeginTheFirstStepRunsAtOnceAndTheEndIsToldAFrameLater)
{
    frames(1); // for a frame's length to begin with
    // The empty argument is the begin. The first step already counts the last frame's length,
    // 0.125 of 0.5 s, which makes 0.25.
    host->start(Anims::interp(0.5f, 0, Linear, see(), {}, finish()));
    EXPECT_THAT(seen, ElementsAre(0.25f));
    frames(3);
    EXPECT_THAT(seen, ElementsAre(0.25f, 0.5f, 0.75f, 1.f));
    EXPECT_EQ(done, 0);
    frames(1);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(seen.size(), 4u);
}

TEST_F(AnimsTest, ABeginShowsTheStartAndTakesAFrame)
{
    engine::Transform& moved = thing();
    host->start(Anims::localMove(moved, {8, 0, 0}, {0, 0, 0}, 1, 0, Linear));
    EXPECT_EQ(moved.localPosition(), Vec3(8, 0, 0));
    frames(1);
    EXPECT_EQ(moved.localPosition(), Vec3(7, 0, 0));
}

TEST_F(AnimsTest, WhatADelayTakesTooLongBelongsToTheTween)
{
    host->start(Anims::interp(1, 0.3f, Linear, see()));
    frames(2);
    EXPECT_THAT(seen, ElementsAre()) << "0.25 s of 0.3 s";
    frames(1);
    ASSERT_EQ(seen.size(), 1u);
    // Three frames make 0.375 s, 0.075 s more than the delay. The tween keeps that rest and adds
    // the frame's length for its first step, 0.2 in all.
    EXPECT_NEAR(seen[0], 0.075f + 0.125f, 1e-5f);
}

TEST_F(AnimsTest, RunsOnAfterItsTargetIsGone)
{
    engine::Transform& moved = thing();
    host->start(Anims::scale(moved, 0, 1, 0.25f, 0, Spring, finish()));
    // The routine is under way when its target goes; it must leave the target alone from then on
    // and still report its end.
    engine::destroyNow(moved.object());
    frames(4);
    EXPECT_EQ(done, 1);
}

TEST_F(AnimsTest, FadesStartFromTheColourAtTheCall)
{
    engine::Image& image = make<engine::Image>();
    image.color = {0.5f, 0.6f, 0.7f, 0.4f};
    engine::Routine in = Anims::fadeIn(image.object(), 0.25f, 0, Linear);
    engine::Routine out = Anims::fadeOut(image.object(), 0.25f, 0, Linear);
    // Changed after both fades were made but before either starts, so the old colour can only come
    // from what they kept.
    image.color = {1, 1, 1, 1};
    host->start(std::move(out));
    EXPECT_EQ(image.color, (engine::Color{0.5f, 0.6f, 0.7f, 0.4f}));
    frames(1);
    EXPECT_FLOAT_EQ(image.color.a, 0.2f);
    frames(2);
    EXPECT_FLOAT_EQ(image.color.a, 0);
    host->start(std::move(in));
    frames(3);
    EXPECT_EQ(image.color, (engine::Color{0.5f, 0.6f, 0.7f, 1}));
}

TEST_F(AnimsTest, AnObjectFadesByItsGroupElseItsGraphicElseNotAtAll)
{
    engine::SceneObject& object = make<engine::Image>().object();
    auto& group = object.add<engine::CanvasGroup>();
    host->start(Anims::fadeOut(object, 0.25f, 0, Linear));
    frames(1);
    EXPECT_FLOAT_EQ(group.alpha, 0.5f);
    EXPECT_FLOAT_EQ(object.get<engine::Image>()->color.a, 1);
    // With neither group nor graphic there is nothing to fade, and the routine returned is an
    // empty one.
    EXPECT_FALSE(Anims::fadeIn(makeObject("empty")));
}

TEST_F(AnimsTest, WhatSlidOutIsBackInItsPlaceInvisible)
{
    engine::Image& image = make<engine::Image>();
    image.transform().setLocalPosition({10, 20, 0});
    host->start(Anims::slideOut(Anims::Graphic(image), Anims::SlideDir::Left, 0.25f, 0, Linear, finish()));
    // Two frames complete the slide, 50 to the left of x = 10. The third restores the place and
    // reports the end, with alpha already at 0.
    frames(2);
    EXPECT_EQ(image.transform().localPosition(), Vec3(-40, 20, 0));
    frames(1);
    EXPECT_EQ(image.transform().localPosition(), Vec3(10, 20, 0));
    EXPECT_FLOAT_EQ(image.color.a, 0);
    EXPECT_EQ(done, 1);
}

TEST_F(AnimsTest, AStoppedOneTellsNobody)
{
    engine::RoutineHandle handle = host->start(Anims::interp(0.25f, 0, Linear, see(), {}, finish()));
    handle.stop();
    frames(4);
    EXPECT_EQ(done, 0);
    // The one step seen is the one that ran inside start, before the handle could stop anything.
    EXPECT_EQ(seen.size(), 1u);
}

} // namespace
