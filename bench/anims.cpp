// A frame of 1,000 running tweens, as the frame pays for it. It must stay under 0.2 ms and allocate nothing.
#include "presentation/motion/Anims.hpp"
#include "bench/Allocations.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/World.hpp"
#include <benchmark/benchmark.h>

namespace {

// Runs a given number of tweens on one host component, each moving a thing of its own, and times
// engine steps meanwhile. Each benchmark passes run() a function that makes its kind of tween, so
// set-up, warm-up and clean-up are shared.
struct Host : engine::Component {};
// No tween may end while frames are measured, or later frames would have less to do.
constexpr float forever = 1e9f;

void run(benchmark::State& state, engine::Routine (*tween)(engine::Transform&))
{
    engine::resetWorld();
    auto& host = engine::newObject("host").add<Host>();
    auto& parent = engine::newObject("parent").transform();
    for (int i = 0; i < state.range(0); i++) host.start(tween(engine::newObject("thing", &parent).transform()));
    // What the first frames need to get going stays out of the time and the allocation count.
    for (int i = 0; i < 3; i++) engine::step(1 / 60.f);
    measureFrames(state);
    engine::resetWorld();
}

void localMove(benchmark::State& state)
{
    run(state, [](engine::Transform& thing) {
        return Anims::localMove(thing, {0, 0, 0}, {100, 50, 0}, forever, 0, Anims::Modes::EaseInOut);
    });
}
void scaleWithASpring(benchmark::State& state)
{
    run(state, [](engine::Transform& thing) { return Anims::scale(thing, 0, 1, forever, 0, Anims::Modes::Spring); });
}
void worldMove(benchmark::State& state)
{
    run(state, [](engine::Transform& thing) {
        return Anims::move(thing, {0, 0, 0}, {100, 50, 0}, forever, 0, Anims::Modes::EaseInOut);
    });
}

} // namespace

// The run with 0 tweens shows what the bare frame costs.
BENCHMARK(localMove)->Arg(0)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(scaleWithASpring)->Arg(1000)->Unit(benchmark::kMicrosecond);
BENCHMARK(worldMove)->Arg(1000)->Unit(benchmark::kMicrosecond);
