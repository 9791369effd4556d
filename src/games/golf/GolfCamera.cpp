/*
 * Places the eye so that a wanted width of the course fills the view. The showing methods work out
 * a target from tee, hole or index, and go takes the eye there, at once or over transitionTime.
 * The camera found in created must be there before a depth or a screen position is asked for.
 */
#include "games/golf/GolfCamera.hpp"
#include "games/golf/GolfTerrainSpawner.hpp"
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

float GolfCamera::getDepthToFrameHole(float width) const
{
    // Half the width over the aspect is half the height, and the tangent turns that into a
    // distance: width 200, aspect 2 and 60 degrees give 50 / 0.577, about 87.
    return width / 2 / camera->aspect() / std::tan(engine::radians(camera->fieldOfView / 2));
}

void GolfCamera::showHoleObjects(Vec3 tee, Vec3 hole, bool animated)
{
    const float depth = getDepthToFrameHole(std::abs(hole.x - tee.x) + holeObjectBorder);
    go({(tee.x + hole.x) / 2, (tee.y + hole.y) / 2 + heightOffset, -depth}, animated);
}

void GolfCamera::showHoleObjects(Vec3 tee, Vec3 hole, bool animated, Vec3 holeMin)
{
    const float depth = getDepthToFrameHole(std::abs(hole.x - tee.x) + holeObjectBorder);
    // Ground dipping below the tee lowers the eye with it.
    go({(tee.x + hole.x) / 2, std::min(holeMin.y, tee.y) + heightOffset, -depth}, animated);
}

void GolfCamera::showHole(int index, bool animated)
{
    const float width = GolfTerrainSpawner::instance.get()->spawnSize;
    // Holes stand one spawnSize apart, and the eye keeps its height.
    go({width * float(index), transform().position().y, -getDepthToFrameHole(width)}, animated);
}

// Two moves at a time would pull the picture to and fro.
void GolfCamera::go(Vec3 target, bool animated)
{
    stopRoutines();
    if (animated)
        start(Anims::move(transform(), transform().position(), target, transitionTime, 0, Anims::Modes::EaseInOut));
    else
        transform().setPosition(target);
}

engine::Vec3 GolfCamera::worldPosToScreen(Vec3 position) const { return camera->toScreen(position); }
