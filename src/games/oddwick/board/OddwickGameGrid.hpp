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

class OddwickAudioModel;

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
    enum class GridState { OpenCanFill, Filled, OutsideGrid };

    static inline engine::Static<engine::Ref<OddwickGameGrid>> Instance; // of the running scene

    engine::Ref<engine::Camera> mCam;
    engine::Ref<engine::RectTransform> gridFitParent; // the board must fit into it
    engine::Ref<Transform> background;
    Vec2 backgroundSz{336};                                  // of its cells, unscaled
    std::vector<engine::Ref<engine::Image>> backgroundTiles; // row by row, from below
    engine::Color colorBackDefault, colorBackHighlighted;
    bool highlightSingleCell = true;                   // off: all its column and row
    std::vector<engine::Ref<Transform>> columnParents; // of the pieces
    engine::Ref<Transform> animParent;                 // of those that move or leave
    engine::Ref<Transform> riseParent;                 // of those that have just come, above all others
    engine::Ref<OddwickAudioModel> audioModel;

    int rows = 8, cols = 8;
    float gapSz = 2.5f; // between cells
    Vec2 cellSize{0}, cellSpacing{0};

    // How pieces that join slide together; later ones start later and take longer.
    float tileCollapseTime = 0.666f, tileCollapseExtend = 0.0333f, tileCollapseDelay = 0.0333f;
    Anims::Modes tileCollapseMode = Anims::Modes::EaseIn;
    engine::Curve tileCollapseCurve, tileCollapseScaleCurve; // the first for a custom mode
    float tileCollapseScaleTime = 0.5f, tileCollapseScaleDelay = 0.1f;
    float tileRankFadeTime = 0.2f, tileColorFadeTime = 0.2f;
    // How the first pieces pop up, one after the other.
    float tileSpawnDelayMin = 0.2f, tileSpawnDelayPerTile = 0.2f, tileSpawnTime = 0.7f;
    Anims::Modes tileSpawnMode = Anims::Modes::Spring;
    float tileGravity = 100; // for pieces that fall; none of today's does
    std::vector<const Model*> startingTiles;

    void setupGrid(IOddwickGameDelegate& newGameDelegate, IOddwickScoringDelegate& newScoreDelegate);
    void setMobRank(int gameRank); // chooses the first pieces
    void clearBoard();             // also of what is lit up; what is on its way out still goes
    void resetBoard() { clearBoard(); }
    void fillRandom();                                                // draws from the match stream
    void spawnTile(GridPosition cell, const Model& model, int order); // pops up in its turn, if the cell is open
    float getTileSpawnDelay() const { return tileSpawnDelay; }
    float getTileGravity() const { return tileGravity; }

    // Cells beyond the board are no error: nothing is there, and nothing can be done to them.
    bool indexInRange(GridPosition cell) const;
    GridState getState(GridPosition cell) const;
    OddwickTile* getTile(GridPosition cell) const;
    Vec3 localPosition(GridPosition cell) const;
    Vec3 worldPosition(GridPosition cell) const;
    std::optional<GridPosition> gridCell(Vec2 screen) const; // a finger just beside the board means its edge
    GridPosition gridCellForTile(const OddwickTile& tile) const;
    GridPosition gridCellUnbounded(Vec3 world) const; // however far away

    bool canPlaceTile(const OddwickTile& tile, GridPosition cell) const; // a bomb also goes where a piece lies
    // These four say whether the cell is on the board.
    bool addTile(GridPosition cell, OddwickTile& tile);     // what the piece stands for takes its place
    bool replaceTile(GridPosition cell, OddwickTile& tile); // scores nothing
    bool triggerCell(GridPosition cell) { return clearCell(cell); }
    bool clearCell(GridPosition cell); // as if collected
    void collapseCells(GridPosition cell, GridPosition target, int order, const Model& targetModel);
    void damageTile(OddwickTile& tile);
    void killAllActiveTiles(); // damages every mob
    void moveTile(OddwickTile& tile, GridPosition cell);
    void shakeTile(GridPosition cell);
    void tileLanded(const OddwickTile& tile); // can be heard

    OddwickRankRange getTileRange() const;
    int countOpenCells() const;
    std::vector<Tile> tilesOf(Model::Type type) const; // column by column, from below
    int countVictoryTiles() const { return int(tilesOf(Model::Type::Victory).size()); }
    int countCollectibleTiles() const { return int(tilesOf(Model::Type::Collectible).size()); }
    OddwickTile* getVictoryTile() const; // the first, or none
    // In the order in which they move.
    std::vector<Tile>& getWanderers() { return activeWanders; }
    std::vector<Tile>& getJumpers() { return activeJumpers; }

    void highlightCell(GridPosition cell);
    void clearHighlight();
    void resetBackgrounds();
    void sortColumn(int column); // lower pieces are drawn over those above them
    void sortBoard();

    // Two steps are kept; a third undo brings the second one back again.
    void trackUndoState();
    void undo();

    // The cell under a press on the lawn, while it is held.
    void selectCell(GridPosition cell);
    void unselectCell();
    void cancelSelection();
    void cancelDrag() { dragging = false; }
    bool isCellSelected() const { return dragging && indexInRange(activeCell); }
    GridPosition getSelectedCell() const { return activeCell; }

    void pointerDown(const engine::PointerEvent& event) override { beginPress(event.position); }
    void dragBegan(const engine::PointerEvent& event) override { beginPress(event.position); }
    void dragged(const engine::PointerEvent& event) override;
    void pointerUp(const engine::PointerEvent& event) override { endPress(event.position); }
    void dragEnded(const engine::PointerEvent& event) override { endPress(event.position); }

    std::optional<engine::Vec3> point(std::string_view name) const override; // "3,4": column and row
    void describe(engine::Description& values) const override;

protected:
    void created() override { Instance = engine::Ref(this); }

private:
    static constexpr GridPosition noCell{-1, -1};
    struct Memory {
        std::vector<OddwickTile::Memory> cells;
        std::vector<GridPosition> wanderers, jumpers;
    };

    void computeGridSize();
    std::size_t indexOf(GridPosition cell) const { return std::size_t(cell.col + cols * cell.row); }
    GridPosition cellOf(std::size_t index) const { return {int(index) % cols, int(index) / cols}; }
    GridPosition cellAt(Vec2 local) const;
    GridPosition nearestCell(Vec2 local) const;
    void put(GridPosition cell, OddwickTile& tile, bool animated);
    void takeOff(const OddwickTile& tile);
    void colorHighlighted(engine::Color color);
    void joinMobs(OddwickTile& tile);
    void selectCellAt(Vec2 screen);
    void beginPress(Vec2 screen);
    void endPress(Vec2 screen);

    std::vector<Tile> tiles; // by index
    std::vector<Tile> activeWanders, activeJumpers;
    Memory last, last2;
    Vec2 basePos{0};
    float tileSpawnDelay = 0; // until the first of the first pieces is there
    GridPosition activeCell = noCell, highlighted = noCell;
    bool dragging = false;
    engine::Ref<IOddwickGameDelegate> gameDelegate;
    engine::Ref<IOddwickScoringDelegate> scoreDelegate;
};
