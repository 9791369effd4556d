// Whole practice rounds with random moves, through the titles' real scenes.
#include "engine/scene/Time.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include <benchmark/benchmark.h>

// Both titles share this loop; one player serves all iterations, so each round follows on from the
// last.
static void play(benchmark::State& state, RoundPlayer& player)
{
    const int first = engine::Time::frame();
    for (auto _ : state) player.playRound();
    // Averaged over the iterations: 3000 frames in 10 rounds show as 300.
    state.counters["frames"] = benchmark::Counter(engine::Time::frame() - first, benchmark::Counter::kAvgIterations);
    state.SetItemsProcessed(state.iterations());
}
static void halvek(benchmark::State& state)
{
    SlidingPlayer player("HalvekGame", 1);
    play(state, player);
}
BENCHMARK(halvek)->Unit(benchmark::kMillisecond);
static void morrin(benchmark::State& state)
{
    // Built before the timed loop, so its construction doesn't count toward the round.
    SlidingPlayer player("MorrinGame", 1);
    play(state, player);
}
BENCHMARK(morrin)->Unit(benchmark::kMillisecond);
