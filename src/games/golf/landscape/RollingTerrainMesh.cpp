#include "games/golf/landscape/RollingTerrainMesh.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Graphics.hpp"

void RollingTerrainMesh::started()
{
    curveStart = 0.3f * float(MultiplayerModel::Random::Range(0, 3));
    engine::MeshData& mesh = object().need<engine::MeshRenderer>().mesh;
    for (int i = 0; i < steps; i++) {
        const float x = float(i) / float(steps) - 0.5f;
        const int c = 2 * i;
        mesh.vertices.insert(mesh.vertices.end(), {{x, curve(x), 0}, {x, -0.5f, 0}});
        mesh.colors.insert(mesh.colors.end(), {colorTop, colorBot});
        if (i) mesh.triangles.insert(mesh.triangles.end(), {c - 2, c, c - 1, c - 1, c, c + 1});
    }
}

float RollingTerrainMesh::curve(float x) const
{
    return std::sin(2 * engine::pi * ((x + 0.5f) * curveCycles + curveStart)) * vertScale + 0.5f;
}

float RollingTerrainMesh::edgeAt(float worldX) const
{
    const engine::Vec3 own = transform().toLocal({worldX, 0, transform().position().z});
    return transform().toWorld({own.x, curve(own.x), 0}).y;
}
