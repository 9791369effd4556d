/*
 * Keeps the arrays of a strip of quads, where segment `index` owns four vertices from 4 * index
 * and six indices from 6 * index. setSegments must size the arrays before setSegment writes into
 * them, and setTip comes last because setSegment writes the texture coordinates anew.
 */
#include "presentation/motion/CanvasMesh.hpp"
#include <algorithm>

using engine::Vec2;
using engine::Vec3;

void CanvasMesh::setSegments(std::size_t count)
{
    // An unchanged count keeps the arrays, so a strip redrawn each frame is not cleared first.
    if (mesh.vertices.size() == 4 * count) return;
    mesh.vertices.assign(4 * count, Vec3(0));
    mesh.colors.assign(4 * count, engine::Color{});
    mesh.uvs.assign(4 * count, Vec2(0));
    mesh.triangles.assign(6 * count, 0);
}

void CanvasMesh::setSegment(std::size_t index, const End& from, const End& to)
{
    // The direction turned a quarter, (0, 1) to (1, 0), at half the width: 3 units for a width of
    // 6.
    const auto side = [](const End& end) {
        return engine::normalized(Vec3(end.direction.y, -end.direction.x, 0)) * (end.width * 0.5f);
    };
    const Vec3 a = side(from), b = side(to);
    const std::size_t first = 4 * index;
    std::ranges::copy(std::initializer_list<Vec3>{from.point - a, from.point + a, to.point + b, to.point - b},
                      mesh.vertices.begin() + first);
    std::ranges::copy(std::initializer_list<Vec2>{{0, 0}, {.5f, 0}, {.5f, 1}, {0, 1}}, mesh.uvs.begin() + first);
    std::fill_n(mesh.colors.begin() + first, 4, engine::Color{});
    const int v = int(first);
    std::ranges::copy(std::initializer_list<int>{v, v + 1, v + 2, v + 2, v + 3, v}, mesh.triangles.begin() + 6 * index);
}

void CanvasMesh::setTip()
{
    if (mesh.uvs.size() < 4) return;
    std::ranges::copy(std::initializer_list<Vec2>{{.5f, 0}, {1, 0}, {1, .5f}, {.5f, .5f}}, mesh.uvs.end() - 4);
}
