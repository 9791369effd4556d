// Trails that wander by themselves in right angles, as pipes run: decoration for the title's screens.
#pragma once
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
class TrailRenderer;
}

class PipeyTrail : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<engine::TrailRenderer> trail; // by default the object's own
    Vec3 globalBounds{100};                   // of all trails together; each keeps to its own:
    // Half the size of the box that it stays in, and of the one that it keeps out of, about the parent's origin.
    Vec3 outerBounds{500}, innerBounds{50};
    Vec3 moveSpeed{1, 0, 0};       // along its own axes
    engine::Vec2 timeToStep{1, 1}; // from one decision to the next, between the two
    float chanceToTurn = 0.5f;
    bool layerOver = false; // above the content, not below it

protected:
    void started() override;
    void update() override;

private:
    void decide();
    float timeLeft = 0;
};

// Each with a speed and colours of its own.
class PipeyTrail2 : public PipeyTrail {
public:
    Vec3 moveSpeedMin{1}, moveSpeedMax{1};
    engine::Color colorStart, colorEnd;

protected:
    void started() override;
};
