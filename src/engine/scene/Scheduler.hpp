// Steps the running routines; the engine's own business. Games use Component::start.
#pragma once
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {

class Running {
public:
    static void* operator new(std::size_t size) { return Routine::promise_type::operator new(size); }
    static void operator delete(void* memory, std::size_t size)
    {
        Routine::promise_type::operator delete(memory, size);
    }

private:
    friend class Scheduler;
    friend class RoutineHandle;
    friend struct Routine::promise_type;
    enum class Wait { Frame, Seconds, FrameEnd, Other };

    void hold() { ++holders; }
    void drop()
    {
        if (--holders == 0) delete this;
    }

    Component* owner = nullptr;
    Routine::Handle code;
    Wait wait = Wait::Frame;
    int since = 0; // frame in which the wait began
    double until = 0;
    Running* other = nullptr;  // what it waits for
    bool ownsOther = false;    // started by waiting for it: ends with this one
    Running* waiter = nullptr; // first of those that wait for this one
    Running* nextWaiter = nullptr;
    std::exception_ptr error;
    bool isOnStack = false, hasEnded = false, isStopped = false;
    bool isInner = false; // its error goes to the one that waits for it
    int holders = 1;
};

class Scheduler {
public:
    RoutineHandle start(Component& owner, Routine routine);
    Running* launch(Component& owner, Routine routine, bool isInner); // held once for the caller
    void drop(Running*& other);
    void beginFrame(int newFrame, double newNow) { frame = newFrame, now = newNow; }
    void step();
    void stepFrameEnd();
    void endAll(Component& owner);
    void end(Running& running);
    void wait(Running& running, Running::Wait kind, float seconds = 0);
    void waitFor(Running& running, Running* other, bool owns);

private:
    void resume(Running& running);
    bool isDue(Running& running) const;
    void finish(Running& running);
    void settle(Running& running); // out of its owner's books

    std::vector<Running*> all; // in the order they were started
    int frame = -1;
    double now = 0;
};

Scheduler& scheduler();

} // namespace engine
