/*
 * Turns SDL's events into calls of the engine's InputFeed and keeps track of whether the program
 * is away. In each frame takeAll empties the queue through take, then compares states that no
 * event tells reliably: a press from before leaving, the text field's focus and the arrow keys.
 * While the program is hidden waitAway blocks on the same queue, so the flags behind isAway change
 * in one place for both. Whatever takes the program away passes through leave, which drops all
 * pointers and saves.
 */
#include "app/Events.hpp"
#include "engine/draw/Window.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Device.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"
#include <SDL.h>
#include <algorithm>

namespace app {

using engine::InputFeed;
using engine::Vec2;

// Before SDL starts: a mouse is never a touch, nor a touch a mouse.
Events::Events()
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Android's back button then arrives as the key SDLK_AC_BACK, which takeKey handles.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // The click that brings the window to the front counts as a press, too.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
}

void Events::takeAll()
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) take(event);
    // Only after the queue is empty: a release that it finds there must be one that has just come.
    findHiddenPress();
    followTextField();
    followArrows();
}

void Events::waitAway()
{
    engine::setAppPaused(true);
    const Uint64 since = SDL_GetTicks64();
    // A request to quit ends the wait as well, or a hidden program could not be closed.
    while (isAway() && !engine::Device::quitRequested()) {
        SDL_Event event;
        if (SDL_WaitEvent(&event)) take(event);
    }
    // No frame is played for this time. The engine is told of it in seconds, so 3500 ticks count
    // as 3.5.
    engine::addRealTime(double(SDL_GetTicks64() - since) / 1000);
    engine::setAppPaused(false);
}

void Events::take(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        return engine::Device::quit();
    case SDL_APP_WILLENTERBACKGROUND:
        // Pointers are let go and the store is saved at the first of the two events; isAway turns
        // true only with the second.
        return leave();
    case SDL_APP_DIDENTERBACKGROUND:
        isInBackground = true;
        return;
    case SDL_APP_DIDENTERFOREGROUND:
        isInBackground = false;
        return;
    case SDL_WINDOWEVENT:
        return takeWindow(event.window.event);
    case SDL_KEYDOWN:
        return takeKey(event);
    case SDL_TEXTINPUT:
        return InputFeed::type(event.text.text);
    case SDL_MOUSEMOTION:
        return InputFeed::move(engine::mousePointer, engine::Window::toScreen({event.motion.x, event.motion.y}));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return takeButton(event);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return takeFinger(event);
    }
}

void Events::takeWindow(int what)
{
    switch (what) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        isHidden = true;
        return leave();
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN:
        isHidden = false;
        return;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        // Losing the focus doesn't set isHidden: a window that can still be seen goes on playing.
        return leave();
    }
}

// No release reaches a window without the focus, and nobody knows whether the program will come back.
void Events::leave()
{
    InputFeed::letGo();
    if (SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) oldPress = OldPress::Held;
    // Later events of these fingers find no place and are ignored until they touch anew.
    fingers.clear();
    engine::Store::save();
}

// A window that was hidden under a held button never hears of its release. SDL still believes in the old press then,
// and keeps the next one to itself.
void Events::findHiddenPress()
{
    // Say the button was held on leaving (Held) and let go outside. The first call that sees it
    // up, with no release in the queue, makes it LetGo. When it goes down again over the window,
    // SDL reports nothing, so the press is made here and the state returns to None.
    if (oldPress == OldPress::None) return;
    // Asks the desktop, not SDL's own record, which may still hold the old press. It is read
    // before pumping, so that a release already seen here has had its chance to reach the queue.
    const bool isDown = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
    SDL_PumpEvents();
    if (!isDown && !SDL_HasEvent(SDL_MOUSEBUTTONUP)) oldPress = OldPress::LetGo; // else its release has just come
    if (!isDown || oldPress == OldPress::Held || !SDL_GetMouseFocus()) return;
    oldPress = OldPress::None;
    int x = 0, y = 0;
    SDL_GetMouseState(&x, &y);
    InputFeed::press(engine::mousePointer, engine::Window::toScreen({x, y}));
}

