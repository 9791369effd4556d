// Counts every allocation of the program. For one source file: a bench is no more than that.
#pragma once
#include "engine/scene/World.hpp"
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <functional>

static long allocations;
extern "C" void* __libc_malloc(std::size_t size);
extern "C" void* malloc(std::size_t size)
{
    allocations++;
    return __libc_malloc(size);
}

// Plays frames as long as the bench lasts, and tells how much each of them allocates. `prepare` keeps a round from
// ending.
inline void measureFrames(benchmark::State& state, const std::function<void()>& prepare = {})
{
    const long before = allocations;
    for (auto _ : state) {
        if (prepare) prepare();
        engine::step(1 / 60.f);
    }
    state.counters["allocations"] =
        benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
}
