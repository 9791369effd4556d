// Banners that come in, hold, leave and switch themselves off, and the base of such effects.
#pragma once
#include "engine/scene/Component.hpp"
#include "presentation/motion/Anims.hpp"
#include <string>

namespace engine {
class Image;
class Label;
} // namespace engine

// What can play by itself when its scene starts.
class UIEffectBase : public engine::Component {
public:
    bool playOnStart = false;
    float animDelay = 0; // each effect says what it waits for

    virtual void reset() {}
    virtual void play(float /*delay*/) {}

protected:
    void started() override
    {
        if (playOnStart) play(0);
    }
};

// Shoots in from the left, holds for `animDelay` and rushes out to the right.
class SlideAcross : public UIEffectBase {
public:
    float offsetY = 0;                // of the parent's height
    float scaleMin = 1, scaleMax = 1; // outside and inside the screen
    float animTimeIn = 0.5f, animTimeOut = 0.5f;
    float animDist = 1; // how far outside it starts and ends, in widths

    void play(float delay) override;

private:
    void leave(float distance);
};

// Announces a round: a panel springs in from the left before a fading ground, a glint runs over it, it holds for
// `animDelay` and slides out to the right.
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
