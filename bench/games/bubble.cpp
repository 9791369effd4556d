// The bubble title beside Halvek: whole rounds, a steady frame (which must allocate nothing), and the busiest second
// there is: bombs set each other off, forty bubbles fall, the group is still being scored, and new rows slide in.
#include "bench/Allocations.hpp"
#include "engine/draw/Window.hpp"
#include "games/bubble/round/BubbleComboMeter.hpp"
#include "tests/games/bubble/BubblePlayer.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include <benchmark/benchmark.h>
#include <optional>

namespace {

constexpr float frame = 1 / 60.f;
constexpr int second = 60;

void playSecond()
{
    for (int i = 0; i < second; i++) engine::step(frame);
}

// In software, without a graphics card. Each second is shown as it would be in the smallest window.
struct Drawing {
    explicit Drawing(const benchmark::State& state)
    {
        if (state.range(0)) engine::Window::open(engine::Window::Kind::Offscreen);
    }
    ~Drawing() { engine::Window::close(); }
};

void rounds(benchmark::State& state)
{
    BubblePlayer player(1);
    for (auto _ : state) player.playRound();
    state.SetItemsProcessed(state.iterations());
}

void steady(benchmark::State& state)
{
    BubblePlayer player(1);
    for (int i = 0; i < 10; i++) playSecond();
    const long before = allocations;
    for (auto _ : state) playSecond();
    state.counters["allocations"] =
        benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
}

void busiest(benchmark::State& state)
{
    const Drawing drawing(state);
    std::string board;
    for (int row = 0; row < 5; row++) board += "o y g b p o y g b p / ";
    board += "r* r* r* r* r* r* r* r* r* r*";
    for (int row = 0; row < 6; row++) board += " / g o b p - - g b y p"; // the shot comes up through the gap
    BubblePlayer player(1);
    player.waitForShot();
    for (auto _ : state) {
        state.PauseTiming();
        player.setBoard(board);
        player.load("r");
        while (player.spawner->bubblesRemaining() > 0) player.spawner->getNextShape().deactivate();
        player.controller->comboMeter->setActiveSlots(6, false);
        player.shoot(0);
        while (player.grid->countRow(11) > 0) player.step(); // until all that hung on the bombs falls
        state.ResumeTiming();
        playSecond();
    }
}

// One second near the beginning: the board is full soon after, and a summary costs far more than the game.
void halvek(benchmark::State& state)
{
    const Drawing drawing(state);
    std::optional<SlidingPlayer> player;
    const auto slideForASecond = [&] {
        for (int i = 0; i < second / 2; i++) player->move(); // two frames each
    };
    for (auto _ : state) {
        state.PauseTiming();
        player.emplace("HalvekGame", 1);
        player->frameTime = frame;
        for (int i = 0; i < 3; i++) playSecond();
        slideForASecond(); // the first picture of anything takes longer
        state.ResumeTiming();
        slideForASecond();
    }
}

} // namespace

BENCHMARK(rounds)->Unit(benchmark::kMillisecond);
BENCHMARK(steady)->Unit(benchmark::kMillisecond);
BENCHMARK(busiest)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(halvek)->ArgName("drawn")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
