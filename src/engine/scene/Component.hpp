// The pieces that game and view logic is made of. An object of the scene owns them; see SceneObject.hpp.
#pragma once
#include "engine/base/Event.hpp"
#include "engine/base/Object.hpp"
#include "engine/base/Routine.hpp"
#include <string>

namespace engine {

class SceneObject;
class Transform;
class RectTransform;
class Description;

// Order of life: created, enabled, started, then update and late each frame, disabled, destroyed.
// Methods that a type doesn't override cost nothing a frame. Calls at creation and start go by rank, then scene order.
class Component : public Object {
public:
    // What the engine itself looks for when it walks the scene; see Visible.hpp.
    enum class Role : unsigned char { Plain, Graphic, WorldGraphic, Canvas, Group, Clip, Camera, Layout };

    Component() = default;
    Component(const Component& other) : Object(other), part(other.part), isOn(other.isOn) {}
    Role role() const { return part; }

    SceneObject& object() const
    {
        if (!owner) failOutside();
        return *owner;
    }
    Transform& transform() const;
    RectTransform& rect() const; // throws InvalidCastError where the object is no UI rectangle
    const std::string& name() const;

    bool isEnabled() const { return isOn; } // its own switch
    bool isActiveAndEnabled() const;        // its own and every object's above it
    void setEnabled(bool on);               // one that is off isn't updated or drawn; its routines go on

    // Runs the routine at once up to its first wait. On an inactive object: a warning, and it never runs. None:
    // nothing.
    RoutineHandle start(Routine routine);
    void stopRoutines(); // all that this component started

    // Values worth seeing in `state` and testing with `expect`: description("score", score).
    virtual void describe(Description&) const {}

    // Round controllers start after the views they fill (100), scenery that uses what they seeded after them (200).
    virtual int rank() const { return 0; }

protected:
    explicit Component(Role role) : part(role) {}

    virtual void created() {}                  // once, inside the call that first makes the object active
    virtual void enabled() {}                  // at every activation, after created
    virtual void started() {}                  // once, before the first update, after every created of the scene
    virtual void update() {}                   // each frame
    virtual void late() {}                     // each frame, after all updates and routines
    virtual void disabled() {}                 // at every deactivation, and before destroyed
    virtual void destroyed() {}                // once, only if it was created
    virtual void appPaused(bool /*paused*/) {} // the program leaves (true) or regains (false) the foreground

private:
    [[noreturn]] static void failOutside();
    friend class SceneObject;
    friend class World;
    friend class Scheduler;
    SceneObject* owner = nullptr;
    int updateSlot = -1, lateSlot = -1;
    unsigned char overrides = 0; // bits of `Overrides`
    Role part = Role::Plain;
    bool isOn = true;
    bool wasCreated = false, wasStarted = false, isLive = false; // live: between enabled and disabled
    int routines = 0;
};

} // namespace engine
