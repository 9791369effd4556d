// Plays Oddwick by chance, or like somebody who has understood the rules and no more.
#pragma once
#include "engine/base/Description.hpp"
#include "games/oddwick/board/OddwickHopper.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "games/oddwick/round/OddwickGameController.hpp"
#include "games/oddwick/round/OddwickScoreSummaryScreen.hpp"
#include "tests/games/TitlePlayer.hpp"
#include <sstream>

// Drives a running round by presses and drags at screen points, and reads the board back as text.
// set() and spawn() go past the input and change the pieces directly, so a test can lay out a
// position first. To choose a move, playSimply() lets the player's own solver mark what would join
// in wins() and worthOf(), and highestMarked() reads those marks. They belong to the latest
// marking call, so they have to be read before the next one. The constructor doesn't wait for
// input, callers do.
class OddwickPlayer : public TitlePlayer {
public:
    using Type = OddwickTileModel::Type;

    explicit OddwickPlayer(std::uint32_t seed, int gameRank = 1)
        : TitlePlayer("OddwickGame", seed, 0.1f, {.settings = {{"DragSpeed", 0}}}) // a piece stays under the finger
    {
        controller = engine::findComponent<OddwickGameController>();
        controller->debugGameRank = gameRank;
        grid = controller->gameGrid;
        hopper = controller->hopper;
        solver.setupGrid(*controller, *grid);
    }
    void waitForInput()
    {
        // The limit grows with the frame time, which keeps it at about a hundred steps: 10 s at
        // 0.1, 1.7 s at 1/60.
        until([this] { return controller->isMatchInputActive(); }, 100 * frameTime);
    }
    bool isOver() const { return controller->getState() != OddwickGameController::State::Ready; }

    // Hides the base class's tap, so a test with a bare screen point has to name TitlePlayer::tap.
    void tap(GridPosition cell) { TitlePlayer::tap(onScreen(grid->worldPosition(cell))); }
    void drag(std::size_t slot, engine::Vec3 to)
    {
        press(onScreen(hopper->parents[slot]->position()));
        move(onScreen(to));
        release(onScreen(to));
    }
    void drag(std::size_t slot, GridPosition cell) { drag(slot, grid->worldPosition(cell)); }

    // One piece: joins what can be joined, else puts like beside like. Who keeps the goal waiting leaves the winning
    // join for later, and its cell open.
    void playSimply(bool keepsGoalWaiting = false)
    {
        // {-1, -1} matches no visited cell, so nothing is kept open if no cell wins or none is
        // asked for.
        const GridPosition kept = keepsGoalWaiting ? winningCell() : GridPosition{-1, -1};
        Move best;
        for (std::size_t slot = 0; slot < OddwickHopper::slots; slot++)
            if (OddwickTile* tile = hopper->getTile(slot))
                forEachCell([&](GridPosition cell) {
                    if (!grid->canPlaceTile(*tile, cell) || cell == kept) return;
                    if (keepsGoalWaiting && wins(*tile, cell)) return;
                    const float worth = worthOf(*tile, cell);
                    // Only a greater worth replaces the best: among equals the lowest slot wins,
                    // then the lowest row, then the leftmost column.
                    if (worth > best.worth) best = {slot, cell, worth};
                });
        // If no piece fits anywhere, the worth is still the starting one and nothing is dragged.
        if (best.worth > Move().worth) drag(best.slot, best.cell);
    }

    // Taps, drags and undo, anywhere.
    void playByChance()
    {
        const GridPosition cell{dice.range(0, 8), dice.range(0, 8)};
        // Below 12 it taps, from 12 to 18 it drags, above that it takes back. Cells may be taken
        // and slots empty, so refused moves are played too.
        const int what = dice.range(0, 20);
        if (what < 12)
            tap(cell);
        else if (what < 19)
            drag(std::size_t(dice.range(0, 3)), cell);
        else
            controller->requestUndo();
    }

    // The goal takes the place of this rank: with 2, three 1s join to the goal.
    void setGoalRank(int rank) const { controller->tileSpawner->maxRank1 = rank; }
    OddwickTile& spawn(const std::string& sign) const
    {
        for (const auto& model : controller->tileSpawner->models->all())
            if (model->sign() == sign) return *controller->tileSpawner->spawnShape(*model);
        throw std::runtime_error("there is no piece " + sign);
    }
    // Rows from above, the last one lies at the bottom: 1 to 19 for homes, m1 for a moon, w slug, j sleepwalker, c
    // coin, r rubble, W and S for the goals, - for an open cell. What isn't written is open.
    void set(const std::string& board) const
    {
        grid->clearBoard();
        std::vector<std::string> rows;
        std::istringstream lines(board);
        // Each line goes in front of the others, so the last one written becomes row 0: "3 / 1"
        // puts the 1 at {0, 0}.
        for (std::string line; std::getline(lines, line, '/');) rows.insert(rows.begin(), line);
        for (std::size_t row = 0; row < rows.size(); row++) {
            std::istringstream cells(rows[row]);
            std::string sign;
            // The sign of an open cell still moves the column on: "- 2" puts the 2 in column 1.
            for (int col = 0; cells >> sign; col++)
                if (sign != "-") grid->addTile({col, int(row)}, spawn(sign));
        }
    }

