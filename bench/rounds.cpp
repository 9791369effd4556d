// Whole practice rounds with random drags, through the titles' real scenes.
#include "engine/scene/Time.hpp"
#include "games/blockpuzzles/sliding/Scenes.hpp"
#include "tests/games/blockpuzzles/RoundPlayer.hpp"
#include <benchmark/benchmark.h>

static void play(benchmark::State& state, engine::SceneBuilder title)
{
    // Built before the first frame number is read, so frames that its setup may take stay out of
    // the count.
    RoundPlayer player(title, 1);
    const int first = engine::Time::frame();
    for (auto _ : state) player.playRound();
    // The benchmark divides this difference by the iterations: 1200 frames over 4 rounds show as
    // 300.
    state.counters["frames"] = benchmark::Counter(engine::Time::frame() - first, benchmark::Counter::kAvgIterations);
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK_CAPTURE(play, halvek, buildHalvekGame)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(play, morrin, buildMorrinGame)->Unit(benchmark::kMillisecond);
