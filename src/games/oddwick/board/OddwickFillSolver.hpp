// The rules of the lawn: which pieces join, into what, how the mobs act after each turn, and when nothing fits any
// more.
//
// A marking finds the group that a piece on a cell would join; the next one replaces it. triggerMarkedMerges() joins
// what is marked, hintMarkedTiles() only shows it.
#pragma once
#include "games/oddwick/board/OddwickGameGrid.hpp"

class OddwickFillSolver {
public:
    using Tile = engine::Ref<OddwickTile>;
    using Type = OddwickTileModel::Type;

    int minFillsToMerge = 3;
    int mergesThisFrame = 0; // in the last marking

    void setupGrid(IOddwickScoringDelegate& newScoreDelegate, OddwickGameGrid& newGrid);

    // How many pieces join on the cell, the one that lies there or is held over it included.
    int markMergesFromTile(GridPosition cell, OddwickTile* hintTile = nullptr);
    int markMergeAnyTilesNear(GridPosition cell);             // by a star put there
    int markJoinOf(OddwickTile& hintTile, GridPosition cell); // by any piece held over it
    void triggerMarkedMerges();
    void hintMarkedTiles(GridPosition target, float hintStartTime);

    void updateActiveTiles(); // the mobs' turn
    bool checkBoardLocked() const { return grid->countOpenCells() == 0; }

    const std::vector<Tile>& marked() const { return markedTiles; }

private:
    // All cells reached from `from` through those that `enter` says yes to; it is asked once for each.
    template <class Enter> void flood(GridPosition from, Enter enter);
    void markTilesAtPos(GridPosition from, Type type, int rank);
    void markTilesDir(GridPosition from); // the group of what lies there
    void markFills(GridPosition cell, OddwickTile* hintTile);
    void filterStartTile();
    void filterTileTypes();
    void filterTileSteps();

    void killClosedWanderers();
    void fillWandersFrom(OddwickTile& tile);
    void updateWanderers();
    void updateJumpers();
    std::optional<GridPosition> checkWandererOpenDir(OddwickTile& tile) const;
    std::optional<GridPosition> findOpenJumpCell(GridPosition cell, int distance) const;

    engine::Ref<OddwickGameGrid> grid;
    engine::Ref<IOddwickScoringDelegate> scoreDelegate;
    GridPosition lastInputCell; // where the marked pieces join
    std::vector<Tile> markedTiles, openTiles, closedTiles;
    std::vector<GridPosition> visits;
    std::vector<char> nodeSeen;
};
