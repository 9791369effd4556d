/*
 * Works out how large a board's cells become from the room it gets. Both functions compare the
 * size wanted with a limit; a size cut down to the limit is rounded down to a whole number, while
 * one that fits keeps its fraction.
 */
#include "presentation/kit/CellFit.hpp"
#include <algorithm>
#include <cmath>

float CellFit::cell(float wholeWidth, engine::Vec2 board) const
{
    const float width = engine::clamp01((layoutTall ? gridWidthPct : gridWidthPctWide) / 100);
    const float height = engine::clamp01((layoutTall ? gridHeightPct : gridHeightPctWide) / 100);
    const float wanted = usedWidth(wholeWidth) / fitDorvoStackCount;
    // For ten cells at 95 percent, a whole width of 400 asks for 38; a board of 400 by 330 in a
    // tall layout allows only 0.95 * 330 / 10 = 31.35, so the cell becomes 31.
    const float limit = std::min(width * board.x, height * board.y) / fitDorvoStackCount;
    return wanted > limit ? std::floor(limit) : wanted;
}

float cellWithin(engine::Vec2 own, engine::Vec2 fit, int cols, int rows)
{
    constexpr float used = 0.95f;
    // One cell more than the board has makes the free border: nine columns in a `fit` 400 wide get
    // at most 0.95 * 400 / 10 = 38 each.
    const float across = float(cols + 1), up = float(rows + 1);
    const float limit = std::min(used * fit.x / across, used * fit.y / up);
    const float wanted = used * own.x / across;
    return wanted > limit ? std::floor(limit) : std::min(wanted, used * own.y / up);
}
