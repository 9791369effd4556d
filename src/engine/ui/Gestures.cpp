/*
 * Keeps a gesture for each pointer and turns its press, moves and release into calls on the
 * handlers of scene objects. A press finds the graphic under the point and settles who answers for
 * press, click and drag; the later steps speak to those objects, whatever lies beneath by then.
 * Hovering alone follows the object under the pointer. Handlers run in the middle of these
 * functions and may start other gestures, so the state is written before they are told.
 */
#include "engine/ui/Gestures.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Visible.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "engine/ui/Widgets.hpp"

namespace engine {

namespace {

// A drag begins this far from the press: 8 of 375 units.
float dragThreshold() { return 8 / 375.f * std::min(Screen::width(), Screen::height()); }

struct Click {
    // A second before the zero of a clock that starts there, so without an earlier click no press
    // falls within the double tap time.
    double time = -1;
    Vec2 at{0};
    Ref<SceneObject> clicked;
};

struct Gesture {
    int pointer;
    bool isHeld = false, isDragging = false, isStray = false;
    Vec2 pressedAt{0}, releasedAt{0}, last{0};
    Ref<Camera> camera;
    Ref<SceneObject> pressed;
    Ref<SceneObject> press, click, drag; // who answers; each keeps its part until the release
    Ref<SceneObject> entered;
    Click lastClick; // strays don't count, and who taps on is heard
};

std::vector<Gesture>& gestures()
{
    static auto& all = *new Static<std::vector<Gesture>>;
    return *all;
}

// Finds the pointer's gesture or appends one. None is removed, so the last click and the entered
// object outlast a release. Appending may move the others in memory: don't use a reference from
// here after a handler has run.
Gesture& gestureOf(int pointer)
{
    for (Gesture& gesture : gestures())
        if (gesture.pointer == pointer) return gesture;
    Gesture fresh;
    fresh.pointer = pointer;
    return gestures().emplace_back(fresh);
}

template <class Handler> Handler* handlerIn(Component& component)
{
    return component.isActiveAndEnabled() ? castTo<Handler>(&component) : nullptr;
}

// The object itself or the nearest one above it with one of these handlers.
template <class... Handlers> SceneObject* nearest(SceneObject* from)
{
    for (SceneObject* at = from; at; at = at->parent())
        for (const auto& component : at->parts())
            if ((handlerIn<Handlers>(*component) || ...)) return at;
    return nullptr;
}

SceneObject* objectOf(const Hit& hit) { return hit.graphic ? &hit.graphic->object() : nullptr; }

// A tap is stray if it comes soon and close after the last counted click, hits something else, and
// the old point no longer answers with the object clicked then: the scene has changed under the
// finger. With a drag threshold of 8, close means less than 16 units away.
bool isStray(const Click& last, Vec2 at, const SceneObject* clicked)
{
    constexpr double doubleTapTime = 0.4;
    const bool isSecond = Time::real() - last.time < doubleTapTime && length(at - last.at) < 2 * dragThreshold();
    if (!isSecond || last.clicked == clicked) return false;
    return last.clicked != nearest<ClickHandler>(objectOf(hitAt(last.at))); // else a neighbour is meant
}

template <class Handler>
void tell(Ref<SceneObject> told, void (Handler::*method)(const PointerEvent&), const PointerEvent& event)
{
    // The reference and the size are checked anew in each round, since a handler may destroy the
    // object or change its parts.
    for (std::size_t i = 0; told && i < told->parts().size(); i++)
        if (Handler* handler = handlerIn<Handler>(*told->parts()[i])) Log::attempt([&] { (handler->*method)(event); });
}

// Falls back to the graphic's own object if nothing above it answers, so null means that nothing
// was hit.
SceneObject* standsFor(const Hit& hit)
{
    SceneObject* found = answering(objectOf(hit));
    return found ? found : objectOf(hit);
}

PointerEvent describe(const Gesture& gesture, Vec2 at, const Hit& hit)
{
    PointerEvent event;
    event.pointer = gesture.pointer;
    event.position = at;
    event.pressPosition = gesture.pressedAt;
    // Measured from the last known position, so describe() must run before a move or release
    // overwrites that. For a press both are equal and the delta is zero.
    event.delta = at - gesture.last;
    event.pressCamera = gesture.camera;
    event.camera = hit.camera;
    event.pressed = gesture.pressed;
    event.under = standsFor(hit);
    event.isStray = gesture.isStray;
    return event;
}

void hover(Gesture& gesture, const Hit& hit, const PointerEvent& event)
{
    SceneObject* now = nearest<EnterHandler>(objectOf(hit));
    if (gesture.entered == now) return;
    const Ref<SceneObject> left = gesture.entered;
    // Stored before the calls, so that a handler that causes another hover finds the new state and
    // nobody is told twice. The gesture isn't touched after them.
    gesture.entered = now;
    tell(left, &EnterHandler::pointerLeft, event);
    tell(Ref<SceneObject>(now), &EnterHandler::pointerEntered, event);
}

bool contains(const Graphic& graphic, Vec2 screen, const Visible& scene, const Visible::Item& item,
              const Camera* camera)
{
    const Vec3 scale = graphic.transform().worldScale();
    if (scale.x == 0 || scale.y == 0) return false; // not there yet: it is about to appear
    if (!Camera::contains(graphic.rect(), screen, camera)) return false;
    // Clips are nested: the point must lie in each one up the chain, and index 0 ends it.
    for (int cut = item.cut; cut; cut = scene.cuts[std::size_t(cut)].above)
        if (!Camera::contains(scene.cuts[std::size_t(cut)].clip->rect(), screen, camera)) return false;
    return true;
}

} // namespace

Hit hitAt(Vec2 screen)
{
    const Visible& scene = visible();
    // Layers and their items are walked from the last to the first, so the first match is the
    // topmost.
    for (std::size_t i = scene.layers.size(); i-- > 0;) {
        const Visible::Layer& layer = scene.layers[i];
        for (int k = layer.end; k-- > layer.begin;) {
            const Visible::Item& item = scene.items[std::size_t(k)];
            if (!item.graphic->takesHits || !scene.groups[std::size_t(item.group)].blocksInput) continue;
            // Skips what the layer's camera doesn't show. With mask 0b1010 an object in layer 3
            // takes part, one in layer 2 doesn't.
            if (layer.camera && !(layer.camera->mask >> item.graphic->object().layer & 1)) continue;
            if (contains(*item.graphic, screen, scene, item, layer.camera)) return {item.graphic, layer.camera};
        }
    }
    return {};
}

SceneObject* answering(SceneObject* object) { return nearest<PressHandler, ClickHandler>(object); }

void Gestures::press(int pointer, Vec2 at)
{
    const Hit hit = hitAt(at);
    SceneObject* object = objectOf(hit);
    Gesture& gesture = gestureOf(pointer);
    gesture.isHeld = true, gesture.isDragging = false;
    gesture.pressedAt = gesture.last = at;
    gesture.camera = hit.camera;
    gesture.pressed = standsFor(hit);
    gesture.press = nearest<PressHandler>(object);
    gesture.click = nearest<ClickHandler>(object);
    gesture.drag = nearest<DragHandler>(object);
    // Decided now, against the click found just above, and kept until the release, however long
    // the pointer is held.
    gesture.isStray = isStray(gesture.lastClick, at, gesture.click.get());
    const Ref<SceneObject> pressed = gesture.press; // a handler may make room for another pointer's gesture
    TextField* field = TextField::focused();
    // A press that would click anything but the focused field takes its focus away, before the
    // pressed object hears of it.
    if (field && gesture.click != &field->object()) field->blur();
    const PointerEvent event = describe(gesture, at, hit);
    hover(gesture, hit, event);
    tell(pressed, &PressHandler::pointerDown, event);
}

// Gives the point on the straight way to `to` just past the threshold. With a threshold of 8, a
// press at x = 0 and a move to x = 100 it is x = 8.008. The length check also keeps a way of zero
// from being divided by.
std::optional<Vec2> Gestures::dragStart(int pointer, Vec2 to)
{
    const Gesture& gesture = gestureOf(pointer);
    const Vec2 way = to - gesture.pressedAt;
    if (!gesture.isHeld || gesture.isDragging || !gesture.drag || length(way) <= dragThreshold()) return {};
    return gesture.pressedAt + way * (dragThreshold() * 1.001f / length(way)); // rounding must not leave it short
}

Gestures::Way Gestures::wayOf(int pointer)
{
    const Gesture& gesture = gestureOf(pointer);
    // After the release a mouse goes on moving `last`, so the end of the way is kept apart.
    return {gesture.pressedAt, gesture.isHeld ? gesture.last : gesture.releasedAt};
}

void Gestures::move(int pointer, Vec2 at)
{
    Gesture& gesture = gestureOf(pointer);
    if (at == gesture.last) return;
    const Hit hit = hitAt(at);
    PointerEvent event = describe(gesture, at, hit);
    const bool wasDragging = gesture.isDragging;
    // Null while the pointer is up, so mere hovering never begins a drag.
    const Ref<SceneObject> drag = gesture.isHeld ? gesture.drag : nullptr;
    if (drag && !wasDragging && length(at - gesture.pressedAt) >= dragThreshold()) {
        gesture.isDragging = true;
        event.delta = at - gesture.pressedAt; // all that was held back, so that what is dragged stays under the finger
    }
    // Copied, as is `drag`, because handlers called by hover() may make the list of gestures move.
    const bool isDragging = gesture.isDragging;
    gesture.last = at;
    hover(gesture, hit, event);
    if (!isDragging) return;
    if (!wasDragging) tell(drag, &DragHandler::dragBegan, event);
    tell(drag, &DragHandler::dragged, event);
}

void Gestures::release(int pointer, Vec2 at, bool isCanceled)
{
    // Canceled, it hits nothing: no click follows, but pointerUp and, after a drag, dragEnded
    // still come.
    const Hit hit = isCanceled ? Hit{} : hitAt(at);
    Gesture& kept = gestureOf(pointer);
    if (!kept.isHeld) return;
    // The handlers below are told from this copy, while the kept gesture is already reset and free
    // for a new press.
    const Gesture gesture = kept;
    const PointerEvent event = describe(gesture, at, hit);
    kept.isHeld = kept.isDragging = false;
    kept.last = kept.releasedAt = at;
    kept.pressed = nullptr;
    tell(gesture.press, &PressHandler::pointerUp, event);
    SceneObject* clicked = nearest<ClickHandler>(objectOf(hit));
    // A click needs the release over the object that the press chose, and no drag in between. A
    // stray one is delivered too, marked in the event, but isn't remembered as the last click.
    if (clicked && gesture.click == clicked && !gesture.isDragging) {
        if (!gesture.isStray) gestureOf(pointer).lastClick = {Time::real(), at, gesture.click};
        tell(gesture.click, &ClickHandler::pointerClicked, event);
    }
    if (gesture.isDragging) tell(gesture.drag, &DragHandler::dragEnded, event);
    if (pointer != mousePointer) hover(gestureOf(pointer), {}, event); // a lifted finger is nowhere
}

} // namespace engine
