// Plain geometry behind the physics: surfaces made of welded outlines, and casts against them. It works with sums,
// products and square roots alone, so results are equal on every machine.
#pragma once
#include "engine/base/Math.hpp"
#include <optional>
#include <span>
#include <vector>

namespace engine {

using Outline = std::vector<Vec2>; // closed, counterclockwise

// A piece of a surface; the solid lies to its left. `before` and `after` tell how the surface goes on, also on a
// neighbouring outline: what slides along it never catches at a seam.
struct Edge {
    Vec2 before, from, to, after;
};

// Joins points that are closer together than `gap`, and turns the outline counterclockwise.
void tidyOutline(Outline& outline, float gap);
// The edges of an outline that stands alone.
void makeEdges(const Outline& outline, std::vector<Edge>& edges);
// The edges of outlines[0] where all of them together make one solid: edges on which two outlines meet are gone.
// Also bears outlines that fold back on themselves.
std::vector<Edge> weld(std::span<const Outline* const> outlines, float gap);

struct Cast {
    Vec2 from, direction; // of length 1
    float radius, reach;
};
struct CastContact {
    Vec2 center, point, normal; // of the circle at contact; where it touches; away from what is touched
    float distance;
};
// The first contact. A cast that starts in touch and moves away or along meets nothing; moving in, it meets at once.
std::optional<CastContact> meet(const Cast& cast, std::span<const Edge> edges);
std::optional<CastContact> meet(const Cast& cast, Vec2 center, float radius);

// Whether two shapes share a point. Each is an outline or a single point, widened by a radius.
bool overlap(std::span<const Vec2> a, float aRadius, std::span<const Vec2> b, float bRadius);

} // namespace engine
