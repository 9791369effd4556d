// Oddwick without drawing: how many random rounds a second, how long its scene takes to open, and what a frame costs,
// with nothing but the clock running (it must allocate nothing) and at its busiest: nine homes of four ranks join under
// rays and sparks while eight mobs move.
#include "bench/Allocations.hpp"
#include "tests/games/oddwick/OddwickPlayer.hpp"
#include <benchmark/benchmark.h>

namespace {

constexpr float frame = 1 / 60.f;

void rounds(benchmark::State& state)
{
    OddwickPlayer player(1);
    player.frameTime = 0.2f;
    for (auto _ : state) {
        player.waitForInput();
        while (!player.isShowingSummary()) player.playByChance();
        player.wait(8);
        player.controller->scoreSummaryView->newGame();
        player.wait(1);
    }
    state.SetItemsProcessed(state.iterations());
}

void opening(benchmark::State& state)
{
    for (auto _ : state) OddwickPlayer(1);
}

void steadyFrame(benchmark::State& state)
{
    OddwickPlayer player(1);
    player.waitForInput();
    player.tap({3, 3});
    for (int i = 0; i < 600; i++) engine::step(frame);
    measureFrames(state);
}

void busiestFrame(benchmark::State& state)
{
    OddwickPlayer player(1);
    player.waitForInput();
    for (auto _ : state) {
        state.PauseTiming();
        player.set("w - w - w - w - / - - - 2 2 - - - / - 3 3 - 4 4 - - / - - - 1 1 - - - / j - j - j - j -");
        player.setGoalRank(10);
        player.grid->addTile({3, 2}, player.spawn("1"));
        player.solver.markMergesFromTile({3, 2});
        state.ResumeTiming();
        player.solver.triggerMarkedMerges();
        player.solver.updateActiveTiles();
        for (int i = 0; i < 45; i++) engine::step(frame);
    }
    state.counters["frames"] = benchmark::Counter(45, benchmark::Counter::kIsIterationInvariantRate);
}

} // namespace

BENCHMARK(rounds)->Unit(benchmark::kMillisecond);
BENCHMARK(opening)->Unit(benchmark::kMillisecond);
BENCHMARK(steadyFrame)->Iterations(6000)->Unit(benchmark::kMicrosecond);
BENCHMARK(busiestFrame)->Iterations(150)->Unit(benchmark::kMicrosecond);
