// One piece of pipe: which sides it joins, how water fills it, its colours, and how it follows the finger. What may be
// done with it its owner decides: the round, or the live page of the tutorial.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/pipe/PipeColorModel.hpp"
#include "presentation/kit/Grip.hpp"
#include "presentation/motion/Anims.hpp"
#include <array>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine
class PipeGameGrid;
class PipeShape;

// Whoever owns the board.
class IPipeDragGameDelegate {
public:
    virtual ~IPipeDragGameDelegate() = default;
    virtual bool pickupShape(PipeShape& shape) = 0; // false: it stays where it is
    virtual void dropShape(PipeShape& shape) = 0;
    virtual void dragShape(PipeShape& shape) = 0;

    // The water has filled a piece and leaves it by `exitDir`. Where does it go?
    struct Exit {
        PipeShape* shape = nullptr; // none: it waits, and asks again in the next frame
        GridPosition cell{};
        bool stopFill = false; // the flow of this stage is over
    };
    virtual Exit exitShape(PipeShape& shape, GridPosition cell, Anims::SlideDir exitDir) = 0;
};

class PipeShape : public engine::Component,
                  public engine::DownHandler,
                  public engine::UpHandler,
                  public engine::BeginDragHandler,
                  public engine::DragHandler,
                  public engine::EndDragHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Side = Anims::SlideDir; // Left, Right, Top, Bottom; None: where the water springs
    using Image = engine::Ref<engine::Image>;
    using ColorBlock = PipeColorModel::ColorBlock;

    // START is named after the side where the water leaves, END after the one where it must arrive.
    enum class ShapeType {
        Horizontal,
        Vertical,
        Cross,
        CornerTL,
        CornerTR,
        CornerBL,
        CornerBR,
        StartT,
        StartR,
        StartB,
        StartL,
        EndT,
        EndR,
        EndB,
        EndL,
        Block
    };
    static constexpr int typeCount = 16;
    // As boards are written: "-", "|", "+", elbows "TL", START "ST", END "ET" ...
    static std::string_view codeOf(ShapeType type);
    static std::optional<ShapeType> typeOf(std::string_view code);
    enum class ShapePowerup { None, Freeze, BonusTime, BonusScore, Teleport };
    enum class ShapeState {
        None,
        Spawning, // slides into the rack
        Ready,
        BoardDynamic, // laid by the player, still dry
        BoardStatic,
        BoardFilling, // water has been in it
        DraggingFromSpawn,
        DraggingFromBoard,
        DroppingToSpawn // springs back to the rack
    };

    // A run of pipe through the piece. Only a bridge has a second one, from top to bottom.
    struct Channel {
        std::vector<Image> emptyImages, fillImages;
        std::vector<float> thresholds;        // how full the run is when each picture is
        Side fillStartDirection = Side::None; // entered here, the pictures fill as they were made
        bool isReversed = false;
        bool isFilled = false;
        bool isClosed = false; // on the closed path from START to END

        bool isPulsing = false, isFront = false; // front: the light that runs along the path hasn't passed yet
        float pulseStart = 0, pulseEnd = 1;      // scene time
    };

    // ---- made by the template
    ShapeType shapeType = ShapeType::Horizontal;
    ShapePowerup powerup = ShapePowerup::None;
    std::array<Channel, 2> channels;         // primary, secondary
    Image imageBG, delayImage;               // the tile behind it; START's countdown
    Image flowFront;                         // the light on the edge of the water
    engine::Ref<engine::Transform> face;     // all pictures: what squashes when it lands
    engine::Ref<engine::SceneObject> shadow; // only while it is held
    int scaleFillIndex = -1;                 // the one picture of the primary run that grows instead of filling
    float restingScale = 1;                  // in the rack
    float dragOffsetYMax = 50;               // above the finger

    // ---- what it joins
    static bool isStart(ShapeType type) { return type >= ShapeType::StartT && type <= ShapeType::StartL; }
    static bool isEnd(ShapeType type) { return type >= ShapeType::EndT && type <= ShapeType::EndL; }
    static Side namedSide(ShapeType type); // of START, END
    bool canEnterFromDir(Side fromDir) const;
    Side getExitDirection(Side fromDir) const; // for a side that it may be entered from
    bool isPrimaryAxis(Side fromDir) const
    {
        return shapeType != ShapeType::Cross || (fromDir != Side::Top && fromDir != Side::Bottom);
    }
    bool isFullyFilled() const
    {
        return channels[0].isFilled && (shapeType != ShapeType::Cross || channels[1].isFilled);
    }
    bool canMove() const { return state == ShapeState::Ready || state == ShapeState::BoardDynamic; }
    bool isHeld() const { return state == ShapeState::DraggingFromSpawn || state == ShapeState::DraggingFromBoard; }

    // ---- life
    ShapeState getState() const { return state; }
    void setState(ShapeState newState, bool forced = false); // leaving BoardDynamic by hand frees the cell
    void reset();                                            // as new from the pool; keeps its powerup

    // ---- water
    bool startFilling(Side fromDir); // true if it runs in the primary channel
    void orientFillsToDir(Side fromDir, bool primary);
    void setFill(float pct, Side fromDir, bool primary);
    void resetFills(bool reorient);
    void setDelayFill(float pct);
    void hideDelayFill();

    // ---- colours
    void setColors(const ColorBlock& block);
    void setInitialColor(); // END stands back until the water comes
    void setDoneColors();   // paid
    void stopColorAnimation();
    void setClosed(bool primary, float duration, float delay); // on the closed path; a light runs through it
    void setOpen();
    void swapPathStatus(PipeShape& other); // the marks stay with the cells when two pieces change places
    static float getHighlightPercent(float now, float timeStart, float timeEnd);

    // ---- hand
    engine::Ref<IPipeDragGameDelegate> gameDelegate; // without one it ignores all input
    GridPosition lastGridPos;                        // where it lies on the board
    void scaleToSize(Vec2 size);
    void setSpawnParent(); // the rack panel that it is in now
    void spawn(float delay);
    void pickup(engine::Transform& newParent, Vec2 scaleSize);
    void drag();
    void drop(bool animated, float delay = 0); // back to the rack
    void place(PipeGameGrid& grid, GridPosition cell, bool animated, bool slow = false);
    void returnToGrid(PipeGameGrid& grid, bool animated);
    engine::Routine land(); // squashes, as what is set down does

    void pointerDown(const engine::PointerEvent& event) override;
    void pointerUp(const engine::PointerEvent& event) override;
    void dragBegan(const engine::PointerEvent& event) override;
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override { pointerUp(event); }
    void describe(engine::Description& values) const override;

protected:
    void created() override { baseSize = rect().rect().size(); }
    void update() override;

private:
    Channel& channel(bool primary) { return channels[primary ? 0 : 1]; }
    void reverseImages(Channel& run);
    void showFlowFront(float pct, Side fromDir);
    void setColorHighlight(bool closed, float pct, bool setPrimary, bool setSecondary);
    engine::Routine animateHighlight(bool primary);
    static void exchangeClosed(PipeShape& one, bool onePrimary, PipeShape& other, bool otherPrimary);

    void springBack();
    float scaleInRack() const; // as seen from where it is now
    void layOn(PipeGameGrid& grid, GridPosition cell, float time);
    engine::Routine glideAndLand(Vec3 target, float time);

    ShapeState state = ShapeState::None;
    std::optional<ColorBlock> colorBlock;
    engine::Ref<PipeGameGrid> board; // that it lies on
    engine::Ref<engine::Transform> startParent;
    engine::RoutineHandle gliding;

    Vec2 baseSize{0};
    int dragFinger = -1;
    Grip grip;
    Vec3 dragVel{0}, lastDragPos{0}, dropVel{0};
    float pickupTime = 0, dropTime = 0, dropDelay = 0;
    float dragScale = 1, dragOffsetY = 0;
};
