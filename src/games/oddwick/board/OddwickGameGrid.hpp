// The lawn: 8 x 8 cells, each open or with a piece. It places, moves, clears and brings back pieces, and turns presses
// into taps on a cell. The rules are the solver's, the turns the round's.
#pragma once
#include "engine/base/Description.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/oddwick/board/OddwickTile.hpp"

namespace Lawn {
using engine::operator""_rgb;
inline constexpr engine::Color tray = 0x123F3C_rgb, plot = 0x2E7858_rgb, target = 0x8FE07A_rgb;
} // namespace Lawn

class OddwickGameGrid : public engine::Component,
                        public engine::NamesPoints,
                        public engine::PressHandler,
                        public engine::DragHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Model = OddwickTileModel;
    using Tile = engine::Ref<OddwickTile>;
    using Transform = engine::Transform;

    static constexpr int rows = 8, cols = 8;
    static constexpr float pitch = 84; // from cell to cell

    engine::Ref<engine::Camera> mCam;
    std::vector<engine::Ref<engine::Image>> backgroundTiles; // row by row, from below
    std::vector<engine::Ref<Transform>> columnParents;       // of the pieces
    engine::Ref<Transform> animParent;                       // of those that move or leave
    engine::Ref<Transform> riseParent;                       // of those that have just come, above all others

    void setupGrid(IOddwickGameDelegate& newGameDelegate, IOddwickScoringDelegate& newScoreDelegate);
    void clearBoard();                                               // also of what is on its way out
    void fillRandom(const std::vector<const Model*>& startingTiles); // draws from the match stream

    // Beyond the board nothing is open, and nothing lies there.
    static bool indexInRange(GridPosition cell);
    bool isOpen(GridPosition cell) const { return indexInRange(cell) && !getTile(cell); }
    OddwickTile* getTile(GridPosition cell) const;
    Vec3 worldPosition(GridPosition cell) const;
    GridPosition gridCellForTile(const OddwickTile& tile) const;

    bool canPlaceTile(const OddwickTile& tile, GridPosition cell) const; // a bomb also goes where a piece lies
    void addTile(GridPosition cell, OddwickTile& tile);                  // what the piece stands for takes its place
    void clearCell(GridPosition cell);                                   // as if collected
    void collapseCells(GridPosition cell, GridPosition target, int order);
    void damageTile(OddwickTile& tile);
    void moveTile(OddwickTile& tile, GridPosition cell);

    OddwickRankRange getTileRange() const;
    int countOpenCells() const;
    std::vector<Tile> tilesOf(Model::Type type) const; // column by column, from below
    // In the order in which they move.
    std::vector<Tile>& getWanderers() { return activeWanders; }
    std::vector<Tile>& getJumpers() { return activeJumpers; }

    void highlightCell(GridPosition cell);
    void clearHighlight();
    void sortColumn(int column); // lower pieces are drawn over those above them

    // For undo: draws nothing, and gives the mobs back what they were about to do. The same moves lead to the same
    // board.
    struct Memory {
        std::vector<OddwickTile::Memory> cells;
        std::vector<GridPosition> wanderers, jumpers;
    };
    Memory memory() const;
    void restore(const Memory& memory);

    // A press on the lawn that is still held, over a cell.
    bool isCellSelected() const { return dragging && indexInRange(activeCell); }
    GridPosition getSelectedCell() const { return activeCell; }

    void pointerDown(const engine::PointerEvent& event) override { beginPress(event.position); }
    void dragBegan(const engine::PointerEvent& event) override { beginPress(event.position); }
    void dragged(const engine::PointerEvent& event) override;
    void pointerUp(const engine::PointerEvent& event) override { endPress(event.position); }
    void dragEnded(const engine::PointerEvent& event) override { endPress(event.position); }

    std::optional<engine::Vec3> point(std::string_view name) const override; // "3,4": column and row
    void describe(engine::Description& values) const override;

private:
    static constexpr GridPosition noCell{-1, -1};
    static constexpr Vec2 firstCell{-3.5f * pitch, -3.5f * pitch};

    static std::size_t indexOf(GridPosition cell) { return std::size_t(cell.col + cols * cell.row); }
    static GridPosition cellOf(std::size_t index) { return {int(index) % cols, int(index) / cols}; }
    static GridPosition nearestCell(Vec2 local); // just beside the board means its edge
    GridPosition cellUnder(Vec2 screen) const;
    void put(GridPosition cell, OddwickTile& tile, bool animated);
    void takeOff(const OddwickTile& tile);
    void beginPress(Vec2 screen);
    void endPress(Vec2 screen);

    std::array<Tile, rows * cols> tiles; // by index
    std::vector<Tile> activeWanders, activeJumpers;
    GridPosition activeCell = noCell, highlighted = noCell;
    bool dragging = false;
    engine::Ref<IOddwickGameDelegate> gameDelegate;
    engine::Ref<IOddwickScoringDelegate> scoreDelegate;
};
