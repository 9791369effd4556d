// Plays the pipe title: follows the open end of the pipes, plans a way on to END, and lays what fits into it; the rest
// goes where it is in nobody's way.
#pragma once
#include "games/pipe/board/PipeShapeSpawnerView.hpp"
#include "games/pipe/round/PipeGameController.hpp"
#include "presentation/screens/PauseAlertDialog.hpp"
#include "tests/games/TitlePlayer.hpp"

// Places are named by strings that the grid turns into points: "0" is a panel of the rack, "3,1"
// the cell in column 3 and row 1, and "0>3,1" the point for a drag from the one to the other. on()
// keeps the latest point in last, and release() lets go there, so a press or a move has to come
// first. No plan is kept between pieces: layPiece() works one out from the board as it lies.
class PipePlayer : public TitlePlayer {
public:
    using Side = Anims::SlideDir;

    explicit PipePlayer(std::uint32_t seed, const std::string& scene = "PipeGame", bool isMatch = false)
        : TitlePlayer(scene, seed, 1 / 30.f, {.asksDesk = true, .isMatch = isMatch})
    {
        engine::step(0); // it has started
        controller = engine::findComponent<PipeGameController>();
        grid = controller->gameGrid;
        rack = controller->spawner;
        session = GameSession::ActiveGame<PipeGameSession>();
    }
    bool mayPlay() const { return controller->isInputActive() && isRackReady(); }
    bool isRackReady() const
    {
        // An empty rack counts as not ready. That test has to come first, because back() of an
        // empty vector is undefined.
        return !rack->shapes.empty() && rack->shapes.back()->getState() == PipeShape::ShapeState::Ready;
    }

    // Sends the card away, if there is one, and waits for the pieces.
    bool beginStage()
    {
        return until(
            [this] {
                // Looked for again at every poll, so a card that comes late or doesn't yet heed
                // hide() is still sent away.
                if (auto* card = engine::findComponent<PipeIntroCard>()) card->hide();
                return mayPlay();
            },
            20);
    }

    void press(std::string_view place) { TitlePlayer::press(on(place)); }
    void pressAnyPiece()
    {
        until([this] { return mayPlay(); }, 3);
        // The first piece of the list needn't lie on the first panel, so its panel is found by the
        // parent. The index of the panel is also the name of its place.
        for (std::size_t i = 0; i < rack->spawnPanels.size(); i++)
            if (rack->shapes[0]->transform().parent() == rack->spawnPanels[i].get()) return press(std::to_string(i));
    }
    void move(std::string_view place) { TitlePlayer::move(on(place)); }
    void release() { TitlePlayer::release(last); }
    void drag(const std::string& from, const std::string& to)
    {
        const std::string way = from + ">" + to;
        press(from);
        // The pointer goes to the point for the whole way, not to the one for the target alone.
        // on() stores it, so release() lets go at the same spot.
        engine::InputFeed::move(engine::mousePointer, on(way));
        wait(0.12f); // until it has risen
        release();
    }

    bool layWhenReady()
    {
        // A rack that isn't ready within 3 seconds gives false before anything is pressed.
        return until([this] { return mayPlay(); }, 3) && layPiece();
    }

    // Lets the water run to END; true when the stage counts as cleared.
    bool finishStage()
    {
        // Read before the water is hurried, since the session raises this count itself when the
        // stage is cleared.
        const int stage = session->stage;
        controller->requestFastForward();
        return until([&] { return session->stage > stage; }, 60);
    }

