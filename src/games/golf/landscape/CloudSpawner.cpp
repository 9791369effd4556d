/*
 * Fills the sky from a seed, in a background and a foreground layer. SpawnClouds() draws a weather
 * value, which sets the spacing, and scatter() walks to the right and has a pooled cloud placed at
 * each stop. CloudMover then drifts the object it is on.
 */
#include "games/golf/landscape/CloudSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "games/golf/course/GolfCourse.hpp"

namespace Random = MultiplayerModel::Random;
using engine::lerp;

void CloudSpawner::created()
{
    instance = engine::Ref(this);
    templatePool = TemplatePool(transform());
    for (const auto& cloud : foregroundTemplates) templatePool.warmup(cloud, poolSizeFG);
    for (const auto& cloud : backgroundTemplates) templatePool.warmup(cloud, poolSizeBG);
}

CloudSpawner::Vec2 CloudSpawner::getCameraBoundary(float targetDepth) const
{
    const float distance = targetDepth - gameCamera->transform().position().z;
    return {gameCamera->toWorld({0, 0}, distance).x, gameCamera->toWorld(engine::Screen::size(), distance).x};
}

void CloudSpawner::SpawnClouds(float weatherSeed, float maxDist)
{
    Random::SetSeed(seedOf(weatherSeed));
    const float weather = Random::SeededValue();
    // Each layer starts at the left edge of the view at its Max depth, as a perspective view is
    // wider farther away.
    const float left = getCameraBoundary(spawnPosMaxBG.z).x, leftInFront = getCameraBoundary(spawnPosMaxFG.z).x;
    // Both layers draw from one generator, so changing their order would change the sky for the
    // same seed.
    scatter(left, maxDist, lerp(densityMinBGClouds, densityMaxBGClouds, weather), &CloudSpawner::spawnBackground);
    scatter(leftInFront, maxDist, lerp(densityMinFGClouds, densityMaxFGClouds, weather),
            &CloudSpawner::spawnForeground);
}

// The spacing has to be above zero for the loop to end. The step comes first: from -50 with a
// spacing of 10 to 30, a draw of 0.5 puts the first cloud at -30, and the last may lie past the
// end.
void CloudSpawner::scatter(float from, float to, Vec2 spacing, Spawn spawnOne)
{
    while (from < to) {
        from += lerp(spacing.x, spacing.y, Random::SeededValue());
        (this->*spawnOne)(from, -1);
    }
}

void CloudSpawner::update()
{
    // The exchange clears the request, so it is carried out once.
    if (std::exchange(forceSpawnBG, false)) spawnBackground(nextSpawnPos, nextSpawnIndex);
    if (std::exchange(forceSpawnFG, false)) spawnForeground(nextSpawnPos, nextSpawnIndex);
}

void CloudSpawner::spawnBackground(float xPos, int which)
{
    spawn(backgroundTemplates, xPos, which, spawnPosMinBG, spawnPosMaxBG);
}
void CloudSpawner::spawnForeground(float xPos, int which)
{
    spawn(foregroundTemplates, xPos, which, spawnPosMinFG, spawnPosMaxFG);
}

void CloudSpawner::spawn(const Templates& templates, float xPos, int which, Vec3 placeMin, Vec3 placeMax)
{
    if (which < 0) which = Random::SeededRange(0, int(templates.size()));
    if (which >= int(templates.size())) return;
    engine::SceneObject* cloud = templatePool.getInstance(templates[std::size_t(which)]);
    if (!cloud) return;
    Vec3 place{xPos, 0, 0};
    for (int axis = 0; axis < 3; axis++) place[axis] += lerp(placeMin[axis], placeMax[axis], Random::SeededValue());
    cloud->transform().setLocalPosition(place);
}

// The same wind for nobody else: it draws from the generator of decoration.
engine::Routine CloudMover::drift()
{
    windValue = engine::Random::cosmetic().range(windRange.x, windRange.y);
    while (isAlive) {
        co_await engine::seconds(updateDelay);
        // Moves in steps, not every frame: a wind of 2 and a delay of 0.5 give 1 unit each time.
        transform().setLocalPosition(transform().localPosition() + engine::Vec3(windValue * updateDelay, 0, 0));
    }
}
