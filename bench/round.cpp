// A frame of a round: with nothing but the clock running, and with ten score texts in flight while the score counts. It
// has to leave room for the game in the 16 ms of a frame; the clock alone must allocate nothing.
#include "bench/Allocations.hpp"
#include "frame/GameFrame.hpp"
#include <benchmark/benchmark.h>

namespace {

class Round : public TimedGameController {};

GameTimerView& openRound()
{
    engine::resetWorld();
    engine::registerScene("Round", [](engine::Scene& scene) {
        GameFrame frame(scene, Look::of("golf"));
        frame.system->add<Round>().timerView = frame.addHud<GameTimerView>();
    });
    engine::loadScene("Round");
    for (int i = 0; i < 120; i++) engine::step(1 / 60.f);
    auto& round = *engine::findComponent<Round>();
    round.setRoundTime(1e6f);
    round.timerReset();
    round.timerStart();
    round.timerView->warmup();
    return *round.timerView;
}

void measure(benchmark::State& state, int texts)
{
    GameTimerView& hud = openRound();
    long counted = 0;
    int frame = 0;
    for (auto _ : state) {
        if (texts && frame++ % 30 == 0) { // they fly for more than a second
            state.PauseTiming();
            for (int i = 0; i < texts / 3; i++) hud.setScore(hud.trueScore() + 150, true, {0, -100, 0});
            state.ResumeTiming();
        }
        const long before = allocations;
        engine::step(1 / 60.f);
        counted += allocations - before;
    }
    state.counters["allocations"] = benchmark::Counter(double(counted), benchmark::Counter::kAvgIterations);
    engine::resetWorld();
}

void clockAlone(benchmark::State& state) { measure(state, 0); }
void tenScoreTexts(benchmark::State& state) { measure(state, 10); }

} // namespace

BENCHMARK(clockAlone)->Unit(benchmark::kMicrosecond);
BENCHMARK(tenScoreTexts)->Unit(benchmark::kMicrosecond);