    // A whole practice round of random drags, sensible moves and interruptions. Throws if it never ends, or if the
    // board can't be right.
    void playAtRandom()
    {
        if (isShowingSummary()) playAgain();
        controller->timeNow = controller->timeMax;
        for (int moves = 0; !isShowingSummary(); moves++) {
            if (moves > 5000) throw std::runtime_error("the round doesn't end");
            // Each bound below is an upper one, so a branch weighs the difference to the bound
            // before it: 83 asks for Fast, 86 opens the end dialog and cancels it. From 90 on a
            // card is hidden if there is one; otherwise the turn only waits.
            const int choice = dice.range(0, 100);
            if (choice < 45)
                layPiece();
            else if (choice < 80)
                dragAnything();
            else if (choice < 84)
                controller->requestFastForward();
            else if (choice < 86)
                engine::setAppPaused(true), engine::setAppPaused(false);
            else if (choice < 87)
                controller->requestEndGame(), wait(0.5f), controller->cancelEndGame();
            else if (choice < 90)
                closeEverything();
            else if (auto* card = engine::findComponent<PipeIntroCard>())
                card->hide();
            wait(dice.range(0.02f, 0.4f));
        }
    }

    // Compares cells and scene in both directions. The first loop finds cells whose piece is
    // inactive or has another parent; the count then finds active pieces under the grid that no
    // cell holds, and a piece held by two cells, which counts twice in held but once in seen.
    void check() override
    {
        int held = 0;
        for (const PipeGridSlot& slot : grid->slots) {
            const auto& shape = slot.shape;
            if (!shape) continue;
            held++;
            if (!shape->object().isActive()) throw std::runtime_error("a piece has gone, but its cell is taken");
            if (shape->transform().parent() != &grid->transform()) throw std::runtime_error("a piece lies elsewhere");
        }
        int seen = 0;
        for (const auto& child : grid->object().children()) seen += child->isActive() && child->get<PipeShape>();
        if (seen != held) throw std::runtime_error("a piece lies outside the cells");
    }

    // One piece of the rack, to where it is of use. False if there is none.
    bool layPiece()
    {
        if (!mayPlay()) return false;
        // Any gap of the way will do, not just the next one, so the way may be filled out of
        // order. Panels are tried in turn, and the first piece that enters and leaves as a gap
        // needs is laid.
        const std::vector<Need> needs = plan();
        for (std::size_t i = 0; i < rack->spawnPanels.size(); i++) {
            const auto* shape = rack->spawnPanels[i]->object().getBelow<PipeShape>();
            if (!shape) continue;
            for (const Need& need : needs)
                if (shape->canEnterFromDir(need.enter) && shape->getExitDirection(need.enter) == need.exit)
                    return lay(int(i), need.cell);
        }
        // Nothing fits, so the first piece found is put far from the gaps. This makes room in the
        // rack for others.
        for (std::size_t i = 0; i < rack->spawnPanels.size(); i++)
            if (rack->spawnPanels[i]->object().getBelow<PipeShape>()) return lay(int(i), remoteCell(needs));
        return false;
    }
    bool isPathClosed() const
    {
        PipeSolver solver;
        solver.gameGrid = grid;
        return solver.isPathClosed();
    }

    engine::Ref<PipeGameController> controller;
    engine::Ref<PipeGameGrid> grid;
    engine::Ref<PipeShapeSpawnerView> rack;
    std::shared_ptr<PipeGameSession> session;
    // With 0 the shortest way is taken; a higher number makes plan() refuse ways with fewer pipes.
    int leastPipes = 0; // of the ways that it plans

    struct Need {
        GridPosition cell;
        Side enter, exit;
    };
    // The cells on a short way from START to END that still lack a piece.
    std::vector<Need> plan() const
    {
        Search search{*grid, leastPipes};
        const GridPosition start = grid->getPosForSlot(grid->startSlot);
        PipeSolver::Lead head{start};
        head.moveOn(*grid->getShapeAtPos(start));
        // The limit grows by one until a way fits, so the first one found is the shortest allowed.
        // From (1,2) to END at (5,2) every way over an empty board has an even length: with
        // leastPipes 13 the limit 13 fails and 14 succeeds. The steps are counted over all limits
        // together.
        for (search.limit = leastPipes; search.limit < 30 && search.steps < 100000; search.limit++)
            if (search.goOn(head, 0)) return search.needs;
        return {};
    }

private:
    // The pause dialog stays open after the program is back in front, so playAtRandom() needs this
    // to get on with the round.
    void closeEverything()
    {
        if (controller->helpView->isVisible()) controller->helpView->hideInstructions();
        if (controller->pauseGameDialog->shown) controller->requestUnpauseGame();
        if (controller->endGameDialog->shown) controller->cancelEndGame();
        controller->audioPanel->hide();
    }

