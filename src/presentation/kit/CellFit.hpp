// How large the cells of a square board become: as the width allows, unless the board's own rectangle is too low.
#pragma once
#include "engine/base/Math.hpp"

struct CellFit {
    float fitDorvoStackCount = 5; // cells that must fit into the width
    bool layoutTall = true;
    // What they may take of the room there is, in tall and in wide layouts.
    float gridWidthPct = 95, gridHeightPct = 95, gridWidthPctWide = 95, gridHeightPctWide = 22;

    float usedWidth(float whole) const { return engine::clamp01(gridWidthPct / 100) * whole; }
    float cell(float wholeWidth, engine::Vec2 board) const;
};

// Boards that fill their own rectangle leave a good half cell free all around, and stay within `fit`.
float cellWithin(engine::Vec2 own, engine::Vec2 fit, int cols, int rows);
