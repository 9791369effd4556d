// What comes from the window library: the pointer, keys and the life of the program.
#pragma once
#include "engine/base/Math.hpp"
#include <cstdint>
#include <vector>

union SDL_Event;

namespace app {

class Events {
public:
    Events();

    void takeAll();  // hands everything that has come to the engine
    void waitAway(); // while the program is minimised or hidden: sleeps, and tells the engine
    bool isAway() const { return isHidden || isInBackground; }

private:
    void take(const SDL_Event& event);
    void takeWindow(int what);
    void takeKey(const SDL_Event& event);
    void takeFinger(const SDL_Event& event);
    void takeButton(const SDL_Event& event);
    void leave();
    void findHiddenPress();
    void followTextField();
    void followArrows();

    std::vector<std::int64_t> fingers;                                   // by our number; 0 is free
    enum class OldPress { None, Held, LetGo } oldPress = OldPress::None; // of the left button, from before leaving
    bool isHidden = false, isInBackground = false, isTyping = false;
};

} // namespace app
