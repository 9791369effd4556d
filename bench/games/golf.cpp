// Golf through its real scene, without drawing: whole rounds, and single frames, which must allocate nothing.
#include "bench/Allocations.hpp"
#include "tests/games/golf/GolfPlayer.hpp"
#include <benchmark/benchmark.h>

static void round(benchmark::State& state)
{
    std::uint32_t seed = 0;
    for (auto _ : state) {
        GolfPlayer player(++seed % 50 + 1);
        for (player.waitToShoot(); !player.isShowingSummary(); player.waitToShoot()) player.shootAtHole();
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(round)->Unit(benchmark::kMillisecond);

static void frames(benchmark::State& state, bool inFlight)
{
    GolfPlayer player(2);
    player.waitToShoot();
    player.shoot(60, 0.6f);
    player.waitToShoot();
    player.wait(12); // the tip has shown all it has
    long counted = 0, frames = 0;
    for (auto _ : state) {
        player.round->timeNow = player.round->timeMax; // the round never ends
        if (inFlight && player.round->isShotInputActive()) {
            state.PauseTiming();
            player.shoot(80, 0.5f);
            player.wait(0.1f);
            state.ResumeTiming();
        }
        const long before = allocations;
        engine::step(player.frameTime);
        counted += allocations - before;
        frames++;
    }
    state.counters["allocations"] = double(counted) / double(frames);
}
BENCHMARK_CAPTURE(frames, atRest, false);
BENCHMARK_CAPTURE(frames, inFlight, true);
