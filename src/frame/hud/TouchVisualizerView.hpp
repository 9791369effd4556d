// The ring that shows up under a finger, follows it and pops away when it lifts.
#pragma once
#include "engine/ui/Pointer.hpp"

namespace engine {
class CanvasGroup;
class Image;
} // namespace engine

class TouchVisualizerView : public engine::Component {
public:
    static constexpr int noTouch = -9999;

    engine::Ref<engine::Image> RingImage, FillImage;
    engine::Ref<engine::CanvasGroup> CanvasGroup;
    int TouchId = noTouch; // the pointer that it follows

    void TrackTouch(const engine::PointerEvent& eventData);

protected:
    void update() override;

private:
    void place(engine::Vec2 screen);
    engine::Routine release();

    engine::Ref<engine::Camera> camera;
    engine::RoutineHandle releasingRoutine;
};
