// The board with its marks, for a round and for the tutorial.
#pragma once
#include "games/pipe/board/PipeGameGrid.hpp"

namespace engine {
class Scene;
}

// Empty; its cells come with setupGrid. Name the well below it with `imageBG`.
PipeGameGrid& addPipeGrid(engine::Scene& scene, engine::SceneObject& parent, engine::SceneObject& fillSpace);
