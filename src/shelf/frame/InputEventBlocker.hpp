// Swallows the pointer over its area.
#pragma once
#include "engine/ui/Pointer.hpp"

class InputEventBlocker : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    void pointerDown(const engine::PointerEvent&) override {}
};
