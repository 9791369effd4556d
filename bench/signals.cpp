// What it costs to tell ten listeners that something happened. It must not allocate.
#include "core/signals/SignalContextCommon.hpp"
#include "core/signals/SignalListenerComponent.hpp"
#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

namespace {

std::atomic<long> allocations{0};

struct BombsLeftSignal : Signal<int> {};

class Counter : public SignalListenerComponent {
public:
    void count(int left) { sum += left; }
    ListenTo<BombsLeftSignal, &Counter::count> bombsLeft{this};
    long sum = 0;
};

class Signals : public SignalContextCommon {
    void OnRegister() override { RegisterSignal<BombsLeftSignal>(); }
};

void dispatch(benchmark::State& state)
{
    engine::resetWorld();
    for (long i = 0; i < state.range(0); i++) engine::newObject("listener").add<Counter>();
    GlobalContext::RegisterSignals(std::make_shared<Signals>());
    engine::step(0);

    const long before = allocations;
    for (auto _ : state) GlobalContext::Invoke<BombsLeftSignal>(1);
    if (allocations != before) state.SkipWithError("it allocates");
    engine::resetWorld();
}
BENCHMARK(dispatch)->Arg(0)->Arg(1)->Arg(10)->Arg(100);

} // namespace

[[gnu::noinline]] void* operator new(std::size_t size)
{
    allocations++;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
