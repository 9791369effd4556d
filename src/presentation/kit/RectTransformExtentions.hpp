// Small helpers for UI rectangles.
#pragma once
#include "engine/scene/Component.hpp"

struct RectTransformExtentions {
    // Takes over the other's anchors, position and size; or both take over each other's.
    static void MoveTo(engine::RectTransform& self, const engine::RectTransform& other);
    static void SwapWith(engine::RectTransform& self, engine::RectTransform& other);
};
