// One board: its size, what stands on it at the start, the cells it lacks, and the goals it may be played with; and the
// catalogs from which a round draws its board.
#pragma once
#include "games/match3/goals/MatchGoalModel.hpp"

struct MatchGameBoardLayout {
    struct SpawnBlocks {
        const MatchShapeModel* model = nullptr;
        std::vector<MatchCell> cells; // of big tiles the lower left one
    };

    std::string name;
    int width = 8, height = 10;
    int adjustTilesSwap = 0, adjustTilesTap = 0; // changes to the number of colours
    int setTilesTap = 0;                         // above 0: their number in tap style
    int maxPowerupPoints = 0;
    float objectiveScoreScalar = 1;
    int moveCount = 0;
    MatchGoalModelSet goalSet;
    std::vector<SpawnBlocks> spawnBlocks;
    std::vector<MatchCell> removeCells, overlayCells, blockCells; // blocked ones are empty at the start

    const MatchGoalModel* firstGoal() const { return goalSet.goals.front(); }
};

struct MatchGameBoardLayoutCatalog {
    std::string name;
    std::vector<const MatchGameBoardLayout*> layouts;
};
