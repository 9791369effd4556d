/*
 * Moves a thing along the spline found below it, one frame at a time, and takes longer over longer
 * ways. The routine lays out the path first, derives the duration from its length, then places the
 * thing anew each frame until that time is up.
 */
#include "games/match3/tiles/MatchFlight.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

engine::Routine MatchFlight::fly(engine::Ref<engine::SceneObject> thing, std::array<engine::Vec3, 4> way,
                                 float size) const
{
    engine::Transform& at = thing->transform();
    const engine::Ref<BezierSpline> path = thing->getBelow<BezierSpline>(true);
    path->SetPath({way.begin(), way.end()});
    // With the default ranges, a way of 600 at size 1 gives a share of 0.5 and so 0.7 seconds.
    const float share =
        engine::clamp01((path->getLength() / size - pathMoveDistRange.x) / (pathMoveDistRange.y - pathMoveDistRange.x));
    const float duration = engine::blend(pathMoveTimeRange.x, pathMoveTimeRange.y, share);
    at.setLocalScale(size);
    for (float time = 0; time < duration;) {
        time += engine::Time::delta();
        const float gone = Anims::getPct(time, duration, pathMoveMode, pathMoveCurve);
        at.setLocalPosition(path->GetPoint(std::min(gone, 1.f), true, true));
        if (!pathScaleCurve.empty()) at.setLocalScale(size * pathScaleCurve.at(engine::clamp01(time / duration)));
        co_await engine::frame();
    }
}
