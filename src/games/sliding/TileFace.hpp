// The picture of a number tile: on the board, in the help pages and as decoration.
#pragma once
#include "presentation/kit/ScreenKit.hpp"

struct TileFace {
    engine::Ref<engine::SceneObject> object;
    engine::Ref<engine::Image> background; // takes the tile's colour
    engine::Ref<engine::Label> label;
};

// Drawn for a tile of 80 units and scaled to `size`.
TileFace addTileFace(engine::SceneObject& parent, engine::Vec2 center, float size);
void writeNumber(engine::Label& label, int number);

// By the tile's step, in the running scene's colour theme.
struct TileColors {
    engine::Color face, number;
};
TileColors tileColors(int step, bool isMax);

// Complete with its number, and coloured as on the board.
TileFace addBoardTile(engine::SceneObject& parent, int number, bool isTripleStyle, engine::Vec2 center, float size);
