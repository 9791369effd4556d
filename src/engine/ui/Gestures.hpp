// Turns presses, moves and releases into the events of Pointer.hpp.
#pragma once
#include "engine/ui/Pointer.hpp"
#include <optional>

namespace engine {

class Graphic;

// The topmost graphic at a point of the screen that takes hits; none in the bars and on free ground.
struct Hit {
    Graphic* graphic = nullptr;
    Camera* camera = nullptr; // none: an overlay
};
Hit hitAt(Vec2 screen);
// The object itself or the nearest one above it that answers to presses or clicks.
SceneObject* answering(SceneObject* object);

// The input phase of the frame drives it.
struct Gestures {
    static void press(int pointer, Vec2 at);
    // Where the way to this point would begin a drag, if it does.
    static std::optional<Vec2> dragStart(int pointer, Vec2 to);
    static void move(int pointer, Vec2 at);
    static void release(int pointer, Vec2 at, bool isCanceled = false);
    // The way of the last press so far, up to its release. Input::mousePosition may have begun later and gone on since.
    struct Way {
        Vec2 from{0}, to{0};
    };
    static Way wayOf(int pointer);
};

} // namespace engine
