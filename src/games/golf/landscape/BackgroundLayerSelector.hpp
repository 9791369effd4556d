// Shows one of several landscapes, the same for both players.
#pragma once
#include "engine/base/Description.hpp"
#include "engine/scene/World.hpp"

// Holds the sets to choose from and can be reached through instance from created() on.
class BackgroundLayerSelector : public engine::Component {
public:
    static inline engine::Static<engine::Ref<BackgroundLayerSelector>> instance;
    struct ObjectSet {
        // Empty references are allowed; show() skips them.
        std::vector<engine::Ref<engine::SceneObject>> items;
    };
    std::vector<ObjectSet> activeSets;

    void selectLayers(float seed);
    void show(int which);
    void describe(engine::Description& values) const override { values("set", shown); }

protected:
    void created() override { instance = engine::Ref(this); }

private:
    // Stays -1 until show() is first called, then holds the number asked for.
    int shown = -1;
};
