#include "presentation/kit/CellFit.hpp"
#include <algorithm>
#include <cmath>

float CellFit::cell(float wholeWidth, engine::Vec2 board) const
{
    const float width = engine::clamp01((layoutTall ? gridWidthPct : gridWidthPctWide) / 100);
    const float height = engine::clamp01((layoutTall ? gridHeightPct : gridHeightPctWide) / 100);
    const float wanted = usedWidth(wholeWidth) / fitDorvoStackCount;
    const float limit = std::min(width * board.x, height * board.y) / fitDorvoStackCount;
    return wanted > limit ? std::floor(limit) : wanted;
}
