// Polled input. Positions are in canvas units from the screen's bottom left. A mouse is never a touch.
#pragma once
#include "engine/base/Math.hpp"
#include <optional>
#include <string>
#include <vector>

namespace engine {

struct Touch {
    int finger;
    Vec2 position;
    bool isOver = false; // lifted in this frame
};

struct Input {
    static const std::vector<Touch>& touches();
    static bool hasFingers(); // one has touched the screen since the program began
    static Vec2 mousePosition();
    static bool isMouseHeld();                      // the left button
    static bool wasBackPressed();                   // Escape, only in the frame it goes down; key repeat never counts
    static bool wasDebugPressed();                  // F3
    static std::optional<int> heldPointer();        // the finger that came first, else the mouse
    static std::optional<Vec2> heldAt(int pointer); // where a button, a finger or the second pointer is down
    static bool wasInterrupted();                   // the focus was lost: nobody lets go of what this frame releases
    static Vec3 acceleration();                     // 0 sideways on the desktop; arrow keys feed it
    static void setMultiTouch(bool on);             // off: one pointer at a time
    // With a mouse the held right button acts as a second pointer that rests on this point; none: it does nothing.
    static void setSecondPointer(std::optional<Vec2> at);
    static std::optional<Vec2> secondPointer();
};

constexpr int mousePointer = -1, secondPointerId = -2; // fingers count from 0

// What the window and play scripts put in. The next frame takes it in, in order; where a press and its release come
// together, the release waits for the frame after it.
struct InputFeed {
    static void press(int pointer, Vec2 at); // outside the screen: nothing, until it is released
    static void move(int pointer, Vec2 at);
    static void release(int pointer, Vec2 at);
    static void letGo(); // the focus is lost: whatever is held is released without a click
    static void pressBack();
    static void pressDebug();
    static void type(std::string text); // into the text field that has the focus
    static void eraseLetter();
    static void submit();
    static void setTilt(Vec2 arrows); // -1 to 1
    static bool isEmpty();            // all has been taken in
};

} // namespace engine
