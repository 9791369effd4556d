// The light behind a tile that could be moved: fades in, and out from wherever it was.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Animator;
class CanvasGroup;
} // namespace engine

class MatchHintView : public engine::Component {
public:
    float fadeInTime = 0.4f, fadeOutTime = 0.4f;
    Anims::Modes fadeInMode = Anims::Modes::EaseInOut, fadeOutMode = Anims::Modes::EaseInOut;
    engine::Ref<engine::Animator> animator; // optional: plays `idleState`
    std::string idleState;
    bool randomize = true; // from any point of it, so that two hints don't move alike
    engine::Ref<engine::CanvasGroup> canvasGroup;

    void show();
    void hide();

protected:
    void created() override;
    void update() override;

private:
    float localTime = 0; // where on the way it is
    bool shouldShow = false;
};
