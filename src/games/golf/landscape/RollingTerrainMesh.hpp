// A strip of rolling hills: a sine wave with colours from its edge down. It can scatter things along the wave.
#pragma once
#include "core/helpers/Colors.hpp"
#include "core/helpers/TemplatePool.hpp"

class ClutterSpawner;

class RollingTerrainMesh : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;

    struct RollingTerrainParams {
        float vertScale = 0.5f;
        int steps = 36;
        float curveCycles = 2, curveStart = 0; // waves along the strip, and where the first one begins
        Color colorTop = Colors::green(), colorBot = Colors::white();
        std::vector<Color> colorTopList = {}, colorBotList = {}; // from left to right; two and more replace the above
    };
    struct ClutterGroup {
        TemplatePool::Template thing; // of the pooled kind
        int poolSize = 20;
        Vec3 spawnPosMin{-100, 100, 0}, spawnPosMax{100, 100, 0}; // y is a depth below the wave
        Vec3 spawnScaleMin{1}, spawnScaleMax{1};
        Vec2 density{5, 20}; // how many
    };
    std::vector<RollingTerrainParams> terrainParams; // the match stream chooses one of them when the strip starts
    std::vector<ClutterGroup> clutterGroups;
    engine::Ref<ClutterSpawner> clutterSpawner;
    bool needsUpdate = false; // makes it anew in the next frame; never in a match, since that draws again

    void generateMesh();
    void spawnClutter(float seed);                        // 0: the round's
    void spawnClutterForGroup(const ClutterGroup& group); // copies of its template
    void clearClutter();
    float edgeAt(float worldX) const; // the height of its edge in the world

    int rank() const override { return 200; }

protected:
    void created() override;
    void started() override;
    void update() override;

private:
    float curve(float x) const;
    void scatter(const ClutterGroup& group, const std::function<void(Vec3 place, Vec3 scale)>& put) const;

    std::size_t activeParams = 0;
    std::vector<engine::Ref<engine::SceneObject>> activeClutter; // what spawnClutterForGroup has put there
    TemplatePool templatePool;
};
