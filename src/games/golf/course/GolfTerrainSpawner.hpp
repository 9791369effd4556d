// Keeps the course: it makes each hole's ground once, beside its neighbours, and always has the ones around the camera.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include <map>
#include <memory>

namespace engine {
class Camera;
}
class GolfTerrain;
struct GolfCourse;

class GolfTerrainSpawner : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    static inline engine::Static<engine::Ref<GolfTerrainSpawner>> instance;

    engine::Ref<engine::Camera> gameCamera;
    engine::Ref<engine::SceneObject> grassTemplate; // carries the GolfTerrain, as large as spawnSize
    int poolSize = 20;
    float spawnSize = 100;   // width of a hole's ground in the world
    float spawnHeight = -50; // where its own y = 0 lies
    bool spawnTerrain = false;

    void init(); // takes the whole course away
    void spawnTerrainForStage(int stageIndex, const std::shared_ptr<GolfCourse>& course, bool reset);
    engine::SceneObject& getTerrainObject(int stageIndex);
    bool getTerrainLimits(int stageIndex, Vec3& worldMin, Vec3& worldMax);
    static void resetTerrainObject(engine::SceneObject& terrain); // flag up, hole tee down
    int getIndexForPos(Vec3 position) const;
    Vec3 getPosForIndex(int index) const { return {spawnSize * float(index), spawnHeight, 0}; }

protected:
    void created() override;
    void update() override;

private:
    TemplatePool templatePool;
    std::map<int, engine::Ref<engine::SceneObject>> activeInstances; // by hole
};
