// What Match Game and Merge Game cost: a whole round without drawing, opening the scene, and the milliseconds of a
// drawn frame while a double atom takes a large board that is full of goal tiles, beside those of a quiet board and of
// Halvek in play.
#include "bench/Allocations.hpp"
#include "bench/games/DrawnFrames.hpp"
#include "tests/games/matchgame/MatchPlayer.hpp"
#include "tests/games/mergegame/MergePlayer.hpp"

using namespace engine;

namespace {

void move(MatchPlayer& player) { player.playHint(); }
void move(MergePlayer& player) { player.touch(player.hint()); }

template <class Player> void playRounds()
{
    constexpr int rounds = 40;
    const auto start = Clock::now();
    for (int round = 0; round < rounds; round++) {
        Player player(std::uint32_t(round + 1));
        while (player.awaitTurn(), !player.isShowingSummary()) move(player);
    }
    std::printf("a round, headless   %7.2f ms\n", since(start) / rounds);
}

// Without a driver, which has some of its own.
template <class Player> void countAllocations()
{
    Player player(1);
    player.awaitTurn();
    player.step(120);
    const long before = allocations;
    player.step(60);
    std::printf("a quiet board       %7.2f allocations a frame\n", double(allocations - before) / 60);
}

template <class Player> void openScene(const char* name)
{
    Player player(1);
    const auto start = Clock::now();
    loadScene(name);
    step(0), step(0);
    std::printf("opening the scene   %7.2f ms\n", since(start));
}

template <class Player> void playUnseen(const char* scene)
{
    std::printf("%s\n", scene);
    playRounds<Player>();
    openScene<Player>(scene);
    countAllocations<Player>();
}

// All colours count: whichever are drawn for the goals.
MatchGoalModel allColors(int count)
{
    MatchGoalModel goal;
    for (int i = 0; i < count; i++)
        goal.subgoals.push_back({.type = MatchGoalModel::Type::CollectRandomTile, .countSwap = 99, .countTap = 99});
    return goal;
}

double swapAtoms(bool isQuiet)
{
    const std::string row = ".........";
    MatchPlayer player(1);
    player.playBoard({row, row, row, row, "...aa....", row, row, row, row}, allColors(3));
    drawnFrame(60);
    if (isQuiet) return drawnFrame(60);
    player.slide({3, 4}, {4, 4});
    drawnFrame(95); // until they go
    return drawnFrame(60);
}

double tapAtoms(bool isQuiet)
{
    const std::string odd = "12341234", even = "34123412";
    MergePlayer player(1);
    player.playBoard({"12341255", even, odd, even, odd, "341aa412", odd, even, odd, even}, allColors(2));
    drawnFrame(60);
    if (isQuiet) return drawnFrame(60);
    player.touch({3, 4});
    drawnFrame(40); // the two join and fly to the middle
    return drawnFrame(90);
}

} // namespace

int main()
{
    playUnseen<MatchPlayer>("MatchGame");
    playUnseen<MergePlayer>("MergeGame");
    if (!Window::open(Window::Kind::Offscreen, {750, 1334})) return 1;
    tellFrame("Halvek in play", halvekInPlay);
    const std::pair<const char*, double (*)(bool)> titles[] = {{"Match Game", swapAtoms}, {"Merge Game", tapAtoms}};
    for (const auto& [title, play] : titles) {
        std::printf("%s\n", title);
        tellFrame("a quiet board", [play = play] { return play(true); });
        tellFrame("a double atom", [play = play] { return play(false); });
    }
    Window::close();
}
