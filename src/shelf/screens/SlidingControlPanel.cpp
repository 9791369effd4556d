/*
 * Moves a panel between local position zero, its place of rest, and a point measured in its own
 * size. show and hide set the state and the toggle's pictures at once, then leave the movement to
 * slideTo, so shown tells where the panel is heading and not where it is.
 */
#include "shelf/screens/SlidingControlPanel.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Transform.hpp"
#include "engine/system/Device.hpp"

void SlidingControlPanel::show(bool animated)
{
    shown = true;
    if (showImage) showImage->setEnabled(false);
    if (hideImage) hideImage->setEnabled(true);
    const bool isAndroid = engine::Device::platform() == engine::Device::android;
    // A panel of 300 by 200 with the direction (-1, 0.5) goes to (-300, 100). The size is taken at
    // the call, so a later resize doesn't move it.
    const engine::Vec2 way = rect().rect().size() * (isAndroid ? slideDirectionAndroid : slideDirection);
    slideTo({way.x, way.y, 0}, animated);
}

void SlidingControlPanel::hide(bool animated)
{
    // A panel already at rest is left alone, pictures included. This also covers the call at the
    // start, unless shown was set beforehand.
    if (!shown) return;
    shown = false;
    if (showImage) showImage->setEnabled(true);
    if (hideImage) hideImage->setEnabled(false);
    slideTo(engine::Vec3(0), animated);
}

void SlidingControlPanel::toggle()
{
    if (shown)
        hide(true);
    else
        show(true);
}

void SlidingControlPanel::slideTo(engine::Vec3 target, bool animated)
{
    // Two slides must not move the same transform at once. The new one starts from the current
    // position, so turning back midway causes no jump.
    sliding.stop();
    if (animated)
        sliding = start(Anims::localMove(transform(), transform().localPosition(), target, animTime, 0, animMode));
    else
        transform().setLocalPosition(target);
}
