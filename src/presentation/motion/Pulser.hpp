// Idle changes of size.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

// Swings about `scaleMin`, as far as `scaleMax` and as far to the other side.
class Pulser : public engine::Component {
public:
    engine::Vec3 scaleMin{1}, scaleMax{1};
    float speed = 1; // radians a second

protected:
    void update() override;
};

// Pulses between two sizes, and turns.
class SpinPulse : public engine::Component {
public:
    bool scaleActive = true, scaleReflected = true;
    Anims::Modes scaleMode = Anims::Modes::Linear;
    float scalePeriod = 1;
    engine::Vec3 scaleMin{1}, scaleMax{1};
    bool spinActive = true;
    engine::Vec3 spinSpeed{0}; // degrees a second

protected:
    void update() override;
};
