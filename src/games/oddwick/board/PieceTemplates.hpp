// What pieces in play are copied from, with their hints and effects.
#pragma once
#include "games/oddwick/board/OddwickTileModel.hpp"

namespace engine {
class Scene;
}

engine::SceneObject& addTileTemplate(engine::Scene& scene);
std::shared_ptr<const OddwickTileSet> addHintsAndEffects(engine::Scene& scene); // the models that refer to them
