/*
 * Moves a gem up and down with simple gravity and squashes it as it lands. The hop runs as an
 * endless routine, while update() plays the squash beside it, so the squash goes on while the hop
 * rests. Speeds go by time, but the delays count frames.
 */
#include "games/match3/matchgame/MatchHomeBouncyMover.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

using engine::Time;

engine::Routine MatchHomeBouncyMover::hop()
{
    for (; delayFrames > 0; delayFrames--) co_await engine::frame();
    while (true) {
        engine::Vec3 place = transform().localPosition();
        vel.y += gravity * Time::delta();
        place += vel * Time::delta();
        if (place.y < groundHeight) {
            // Put back on the ground so that the next hop starts from the same height, however far
            // the last step overshot.
            place.y = groundHeight;
            vel.y = bounceVel;
            beginLandAnimation();
            for (int rest = bounceDelayFrames3; rest > 0; rest--) co_await engine::frame();
        }
        transform().setLocalPosition(place);
        co_await engine::frame();
    }
}

void MatchHomeBouncyMover::beginLandAnimation()
{
    landAnimActive = true;
    landAnimTime = 0;
}

void MatchHomeBouncyMover::update()
{
    if (landAnimActive) updateLandAnimation();
}

void MatchHomeBouncyMover::updateLandAnimation()
{
    landAnimTime += Time::delta();
    landAnimActive = landAnimTime < landAnimTimeMax;
    const float at = landAnimTime / landAnimTimeMax;
    const auto size = [&](const engine::Curve& curve) {
        // Past the end the size is exactly 1, whatever the curves end on.
        return landAnimActive ? engine::lerp(landAnimScale.x, landAnimScale.y, curve.at(at)) : 1;
    };
    transform().setLocalScale({size(landAnimWidthCurve), size(landAnimHeightCurve), 1});
}
