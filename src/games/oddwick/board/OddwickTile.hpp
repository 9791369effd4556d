// A piece in play: it waits in the cart, follows the finger, lies on the lawn, steps, jumps, and leaves. It decides no
// rule; it tells the round what the finger does to it and moves as it is told. Board and cart are settled at once, its
// motions follow.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/ui/Pointer.hpp"
#include "games/oddwick/board/IOddwickGameDelegate.hpp"
#include "games/oddwick/board/PieceFace.hpp"
#include "presentation/kit/Grip.hpp"
#include "presentation/motion/Anims.hpp"
#include <array>
#include <functional>
#include <string>

class MergeDorvoTileHintView;
class OddwickGameGrid;
class OddwickHopper;

// Where a mob goes, turn after turn: shuffled once by the match stream, then over and over.
template <std::size_t count> struct OddwickOrder {
    std::array<std::uint8_t, count> steps{};
    int index = 0;

    int next()
    {
        const int step = steps[std::size_t(index)];
        index = (index + 1) % int(count);
        return step;
    }
    void rewind() { index = (index + int(count) - 1) % int(count); }
};
struct OddwickMovement {
    OddwickOrder<16> wanderOrder; // 0 up, 1 down, 2 left, 3 right
    OddwickOrder<9> jumpOrder;    // how many cells on

    static OddwickMovement draw();
};

class OddwickTile : public engine::Component, public engine::PressHandler, public engine::DragHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Model = OddwickTileModel;
    using Type = Model::Type;
    using Transform = engine::Transform;

    enum class State { Ready, Moving, Jumping, InHopper, Dragging, DroppingToHopper, Collecting, Removing, Hinting };

    // What an undo step has to know of it.
    struct Memory {
        const Model* model = nullptr; // none: an open cell
        int orderPlaced = 0;
        OddwickMovement movement;
    };

    // The template: shadow, then the picture, which hops and swells, and below it the part that squashes at its foot.
    PieceFace face;
    engine::Ref<Transform> imageTransform, scaleTransform;
    engine::Ref<Transform> shadowParent; // optional
    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::SceneObject> highlightObj; // optional: shown while it is selected
    Vec2 baseSize{78};

    float moveSpeed = 100;                             // of a step, in units a second
    float moveBounceSpeed = 0.3f, moveBounceDist = 10; // of the hops on the way
    float jumpTimeMax = 1, jumpBounceDist = 1000;
    engine::Curve jumpBounceCurve, jumpShadowCurve;
    // How far it goes with the finger, at drag speed 0 and 1.
    static constexpr Vec2 inputAccelX{1, 1.66f}, inputAccelY{1, 2};
    float hopperDropTime = 0.3f;
    std::string collectAnimTrigger; // of the template's animator, if it has one: how it is collected
    bool blockCollectAnim = false;  // only that, for so long; else the piece also shrinks
    float collectAnimDuration = 1;
    float hintCycleTime = 0.333f, hintDistRange = 16, hintTimeRelease = 0.05f;
    Anims::Modes hintAnimMode = Anims::Modes::EaseIn;

    const Model* model = nullptr;
    GridPosition gridPos;
    int orderPlaced = 0; // the later, the higher
    OddwickMovement movement;

    void setModel(const Model& newModel); // one that moves draws its movement from the match stream
    void restore(const Memory& memory);   // draws nothing
    Memory memory() const { return {model, orderPlaced, movement}; }
    bool isA(Type type) const { return model->type == type; }
    bool equals(const OddwickTile& other) const
    {
        return model->type == other.model->type && model->rank == other.model->rank;
    }
    void setName();
    void scaleToSize(Vec2 size);
    State getState() const { return state; }
    bool isReady() const { return state == State::Ready; }

    // What a mob does next.
    void initWander() { movement = OddwickMovement::draw(); }
    int getWanderCount() const { return int(movement.wanderOrder.steps.size()); }
    int getWanderDir() { return movement.wanderOrder.next(); }
    int getJumpCount() const { return int(movement.jumpOrder.steps.size()); }
    int getJumpDist() { return movement.jumpOrder.next(); }
    void rewindMovement(); // by one turn

    // In the cart and under the finger.
    void addToHopper(IOddwickGameDelegate& delegate, OddwickHopper& newHopper, Transform& slot, bool animated);
    bool canPickup() const; // also caught on its way back
    void pickup(Transform& parent);
    void drag();
    void dropToHopper();
    bool hasLeftSlot() const; // a finger that only chooses a piece trembles

    // On the board.
    void addToGrid(IOddwickGameDelegate& delegate, OddwickGameGrid& newGrid, GridPosition cell, bool animated);
    void animateSpawn(int order);
    void moveTo(Vec3 position, GridPosition cell);
    void setSelected(bool selected);
    void shake();
    void scaleUp(float factor, float time);
    // Goes there by itself and swells on the way.
    void animateTo(Vec3 position, GridPosition cell, float time, Anims::Modes mode, engine::Curve curve, float factor);
    void addHint(Vec3 target, float startTime); // nudges towards it, as long as it is asked to
    void showHintTip();
    void hideHintTip(bool animated);

    // Off it; at the end the piece switches itself off, which frees it.
    void collapse(Vec3 target, int order, const Model& targetModel);
    void collect(Transform& parent, bool isDamage);
    void collectAtPos(Transform& parent, Vec3 position);
    void remove(Transform& parent); // without any effect

    static void ResetTilePlacements() { sTilePlaceIndex = 0; }

    // Who comes first. Of two that these leave equal, the one that came first before: it shapes the board.
    using Order = bool(const engine::Ref<OddwickTile>& a, const engine::Ref<OddwickTile>& b);
    static Order CompareByRank, CompareByRankReverse; // the highest, the lowest
    static Order CompareByRankSpecial;                // moons, then the highest
    static Order CompareByPlaced;                     // the last that was put down

    void pointerDown(const engine::PointerEvent& event) override { grab(event); }
    void dragBegan(const engine::PointerEvent& event) override { grab(event); }
    void dragged(const engine::PointerEvent&) override;
    void pointerUp(const engine::PointerEvent&) override { letGo(); }
    void dragEnded(const engine::PointerEvent&) override { letGo(); }
    void describe(engine::Description& values) const override;

