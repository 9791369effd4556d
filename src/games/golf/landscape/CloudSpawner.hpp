// Clouds behind and in front of the course, as many as the round's weather has.
#pragma once
#include "core/helpers/TemplatePool.hpp"

namespace engine {
class Camera;
}

class CloudSpawner : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    // One of the two skies of clouds.
    struct Deck {
        std::vector<TemplatePool::Template> templates;
        Vec2 clearest, worst;          // the least and the most between two clouds, by the weather
        Vec3 spawnPosMin, spawnPosMax; // a cloud's place: x from its turn on, y and z as they are
    };
    Deck background, foreground;
    engine::Ref<engine::Camera> gameCamera;

    void SpawnClouds(float weatherSeed, float maxDist);

protected:
    void created() override;

private:
    void spawn(const Deck& deck, float xPos);
    TemplatePool templatePool;
};

// Lets a cloud drift to the right.
class CloudMover : public engine::Component {
public:
    engine::Vec2 windRange{0.1f, 1}; // units a second

protected:
    void enabled() override { start(drift()); }

private:
    engine::Routine drift();
};
