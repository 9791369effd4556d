// Opens room in a block for a marble that has struck it, and lets the marble glide in.
#pragma once
#include "games/marble/board/PathElement.hpp"

class BezierSpline;
class MarbleElement;

class SpacerElement : public PathElement {
public:
    engine::Ref<BezierSpline> spline; // its own, in its own space: the way in moves along with it
    engine::Ref<MarbleElement> targetElement;

    void Expand(float toSize, float newDuration, MarbleElement& target);
    void grow();                    // to the length of this moment
    bool StepTargetTowardsSpacer(); // false: it is there
    void Recycle() override { Recycle(false); }
    void Recycle(bool ignoreTargetElement); // else with the marble on its way

    Vec3 debugOffsetVector{0}; // to where the marble struck

protected:
    void started() override { debugColor = Colors::white(); }

private:
    void UpdateSpline();

    float duration = 0, expandDuration = 0, elapsed = 0;
    float expandToSize = 0, initialSize = 0;
};
