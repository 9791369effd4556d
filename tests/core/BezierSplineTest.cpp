/*
 * Tests a path of joined Bézier curves: even spacing, the object's transform, handles at the
 * joints, adding and removing curves, and the search for the nearest point. Points 0, 3, 6 and so
 * on are joints and those between are handles, so n curves have 3n + 1 points. The tests begin
 * with the spline as it is made and call SetPath where they need another shape.
 */
#include "core/helpers/BezierSpline.hpp"
#include "tests/FreshWorld.hpp"

using engine::Vec3;
using Mode = BezierSpline::ControlPointMode;

namespace {

class BezierSplineTest : public FreshWorld {
protected:
    // The base class is constructed first, so the world has been reset before this object is made
    // in it.
    BezierSpline& spline = engine::newObject("path").add<BezierSpline>();
};

void expectNear(Vec3 made, Vec3 expected, float tolerance = 1e-4f)
{
    EXPECT_LT(engine::length(made - expected), tolerance) << made.x << ", " << made.y << ", " << made.z;
}

// Symmetric: its middle, at t = 0.5, is the top of the bend at (50, 75).
const std::vector<Vec3> arch{{0, 0, 0}, {0, 100, 0}, {100, 100, 0}, {100, 0, 0}};

} // namespace

TEST_F(BezierSplineTest, SamplesAreEvenlySpaced)
{
    // A new spline runs straight from x = 1 to 4. Ten steps of 0.3 make 11 points, both ends
    // included.
    EXPECT_FLOAT_EQ(spline.getLength(), 3);
    ASSERT_EQ(spline.getUniformPoints().size(), 11u);
    for (int i = 0; i <= 10; i++) expectNear(spline.getUniformPoints()[std::size_t(i)], {1 + 0.3f * float(i), 0, 0});

    spline.SetPath({{0, 0, 0}, {0, 0, 0}, {90, 0, 0}, {100, 0, 0}}); // slow at the start
    expectNear(spline.GetPoint(0.25f, true), {25, 0, 0}, 0.1f);
    // The raw parameter gives 3 · 0.75 · 0.0625 · 90 + 0.0156 · 100, or x = 14.2, well short of
    // the even 25.
    EXPECT_LT(spline.GetPoint(0.25f, false).x, 20);
    EXPECT_EQ(spline.GetPoint(1.5f, true, true), spline.GetPoint(0.5f, true, true));
    // 1.5 wraps round to 0.5, but exactly 1 must stay the end and not become the start.
    EXPECT_EQ(spline.GetPoint(1, true, true), Vec3(100, 0, 0));
}

TEST_F(BezierSplineTest, FollowsItsTransform)
{
    spline.transform().setPosition({10, 0, 0});
    spline.transform().setLocalAngles({0, 0, 90});
    spline.transform().setLocalScale(2);
    // The local start (1, 0, 0) is scaled to (2, 0, 0), turned to (0, 2, 0) and then moved by 10.
    // Velocity is scaled and turned but not moved: 3 becomes 6, upwards.
    expectNear(spline.GetPoint(0, true), {10, 2, 0});
    expectNear(spline.GetDirection(0.5f), {0, 1, 0});
    expectNear(spline.GetVelocity(0.5f), {0, 6, 0});
    EXPECT_NEAR(spline.GetClosestPointOnPath({30, 5, 0}, 0), 0.5f, 1e-4f);
}

TEST_F(BezierSplineTest, JointsKeepTheirHandlesInLine)
{
    spline.AddCurve(); // joint 3 between the handles 2 and 4
    spline.SetControlPointMode(3, Mode::Mirrored);
    spline.SetControlPoint(3, {4, 1, 0});
    // Handles are read as offsets from their joint. This one travels with the joint, so its offset
    // stays as it was.
    expectNear(spline.GetControlPoint(2), {-1, 0, 0});
    spline.SetControlPoint(2, {0, 2, 0}, true);
    expectNear(spline.GetControlPoint(4), {0, -2, 0});
    spline.SetControlPointMode(3, Mode::Aligned);
    spline.SetControlPoint(4, {3, 0, 0}, true);
    expectNear(spline.GetControlPoint(2), {-2, 0, 0}); // its own length, the other's direction

    // In a loop, points 0 and 6 are one joint: what is set at the start shows at the end, and
    // handles 1 and 5 mirror each other across it.
    spline.setLoop(true);
    spline.SetControlPoint(0, {0, 5, 0});
    EXPECT_EQ(spline.GetControlPoint(6), Vec3(0, 5, 0));
    spline.SetControlPointMode(1, Mode::Mirrored);
    EXPECT_EQ(spline.GetControlPointMode(6), Mode::Mirrored);
    expectNear(spline.GetControlPoint(1), -spline.GetControlPoint(5));
}

TEST_F(BezierSplineTest, CurvesAreAddedAndRemoved)
{
    spline.SetPath(arch);
    const Vec3 middle = spline.CalculatePoint(0.5f);
    // A joint with a curve behind it has that curve split at its middle. At either end of the path
    // a whole new curve is added instead.
    spline.AddCurveAfter(0);
    EXPECT_EQ(spline.CurveCount(), 2);
    EXPECT_EQ(spline.GetControlPoint(3), middle);
    spline.AddCurveBefore(0);
    EXPECT_EQ(spline.GetControlPoint(0), Vec3(-6, 0, 0));
    EXPECT_EQ(spline.GetControlPoint(3), Vec3(0, 0, 0));
    spline.AddCurveAfter(9);
    EXPECT_EQ(spline.GetControlPoint(12), Vec3(98, 0, 0));
    // There are four curves by now, so only three of the five calls can remove one.
    for (int i = 0; i < 5; i++) spline.DeleteSegment(0);
    EXPECT_EQ(spline.ControlPointCount(), 4); // the last curve stays
}

TEST_F(BezierSplineTest, FindsTheNearestPoint)
{
    spline.SetPath(arch);
    EXPECT_NEAR(spline.GetClosestPointOnPath({50, 100, 0}, 0), 0.5f, 0.02f); // outside the bend
    // The path ends heading down, so this point lies 20 beyond it and the result passes 1. Before
    // the start it stops at 0.
    EXPECT_GT(spline.GetClosestPointOnPath({100, -20, 0}, 1), 1);
    EXPECT_EQ(spline.GetClosestPointOnPath({0, -20, 0}, 0), 0);
    for (float t = 0; t <= 1; t += 0.07f)
        EXPECT_NEAR(spline.GetClosestPointOnPath(spline.GetPoint(t, true), t), t, 1e-3f);
}

// With all points in one place there is no length to divide by. The answers must still be finite,
// and the direction falls back to the x axis.
TEST_F(BezierSplineTest, APathWithoutLengthStaysWhereItIs)
{
    spline.SetPath(std::vector<Vec3>(4, Vec3(5, 5, 0)));
    EXPECT_EQ(spline.GetPoint(0.5f, true), Vec3(5, 5, 0));
    EXPECT_EQ(spline.GetDirection(0.5f), Vec3(1, 0, 0));
    EXPECT_EQ(spline.GetClosestPointOnPath({0, 0, 0}, 0.5f), 0);
}
