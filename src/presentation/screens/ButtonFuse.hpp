// The countdown on a button: a bar that stays full for a moment, burns down, and then acts, mostly by pressing the
// button.
#pragma once
#include "engine/scene/Component.hpp"
#include <functional>

namespace engine {
class Image;
}

class ButtonFuse : public engine::Component {
public:
    float timeMax = 4;          // of the visible countdown
    float timeDelayDefault = 2; // before it, where `startFuse` names none
    float time = 0;             // left, with the delay
    bool timeFlowing = false;
    bool timePaused = false;
    engine::Ref<engine::Image> fuseFG, fuseBG; // the bar's left edge stands on the left edge of its parent
    std::function<void()> onDone;

    void startFuse(float delay, std::function<void()> actionOnDone);
    void stopFuse(); // the bar stays as it is
    void reset();    // burns anew, without the delay
    void pause() { timePaused = true; }
    void resume() { timePaused = false; }

    // All at and below `top` that stand on a button, to press it at the end.
    static void startAll(engine::SceneObject& top, float delay);
    static void stopAll(engine::SceneObject& top);

protected:
    void created() override;
    void update() override;

private:
    void drawFuse(float fraction);
};
