// Swallows the pointer over its area.
#pragma once
#include "engine/ui/Pointer.hpp"

class InputEventBlocker : public engine::Component,
                          public engine::DownHandler,
                          public engine::UpHandler,
                          public engine::DragHandler {
public:
    void pointerDown(const engine::PointerEvent&) override {}
    void pointerUp(const engine::PointerEvent&) override {}
    void dragged(const engine::PointerEvent&) override {}
};
