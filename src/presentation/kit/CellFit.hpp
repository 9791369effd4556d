// How large the cells of a square board become: as the width allows, unless the board's own rectangle is too low.
#pragma once
#include "engine/base/Math.hpp"

struct CellFit {
    float across = 5;        // cells that must fit into the width
    float gridWidthPct = 95; // of the width, which they may take

    float usedWidth(float whole) const { return gridWidthPct / 100 * whole; }
    float cell(float wholeWidth, engine::Vec2 board) const;
};
