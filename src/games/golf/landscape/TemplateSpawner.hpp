// Scatters copies of templates along a way: trees and rocks. The round's seed decides, so both players see the same.
#pragma once
#include "engine/scene/World.hpp"

class RollingTerrainMesh;

class TemplateSpawner : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    int numSpawns = 10;
    float startX = -100;
    Vec3 walkMin{0}, walkMax{0}; // x: from one to the next; y and z: beside the way
    Vec3 scaleMin{1}, scaleMax{1};
    std::vector<engine::Ref<engine::SceneObject>> templates;
    engine::Ref<RollingTerrainMesh> ground; // optional: they stand on its edge
    bool flipsEveryOther = false;

    void spawnTemplates();
    int rank() const override { return 200; }

protected:
    void started() override { spawnTemplates(); }
};
