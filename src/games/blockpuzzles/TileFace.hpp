// The picture of a number tile: on the board, in the help pages and as decoration.
#pragma once
#include "presentation/ScreenKit.hpp"

struct TileFace {
    engine::Ref<engine::SceneObject> object;
    engine::Ref<engine::Image> background; // takes the tile's colour
    engine::Ref<engine::Label> label;
};

// Drawn for a tile of 80 units and scaled to `size`.
TileFace addTileFace(engine::SceneObject& parent, engine::Vec2 center, float size);
void writeNumber(engine::Label& label, int number);
// Complete with colours: 1 blue, 2 orange, all others white.
TileFace addPlainTile(engine::SceneObject& parent, int number, engine::Vec2 center, float size);
