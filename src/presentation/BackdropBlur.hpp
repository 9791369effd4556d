// On a dialog: blurs the game behind it as long as a dialog is open.
#pragma once
#include "engine/Component.hpp"

namespace engine {
class Camera;
}

class BackdropBlur : public engine::Component {
public:
    engine::Ref<engine::Camera> camera; // unset: the scene's main one
    float fadeTime = 0.25f;

protected:
    void enabled() override;
    void update() override;
    void disabled() override;
};
