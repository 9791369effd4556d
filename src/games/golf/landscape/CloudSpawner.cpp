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
    for (const Deck* deck : {&foreground, &background})
        for (const auto& cloud : deck->templates) templatePool.warmup(cloud, deck->poolSize);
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
    for (const Deck* deck : {&background, &foreground}) {
        const Vec2 spacing = lerp(deck->densityMin, deck->densityMax, weather);
        float x = getCameraBoundary(deck->spawnPosMax.z).x;
        while (x < maxDist) {
            x += lerp(spacing.x, spacing.y, Random::SeededValue());
            spawn(*deck, x, -1);
        }
    }
}

void CloudSpawner::update()
{
    if (std::exchange(forceSpawnBG, false)) spawnBackground(nextSpawnPos, nextSpawnIndex);
    if (std::exchange(forceSpawnFG, false)) spawnForeground(nextSpawnPos, nextSpawnIndex);
}

void CloudSpawner::spawn(const Deck& deck, float xPos, int which)
{
    if (which < 0) which = Random::SeededRange(0, int(deck.templates.size()));
    if (which >= int(deck.templates.size())) return;
    engine::SceneObject* cloud = templatePool.getInstance(deck.templates[std::size_t(which)]);
    if (!cloud) return;
    Vec3 place{xPos, 0, 0};
    for (int axis = 0; axis < 3; axis++)
        place[axis] += lerp(deck.spawnPosMin[axis], deck.spawnPosMax[axis], Random::SeededValue());
    cloud->transform().setLocalPosition(place);
}

// The same wind for nobody else: it draws from the generator of decoration.
engine::Routine CloudMover::drift()
{
    windValue = engine::Random::cosmetic().range(windRange.x, windRange.y);
    while (isAlive) {
        co_await engine::seconds(updateDelay);
        transform().setLocalPosition(transform().localPosition() + engine::Vec3(windValue * updateDelay, 0, 0));
    }
}
