// Loops whose steps don't depend on each other.
#pragma once

namespace engine {

// Calls work(i) for 0 <= i < count and returns when all is done; callers must not care for the order. The work so far
// takes microseconds, and waking other threads would take longer: so it stays on this one. `batch` is the number of
// steps that are worth a thread of their own.
template <class Work> void parallelFor(int count, int /*batch*/, const Work& work)
{
    for (int i = 0; i < count; i++) work(i);
}

} // namespace engine
