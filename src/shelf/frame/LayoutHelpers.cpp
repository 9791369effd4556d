/*
 * Sets children around a circle, and stretches an image over a parent that is wider than the
 * picture at its present height.
 */
#include "shelf/frame/LayoutHelpers.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/ui/Layout.hpp"
#include "engine/ui/Widgets.hpp"

void LayoutHelperCircle::arrangeChildren()
{
    const std::size_t count = transform().childCount();
    float angle = 0;
    // With four children and radius 20, the last stands at angle 0 and the one before it at 90,
    // which is (-20, 0).
    for (std::size_t i = count; i-- > 0; angle += 360.f / count) {
        engine::Transform& child = transform().child(i);
        const float turn = engine::radians(angle);
        child.setLocalPosition(engine::Vec3(-std::sin(turn), std::cos(turn), 0) * radius);
        child.setLocalAngles({0, 0, angle});
    }
}

void AspectFill::SetScaleToFill()
{
    if (!img) img = object().get<engine::Image>();
    if (!img || !img->sprite || !transform().parent()) return;
    engine::RectTransform& own = rect();
    const engine::Rect parent = engine::RectTransform::parentRect(own);
    const float aspect = img->sprite->size.x / img->sprite->size.y;
    if (Extensions::worldRect(*transform().parent()).width <= own.worldRect().height * aspect) return;
    if (auto* fitter = object().get<engine::AspectFitter>()) fitter->setEnabled(false);
    // A parent of 1000 by 500 and an aspect of 1.6 need a height of 625, so the lower offset is
    // -125.
    own.setOffsets({0, parent.height - parent.width / aspect}, {0, 0});
}
