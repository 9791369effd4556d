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
    using Templates = std::vector<TemplatePool::Template>;
    static inline engine::Static<engine::Ref<CloudSpawner>> instance;

    // One of the two skies of clouds.
    struct Deck {
        Templates templates;
        int poolSize;
        // The least and the most between two clouds, in the clearest and in the worst weather.
        Vec2 densityMin, densityMax;
        Vec3 spawnPosMin, spawnPosMax; // a cloud's place: x from its turn on, y and z as they are
    };
    Deck background{{}, 1, {1000, 10000}, {500, 1000}, {-100, 100, 900}, {100, 100, 1000}};
    Deck foreground{{}, 2, {500, 1000}, {100, 400}, {-100, 50, 80}, {100, 50, 100}};
    engine::Ref<engine::Camera> gameCamera;

    // Requests for a single cloud in the next frame, to try out places and templates.
    bool forceSpawnBG = false, forceSpawnFG = false;
    float nextSpawnPos = 0;
    int nextSpawnIndex = -1;

    void SpawnClouds(float weatherSeed, float maxDist);
    Vec2 getCameraBoundary(float targetDepth) const; // x of the view's left and right edge
    // `which` of the templates; -1: any.
    void spawnBackground(float xPos, int which) { spawn(background, xPos, which); }
    void spawnForeground(float xPos, int which) { spawn(foreground, xPos, which); }

protected:
    void created() override;
    void update() override;

private:
    void spawn(const Deck& deck, float xPos, int which);
    TemplatePool templatePool;
};

// Lets a cloud drift to the right.
class CloudMover : public engine::Component {
public:
    bool isAlive = true;
    float updateDelay = 0.03f;
    engine::Vec2 windRange{0.1f, 1}; // units a second
    float windValue = 0;             // one of them

protected:
    void enabled() override { start(drift()); }

private:
    engine::Routine drift();
};
