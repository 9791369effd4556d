// The banner that announces a round: a panel springs in from the left before a fading ground, a glint runs over it, it
// holds for `animDelay`, slides out to the right and switches itself off.
#pragma once
#include "presentation/motion/Anims.hpp"
#include "presentation/motion/UIEffectBase.hpp"
#include <string>

namespace engine {
class Image;
class Label;
} // namespace engine

class RoundIntroEffect : public UIEffectBase {
public:
    float offsetY = 0; // of the parent's height
    float fadeInTime = 0.3f, animTimeIn = 0.5f, animTimeOut = 0.5f;
    Anims::Modes animModeIn = Anims::Modes::SpringTight, animModeOut = Anims::Modes::EaseIn;
    float animDist = 1; // how far outside it starts and ends, in widths
    engine::Ref<engine::Label> roundText;
    engine::Ref<engine::SceneObject> foreground, background;
    engine::Ref<engine::Image> highlight;
    float highlightSpeed = 0.5f, highlightStart = -200, highlightEnd = 200;
    float highlightSpin = 10, highlightScale = 1; // at the end of its way

    void setupRound(int round, int max);
    void setupMessage(const std::string& msg);
    void reset() override;
    void play(float delay) override;
    engine::Routine playLocal(float delay);

private:
    void glint();
};
