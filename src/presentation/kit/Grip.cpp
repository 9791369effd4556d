/*
 * Keeps the relation between pointer and piece from the moment of taking, and places the piece by
 * it. take() comes first, as the other methods need its piece and offset. hold() reuses the last
 * input, so a new lift needs no new reading.
 */
#include "presentation/kit/Grip.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using engine::RectTransform;
using engine::Vec2;
using engine::Vec3;

static bool isMouse(int pointer) { return pointer < 0; }

void Grip::take(RectTransform& taken, int by, Vec2 newGain, const engine::Rect& body)
{
    piece = taken;
    pointer = by;
    gain = newGain;
    input = read();
    last = taken.position();
    speed = Vec3(0);
    offset = isMouse(by) ? glm::clamp(Vec2(taken.toLocal(Vec3(input, 0))), body.min(), body.max())
                         : Vec2(taken.position()) - input;
}

Vec2 Grip::read() const
{
    const Vec2 at = Tools::getDragInputPos(pointer);
    return isMouse(pointer) ? at - engine::Screen::size() / 2.f : Tools::getLocalInputPos(*piece, at, gain.x, gain.y);
}

void Grip::move(float lift)
{
    // Very short frames count as 1/60 s: 2 units in 0.005 s give a speed of 120, not 400.
    constexpr float shortest = 1 / 60.f, longest = 0.5f;
    input = read();
    hold(lift);
    const Vec3 position = piece->position();
    speed = (position - last) / std::clamp(engine::Time::delta(), shortest, longest);
    last = position;
}

void Grip::hold(float lift) const
{
    const Vec3 now = piece->position();
    // toWorld() is asked anew each time, so the taken point returns under the mouse after the
    // piece has grown.
    const Vec2 place =
        isMouse(pointer) ? Vec2(now - piece->toWorld(Vec3(offset, 0))) + input : input + offset + Vec2(0, lift);
    piece->setPosition({place, now.z});
}
