/*
 * Converts between world, screen and rectangle positions and builds the matrix for drawing. The
 * conversions share one measure, half the visible height at a distance, and a camera space with z
 * ahead, so picking agrees with the picture. Screen positions are pixels from the lower left
 * corner. In the static helpers a null camera means that world units are pixels around the middle
 * of the screen.
 */
#include "engine/draw/Camera.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Screen.hpp"
#include <algorithm>
#include <glm/matrix.hpp>

namespace engine {

Camera* Camera::main()
{
    const auto& cameras = visible().sceneCameras;
    return cameras.empty() ? nullptr : cameras.front();
}

Vec2 Camera::pixelSize() const { return target ? target->size() : Screen::size(); }
float Camera::aspect() const
{
    const Vec2 size = pixelSize();
    return size.y > 0 ? size.x / size.y : 1;
}

void Camera::copySettings(const Camera& other)
{
    CameraSettings::operator=(other);
    transform().setPosition(other.transform().position());
    transform().setAngles(other.transform().angles());
}

// Half the height of what is seen at a distance.
static float halfHeightAt(const Camera& camera, float distance)
{
    if (!camera.isOrthographic) return distance * std::tan(radians(camera.fieldOfView / 2));
    return camera.halfHeight > 0 ? camera.halfHeight : Screen::height() / 2;
}

// Seen from the camera: x to the right, y up, z ahead. Its own scale doesn't count.
static Vec3 toCamera(const Camera& camera, Vec3 world)
{
    return camera.transform().localDirection(world - camera.transform().position());
}

Vec3 Camera::toScreen(Vec3 world) const
{
    const Vec3 seen = toCamera(*this, world);
    const Vec2 size = pixelSize();
    // Keeps the division below finite in the camera's own plane. Behind a perspective camera the
    // distance stays negative, which mirrors x and y, so callers must look at the returned z.
    const float distance = isOrthographic || std::abs(seen.z) > 1e-6f ? seen.z : 1e-6f;
    const float unit = size.y / 2 / halfHeightAt(*this, distance);
    return {size / 2.f + Vec2(seen) * unit, seen.z};
}

Vec3 Camera::toWorld(Vec2 screen, float distance) const
{
    const Vec2 size = pixelSize();
    // Undoes toScreen: with 200 pixels of height and a half height of 10 units, 50 pixels above
    // the middle become 5 units.
    const Vec2 aside = (screen - size / 2.f) * (halfHeightAt(*this, distance) / (size.y / 2));
    return transform().position() + transform().direction({aside, distance});
}

Ray Camera::ray(Vec2 screen) const
{
    const Vec3 start = toWorld(screen, nearPlane);
    if (isOrthographic) return {start, transform().forward()};
    // Needs nearPlane above 0, or start coincides with the camera and there is no direction.
    return {start, normalized(start - transform().position())};
}

Mat4 Camera::viewProjection() const
{
    Mat4 view(1);
    const Vec3 right = transform().right(), up = transform().up(), ahead = transform().forward();
    const Vec3 from = transform().position();
    // glm indexes columns first, so this writes the axes as rows, the inverse of the camera's
    // rotation.
    for (int i = 0; i < 3; i++) view[i] = {right[i], up[i], ahead[i], 0};
    view[3] = {-dot(right, from), -dot(up, from), -dot(ahead, from), 1};

    Mat4 lens(0);
    const float high = halfHeightAt(*this, 1), depth = farPlane - nearPlane;
    lens[0][0] = 1 / (high * aspect());
    lens[1][1] = 1 / high;
    if (isOrthographic) {
        lens[2][2] = 2 / depth;
        lens[3] = {0, 0, -(farPlane + nearPlane) / depth, 1};
    } else {
        // The 1 copies z into w for the perspective division. With planes at 1 and 3, z = 1 gives
        // (2 - 3) / 1 = -1 and z = 3 gives (6 - 3) / 3 = 1.
        lens[2] = {0, 0, (farPlane + nearPlane) / depth, 1};
        lens[3][2] = -2 * farPlane * nearPlane / depth;
    }
    return lens * view;
}

Vec2 Camera::toRectangle(const RectTransform& rectangle, Vec2 screen, const Camera* camera)
{
    if (!camera) return rectangle.toLocal({screen - Screen::size() / 2.f, rectangle.position().z});
    const Vec3 front = -rectangle.forward();
    const auto met = camera->ray(screen).meetsPlane(rectangle.position(), front);
    // A ray that misses the plane still yields a point, the one on the near plane.
    return rectangle.toLocal(met.value_or(camera->toWorld(screen, camera->nearPlane)));
}

bool Camera::contains(const RectTransform& rectangle, Vec2 screen, const Camera* camera)
{
    return rectangle.rect().contains(toRectangle(rectangle, screen, camera));
}

Vec2 Camera::worldToScreen(Vec3 world, const Camera* camera)
{
    return camera ? Vec2(camera->toScreen(world)) : Vec2(world) + Screen::size() / 2.f;
}

Rect Camera::boundsOnScreen(const RectTransform& rectangle, const Camera* camera)
{
    std::array<Vec2, 4> corners;
    std::ranges::transform(rectangle.worldCorners(), corners.begin(),
                           [&](Vec3 corner) { return worldToScreen(corner, camera); });
    return boundsOf(corners);
}

const Canvas& Canvas::root() const
{
    const Canvas* outermost = this;
    // Climbs to the very top, so the last canvas found wins; with none above, this one is the
    // root.
    for (const SceneObject* at = object().parent(); at; at = at->parent())
        if (const Canvas* canvas = at->get<Canvas>()) outermost = canvas;
    return *outermost;
}

Air& Air::now()
{
    static Air air;
    // Registered once, on the first call. The contents are replaced in place, so references handed
    // out earlier stay valid.
    static const AtPhase clears(Phase::SceneEnd, [] { air = {}; });
    return air;
}

} // namespace engine
