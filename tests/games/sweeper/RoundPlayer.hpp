// Plays rounds through the title's real scene, finger by finger, as fast as the machine can.
#pragma once
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/World.hpp"
#include "engine/system/Store.hpp"
#include "engine/ui/Input.hpp"
#include "frame/MultiplayerModel.hpp"
#include "games/sweeper/Scenes.hpp"
#include "games/sweeper/SweeperGameController.hpp"
#include "games/sweeper/SweeperGameGrid.hpp"
#include "games/sweeper/SweeperScoreSummaryView.hpp"
#include "games/sweeper/SweeperSolverFast.hpp"
#include "tests/games/sweeper/BoardText.hpp"
#include <stdexcept>

// Drives one sweeper round at a time. Gestures go through InputFeed and each advances a frame, so
// the round handles them as it would a real finger. The world is global, and both constructor and
// destructor reset it, so two players can't be used side by side.
class RoundPlayer {
public:
    explicit RoundPlayer(std::uint32_t seed = 1) : dice(seed)
    {
        engine::resetWorld();
        engine::registerScene("round", buildSweeperGame);
        engine::Store::setInt("FTUE_seen_SWEEPER", 1);
        MultiplayerModel::IsMatchInProgress(); // makes the tournament's desk, which draws a match code
        // Seeded after the desk exists, since the match code it draws would otherwise shift the
        // numbers that the round gets.
        engine::Random::match().setSeed(seed);
        engine::Random::local().setSeed(seed);
        engine::loadScene("round");
        engine::step(0);
        controller = engine::findComponent<SweeperGameController>();
        grid = controller->gameGrid;
        session = GameSession::ActiveGame<SweeperGameSession>();
    }
    ~RoundPlayer() { engine::resetWorld(); }

    void wait(float seconds)
    {
        // Half a frame is taken off so that rounding can't add a step: 0.1 seconds at 1/30 gives
        // exactly three.
        for (float time = 0; time < seconds - frameTime / 2; time += frameTime) engine::step(frameTime);
    }
    void untilPlay()
    {
        for (int frames = 0; !controller->isInputActive(); frames++) {
            if (frames > 2000) throw std::runtime_error("the round doesn't begin");
            engine::step(frameTime);
        }
    }
    // Another board in place of the one that was found; see BoardText.hpp. What it shows open has scored.
    void deal(const std::string& board)
    {
        untilPlay();
        // The score is cleared before the tiles are opened below, because opening them scores
        // again.
        session->resetScore();
        grid->ResetTiles();
        grid->SpawnTiles();
        write(board, *grid);
        // Takes the open cells out of the grid and leaves it fully hidden, so that the tiles are
        // bound as hidden ones. Each cell is then opened through its own Reveal(), hit mines
        // included, which keeps tile, grid and score in step.
        const auto open = std::exchange(grid->isTileRevealed, {grid->cols, grid->rows});
        grid->DataBindGridTiles();
        for (int row = 0; row < grid->rows; row++)
            for (int col = 0; col < grid->cols; col++)
                if (open(col, row)) tile(col, row).Reveal(EnumRevealedBy::Game);
        wait(0.1f);
    }

    SweeperTile& tile(int col, int row) const { return grid->TileAt({col, row}); }
    engine::Vec2 at(int col, int row) const
    {
        // Worked out anew at each call from where the tile lies now, so it also holds after the
        // board has moved.
        return engine::Camera::worldToScreen(tile(col, row).transform().position(), engine::Camera::main());
    }
    void press(int col, int row, int finger = engine::mousePointer) { press(at(col, row), finger); }
    void press(engine::Vec2 place, int finger = engine::mousePointer)
    {
        engine::InputFeed::press(finger, place);
        engine::step(frameTime);
    }
    void move(int col, int row, int finger = engine::mousePointer)
    {
        engine::InputFeed::move(finger, at(col, row));
        engine::step(frameTime);
    }
    void release(int col, int row, int finger = engine::mousePointer)
    {
        engine::InputFeed::release(finger, at(col, row));
        engine::step(frameTime);
    }
    void tap(int col, int row, int finger = engine::mousePointer)
    {
        press(col, row, finger);
        release(col, row, finger);
    }
    void hold(int col, int row, int finger = engine::mousePointer) // until it has its flag
    {
        press(col, row, finger);
        wait(0.6f);
        release(col, row, finger);
    }

    bool isShowingSummary() const { return controller->scoreSummaryView->object().isActive(); }

    // Opens what can be deduced, else anything. Returns false when nothing may be opened any more.
    bool playOn()
    {
        if (!controller->isInputActive()) return false;
        // A new solver reads the grid each time, as the last tap may have opened many cells.
        SweeperSolverFast solver;
        solver.Initialize(*grid);
        solver.PopulateManagedSolutionCellList();
        const CellSolutions& known = *solver.ManagedSolutionCellList();
        // Unknown cells are tried only if none is known to be empty, so such a tap may hit a mine
        // and end the round.
        const CellSet choice = known.KnownEmpty.any() ? known.KnownEmpty : known.Unknown;
        if (!choice.any()) return false;
        int which = dice.range(0, choice.count());
        // Counts down to the chosen cell: with which at 1, the second cell is tapped. Afterwards
        // which is negative, so no further cell matches.
        for (const int cell : choice)
            if (which-- == 0) {
                const GridPosition at = CellSet::positionOf(cell);
                tap(at.col, at.row);
            }
        return true;
    }
    // A practice round, to the moment when its summary stands. Throws if the board can't be right, or never ends.
    void playRound()
    {
        // Asks for a new game in each frame until the last summary is gone. On a fresh player no
        // summary is up and the loop is skipped.
        for (; isShowingSummary(); engine::step(frameTime)) controller->scoreSummaryView->newGame();
        untilPlay();
        for (int frames = 0; !isShowingSummary(); frames++) {
            if (frames > 20000) throw std::runtime_error("the round doesn't end");
            // A tap steps its own frames; only when nothing could be opened does time have to be
            // moved on here.
            if (!playOn()) engine::step(frameTime);
        }
        rounds++;
    }

    // Separate from the game's generators, so the player's choices don't use up numbers meant for
    // the board.
    engine::Random dice;
    float frameTime = 1 / 30.f;
    int rounds = 0;
    engine::Ref<SweeperGameController> controller;
    engine::Ref<SweeperGameGrid> grid;
    std::shared_ptr<SweeperGameSession> session;
};
