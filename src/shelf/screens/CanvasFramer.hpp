// On a perspective camera: stands just where the canvas fills its height.
#pragma once
#include "engine/draw/Camera.hpp"

class CanvasFramer : public engine::Component {
public:
    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::Camera> cam; // unset: the camera beside it

    void shake() {}

protected:
    void started() override;
    void update() override;
};