    // All that shapes what comes next: the pieces, the cart, and where the mobs are about to go.
    std::string position() const
    {
        engine::Description values;
        grid->describe(values);
        hopper->describe(values);
        std::string all;
        for (const auto& [name, value] : values.values) all += value + "; ";
        // A slug on the same cell may be about to step elsewhere, so its places in both orders are
        // written too. The sequence of the lists counts as well.
        for (const auto* mobs : {&grid->getWanderers(), &grid->getJumpers()})
            for (const auto& mob : *mobs)
                all += mob->gridPos.ToString() + std::to_string(mob->movement.wanderOrder.index) +
                       std::to_string(mob->movement.jumpOrder.index);
        return all;
    }

    // Throws if the board can't be right.
    void checkBoard() const
    {
        int open = 0;
        forEachCell([&](GridPosition cell) {
            const OddwickTile* tile = grid->getTile(cell);
            if (!tile) return void(open++);
            if (!tile->face.image->isActiveAndEnabled()) throw std::runtime_error("a piece on the board can't be seen");
            if (!(tile->gridPos == cell)) throw std::runtime_error("a piece thinks it lies elsewhere");
        });
        if (open != grid->countOpenCells()) throw std::runtime_error("open cells are miscounted");
        for (const auto* mobs : {&grid->getWanderers(), &grid->getJumpers()})
            for (const auto& mob : *mobs)
                if (!mob || grid->getTile(mob->gridPos) != mob.get()) throw std::runtime_error("a mob is lost");
        // The loop above goes from the lists to the board. For the way back a count is enough, as
        // long as no mob is listed twice.
        const std::size_t mobs = grid->getWanderers().size() + grid->getJumpers().size();
        if (mobs != grid->tilesOf(Type::Wanderer).size() + grid->tilesOf(Type::Jumper).size())
            throw std::runtime_error("a mob has been forgotten");
    }

    engine::Ref<OddwickGameController> controller;
    engine::Ref<OddwickGameGrid> grid;
    engine::Ref<OddwickHopper> hopper;
    OddwickFillSolver solver;

private:
    struct Move {
        std::size_t slot = 0;
        GridPosition cell;
        float worth = -1e9f;
    };

    template <class Visit> void forEachCell(Visit visit) const
    {
        for (int row = 0; row < grid->rows; row++)
            for (int col = 0; col < grid->cols; col++) visit(GridPosition{col, row});
    }

    bool wins(OddwickTile& tile, GridPosition cell)
    {
        // An ordinary piece needs an open cell, which is checked before the solver marks anything.
        const bool joins = tile.isA(Type::MergeAny) ? solver.markMergeAnyTilesNear(cell)
                                                    : !grid->getTile(cell) && solver.markMergesFromTile(cell, &tile);
        if (!joins) return false;
        // The join ends one rank above the highest marked piece: marked 5s ask for rank 6, and the
        // move wins if that model is the goal.
        const Type type = solver.marked().front()->model->type;
        return controller->tileSpawner->getModel(int(type), highestMarked() + 1)->type == Type::Victory;
    }
    // Where any top home would do.
    GridPosition winningCell()
    {
        GridPosition found{-1, -1};
        // This home, one rank below the goal, is there only to ask the solver and is hidden again
        // without having touched the grid. If several cells win, the last one visited is kept.
        OddwickTile& top = spawn(std::to_string(controller->tileSpawner->maxRank1 - 1));
        forEachCell([&](GridPosition cell) {
            if (!grid->getTile(cell) && wins(top, cell)) found = cell;
        });
        top.object().setActive(false);
        return found;
    }

    int alikeBeside(const OddwickTile& tile, GridPosition cell, int step) const
    {
        int count = 0;
        for (const auto& [col, row] : {std::pair(0, 1), std::pair(0, -1), std::pair(1, 0), std::pair(-1, 0)}) {
            const OddwickTile* beside = grid->getTile({cell.col + col, cell.row + row});
            count += beside && beside->isA(tile.model->type) && beside->model->rank == tile.model->rank + step;
        }
        return count;
    }

    float worthOf(OddwickTile& tile, GridPosition cell)
    {
        if (tile.isA(Type::DamageAny)) { // against rubble and mobs, at last against a single low home
            const OddwickTile* there = grid->getTile(cell);
            if (!there) return -100;
            if (there->isA(Type::Immovable) || there->model->canMove) return 5;
            // Bombing a home of rank 1 is worth -10, of rank 2 -20, so it loses to any plain
            // placing, which is worth 0 or more.
            return there->isA(Type::Type1) ? -10.f * float(there->model->rank) : -100;
        }
        if (tile.isA(Type::MergeAny)) return solver.markMergeAnyTilesNear(cell) ? 20.f * float(highestMarked()) : -50;
        if (solver.markMergesFromTile(cell, &tile)) return 100.f + 20.f * float(highestMarked());
        // One like piece and one a rank higher beside it give 10 + 2 = 12, far less than a join,
        // which starts at 120.
        return float(10 * alikeBeside(tile, cell, 0) + 2 * alikeBeside(tile, cell, 1));
    }
    int highestMarked() const
    {
        int highest = 0;
        for (const auto& tile : solver.marked()) highest = std::max(highest, tile->model->rank);
        return highest;
    }
};
