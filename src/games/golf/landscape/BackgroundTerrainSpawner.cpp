/*
 * Keeps pooled pieces side by side across the camera's view: late() gives back those that have
 * left it and fills the gaps.
 */
#include "games/golf/landscape/BackgroundTerrainSpawner.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"

void BackgroundTerrainSpawner::created()
{
    templatePool = TemplatePool(transform());
    templatePool.warmup(piece, poolSize);
}

void BackgroundTerrainSpawner::late()
{
    if (!gameCamera) return;
    const float depth = transform().position().z - gameCamera->transform().position().z, own = transform().position().x;
    // Pieces are placed relative to this object, so its own x is taken off both edges.
    const float left = gameCamera->toWorld({0, 0}, depth).x - own;
    const float right = gameCamera->toWorld(engine::Screen::size(), depth).x - own;
    // Edges at -130 and 90 with a width of 100 give pieces -2 to 1.
    const int first = int(std::floor(left / templateWidth)), last = int(std::ceil(right / templateWidth));
    // Comes before the spawning, so that pieces given back can be used again at once.
    std::erase_if(activeInstances, [&](const auto& strip) {
        const bool isGone = strip.first < first || strip.first > last;
        if (isGone) strip.second->setActive(false);
        return isGone;
    });
    for (int i = first; i <= last; i++) spawnForStage(i);
}

void BackgroundTerrainSpawner::spawnForStage(int stageIndex)
{
    if (activeInstances.contains(stageIndex)) return;
    engine::SceneObject* strip = templatePool.getInstance(piece);
    if (!strip) return;
    strip->name = "Background Stage " + std::to_string(stageIndex);
    strip->transform().setLocalPosition({templateWidth * float(stageIndex), 0, 0});
    activeInstances[stageIndex] = *strip;
}
