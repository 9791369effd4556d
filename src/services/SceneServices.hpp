// What every scene has: the watch over the frame rate, and a look at it for developers (F3).
#pragma once
#include "engine/scene/World.hpp"

engine::SceneObject& addSceneServices(engine::Scene& scene);
