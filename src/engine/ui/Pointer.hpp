// Pointer events. A component that wants them also derives from the handlers below. The topmost graphic that takes hits
// gets the event, else its nearest ancestor with a handler for that kind; there it stops.
#pragma once
#include "engine/draw/Camera.hpp"
#include "engine/scene/SceneObject.hpp"

namespace engine {

struct PointerEvent {
    int pointer = -1; // -1 the left button, fingers from 0
    Vec2 position{0}; // a click's is that of the release
    Vec2 pressPosition{0};
    Vec2 delta{0};           // since the last event; never (0, 0) when a drag begins
    Ref<Camera> pressCamera; // the one that draws the pressed object; none for overlays
    Ref<Camera> camera;      // the one under the pointer now
    // What was pressed and what is now under the pointer: the nearest object that answers to presses or clicks, else
    // the graphic's own.
    Ref<SceneObject> pressed, under;
    // The second tap of a double tap, under which something else has come to light meanwhile. Buttons don't answer it.
    bool isStray = false;
};

// In this order: down, drag began, dragged ..., up, click, drag ended. After a drag has begun no click follows.
struct PressHandler {
    virtual ~PressHandler() = default;
    virtual void pointerDown(const PointerEvent&) = 0;
    virtual void pointerUp(const PointerEvent&) {}
};
struct ClickHandler {
    virtual ~ClickHandler() = default;
    virtual void pointerClicked(const PointerEvent&) = 0;
};
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual void dragBegan(const PointerEvent&) {}
    virtual void dragged(const PointerEvent&) {}
    virtual void dragEnded(const PointerEvent&) {}
};
struct EnterHandler {
    virtual ~EnterHandler() = default;
    virtual void pointerEntered(const PointerEvent&) = 0;
    virtual void pointerLeft(const PointerEvent&) = 0;
};

} // namespace engine
