/*
 * Shows effects over the board from two pools, one for bursts and one for badges, each with its
 * own parent. created makes the pools, and warmup then fills them from the templates. A spawn call
 * takes a copy and restarts it, and the copy is switched off when it has played; clearEffects cuts
 * them short.
 */
#include "games/pipe/round/PipeFX.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/draw/Particles.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

// ---- badges

void PipeBadge::fly(Vec3 from, Vec3 dir, const Flight& flight)
{
    // Distances along dir, which should have length 1. Only the end is kept on the screen.
    const Vec3 start = from + dir * flight.move.x, end = keepInSight(from + dir * flight.move.y, flight.scale.y);
    transform().setPosition(start);
    // Qualified, because the local variable start hides the method.
    Component::start(Anims::scale(transform(), flight.scale.x, flight.scale.y, flight.scaleTime, 0, Modes::Spring));
    Component::start(Anims::move(transform(), start, end, flight.moveTime, 0, Modes::EaseOut));
    Component::start(show());
}

// A pipe may end at the edge of the screen.
Vec3 PipeBadge::keepInSight(Vec3 place, float size) const
{
    const Transform& parent = *transform().parent();
    const Rect screen = parent.object().rect().worldRect();
    // Half of the badge at its final size: 75 wide at scale 1.2 gives 45 under an unscaled parent.
    // The badge must fit into the parent, as std::clamp needs a lower bound that isn't above the
    // upper.
    const Vec2 half = rect().rect().size() * size * parent.worldScale().x / 2.f;
    place.x = std::clamp(place.x, screen.x + half.x, screen.xMax() - half.x);
    place.y = std::clamp(place.y, screen.y + half.y, screen.yMax() - half.y);
    return place;
}

Routine PipeBadge::show()
{
    // With the fades, 0.2 + 0.5 + 0.3 = 1 s, as long as the default moveTime.
    constexpr float rest = 0.5f;
    co_await Anims::fadeIn(Ref<SceneObject>(object()), 0.2f);
    co_await seconds(rest);
    start(Anims::fadeOut(Ref<SceneObject>(object()), 0.3f, 0, Modes::EaseInOut,
                         [self = Ref(this)] { Extensions::Deactivate(self); }));
}

// ---- all of them

void PipeFX::created()
{
    instance = Ref(this);
    badges = TemplatePool(fxParent);
    bursts = TemplatePool(burstParent);
}

void PipeFX::warmup()
{
    bursts.warmup(bombTemplate, bombPoolSize);
    for (const auto& original : {splashTemplate, paidTemplate}) bursts.warmup(original, 1);
    for (const auto& original : {spillTemplate, perfectTemplate, timeTemplate, bonusPipeTemplate, freezeTemplate})
        badges.warmup(original, 1);
}

void PipeFX::spawnBurst(const Template& original, Vec3 pos, Color color, float direction)
{
    SceneObject* const burst = bursts.getInstance(original, pos);
    if (!burst) return;
    // The drops don't start by themselves, so a reused copy gets its new colour and direction
    // before it plays.
    for (Particles* particles : burst->allBelow<Particles>()) {
        particles->startColor = color;
        particles->direction = direction;
        particles->play();
    }
    for (Image* image : burst->allBelow<Image>()) image->color = color.withAlpha(image->color.a);
}

void PipeFX::spawnBadge(const Template& original, Vec3 pos, Vec3 dir, const PipeBadge::Flight& flight)
{
    if (SceneObject* const badge = badges.getInstance(original)) badge->need<PipeBadge>().fly(pos, dir, flight);
}

void PipeFX::spawnSpillEffect(Vec3 pos, Anims::SlideDir side, float pieceSize, Color color)
{
    const Vec3 dir = Anims::toVector(side);
    // Straight up, (0, 1), gives 90 degrees. The splash starts half a piece away from pos, while
    // the badge's flight is measured from pos itself.
    const float angle = degrees(std::atan2(dir.y, dir.x));
    spawnBurst(splashTemplate, pos + dir * pieceSize / 2.f, color, angle);
    spawnBadge(spillTemplate, pos, dir, spill);
}

void PipeFX::clearEffects()
{
    badges.deactivateAll();
    bursts.deactivateAll();
}
