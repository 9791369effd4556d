// What tutorial and training menu have in common: the workshop wall, sounds, and the sheet between two scenes.
#pragma once
#include "frame/covers/Covers.hpp"
#include "presentation/kit/ScreenKit.hpp"

class HomeAudioModel;
namespace engine {
class Scene;
}

struct PipeMenu {
    PipeMenu(engine::Scene& scene, bool hasWater); // that runs over the wall
    void finish(); // once everything is in its place: sounds for its buttons, and what covers them

    engine::Ref<engine::SceneObject> system, canvas;
    engine::Ref<HomeAudioModel> sounds;
};
