// Plays whole rounds of Merge Game through its real scene, as fast as the machine can.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/ui/Input.hpp"
#include "games/match3_engine/MatchPregameGoalView.hpp"
#include "games/match3_engine/MatchTile.hpp"
#include "games/tapblast/ComboBonusScoreView.hpp"
#include "games/tapblast/MergeGameController.hpp"
#include "games/tapblast/MergeScoreSummaryView.hpp"
#include "games/tapblast/StarProgressBarView.hpp"
#include <stdexcept>

class MergePlayer {
public:
    using Board = std::vector<std::string>;

    // `layout`: of the catalog; below 0 the one that the seed draws.
    explicit MergePlayer(std::uint32_t seed, int layout = -1, float screenHeight = 667) : dice(seed)
    {
        engine::resetWorld();
        engine::Screen::fixSize({375, screenHeight});
        engine::Random::match().setSeed(seed);
        engine::loadScene("MergeGame");
        engine::step(0), engine::step(0); // it is built, then started
        controller = engine::findComponent<MergeGameController>();
        grid = controller->gameGrid;
        if (layout < 0) return;
        controller->useBoardLayout = layout;
        controller->nextBoard(), controller->prevBoard();
    }
    ~MergePlayer() { engine::resetWorld(); }

    // Another round, on a board written as the content file has it.
    void playBoard(const Board& rows, const MatchGoalModel& goal, const Board& overlays = {})
    {
        auto& catalog = const_cast<MatchGameBoardLayoutCatalog&>(*controller->boardCatalog);
        catalog.layouts = {&controller->boards->addBoard(rows, goal, overlays)};
        controller->useBoardLayout = 0;
        controller->nextBoard();
        awaitTurn();
    }

    void step(int frames = 1)
    {
        for (int i = 0; i < frames; i++) engine::step(frameTime);
    }
    bool isShowingSummary() const { return controller->scoreSummaryView->object().isActive(); }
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
        const auto at = engine::Camera::worldToScreen(grid->worldPosition(cell), grid->mCam.get());
        engine::InputFeed::press(engine::mousePointer, at);
        settle();
        engine::InputFeed::release(engine::mousePointer, at);
        settle();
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

    engine::Random dice;
    float frameTime = 1 / 60.f;
    engine::Ref<MergeGameController> controller;
    engine::Ref<MatchGameGrid> grid;

private:
    // Until the scene has seen the touch: between two of its frames there may be several steps.
    void settle()
    {
        do step();
        while (!engine::InputFeed::isEmpty());
    }
};
