#include "games/match3/matchgame/MatchHomeBouncyMover.hpp"
#include "engine/base/Curve.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"

using engine::Curve;

engine::Routine MatchHomeBouncyMover::hop()
{
    constexpr float gravity = -900, jump = 150;
    constexpr int restFrames = 40;
    for (; delayFrames > 0; delayFrames--) co_await engine::frame();
    float speed = 0;
    while (true) {
        engine::Vec3 place = transform().localPosition();
        speed += gravity * engine::Time::delta();
        place.y += speed * engine::Time::delta();
        if (place.y < groundHeight) {
            place.y = groundHeight;
            speed = jump;
            landAnimActive = true;
            landAnimTime = 0;
            for (int rest = restFrames; rest > 0; rest--) co_await engine::frame();
        }
        transform().setLocalPosition(place);
        co_await engine::frame();
    }
}

void MatchHomeBouncyMover::update()
{
    static const Curve widths = Curve::smooth({{0, 0.5f}, {0.25f, 1}, {0.6f, 0.3f}, {1, 0.5f}}),
                       heights = Curve::smooth({{0, 0.5f}, {0.25f, 0}, {0.6f, 0.7f}, {1, 0.5f}});
    constexpr float time = 0.45f, least = 0.88f, most = 1.12f;
    if (!landAnimActive) return;
    landAnimTime += engine::Time::delta();
    landAnimActive = landAnimTime < time;
    const auto size = [&](const Curve& curve) {
        return landAnimActive ? engine::lerp(least, most, curve.at(landAnimTime / time)) : 1;
    };
    transform().setLocalScale({size(widths), size(heights), 1});
}
