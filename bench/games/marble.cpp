// Whole rounds of Marble: the marksman's, and what they bring.
#include "tests/games/marble/MarblePlayer.hpp"
#include <benchmark/benchmark.h>

static void play(benchmark::State& state, float pause, int wild)
{
    MarblePlayer player(1);
    player.frameTime = 1 / 60.f;
    float score = 0, gapShots = 0, cleared = 0, seconds = 0;
    for (auto _ : state) {
        player.playRound(pause, wild);
        const auto game = GameSession::ActiveGame<MarbleGameSession>();
        score += game->score;
        gapShots += game->playerGapShotBonus;
        cleared += game->pathBonus > 0;
        seconds += player.round->timeMax - player.round->getTimeNow();
    }
    const auto average = benchmark::Counter::kAvgIterations;
    state.counters["score"] = benchmark::Counter(score, average);
    state.counters["gapShots"] = benchmark::Counter(gapShots, average);
    state.counters["cleared"] = benchmark::Counter(cleared, average);
    state.counters["seconds"] = benchmark::Counter(seconds, average);
}
BENCHMARK_CAPTURE(play, marksman, 1.3f, 0)->Unit(benchmark::kMillisecond)->Iterations(100);
BENCHMARK_CAPTURE(play, beginner, 2.5f, 3)->Unit(benchmark::kMillisecond)->Iterations(100);
BENCHMARK_CAPTURE(play, nobody, 0.f, 0)->Unit(benchmark::kMillisecond)->Iterations(20);
