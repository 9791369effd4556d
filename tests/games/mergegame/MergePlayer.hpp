// Plays Merge Game.
#pragma once
#include "games/match3/goals/MatchPregameGoalView.hpp"
#include "games/match3/mergegame/ComboBonusScoreView.hpp"
#include "games/match3/mergegame/MergeGameController.hpp"
#include "games/match3/mergegame/MergeScoreSummaryView.hpp"
#include "games/match3/mergegame/StarProgressBarView.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "tests/games/TitlePlayer.hpp"

class MergePlayer : public TitlePlayer {
public:
    using Board = std::vector<std::string>;

    // `layout`: of the catalog; below 0 the one that the seed draws.
    explicit MergePlayer(std::uint32_t seed, int layout = -1, float screenHeight = 667)
        : TitlePlayer("MergeGame", seed, 1 / 60.f, {.screen = {375, screenHeight}})
    {
        engine::step(0); // it has started
        controller = engine::findComponent<MergeGameController>();
        grid = controller->gameGrid;
        if (layout < 0) return;
        controller->useBoardLayout = layout;
        controller->nextBoard(), controller->prevBoard();
    }

    // Another round, on a board written as the content file has it.
    void playBoard(const Board& rows, const MatchGoalModel& goal, const Board& overlays = {})
    {
        auto& catalog = const_cast<MatchGameBoardLayoutCatalog&>(*controller->boardCatalog);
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

    // Only the touch: what comes of it takes its time.
    void touch(MatchCell cell)
    {
        TitlePlayer::tap(engine::Camera::worldToScreen(grid->worldPosition(cell), grid->mCam.get()));
    }
    void tap(MatchCell cell)
    {
        touch(cell);
        awaitTurn();
    }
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
    std::string name() const { return grid->boardLayout->name; }
    std::string board() const
    {
        engine::Description values;
        grid->describe(values);
        return values.values.front().second;
    }
    char letterAt(MatchCell cell) const
    {
        const MatchTile* tile = grid->getTile(cell);
        return tile ? tile->model->letter : '_';
    }

    engine::Ref<MergeGameController> controller;
    engine::Ref<MatchGameGrid> grid;
};
