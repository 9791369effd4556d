// An endless strip: pieces come and go with the camera.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include <map>

namespace engine {
class Camera;
}

class BackgroundTerrainSpawner : public engine::Component {
public:
    TemplatePool::Template piece;
    int poolSize = 4;
    float templateWidth = 100;
    engine::Ref<engine::Camera> gameCamera;

    void spawnForStage(int stageIndex);
    int rank() const override { return 200; } // after what it hangs on has followed the camera

protected:
    void created() override;
    void late() override; // the camera has moved

private:
    std::map<int, engine::Ref<engine::SceneObject>> activeInstances;
    TemplatePool templatePool;
};
