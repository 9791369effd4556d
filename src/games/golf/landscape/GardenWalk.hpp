// Scatters things along the edge of a strip of ground: trees and rocks, and many small props. The round's seed decides,
// so both players see the same.
#pragma once
#include "engine/scene/World.hpp"

class RollingTerrainMesh;

class GardenWalk : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<RollingTerrainMesh> ground;
    int numSpawns = 10;
    float startX = 0;
    Vec3 walkMin{0}, walkMax{0}; // x: from one to the next; y and z: beside the way
    float scaleMin = 1, scaleMax = 1;

    int rank() const override { return 200; }

protected:
    void started() override;
    virtual void put(Vec3 place, float scale) = 0; // which stands on the edge, in the units of this object
};

// Copies of templates.
class TemplateSpawner : public GardenWalk {
public:
    std::vector<engine::Ref<engine::SceneObject>> templates;

protected:
    void started() override;
    void put(Vec3 place, float scale) override;
};

// Props in one mesh: flowers, stones, mushrooms. They lie side by side in its picture.
class ClutterSpawner : public GardenWalk {
public:
    int kinds = 1;

protected:
    void put(Vec3 place, float scale) override;
};
