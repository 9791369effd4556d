// Whole frames without drawing: what scripts and tests pay for a round, and what pools of inactive objects cost. A
// steady frame must allocate nothing.
#include "app/gallery/Gallery.hpp"
#include "app/gallery/Page.hpp"
#include "bench/Allocations.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/World.hpp"
#include <benchmark/benchmark.h>

namespace {

void measure(benchmark::State& state)
{
    for (int i = 0; i < 1200; i++) engine::step(1 / 60.f); // until all memory that is kept has been taken
    state.counters["frames"] = benchmark::Counter(1, benchmark::Counter::kIsIterationInvariantRate);
    measureFrames(state);
    engine::resetWorld();
}

void page(benchmark::State& state, const char* card)
{
    engine::registerScene("Gallery", buildGallery);
    engine::loadScene("Gallery");
    engine::step(0);
    auto* scroller = engine::findComponent<gallery::Scroller>();
    for (const auto& each : scroller->cards)
        if (each.object->name == card) scroller->scrollTo(each.top);
    measure(state);
}

struct Busy : engine::Component {
    int frames = 0;
    void update() override { frames++; }
};
void objects(benchmark::State& state, bool areActive)
{
    engine::resetWorld();
    engine::SceneObject& pool = engine::newObject("pool");
    for (int i = 0; i < state.range(0); i++) {
        engine::SceneObject& object = pool.add("thing");
        object.setActive(areActive);
        object.add<Busy>();
    }
    measure(state);
}

} // namespace

BENCHMARK_CAPTURE(page, buttons, "Buttons");
BENCHMARK_CAPTURE(page, moves_and_effects, "Moves");
BENCHMARK_CAPTURE(page, physics, "Physics");
BENCHMARK_CAPTURE(objects, inactive, false)->Arg(0)->Arg(10000);
BENCHMARK_CAPTURE(objects, active, true)->Arg(10000);
