/*
 * Collects what the window or a script feeds and takes it in once a frame, in the input phase,
 * updating the polled state and passing pointers on to Gestures. Entries are taken in order until
 * one has to wait; it and all behind it stay for the next frame. That way polling code can't miss
 * a press that is released at once. Tilt, multi-touch and the second pointer's place are set
 * directly, past the queue.
 */
#include "engine/ui/Input.hpp"
#include "engine/scene/Frame.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Gestures.hpp"
#include "engine/ui/Widgets.hpp"
#include <algorithm>

namespace engine {

namespace {

// `pointer` and `at` matter only for Press, Move and Release, `text` only for Type.
struct Incoming {
    enum Kind { Press, Move, Release, LetGo, Back, Debug, Type, Erase, Submit } kind;
    int pointer = 0;
    Vec2 at{0};
    std::string text;
};

struct InputState {
    std::vector<Incoming> queue;
    std::vector<int> held;    // pointers that are down, in the order of their presses
    std::vector<int> changed; // pointers that went down or up in this frame
    // A lifted finger stays here, marked as over, until the next frame begins, so that polling
    // code sees where it left.
    std::vector<Touch> touches;
    Vec2 mouse{0}, tilt{0};
    bool isBack = false, isDebug = false, isInterrupted = false;
    bool isMultiTouch = true, hasFingers = false;
    std::optional<Vec2> secondPointer;

    bool isHeld(int pointer) const { return std::find(held.begin(), held.end(), pointer) != held.end(); }
    bool hasChanged(int pointer) const { return std::find(changed.begin(), changed.end(), pointer) != changed.end(); }
    // Null for the mouse and the second pointer, which never get a touch. The pointer holds only
    // until `touches` changes.
    Touch* touch(int finger)
    {
        for (Touch& touch : touches)
            if (touch.finger == finger) return &touch;
        return nullptr;
    }

    void beginFrame()
    {
        isBack = isDebug = isInterrupted = false;
        changed.clear();
        std::erase_if(touches, [](const Touch& touch) { return touch.isOver; });
    }

    void takeIn()
    {
        beginFrame();
        // Entries are copied out before use, since feeding may move the queue in memory, and are
        // erased together after the loop.
        std::size_t taken = 0;
        // Handlers may feed the queue while it is read.
        for (; taken < queue.size() && !mustWait(queue[taken]); taken++) take(Incoming(queue[taken]));
        queue.erase(queue.begin(), queue.begin() + std::ptrdiff_t(taken));
    }

    // Lets a pointer go down or up only once a frame: press, release and press of one finger take
    // three frames. So a finger can't come down again while its lifted touch is still listed.
    // LetGo waits likewise for a press taken in this frame, and a second Back for the next frame,
    // so that both are seen.
    bool mustWait(const Incoming& next) const
    {
        switch (next.kind) {
        case Incoming::Press:
        case Incoming::Release:
            return hasChanged(next.pointer);
        case Incoming::LetGo:
            return std::any_of(held.begin(), held.end(), [&](int p) { return hasChanged(p); });
        case Incoming::Back:
            return isBack;
        default:
            return false;
        }
    }

    void take(const Incoming& next)
    {
        switch (next.kind) {
        case Incoming::Press:
            return press(next.pointer, next.at);
        case Incoming::Move:
            return move(next.pointer, next.at);
        case Incoming::Release:
            return release(next.pointer, next.at, false);
        case Incoming::LetGo:
            // Must come before the loop empties `held`. If nothing was held, nothing counts as
            // interrupted.
            isInterrupted |= !held.empty();
            while (!held.empty()) release(held.back(), positionOf(held.back()), true);
            return;
        case Incoming::Back:
            isBack = true;
            return;
        case Incoming::Debug:
            isDebug = true;
            return;
        default:
            break;
        }
        // Text input goes to the field focused at this moment in the queue, so a press before it
        // may already have changed that; without a field it is dropped.
        TextField* field = TextField::focused();
        if (!field) return;
        if (next.kind == Incoming::Type) field->type(next.text);
        if (next.kind == Incoming::Erase) field->erase();
        if (next.kind == Incoming::Submit) field->submit();
    }

    Vec2 positionOf(int pointer)
    {
        const Touch* finger = touch(pointer);
        // The second pointer rests on its set point, or on the mouse if there is none.
        return finger ? finger->position : pointer == secondPointerId ? secondPointer.value_or(mouse) : mouse;
    }

    void press(int pointer, Vec2 at)
    {
        // Noted before the checks below, so the mouse position is right even if the press is
        // refused.
        if (pointer == mousePointer) mouse = at;
        const bool isOutside = at.x < 0 || at.y < 0 || at.x >= Screen::width() || at.y >= Screen::height();
        // A refused pointer isn't listed as held, so its later moves and release reach no press,
        // click or drag handler.
        if (isOutside || isHeld(pointer) || (!isMultiTouch && !held.empty())) return;
        // Listed before Gestures is told, so that handlers which poll the input already find the
        // pointer down.
        held.push_back(pointer);
        changed.push_back(pointer);
        if (pointer >= 0) {
            touches.push_back({pointer, at});
            hasFingers = true;
        }
        Gestures::press(pointer, at);
    }

