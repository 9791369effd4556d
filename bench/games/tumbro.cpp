// Whole practice rounds with random pieces, through the title's real scene.
#include "tests/games/tumbro/TumbroPlayer.hpp"
#include <benchmark/benchmark.h>

static void round(benchmark::State& state)
{
    TumbroPlayer player(1);
    for (auto _ : state) player.playRound();
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(round)->Unit(benchmark::kMillisecond);
