// How a checker flies from one stack to another: up and down again on the same side of the board, at an angle over to
// the other one.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

class BezierSpline;
class CheckerStack;

class CheckerFlight {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    // For all checkers, in canvas units.
    static inline engine::Static<Vec2> pathMoveOffset{Vec2(200)};        // the curve's handles: across, and up
    static inline engine::Static<Vec2> pathSpeedDist{Vec2(400, 800)};    // from short to long ways ...
    static inline engine::Static<Vec2> pathSpeedRange{Vec2(1500, 2000)}; // ... they fly so fast
    static inline engine::Static<Anims::Modes> pathMoveMode{Anims::Modes::EaseInOut};

    // `angle`: in degrees from upright, where a flight over the board sets out to. `size`: of the board, 1 as a rule;
    // a flight over a smaller one takes as long.
    void begin(Vec3 from, Vec3 to, const CheckerStack& leaves, const CheckerStack& reaches, float angle,
               float size = 1);
    float advance(); // the part of the way that lies behind: 1 at its end
    Vec3 place(float part) const;
    void end();

private:
    engine::Ref<BezierSpline> movePath;
    float pathMoveTime = 0;  // 0 to 1
    float pathMoveSpeed = 0; // units a second
    float pathTimeDelta = 0; // the same as a part of the way
};
