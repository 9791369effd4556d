// A hand shows over the real lawn and cart what to do, until the player does something: it taps cells, drags a piece
// from the cart, and three small pieces slide together.
#pragma once
#include "games/oddwick/OddwickGameGrid.hpp"

class OddwickHopper;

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
    std::array<Xform, 3> stage3BaseTiles;
    Xform stage3MergeTile;

    float repeatDelay = 2;
    float startDelay = 1, startDelayFast = 0; // to begin with the tips come sooner
    int timesToShowFast = 10;
    int stage1LoopCount = 3, stage1HopperIndex = 1;
    GridPosition stage1BoardPos{2, 1};
    int stage2LoopCount = 2;
    std::array<GridPosition, 3> stage2BoardPos{{{3, 3}, {4, 3}, {4, 4}}};
    float handOffAngle = -20, handTapTime = 0.2f;

    void show(const OddwickGameGrid& grid, const OddwickHopper& hopper);
    void hide();

private:
    using Routine = engine::Routine;
    Routine beginAnim();
    Routine animateStage1();
    Routine animateStage2();
    Routine animateStage3();
    Routine press(const Hand* hand);
    Routine lift(const Hand* hand);
    Routine move(const Hand* hand, Vec3 from, Vec3 to, float time, float delay = 0);
    Routine open(Object stage);
    Routine close(Object stage);

    Vec3 stage1Pos1{0}, stage1Pos2{0}, stage2HopperPos{0};
    std::array<Vec3, 3> stage2Pos{};
};

OddwickPregameTipsView& addTips(engine::SceneObject& town, const OddwickTileSet& models);
