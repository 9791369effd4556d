// Looks for a board that needs no blind guess and is as hard as wanted. It tries seed after seed of the match stream,
// so that both players of a match find the same one, however quick their machines are.
#pragma once
#include "games/sweeper/board/SweeperBoard.hpp"
#include "games/sweeper/board/SweeperSolverFast.hpp"
#include <map>

// What a difficulty asks of its board.
struct SweeperBoardGoal {
    int targetBombCount = 20;
    int boardRank = 1; // see SweeperSolverFast::Rank

    // Draws from the match stream. `All` becomes one of the first three difficulties.
    static SweeperBoardGoal draw(SweeperBoardDifficulty& difficulty);
};

class SweeperBoardSearch {
public:
    SweeperBoardSearch(SweeperBoardGoal goal, float introLoadingTime);

    bool isDone() const { return found || boardsToSolve == 0; }
    void tryNext(SweeperBoard& board);      // leaves the candidate on the board
    void tryForAFrame(SweeperBoard& board); // as many as there is time for without the player noticing; one at least

    struct Result {
        int boardSeed = 0, foundRank = -1;
    };
    // The board wanted, or the nearest one to it; of none at all: seed 0, rank -1.
    Result result() const;

    // Of the boards met instead, by rank: the next harder one, else the next easier one.
    static Result nearest(const std::map<int, int>& RankedSeeds, int desiredBoardRank);

private:
    SweeperBoardGoal goal;
    int boardsToSolve;
    std::optional<int> found;       // the seed
    std::map<int, int> RankedSeeds; // of the other solvable boards; a later one replaces an earlier one of its rank
    SweeperSolverFast solver;
    int solvedBoardCount = 0, ThreeBeeVeeTotal = 0;
    double totalTime = 0; // seconds of work
};
