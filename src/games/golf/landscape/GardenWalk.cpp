/*
 * Walks along the ground in random steps and has the derived class put a thing at each stop,
 * either a copy of a template or a quad added to one mesh. With a golf course active,
 * TemplateSpawner sets its seed before the walk begins. A stop draws four seeded values here and
 * one more in put, so an added or dropped draw changes what follows it.
 */
#include "games/golf/landscape/GardenWalk.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/session/GameSession.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include "games/golf/landscape/RollingTerrainMesh.hpp"

namespace Random = MultiplayerModel::Random;
using engine::lerp;

void GardenWalk::started()
{
    Vec3 at{startX, 0, 0};
    for (int i = 0; i < numSpawns; i++) {
        at.x += lerp(walkMin.x, walkMax.x, Random::SeededValue());
        at.y = lerp(walkMin.y, walkMax.y, Random::SeededValue());
        at.z = lerp(walkMin.z, walkMax.z, Random::SeededValue());
        const float scale = lerp(scaleMin, scaleMax, Random::SeededValue());
        const Vec3 spot = transform().toWorld(at);
        // edgeAt takes a world x and gives a world height, so the spot goes out to the world and
        // the result comes back.
        const float edge = transform().toLocal({spot.x, ground->edgeAt(spot.x), spot.z}).y;
        put({at.x, at.y + edge, at.z}, scale);
    }
}

void TemplateSpawner::started()
{
    if (const auto course = GameSession::ActiveGame<GolfCourse>()) Random::SetSeed(seedOf(course->clutterSeed));
    GardenWalk::started();
}

void TemplateSpawner::put(Vec3 place, float scale)
{
    // Counted before the copy joins the children: under an empty parent the first copy stays as it
    // is and the second is mirrored by its negative x scale.
    const bool isFlipped = transform().childCount() % 2;
    const int which = Random::SeededRange(0, int(templates.size()));
    engine::Transform& thing = engine::copy(*templates[std::size_t(which)], &transform()).transform();
    thing.setLocalPosition(place);
    thing.setLocalScale(thing.localScale() * Vec3(isFlipped ? -scale : scale, scale, scale));
}

void ClutterSpawner::put(Vec3 place, float scale)
{
    auto& renderer = object().need<engine::MeshRenderer>();
    const auto which = float(Random::SeededRange(0, kinds));
    // With 4 kinds, number 1 takes 0.25 to 0.5 of the picture; if the whole is 40 wide, the quad
    // is 10 wide.
    const float left = which / float(kinds), right = (which + 1) / float(kinds);
    const engine::Vec2 size = renderer.texture->size * scale;
    const float half = size.x * (right - left) / 2, bottom = place.y, top = bottom + size.y;
    engine::MeshData& mesh = renderer.mesh;
    const int a = int(mesh.vertices.size());
    mesh.vertices.insert(
        mesh.vertices.end(),
        {{place.x - half, top, 0}, {place.x + half, top, 0}, {place.x - half, bottom, 0}, {place.x + half, bottom, 0}});
    mesh.uvs.insert(mesh.uvs.end(), {{left, 1}, {right, 1}, {left, 0}, {right, 0}});
    mesh.triangles.insert(mesh.triangles.end(), {a, a + 1, a + 2, a + 2, a + 1, a + 3});
}
