/*
 * Sorts images through sortSiblings() by comparing depths, either on request or, with autoUpdate,
 * once a frame while isAlive holds.
 */
#include "presentation/kit/ImageSorter.hpp"
#include "engine/draw/Graphics.hpp"

using engine::Image;

void ImageSorter::started()
{
    if (autoUpdate) start(keepSorted());
}

engine::Routine ImageSorter::keepSorted()
{
    for (isAlive = true; isAlive; co_await engine::frame())
        if (transform().childCount() >= 2) sortChildren();
}

void ImageSorter::sortChildren() { sortSiblings(object().allBelow<Image>(), CompareChildren); }

int ImageSorter::CompareChildren(const Image& lhs, const Image& rhs)
{
    return compareDepths(lhs.transform(), rhs.transform());
}

int compareDepths(const engine::Transform& lhs, const engine::Transform& rhs)
{
    if (&lhs == &rhs) return 0;
    // Depths 5 and 3 give 2, hence -1: lhs comes first. Depths 3.05 and 3 are too close, so the
    // present sibling order decides.
    const float nearer = lhs.position().z - rhs.position().z;
    if (std::abs(nearer) > 0.1f) return nearer > 0 ? -1 : 1;
    return lhs.siblingIndex() < rhs.siblingIndex() ? -1 : 1;
}
