/*
 * Fills its object with copies of a template and shows the mean frame rate, while PerfMover keeps
 * an object moving in a box. The number of copies is read only at the start, so a later change to
 * it has no effect.
 */
#include "shelf/screens/PerfTester.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/World.hpp"
#include <fmt/format.h>
#include <numeric>

void PerfTester::started()
{
    // Starts as if 60 frames a second had been measured, so the mean doesn't have to climb from
    // zero.
    lastFrames.fill(60);
    Extensions::DestroyChildren(transform());
    for (int i = 0; i < templateTarget; i++) engine::copy(*templateObject).transform().setParent(&transform());
}

void PerfTester::update()
{
    lastFrames[lastFrameIndex] = 1 / engine::Time::delta();
    // Wraps around, so each new value replaces the oldest of the 16.
    lastFrameIndex = (lastFrameIndex + 1) % lastFrames.size();
    const float mean = std::accumulate(lastFrames.begin(), lastFrames.end(), 0.f) / lastFrames.size();
    // Rounds to tenths: 58.26 becomes 582.6, then 583, then 58.3.
    if (fps) fps->text = fmt::format("{}", float(engine::roundHalfEven(mean * 10) / 10));
}

// One random value serves all axes, so the velocity lies on the line between velMin and velMax.
void PerfMover::started() { vel = engine::blend(velMin, velMax, engine::Random::cosmetic().value()); }

void PerfMover::update()
{
    vel.y -= gravity * engine::Time::delta();
    // The velocity is a distance per frame, although gravity changes it by time.
    const engine::Vec3 position = transform().position() + vel;
    transform().setPosition(position);
    const auto bounce = [](float at, float min, float max, float& speed) {
        // Turns only a mover that is heading outwards. One that is still outside in the next frame
        // keeps its new direction and doesn't flip back and forth at the edge.
        if ((at < min && speed < 0) || (at > max && speed > 0)) speed = -speed;
    };
    bounce(position.y, moveMin.y, moveMax.y, vel.y);
    bounce(position.x, moveMin.x, moveMax.x, vel.x);
}
