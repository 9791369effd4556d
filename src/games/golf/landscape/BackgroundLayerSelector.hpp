// Shows one of several landscapes, the same for both players.
#pragma once
#include "engine/scene/World.hpp"

class BackgroundLayerSelector : public engine::Component {
public:
    std::vector<std::vector<engine::Ref<engine::SceneObject>>> activeSets; // they may share things

    void selectLayers(float seed);
    void show(int which);
    void describe(engine::Description& values) const override;

private:
    int shown = -1;
};
