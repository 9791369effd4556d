/*
 * Plays effects from pooled objects. FxView leads each picture through its widths and fades those
 * that don't stay; its object then switches itself off, unless a part stays, in which case it
 * waits for clear().
 */
#include "games/marble/board/MarbleFx.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/draw/Graphics.hpp"

using namespace engine;

Routine FxView::play()
{
    // A pooled effect ended its last run faded out.
    for (const Part& part : parts) part.image->color.a = 1;
    Routine growing = Anims::interp(time, 0, Anims::Modes::Linear, [self = Ref(this)](float p) {
        for (const Part& part : self->parts) {
            // Needs at least two widths. With 0, 60 and 50, p = 0.75 is halfway through the second
            // step and gives 55. The cap keeps p = 1 within the last pair.
            const std::size_t steps = part.widths.size() - 1;
            const std::size_t step = std::min(std::size_t(p * float(steps)), steps - 1);
            const float width = blend(part.widths[step], part.widths[step + 1], p * float(steps) - float(step));
            part.image->rect().setSize(Vec2(width));
            if (!part.stays) part.image->color.a = 1 - p;
        }
    });
    co_await std::move(growing);
    if (std::ranges::none_of(parts, &Part::stays)) object().setActive(false);
}

void MarbleFx::created()
{
    if (instance()) return destroy(object()); // one is enough
    latest = Ref(this);
    templatePool = TemplatePool(animationParent);
    for (const Template& effect : {pathBonusFxTemplate, gapShotFxTemplate, meetFxTemplate})
        templatePool.prepare(effect, 1);
    templatePool.prepare(glowFxTemplate, 12);
}

SceneObject* MarbleFx::spawn(const Template& effect, Vec3 pos) { return templatePool.getInstance(effect, pos); }

void MarbleFx::spawnGlow(Vec3 pos, Color color)
{
    if (SceneObject* glow = spawn(glowFxTemplate, pos))
        glow->need<FxView>().parts.front().image->color = Colors::lighter(color, 1);
}
