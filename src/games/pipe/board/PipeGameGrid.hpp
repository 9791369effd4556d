// The board: cells with pieces, fitted into a part of the screen, and where they are.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Math.hpp"
#include "engine/base/Static.hpp"
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <optional>
#include <vector>

namespace engine {
class Image;
} // namespace engine
class PipeAudioModel;
class PipeShape;

struct PipeGridSlot {
    enum class GridState { Open, Filled, Blocked };
    GridState state = GridState::Open;
    engine::Ref<PipeShape> shape;
    int row = 0, col = 0;

    bool isOpen() const { return state == GridState::Open; }
    bool canReplace() const; // nothing in it but what the player may still move
    void setOpen(bool deactivate);
    void setShape(PipeShape& newShape); // unless there is one already
};

class PipeGameGrid : public engine::Component, public engine::NamesPoints {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    template <class T> using Ref = engine::Ref<T>;
    using GridState = PipeGridSlot::GridState;
    static constexpr float cellUnits = 100; // of a cell with its gap, in the board's own units

    static inline engine::Static<Ref<PipeGameGrid>> instance; // the scene's

    Ref<engine::RectTransform> fillSpace; // the board is made to fit into it
    Ref<engine::Image> imageBG;           // the well that the cells lie in
    Ref<engine::Image> imageHighlight;    // the cell under the held piece
    Ref<engine::SceneObject> exitObj;     // marks the cell where the water will run first; its pictures:
    std::vector<Ref<engine::Image>> imageExit;
    Ref<engine::SceneObject> cellTemplate;    // an empty cell
    Ref<engine::Transform> cellParent;        // as large as the board
    std::vector<Ref<engine::Transform>> rack; // where pieces wait, for those who name ways: see `point`
    Ref<PipeAudioModel> audioModel;           // the round's, for what the board may have to say
    int cols = 7, rows = 7;
    int rowsMax = 10, colsMax = 10; // there are slots for so many
    float gapScale = 0.05f;         // the part of the board that lies between the cells
    Vec2 cellSpacing{5};            // in the board's units, of which a cell with its gap takes 100

    Vec2 dragSize{0};       // of a cell in the world
    Vec2 cellSize{0};       // of a piece on the board
    Vec2 cellSizePadded{0}; // from one cell to the next
    int startSlot = 0, endSlot = 0;
    std::vector<PipeGridSlot> slots; // row by row from the top; those beyond the board stay open

    void setupGrid(int newCols, int newRows); // empties it
    void reset();
    void setColor(engine::Color background, engine::Color highlight, engine::Color warning);

    GridPosition getGridPos(const PipeShape& shape) const; // under its middle; perhaps off the board
    Vec3 getLocalPos(GridPosition cell) const;
    Vec3 getWorldPos(GridPosition cell) const;
    GridPosition getPosForSlot(int slot) const { return {slot % cols, slot / cols}; }
    int slotOf(GridPosition cell) const { return cell.col + cell.row * cols; }
    bool isCorner(int slot) const;
    bool isPosOnGrid(GridPosition cell) const;
    bool isShapeOnGrid(const PipeShape& shape) const { return isPosOnGrid(getGridPos(shape)); }

    bool canPlaceShape(GridPosition cell, bool allowReplace) const;
    bool canPlaceShapeAnywhere() const;
    PipeShape* getShapeAtPos(GridPosition cell) const; // none off the board

    // On a cell of the board only.
    bool clearSlot(GridPosition cell); // true if there was a piece
    void placeShape(PipeShape& shape, GridPosition cell);
    void returnShape(PipeShape& shape); // to its last cell
    void placeStart(PipeShape& shape, GridPosition cell);
    void placeEnd(PipeShape& shape, GridPosition cell);
    void removeShape(const PipeShape& shape, GridPosition cell); // if it lies there; it stays visible

    // The finger lets go of a piece. It is laid on the cell below it, changes places with the piece there, or goes
    // back.
    struct Drop {
        enum { Laid, Swapped, Returned } result; // returned: to its cell, or to the rack
        bool hasReplaced = false;                // a piece that lay there is gone
    };
    Drop dropShape(PipeShape& shape, bool allowReplace);

    void showHighlight(const PipeShape& shape);
    void hideHighlight();
    void showExitWarning(GridPosition cell); // until a piece is laid there
    void hideExitWarning();

    // "3,2" is a cell, "0" a place of the rack; "0>3,2" where the finger must let go to bring the piece of the one to
    // the other.
    std::optional<engine::Vec3> point(std::string_view name) const override;
    void describe(engine::Description& values) const override;

protected:
    void created() override { instance = engine::Ref(this); }

private:
    PipeGridSlot& at(GridPosition cell) { return slots[std::size_t(slotOf(cell))]; }
    const PipeGridSlot& at(GridPosition cell) const { return slots[std::size_t(slotOf(cell))]; }
    void computeGridSize();
    void drawCells();
    void mark(engine::SceneObject& mark, GridPosition cell) const;

    std::vector<Ref<engine::SceneObject>> cells;
    Ref<engine::Transform> firstChild; // stands in the middle of the first cell
    GridPosition imageExitPos;
};
