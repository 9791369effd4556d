// A modal dialog: it fades in while its box grows, and the buttons with a fuse press themselves after a while.
#pragma once
#include "engine/scene/Component.hpp"

namespace engine {
class CanvasGroup;
}

// How a dialog looks on its way in or out: `visible` from 0 to 1, its box from `scale` to its full size.
void poseDialog(const engine::Ref<engine::CanvasGroup>& group, engine::Transform& box, float scale, float visible);

class AlertDialog : public engine::Component {
public:
    engine::Ref<engine::Transform> dialogTransform; // the box that grows
    bool shown = false;
    float animSpeed = 0.25f;
    float scale = 0.9f; // of the box while hidden

    virtual void show(bool animated); // switches the object on
    void hide(bool animated);         // switches it off at the end
    void startFuses(float delay);
    void stopFuses();

    void describe(engine::Description& tell) const override;

protected:
    engine::Ref<engine::CanvasGroup> canvasGroup; // beside the dialog; optional

    void created() override;

private:
    engine::RoutineHandle motion;

    void pose(float visible);
};
