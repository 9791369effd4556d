// The logical screen, in canvas units from the bottom left. The window only scales this picture and adds bars.
#pragma once
#include "engine/base/Math.hpp"

namespace engine {

struct Screen {
    static Vec2 size();
    static float width() { return size().x; }
    static float height() { return size().y; }
    static Rect safeArea();            // the full screen, unless a test sets it
    static void setSize(Vec2 size);    // at once; canvases and cameras follow; holds until the next scene
    static void fixSize(Vec2 size);    // the same for all scenes to come
    static void enterScene(Vec2 size); // what a new scene asks for
    static void setSafeArea(Rect area);
    static bool isFullScreen();
    static void setFullScreen(bool on);
};

} // namespace engine
