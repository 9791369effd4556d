// The board: says where a piece would land and whether it fits, fills its cells, and bursts full rows and columns in
// one wave. Cells are (column, row) from the upper left; a piece stands where its own upper left cell is.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Static.hpp"
#include "games/tumbro/board/GridSlot.hpp"
#include <memory>
#include <vector>

class DraggableShape;
class GameShape;
class TumbroAudioModel;
class TumbroGameSession;

class GameGrid : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    struct Cell {
        int x = 0, y = 0;
        bool operator==(const Cell&) const = default;
    };

    // Wired by the scene.
    std::vector<engine::Ref<GridSlot>> slots; // row by row
    engine::Ref<TumbroAudioModel> audioModel;
    engine::Ref<engine::RectTransform> background; // optional: grows around the cells
    Vec2 backgroundOffset{0};
    engine::Ref<engine::Image> frame;       // hops when a piece lands
    Color frameColor;                       // while the round is on
    engine::Ref<engine::SceneObject> strip; // optional: a template of the light along a line that bursts
    engine::Ref<engine::Transform> stripParent;

    Color openColor = Colors::gray(), colorGood = Colors::green(), colorBad = Colors::red(); // of cells
    bool useShapeColorForGood = false; // where a piece fits, its own colour shows it
    float shapeColorHoverAlpha = 0.3f; // then
    bool playClearsCombined = false;   // one sound for all lines of a drop
    float cellClearDelay = 0.025f;     // seconds between two cells of a line that bursts
    struct Burst {                     // of a cell: it swells, shrinks back, and is gone
        using Modes = Anims::Modes;
        Modes modeScaleUp = Modes::EaseOut, modeScaleDown = Modes::EaseIn, modeScaleOut = Modes::EaseIn;
        float speedScaleUp = 0.1f, speedScaleDown = 0.1f, speedScaleOut = 0.3f, delayScaleOut = 0.05f, scaleMid = 1.5f;
        Modes modeColorFlash = Modes::EaseOut, modeColorBack = Modes::EaseIn, modeColorFade = Modes::EaseIn;
        float speedColorFlash = 0.1f, speedColorBack = 0.2f, speedColorFade = 0.5f;
    } burst;

    int rows = 0, cols = 0;

    static GameGrid* Instance() { return latest->get(); }

    virtual void setupGrid(int newCols, int newRows, std::shared_ptr<TumbroGameSession> gameSession); // an empty board
    void setGridSize(Vec2 newSize, Vec2 newSpacing);
    void updateOpenColor(Color newOpenColor);

    int countCells(GridState state) const;
    bool checkSlot(int x, int y) const;                          // open
    int getRowMask(int x, int y, int width) const;               // bits of the cells from there on that are not
    bool checkShape(int x, int y, const GameShape& shape) const; // none of them is under it
    bool isShapeOnGrid(const GameShape& shape, Cell pos) const;
    bool isShapeOnGrid(const GameShape& shape) const { return isShapeOnGrid(shape, getGridPos(shape)); }
    bool canPlaceShape(const GameShape& shape, Cell pos) const;
    bool canPlaceShapeAnywhere(const GameShape& shape) const;

    Cell getGridPos(const GameShape& shape) const;             // under it, perhaps beside the board
    Cell nudgeGridPos(const GameShape& shape, Cell pos) const; // one cell past an edge is meant for the edge
    Vec3 getWorldPos(Cell pos) const;
    Vec3 getSlotPos(Cell pos) const; // off the board: the board's own

    void updateDragCells(const GameShape& shape, Cell pos); // shows where it would land
    void clearDragCells();
    // Its cells arrive one after the other. Returns the seconds until the last one is on its way.
    float placeShape(GameShape& shape, Cell pos, engine::Transform& animTransform);
    int checkFills(float delay); // full lines burst after so many seconds; returns their number

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    GridSlot& slot(int x, int y) const { return *slots[std::size_t(x + y * cols)]; }

private:
    static inline engine::Static<engine::Ref<GameGrid>> latest;
    bool isInside(Cell at) const { return at.x >= 0 && at.y >= 0 && at.x < cols && at.y < rows; }
    Vec2 pitch() const { return cellSize + cellSpacing; }
    struct Line {
        bool isRow;
        int number;
    };
    int lengthOf(Line line) const { return line.isRow ? cols : rows; }
    static Cell cellOf(Line line, int index)
    {
        return line.isRow ? Cell{index, line.number} : Cell{line.number, index};
    }
    bool isFull(Line line) const;
    // Both return when the last cell has gone.
    float triggerRowClear(int row, float delay);
    float triggerColClear(int col, float delay) { return clearLine({false, col}, delay); }
    float clearLine(Line line, float delay);
    engine::Routine triggerRowClearImpacts(float delay);
    engine::Routine shine(Line line, float delay);
    engine::Routine hop();

    std::shared_ptr<TumbroGameSession> game;
    std::vector<Cell> hoverCells;
    engine::Ref<engine::Transform> firstChild; // the upper left cell
    std::vector<engine::Ref<engine::SceneObject>> strips;
    Vec2 cellSize{0}, cellSpacing{0};
    int clearsThisFrame = 0;
    engine::RoutineHandle hopping;
};

// The same board with cells at fixed places around its middle, rows running upward.
class GameGrid3D : public GameGrid {
public:
    void setupGrid(int newCols, int newRows, std::shared_ptr<TumbroGameSession> gameSession) override;
};

// Marks a board that keeps its size, whatever happens to its rectangle.
class GridResize : public engine::Component {
public:
    engine::Ref<GameGrid> grid;
};
