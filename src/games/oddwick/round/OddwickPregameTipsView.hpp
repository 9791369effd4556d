// A hand shows over the real lawn and cart what to do, until the player does something: it taps a cell, drags a piece
// from the cart, and three small pieces slide together. Whoever does what the hand does finishes a group.
#pragma once
#include "games/oddwick/board/OddwickFillSolver.hpp"
#include <array>
#include <optional>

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
    using Modes = Anims::Modes;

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
    bool skipStage1 = false, skipStage2 = false, skipStage3 = false;

    // Where the hands go. With `findsJoins` each round chooses it: where pieces of the cart join something.
    bool findsJoins = true;
    std::size_t stage1HopperIndex = 1;
    GridPosition stage1BoardPos{2, 1};
    std::array<GridPosition, 3> stage2BoardPos{};

    int stage1LoopCount = 3;
    float stage1HandOffAngle = -20; // of any lifted hand
    float stage1HandTapTime = 0.2f, stage1MoveTime = 0.2f, stage1ReturnDelay = 0.2f, stage1ReturnTime = 0.3f;
    Modes stage1MoveMode = Modes::EaseOut, stage1ReturnMode = Modes::EaseOut;

    int stage2LoopCount = 2; // with three taps each
    float stage2HandTapTime = 0.2f, stage2TapDelay = 0.1f, stage2MoveTime = 0.4f;
    float stage2ReturnDelay = 0.2f, stage2ReturnTime = 0.5f;
    Modes stage2MoveMode = Modes::EaseOut, stage2ReturnMode = Modes::EaseOut;

    float stage3ScaleTime = 1, stage3TileDelay = 0.3f, stage3ScaleTimeMerge = 1, stage3TileDelayMerge = 1.5f;
    Modes stage3ScaleMode = Modes::Spring, stage3ScaleModeMerge = Modes::Spring;
    float stage3MoveDelay = 1, stage3MoveTime = 0.3f, stage3TileMoveDelay = 0.1f, stage3TileDelayMergeMove = 0.4f;
    Modes stage3MoveMode = Modes::EaseIn, stage3MoveModeMerge = Modes::EaseIn;
    float stage3ShowDelay = 3;

    void show(OddwickGameGrid& newGrid, const OddwickHopper& hopper, OddwickFillSolver solver);
    void hide();
    const OddwickMove& getShownMove() const { return shownMove; } // by the hand that can be seen now

private:
    using Routine = engine::Routine;
    void chooseMoves(const OddwickHopper& hopper, OddwickFillSolver& solver);
    std::optional<GridPosition> findJoin(OddwickTile& tile, OddwickFillSolver& solver) const;
    void setupReferencePositions(const OddwickHopper& hopper);
    Routine beginAnim();
    Routine animateStage1();
    Routine animateStage2();
    Routine animateStage3();
    void begin(const Hand& hand, Vec3 place, const OddwickMove& move);
    Routine press(const Hand* hand, float time);
    Routine lift(const Hand* hand, float time);
    Routine open(Object stage);
    Routine close(Object stage);

    engine::Ref<OddwickGameGrid> grid;
    engine::Ref<OddwickTile> dragTile, tapTile; // none: that tip is left out
    OddwickMove shownMove;
    Vec3 stage1Pos1{0}, stage1Pos2{0}; // from the cart to the lawn
    std::array<Vec3, 3> stage2Pos{};   // where it is tapped
};

OddwickPregameTipsView& addTips(engine::SceneObject& town, const OddwickTileSet& models);
