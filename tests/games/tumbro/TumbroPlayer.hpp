// Lays Tumbro's pieces down with the real pointer: anywhere they fit, or where they clear most.
#pragma once
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include "games/tumbro/round/TumbroGameController.hpp"
#include "tests/games/RoundPlayer.hpp"
#include <algorithm>
#include <fmt/format.h>

// The game's own part of a RoundPlayer: move() makes one move by way of choose() and lay(), and
// check() throws when the board breaks its rules.
class TumbroPlayer : public RoundPlayer {
public:
    using Cell = GameGrid::Cell;

    explicit TumbroPlayer(std::uint32_t seed) : RoundPlayer("TumbroGame", "FTUE_seen_tumbro", seed)
    {
        // Both can be looked up here because the base constructor, which is given the scene's
        // name, has already run.
        grid = GameGrid::Instance();
        tray = ShapeSpawnerView::instance();
    }

    void move() override
    {
        if (round->isInputActive() && !tray->shapes.empty()) {
            const std::size_t which = std::size_t(dice.range(0, int(tray->shapes.size())));
            if (const auto at = choose(*tray->shapes[which])) lay(which, *at);
        }
        // Time goes on even when no piece was laid, so that animations and the end of the round
        // can come.
        step();
    }

    // The first place that clears most lines; a careless player takes any.
    std::optional<Cell> choose(const DraggableShape& shape)
    {
        std::vector<Cell> open;
        for (int y = 0; y < grid->rows; y++)
            for (int x = 0; x < grid->cols; x++)
                if (grid->canPlaceShape(shape, {x, y})) open.push_back({x, y});
        if (open.empty()) return {};
        if (isCareless) return open[std::size_t(dice.range(0, int(open.size())))];
        // max_element keeps the first of equals. If no place clears a line, the piece goes to the
        // first open one, counted row by row.
        return *std::ranges::max_element(open, {}, [&](Cell at) { return fullLines(shape, at); });
    }
    int fullLines(const DraggableShape& shape, Cell at) const
    {
        // Treats the piece as if it already lay at `at`: its own cells count as filled, the others
        // as the grid has them. checkSlot is true for a free cell.
        const auto isFilled = [&](int x, int y) {
            const int col = x - at.x, row = y - at.y;
            const bool isOwn =
                col >= 0 && row >= 0 && col < shape.width && row < shape.height && shape.covers(col, row);
            return isOwn || !grid->checkSlot(x, y);
        };
        int lines = 0;
        for (int i = 0; i < grid->rows; i++) {
            bool isRow = true, isCol = true;
            // One pass handles row i and column i together, which needs a board with as many rows
            // as columns.
            for (int k = 0; k < grid->cols; k++) isRow &= isFilled(k, i), isCol &= isFilled(i, k);
            lines += int(isRow) + int(isCol);
        }
        return lines;
    }

    // Indices in `shapes` move up when a piece is laid, its panel does not. Once the first of
    // three is gone, shapes[0] comes from panel 1.
    std::size_t placeOf(std::size_t which) const // in the tray
    {
        for (std::size_t i = 0; i < tray->spawnPanels.size(); i++)
            if (tray->shapes[which]->isFrom(*tray->spawnPanels[i])) return i;
        throw std::runtime_error("a piece has no place");
    }
    // "0" names the piece at place 0, "0:4,4" the point to hold it at so that it lands on column
    // 4, row 4. An unknown name throws through value().
    engine::Vec2 pointer(const std::string& name) const
    {
        return engine::Vec2(tray->point(name).value()) + engine::Screen::size() / 2.f;
    }
    void lay(std::size_t which, Cell to)
    {
        const std::size_t place = placeOf(which);
        press(pointer(std::to_string(place)));
        const engine::Vec2 end = pointer(fmt::format("{}:{},{}", place, to.x, to.y));
        engine::InputFeed::move(engine::mousePointer, end);
        constexpr float rises = 0.15f;
        // The piece needs this time to rise to the finger; the release comes after it.
        for (float time = 0; time < rises; time += frameTime) engine::step(frameTime);
        engine::InputFeed::release(engine::mousePointer, end);
        // Handles the release without letting time pass, so callers can read the score at once.
        engine::step(0);
    }

    void check() override
    {
        // A slot is filled exactly when it has an overlay to show.
        for (const auto& slot : grid->slots)
            if ((slot->state == GridState::Filled) != bool(slot->overlay))
                throw std::runtime_error("a cell has lost its block");
        for (int i = 0; i < grid->rows; i++) {
            bool isRow = true, isCol = true;
            for (int k = 0; k < grid->cols; k++) isRow &= !grid->checkSlot(k, i), isCol &= !grid->checkSlot(i, k);
            if (isRow || isCol) throw std::runtime_error("a full line stays");
        }
    }
    std::string board() const
    {
        std::string all;
        // Blocked slots are written as "#" too, since "." stands for open ones alone.
        for (const auto& slot : grid->slots) all += slot->state == GridState::Open ? '.' : '#';
        return all;
    }

    bool isCareless = true;
    engine::Ref<GameGrid> grid;
    engine::Ref<ShapeSpawnerView> tray;
};
