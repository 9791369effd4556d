#include "games/golf/landscape/CloudSpawner.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/draw/Camera.hpp"
#include "games/golf/course/GolfCourse.hpp"

namespace Random = MultiplayerModel::Random;
using engine::lerp;

void CloudSpawner::created()
{
    templatePool = TemplatePool(transform());
    for (const Deck* deck : {&foreground, &background})
        for (const auto& cloud : deck->templates) templatePool.warmup(cloud, 2);
}

void CloudSpawner::SpawnClouds(float weatherSeed, float maxDist)
{
    Random::SetSeed(seedOf(weatherSeed));
    const float weather = Random::SeededValue();
    for (const Deck* deck : {&background, &foreground}) {
        const Vec2 spacing = lerp(deck->clearest, deck->worst, weather);
        const float depth = deck->spawnPosMax.z - gameCamera->transform().position().z;
        float x = gameCamera->toWorld({0, 0}, depth).x; // the view's left edge
        while (x < maxDist) {
            x += lerp(spacing.x, spacing.y, Random::SeededValue());
            spawn(*deck, x);
        }
    }
}

void CloudSpawner::spawn(const Deck& deck, float xPos)
{
    const int which = Random::SeededRange(0, int(deck.templates.size()));
    engine::SceneObject& cloud = *templatePool.getInstance(deck.templates[std::size_t(which)]);
    Vec3 place{xPos, 0, 0};
    for (int axis = 0; axis < 3; axis++)
        place[axis] += lerp(deck.spawnPosMin[axis], deck.spawnPosMax[axis], Random::SeededValue());
    cloud.transform().setLocalPosition(place);
}

// The same wind for nobody else: it draws from the generator of decoration.
engine::Routine CloudMover::drift()
{
    constexpr float step = 0.03f;
    const float wind = engine::Random::cosmetic().range(windRange.x, windRange.y);
    for (;;) {
        co_await engine::seconds(step);
        transform().setLocalPosition(transform().localPosition() + engine::Vec3(wind * step, 0, 0));
    }
}
