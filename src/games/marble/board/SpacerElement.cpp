/*
 * Grows an opening in a block and draws the struck marble into it. Expand starts both, and one
 * clock drives them: StepTargetTowardsSpacer advances it and grow only reads it. The spacer's
 * place and direction must be set before Expand, which lays the way in from them.
 */
#include "games/marble/board/SpacerElement.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Time.hpp"
#include "games/marble/board/MarbleElement.hpp"

using namespace engine;

void SpacerElement::Expand(float toSize, float newDuration, MarbleElement& target)
{
    expandToSize = toSize;
    initialSize = 0.3f * toSize;
    elapsed = 0;
    duration = newDuration;
    expandDuration = 0.2f * newDuration;
    radius = initialSize / 2;
    targetElement = target;
    UpdateSpline();
}

// From the spacer to where the marble struck; it comes in along the track.
void SpacerElement::UpdateSpline()
{
    const Vec3 way = targetElement->transform().localPosition() - transform().localPosition();
    debugOffsetVector = way;
    const Vec3 along = normalized(direction) * dot(way, normalized(direction));
    spline->SetPath({Vec3(0), spline->GetControlPoint(1, false), way - along, way});
}

void SpacerElement::grow()
{
    // For 50 units and a duration of 0.15 seconds it starts at 15 and is full after 0.03; at 0.015
    // it is 32.5 wide.
    const float grown = initialSize + (expandToSize - initialSize) * elapsed / expandDuration;
    radius = std::clamp(grown, 0.f, expandToSize) / 2;
}

bool SpacerElement::StepTargetTowardsSpacer()
{
    if (elapsed >= duration) return false;
    elapsed += Time::delta();
    // The spline starts at the spacer, so it is walked from 1 back to 0.
    const Vec3 at = spline->GetPoint(clamp01(1 - elapsed / duration), true, true);
    targetElement->transform().setLocalPosition(transform().localPosition() + at);
    return true;
}

void SpacerElement::Recycle(bool ignoreTargetElement)
{
    if (targetElement && !ignoreTargetElement) targetElement->Recycle();
    targetElement = nullptr;
    Extensions::Deactivate(Ref(object()));
}
