// The logical screen, in canvas units from the bottom left. The window only scales this picture and adds bars.
#pragma once
#include "engine/Math.hpp"

namespace engine {

struct Screen {
    static Vec2 size();
    static float width() { return size().x; }
    static float height() { return size().y; }
    static Rect safeArea();         // the full screen, unless a test sets it
    static void setSize(Vec2 size); // at once; canvases and cameras follow
    static void setSafeArea(Rect area);
    static bool isFullScreen();
    static void setFullScreen(bool on);
};

} // namespace engine
