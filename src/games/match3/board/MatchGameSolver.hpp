// Decides what a move clears, in one of two styles: MatchGameRunSolver for swaps, MatchGameFillSolver for taps.
//
//   if (solver.markClearsFromTile(a, b) > 0) {            // the move counts
//       co_await solver.triggerMarkedClears();
//       ... refill until the board is stable, then markClearsAuto() for what falls into place
#pragma once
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
    virtual void setupGrid(IMatchScoringDelegate* newDel, MatchGameGrid& newGrid)
    {
        scoreDelegate = newDel;
        grid = newGrid;
    }
    virtual bool checkBoardLocked() = 0; // no move is left
    virtual void getHintCells(MatchCell& tileA, MatchCell& tileB) = 0;
    // What a tap, a swap, or the settled board itself clears: how many of them. 0: nothing, and the move doesn't count.
    virtual int markClearsFromTile(MatchCell) = 0;
    virtual int markClearsFromTile(MatchCell, MatchCell) { return 0; }
    virtual int markClearsAuto() = 0;
    virtual engine::Routine triggerMarkedClears() = 0;
    int getClearCount() const { return clearsThisFrame; }

protected:
    engine::Ref<MatchGameGrid> grid;
    engine::Ref<IMatchScoringDelegate> scoreDelegate;
    int clearsThisFrame = 0;
};
