/*
 * Drives coroutines that belong to components. A launched routine runs at once to its first wait;
 * its Running notes what it waits for, and the frame steps or the end of another routine resume
 * it. Running objects are counted: the list, handles, waits and a step in progress each hold one,
 * so it can outlive its coroutine and still tell that it ended. beginFrame has to set frame and
 * clock before step, which compares waits with both. The owner is a plain pointer and must live
 * until its routines have ended.
 */
#include "engine/scene/Scheduler.hpp"
#include "engine/base/Log.hpp"
#include "engine/scene/WorldState.hpp"
#include <algorithm>
#include <array>
#include <new>

namespace engine {

// ---- Scheduler

Running* Scheduler::launch(Component& owner, Routine routine, bool isInner)
{
    auto* running = new Running;
    running->owner = &owner;
    // Taken out of the Routine, whose destructor would otherwise destroy the coroutine.
    running->code = std::exchange(routine.handle, nullptr);
    running->code.promise().running = running;
    running->since = frame;
    running->isInner = isInner;
    owner.routines++;
    // For the list; the count of 1 that a Running begins with is the caller's.
    running->hold();
    all.push_back(running);
    resume(*running);
    return running;
}

RoutineHandle Scheduler::start(Component& owner, Routine routine)
{
    Running* running = launch(owner, std::move(routine), false);
    RoutineHandle handle(running);
    running->drop();
    return handle;
}

void Scheduler::resume(Running& running)
{
    running.hold();
    // Code may stop its own routine, but a coroutine can't be destroyed while it runs. end() sees
    // this flag and leaves the destruction to the lines below.
    running.isOnStack = true;
    running.code.resume();
    running.isOnStack = false;
    if (running.isStopped) {
        if (running.other && running.ownsOther) end(*running.other); // begun in the step that stopped this one
        running.code.destroy();
        drop(running.other);
    } else if (running.code.done())
        finish(running);
    running.drop();
}

void Scheduler::settle(Running& running)
{
    running.hasEnded = true;
    running.owner->routines--;
}

void Scheduler::finish(Running& running)
{
    settle(running);
    running.code.destroy();
    drop(running.other);
    // An inner routine's error isn't logged; it stays here for await_resume to throw in the
    // waiting one.
    if (running.error && !running.isInner) Log::attempt([&] { std::rethrow_exception(running.error); });
    // Whoever waits goes on in this frame, in the order in which the waits began.
    Running* next = std::exchange(running.waiter, nullptr);
    while (next) {
        Running* waiter = next;
        // Unlinked before the resume, since the waiter may begin another wait there and join a
        // different list.
        next = std::exchange(waiter->nextWaiter, nullptr);
        if (!waiter->hasEnded) {
            waiter->wait = Running::Wait::Frame;
            resume(*waiter);
        }
        waiter->drop();
    }
}

void Scheduler::end(Running& running)
{
    if (running.hasEnded) return;
    running.hold();
    settle(running);
    running.isStopped = true;
    if (running.other && running.ownsOther) end(*running.other);
    // Who waits for a stopped routine waits for ever; it is only no longer kept for it.
    for (Running* next = std::exchange(running.waiter, nullptr); next;) {
        Running* waiter = next;
        next = std::exchange(waiter->nextWaiter, nullptr);
        waiter->drop();
    }
    if (!running.isOnStack) {
        drop(running.other);
        running.code.destroy();
    }
    running.drop();
}

void Scheduler::endAll(Component& owner)
{
    // end() takes nothing out of the list, so the indices hold; step() removes the ended ones.
    for (std::size_t i = 0; i < all.size(); i++)
        if (all[i]->owner == &owner) end(*all[i]);
}

void Scheduler::drop(Running*& other)
{
    if (Running* held = std::exchange(other, nullptr)) held->drop();
}

void Scheduler::wait(Running& running, Running::Wait kind, float seconds)
{
    running.wait = kind;
    running.since = frame;
    running.until = now + seconds;
}

void Scheduler::waitFor(Running& running, Running* other, bool owns)
{
    drop(running.other);
    running.other = other;
    running.ownsOther = owns;
    // Held beyond its end, so that await_resume can still read its error.
    other->hold();
    if (other->hasEnded) return;
    running.wait = Running::Wait::Other;
    running.hold();
    Running** last = &other->waiter;
    while (*last) last = &(*last)->nextWaiter;
    *last = &running;
}

// Not a pure question: for a timed wait of a moving owner each call shifts `until`, so ask once a
// frame. With delta 0.02, unscaled 0.02 and scale 0.5 the wait gets 0.01 shorter.
bool Scheduler::isDue(Running& running) const
{
    // A wait until 1 is due at 0.9999995 if the owner moves, else only past 1.000001.
    constexpr double tolerance = 1e-6; // sums of steps miss a round mark by a hair
    World& world = World::get();
    const bool moves = world.moves(*running.owner);
    if (running.wait == Running::Wait::Frame) return moves;
    if (running.wait != Running::Wait::Seconds) return false;
    if (!moves) return running.until < now - tolerance; // see anyFrame()
    // `now` is the game's clock, which what keeps its own pace gets ahead of.
    running.until -= world.delta - world.unscaled * world.scale;
    return now + tolerance >= running.until;
}

void Scheduler::step()
{
    // The count is taken first: routines started during this pass have had their first step
    // already.
    for (std::size_t i = 0, n = all.size(); i < n; i++) {
        Running& running = *all[i];
        // `since` keeps a routine that was resumed earlier in this pass, by the end of what it
        // waited for, from a second step in the same frame.
        if (running.hasEnded || running.isOnStack || running.since >= frame) continue;
        if (isDue(running)) resume(running);
    }
    std::erase_if(all, [](Running* running) {
        if (!running->hasEnded) return false;
        running->drop();
        return true;
    });
}

void Scheduler::stepFrameEnd()
{
    for (std::size_t i = 0, n = all.size(); i < n; i++)
        if (Running& running = *all[i]; !running.hasEnded && running.wait == Running::Wait::FrameEnd) {
            running.wait = Running::Wait::Frame;
            resume(running);
        }
}

// ---- Routine

Routine::~Routine()
{
    if (handle) handle.destroy();
}

void Routine::promise_type::unhandled_exception() { running->error = std::current_exception(); }

Routine::promise_type::Pause Routine::promise_type::await_transform(FrameWait)
{
    scheduler().wait(*running, Running::Wait::Frame);
    return {};
}
Routine::promise_type::Pause Routine::promise_type::await_transform(SecondsWait wait)
{
    scheduler().wait(*running, Running::Wait::Seconds, wait.seconds);
    return {};
}
Routine::promise_type::Pause Routine::promise_type::await_transform(FrameEndWait)
{
    scheduler().wait(*running, Running::Wait::FrameEnd);
    return {};
}
Routine::promise_type::Inner Routine::promise_type::await_transform(Routine inner)
{
    // A stopped routine starts nothing more; it suspends, and resume() destroys it.
    if (!inner || running->isStopped) {
        scheduler().wait(*running, Running::Wait::Frame);
        // Forgets an earlier inner routine, whose error await_resume would otherwise throw again.
        scheduler().drop(running->other);
        return {this, false};
    }
    Running* started = scheduler().launch(*running->owner, std::move(inner), true);
    scheduler().waitFor(*running, started, true);
    started->drop();
    // If the inner routine ended in its first step there is nothing to wait for, unless that step
    // stopped this one, which must get back to resume() to be destroyed.
    return {this, started->hasEnded && !running->isStopped};
}
Routine::promise_type::Inner Routine::promise_type::await_transform(const RoutineHandle& other)
{
    if (!other.running || running->isStopped) {
        scheduler().wait(*running, Running::Wait::Frame);
        scheduler().drop(running->other);
        return {this, false};
    }
    scheduler().waitFor(*running, other.running, false);
    return {this, other.running->hasEnded};
}
void Routine::promise_type::Inner::await_resume() const
{
    Running* other = outer->running->other;
    // Only an owned routine's error comes up here; finish() has logged that of one awaited by its
    // handle.
    if (other && outer->running->ownsOther && other->error) std::rethrow_exception(other->error);
}

// ---- RoutineHandle

RoutineHandle::RoutineHandle(Running* running) : running(running)
{
    if (running) running->hold();
}
// While Copying::current is set the copy is empty, so it can't stop the original's routine.
RoutineHandle::RoutineHandle(const RoutineHandle& other) : RoutineHandle(Copying::current ? nullptr : other.running) {}
RoutineHandle& RoutineHandle::operator=(const RoutineHandle& other)
{
    RoutineHandle held(other);
    std::swap(running, held.running);
    return *this;
}
RoutineHandle::~RoutineHandle()
{
    if (running) running->drop();
}
bool RoutineHandle::isRunning() const { return running && !running->hasEnded; }
void RoutineHandle::stop()
{
    if (isRunning()) scheduler().end(*running);
}

// ---- memory

namespace {

// Under the address sanitizer frames are not kept, so that it sees every use of a dead one.
#if defined(__SANITIZE_ADDRESS__)
constexpr bool keepsFrames = false;
#elif defined(__has_feature)
constexpr bool keepsFrames = !__has_feature(address_sanitizer);
#else
constexpr bool keepsFrames = true;
#endif

constexpr std::size_t grain = 64;

std::vector<void*>* spares(std::size_t size)
{
    if (!keepsFrames) return nullptr;
    // Never destroyed, so that memory freed while the program exits still finds its list. There is
    // no lock: routines belong on one thread.
    static auto& lists = *new std::array<std::vector<void*>, 32>;
    // 100 bytes give kind 2, a block of 128. The last kind is 31, so sizes above 1984 aren't kept.
    std::size_t kind = (size + grain - 1) / grain;
    return kind < lists.size() ? &lists[kind] : nullptr;
}

} // namespace

void* Routine::promise_type::operator new(std::size_t size)
{
    std::vector<void*>* list = spares(size);
    // Rounded up, so that a kept block fits every size of its kind.
    if (!list || list->empty()) return ::operator new((size + grain - 1) / grain * grain);
    void* memory = list->back();
    list->pop_back();
    return memory;
}

void Routine::promise_type::operator delete(void* memory, std::size_t size)
{
    if (std::vector<void*>* list = spares(size))
        list->push_back(memory);
    else
        ::operator delete(memory);
}

} // namespace engine
