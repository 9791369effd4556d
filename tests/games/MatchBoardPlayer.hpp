// Plays a title on the match-3 board; each adds how its moves are made. Boards are written as the content file has
// them: top row first, a letter a tile.
#pragma once
#include "games/match3/board/MatchBoards.hpp"
#include "games/match3/pregame/MatchPregameGoalView.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "tests/games/TitlePlayer.hpp"

using Board = std::vector<std::string>;

inline Board with(Board board, std::initializer_list<std::pair<MatchCell, std::string>> changes)
{
    for (const auto& [cell, text] : changes)
        board[board.size() - 1 - std::size_t(cell.y)].replace(std::size_t(cell.x), text.size(), text);
    return board;
}
inline MatchGoalModel onlyGoal(MatchGoalModel::SubGoal subgoal)
{
    MatchGoalModel goal;
    goal.subgoals = {subgoal};
    return goal;
}

template <class Controller> class MatchBoardPlayer : public TitlePlayer {
public:
    // `layout`: of the catalog; below 0 the one that the seed draws.
    MatchBoardPlayer(const std::string& scene, const char* catalog, std::uint32_t seed, int layout, const Opening& how)
        : TitlePlayer(scene, seed, 1 / 60.f, how), catalog(catalog)
    {
        engine::step(0); // it has started
        controller = engine::findComponent<Controller>();
        grid = controller->gameGrid;
        if (layout < 0) return;
        controller->useBoardLayout = layout;
        controller->nextBoard(), controller->prevBoard();
    }

    // Another round, on a board of the test's own.
    void playBoard(const Board& rows, const MatchGoalModel& goal, const Board& overlays = {})
    {
        auto& layouts = const_cast<MatchGameBoardLayoutCatalog&>(controller->boards->catalog(catalog)).layouts;
        layouts = {&controller->boards->addBoard(rows, goal, overlays)};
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

    engine::Vec2 onScreen(MatchCell cell) const
    {
        return engine::Camera::worldToScreen(grid->worldPosition(cell), grid->mCam.get());
    }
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

    engine::Ref<Controller> controller;
    engine::Ref<MatchGameGrid> grid;

private:
    const char* catalog; // of practice rounds
};
