// Takes a piece that was let go back to its place, with a little swing.
#pragma once
#include "engine/scene/Transform.hpp"

struct SpringBack {
    static constexpr float springStiffness = 12, springDamping = -0.8f, springRestVel = 3;
    engine::Vec3 dropVel{0}; // as it was let go

    // So many seconds on. True once it is at rest, close to the target.
    bool move(engine::Transform& piece, engine::Vec3 dropTarget, float time);
};
