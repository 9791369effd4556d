// Timed sequences: coroutines owned by a component, stepped once a frame after all updates, in the order they were
// started. Write them as member functions or free functions with arguments by value, never as capturing lambdas.
//
//   engine::Routine Door::open() {
//       co_await engine::seconds(0.5f);                 // scene time; 0 still costs a frame
//       co_await Anims::move(...);                      // starts it and goes on in the frame in which it ends
//       while (isOpening) { swing(); co_await engine::frame(); }
//   }
//
// A lambda that captures anything but `this` doesn't belong into the same expression as co_await (g++ 12 destroys its
// captures twice): make the routine first, then `co_await std::move(routine)`.
#pragma once
#include "engine/base/Object.hpp"
#include <coroutine>
#include <exception>

namespace engine {

class Component;
class Running;

// A routine that was made but not started yet. Empty ("none") when default-constructed.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(std::nullptr_t) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine();
    explicit operator bool() const { return bool(handle); }

private:
    friend class Running;
    friend class Scheduler;
    explicit Routine(Handle handle) : handle(handle) {}
    Handle handle;
};

// A started routine; use it to stop it, to ask about it or to wait for it. A copy of its owner's owner starts afresh.
class RoutineHandle {
public:
    RoutineHandle() = default;
    RoutineHandle(const RoutineHandle& other);
    RoutineHandle(RoutineHandle&& other) noexcept : running(std::exchange(other.running, nullptr)) {}
    RoutineHandle& operator=(const RoutineHandle& other);
    RoutineHandle& operator=(RoutineHandle&& other) noexcept
    {
        std::swap(running, other.running);
        return *this;
    }
    ~RoutineHandle();

    bool isRunning() const;
    // Ends it for good, with the routine it waits for; no end step and no callback runs. Nothing if it has ended.
    void stop();

private:
    friend class Scheduler;
    friend struct Routine::promise_type;
    explicit RoutineHandle(Running* running);
    Running* running = nullptr;
};

struct FrameWait {};
struct SecondsWait {
    float seconds;
};
struct FrameEndWait {};

inline FrameWait frame() { return {}; }                   // until the next frame in which the game's time runs
inline SecondsWait seconds(float time) { return {time}; } // the first frame at or after the mark, never this one
inline FrameEndWait frameEnd() { return {}; }             // until this frame is drawn

struct Routine::promise_type {
    Running* running = nullptr;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    struct Pause {
        bool isReady = false;
        bool await_ready() const noexcept { return isReady; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };
    struct Inner {
        promise_type* outer;
        bool isReady;
        bool await_ready() const noexcept { return isReady; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const;
    };
    Pause await_transform(FrameWait);
    Pause await_transform(SecondsWait wait);
    Pause await_transform(FrameEndWait);
    Inner await_transform(Routine inner);              // a missing one costs a frame
    Inner await_transform(const RoutineHandle& other); // one that has ended costs none

    // Frames of routines come and go all the time: they are kept for reuse, so that a steady game allocates nothing.
    static void* operator new(std::size_t size);
    static void operator delete(void* memory, std::size_t size);
};

} // namespace engine
