// A scene with an empty canvas for the tests of what moves and listens; stepped by hand.
#pragma once
#include "engine/scene/SceneObject.hpp"
#include "tests/FreshWorld.hpp"
#include "tests/engine/Complaints.hpp"

class Stage : public FreshWorld {
protected:
    Stage()
    {
        engine::registerScene("stage", [](engine::Scene& scene) { scene.addRect("Canvas").add("host").add<Host>(); });
        engine::loadScene("stage");
        engine::step(0);
        host = engine::findComponent<Host>();
    }

    struct Host : engine::Component {};
    engine::Ref<Host> host; // to start routines on

    static void frames(int count, float length = 0.125f)
    {
        while (count--) engine::step(length);
    }
    static void seconds(float time) { frames(int(time * 60 + 0.5f), 1 / 60.f); }

    static engine::SceneObject& makeObject(const char* name = "thing")
    {
        return engine::findObject("Canvas")->add(name);
    }
    template <class T> static T& make(const char* name = "thing") { return makeObject(name).add<T>(); }
    // Still switched off, to be set up first.
    template <class T> static T& prepare(const char* name = "thing")
    {
        engine::SceneObject& object = makeObject(name);
        object.setActive(false);
        return object.add<T>();
    }
};
