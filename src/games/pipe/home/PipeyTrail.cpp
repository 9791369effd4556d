/*
 * Moves an object along its own axes and turns it in steps, so that its trail bends like a pipe.
 * An update counts down to the next decision, decide sets the angle, and the position follows the
 * new heading. PipeyTrail2 adds colours and a random speed, chosen once at the start.
 */
#include "games/pipe/home/PipeyTrail.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using namespace engine;

void PipeyTrail::started()
{
    if (!trail) trail = object().get<TrailRenderer>();
    if (!trail) return;
    trail->clear();
    trail->sortingLayer = layerOver ? "fx_over" : "fx_under";
}

void PipeyTrail::update()
{
    timeLeft -= Time::delta();
    if (timeLeft < 0) {
        timeLeft = Random::cosmetic().range(timeToStep.x, timeToStep.y);
        decide();
    }
    transform().setLocalPosition(transform().localPosition() + transform().vector(moveSpeed * Time::delta()));
}

// Back into the outer box, out of the inner one, else a right angle now and then.
void PipeyTrail::decide()
{
    constexpr float right = 90;
    const Vec3 at = transform().localPosition();
    // Distances to the sides of the inner box, positive inside it. At (30, -10) with bounds of 50
    // they are 20 and 40, so the trail leaves by the nearer side, towards +x.
    const float roomX = innerBounds.x - std::abs(at.x), roomY = innerBounds.y - std::abs(at.y);
    Vec3 target(0);
    if (std::abs(at.x) > outerBounds.x)
        target.x = at.x > 0 ? -1 : 1;
    else if (std::abs(at.y) > outerBounds.y)
        target.y = at.y > 0 ? -1 : 1;
    else if (roomX > 0 && roomY > 0)
        (roomX < roomY ? target.x : target.y) = (roomX < roomY ? at.x : at.y) > 0 ? 1 : -1;

    float turn = 0;
    // A quarter turn at most: an angle of 180 is cut to 90, and the rest follows at the next
    // decision. Rounding keeps the angles whole.
    if (target != Vec3(0))
        turn = std::min(float(roundHalfEven(angleBetween(transform().vector(moveSpeed), target))), right);
    else if (Random::cosmetic().value() <= chanceToTurn) {
        const bool isLeft = Random::cosmetic().value() < 0.5f;
        turn = isLeft ? right : -right;
    }
    transform().setLocalAngles(transform().localAngles() + Vec3(0, 0, turn));
}

void PipeyTrail2::started()
{
    // This comes first because it finds the trail that the gradient is set on.
    PipeyTrail::started();
    if (auto* image = object().getBelow<Image>()) image->color = colorStart;
    if (trail) trail->gradient = {{{0, colorStart}, {1, colorEnd}}, {{0, colorStart.a}, {1, colorEnd.a}}};
    moveSpeed = blend(moveSpeedMin, moveSpeedMax, Random::cosmetic().value());
}
