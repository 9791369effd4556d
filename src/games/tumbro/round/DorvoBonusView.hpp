// The picture that springs up below the board and hands its points to the score.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Image;
class Label;
struct Sprite;
} // namespace engine

class DorvoBonusView : public engine::Component {
public:
    engine::Ref<engine::Label> label;
    engine::Ref<engine::Image> image;
    engine::Ref<engine::Image> rays; // optional, behind it
    // Picture and points spring up, stay, and shrink together.
    float scaleTime = 1, textDelay = 0.2f, showDelay = 1, scaleOutTime = 0.3f;
    Anims::Modes scaleMode = Anims::Modes::Spring, scaleOutMode = Anims::Modes::EaseIn;
    engine::Curve scaleCurve;

    void show(float delta, const engine::Sprite* newSprite);
    void animate(engine::Vec3 pos, float delay, std::function<void(engine::Vec3)> onShown);

private:
    engine::Routine playAnimation(engine::Vec3 pos, float delay, std::function<void(engine::Vec3)> onShown);
};
