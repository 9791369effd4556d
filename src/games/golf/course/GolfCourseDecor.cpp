#include "games/golf/course/GolfCourseDecor.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include <algorithm>

using engine::Vec2;

namespace {

struct Part { // of a picture, from left to right
    float from = 0, to = 1;
};

// A picture, or a part of it, turned about its middle.
void plant(engine::MeshRenderer& renderer, Vec2 at, float scale, Part part = {}, float angle = 0,
           engine::Color color = {})
{
    const Vec2 half = renderer.texture->size * Vec2(part.to - part.from, 1) * (scale / 2);
    const float c = std::cos(engine::radians(angle)), s = std::sin(engine::radians(angle));
    engine::MeshData& mesh = renderer.mesh;
    const int first = int(mesh.vertices.size());
    for (const Vec2 corner : {Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1), Vec2(-1, -1)}) {
        const Vec2 spot = half * corner;
        mesh.vertices.emplace_back(at.x + spot.x * c - spot.y * s, at.y + spot.x * s + spot.y * c, 0);
        mesh.uvs.emplace_back(corner.x < 0 ? part.from : part.to, corner.y > 0 ? 1 : 0);
        mesh.colors.push_back(color);
    }
    for (int corner : {0, 1, 2, 2, 3, 0}) mesh.triangles.push_back(first + corner);
}

// ---- steep sides

constexpr float turfDepth = 5, turfRepeat = 100 / 6.f; // as on level ground
constexpr float pictureDepth = turfDepth * 72 / 64;    // it ends with a margin

bool isSteep(Vec2 way) { return std::abs(way.y) > 1.2f * std::abs(way.x); }

// Into the ground, from an edge that is followed from the left.
Vec2 inward(Vec2 way) { return Vec2(way.y, -way.x) / length(way); }

// Turf along an edge from `start` on, where the picture is at `phase`; it runs with the edge, or against it.
void layTurf(engine::MeshRenderer& renderer, std::initializer_list<Vec2> corners, Vec2 start, Vec2 way, float phase,
             bool isTurned)
{
    engine::MeshData& mesh = renderer.mesh;
    const Vec2 along = way / (isTurned ? -length(way) : length(way)), in = inward(way);
    const int first = int(mesh.vertices.size()), count = int(corners.size());
    for (const Vec2 corner : corners) {
        mesh.vertices.emplace_back(corner, 0);
        mesh.uvs.emplace_back((phase + dot(corner - start, along)) / turfRepeat,
                              1 - dot(corner - start, in) / pictureDepth);
    }
    for (int i = 2; i < count; i++) mesh.triangles.insert(mesh.triangles.end(), {first, first + i - 1, first + i});
}

} // namespace

void GolfCourseDecor::grow(std::vector<Vec2> ground, Vec2 tee, Vec2 cup, int seed)
{
    edge = std::move(ground);
    for (const auto& renderer : finds) renderer->mesh = {};
    sides->mesh = props->mesh = flecks->mesh = {};
    coverSides(cup);
    darken();
    engine::Random chance{std::uint32_t(seed)};
    growProps(chance, tee, cup);
    growFlecks(chance);
    growFinds(chance);
}

// The ground's turf hangs straight down from its edge: of a steep side it would cover next to nothing, of a wall
// nothing.
void GolfCourseDecor::coverSides(Vec2 cup)
{
    constexpr float cupRoom = 3, same = 0.01f, longest = 2;
    std::vector<Vec2> spots{edge.front() - Vec2(1, 0)}; // level on both ends
    for (const Vec2 spot : edge) {
        const Vec2 last = spots.back(), way = spot - last;
        if (length(way) < same) continue;
        const int pieces = isSteep(way) ? int(std::ceil(length(way) / longest)) : 1;
        for (int i = 1; i < pieces; i++) spots.push_back(last + way * (float(i) / float(pieces)));
        spots.push_back(spot);
    }
    spots.push_back(spots.back() + Vec2(1, 0));

    const auto wayFrom = [&](std::size_t i) { return spots[i + 1] - spots[i]; };
    for (std::size_t from = 1, to = 2; to + 1 < spots.size(); from = to++) {
        if (!isSteep(wayFrom(from)) || std::abs(spots[from].x - cup.x) < cupRoom) continue;
        const bool rises = wayFrom(from).y > 0;
        while (isSteep(wayFrom(to)) && (wayFrom(to).y > 0) == rises) to++;
        coverSide({&spots[from], &spots[to] + 1}, rises);
    }
}

// At its foot the turf is mirrored, and the level one goes on up to it.
void GolfCourseDecor::coverSide(std::span<const Vec2> side, bool rises)
{
    const Vec2* foot = rises ? &side.front() : &side.back();
    float phase = foot->x;
    if (!rises)
        for (std::size_t i = 1; i < side.size(); i++) phase += length(side[i] - side[i - 1]);
    for (const Vec2* spot = &side.front(); spot != &side.back(); spot++) {
        const Vec2 way = spot[1] - spot[0];
        layTurf(*sides, {spot[0], spot[1], innerSpot(spot + 1), innerSpot(spot)}, *spot, way, phase, true);
        phase -= length(way);
    }
    const Vec2 beside = rises ? foot[0] - foot[-1] : foot[1] - foot[0];
    if (!isSteep(beside))
        layTurf(*sides, {*foot, *foot - Vec2(0, turfDepth), innerSpot(foot)}, *foot, beside, foot->x, false);
}

