/*
 * Writes colours into the mesh of the MeshRenderer on the same object, and does nothing where
 * there is none. One component colours an existing mesh by height when it starts; the other builds
 * its own disc at the start and again whenever needsUpdate is set.
 */
#include "shelf/screens/MeshColors.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>

using engine::MeshData;
using engine::Vec3;

void MeshVertexColorer::started()
{
    auto* renderer = object().get<engine::MeshRenderer>();
    if (!renderer) return;
    MeshData& mesh = renderer->mesh;
    // The corners are expected in the order bottom left, top right, bottom right, top left. A mesh
    // with another order would show its picture twisted.
    if (setUVS && mesh.vertices.size() == 4) mesh.uvs = {uvMin, uvMax, {uvMax.x, uvMin.y}, {uvMin.x, uvMax.y}};
    color(mesh);
}

void MeshVertexColorer::color(MeshData& mesh) const
{
    // An empty mesh has no lowest or highest point, and the iterators below could not be read.
    if (mesh.vertices.empty()) return;
    const auto [lowest, highest] =
        std::ranges::minmax_element(mesh.vertices, {}, [](const Vec3& vertex) { return vertex.y; });
    // With the fixed range, y = 0 gives (0 + 0.5) / 1 = 0.5, an even blend. A flat mesh measured
    // by its own points has height 0 and takes colorTop throughout, which avoids a division by
    // zero.
    const float bottom = colorToVerts ? lowest->y : -0.5f, height = colorToVerts ? highest->y - bottom : 1;
    mesh.colors.clear();
    for (const Vec3& vertex : mesh.vertices)
        mesh.colors.push_back(height > 0 ? engine::lerp(colorBot, colorTop, (vertex.y - bottom) / height) : colorTop);
}

void RadialGradientMesh::update()
{
    if (needsUpdate) generate();
}

void RadialGradientMesh::generate()
{
    // Cleared before the checks, so a missing renderer is not tried again in each frame.
    needsUpdate = false;
    auto* renderer = object().get<engine::MeshRenderer>();
    if (!renderer) return;
    // The old mesh goes first, so fewer than three steps leave an empty one.
    MeshData& mesh = renderer->mesh = {};
    if (steps < 3) return;
    mesh.vertices.push_back(Vec3(0));
    mesh.colors.push_back(colorInner);
    for (int k = 0; k < steps; k++) {
        // Runs clockwise from the top: with 36 steps, k = 9 is a quarter turn and gives (1, 0).
        const float angle = k * 2 * engine::pi / steps;
        mesh.vertices.push_back({std::sin(angle), std::cos(angle), 0});
        mesh.colors.push_back(colorOuter);
        // Vertex 0 is the centre, so the rim starts at 1. The remainder closes the disc: with 36
        // steps, the last triangle is 0, 36, 1.
        mesh.triangles.insert(mesh.triangles.end(), {0, k + 1, (k + 1) % steps + 1});
    }
}
