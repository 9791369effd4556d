/*
 * Puts a burst effect over a cell, plays it, and switches its object off after `showTime`.
 */
#include "games/tumbro/board/DorvoSplashView.hpp"
#include "engine/scene/SceneObject.hpp"
#include "presentation/motion/Anims.hpp"

void DorvoSplashView::show(engine::Vec3 pos, engine::Vec2 scale, engine::Color color, float ang)
{
    transform().setPosition(pos);
    // `baseSize` is the size at scale 1: a cell 60 wide on a base of 40 gives 1.5.
    transform().setLocalScale({scale.x / baseSize.x, scale.y / baseSize.y, 1});
    transform().setLocalAngles({0, 0, ang});
    for (const auto& system : particleSystems) {
        system->startColor = color;
        system->play();
    }
    if (flash) flash->play();
    start(Anims::delay(showTime, [self = engine::Ref(this)] { self->object().setActive(false); }));
}
