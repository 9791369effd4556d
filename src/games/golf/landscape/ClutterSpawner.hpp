// Many small props in one mesh: flowers, stones, mushrooms.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"

class RollingTerrainMesh;

class ClutterSpawner : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    struct TextureGroup {
        Vec2 uvMin{0, 1}, uvMax{0, 1}; // a prop's part of the picture
        engine::Color color;
    };
    int numQuads = 10;
    float startX = -100;
    Vec3 walkMin{0}, walkMax{0};   // from one prop to the next
    Vec3 scaleMin{1}, scaleMax{1}; // the size that the whole picture would have
    std::vector<TextureGroup> clutterGroups;
    engine::Ref<RollingTerrainMesh> ground; // optional: props stand on its edge

    bool addLocalClutter(Vec3 localPos, Vec3 scale); // the middle of a prop; false: all quads are in use
    bool addClutter(Vec3 worldPos, Vec3 scale);
    void clearClutter();
    void generateMesh(); // empty

    int rank() const override { return 200; }

protected:
    void created() override { generateMesh(); }
    void started() override;

private:
    engine::MeshData& mesh() { return object().need<engine::MeshRenderer>().mesh; }
    int assignedQuads = 0;
};
