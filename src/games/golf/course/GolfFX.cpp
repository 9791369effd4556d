#include "games/golf/course/GolfFX.hpp"
#include "engine/draw/Graphics.hpp"

using engine::Ref;
using engine::SceneObject;
using Modes = Anims::Modes;

void GolfFX::created() { templatePool = TemplatePool(transform()); }

void GolfFX::warmup()
{
    for (const auto& sign : {readyTemplate, holeTemplate, bombTemplate, foreTemplate}) templatePool.warmup(sign, 2);
}

// A sign's pictures and texts come and go together; then it goes back to the pool.
void GolfFX::rise(SceneObject& sign, Vec3 from, Vec3 to, Modes mode)
{
    constexpr float riseTime = 0.6f, fadeInTime = 0.2f, fadeOutTime = 0.3f, stay = 0.5f;
    const auto show = [sign = Ref(sign)](float alpha) {
        for (auto* picture : sign->allBelow<engine::SpriteRenderer>(true)) picture->color.a = alpha;
        for (auto* text : sign->allBelow<engine::Label>(true)) text->color.a = alpha;
    };
    show(0);
    start(Anims::interp(fadeInTime, 0, Modes::EaseInOut, show, {}, [=, self = Ref(this), sign = Ref(sign)] {
        self->start(Anims::interp(
            fadeOutTime, stay, Modes::EaseInOut, [show](float p) { show(1 - p); }, {},
            [sign] { sign->setActive(false); }));
    }));
    start(Anims::move(sign.transform(), from, to, riseTime, 0, mode));
}

void GolfFX::spawnReadyEffect(Vec3 ball)
{
    rise(*templatePool.getInstance(readyTemplate), ball + Vec3(0, 2, 0), ball + Vec3(0, 3, 0));
}

void GolfFX::spawnHoleEffect(Vec3 cup, int number)
{
    SceneObject& sign = *templatePool.getInstance(holeTemplate);
    sign.getBelow<engine::Label>(true)->text = std::to_string(number);
    rise(sign, cup + Vec3(0, 19, 0), cup + Vec3(0, 20, 0));
}

void GolfFX::spawnBombEffect(Vec3 cup) { templatePool.getInstance(bombTemplate)->transform().setPosition(cup); }

void GolfFX::spawnForeEffect(Vec3 place, bool toLeft)
{
    SceneObject& sign = *templatePool.getInstance(foreTemplate);
    sign.getBelow<engine::SpriteRenderer>(true)->flipX = toLeft;
    rise(sign, place, place + Vec3(toLeft ? -6 : 6, 0, 0), Modes::SpringTight);
}
