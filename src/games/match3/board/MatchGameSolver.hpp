// Decides what a move clears, in one of two styles: MatchGameRunSolver for swaps, MatchGameFillSolver for taps.
//
//   if (solver.markClearsFromTile(a, b) > 0) {            // the move counts
//       co_await solver.triggerMarkedClears();
//       ... refill until the board is stable, then markClearsAuto() for what falls into place
#pragma once
#include "engine/scene/World.hpp"
#include "games/match3/board/MatchGameGrid.hpp"

class MatchGameSolver {
public:
    using PowerupType = MatchShapeModel::PowerupType;
    using Type = MatchShapeModel::Type;
    enum class Style : int { SwapStyle, FillStyle };

    // Of the running title; goals, limits and colours go by it. It outlives the scene.
    static inline engine::Static<Style> ActiveStyle{Style::SwapStyle};
    static bool UseTileSwapInput() { return ActiveStyle.get() == Style::SwapStyle; }

    virtual ~MatchGameSolver() = default;
    virtual void setupGrid(IMatchScoringDelegate* newDel, MatchGameGrid& newGrid);
    virtual std::string reportCheckCounts() const;
    virtual bool checkBoardLocked() { return false; } // no move is left
    virtual void getHintCells(MatchCell& tileA, MatchCell& tileB) { tileA = tileB = noCell; }
    // What a tap, a swap, or the settled board itself clears: how many of them. 0: nothing, and the move doesn't count.
    virtual int markClearsFromTile(MatchCell) { return 0; }
    virtual int markClearsFromTile(MatchCell, MatchCell) { return 0; }
    virtual int markClearsAuto() { return 0; }
    virtual int getClearCount() const { return 0; }
    virtual engine::Routine triggerMarkedClears();

protected:
    // Fires a special that one or two tiles have made.
    void firePowerup(MatchCell cell, engine::Vec3 pos, Type tileType, PowerupType powerupType, class MatchTile& tileA,
                     class MatchTile* tileB = nullptr) const;

    engine::Ref<MatchGameGrid> grid;
    engine::Ref<IMatchScoringDelegate> scoreDelegate;
    int checkTileCount = 0, checkOtherCount = 0; // for developers, who count in them what they look for
    float checkTime = 0;
};
