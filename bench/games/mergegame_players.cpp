// What players of Merge Game earn, from the careless to the careful, on the same boards: the middle score of each kind,
// the share of rounds that it wins and those with all stars, the seconds that are left, and the share of rounds that
// bring it less than two thirds of what waiting for all stars does.
//
//   bench_mergegame_players [ROUNDS [SECONDS]]       SECONDS: to think before each tap
#include "bench/games/MergeTaps.hpp"
#include "engine/base/Log.hpp"
#include <cstdio>
#include <cstdlib>

using namespace MergeTaps;

namespace {

// ---- the players

MatchCell anywhere(MergePlayer& player)
{
    const std::vector<Tap> taps = allTaps(see(player));
    int count = 0;
    for (const Tap& tap : taps) count += tap.size();
    int which = player.dice.range(0, std::max(1, count));
    for (const Tap& tap : taps) {
        if (which < tap.size()) return tap.cells[std::size_t(which)];
        which -= tap.size();
    }
    return {0, 0};
}
MatchCell largest(MergePlayer& player) { return best(allTaps(see(player)), &Tap::blocks); }
MatchCell joining(MergePlayer& player)
{
    return best(allTaps(see(player)), [](const Tap& tap) { return tap.specials() > 1 ? 100 : tap.blocks(); });
}
// Only the goal counts.
MatchCell quick(MergePlayer& player)
{
    return best(allTaps(see(player)),
                [](const Tap& tap) { return tap.isSpecial ? 60 * tap.size() : 10 * tap.wanted + tap.size(); });
}
// The shortest way to the goal, for who can plan it.
MatchCell straight(MergePlayer& player) { return plan(player, 3); }
// Leaves the goal alone until all stars are lit.
MatchCell dawdling(MergePlayer& player)
{
    return player.bar().GetActiveStarCount() == 3 ? careful(player) : plan(player, -1);
}

struct Result {
    int score, stars, seconds;
    bool isWon;
};

Result play(std::uint32_t seed, MatchCell (*choose)(MergePlayer&), float thinkTime)
{
    constexpr int layouts = 16;
    MergePlayer player(seed, int(seed) % layouts);
    for (;;) {
        player.awaitTurn();
        if (player.isShowingSummary()) break;
        player.touch(choose(player));
        player.wait(thinkTime);
    }
    const MergeGameSession& game = player.game();
    const bool isWon = player.controller->currentGoal.isComplete(game.stage);
    return {game.roundedScore(), isWon ? player.bar().GetActiveStarCount() : 0,
            int(game.scoreFromTime / game.ScorePtsPerSecond()), isWon};
}

template <class Value> int middle(std::vector<Result> results, Value value)
{
    std::ranges::sort(results, {}, value);
    return results[results.size() / 2].*value;
}

} // namespace

int main(int count, char** words)
{
    const int rounds = count > 1 ? std::atoi(words[1]) : 64;
    const float thinkTime = count > 2 ? float(std::atof(words[2])) : 1;
    const std::pair<const char*, MatchCell (*)(MergePlayer&)> players[] = {
        {"all stars first", dawdling}, {"careful", careful},          {"straight to goal", straight},
        {"only the goal", quick},      {"joining specials", joining}, {"largest group", largest},
        {"anywhere", anywhere}};
    std::printf("%-18s %7s %7s %7s %7s %7s\n", "", "score", "won", "x4", "seconds", "poor");
    std::vector<Result> patient;
    for (const auto& [name, choose] : players) {
        std::vector<Result> results;
        for (int i = 0; i < rounds; i++) results.push_back(play(std::uint32_t(i + 1), choose, thinkTime));
        if (patient.empty()) patient = results;
        const auto won = std::ranges::count(results, true, &Result::isWon);
        const auto full = std::ranges::count(results, 3, &Result::stars);
        int poor = 0;
        for (std::size_t i = 0; i < results.size(); i++) poor += 3 * results[i].score < 2 * patient[i].score;
        std::printf("%-18s %7d %6ld%% %6ld%% %7d %6d%%\n", name, middle(results, &Result::score), 100 * won / rounds,
                    100 * full / rounds, middle(results, &Result::seconds), 100 * poor / rounds);
    }
}
