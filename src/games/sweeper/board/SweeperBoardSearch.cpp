/*
 * Draws a goal for a difficulty, then builds and solves boards until one has the wanted rank or
 * the budget is used up. The budget is a number of boards fixed beforehand, not a time limit, so a
 * slow machine tries as many seeds as a quick one. tryForAFrame() spreads the work over frames,
 * and result() falls back on the nearest rank met.
 */
#include "games/sweeper/board/SweeperBoardSearch.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Log.hpp"
#include <chrono>

// The search may take this part of the loading time, on a machine that needs so long for a board.
static constexpr float partOfLoading = 0.4f, secondsPerBoard = 0.0035f;

SweeperBoardGoal SweeperBoardGoal::draw(SweeperBoardDifficulty& difficulty)
{
    namespace Random = MultiplayerModel::Random;
    constexpr int few = 16, many = 20; // mines
    if (difficulty == SweeperBoardDifficulty::All) {
        // Written back to the caller's variable, which then names the difficulty really chosen.
        difficulty = SweeperBoardDifficulty(Random::Range(0, 3));
        engine::Log::info("All difficulty randomly chose:{}", nameOf(difficulty));
    }
    switch (difficulty) {
    case SweeperBoardDifficulty::Easy:
        return {few, Random::Bool() ? 1 : 2};
    case SweeperBoardDifficulty::Intermediate:
        if (Random::Bool()) return {few, 3};
        return {many, Random::Bool() ? 0 : 1};
    case SweeperBoardDifficulty::Hard:
        if (Random::Bool()) return {few, 5};
        return {many, Random::Bool() ? 2 : 3};
    case SweeperBoardDifficulty::Expert:
        return {many, 4};
    default:
        return {few, 1};
    }
}

// A loading time of 5 seconds gives 5 * 0.4 / 0.0035, cut down to 571 boards.
SweeperBoardSearch::SweeperBoardSearch(SweeperBoardGoal goal, float introLoadingTime)
    : goal(goal), boardsToSolve(int(introLoadingTime * partOfLoading / secondsPerBoard))
{
}

void SweeperBoardSearch::tryNext(SweeperBoard& board)
{
    // Call this only while isDone() is false: below zero the budget would no longer count as used
    // up.
    boardsToSolve--;
    board.SetupBoardStateRandom(goal.targetBombCount);
    solver.Initialize(board);
    if (!solver.SolveBoard()) return;
    solvedBoardCount++;
    ThreeBeeVeeTotal += solver.ThreeBeeVeeCount;
    if (solver.Rank == goal.boardRank)
        found = board.Seed;
    else
        RankedSeeds[solver.Rank] = board.Seed;
}

void SweeperBoardSearch::tryForAFrame(SweeperBoard& board)
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::duration<double> enough(0.016);
    // The clock is read between boards only, so a frame can run over by the length of one board.
    const auto begin = Clock::now();
    while (!isDone() && Clock::now() - begin <= enough) tryNext(board);
    totalTime += std::chrono::duration<double>(Clock::now() - begin).count();
}

SweeperBoardSearch::Result SweeperBoardSearch::result() const
{
    using engine::Log;
    const Result chosen = found ? Result{*found, goal.boardRank} : nearest(RankedSeeds, goal.boardRank);
    Log::info("Rank {}{} found in {} seconds - boardsRemaining:{}", goal.boardRank, found ? "" : " not", totalTime,
              boardsToSolve);
    if (solvedBoardCount == 0) Log::error("No boards found!");
    Log::info("Average 3BV:{} FoundBoardRank:{}", solvedBoardCount ? ThreeBeeVeeTotal / solvedBoardCount : 0,
              chosen.foundRank);
    return chosen;
}

SweeperBoardSearch::Result SweeperBoardSearch::nearest(const std::map<int, int>& RankedSeeds, int desiredBoardRank)
{
    constexpr int highestRank = 19; // harder ones are taken only if there is nothing else
    if (RankedSeeds.empty()) return {};
    // Wanted 3, met 1, 2 and 5: takes 5. Met 1, 2 and 25: 25 is too hard, so it steps back to 2.
    // Met 25 alone: takes 25.
    auto nearest = RankedSeeds.upper_bound(desiredBoardRank);
    const bool hasHarder = nearest != RankedSeeds.end() && nearest->first <= highestRank;
    if (!hasHarder && nearest != RankedSeeds.begin()) --nearest;
    return {nearest->second, nearest->first};
}