    // From anywhere to anywhere: rack, board, and beside them.
    void dragAnything()
    {
        const engine::Vec2 size = engine::Screen::size();
        const auto anywhere = [&] {
            // Drawn in a statement of its own: the order in which arguments are evaluated is open
            // in C++, and a seed should give the same drags everywhere.
            const float x = dice.range(0.f, size.x);
            return engine::Vec2(x, dice.range(size.y * 0.15f, size.y * 0.9f));
        };
        TitlePlayer::press(anywhere());
        last = anywhere();
        engine::InputFeed::move(engine::mousePointer, last), wait(dice.range(0.f, 0.3f));
        release();
    }

    engine::Vec2 on(std::string_view place)
    {
        // The grid's point is measured from the middle of the screen, the pointer's from a corner;
        // half the size lies between them.
        return last = engine::Vec2(grid->point(place).value()) + engine::Screen::size() / 2.f;
    }
    bool lay(int panel, GridPosition cell)
    {
        drag(std::to_string(panel), std::to_string(cell.col) + "," + std::to_string(cell.row));
        return true;
    }

    // A depth-first search that follows pieces already laid and tries every exit in an empty cell.
    // On success needs holds the gaps in the order of the water; on failure it is as it was before
    // the call.
    struct Search {
        const PipeGameGrid& grid;
        int least, limit = 0, steps = 0;
        std::vector<Need> needs{};

        bool goOn(PipeSolver::Lead head, int length)
        {
            const GridPosition end = grid.getPosForSlot(grid.endSlot);
            // No way can be shorter than this, so a branch that can't reach END within the limit
            // is cut at once.
            const int distance = std::abs(end.col - head.cell.col) + std::abs(end.row - head.cell.row);
            if (!grid.isPosOnGrid(head.cell) || length + distance > limit || steps++ > 100000) return false;
            if (const PipeShape* shape = grid.getShapeAtPos(head.cell)) {
                if (!shape->canEnterFromDir(head.enterDir)) return false;
                // length is now the number of pipes passed between START and END, since the cell
                // behind START counted as 0.
                if (head.cell == end) return length >= least;
                head.moveOn(*shape);
                return goOn(head, length + 1);
            }
            // A planned cell gets one piece, so the way can't use it twice. Pieces that lie there
            // already may be passed again, as on a bridge; the limit ends such loops.
            for (const Need& need : needs)
                if (need.cell == head.cell) return false;
            for (const Side exit : {Side::Left, Side::Right, Side::Top, Side::Bottom}) {
                if (exit == head.enterDir) continue;
                needs.push_back({head.cell, head.enterDir, exit});
                // Water that leaves by the right side comes into the next cell by its left one,
                // hence the flip.
                if (goOn({PipeKind::neighbour(head.cell, exit), Anims::flip(exit)}, length + 1)) return true;
                needs.pop_back();
            }
            return false;
        }
    };

    // Takes the free cell whose nearest gap is farthest away. With gaps at (1,2) and (2,2) the
    // cell (4,4) counts 4, the smaller of 5 and 4. Equal cells go to the lower slot, and without
    // gaps all count 100, so the first free one wins.
    GridPosition remoteCell(const std::vector<Need>& needs) const
    {
        GridPosition best;
        int farthest = -1;
        for (int slot = 0; slot < grid->cols * grid->rows; slot++) {
            const GridPosition cell = grid->getPosForSlot(slot);
            if (!grid->canPlaceShape(cell, false)) continue;
            int distance = 100;
            for (const Need& need : needs)
                distance = std::min(distance, std::abs(need.cell.col - cell.col) + std::abs(need.cell.row - cell.row));
            if (distance > farthest) farthest = distance, best = cell;
        }
        return best;
    }

    engine::Vec2 last{0};
};
