/*
 * Fills a fixed number of quads in one mesh with props picked by seeded chance from the texture
 * groups. generateMesh lays out the quads empty, then started walks on from startX and hands each
 * place and size to addLocalClutter, which addClutter also calls after turning a world place into
 * a local one. They share assignedQuads, which is both the next free quad and the number that
 * clearClutter has to empty.
 */
#include "games/golf/landscape/ClutterSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "games/golf/landscape/RollingTerrainMesh.hpp"
#include <algorithm>

namespace Random = MultiplayerModel::Random;
using engine::lerp;

void ClutterSpawner::generateMesh()
{
    assignedQuads = 0;
    // Four corners on one point cover no area, so a free quad draws nothing although its triangles
    // exist from the start. A larger numQuads needs another call, as the vertices are counted out
    // here.
    const auto corners = std::size_t(4 * numQuads);
    mesh() = {.vertices = std::vector<Vec3>(corners, Vec3(0)),
              .colors = std::vector<engine::Color>(corners),
              .uvs = std::vector<Vec2>(corners, Vec2(0)),
              .triangles = {}};
    for (int a = 0; a < 4 * numQuads; a += 4)
        mesh().triangles.insert(mesh().triangles.end(), {a, a + 1, a + 2, a + 2, a + 1, a + 3});
}

void ClutterSpawner::started()
{
    Vec3 at{startX, 0, 0};
    for (int i = 0; i < numQuads; i++) {
        at.x += lerp(walkMin.x, walkMax.x, Random::SeededValue());
        at.y = lerp(walkMin.y, walkMax.y, Random::SeededValue());
        at.z = lerp(walkMin.z, walkMax.z, Random::SeededValue());
        const Vec3 scale = lerp(scaleMin, scaleMax, Random::SeededValue());
        Vec3 place = at;
        if (ground) {
            const Vec3 spot = transform().toWorld(at);
            // Half the size lifts the middle until the foot meets the edge; this fits groups that
            // use the picture's full height.
            place.y += transform().toLocal({spot.x, ground->edgeAt(spot.x), spot.z}).y + scale.y / 2;
        }
        addLocalClutter(place, scale);
    }
}

bool ClutterSpawner::addClutter(Vec3 worldPos, Vec3 scale)
{
    return addLocalClutter(transform().toLocal(worldPos), scale);
}

bool ClutterSpawner::addLocalClutter(Vec3 localPos, Vec3 scale)
{
    if (assignedQuads >= numQuads) return false;
    const TextureGroup& group = clutterGroups[std::size_t(Random::SeededRange(0, int(clutterGroups.size())))];
    const Vec2 low = group.uvMin, high = group.uvMax;
    // A group gets its share of the size: scale 12 with u from 0 to 0.25 is 3 wide, half 1.5.
    const Vec3 half(scale.x * (high.x - low.x) / 2, scale.y * (high.y - low.y) / 2, 0);
    const Vec3 corners[] = {{-half.x, half.y, 0}, {half.x, half.y, 0}, {-half.x, -half.y, 0}, {half.x, -half.y, 0}};
    const Vec2 uvs[] = {{low.x, high.y}, high, low, {high.x, low.y}};
    for (std::size_t i = 0, at = std::size_t(4 * assignedQuads); i < 4; i++, at++) {
        mesh().vertices[at] = localPos + corners[i];
        mesh().uvs[at] = uvs[i];
        mesh().colors[at] = group.color;
    }
    assignedQuads++;
    return true;
}

void ClutterSpawner::clearClutter()
{
    std::fill_n(mesh().vertices.begin(), 4 * assignedQuads, Vec3(0));
    std::fill_n(mesh().uvs.begin(), 4 * assignedQuads, Vec2(0));
    assignedQuads = 0;
}
