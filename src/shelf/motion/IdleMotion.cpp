/*
 * Adds a turn, a cycle of images and a switch among objects to the timing of AnimAutoBase. The
 * spin has its own update, while the other two turn a time into a choice in apply() and touch
 * their objects only when that choice changes.
 */
#include "shelf/motion/IdleMotion.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/physics/Physics.hpp"
#include "engine/scene/Time.hpp"
#include <algorithm>

using engine::Time;
using engine::Vec3;

namespace Varnel {

void AnimAutoSpin::init() { startAngles = transform().localAngles(); }

void AnimAutoSpin::enabled()
{
    transform().setLocalAngles(startAngles);
    AnimAutoBase::enabled();
}

void AnimAutoSpin::update()
{
    if (!playing) return;
    const bool swings = spinSpeed == Vec3(0);
    updateTime(animPeriod, swings && animReflected);
    // This frame's share: 90 degrees a second over 0.02 s is 1.8. A Body is turned by the z part
    // alone.
    const Vec3 turn = spinSpeed * Time::delta();
    if (swings)
        transform().setLocalAngles(
            updateVector(animPeriod, animMode, animReflected, animMin, animMax, animPeriodOffset));
    else if (auto* body = object().get<engine::Body>())
        body->setRotation(body->rotation() + turn.z);
    else
        transform().setLocalAngles(transform().localAngles() + turn);
}

void AnimAutoImageCycle::init()
{
    activeImage = nullptr;
    for (const auto& image : images) Extensions::Deactivate(image);
}

void AnimAutoImageCycle::apply(float time)
{
    const std::size_t count = images.size();
    if (!count) return;
    // Three images at time 0.5 give floor(0.5 × 9) = 4, and 4 % 3 = 1 picks the second. Negative
    // times count as 0.
    const auto& next = images[std::size_t(std::max(0.f, std::floor(time * count * count))) % count];
    if (next == activeImage) return;
    Extensions::Deactivate(activeImage);
    activeImage = next;
    Extensions::Activate(activeImage);
}

} // namespace Varnel

void AutoAnimObjectSwitcher::apply(float time)
{
    // Four objects make last 3; a share of 0.5 gives 1.5, rounded to the even 2, the third object.
    const int last = int(toggleObjects.size()) - 1;
    // Springs and curves may leave the list.
    const int index = std::clamp(int(engine::roundHalfEven(getPct(time) * last)), 0, std::max(last, 0));
    // An empty list ends here, after a clamp whose upper bound was kept at 0 because it may not
    // lie below the lower one.
    if (last < 0 || index == activeObject) return;
    activeObject = index;
    for (int i = 0; i <= last; i++)
        if (toggleObjects[i]) toggleObjects[i]->setActive(i == index);
}
