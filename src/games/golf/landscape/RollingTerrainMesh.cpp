/*
 * Builds a strip of ground from a sine wave and scatters things along that same wave. At the start
 * generateMesh() picks one set of terrainParams, and spawnClutter() then reads that choice through
 * curve(), so the mesh has to come first. needsUpdate repeats both steps. scatter() works out
 * places and sizes from the seeded numbers, and its callers decide what is put there.
 */
#include "games/golf/landscape/RollingTerrainMesh.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Graphics.hpp"
#include "frame/session/GameSession.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include "games/golf/landscape/ClutterSpawner.hpp"

namespace Random = MultiplayerModel::Random;
using engine::lerp;

void RollingTerrainMesh::created()
{
    templatePool = TemplatePool(transform().parent());
    for (const ClutterGroup& group : clutterGroups) templatePool.warmup(group.thing, group.poolSize);
}

void RollingTerrainMesh::started()
{
    generateMesh();
    spawnClutter(0);
}

void RollingTerrainMesh::update()
{
    if (std::exchange(needsUpdate, false)) started();
}

float RollingTerrainMesh::curve(float x) const
{
    // With curveCycles 2, curveStart 0 and vertScale 0.5, an x of -0.375 gives the sine of a
    // quarter turn, which is 1, and so a height of 1.
    const RollingTerrainParams& params = terrainParams[activeParams];
    return std::sin(2 * engine::pi * ((x + 0.5f) * params.curveCycles + params.curveStart)) * params.vertScale + 0.5f;
}

float RollingTerrainMesh::edgeAt(float worldX) const
{
    const Vec3 own = transform().toLocal({worldX, 0, transform().position().z});
    return transform().toWorld({own.x, curve(own.x), 0}).y;
}

// One colour for all, or a walk through a list.
static engine::Color colorAt(const std::vector<engine::Color>& list, engine::Color single, float t)
{
    if (list.size() < 2) return t == 0 && !list.empty() ? list[0] : single;
    // Three colours and t = 0.75 give 1.5: halfway from the second to the third. generateMesh()
    // keeps t below 1, so list[k + 1] exists.
    const float at = t * float(list.size() - 1);
    const auto k = std::size_t(at);
    return lerp(list[k], list[k + 1], at - float(k));
}

void RollingTerrainMesh::generateMesh()
{
    activeParams = std::size_t(Random::Range(0, int(terrainParams.size())));
    const RollingTerrainParams& params = terrainParams[activeParams];
    engine::MeshData& mesh = object().need<engine::MeshRenderer>().mesh;
    mesh = {};
    for (int i = 0; i < params.steps; i++) {
        const float t = float(i) / float(params.steps), x = t - 0.5f;
        const int c = int(mesh.vertices.size());
        mesh.vertices.insert(mesh.vertices.end(), {{x, curve(x), 0}, {x, -0.5f, 0}});
        mesh.colors.push_back(colorAt(params.colorTopList, params.colorTop, t));
        mesh.colors.push_back(colorAt(params.colorBotList, params.colorBot, t));
        // c is the new upper point and c - 2 the one before it: at i = 1 the triangles are 0, 2, 1
        // and 1, 2, 3. The first pair has nothing to join yet.
        if (i) mesh.triangles.insert(mesh.triangles.end(), {c - 2, c, c - 1, c - 1, c, c + 1});
    }
}

// ---- what lies on it

void RollingTerrainMesh::spawnClutter(float seed)
{
    if (!clutterSpawner) return;
    clutterSpawner->clearClutter();
    const auto course = GameSession::ActiveGame<GolfCourse>();
    // Without a course the seed stays 0.
    if (seed == 0 && course) seed = course->clutterSeed;
    Random::SetSeed(seedOf(seed));
    for (const ClutterGroup& group : clutterGroups)
        scatter(group, [this](Vec3 place, Vec3 scale) { clutterSpawner->addClutter(place, scale); });
}

void RollingTerrainMesh::spawnClutterForGroup(const ClutterGroup& group)
{
    scatter(group, [&](Vec3 place, Vec3 scale) {
        engine::SceneObject* thing = templatePool.getInstance(group.thing);
        // The numbers for this place are already drawn, so a missing copy doesn't shift the ones
        // after it.
        if (!thing) return;
        activeClutter.push_back(*thing);
        thing->transform().setParent(transform().parent());
        thing->transform().setPosition(place);
        thing->transform().setLocalScale(scale);
    });
}

void RollingTerrainMesh::clearClutter()
{
    for (const auto& thing : activeClutter) thing->setActive(false);
    activeClutter.clear();
}

void RollingTerrainMesh::scatter(const ClutterGroup& group, const std::function<void(Vec3, Vec3)>& put) const
{
    const int count = engine::roundedInt(lerp(group.density.x, group.density.y, Random::SeededValue()));
    for (int i = 0; i < count; i++) {
        Vec3 place{0};
        for (int axis = 0; axis < 3; axis++)
            place[axis] = lerp(group.spawnPosMin[axis], group.spawnPosMax[axis], Random::SeededValue());
        place.y = curve(place.x) - place.y;
        put(transform().toWorld(place), lerp(group.spawnScaleMin, group.spawnScaleMax, Random::SeededValue()));
    }
}
