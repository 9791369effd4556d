// Says when nothing in the tray fits anywhere any more.
#pragma once
#include "games/tumbro/board/GameGrid.hpp"
#include "games/tumbro/board/ShapeSpawnerView.hpp"
#include <algorithm>

class TumbroSolver {
public:
    void setupGrid(const engine::Ref<GameGrid>& newGrid) { gameGrid = newGrid; }
    // Needs setupGrid() first.
    bool checkGameComplete() const
    {
        const auto& shapes = ShapeSpawnerView::instance()->shapes;
        const auto fits = [this](const auto& shape) { return gameGrid->canPlaceShapeAnywhere(*shape); };
        // none_of is true for an empty list, so without the first test a tray with no pieces would
        // count as the end of the game.
        return !shapes.empty() && std::ranges::none_of(shapes, fits);
    }

private:
    engine::Ref<GameGrid> gameGrid;
};
