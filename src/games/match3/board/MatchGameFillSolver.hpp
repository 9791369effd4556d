// Tap style: equal tiles that touch clear together. Big groups leave a bolt, a bomb or an atom where they were tapped;
// a special goes off together with all specials that touch it. What falls into place never clears by itself.
#pragma once
#include "games/match3/board/MatchGameSolver.hpp"

class MatchGameFillSolver : public MatchGameSolver {
public:
    // Blocks in a group that makes one.
    static constexpr int fillsToPopwerupBolt = 5, fillsToPopwerupBomb = 7, fillsToPopwerupAtom = 9;

    MatchGameFillSolver() { visits.reserve(64); }
    void setupGrid(IMatchScoringDelegate* newDel, MatchGameGrid& newGrid) override;
    bool checkBoardLocked() override;
    void getHintCells(MatchCell& tileA, MatchCell& tileB) override;
    using MatchGameSolver::markClearsFromTile;
    int markClearsFromTile(MatchCell fromGridPos) override;
    int markClearsAuto() override;
    int getClearCount() const override { return clearsThisFrame; }
    engine::Routine triggerMarkedClears() override;

    // Shows on every group what it would make; costs next to nothing while the tiles are the same. It overwrites what
    // is marked: never between a tap and its clears.
    void markTilePowerupFills();
    void applyMarkedTileDecals(); // on the group that is marked

private:
    struct Combination {
        Type tileType = Type::Unknown;
        PowerupType pupType = PowerupType::None;
    };
    template <class Belongs> void flood(MatchCell basePos, Belongs belongs);
    bool canBegin(MatchCell cell) const;
    void markFills(MatchCell basePos);
    void markPowerupFills(MatchCell basePos);
    Combination combinePowerups(MatchCell cell);
    PowerupType powerupFor(int count) const; // None for a small group
    void firePowerups();

    int clearsThisFrame = 0;
    MatchCell cellTapped{noCell}, hintTile{noCell};
    PowerupType alternatingRocketType = PowerupType::RocketX;
    std::vector<engine::Ref<MatchTile>> markedTiles;
    std::vector<MatchCell> visits; // kept for their memory
    MatchCellTable<unsigned char> nodeSeen, allSeen;
    MatchCellTable<std::pair<const MatchTile*, int>> tilesNow, tilesShown; // with their useCount
};
