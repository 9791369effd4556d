#include "games/sweeper/SweeperBoardSearch.hpp"
#include "engine/base/Log.hpp"
#include "games/sweeper/SweeperBoard.hpp"

// The search may take this part of the loading time, on a machine that needs so long for a board.
static constexpr float partOfLoading = 0.4f, secondsPerBoard = 0.0035f;

SweeperBoardSearch::SweeperBoardSearch(int desiredBoardRank, int targetBombCount, float introLoadingTime)
    : desiredBoardRank(desiredBoardRank),
      targetBombCount(targetBombCount),
      boardsToSolve(int(introLoadingTime * partOfLoading / secondsPerBoard))
{
}

void SweeperBoardSearch::tryNext(SweeperBoard& board)
{
    boardsToSolve--;
    board.SetupBoardStateRandom(targetBombCount);
    solver.Initialize(board);
    if (!solver.SolveBoard()) return;
    solvedBoardCount++;
    threeBeeVeeTotal += solver.ThreeBeeVeeCount;
    if (solver.Rank == desiredBoardRank)
        found = board.Seed;
    else
        RankedSeeds[solver.Rank] = board.Seed;
}

SweeperBoardSearch::Result SweeperBoardSearch::result() const
{
    using engine::Log;
    const Result chosen = found ? Result{*found, desiredBoardRank} : nearest(RankedSeeds, desiredBoardRank);
    Log::info("Rank {}{} found - boardsRemaining:{}", desiredBoardRank, found ? "" : " not", boardsToSolve);
    if (solvedBoardCount == 0) Log::error("No boards found!");
    Log::info("Average 3BV:{} FoundBoardRank:{}", solvedBoardCount ? threeBeeVeeTotal / solvedBoardCount : 0,
              chosen.foundRank);
    return chosen;
}

SweeperBoardSearch::Result SweeperBoardSearch::nearest(const std::map<int, int>& RankedSeeds, int desiredBoardRank)
{
    constexpr int highestRank = 19; // harder ones are taken only if there is nothing else
    if (RankedSeeds.empty()) return {};
    auto nearest = RankedSeeds.upper_bound(desiredBoardRank);
    const bool hasHarder = nearest != RankedSeeds.end() && nearest->first <= highestRank;
    if (!hasHarder && nearest != RankedSeeds.begin()) --nearest;
    return {nearest->second, nearest->first};
}
