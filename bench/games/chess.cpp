// The chess titles through their real scenes: whole rounds, the busiest moments, and a steady frame, which must
// allocate nothing.
#include "bench/Allocations.hpp"
#include "tests/games/chess/ChessPlayer.hpp"
#include <benchmark/benchmark.h>

namespace {

template <class Player> void round(benchmark::State& state)
{
    for (auto _ : state) {
        Player player(1);
        player.playRound();
    }
    state.SetItemsProcessed(state.iterations());
}

template <class Player> void steadyFrame(benchmark::State& state)
{
    Player player(1);
    player.awaitTurn();
    for (int i = 0; i < 600; i++) engine::step(1 / 60.f);
    measureFrames(state, [&] { player.controller->timeNow = 100; }); // the round never ends
}

// A queen in the open: every square that she can reach is tried, with the computer's answer.
void queenChosen(benchmark::State& state)
{
    DuelPlayer player(1);
    player.awaitTurn();
    player.setBoard("r1q3k1/1p3ppn/b1p5/3Q4/8/4B2P/PPN2PP1/R2K3R");
    const engine::Ref<ChessPiece> queen = player.grid->GetChessPieceAt(square("d5"));
    for (auto _ : state)
        GlobalContext::Invoke<ChessPieceSignals::ChessPieceSelectedSignal>(queen, engine::Ref<ChessPiece>());
}

void pathRevealed(benchmark::State& state) // the frames of ribbon, stones and hopping men
{
    for (auto _ : state) {
        state.PauseTiming();
        WalkPlayer player(1);
        state.ResumeTiming();
        for (int i = 0; i < 180; i++) engine::step(1 / 60.f);
        state.PauseTiming();
        benchmark::DoNotOptimize(player.grid);
        state.ResumeTiming();
    }
    state.SetItemsProcessed(180 * state.iterations());
}

} // namespace

BENCHMARK(round<DuelPlayer>)->Name("round/rookdash")->Unit(benchmark::kMillisecond);
BENCHMARK(round<WalkPlayer>)->Name("round/pawnik")->Unit(benchmark::kMillisecond);
BENCHMARK(steadyFrame<DuelPlayer>)->Name("steadyFrame/rookdash");
BENCHMARK(steadyFrame<WalkPlayer>)->Name("steadyFrame/pawnik");
BENCHMARK(queenChosen)->Unit(benchmark::kMillisecond);
BENCHMARK(pathRevealed)->Unit(benchmark::kMillisecond);
