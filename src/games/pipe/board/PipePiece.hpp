// How a piece looks: plate, water, copper.
#pragma once
#include "games/pipe/board/PipeShape.hpp"

// Draws a piece into an object and makes it one. `pitch` is the way from one cell to the next: pieces reach across the
// gap, so that the collars of neighbours meet.
PipeShape& addPipe(engine::SceneObject& object, PipeShape::ShapeType type, float pitch,
                   PipeShape::ShapePowerup powerup = PipeShape::ShapePowerup::None);
