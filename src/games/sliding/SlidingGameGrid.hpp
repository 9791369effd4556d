// The board that slides as a whole: each row or column that can moves by one cell, and tiles that match join.
#pragma once
#include "core/helpers/Colors.hpp"
#include "engine/base/Description.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/sliding/SlidingShape.hpp"
#include "presentation/motion/Anims.hpp"
#include <array>
#include <optional>
#include <vector>

class HalvekAudioModel;
class JoinBursts;
class SlidingGameGrid;

// One cell of the board. It holds a tile or none.
class SlidingGridSlot : public engine::Component {
public:
    enum class GridState { Open, Filled, Blocked };

    GridState state = GridState::Open;
    engine::Ref<engine::Image> image;
    engine::Ref<SlidingShape> heldShape;
    int row = 0, col = 0;
    std::array<bool, 4> canMerge{}; // by direction: its tile takes part in a move that way

    bool isOpen() const { return state == GridState::Open; }
    void setColor(engine::Color color) const;
    void setOpen(bool destroyShape);
    void setFilled(SlidingShape& shape);
    void mergeShape(SlidingShape& incoming); // which takes the held tile's value and place
    void setMerge(Anims::SlideDir dir) { canMerge = {}, canMerge[std::size_t(dir)] = true; }
    void clearMerge() { canMerge = {}; }
    bool checkMerge(Anims::SlideDir dir) const { return canMerge[std::size_t(dir)]; }
};

// The round controller behind the board.
class ISlidingGameDelegate {
public:
    virtual ~ISlidingGameDelegate() = default;
    virtual bool beginDrag(SlidingGameGrid& grid) = 0;
    virtual void dragGrid(SlidingGameGrid& grid) = 0;
    virtual void dropGrid(SlidingGameGrid& grid) = 0;
    virtual void scoreSpawn(int value, engine::Vec3 pos) = 0;
    virtual void scoreMerge(int value, engine::Vec3 pos) = 0;
    virtual void scoreHighValue(int value, engine::Vec3 pos) = 0;
};

class SlidingGameGrid : public engine::Component, public engine::DragHandler, public engine::NamesPoints {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using SlideDir = Anims::SlideDir;
    using GridState = SlidingGridSlot::GridState;
    enum class GridColorState { Paused, Ready, Done };

    // Wired by the scene.
    std::vector<engine::Ref<SlidingGridSlot>> slots;    // row by row from the top
    engine::Ref<engine::Image> gridBGOuter, gridBGNext; // the frames of board and next-tile view
    engine::Ref<HalvekAudioModel> audioModel;
    engine::Ref<JoinBursts> bursts;

    bool slideOneSlot = true;                                        // off: tiles slide as far as they can
    float dragVelTime = 0.1f;                                        // how far ahead of a flick the release looks
    static constexpr float inputAccelX = 1.25f, inputAccelY = 1.75f; // of getLocalInputPos
    // Of a tile that pops up, from the one to the other.
    float mergeScaleMin = 0.5f, mergeScaleSpeed = 1;
    float addScaleMin = 0.1f, addScaleSpeed = 1;
    // The frame bounces: a little, and much.
    float bounceScaleS = 0.95f, bounceScaleL = 0.8f, bounceSpeedS = 0.5f, bounceSpeedL = 0.667f;
    engine::Color gridColorPaused = Colors::gray(), gridColorReady = Colors::blue(), gridColorDone = Colors::redLt();

    engine::Ref<ISlidingGameDelegate> gameDelegate;
    int rows = 4, cols = 4;
    int maxValue = 0; // highest tile since the last setupGrid
    SlideDir lastMoveDir = SlideDir::None;
    int lastMoveMask = 0; // bit i: row or column i can move that way

    void setupGrid(ISlidingGameDelegate* del, int cols, int rows); // empties it
    void setGridSize(Vec2 newSize, Vec2 newSpacing) { cellSize = newSize, cellSpacing = newSpacing; }
    void setGridColor(GridColorState which);
    void bounceGrid(bool isLarge);

    // For the controller, once it has allowed the drag.
    void beginDrag();
    void drag();
    bool dropGrid();   // true if the board moved
    void cancelDrag(); // the tiles glide back; nothing moves or scores
    void releaseGrid(bool animated);

    SlidingShape* shapeAt(int col, int row) const; // none beside the board
    int countCells(GridState state) const;
    int computeMoveableRows(SlideDir dir); // the mask of the lines that can move; marks the cells that do
    bool checkGameComplete();              // no line can move in any direction
    void mergeGridOne(SlideDir dir);       // by one cell
    void mergeGridAll(SlideDir dir);       // as far as they can
    // Anywhere that is open, or at the far edge of a line that has just moved. False if no cell was found.
    bool addShape(SlidingShape& shape, bool anyPos, bool slidesIn, float delay = 0);
    void updateIndicators();
    void updateShapeColors();
    Vec2 getLocalInputPos(Vec2 inputPos) const; // seen from the middle of what holds the board, and a little further

    void dragBegan(const engine::PointerEvent& event) override;
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override;
    std::optional<engine::Vec3> point(std::string_view name) const override; // "column,row", from the upper left
    void describe(engine::Description& values) const override;

private:
    SlidingGridSlot& at(int col, int row) const { return *slots[std::size_t(row * cols + col)]; }
    // The lines of a move and their cells, counted from the edge toward which the tiles go.
    int lineCount(SlideDir dir) const { return isSideways(dir) ? rows : cols; }
    int lineLength(SlideDir dir) const { return isSideways(dir) ? cols : rows; }
    SlidingGridSlot& cell(SlideDir dir, int line, int index) const;
    static bool isSideways(SlideDir dir) { return dir == SlideDir::Left || dir == SlideDir::Right; }

    Vec2 pitch() const { return cellSize + cellSpacing; }
    Vec2 limitToMove(Vec2 offset) const;
    bool reaches(Vec2 offset) const;
    // One that makes a new highest value counts twice.
    int mergeSlots(SlidingGridSlot& slot, SlidingGridSlot& next);
    int mergeDirection(SlideDir dir, int line, int index, bool& canCombine); // as far as its tile can
    int join(SlidingGridSlot& slot, SlidingGridSlot& next);
    void shift(SlidingGridSlot& slot, SlidingGridSlot& next);
    void finishMove(int merges);
    bool reachesNewMax(const SlidingShape& shape, Vec3 position);
    SlidingGridSlot* findSpawnPos(bool anyPos) const;

    Vec2 cellSize{SlidingShape::faceSize}, cellSpacing{3};
    bool dragging = false;
    Vec2 firstDragPos{0}, lastDragPos{0}, dragVel{0};
    int dragFrame = 0;
};