protected:
    void update() override;
    void disabled() override { hideHintTip(false); }

private:
    using Routine = engine::Routine;
    static inline engine::Static<int> sTilePlaceIndex{0}; // pieces put down this round
    static inline engine::Static<int> NameIndex{0};

    void grab(const engine::PointerEvent& event);
    void letGo();
    void setState(State next);
    void show(const Model& newModel);
    void castShadow(bool isHeld);
    void lieDown();
    void arrive();
    void animate(Routine motion);
    Routine fly(Vec3 from);
    Routine land(Vec3 from);
    Routine appear();
    Routine swell(float size, float time);
    void startToLeave(Transform& parent);
    Routine leave(bool isDamage, Vec3 position);
    Routine shrink(std::function<void()> onDone = {}) const;
    void switchOff();
    Routine slideInto(Vec3 target, int order, const Model* targetModel);
    void rise(float time); // drawn above its neighbours for a while
    void settle();
    void updateLanding();
    void updateFall(float step);
    void updateStep(float step);
    void updateJump(float step);
    void updateHint(float step);

    State state = State::Ready;
    float stateTime = 0;
    bool dragging = false, isSelected = false;
    int dragFinger = -1;
    Grip grip;
    Vec3 targetScale{1}, targetPos{0}, movePos{0}, vel{0};
    float moveTime = 0, riseTime = 0;
    bool hopperLandAnimActive = false;
    float hintStartTime = 0, lastHintTime = 0;
    Vec3 hintPosBase{0}, hintPosTarget{0};
    engine::RoutineHandle motion; // of the picture
    engine::Ref<MergeDorvoTileHintView> hintView;
    engine::Ref<IOddwickGameDelegate> gameDelegate;
    engine::Ref<OddwickGameGrid> grid;
    engine::Ref<OddwickHopper> hopper;
    engine::Ref<Transform> hopperParent; // its slot; none on the board
};
