/*
 * Sizes both layouts, the frame and the next-tile view from one tile size and spacing, for a board
 * of 4 by 4.
 */
#include "games/sliding/SlidingBoardLayout.hpp"
#include "engine/ui/Layout.hpp"
#include "games/sliding/SlidingShape.hpp"

using namespace engine;

void SlidingBoardLayout::fit(float tile, float spacing)
{
    constexpr float rim = 7, nextScale = 0.8f; // the waiting tile is smaller than those on the board
    for (auto& layout : {gridLayout, nextLayout}) {
        layout->cellSize = Vec2(tile);
        layout->spacing = Vec2(spacing);
    }
    gridLayout->rect().setSize(Vec2(4 * tile + 3 * spacing));
    nextLayout->rect().setSize(Vec2(tile));
    gridLayout->arrange();
    nextLayout->arrange();

    frame->setSize({4 * tile + 49, 4 * tile + 56});
    const float viewScale = tile / SlidingShape::faceSize;
    const Vec2 middle = frame->anchoredPosition();
    // Comes after the frame's new size, as the upper edge is worked out from its height.
    next->setAnchoredPosition({middle.x, middle.y + frame->height() / 2 - rim});
    next->setLocalScale(viewScale);
    // With a viewScale of 0.5 the inner scale is 1.6, and the two together give 0.8.
    nextLayout->transform().setLocalScale(nextScale / viewScale); // its tile has the right size already
}
