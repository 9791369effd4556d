/*
 * Moves the objects in shakeParents about their rest positions, with one routine for each. The
 * routines share shakeTime and the current values, so a call during a shake changes those instead
 * of starting more routines. Rest positions are recorded a frame after the start, or by a shake
 * that comes sooner, and the objects return to them when the shake ends or the component is
 * disabled.
 */
#include "presentation/motion/ScreenShakeUI.hpp"
#include "engine/base/Random.hpp"
#include "engine/scene/Time.hpp"
#include "engine/scene/Transform.hpp"
#include <algorithm>

using engine::Vec3;

void ScreenShakeUI::startShake(bool isLarge)
{
    if (*instance) instance->get()->_startShake(isLarge);
}

void ScreenShakeUI::created() { instance = engine::Ref(this); }

void ScreenShakeUI::started() { start(recordLater()); }

engine::Routine ScreenShakeUI::recordLater()
{
    co_await engine::frame(); // boards are still being fitted to the screen in the first one
    if (shakePositions.empty()) recordPositions();
}

// Its routines end with it: nothing may stay out of place, and a later shake must start anew.
void ScreenShakeUI::disabled()
{
    if (!shakeActive) return;
    for (std::size_t i = 0; i < std::min(shakeParents.size(), shakePositions.size()); i++)
        if (shakeParents[i]) shakeParents[i]->setPosition(shakePositions[i]);
    shakeTime = 0;
    shakeActive = false;
}

void ScreenShakeUI::recordPositions()
{
    shakePositions.clear();
    // A null parent still gets an entry, so that both lists keep the same indices.
    for (const auto& parent : shakeParents) shakePositions.push_back(parent ? parent->position() : Vec3(0));
}

void ScreenShakeUI::_startShake(bool isLarge)
{
    // A small shake may not weaken a large one under way; any other call sets the time and
    // strength anew.
    if (shakeActive && activeShakeLarge && !isLarge) return;
    const auto pick = [isLarge](Vec2 pair) { return isLarge ? pair.y : pair.x; };
    activeShakeLarge = isLarge;
    shakeTime = pick(shakeTimeRange);
    currentShakeSmoothSpeed = pick(shakeSmoothSpeed);
    currentShakeDelay = pick(shakeDelay);
    currentShakeRange = pick(shakeRange);
    if (shakeActive) return; // the shake under way goes on with the new values

    // Reached only with no shake under way, so the positions read here are not shaken ones.
    if (shakePositions.size() != shakeParents.size()) recordPositions();
    for (std::size_t i = 0; i < shakeParents.size(); i++) start(shake(i));
}

engine::Routine ScreenShakeUI::shake(std::size_t which)
{
    const auto parent = shakeParents[which];
    const Vec3 rest = shakePositions[which];
    Vec3 target{0}, velocity{0}, offset{0};
    float rampTime = rampUpTime, wait = 0;
    shakeActive = true;
    while (shakeTime > 0) {
        const float step = engine::Time::delta();
        // With three parents, three routines subtract from the same time, and 0.3 seconds last
        // about 0.1.
        shakeTime -= step;
        if (wait <= 0) {
            auto& random = engine::Random::cosmetic();
            wait = random.range(0.f, currentShakeDelay);
            target = random.insideUnitSphere() * shakeScale * (currentShakeRange * ramp(rampTime, step));
        } else {
            wait -= step;
        }
        offset = engine::smoothDamp(offset, target, velocity, currentShakeSmoothSpeed, step);
        if (parent) parent->setPosition(rest + offset);
        co_await engine::frame();
    }
    if (parent) parent->setPosition(rest);
    shakeActive = false;
}

float ScreenShakeUI::ramp(float& rampTime, float step) const
{
    if (rampTime > 0) {
        rampTime -= step;
        return 1 - rampTime / rampUpTime;
    }
    // Fades out over the last rampDownTime seconds: with 0.5 set and 0.2 left, the factor is 0.4.
    return rampDownTime > 0 && rampDownTime > shakeTime ? shakeTime / rampDownTime : 1;
}
