// What Match Game costs: a whole round without drawing, and the milliseconds of a drawn frame while a double atom takes
// all tiles of a 9 x 9 board with three goals, beside those of a quiet board and of Halvek in play.
#include "bench/Allocations.hpp"
#include "bench/games/DrawnFrames.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"

using namespace engine;

namespace {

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

} // namespace

int main()
{
    playRounds();
    countAllocations();
    if (!Window::open(Window::Kind::Offscreen, {750, 1334})) return 1;
    tellFrame("Halvek in play", halvekInPlay);
    tellFrame("a quiet board", [] { return atoms(true); });
    tellFrame("a double atom", [] { return atoms(false); });
    Window::close();
}
