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

} // namespace

void GolfCourseDecor::grow(std::vector<Vec2> ground, Vec2 tee, Vec2 cup, int seed)
{
    edge = std::move(ground);
    for (const auto& renderer : finds) renderer->mesh = {};
    props->mesh = flecks->mesh = {};
    engine::Random chance{std::uint32_t(seed)};
    growProps(chance, tee, cup);
    growFlecks(chance);
    growFinds(chance);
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
            const float y = lowestAround(x, 4) - depth + chance.range(-2.f, 2.f);
            isFlipped = !isFlipped;
            plant(*flecks, {x, y}, chance.range(0.1f, 0.14f), isFlipped ? Part{1, 0} : Part{0, 1});
        }
}

void GolfCourseDecor::growFinds(engine::Random& chance)
{
    constexpr float scale = 0.075f;
    for (float x = edge.front().x + chance.range(2.f, 6.f); x < edge.back().x; x += chance.range(5.f, 12.f)) {
        const int kind = std::max(chance.range(0, 4) - 1, 0); // the first one twice as often
        const float y = lowestAround(x, 2) - chance.range(9.f, 20.f);
        plant(*finds[std::size_t(kind)], {x, y}, scale, {}, chance.range(-25.f, 25.f), {1, 1, 1, 0.85f});
    }
}
