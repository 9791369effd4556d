/*
 * Moves a piece by its velocity each frame, turns it back at two heights and destroys it once it
 * is far enough out. The velocity is drawn once in started() from the parent's rectangle, so the
 * piece needs its parent by then, and a later change of that rectangle doesn't alter its pace.
 */
#include "frame/home/scenery/HomeDorvoMover.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include "presentation/motion/Anims.hpp"

using namespace engine;

void HomeDorvoMover::started()
{
    Random& chance = Random::cosmetic();
    const Rect room = RectTransform::parentRect(transform()); // in the units in which it moves
    speed = chance.range(speedMin, speedMax) * room.width;
    vel = {speed, 0, 0};
    if (vertMin != 0 && vertMax != 0) vel.y = chance.range(vertMin, vertMax) * room.height;
}

void HomeDorvoMover::update()
{
    transform().setLocalPosition(transform().localPosition() + vel * Time::delta());
    const float height = transform().localPosition().y;
    // Turns only while it moves outwards, so a piece still beyond the bound in the next frame
    // isn't sent out again.
    if ((vel.y < 0 && height < boundBot) || (vel.y > 0 && height > boundTop)) vel.y = -vel.y;
    if (hasLeft()) return destroy(object());
    const float percent = Random::cosmetic().value() * 100;
    if (flipRandom > percent) flip();
}

bool HomeDorvoMover::hasLeft() const
{
    const Camera* camera = Camera::main();
    if (!camera) return false;
    const Rect seen = Extensions::screenRect(transform(), *camera);
    // The left side doesn't count, since pieces start there.
    return seen.x > killBuffer * Screen::width() || seen.yMax() < 0;
}

void HomeDorvoMover::flip()
{
    const bool isSideways = Random::cosmetic().value() < 0.5f;
    const Vec3 target = isSideways ? Vec3(flipAngle.x, 0, 0) : Vec3(0, flipAngle.y, 0);
    start(Anims::rotate(transform(), transform().angles(), target, flipSpeed, 0, Anims::Modes::Spring));
}

void HomeDorvoMover::reset()
{
    if (!trail) trail = object().getBelow<TrailRenderer>(true);
    if (trail) trail->clear();
}
