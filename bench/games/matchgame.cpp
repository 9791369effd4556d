// What Match Game costs: a whole round without drawing, and the milliseconds of a drawn frame while a double atom takes
// all tiles of a 9 x 9 board with three goals, beside those of a quiet board and of Halvek in play.
#include "bench/Allocations.hpp"
#include "engine/draw/Window.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include "tests/games/sliding/SlidingPlayer.hpp"
#include <chrono>
#include <cstdio>
#include <epoxy/gl.h>
#include <functional>

using namespace engine;
using Clock = std::chrono::steady_clock;

namespace {

double since(Clock::time_point start)
{
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// The mean of all frames: what is slow once counts, too.
double drawnFrame(int frames)
{
    const auto start = Clock::now();
    for (int i = 0; i < frames; i++) {
        step(1 / 60.f);
        glFinish(); // a frame nobody waits for may never be drawn
    }
    return since(start) / frames;
}

void playRounds()
{
    constexpr int rounds = 40;
    const auto start = Clock::now();
    for (int round = 0; round < rounds; round++) {
        MatchPlayer player(std::uint32_t(round + 1));
        while (player.awaitTurn(), !player.isShowingSummary()) player.playHint();
    }
    std::printf("a round, headless   %7.2f ms\n", since(start) / rounds);
}

// Without a driver, which has some of its own.
void countAllocations()
{
    MatchPlayer player(1);
    player.awaitTurn();
    player.step(120);
    const long before = allocations;
    player.step(60);
    std::printf("a quiet board       %7.2f allocations a frame\n", double(allocations - before) / 60);
}

double halvek()
{
    SlidingPlayer player("HalvekGame", 1);
    double time = 0;
    drawnFrame(120);
    constexpr int drags = 20;
    for (int i = 0; i < drags; i++) {
        player.move();
        time += drawnFrame(10);
    }
    return time / drags;
}

double atoms(bool isQuiet)
{
    MatchGoalModel goal;
    for (int i = 0; i < 3; i++)
        goal.subgoals.push_back({.type = MatchGoalModel::Type::CollectRandomTile, .countSwap = 99, .countTap = 99});
    const std::string row = ".........";
    MatchPlayer player(1);
    player.playBoard({row, row, row, row, "...aa....", row, row, row, row}, goal);
    drawnFrame(60);
    if (isQuiet) return drawnFrame(60);
    player.slide({3, 4}, {4, 4});
    drawnFrame(95); // until they go
    return drawnFrame(60);
}

// The best of some runs: other programs are busy, too.
void print(const char* what, const std::function<double()>& measure)
{
    double best = measure();
    for (int i = 0; i < 4; i++) best = std::min(best, measure());
    std::printf("%-18s  %7.2f ms a frame\n", what, best);
}

} // namespace

int main()
{
    playRounds();
    countAllocations();
    if (!Window::open(Window::Kind::Offscreen, {750, 1334})) return 1;
    print("Halvek in play", halvek);
    print("a quiet board", [] { return atoms(true); });
    print("a double atom", [] { return atoms(false); });
    Window::close();
}
