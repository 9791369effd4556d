#include "presentation/kit/CellFit.hpp"
#include <algorithm>
#include <cmath>

float CellFit::cell(float wholeWidth, engine::Vec2 board) const
{
    constexpr float usedHeight = 0.95f;
    const float wanted = usedWidth(wholeWidth) / across;
    const float limit = std::min(usedWidth(board.x), usedHeight * board.y) / across;
    return wanted > limit ? std::floor(limit) : wanted;
}
