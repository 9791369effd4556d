/*
 * Turns the tilt of the device or a drag into a target share from 0 to 1, lets the current share
 * follow it smoothly and places the layers by that. Drag events set the target between frames;
 * update() then applies the tilt, moves the layers and last the markers, which need the target of
 * this frame.
 */
#include "frame/home/scenery/TiltInputControl.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"

using engine::blend;
using engine::clamp01;
using engine::Input;
using engine::Time;

namespace {

// Equal limits give 0 instead of a division by zero. For example 50 between -100 and 100 gives
// 0.75.
float shareOf(float value, float from, float to) { return to == from ? 0 : clamp01((value - from) / (to - from)); }

void moveTo(const engine::Ref<engine::Transform>& marker, float x)
{
    if (!marker) return;
    const engine::Vec3 at = marker->localPosition();
    marker->setLocalPosition({x, at.y, at.z});
}

} // namespace

void TiltInputControl::enableTilt(bool isOn)
{
    allowTilt = isOn;
    vel = 0;
}

void TiltInputControl::beginDrag()
{
    // A press and the start of a drag both come here; the second is ignored, so the way is
    // measured from the press.
    if (!useDragInput || dragging) return;
    dragging = true;
    const auto& touches = Input::touches();
    dragFinger = touches.empty() ? 0 : touches.back().finger;
    inputStartPos = Tools::getDragInputPos(dragFinger);
}

void TiltInputControl::dragged(const engine::PointerEvent&)
{
    if (!dragging) return;
    const float way = Tools::getDragInputPos(dragFinger).x - inputStartPos.x;
    // The press itself counts as 0.5, wherever the layers stood; 100 units to the right give 1,
    // and more changes nothing.
    target = shareOf(way, -dragDistMax, dragDistMax);
}

void TiltInputControl::update()
{
    const float sideways = Input::acceleration().x;
    followTilt(sideways);
    moveLayers();
    moveMarkers(sideways);
}

void TiltInputControl::followTilt(float sideways)
{
    if (dragging || !allowTilt) {
        accelTiltActive = false;
        return;
    }
    if (std::abs(sideways) > tiltDeadZone) {
        accelTiltActive = true;
        target += sideways * tiltMoveSpeed * Time::delta();
    } else if (!accelTiltActive || engine::approximately(target, restPct)) {
        accelTiltActive = false;
        return;
    } else
        target += tiltReturnSpeed * (restPct - target) * Time::delta();
    target = clamp01(target);
}

void TiltInputControl::moveLayers()
{
    // Once nothing steers, the target jumps to rest in one frame; the smoothing below makes the
    // way back soft.
    if (!allowTilt || (!dragging && !accelTiltActive)) target = restPct;
    const float smoothing = !allowTilt        ? disabledSpeed
                            : dragging        ? dragSpeed
                            : accelTiltActive ? tiltAccelSpeed
                                              : returnSpeed;
    current = engine::smoothDamp(current, target, vel, smoothing, Time::delta());
    for (std::size_t i = 0; i < transforms.size() && i < transformMoveRanges.size(); i++)
        if (transforms[i])
            transforms[i]->setLocalPosition({blend(transformMoveRanges[i].x, transformMoveRanges[i].y, current), 0, 0});
}

void TiltInputControl::moveMarkers(float sideways)
{
    if (!tfTilt && !tfTarget) return;
    const float half = rect().width() / 2;
    moveTo(tfTilt, blend(half, -half, shareOf(sideways, -1, 1)));
    // Each side of the rest is stretched to half the width, so rest is in the middle: with restPct
    // 0.3, a target of 0.15 gives 0.25 and 0.65 gives 0.75. With restPct 0 the division is never
    // reached, as the target doesn't fall below 0.
    const float share = target < restPct ? target / restPct * 0.5f : 0.5f + 0.5f * shareOf(target, restPct, 1);
    moveTo(tfTarget, blend(half, -half, share));
}
