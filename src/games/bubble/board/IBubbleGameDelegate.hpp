// How grid, cannon and bubbles tell the round controller what happens.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/base/Object.hpp"
#include <vector>

class BubbleShape;

// A matched group, in the order in which its bubbles joined it; they pop in that order.
struct BubbleMatch {
    engine::Ref<BubbleShape> shape;
    int col, row;
    int depth; // steps from where the group was hit
};
using BubbleMatches = std::vector<BubbleMatch>;

// How a match is shown: the ways differ in pace.
struct ComboTuning {
    bool snapToPosition = false;
    bool showShapeComboGlows = false;
    float processComboDelay = 0.2f; // seconds from a group's removal to its scoring
    float advanceDelay = 0.25f;     // before rows shift down
    float scaleUpFactor = 1;        // of the bubbles of a group while they glow
};

class IBubbleGameDelegate {
public:
    virtual ~IBubbleGameDelegate() = default;
    virtual void processCombinations(const BubbleMatches& matches) = 0;
    virtual bool fireBubble(BubbleShape& shape, engine::Vec3 dir) = 0; // false: refused
    // A flying bubble has hit another one, or (none) the top.
    virtual void bubbleCollided(BubbleShape& shape, BubbleShape* otherShape, engine::Vec3 moveDelta) = 0;
    virtual void bubbleBounced(BubbleShape& shape, bool wall) = 0; // off a side wall, or stopped by the top
    virtual void dropShape(BubbleShape& shape, int column, int row) = 0;
    virtual void killShape(BubbleShape& shape) = 0; // a falling bubble has left the field
    virtual void gridFilled() = 0;
    virtual bool isInputActive() const = 0;
    virtual bool allowInputResume() const = 0;
    virtual bool getValidGridPos(const BubbleShape& shape, engine::Vec2& gridPos) const = 0;
    virtual const ComboTuning& tuning() const = 0;
};
