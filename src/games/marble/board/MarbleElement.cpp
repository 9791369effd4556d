/*
 * Gives a marble its colour and face, rolls its swirl with the distance travelled, and plays its
 * short motions. Those change only the scale and alpha of body, which leaves the root's size to
 * other code. Recycle undoes them before the object is switched off, so that a pooled marble comes
 * back whole.
 */
#include "games/marble/board/MarbleElement.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Animator.hpp"
#include "games/marble/board/MarbleFace.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

void MarbleElement::created()
{
    const Vec2 size = rect().rect().size();
    radius = std::max(size.x, size.y) / 2;
}

void MarbleElement::setNamedColor(const NamedColor& color)
{
    PathElement::setNamedColor(color);
    marbleImage->color = color.color;
    face->sprite = marbleFace(color.name);
}

// The angle follows from the whole way, not from steps, so moving back unrolls it. With a radius
// of 25, about 157 units make one turn.
void MarbleElement::roll(float way) { swirl->setLocalAngles({0, 0, -degrees(way / radius)}); }

void MarbleElement::UpdateTransform()
{
    PathElement::UpdateTransform();
    roll(distanceAlongPath());
}

void MarbleElement::trigger(std::string_view name) const
{
    if (animator) animator->trigger(name);
}

void MarbleElement::PlayRemove()
{
    constexpr float time = 0.3f, swells = 0.35f, large = 1.22f;
    // Otherwise a Lean still under way would go on writing the same scale.
    stopRoutines();
    if (animator) return trigger("removeTrigger");
    start(Anims::interp(time, 0, Anims::Modes::Linear, [body = body](float p) {
        // Grows to 1.22 by p = 0.35, then shrinks and fades: at p = 0.675 the size is 0.61 and
        // alpha 0.5.
        const float size = p < swells ? blend(1.f, large, p / swells) : blend(large, 0.f, (p - swells) / (1 - swells));
        body->transform().setLocalScale(size);
        body->alpha = p < swells ? 1 : 1 - (p - swells) / (1 - swells);
    }));
}

void MarbleElement::Lean()
{
    constexpr float time = 0.4f, more = 0.08f;
    // The sine is 0 at both ends, so the body returns to scale 1 after a peak of 1.08.
    start(Anims::interp(time, 0, Anims::Modes::Linear,
                        [body = body](float p) { body->transform().setLocalScale(1 + more * std::sin(pi * p)); }));
}

void MarbleElement::Sink()
{
    constexpr float time = 0.25f, small = 0.3f;
    start(Anims::scale(body->transform(), 1, small, time, 0, Anims::Modes::EaseIn));
    start(Anims::fadeOut(Ref(body->object()), time, 0, Anims::Modes::EaseIn));
}

void MarbleElement::Recycle()
{
    // Comes first, since a running motion would overwrite the values reset below.
    stopRoutines();
    transform().setLocalPosition(Vec3(0));
    transform().setLocalScale(1);
    body->transform().setLocalScale(1);
    body->alpha = 1;
    isCollider = true;
    trigger("resetTrigger");
    Extensions::Deactivate(Ref(object()));
}

void MarbleElement::describe(Description& values) const
{
    values("color", std::string(marbleColorNames[std::size_t(namedColor().name)]));
}
