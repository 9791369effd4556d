// Plays Match Game.
#pragma once
#include "games/match3/goals/MatchPregameGoalView.hpp"
#include "games/match3/matchgame/MatchGameController.hpp"
#include "games/match3/matchgame/MatchScoreSummaryView.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "tests/games/TitlePlayer.hpp"

class MatchPlayer : public TitlePlayer {
public:
    explicit MatchPlayer(std::uint32_t seed, bool isTapStyle = false, int layout = -1, float screenHeight = 667)
        : TitlePlayer("MatchGame", seed, 1 / 60.f,
                      {.settings = {{"FTUE_seen_MATCH", 1}, {"MATCH_USE_FILL_SOLVER", isTapStyle}},
                       .screen = {375, screenHeight}})
    {
        engine::step(0); // it has started
        controller = engine::findComponent<MatchGameController>();
        grid = controller->gameGrid;
        if (layout < 0) return;
        controller->useBoardLayout = layout;
        controller->nextBoard(), controller->prevBoard();
    }

    // Another round, on a board written as the content file has it.
    void playBoard(const std::vector<std::string>& rows, const MatchGoalModel& goal,
                   const std::vector<std::string>& overlays = {})
    {
        auto& catalog = const_cast<MatchGameBoardLayoutCatalog&>(controller->boards->catalog("boardCatalog"));
        catalog.layouts = {&controller->boards->addBoard(rows, goal, overlays)};
        controller->useBoardLayout = 0;
        controller->nextBoard();
        awaitTurn();
    }

    bool mayMove() const { return controller->isMatchInputActive(); }

    // Until the player may move, or the round is over.
    void awaitTurn()
    {
        constexpr int patience = 60 * 120;
        for (int i = 0; !mayMove() && !isShowingSummary(); i++) {
            if (controller->pregameView->isOpen()) controller->pregameView->skip();
            if (i > patience) throw std::runtime_error("the board '" + name() + "' never comes to rest: " + board());
            step();
        }
    }

    // A touch that slides from one cell to another; a tap if they are the same.
    void slide(MatchCell from, MatchCell to)
    {
        const auto at = [&](MatchCell cell) {
            return engine::Camera::worldToScreen(grid->worldPosition(cell), grid->mCam.get());
        };
        press(at(from));
        if (from != to) engine::InputFeed::move(engine::mousePointer, at(to));
        step();
        release(at(to));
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
    const MatchGameSession& game() const { return *GameSession::ActiveGame<MatchGameSession>(); }
    void doubleTap(MatchCell cell)
    {
        slide(cell, cell);
        slide(cell, cell);
    }

    std::string name() const { return grid->boardLayout->name; }
    std::string board() const
    {
        engine::Description values;
        grid->describe(values);
        return values.values.front().second;
    }

    engine::Ref<MatchGameController> controller;
    engine::Ref<MatchGameGrid> grid;
};
