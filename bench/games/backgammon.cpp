// The race through its real scene: whole rounds, the busiest moment, and a steady frame, which must allocate nothing.
#include "bench/Allocations.hpp"
#include "tests/games/backgammon/BackgammonPlayer.hpp"
#include <benchmark/benchmark.h>

namespace {

void round(benchmark::State& state)
{
    for (auto _ : state) {
        BackgammonPlayer player(1);
        player.playRound();
    }
    state.SetItemsProcessed(state.iterations());
}

void openScene(benchmark::State& state)
{
    for (auto _ : state) BackgammonPlayer player(1);
}

void steadyFrame(benchmark::State& state)
{
    BackgammonPlayer player(1);
    player.awaitTurn();
    player.roll();
    for (int i = 0; i < 1200; i++) engine::step(1 / 60.f);           // the hand has shown what to do
    measureFrames(state, [&] { player.controller->timeNow = 100; }); // the round never ends
}

// A double in one go, with a hit on the way: flights, trails, bursts, a popup and both rows of icons.
void doubleWithHit(benchmark::State& state)
{
    constexpr int frames = 120;
    for (auto _ : state) {
        state.PauseTiming();
        BackgammonPlayer player(1);
        player.setBoard("0:8 1:8 c:4");
        player.session->capStreak = 3;
        player.roll(2, 2);
        state.ResumeTiming();
        player.controller->movePlayerChecker(0, 8);
        for (int i = 0; i < frames; i++) engine::step(1 / 60.f);
        state.PauseTiming();
        benchmark::DoNotOptimize(player.session->score);
        state.ResumeTiming();
    }
    state.SetItemsProcessed(frames * state.iterations());
}

} // namespace

BENCHMARK(round)->Unit(benchmark::kMillisecond);
BENCHMARK(openScene)->Unit(benchmark::kMillisecond);
BENCHMARK(steadyFrame);
BENCHMARK(doubleWithHit)->Unit(benchmark::kMillisecond);
