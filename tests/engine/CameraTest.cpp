/*
 * Checks that a camera's conversions agree with each other, orthographic and in perspective, from
 * four places around the same target. One point is taken to the screen by toScreen() and by the
 * drawing matrix, then back to the world by toWorld() and by a ray. Each way must end where the
 * others do.
 */
#include "engine/draw/Camera.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include <gtest/gtest.h>

using namespace engine;

namespace {

void expectNear(Vec3 found, Vec3 wanted, const char* what, float most = 0.05f)
{
    EXPECT_LT(length(found - wanted), most) << what << ": " << found.x << ", " << found.y << ", " << found.z;
}

// What is drawn at a point of the screen is also what is found there, whichever way the camera looks.
TEST(CameraTest, DrawingAndAimingAgree)
{
    resetWorld();
    Camera& camera = newObject("camera").add<Camera>();
    const Vec3 point{40, -25, 60};
    for (const bool isOrthographic : {true, false})
        for (const Vec3 from : {Vec3(0, 0, -500), Vec3(300, 200, -400), Vec3(-50, 600, 70), Vec3(0, 10, 700)}) {
            camera.isOrthographic = isOrthographic;
            camera.transform().setPosition(from);
            camera.transform().lookAlong(Vec3(10, 5, 50) - from);
            expectNear(camera.transform().forward(), normalized(Vec3(10, 5, 50) - from), "forward", 1e-4f);
            // Even looking steeply down from a height of 600, the camera must not be rolled upside
            // down.
            EXPECT_GT(camera.transform().up().y, 0);

            const Vec3 seen = camera.toScreen(point);
            const Vec4 drawn = camera.viewProjection() * Vec4(point, 1);
            // Dividing by w gives -1 to 1 across the view, which is moved to 0 to 1 and scaled to
            // pixels. There is no flip, so y has to run the same way in both results.
            const Vec2 pixel = (Vec2(drawn) / drawn.w + Vec2(1)) / 2.f * Screen::size();
            expectNear({pixel, 0}, {Vec2(seen), 0}, "drawn");
            expectNear(camera.toWorld(seen, seen.z), point, "at that distance");
            // The plane goes through the point and faces the camera. If the ray misses it, the
            // origin stands in, which is some 76 units from the point and so fails the check.
            const auto met = camera.ray(seen).meetsPlane(point, -camera.transform().forward());
            expectNear(met.value_or(Vec3(0)), point, "where the ray meets its plane");
        }
    resetWorld();
}

} // namespace
