/*
 * Lays the ground of each hole from a pool and records it in activeInstances, which decides
 * whether a hole still has to be made. update() asks for the holes around the camera once the game
 * has its stage seeds; getTerrainObject() makes a missing hole at once, wherever the camera is. A
 * hole then stays until init() takes them all away.
 */
#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "engine/draw/Camera.hpp"
#include "frame/session/GameSession.hpp"
#include "games/golf/course/GolfCourse.hpp"
#include "games/golf/course/GolfHole.hpp"
#include "games/golf/course/GolfTerrain.hpp"

using engine::SceneObject;

void GolfTerrainSpawner::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(transform());
    templatePool.warmup(grassTemplate, poolSize);
}

void GolfTerrainSpawner::init()
{
    // Has to come before clear(), which forgets which objects are holes.
    for (const auto& [stage, terrain] : activeInstances) resetTerrainObject(*terrain);
    activeInstances.clear();
    for (const auto& child : object().children()) child->setActive(false);
}

void GolfTerrainSpawner::update()
{
    if (!spawnTerrain) return;
    // With a spawnSize of 100 a camera at x = 140 is nearest to hole 1 (1.4 rounded), so holes 0,
    // 1 and 2 are wanted.
    const int here = getIndexForPos(gameCamera->transform().position());
    for (int stage = here - 1; stage <= here + 1; stage++) {
        if (activeInstances.contains(stage)) continue; // as in nearly every frame
        const auto course = GameSession::ActiveGame<GolfCourse>();
        if (course && course->stageSeedsReady()) spawnTerrainForStage(stage, course, false);
    }
}

void GolfTerrainSpawner::spawnTerrainForStage(int stageIndex, const std::shared_ptr<GolfCourse>& course, bool reset)
{
    if (activeInstances.contains(stageIndex)) return;
    SceneObject* terrain = templatePool.getInstance(grassTemplate);
    // Nothing is recorded here, so update() asks again in the next frame while the hole is still
    // wanted.
    if (!terrain) return;
    terrain->name = "Terrain Stage " + std::to_string(stageIndex + 1);
    terrain->transform().setPosition(getPosForIndex(stageIndex));
    activeInstances[stageIndex] = *terrain;
    if (GolfTerrain* ground = terrain->get<GolfTerrain>()) {
        ground->initialize(course);
        ground->generateTerrain(stageIndex, course->difficulty);
    }
    if (reset) resetTerrainObject(*terrain);
}

SceneObject& GolfTerrainSpawner::getTerrainObject(int stageIndex)
{
    spawnTerrainForStage(stageIndex, GameSession::ActiveGame<GolfCourse>(), false);
    return *activeInstances[stageIndex];
}

bool GolfTerrainSpawner::getTerrainLimits(int stageIndex, Vec3& worldMin, Vec3& worldMax)
{
    // A hole without a GolfTerrain gives false and leaves both corners at zero.
    worldMin = worldMax = Vec3(0);
    GolfTerrain* ground = getTerrainObject(stageIndex).get<GolfTerrain>();
    return ground && ground->getWorldLimits(worldMin, worldMax);
}

void GolfTerrainSpawner::resetTerrainObject(SceneObject& terrain)
{
    if (GolfHole* hole = terrain.getBelow<GolfHole>(true)) hole->raiseFlag(false);
    if (GolfHoleTee* tee = terrain.getBelow<GolfHoleTee>(true)) tee->lowerTee(false);
}

int GolfTerrainSpawner::getIndexForPos(Vec3 position) const { return engine::roundedInt(position.x / spawnSize); }
