// Plays Sweeper, finger by finger.
#pragma once
#include "games/sweeper/board/SweeperGameGrid.hpp"
#include "games/sweeper/board/SweeperSolverFast.hpp"
#include "games/sweeper/round/SweeperGameController.hpp"
#include "games/sweeper/round/SweeperScoreSummaryView.hpp"
#include "tests/games/TitlePlayer.hpp"
#include "tests/games/sweeper/BoardText.hpp"

// Drives the real scene by touches on cells and reads the results from the controller, the grid
// and the session. Its cells are (column, row) with row 0 at the bottom.
class SweeperPlayer : public TitlePlayer {
public:
    explicit SweeperPlayer(std::uint32_t seed = 1)
        : TitlePlayer("SweeperGame", seed, 1 / 30.f, {.settings = {{"FTUE_seen_SWEEPER", 1}}, .asksDesk = true})
    {
        // The controller has to be found first, since the grid is taken from it. The session is
        // fetched once and kept, so tests rely on later rounds using the same one.
        controller = engine::findComponent<SweeperGameController>();
        grid = controller->gameGrid;
        session = GameSession::ActiveGame<SweeperGameSession>();
    }
    void untilPlay()
    {
        waitFor([this] { return controller->isInputActive(); }, "the round", 70);
    }
    // Another board in place of the one that was found; see BoardText.hpp. What it shows open has scored.
    void deal(const std::string& board)
    {
        untilPlay();
        // Cleared before the tiles of the new board open, so that only those count.
        session->resetScore();
        grid->ResetTiles();
        grid->SpawnTiles();
        write(board, *grid);
        // Takes the open cells out and leaves a grid with none open. The tiles are bound as
        // hidden, and each open one then goes through Reveal, which scores it.
        const auto open = std::exchange(grid->isTileRevealed, {grid->cols, grid->rows});
        grid->DataBindGridTiles();
        for (int row = 0; row < grid->rows; row++)
            for (int col = 0; col < grid->cols; col++)
                if (open(col, row)) tile(col, row).Reveal(EnumRevealedBy::Game);
        wait(0.1f);
    }

    SweeperTile& tile(int col, int row) const { return grid->TileAt({col, row}); }
    using TitlePlayer::move, TitlePlayer::press, TitlePlayer::release, TitlePlayer::tap;
    // Asks the tile for its place each time, so touches still land after the grid has been laid
    // out anew.
    engine::Vec2 at(int col, int row) const { return onScreen(tile(col, row).transform().position()); }
    void press(int col, int row, int finger = engine::mousePointer) { press(at(col, row), finger); }
    void move(int col, int row, int finger = engine::mousePointer) { move(at(col, row), finger); }
    void release(int col, int row, int finger = engine::mousePointer) { release(at(col, row), finger); }
    void tap(int col, int row, int finger = engine::mousePointer) { tap(at(col, row), finger); }
    void hold(int col, int row, int finger = engine::mousePointer) // until it has its flag
    {
        press(col, row, finger);
        // Long enough for the press to count as a hold, which sets a flag instead of opening the
        // tile.
        wait(0.6f);
        release(col, row, finger);
    }

    // Opens what can be deduced, else anything. Returns false when nothing may be opened any more.
    bool playOn()
    {
        if (!controller->isInputActive()) return false;
        SweeperSolverFast solver;
        // Solved afresh from what the grid shows now, since each tap may have opened a whole area.
        solver.Initialize(*grid);
        solver.PopulateManagedSolutionCellList();
        // Cells known to be empty come first. Only if there are none is an unknown one tried, and
        // that may be a mine, which is how rounds get lost.
        for (const int wanted : {CellSolutionContext::KnownEmpty, CellSolutionContext::Unknown}) {
            std::vector<GridPosition> choice;
            for (const CellSolutionContext& cell : solver.ManagedSolutionCellList)
                if (cell.IsFlagSet(wanted)) choice.push_back(CellExtentions::ToGridPosition(cell));
            if (choice.empty()) continue;
            // The player's own dice choose, so a seed repeats the whole round. The list isn't
            // empty here, so the range has at least one value.
            const GridPosition at = choice[std::size_t(dice.range(0, int(choice.size())))];
            tap(at.col, at.row);
            return true;
        }
        return false;
    }
    // A practice round, to the moment when its summary stands. Throws if the board can't be right, or never ends.
    void playRound()
    {
        if (isShowingSummary()) playAgain();
        untilPlay();
        // Each turn is either one tap or, while the input is off, one frame, so the count limits
        // both.
        for (int frames = 0; !isShowingSummary(); frames++) {
            if (frames > 20000) throw std::runtime_error("the round doesn't end");
            if (!playOn()) step();
        }
        // Counted only once the summary stands; a round that throws is left out.
        rounds++;
    }

    int rounds = 0;
    engine::Ref<SweeperGameController> controller;
    engine::Ref<SweeperGameGrid> grid;
    std::shared_ptr<SweeperGameSession> session;
};
