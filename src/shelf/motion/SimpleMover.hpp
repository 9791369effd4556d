// Moves its object once from where it stands, or over and over between two places, in step with all others of the
// scene.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

class SimpleMover : public engine::Component {
public:
    bool reflected = false; // there and back, for ever
    bool loop = false;      // there, for ever
    float timeMax = 1;
    Anims::Modes mode = Anims::Modes::EaseOut;
    engine::Vec3 start{0}, end{0}; // local positions; once: offsets from where it stands

protected:
    void enabled() override { initAnim(); }
    void started() override { initAnim(); } // others may have placed it meanwhile
    void update() override;

private:
    void initAnim();
    void updateReflected();
    void updateRepeating();
    void updateOnce();

    float timeNow = 0;
    engine::Vec3 startPos{0};
};
