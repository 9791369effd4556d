// A hand shows over the real lawn and cart what to do, until the player does something: it taps a cell, drags a piece
// from the cart, and three small pieces slide together. Whoever does what the hand does finishes a group.
#pragma once
#include "games/oddwick/board/OddwickFillSolver.hpp"

class OddwickHopper;

struct OddwickMove {
    engine::Ref<OddwickTile> tile; // none: no move
    GridPosition cell;
};

class OddwickPregameTipsView : public engine::Component {
public:
    using Object = engine::Ref<engine::SceneObject>;
    using Xform = engine::Ref<engine::Transform>;
    using Vec3 = engine::Vec3;

    // A hand whose fingertip is the origin: it moves, and leans back when it is lifted.
    struct Hand {
        Object parent;
        Xform pos, rot;
        Object tap; // under the fingertip while it presses
    };
    Hand stage1, stage2;
    Xform stage2Arrow; // above the piece that a tap puts down
    Object stage3;
    std::array<Xform, 4> stage3Tiles; // three that join, and what comes of them

    void show(OddwickGameGrid& newGrid, const OddwickHopper& hopper, OddwickFillSolver solver);
    void hide();
    const OddwickMove& getShownMove() const { return shownMove; } // by the hand that can be seen now

private:
    using Routine = engine::Routine;
    void chooseMoves(const OddwickHopper& hopper, OddwickFillSolver& solver);
    OddwickMove findJoin(engine::Ref<OddwickTile> tile, OddwickFillSolver& solver) const;
    Routine beginAnim();
    Routine animateStage1();
    Routine animateStage2();
    Routine animateStage3();
    void begin(const Hand& hand, Vec3 place, const OddwickMove& move);
    Routine press(const Hand* hand);
    Routine lift(const Hand* hand);
    Routine open(Object stage);
    Routine close(Object stage);

    engine::Ref<OddwickGameGrid> grid;
    OddwickMove dragMove, tapMove, shownMove;
    Vec3 dragStart{0};
};

OddwickPregameTipsView& addTips(engine::SceneObject& town, const OddwickTileSet& models);
