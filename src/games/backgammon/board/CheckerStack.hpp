// A point of the track, a bar or a goal: the pile of checkers that lies there, and everything that marks it.
#pragma once
#include "games/backgammon/board/Checker.hpp"
#include <vector>

namespace engine {
class Label;
}

// What shows that a move leads to a stack, and with which dice.
struct MoveMarks {
    engine::Ref<engine::SceneObject> stackHighlight; // holds the others
    engine::Ref<engine::SceneObject> stackMoveBubbleSingle, stackMoveBubbleDouble;
    engine::Ref<engine::Label> stackMoveLabel;
};

class CheckerStack : public engine::Component, public engine::ClickHandler, public MoveMarks {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Vec3 = engine::Vec3;
    using Object = Ref<engine::SceneObject>;
    using Team = Checker::Team;

    // What the scene wires. Marks that a stack doesn't have stay unset.
    Ref<engine::Transform> stackParent;                               // where the pile lies: a rectangle
    Object stackSelected, stackSelectedOutline;                       // shown with the marks
    Object stackDragTargetGlow;                                       // while a dragged checker would drop here
    Object goalMoveParent;                                            // while a checker of the pile can move
    std::vector<Ref<engine::Transform>> transformsToOrientVertically; // stay upright on the far side
    bool isGoal = false, isBar = false;                               // neither: a point of the track

    // The pile, from checker to checker a step.
    float checkSizeSpacingScale = 0.9f;                        // a step, in parts of a checker: they overlap
    float maxHeightFill = 0.95f, maxHeightCheckOffset = -0.5f; // the most: a part of its rectangle, and steps more
    float basePosOffset = 20, basePosCheckScale = 0.75f;       // above the lower end it begins: units, and steps
    bool growDown = false;
    float pathAnglePlayer = 0, pathAngleCPU = 0; // in degrees: where flights across the board set out to

    std::vector<Ref<Checker>> checkers; // from the bottom up
    bool isHighlighted = false;         // a move leads here

    bool canSelect() const;
    bool canAdd(const Checker& checker) const { return canAdd(checker.team); }
    bool canAdd(Team team) const;
    bool isCapture(const Checker& checker) const; // it would hit a lone one here
    bool isCaptureReady() const;                  // it has, and both are still here
    bool hasTeam(Team team) const;
    int countTeam(Team team) const;
    bool isUpsideDown() const { return transform().up().y < 0; }

    Checker* getTop(bool remove = false);
    Checker* getBot(bool remove = false); // of a pile that isn't empty
    void add(Checker& checker, bool moveChecker);
    void remove(Checker& checker);
    void swapCheckers(CheckerStack& otherStack);
    int slotOf(const Checker& checker) const; // -1: not here

    Vec3 nthPosition(int n, bool world) const;
    Vec3 topPosition(bool world) const { return nthPosition(int(checkers.size()) - 1, world); }
    void updateStackOrder();
    void turnTo(float angle); // with all checkers upright
    void reverseDirection();

    void setSelected(bool newSel);
    void setHighlighted(bool value);
    void setDragTargetGlow(bool value);
    void setValidMoveOn(bool isOn);
    void setInteractive(bool value);
    void toggleInteractive() { setInteractive(!isInteractive); }
    // One number for each die used: "3", "2+5", "4x2" to "4x4".
    void setMoveCount(int move1, int move2 = 0, int move3 = 0, int move4 = 0);

    void tapStack();
    void pointerClicked(const engine::PointerEvent&) override { tapStack(); }
    void reset();
    void describe(engine::Description& values) const override;

private:
    void setSize();
    void updateSize();
    void updatePositions(int skipEndShift);

    float maxHeight = 200, checkSize = 0;
    Vec3 basePos{0};
    bool basePosSet = false, isInteractive = false;
};
