// Plays whole rounds of Match Game through its real scene, as fast as the machine can.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "games/match3/MatchGameController.hpp"
#include "games/match3/MatchScoreSummaryView.hpp"
#include "games/match3_engine/MatchPregameGoalView.hpp"
#include "games/match3_engine/MatchTile.hpp"
#include <stdexcept>

class MatchPlayer {
public:
    explicit MatchPlayer(std::uint32_t seed, bool isTapStyle = false, int layout = -1, float screenHeight = 667)
        : dice(seed)
    {
        engine::resetWorld();
        engine::Screen::fixSize({375, screenHeight});
        engine::Store::setInt("FTUE_seen_MATCH", 1);
        engine::Store::setInt("MATCH_USE_FILL_SOLVER", isTapStyle);
        engine::Random::match().setSeed(seed);
        engine::loadScene("MatchGame");
        engine::step(0), engine::step(0); // it is built, then started
        controller = engine::findComponent<MatchGameController>();
        grid = controller->gameGrid;
        if (layout < 0) return;
        controller->useBoardLayout = layout;
        controller->nextBoard(), controller->prevBoard();
    }
    ~MatchPlayer() { engine::resetWorld(); }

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

    // Until the scene has seen the last touch: between two of its frames there may be several steps.
    void settle()
    {
        do step();
        while (!engine::InputFeed::isEmpty());
    }

    // A touch that slides from one cell to another; a tap if they are the same.
    void slide(MatchCell from, MatchCell to)
    {
        const auto at = [&](MatchCell cell) {
            return engine::Camera::worldToScreen(grid->worldPosition(cell), grid->mCam.get());
        };
        engine::InputFeed::press(engine::mousePointer, at(from));
        settle();
        if (from != to) engine::InputFeed::move(engine::mousePointer, at(to));
        settle();
        engine::InputFeed::release(engine::mousePointer, at(to));
        settle();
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

    engine::Random dice;
    float frameTime = 1 / 60.f;
    engine::Ref<MatchGameController> controller;
    engine::Ref<MatchGameGrid> grid;
};
