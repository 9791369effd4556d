// One board: its size, what stands on it at the start, the cells it lacks, and the goals it may be played with; and the
// catalogs from which a round draws its board.
#pragma once
#include "games/match3/goals/MatchGoalModel.hpp"

struct MatchGameBoardLayout {
    struct SpawnBlocks {
        const MatchShapeModel* model = nullptr;
        std::vector<MatchCell> cells; // of big tiles the lower left one
        std::vector<int> rows, cols;  // whole ones
    };

    std::string name;
    int width = 8, height = 10;
    int adjustTilesSwap = 0, adjustTilesTap = 0; // changes to the number of colours
    int setTilesTap = 0;                         // above 0: their number in tap style
    bool allowEasyMode = true;                   // a note for who writes catalogs; the goals have their own
    // Merge Game's: the size of its star bar and its moves, where they are set; a factor on the points of a step.
    int maxPowerupPoints = 0, moveCount = 0;
    float objectiveScoreScalar = 1;
    const MatchGoalModelSet* goalSet = nullptr; // else `goals`
    std::vector<const MatchGoalModel*> goals;
    std::vector<SpawnBlocks> spawnBlocks;
    std::vector<MatchCell> removeCells, overlayCells, blockCells; // blocked ones are empty at the start
    std::vector<int> removeRows, overlayRows, blockRows;
    std::vector<int> removeCols, overlayCols, blockCols;

    const MatchGoalModel* randomGoal(bool isMultiEntry, bool isEasyMode) const; // one draw from the match stream
    const MatchGoalModel* firstGoal() const;
    void copyTo(MatchGameBoardLayout& other) const;                                         // size, goals and cells
    static int CompareByName(const MatchGameBoardLayout& a, const MatchGameBoardLayout& b); // in any letter case
};

struct MatchGameBoardLayoutCatalog {
    std::string name;
    int gameVersion = 1;
    std::vector<const MatchGameBoardLayout*> layouts;

    // Below 0: one draw from the match stream. None, and a line in the log, for another version.
    const MatchGameBoardLayout* getLayout(int version, int which) const;
    int getLayoutIndex(const MatchGameBoardLayout* layout) const; // -1 if it isn't there
};
