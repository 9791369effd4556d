// One piece of pipe, and how it follows the finger. What may be done with it its owner decides: the round, or the live
// page of the tutorial.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/pipe/board/PipeTints.hpp"
#include "presentation/kit/Grip.hpp"
#include "presentation/kit/SpringBack.hpp"

class PipeGameGrid;
class PipeShape;

// Whoever owns the board.
class IPipeDragGameDelegate {
public:
    virtual ~IPipeDragGameDelegate() = default;
    virtual bool pickupShape(PipeShape& shape) = 0; // asked by the press, and again when it becomes a drag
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

class PipeShape : public PipeTints, public engine::PressHandler, public engine::DragHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;

    enum class ShapeState {
        None,
        Spawning, // slides into the rack
        Ready,
        BoardDynamic, // laid by the player, still dry
        BoardStatic,
        BoardFilling, // water has been in it
        BoardDone,
        DraggingFromSpawn,
        DraggingFromBoard,
        DroppingToSpawn, // springs back to the rack
        DroppingToBoard
    };

    engine::Ref<engine::Transform> face;     // all pictures: what squashes when it lands
    engine::Ref<engine::SceneObject> shadow; // only while it is held
    float restingScale = 1;                  // in the rack
    float dragOffsetYMax = 50;               // above the finger

    static inline engine::Static<int> NameIndex{0}; // of the next one

    bool canMove() const { return state == ShapeState::Ready || state == ShapeState::BoardDynamic; }
    bool isHeld() const { return state == ShapeState::DraggingFromSpawn || state == ShapeState::DraggingFromBoard; }

    ShapeState getState() const { return state; }
    void setState(ShapeState newState, bool forced = false); // leaving BoardDynamic by hand frees the cell
    void setup(ShapeType type);
    void reset(); // as new from the pool; keeps its powerup
    void setName();
    bool startFilling(Side fromDir); // true if it runs in the primary channel
    void showText(bool animated);
    void hideText(bool animated);
    // The middle of the side by which water enters, and of the one by which it then leaves: in the world.
    Vec3 getStart(Side fromDir) const;
    Vec3 getEnd(Side fromDir) const { return getStart(getExitDirection(fromDir)); }
    // For who deals without a rack: START on any side, a piece that joins two of them.
    static ShapeType getRandomStart();
    static ShapeType getRandomShape();

    // ---- hand
    engine::Ref<IPipeDragGameDelegate> gameDelegate; // without one it ignores all input
    GridPosition lastGridPos;                        // where it lies on the board
    void setBaseSize(Vec2 size) { baseSize = size; } // at scale 1
    void scaleToSize(Vec2 size);
    void setSpawnParent(); // the rack panel that it is in now
    void spawn(float delay);
    void pickup(engine::Transform& newParent, Vec2 scaleSize);
    void drag();
    // Back to the rack; `travelTransform` holds it on the way, by default what holds it now.
    void drop(bool animated, float delay = 0, engine::Transform* travelTransform = nullptr);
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
    bool isFilling() const override { return state == ShapeState::BoardFilling; }

private:
    void springBack();
    float scaleInRack() const; // as seen from where it is now
    void layOn(PipeGameGrid& grid, GridPosition cell, float time);
    engine::Routine glideAndLand(Vec3 target, float time);

    ShapeState state = ShapeState::None;
    engine::Ref<PipeGameGrid> board; // that it lies on
    engine::Ref<engine::Transform> startParent;
    engine::RoutineHandle gliding, textFading;

    Vec2 baseSize{0};
    int dragFinger = -1;
    Grip grip;
    SpringBack spring;
    Vec3 dropTarget{0};
    float pickupTime = 0, dropTime = 0, dropDelay = 0;
    float dragScale = 1, dragOffsetY = 0;
};
