// Fits frame, cells and next-tile view of the sliding board to the size of its tiles.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
class GridLayout;
} // namespace engine

class SlidingBoardLayout : public engine::Component {
public:
    engine::Ref<engine::GridLayout> gridLayout, nextLayout;
    engine::Ref<engine::RectTransform> frame, next; // the next-tile view stands on the frame's upper edge

    void fit(float tile, float spacing);
};
