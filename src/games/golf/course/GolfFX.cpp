/*
 * Takes signs and bursts from a pool of templates and plays them over the course. A sign is moved
 * and scaled while a fade runs beside it, and the end of the fade switches the sign off; a burst
 * is only put in its place. The pool is made in created(), so warmup and the spawns must come
 * after it. A spawn that gets nothing from the pool does nothing.
 */
#include "games/golf/course/GolfFX.hpp"
#include "engine/draw/Graphics.hpp"

using engine::Ref;
using engine::SceneObject;
using Modes = Anims::Modes;

namespace {

constexpr float fadeInTime = 0.2f, fadeOutTime = 0.3f, stay = 0.5f;

} // namespace

void GolfFX::created()
{
    instance = Ref(this);
    // fxParent must be set by now, since the pool is built with it here.
    templatePool = TemplatePool(fxParent);
}

void GolfFX::warmup()
{
    for (const auto& sign : {readyTemplate, holeTemplate, bombTemplate, foreTemplate})
        templatePool.warmup(sign, readyPoolSize);
}

// Its pictures and texts come and go together, and the sign goes back to the pool.
void GolfFX::fade(SceneObject& sign)
{
    const auto show = [sign = Ref(sign)](float alpha) {
        for (auto* picture : sign->allBelow<engine::SpriteRenderer>(true)) picture->color.a = alpha;
        for (auto* text : sign->allBelow<engine::Label>(true)) text->color.a = alpha;
    };
    show(0);
    // In for 0.2 s, held for 0.5 s, out for 0.3 s: the sign is gone after 1 s, and a longer move
    // or scale would end unseen.
    start(Anims::interp(fadeInTime, 0, Modes::EaseInOut, show, {}, [=, self = Ref(this), sign = Ref(sign)] {
        self->start(Anims::interp(
            fadeOutTime, stay, Modes::EaseInOut, [show](float p) { show(1 - p); }, {},
            [sign] { sign->setActive(false); }));
    }));
}

void GolfFX::rise(SceneObject& sign, Vec3 from, Vec3 to)
{
    fade(sign);
    // Hole signs share the size and time of the ready sign; only their way differs.
    start(Anims::scale(sign.transform(), readyScaleMin.x, readyScaleMax.x, 1, 0, Modes::Spring));
    start(Anims::move(sign.transform(), from, to, readyAnimTime, 0, Modes::EaseOut));
}

void GolfFX::spawnReadyEffect(const engine::Transform& parent)
{
    if (SceneObject* sign = templatePool.getInstance(readyTemplate))
        rise(*sign, parent.position() + readyMoveMin, parent.position() + readyMoveMax);
}

void GolfFX::spawnHoleEffect(const engine::Transform& parent, int stage)
{
    SceneObject* sign = templatePool.getInstance(holeTemplate);
    if (!sign) return;
    sign->getBelow<engine::Label>(true)->text = std::to_string(stage);
    rise(*sign, parent.position() + holeMoveMin, parent.position() + holeMoveMax);
}

void GolfFX::spawnBombEffect(Vec3 position)
{
    if (SceneObject* burst = templatePool.getInstance(bombTemplate)) burst->transform().setPosition(position);
}

void GolfFX::spawnForeEffect(Vec3 pos, Vec3 dir)
{
    SceneObject* sign = templatePool.getInstance(foreTemplate);
    if (!sign) return;
    sign->getBelow<engine::SpriteRenderer>(true)->flipX = dir.x < 0;
    fade(*sign);
    start(Anims::scale(sign->transform(), foreScale.x, foreScale.y, foreScaleTime, 0, foreScaleMode));
    // With foreMove {0, 2} the sign would go from pos to two lengths of dir beyond it.
    start(
        Anims::move(sign->transform(), pos + dir * foreMove.x, pos + dir * foreMove.y, foreAnimTime, 0, foreMoveMode));
}
