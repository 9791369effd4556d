// The highest home on the lawn puffs a little smoke now and then.
#pragma once
#include "games/oddwick/board/OddwickGameGrid.hpp"

void addChimneySmoke(engine::SceneObject& layer, OddwickGameGrid& grid);
