// Plays Match Game.
#pragma once
#include "games/match3/matchgame/MatchGameController.hpp"
#include "games/match3/matchgame/MatchScoreSummaryView.hpp"
#include "tests/games/MatchBoardPlayer.hpp"

class MatchPlayer : public MatchBoardPlayer<MatchGameController> {
public:
    explicit MatchPlayer(std::uint32_t seed, bool isTapStyle = false, int layout = -1, float screenHeight = 667)
        : MatchBoardPlayer("MatchGame", "boardCatalog", seed, layout,
                           {.settings = {{"FTUE_seen_MATCH", 1}, {"MATCH_USE_FILL_SOLVER", isTapStyle}},
                            .screen = {375, screenHeight}})
    {
    }

    // A touch that slides from one cell to another; a tap if they are the same.
    void slide(MatchCell from, MatchCell to)
    {
        press(onScreen(from));
        if (from != to) engine::InputFeed::move(engine::mousePointer, onScreen(to));
        step();
        release(onScreen(to));
    }
    // A move, with all that comes of it.
    void play(MatchCell from, MatchCell to)
    {
        slide(from, to);
        awaitTurn();
    }
    void playHint()
    {
        MatchCell from(0), to(0);
        MatchGameRunSolver solver;
        solver.setupGrid(nullptr, *grid);
        solver.getHintCells(from, to);
        slide(from, to);
    }
    void doubleTap(MatchCell cell)
    {
        slide(cell, cell);
        slide(cell, cell);
    }

    const MatchGameSession& game() const { return *GameSession::ActiveGame<MatchGameSession>(); }
};
