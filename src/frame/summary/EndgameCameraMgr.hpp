// Turns the game's picture into a blurred still behind the end-of-round panels. The game is drawn into a picture of its
// own while the blur beside this component rises; then the game's cameras rest, and only the picture is shown.
#pragma once
#include "engine/draw/Camera.hpp"

class EndgameCameraMgr : public engine::Component {
public:
    engine::Ref<engine::Camera> additionalCamera, additionalCamera2, additionalCamera3; // draw into the same picture
    engine::Ref<engine::Camera> previousCamera; // the game's, the one that is drawn last
    engine::Ref<engine::Camera> nextCamera;     // shows the picture, with its own layers on top
    bool autoEnable = false;                    // on and off with the component

    void turnOn();
    void release(); // gives the cameras back
    void init();
    bool isOn() const { return picture != nullptr; }

    void describe(engine::Description& values) const override;

protected:
    void enabled() override;
    void disabled() override;
    void update() override;

private:
    template <class Change> void changeGameCameras(Change change) const;

    std::shared_ptr<engine::RenderTarget> picture;
    std::uint32_t ourCullingMask = 0;
    int blurredFrame = -1; // the first one with the full blur
};
