#include "games/match3/matchgame/MatchHomeBouncyMover.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

engine::Routine MatchHomeBouncyMover::hop()
{
    for (; delayFrames > 0; delayFrames--) co_await engine::frame();
    float speed = 0;
    while (true) {
        engine::Vec3 place = transform().localPosition();
        speed += gravity * engine::Time::delta();
        place.y += speed * engine::Time::delta();
        if (place.y < groundHeight) {
            place.y = groundHeight;
            speed = bounceVel;
            landAnimActive = true;
            landAnimTime = 0;
            for (int rest = bounceDelayFrames3; rest > 0; rest--) co_await engine::frame();
        }
        transform().setLocalPosition(place);
        co_await engine::frame();
    }
}

void MatchHomeBouncyMover::update()
{
    if (!landAnimActive) return;
    landAnimTime += engine::Time::delta();
    landAnimActive = landAnimTime < landAnimTimeMax;
    const float at = landAnimTime / landAnimTimeMax;
    const auto size = [&](const engine::Curve& curve) {
        return landAnimActive ? engine::lerp(landAnimScale.x, landAnimScale.y, curve.at(at)) : 1;
    };
    transform().setLocalScale({size(landAnimWidthCurve), size(landAnimHeightCurve), 1});
}