void Events::takeKey(const SDL_Event& event)
{
    const SDL_Keysym& key = event.key.keysym;
    if (key.sym == SDLK_BACKSPACE) return InputFeed::eraseLetter(); // may repeat
    // Holding a key must not toggle full screen or go back again and again.
    if (event.key.repeat) return;
    const bool isPaste = key.sym == SDLK_v && (key.mod & (KMOD_CTRL | KMOD_GUI));
    if (isPaste) return InputFeed::type(engine::Device::copiedText());
    // Tested before the plain return key below, so that Alt+Enter doesn't submit as well.
    const bool isAltEnter = key.sym == SDLK_RETURN && (key.mod & KMOD_ALT);
    if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK)
        InputFeed::pressBack();
    else if (key.sym == SDLK_F3)
        InputFeed::pressDebug();
    else if (key.sym == SDLK_F11 || isAltEnter)
        engine::Screen::setFullScreen(!engine::Screen::isFullScreen());
    else if (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER)
        InputFeed::submit();
}

void Events::takeButton(const SDL_Event& event)
{
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    const auto tell = isDown ? InputFeed::press : InputFeed::release;
    if (event.button.button == SDL_BUTTON_LEFT) {
        // Its press was kept back, see findHiddenPress, and it was shorter than a frame.
        if (!isDown && oldPress == OldPress::LetGo)
            InputFeed::press(engine::mousePointer, engine::Window::toScreen({event.button.x, event.button.y}));
        // Cleared by a press as well as by a release, so findHiddenPress doesn't add a second
        // press.
        oldPress = OldPress::None;
        return tell(engine::mousePointer, engine::Window::toScreen({event.button.x, event.button.y}));
    }
    // A press needs a second pointer at rest. A release is passed on without one, at the mouse's
    // place, so that no press stays open.
    const auto resting = engine::Input::secondPointer();
    if (event.button.button != SDL_BUTTON_RIGHT || (isDown && !resting)) return;
    tell(engine::secondPointerId, resting.value_or(engine::Input::mousePosition())); // the scene may have taken it away
}

void Events::takeFinger(const SDL_Event& event)
{
    const SDL_TouchFingerEvent& touch = event.tfinger;
    // The index in the list is the finger's number for the engine. If two fingers hold 0 and 1 and
    // the first lifts, its place becomes 0, that is free, and the next finger gets number 0 while
    // the other keeps 1.
    const std::int64_t id = touch.fingerId + 1; // theirs may be 0
    auto place = std::find(fingers.begin(), fingers.end(), id);
    if (place == fingers.end()) {
        // A finger that moves or lifts without a known press is ignored.
        if (event.type != SDL_FINGERDOWN) return;
        place = std::find(fingers.begin(), fingers.end(), 0);
        if (place == fingers.end()) place = fingers.insert(place, 0);
        *place = id;
    }
    // SDL gives touches as fractions of the window, so 0.5 of a width of 540 is 270, in the same
    // units as the mouse.
    int width = 1, height = 1;
    if (SDL_Window* window = SDL_GetWindowFromID(touch.windowID)) SDL_GetWindowSize(window, &width, &height);
    const Vec2 at = engine::Window::toScreen(Vec2(touch.x, touch.y) * Vec2(width, height));
    const int finger = int(place - fingers.begin());
    if (event.type == SDL_FINGERDOWN) return InputFeed::press(finger, at);
    if (event.type == SDL_FINGERMOTION) return InputFeed::move(finger, at);
    InputFeed::release(finger, at);
    *place = 0;
}

// A phone's keyboard shows only while something can be typed.
void Events::followTextField()
{
    const bool isWanted = engine::TextField::focused();
    // SDL is called only on a change, not in every frame.
    if (isTyping == isWanted) return;
    isTyping = isWanted;
    isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Events::followArrows()
{
    // Each key counts 0 or 1, so opposite arrows cancel out and right alone gives 1.
    const Uint8* keys = SDL_GetKeyboardState(nullptr);
    InputFeed::setTilt(
        {keys[SDL_SCANCODE_RIGHT] - keys[SDL_SCANCODE_LEFT], keys[SDL_SCANCODE_UP] - keys[SDL_SCANCODE_DOWN]});
}

} // namespace app
