#include "games/golf/course/GolfTerrainSpawner.hpp"
#include "engine/draw/Camera.hpp"
#include "games/golf/course/GolfHole.hpp"
#include "games/golf/course/GolfTerrain.hpp"

void GolfTerrainSpawner::created()
{
    templatePool = TemplatePool(transform());
    templatePool.warmup(grassTemplate->object(), poolSize);
}

void GolfTerrainSpawner::init()
{
    for (const auto& [stage, terrain] : activeInstances) {
        terrain->hole->raiseFlag();
        terrain->holeTee->lowerTee();
        terrain->object().setActive(false);
    }
    activeInstances.clear();
}

void GolfTerrainSpawner::update()
{
    if (!spawnTerrain) return;
    const int here = int(engine::roundHalfEven(gameCamera->transform().position().x / spawnSize));
    for (int stage = here - 1; stage <= here + 1; stage++) getTerrainObject(stage);
}

GolfTerrain& GolfTerrainSpawner::getTerrainObject(int stageIndex)
{
    engine::Ref<GolfTerrain>& terrain = activeInstances[stageIndex];
    if (terrain) return *terrain;
    constexpr float height = -50; // where its own y = 0 lies
    terrain = templatePool.getInstance(grassTemplate);
    terrain->object().name = "Terrain Stage " + std::to_string(stageIndex + 1);
    terrain->transform().setPosition({spawnSize * float(stageIndex), height, 0});
    terrain->generateTerrain(*course, stageIndex);
    return *terrain;
}
