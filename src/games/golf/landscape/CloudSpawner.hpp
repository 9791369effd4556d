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

    Templates backgroundTemplates, foregroundTemplates; // behind and in front of the course
    int poolSizeBG = 1, poolSizeFG = 2;
    // The least and the most between two clouds, in the clearest and in the worst weather.
    Vec2 densityMinBGClouds{1000, 10000}, densityMaxBGClouds{500, 1000};
    Vec2 densityMinFGClouds{500, 1000}, densityMaxFGClouds{100, 400};
    // A cloud's place: x from its turn on, y and z as they are.
    Vec3 spawnPosMinBG{-100, 100, 900}, spawnPosMaxBG{100, 100, 1000};
    Vec3 spawnPosMinFG{-100, 50, 80}, spawnPosMaxFG{100, 50, 100};
    engine::Ref<engine::Camera> gameCamera;

    // Requests for a single cloud in the next frame, to try out places and templates.
    bool forceSpawnBG = false, forceSpawnFG = false;
    float nextSpawnPos = 0;
    int nextSpawnIndex = -1;

    void SpawnClouds(float weatherSeed, float maxDist);
    Vec2 getCameraBoundary(float targetDepth) const; // x of the view's left and right edge
    // `which` of the templates; -1: any.
    void spawnBackground(float xPos, int which);
    void spawnForeground(float xPos, int which);

protected:
    void created() override;
    void update() override;

private:
    using Spawn = void (CloudSpawner::*)(float xPos, int which);
    void scatter(float from, float to, Vec2 spacing, Spawn spawnOne);
    void spawn(const Templates& templates, float xPos, int which, Vec3 placeMin, Vec3 placeMax);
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
