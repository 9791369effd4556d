// Plays Merge Game.
#pragma once
#include "games/match3/mergegame/ComboBonusScoreView.hpp"
#include "games/match3/mergegame/MergeGameController.hpp"
#include "games/match3/mergegame/MergeScoreSummaryView.hpp"
#include "games/match3/mergegame/StarProgressBarView.hpp"
#include "tests/games/MatchBoardPlayer.hpp"

// Adds to the shared board player what taps need: touch returns at once, so a test can watch the
// turn frame by frame, while tap also waits for its end.
class MergePlayer : public MatchBoardPlayer<MergeGameController> {
public:
    explicit MergePlayer(std::uint32_t seed, int layout = -1, float screenHeight = 667)
        : MatchBoardPlayer("MergeGame", "All", seed, layout, {.screen = {375, screenHeight}})
    {
    }

    // Only the touch: what comes of it takes its time.
    void touch(MatchCell cell) { TitlePlayer::tap(onScreen(cell)); }
    void tap(MatchCell cell)
    {
        touch(cell);
        awaitTurn();
    }
    // Asks a solver for a group that can be tapped. The grid is set up anew on every call because
    // the board changes between taps; the second cell goes unused.
    MatchCell hint()
    {
        MatchCell cell(0), none(0);
        MatchGameFillSolver solver;
        solver.setupGrid(nullptr, *grid);
        solver.checkBoardLocked();
        solver.getHintCells(cell, none);
        return cell;
    }

    MergeGameSession& game() const { return *GameSession::ActiveGame<MergeGameSession>(); }
    StarProgressBarView& bar() const { return *controller->starProgressBar; }
};
