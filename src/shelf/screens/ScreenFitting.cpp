/*
 * Changes the offsets of single elements to suit the screen, or reads their size. SmartResizer
 * acts at once on creation, SmartCanvasElement waits until its canvas has been adjusted, and
 * RectSizeView follows changes in each frame.
 */
#include "shelf/screens/ScreenFitting.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Standstill.hpp"
#include "presentation/kit/SmartCanvas.hpp"

using engine::RectTransform;
using engine::Vec2;

void SmartCanvasElement::started()
{
    SmartCanvasParent = object().getAbove<SmartCanvas>();
    // The routine uses the canvas without asking again, so it starts only where one was found.
    if (SmartCanvasParent) start(adjust());
}

engine::Routine SmartCanvasElement::adjust()
{
    while (!SmartCanvasParent->isAdjusted()) co_await engine::anyFrame();
    RectTransform& own = rect();
    // Different anchors mean that the height follows the parent; only then does moving the lower
    // edge stretch the element.
    const bool isStretched = own.anchorMin().y != own.anchorMax().y;
    if (!IgnoreBottomMargin || !isStretched || !SmartCanvas::useSafeArea()) co_return;
    // Only the lower edge moves: with a margin of 34, an offset of 0 becomes -34 and the top
    // stays.
    own.setOffsets(own.offsetMin() - Vec2(0, SmartCanvasParent->overridePortraitSafeMin.y), own.offsetMax());
}

// Adds to the offsets already set, so it must run only once for each element.
void SmartResizer::created()
{
    const bool isSafe = SmartCanvas::useSafeArea();
    RectTransform& own = rect();
    own.setOffsets(own.offsetMin() + (isSafe ? offsetMinIPhoneX : offsetMinAndroid),
                   own.offsetMax() + (isSafe ? offsetMaxIPhoneX : offsetMaxAndroid));
}

void RectSizeView::update()
{
    // Width and Height keep their last values, at first 0, until the transform reports a change.
    if (!transform().takeChanged()) return;
    Width = rect().width();
    Height = rect().height();
}
