// Where two line segments cross.
#pragma once
#include "engine/base/Math.hpp"
#include <cmath>
#include <optional>

namespace SegmentUtils {

inline bool same_sign(float a, float b) { return a * b >= 0; }

// Parallel ones never do; one that ends on the other does. The point comes out rounded: half a unit further from zero
// in both coordinates than the exact one. Gap shots are paid by it.
inline std::optional<engine::Vec2> SegmentIntersects(engine::Vec2 start1, engine::Vec2 end1, engine::Vec2 start,
                                                     engine::Vec2 end)
{
    const float a1 = end1.y - start1.y, b1 = start1.x - end1.x, c1 = end1.x * start1.y - start1.x * end1.y;
    const float r3 = a1 * start.x + b1 * start.y + c1, r4 = a1 * end.x + b1 * end.y + c1;
    if (r3 != 0 && r4 != 0 && same_sign(r3, r4)) return {};
    const float a2 = end.y - start.y, b2 = start.x - end.x, c2 = end.x * start.y - start.x * end.y;
    const float r1 = a2 * start1.x + b2 * start1.y + c2, r2 = a2 * end1.x + b2 * end1.y + c2;
    if (r1 != 0 && r2 != 0 && same_sign(r1, r2)) return {};
    const float denom = a1 * b2 - a2 * b1;
    if (denom == 0) return {};
    const float offset = std::abs(denom) / 2;
    const auto rounded = [&](float num) { return (num >= 0 ? num + offset : num - offset) / denom; };
    return engine::Vec2(rounded(b1 * c2 - b2 * c1), rounded(a2 * c1 - a1 * c2));
}

} // namespace SegmentUtils
