/*
 * Places the camera so that a given width of the course fills the view, and glides between such
 * places. Moves end in go, which keeps the goal in target, so other calculations can use the final
 * view while the camera is still under way.
 */
#include "games/golf/course/GolfCamera.hpp"
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "presentation/motion/Anims.hpp"

void GolfCamera::created()
{
    instance = engine::Ref(this);
    camera = object().need<engine::Camera>();
}

void GolfCamera::started()
{
    if (startTee && startHole) showHoleObjects(startTee->position(), startHole->position(), false);
}

// A width of 100, an aspect of 2 and a field of view of 90 degrees give 100 / 2 / 2 / tan(45) =
// 25.
float GolfCamera::getDepthToFrameHole(float width) const
{
    return width / 2 / camera->aspect() / std::tan(engine::radians(camera->fieldOfView / 2));
}

void GolfCamera::showHoleObjects(Vec3 tee, Vec3 hole, bool animated)
{
    frame(tee, hole, (tee.y + hole.y) / 2, animated);
}
void GolfCamera::showHoleObjects(Vec3 tee, Vec3 hole, bool animated, Vec3 holeMin)
{
    frame(tee, hole, std::min(holeMin.y, tee.y), animated);
}
void GolfCamera::frame(Vec3 tee, Vec3 hole, float height, bool animated)
{
    const float depth = getDepthToFrameHole(std::abs(hole.x - tee.x) + holeObjectBorder);
    go({(tee.x + hole.x) / 2, height + heightOffset, -depth}, animated);
}

void GolfCamera::showHole(int index, bool animated)
{
    const float width = GolfTerrainSpawner::instance.get()->spawnSize;
    go({width * float(index), transform().position().y, -getDepthToFrameHole(width)}, animated);
}

// Reverses getDepthToFrameHole: an eye at z -25 with the same camera sees 50 to each side. The
// course is taken to lie at z 0.
engine::Rect GolfCamera::seenFrom(Vec3 eye) const
{
    const float halfHeight = -eye.z * std::tan(engine::radians(camera->fieldOfView / 2));
    const float halfWidth = halfHeight * camera->aspect();
    return {eye.x - halfWidth, eye.y - halfHeight, 2 * halfWidth, 2 * halfHeight};
}

engine::Vec3 GolfCamera::nearestSeen(Vec3 place) const
{
    constexpr float side = 7, below = 14, above = 18; // the panels lie there
    const engine::Rect seen = seenFrom(target);
    return {std::clamp(place.x, seen.x + side, seen.xMax() - side),
            std::clamp(place.y, seen.y + below, seen.yMax() - above), place.z};
}

// Moves the view by just what is missing: if it ends at x 95, the ball may lie up to 85, and one
// at 100 shifts it by 15. Starting from `framed` keeps repeated calls from adding up.
void GolfCamera::showBall(Vec3 framed, Vec3 ball)
{
    constexpr float side = 10, below = 8, above = 20; // kept free between the ball and the picture's edge
    const engine::Rect seen = seenFrom(framed);
    framed.x += ball.x - std::clamp(ball.x, seen.x + side, seen.xMax() - side);
    framed.y += ball.y - std::clamp(ball.y, seen.y + below, seen.yMax() - above);
    if (framed != target) go(framed, true);
}

// Two moves at a time would pull the picture to and fro.
void GolfCamera::go(Vec3 to, bool animated)
{
    // This stops the routines of this component, so another one started here would end with the
    // next move.
    stopRoutines();
    target = to;
    if (animated)
        start(Anims::move(transform(), transform().position(), to, transitionTime, 0, Anims::Modes::EaseInOut));
    else
        transform().setPosition(to);
}

engine::Vec3 GolfCamera::worldPosToScreen(Vec3 position) const { return camera->toScreen(position); }
