// Plays a list of pictures, never faster than the screen.
#pragma once
#include "engine/scene/Component.hpp"
#include <vector>

namespace engine {
struct Sprite;
class SpriteRenderer;
} // namespace engine

class SpriteFrameAnimationView : public engine::Component {
public:
    std::vector<const engine::Sprite*> SpriteFrameImages;
    engine::Ref<engine::SpriteRenderer> TargetRenderer;
    bool IsPlaying = true;
    float FramesPerSecond = 60;

protected:
    void update() override;

private:
    std::size_t currentFrameIndex = 0;
    float frameDuration = 0;
};
