// Hops on a line, with a rest and a squash at each landing: the gems on the home screen.
#pragma once
#include "engine/base/Curve.hpp"
#include "engine/scene/Component.hpp"

class MatchHomeBouncyMover : public engine::Component {
public:
    float gravity = 0, bounceVel = 100; // units a second; pulls down below 0
    int delayFrames = 5;                // before it begins
    float groundHeight = -100;          // in the parent
    int bounceDelayFrames3 = 0;         // at rest after each landing
    engine::Vec3 vel{0};
    bool landAnimActive = false;
    float landAnimTime = 0.45f, landAnimTimeMax = 0.45f;
    engine::Vec2 landAnimScale{1}; // at 0 and at 1 of the curves
    engine::Curve landAnimWidthCurve, landAnimHeightCurve;

    void beginLandAnimation();

protected:
    void started() override { start(hop()); }
    void update() override;

private:
    engine::Routine hop();
    void updateLandAnimation();
};
