/*
 * Fits the board's frame, its grids and the next tile's holder to one tile size.
 */
#include "games/blockpuzzles/SlidingBoardLayout.hpp"
#include "engine/Widgets.hpp"
#include "games/blockpuzzles/SlidingShape.hpp"

using namespace engine;

void SlidingBoardLayout::fit(float tile, float spacing)
{
    constexpr float rim = 7;
    for (auto& layout : {gridLayout, nextLayout}) {
        layout->cellSize = Vec2(tile);
        layout->spacing = Vec2(spacing);
        layout->arrange();
    }
    // A tile of 50 gives a frame of 249 by 256.
    frame->setSize({4 * tile + 49, 4 * tile + 56});
    Vec2 middle = frame->anchoredPosition();
    next->setAnchoredPosition({middle.x, middle.y + frame->height() / 2 - rim});
    next->setLocalScale(tile / SlidingShape::faceSize);
}
