// Whole matches of Marble: what four kinds of player reach, how long they last, and what they make of gaps.
#include "tests/games/marble/MarblePlayer.hpp"
#include <benchmark/benchmark.h>

// A shot every so many seconds, one in `wild` anywhere (0: none).
static void play(benchmark::State& state, float pause, int wild)
{
    float score = 0, seconds = 0, chances = 0, hits = 0, cleared = 0;
    std::uint32_t code = 0;
    for (auto _ : state) {
        // Seeds count up from 1 in each run, so every kind of player gets the same series.
        MarblePlayer player(++code, true);
        player.frameTime = 1 / 60.f;
        const auto game = GameSession::ActiveGame<MarbleGameSession>();
        while (!player.isShowingSummary()) {
            // Kept from before the shot: a higher bonus after the wait counts as one hit, however
            // much it rose.
            const float earned = game->playerGapShotBonus;
            if (player.round->isInputActive()) {
                chances += player.seesGapShot();
                // With `wild` at 0 the dice are not rolled here at all.
                const bool isWild = wild > 0 && player.dice.range(0, wild) == 0;
                isWild ? player.shootAnywhere() : player.shootWell();
            }
            // Also runs while input is closed, since the match only moves on by waiting.
            player.wait(pause);
            hits += game->playerGapShotBonus > earned;
        }
        score += game->score;
        // Adds one for each match with a path bonus, so the mean is a share: 6 of 24 gives 0.25.
        cleared += game->pathBonus > 0;
        // Time on the round's own clock, not the time that the bench took.
        seconds += player.round->timeMax - player.round->getTimeNow();
    }
    const auto tell = [&](const char* name, float all) {
        state.counters[name] = benchmark::Counter(all, benchmark::Counter::kAvgIterations);
    };
    tell("score", score), tell("seconds", seconds), tell("gapChances", chances), tell("gapShots", hits);
    tell("cleared", cleared);
}
// The fixed number of matches keeps the averages comparable between players; otherwise the library
// would choose it by speed.
BENCHMARK_CAPTURE(play, marksman, 1.3f, 0)->Unit(benchmark::kMillisecond)->Iterations(24);
BENCHMARK_CAPTURE(play, careful, 2, 0)->Unit(benchmark::kMillisecond)->Iterations(24);
BENCHMARK_CAPTURE(play, beginner, 2.5f, 3)->Unit(benchmark::kMillisecond)->Iterations(24);
BENCHMARK_CAPTURE(play, newcomer, 3.5f, 2)->Unit(benchmark::kMillisecond)->Iterations(24);