// Below a spot of a side: as deep as turf is, but nowhere nearer to another part of the edge. So two sides meet in the
// middle between them, and nothing sticks out of a narrow ridge.
Vec2 GolfCourseDecor::innerSpot(const Vec2* spot) const
{
    constexpr float sharp = 0.8f, sharpest = -0.7f, closer = 0.95f, hair = 0.05f;
    const Vec2 before = inward(spot[0] - spot[-1]), after = inward(spot[1] - spot[0]);
    const float bend = dot(before, after);
    const bool isHollow = before.x * after.y > before.y * after.x;
    if (bend < sharp && !isHollow) return *spot;
    float depth = turfDepth;
    const auto place = [&] { return *spot + (before + after) * (depth / (1 + std::max(bend, sharpest))); };
    for (int tries = 40; tries > 0 && roomAround(place()) < depth - hair; tries--) depth *= closer;
    return place();
}

// How far the edge is; below 0 above the ground.
float GolfCourseDecor::roomAround(Vec2 place) const
{
    if (place.y > heightAt(place.x)) return -1;
    float room = turfDepth;
    for (std::size_t i = 1; i < edge.size(); i++) {
        const Vec2 way = edge[i] - edge[i - 1], off = place - edge[i - 1];
        const float share = engine::clamp01(dot(off, way) / std::max(dot(way, way), 1e-6f));
        room = std::min(room, length(off - way * share));
    }
    return room;
}

// By its height alone: a shade that followed the edge would jump at every step.
void GolfCourseDecor::darken()
{
    constexpr float top = 37, bottom = -50; // from below the lowest turf on
    constexpr engine::Color dark(0.2f, 0.08f, 0.07f);
    const float left = edge.front().x, right = edge.back().x;
    shade->mesh = {.vertices = {{left, top, 0}, {right, top, 0}, {right, bottom, 0}, {left, bottom, 0}},
                   .colors = {dark.withAlpha(0), dark.withAlpha(0), dark, dark},
                   .uvs = {},
                   .triangles = {0, 1, 2, 2, 3, 0}};
}

float GolfCourseDecor::heightAt(float x) const
{
    const auto next = std::upper_bound(edge.begin(), edge.end(), x, [](float x, Vec2 spot) { return x < spot.x; });
    if (next == edge.begin()) return edge.front().y;
    if (next == edge.end()) return edge.back().y;
    const Vec2 a = *(next - 1), b = *next;
    return b.x > a.x ? engine::blend(a.y, b.y, (x - a.x) / (b.x - a.x)) : b.y;
}

float GolfCourseDecor::lowestAround(float x, float reach) const
{
    return std::min({heightAt(x - reach), heightAt(x), heightAt(x + reach)});
}

void GolfCourseDecor::growProps(engine::Random& chance, Vec2 tee, Vec2 cup)
{
    constexpr float scale = 0.085f, halfWidth = 1.6f, level = 0.1f, cells = 6;
    constexpr float foot = 1; // picture units below it
    const float height = props->texture->size.y * scale;
    for (float x = edge.front().x + 2; x < edge.back().x - 2; x += chance.range(6.f, 14.f)) {
        const int cell = std::array{1, 2, 5}[std::size_t(chance.range(0, 3))];
        if (std::abs(x - cup.x) < 5 || std::abs(x - tee.x) < 3) continue;
        if (std::abs(heightAt(x - halfWidth) - heightAt(x + halfWidth)) > level) continue;
        if (std::abs(heightAt(x) - heightAt(x + halfWidth)) > level) continue;
        plant(*props, {x, heightAt(x) + height / 2 - foot * scale}, scale,
              {float(cell) / cells, float(cell + 1) / cells});
    }
}

void GolfCourseDecor::growFlecks(engine::Random& chance)
{
    bool isFlipped = false;
    for (const float depth : {11.f, 20.f, 29.f})
        for (float x = edge.front().x + chance.range(2.f, 8.f); x < edge.back().x; x += chance.range(10.f, 20.f)) {
            const float y = lowestAround(x, 9) - depth + chance.range(-2.f, 2.f);
            isFlipped = !isFlipped;
            plant(*flecks, {x, y}, chance.range(0.1f, 0.14f), isFlipped ? Part{1, 0} : Part{0, 1});
        }
}

void GolfCourseDecor::growFinds(engine::Random& chance)
{
    constexpr float scale = 0.075f;
    for (float x = edge.front().x + chance.range(2.f, 6.f); x < edge.back().x; x += chance.range(5.f, 12.f)) {
        const int kind = std::max(chance.range(0, 4) - 1, 0); // the first one twice as often
        const float y = lowestAround(x, 7) - chance.range(9.f, 20.f);
        plant(*finds[std::size_t(kind)], {x, y}, scale, {}, chance.range(-25.f, 25.f), {1, 1, 1, 0.85f});
    }
}
