// Pointer events. A component that wants them also derives from the handlers below. The topmost graphic that takes hits
// gets the event, else its nearest ancestor with a handler for that kind; there it stops.
#pragma once
#include "engine/Camera.hpp"
#include "engine/Object.hpp"
#include <optional>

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
};

// In this order: down, begin drag, drag ..., up, click, end drag. After a drag has begun no click follows.
struct DownHandler {
    virtual ~DownHandler() = default;
    virtual void pointerDown(const PointerEvent&) = 0;
};
struct UpHandler {
    virtual ~UpHandler() = default;
    virtual void pointerUp(const PointerEvent&) = 0;
};
struct ClickHandler {
    virtual ~ClickHandler() = default;
    virtual void pointerClicked(const PointerEvent&) = 0;
};
struct BeginDragHandler {
    virtual ~BeginDragHandler() = default;
    virtual void dragBegan(const PointerEvent&) = 0;
};
struct DragHandler {
    virtual ~DragHandler() = default;
    virtual void dragged(const PointerEvent&) = 0;
};
struct EndDragHandler {
    virtual ~EndDragHandler() = default;
    virtual void dragEnded(const PointerEvent&) = 0;
};
struct EnterHandler {
    virtual ~EnterHandler() = default;
    virtual void pointerEntered(const PointerEvent&) = 0;
    virtual void pointerLeft(const PointerEvent&) {}
};

class Graphic;

// The topmost graphic at a point of the screen that takes hits; none in the bars and on free ground.
struct Hit {
    Graphic* graphic = nullptr;
    const Camera* camera = nullptr; // none: an overlay
};
Hit hitAt(Vec2 screen);
// The object itself or the nearest one above it that answers to presses or clicks.
SceneObject* answering(SceneObject* object);

// Turns presses, moves and releases into the events above. The input phase of the frame drives it.
struct Gestures {
    static void press(int pointer, Vec2 at);
    // Where the way to this point would begin a drag, if it does.
    static std::optional<Vec2> dragStart(int pointer, Vec2 to);
    static void move(int pointer, Vec2 at);
    static void release(int pointer, Vec2 at, bool isCanceled = false);
};

} // namespace engine
