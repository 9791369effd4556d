// What Merge Game costs: a whole round without drawing, and the milliseconds of a drawn frame while a double atom takes
// an 8 x 10 board with 40 goal blocks on it, beside those of a quiet board and of Halvek in play.
#include "bench/Allocations.hpp"
#include "bench/games/DrawnFrames.hpp"
#include "tests/games/mergegame/MergePlayer.hpp"

using namespace engine;

namespace {

void playRounds()
{
    constexpr int rounds = 40;
    const auto start = Clock::now();
    for (int round = 0; round < rounds; round++) {
        MergePlayer player(std::uint32_t(round + 1));
        while (player.awaitTurn(), !player.isShowingSummary()) player.touch(player.hint());
    }
    std::printf("a round, headless   %7.2f ms\n", since(start) / rounds);
}

void openScene()
{
    MergePlayer player(1);
    const auto start = Clock::now();
    loadScene("MergeGame");
    step(0), step(0);
    std::printf("opening the scene   %7.2f ms\n", since(start));
}

// Without a driver, which has some of its own.
void countAllocations()
{
    MergePlayer player(1);
    player.awaitTurn();
    player.step(120);
    const long before = allocations;
    player.step(60);
    std::printf("a quiet board       %7.2f allocations a frame\n", double(allocations - before) / 60);
}

// The goal asks for one of the two colours, whichever is drawn: 39 blocks of each.
void drawMerge()
{
    MatchGoalModel goal;
    goal.subgoals = {{.type = MatchGoalModel::Type::CollectRandomTile, .countTap = 99},
                     {.type = MatchGoalModel::Type::CollectRandomTile, .countTap = 99}};
    const std::string odd = "12341234", even = "34123412";
    MergePlayer player(1);
    for (const bool isMeasured : {false, true}) { // the first time letters are still drawn for the sheet
        player.playBoard({"12341255", even, odd, even, odd, "341aa412", odd, even, odd, even}, goal);
        drawnFrame(60);
        const double quiet = drawnFrame(60);
        player.touch({3, 4});
        drawnFrame(40); // the two join and fly to the middle
        const double busy = drawnFrame(90);
        if (isMeasured)
            std::printf("a quiet board       %7.2f ms a frame\na double atom       %7.2f ms a frame\n", quiet, busy);
    }
}

} // namespace

int main()
{
    playRounds();
    openScene();
    countAllocations();
    if (!Window::open(Window::Kind::Offscreen, {750, 1334})) return 1;
    tellFrame("Halvek in play", halvekInPlay);
    drawMerge();
    Window::close();
}
