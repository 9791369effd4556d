/*
 * Keeps as many dots as there are pages and lights one of them. Dots that are already destroyed
 * but still among the children are passed over when counting and drawing. New dots aren't coloured
 * here, so `setPage` has to follow `setPageCount`.
 */
#include "presentation/screens/PageControl.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"

using engine::Image;

void PageControl::setPageCount(int newNumPages)
{
    if (newNumPages == numPages) return;
    numPages = newNumPages;
    int count = 0;
    for (const auto& dot : object().children()) count += !dot->isDoomed();
    for (; count < numPages; count++) {
        engine::SceneObject& dot = engine::copy(*pagePrefab);
        dot.transform().setParent(&transform(), false);
        dot.transform().setLocalPosition({1, 1, 1});
        dot.transform().setLocalScale(engine::Vec3(1));
    }
    // Surplus dots go from the front: from five to three, the first two are destroyed.
    for (const auto& dot : object().children())
        if (count > numPages && !dot->isDoomed()) engine::destroy(*dot), count--;
}

void PageControl::setPage(int newPage)
{
    page = newPage;
    int index = 0;
    for (const auto& dot : object().children())
        if (Image* image = dot->isDoomed() ? nullptr : dot->get<Image>()) draw(*image, index++ == page);
}

void PageControl::draw(Image& dot, bool isLit) const
{
    dot.color = isLit ? activePageColor : inactivePageColor;
    const engine::Sprite* sprite = isLit ? activeSprite : inactiveSprite;
    // The size is set only when the picture changes.
    if (!sprite || dot.sprite == sprite) return;
    dot.sprite = sprite;
    dot.setNativeSize();
}
