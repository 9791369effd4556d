#include "presentation/kit/SpringBack.hpp"
#include <algorithm>

// It swings by frames of this length, however long the real ones are.
bool SpringBack::move(engine::Transform& piece, engine::Vec3 dropTarget, float time)
{
    constexpr float frame = 1 / 60.f, rest = 1e-4f;
    for (; time > rest; time -= frame) {
        const engine::Vec3 position = piece.position();
        dropVel += (dropTarget - position) * springStiffness + dropVel * springDamping;
        piece.setPosition(position + dropVel * std::min(time, frame));
        if (engine::length(dropVel) < springRestVel) return true;
    }
    return false;
}
