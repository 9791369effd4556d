/*
 * Copies anchors, anchored position and size delta from one rectangle to another by way of a
 * Layout; pivot and scale are not copied.
 */
#include "presentation/kit/RectTransformExtentions.hpp"
#include "engine/scene/Transform.hpp"

using engine::RectTransform;

namespace {

struct Layout {
    engine::Vec2 anchorMin, anchorMax, position, size;

    explicit Layout(const RectTransform& of)
        : anchorMin(of.anchorMin()), anchorMax(of.anchorMax()), position(of.anchoredPosition()), size(of.sizeDelta())
    {
    }
    void give(RectTransform& to) const
    {
        to.setAnchors(anchorMin, anchorMax);
        to.setAnchoredPosition(position);
        to.setSizeDelta(size);
    }
};

} // namespace

void RectTransformExtentions::MoveTo(RectTransform& self, const RectTransform& other) { Layout(other).give(self); }

void RectTransformExtentions::SwapWith(RectTransform& self, RectTransform& other)
{
    // Taken before MoveTo() overwrites self, or other would get its own layout back.
    const Layout own(self);
    MoveTo(self, other);
    own.give(other);
}