    // A flick may cross the whole board between two frames: its drag still begins beside the press, not at its end.
    void move(int pointer, Vec2 at)
    {
        // The extra step lets the drag begin just past the threshold; the second one then brings
        // the rest of the way as an ordinary drag.
        if (const auto start = Gestures::dragStart(pointer, at)) moveTo(pointer, *start);
        moveTo(pointer, at);
    }

    void moveTo(int pointer, Vec2 at)
    {
        if (pointer == mousePointer) mouse = at;
        if (Touch* finger = touch(pointer)) {
            if (finger->position == at) return;
            finger->position = at;
        }
        // The mouse hovers without its button; other pointers count only while they are held.
        if (isHeld(pointer) || pointer == mousePointer) Gestures::move(pointer, at);
    }

    void release(int pointer, Vec2 at, bool isCanceled)
    {
        // The last stretch is moved first, so a drag reaches its final point before it ends, and a
        // quick flick still becomes a drag instead of a click.
        move(pointer, at);
        if (!isHeld(pointer)) return;
        std::erase(held, pointer);
        changed.push_back(pointer);
        if (Touch* finger = touch(pointer)) finger->isOver = true;
        Gestures::release(pointer, at, isCanceled);
    }
};

InputState& inputState()
{
    static auto& state = *new Static<InputState>;
    // Registered with the first use of the state, and only once. The lambda needs no capture
    // because `state` is static.
    static const AtPhase takesIn(Phase::Input, [] { state->takeIn(); });
    return *state;
}

void put(Incoming next)
{
    auto& queue = inputState().queue;
    // A fast mouse tells more than a frame can use.
    const bool repeats = next.kind == Incoming::Move && !queue.empty() && queue.back().kind == Incoming::Move &&
                         queue.back().pointer == next.pointer;
    // Only a move directly behind another of the same pointer replaces it. Moves to 10, 20 and 30
    // leave just 30; with a press after 20, the queue keeps 20, the press and 30.
    if (repeats) queue.pop_back();
    queue.push_back(std::move(next));
}

} // namespace

const std::vector<Touch>& Input::touches() { return inputState().touches; }
bool Input::hasFingers() { return inputState().hasFingers; }
Vec2 Input::mousePosition() { return inputState().mouse; }
bool Input::isMouseHeld() { return inputState().isHeld(mousePointer); }
bool Input::wasBackPressed() { return inputState().isBack; }
bool Input::wasDebugPressed() { return inputState().isDebug; }
bool Input::wasInterrupted() { return inputState().isInterrupted; }
std::optional<int> Input::heldPointer()
{
    // Touches are in the order of their presses, and those lifted in this frame are passed over.
    // The second pointer is never reported.
    for (const Touch& touch : touches())
        if (!touch.isOver) return touch.finger;
    return isMouseHeld() ? std::optional(mousePointer) : std::nullopt;
}
std::optional<Vec2> Input::heldAt(int pointer)
{
    if (!inputState().isHeld(pointer)) return {};
    return inputState().positionOf(pointer);
}
Vec3 Input::acceleration() { return {inputState().tilt, -1}; }
// Turning it off releases nothing; it only refuses new presses while any pointer, the mouse
// included, is down.
void Input::setMultiTouch(bool on) { inputState().isMultiTouch = on; }
void Input::setSecondPointer(std::optional<Vec2> at) { inputState().secondPointer = at; }
std::optional<Vec2> Input::secondPointer() { return inputState().secondPointer; }

void InputFeed::press(int pointer, Vec2 at) { put({Incoming::Press, pointer, at, {}}); }
void InputFeed::move(int pointer, Vec2 at) { put({Incoming::Move, pointer, at, {}}); }
void InputFeed::release(int pointer, Vec2 at) { put({Incoming::Release, pointer, at, {}}); }
void InputFeed::letGo() { put({Incoming::LetGo, 0, {}, {}}); }
void InputFeed::pressBack() { put({Incoming::Back, 0, {}, {}}); }
void InputFeed::pressDebug() { put({Incoming::Debug, 0, {}, {}}); }
void InputFeed::type(std::string text) { put({Incoming::Type, 0, {}, std::move(text)}); }
void InputFeed::eraseLetter() { put({Incoming::Erase, 0, {}, {}}); }
void InputFeed::submit() { put({Incoming::Submit, 0, {}, {}}); }
void InputFeed::setTilt(Vec2 arrows) { inputState().tilt = arrows; }
// Stays false while an entry waits for a later frame.
bool InputFeed::isEmpty() { return inputState().queue.empty(); }

} // namespace engine
