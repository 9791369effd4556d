/*
 * Smooths the change of acceleration from frame to frame and calls the delegate when its squared
 * length passes the threshold. After a shake the detector rests for shakeDelay, but goes on
 * storing the acceleration. Without a delegate nothing is detected, and the labels show an
 * unchanged buffer.
 */
#include "shelf/screens/ShakeDetector.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include <fmt/format.h>

using engine::Vec3;

void ShakeDetector::started()
{
    inputBuffer = lastAccel = Vec3(0);
    shakeTimer = 0;
}

void ShakeDetector::update()
{
    const Vec3 acceleration = engine::Input::acceleration();
    if (shakeTimer > 0)
        shakeTimer -= engine::Time::delta();
    else if (shakeDelegate)
        detect(acceleration);
    // Stored during the rest as well, so the first change measured afterwards spans one frame and
    // not the whole pause.
    lastAccel = acceleration;
    // A hundred times the value compared with the threshold, so a threshold of 1 corresponds to
    // 100 here.
    if (outputVal) outputVal->text = std::to_string(int(std::floor(engine::dot(inputBuffer, inputBuffer) * 100)));
    if (outputVec)
        outputVec->text = fmt::format("({:.2f}, {:.2f}, {:.2f})", inputBuffer.x, inputBuffer.y, inputBuffer.z);
}

void ShakeDetector::detect(Vec3 acceleration)
{
    // The lower bound lies above the upper one: ordinary frames count half a second, so a single jolt is enough.
    const float step = engine::Time::delta();
    const float sample = step < sampleRateMin ? sampleRateMin : step > sampleRateMax ? sampleRateMax : step;
    // With the defaults an ordinary frame blends by 0.5 / 1, so from an empty buffer a change of
    // length 2.1 gives 1.05, squared about 1.10, and counts as a shake.
    inputBuffer = engine::lerp(inputBuffer, acceleration - lastAccel, sample / inputFilterWidthInSeconds);
    if (engine::dot(inputBuffer, inputBuffer) <= shakeThreshold) return;
    shakeDelegate->shakeActivated();
    // Emptied so that what is left of this shake can't set off another after the rest.
    inputBuffer = Vec3(0);
    shakeTimer = shakeDelay;
}
