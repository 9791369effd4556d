// What it costs to tell ten listeners that something happened. It must not allocate.
#include "bench/Allocations.hpp"
#include "core/signals/SignalContextCommon.hpp"
#include "core/signals/SignalListenerComponent.hpp"

namespace {

struct BombsLeftSignal : Signal<int> {};

class Counter : public SignalListenerComponent {
public:
    void count(int left) { sum += left; }
    // The handler is part of the type, so the listener needs nothing but its owner to know whom to
    // call.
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

    // Read after the setup, so what the listeners and the registration allocate isn't counted. A
    // single allocation in any iteration is then enough to report the run as an error.
    const long before = allocations;
    for (auto _ : state) GlobalContext::Invoke<BombsLeftSignal>(1);
    if (allocations != before) state.SkipWithError("it allocates");
    engine::resetWorld();
}
// With 0 listeners it shows the bare cost of the call.
BENCHMARK(dispatch)->Arg(0)->Arg(1)->Arg(10)->Arg(100);

} // namespace
