// What pieces in play are copied from, with their hints and effects.
#pragma once
#include "games/oddwick/board/OddwickTileModel.hpp"

namespace engine {
class Scene;
}

std::shared_ptr<const OddwickTileSet> addPieceTemplates(engine::Scene& scene); // the models that refer to them
