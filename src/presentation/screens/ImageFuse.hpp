// A picture that burns down, or fills up, over a time and then calls back.
#pragma once
#include "engine/scene/Component.hpp"
#include <functional>

namespace engine {
class Image;
class SceneObject;
} // namespace engine

class ImageFuse : public engine::Component {
public:
    float timeMax = 4, timeDelayDefault = 0;
    float time = 0; // left, with the delay
    bool burnDown = true;
    bool timeFlowing = false, timePaused = false;
    engine::Ref<engine::Image> fuseImage; // with a fill
    engine::Ref<engine::SceneObject> fuseParent;

    void startFuse(std::function<void()> actionOnDone = {});
    void startFuse(float duration, float delay, std::function<void()> actionOnDone); // shows full during the delay
    void updateFuseGraphic(float pct);
    void stop(bool resetTime = true);
    void reset(); // burns on from full
    void pause() { timePaused = true; }
    void resume() { timePaused = false; }

private:
    engine::Routine burn();
    std::function<void()> onDone;
};
