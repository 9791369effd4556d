// Polled input. Positions are in canvas units from the screen's bottom left. A mouse is never a touch.
#pragma once
#include "engine/Math.hpp"
#include <vector>

namespace engine {

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Canceled };
    int finger;
    Vec2 position;
    Phase phase;
};

struct Input {
    static const std::vector<Touch>& touches();
    static Vec2 mousePosition();
    static bool isMouseHeld();     // the left button; press and release are never seen in the same frame
    static bool wasMousePressed(); // only in the frame it goes down
    static bool wasMouseReleased();
    static bool wasBackPressed();  // Escape, only in the frame it goes down; key repeat never counts
    static bool wasDebugPressed(); // F3
    static Vec3 acceleration();    // 0 sideways on the desktop; arrow keys feed it
    static bool isMultiTouch();
    static void setMultiTouch(bool on); // off: one pointer at a time
};

} // namespace engine
