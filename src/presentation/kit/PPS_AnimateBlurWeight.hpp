// Blurs what a camera shows, slowly, from the moment it is switched on; switched off, the picture is sharp again.
#pragma once
#include "engine/scene/Component.hpp"

namespace engine {
class Camera;
}

class PPS_AnimateBlurWeight : public engine::Component {
public:
    float timeToAnim = 3;
    float resetWeight = 0; // once it is off
    engine::Ref<engine::Camera> camera;

    // The scene time at which the blur is complete; 0 while it is off.
    float GetDoneAnimatingTime() const { return isActiveAndEnabled() ? startT + timeToAnim : 0; }

protected:
    void enabled() override;
    void late() override; // a question may still be on its way out, and clears what it has blurred
    void disabled() override;

private:
    float startT = 0, startWeight = 0;
};
