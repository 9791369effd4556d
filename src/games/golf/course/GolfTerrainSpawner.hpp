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
    engine::Ref<engine::Camera> gameCamera;
    engine::Ref<GolfTerrain> grassTemplate; // as large as spawnSize
    int poolSize = 20;
    float spawnSize = 100;                    // width of a hole's ground in the world
    bool spawnTerrain = false;                // wherever the camera goes
    std::shared_ptr<const GolfCourse> course; // set before a hole is asked for

    void init(); // takes the whole course away
    GolfTerrain& getTerrainObject(int stageIndex);

protected:
    void created() override;
    void update() override;

private:
    TemplatePool templatePool;
    std::map<int, engine::Ref<GolfTerrain>> activeInstances; // by hole
};
