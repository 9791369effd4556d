// A banner that shoots in from the left, holds for `animDelay`, rushes out to the right and switches itself off.
#pragma once
#include "presentation/motion/UIEffectBase.hpp"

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
