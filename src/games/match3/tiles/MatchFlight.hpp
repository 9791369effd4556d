// Flies a thing along the path that it carries below it: joined atoms to the middle of the board, what is collected to
// its counter.
#pragma once
#include "presentation/motion/Anims.hpp"
#include <array>

class MatchFlight {
public:
    engine::Vec2 pathMoveTimeRange{0.55f, 0.85f}, pathMoveDistRange{400, 800}; // seconds, by the length of the way
    Anims::Modes pathMoveMode = Anims::Modes::EaseIn;
    engine::Curve pathMoveCurve, pathScaleCurve;

protected:
    // Places are those of the thing among its siblings. `size`: of the thing, and of the units that they are told in.
    engine::Routine fly(engine::Ref<engine::SceneObject> thing, std::array<engine::Vec3, 4> way, float size = 1) const;
};
