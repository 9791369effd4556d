// The search for a fair board, which players wait for; the deduction that a tile costs in play; the scene, the first
// opening with up to 80 tiles at once, and a steady frame, which must allocate nothing. All without drawing.
#include "bench/Allocations.hpp"
#include "games/sweeper/board/SweeperBoardSearch.hpp"
#include "tests/games/sweeper/SweeperPlayer.hpp"
#include <benchmark/benchmark.h>
#include <chrono>
#include <functional>

namespace {

// Keeps the longest run, too.
template <class Work> void measure(benchmark::State& state, const Work& work, const std::function<void()>& prepare = {})
{
    using Clock = std::chrono::steady_clock;
    double worst = 0;
    for (auto _ : state) {
        if (prepare) prepare();
        const auto begin = Clock::now();
        work();
        const double taken = std::chrono::duration<double>(Clock::now() - begin).count();
        state.SetIterationTime(taken);
        worst = std::max(worst, taken);
    }
    state.counters["worst"] = worst;
}

void candidate(benchmark::State& state)
{
    SweeperBoard board;
    board.rows = CellSet::rows;
    int seed = 0;
    measure(state, [&] {
        board.SetupBoardStateWithSeed(++seed, int(state.range(0)));
        SweeperSolverFast solver;
        solver.Initialize(board);
        benchmark::DoNotOptimize(solver.SolveBoard());
    });
}

void longestSearch(benchmark::State& state)
{
    constexpr int impossible = 1000;
    SweeperBoard board;
    board.rows = CellSet::rows;
    measure(state, [&] {
        SweeperBoardSearch search({int(state.range(0)), impossible}, 3);
        while (!search.isDone()) search.tryNext(board);
    });
}

void deduction(benchmark::State& state)
{
    SweeperPlayer player;
    player.untilPlay();
    SweeperSolverFast solver;
    measure(state, [&] {
        solver.Initialize(*player.grid);
        solver.PopulateManagedSolutionCellListWithGuesses();
    });
}

void openScene(benchmark::State& state)
{
    SweeperPlayer player;
    measure(state, [] {
        engine::loadScene("SweeperGame");
        engine::step(1 / 60.f);
    });
}

// A frame of it. Each round has another board; on this one 80 tiles open at once.
void firstOpening(benchmark::State& state)
{
    SweeperPlayer player;
    player.frameTime = 1 / 60.f;
    const auto prepare = [&] {
        player.controller->startNewGame();
        player.wait(2);
        write("*......*", *player.grid);
        player.grid->DataBindGridTiles();
        while (!player.tile(4, 6).IsRevealed()) engine::step(player.frameTime);
    };
    constexpr int frames = 40;
    int frame = 0;
    prepare();
    measure(
        state, [] { engine::step(1 / 60.f); },
        [&] {
            if (++frame % frames == 0) prepare();
        });
}

void steadyFrame(benchmark::State& state)
{
    SweeperPlayer player;
    player.untilPlay();
    player.hold(0, 0);
    player.wait(10);
    measureFrames(state, [&] { player.controller->timeNow = 100; }); // the round never ends
}

void rounds(benchmark::State& state)
{
    SweeperPlayer player;
    player.frameTime = 0.1f;
    measure(state, [&] { player.playRound(); });
}

BENCHMARK(candidate)->Arg(12)->Arg(16)->Arg(20)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(longestSearch)->Arg(12)->Arg(16)->Arg(20)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(deduction)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(openScene)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(firstOpening)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(steadyFrame)->Unit(benchmark::kMicrosecond);
BENCHMARK(rounds)->UseManualTime()->Unit(benchmark::kMillisecond);

} // namespace
