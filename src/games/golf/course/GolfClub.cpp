#include "games/golf/course/GolfClub.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Painter.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Gestures.hpp"
#include "engine/ui/Input.hpp"
#include "services/DeviceMonitor.hpp"

using engine::blend;
using engine::Color;
using engine::Input;
using engine::normalized;
using engine::Time;

namespace {

// The finger, else the mouse while its button is down.
std::optional<int> heldPointer()
{
    if (!Input::touches().empty()) return Input::touches().front().finger;
    return Input::isMouseHeld() ? std::optional(engine::mousePointer) : std::nullopt;
}

int rounded(float value) { return int(engine::roundHalfEven(value)); }

// Degrees of a direction from one of the axes, counterclockwise.
float angleFrom(float along, bool isNegative)
{
    const float angle = engine::degrees(std::acos(std::clamp(along, -1.f, 1.f)));
    return isNegative ? -angle : angle;
}

} // namespace

void DashedLine::paint(engine::Painter& painter)
{
    if (points.size() < 2) return;
    const engine::Vec3 from = points.front(), way = points.back() - from;
    const float reach = length(way);
    const int count = int(reach / dashLength);
    for (int i = 1; i < count; i++) { // the first one lies below the cursor
        const auto at = [&](int dash) { return from + way * (float(dash) * dashLength / reach); };
        const engine::LineMark marks[] = {{at(i), startWidth, startColor * color},
                                          {at(i + 1), endWidth, endColor * color}};
        painter.line(marks, texture);
    }
}

// ---- the gesture

void GolfClub::started() { showParts(false); }

void GolfClub::update()
{
    const std::optional<int> held = heldPointer();
    if (!gameDelegate->isShotInputActive()) {
        aimDisabled = held && (aimDisabled || !gameDelegate->allowInputResume());
        return stopAim();
    }
    if (aimDisabled) {
        aimDisabled = held.has_value();
        return;
    }
    if (held) pointer = *held;
    const engine::Gestures::Way way = engine::Gestures::wayOf(pointer);
    if (held && !aiming) {
        if (engine::hitAt(way.from).graphic) return void(aimDisabled = true); // a press on a button is the button's
        startAim(way.from);
    }
    if (!aiming) return;
    computeAimPos(way.to); // a quick hand has gone on since the last frame, and let go
    if (held) return;
    // By the pull on the screen: in the world it would round otherwise wherever the camera has got to.
    if (aimForce > 0 && !way.isCanceled) gameDelegate->fireBall(Vec3(-aimDir, 0), aimForce);
    stopAim();
}

void GolfClub::startAim(Vec2 position)
{
    DeviceMonitor::highFPS();
    setScaleToReference();
    aiming = true;
    inputStartPos = position;
    showParts(true);
    aimPowerValue->text = aimAngleValue->text = "";
    gameDelegate->clubPullStart();
}

void GolfClub::stopAim()
{
    if (!aiming) return;
    aiming = false;
    showParts(false);
    gameDelegate->clubPullCancel();
}

void GolfClub::showParts(bool isOn)
{
    aimLine1->setEnabled(isOn);
    aimParts->object().setActive(isOn);
}

GolfClub::Vec3 GolfClub::convertToWorld(Vec2 position) const
{
    return *mainCam->ray(position).meetsPlane(transform().position());
}

// ---- the aim

void GolfClub::computeAimPos(Vec2 position)
{
    aimStartPos = convertToWorld(inputStartPos); // anew, since the camera may still travel to the hole
    aimParts->setPosition(aimStartPos);
    aimLine1->points = {aimStartPos, aimStartPos};
    computeAimForce(position);
    const Vec3 shot = aimStartPos - convertToWorld(position);
    if (dot(shot, shot) > 0.01f && aimForce > 0)
        showAim(normalized(shot));
    else
        hideAim();
    colorAim();
    setTextDirection();
}

void GolfClub::computeAimForce(Vec2 position)
{
    constexpr float least = 1, most = 30; // pulls of no and of full power, in percent of the screen's diagonal
    const Vec2 pull = position - inputStartPos;
    aimDir = Vec2(normalized(Vec3(pull, 0)));
    const float share = 100 * length(pull) / length(engine::Screen::size());
    aimForce = engine::clamp01((share - least) / (most - least));
    sendForceCues();
}

// A sound when the power has changed by much since its last extreme.
void GolfClub::sendForceCues()
{
    constexpr float much = 0.6f;
    float& extreme = aimForceSoundLimit;
    extreme = aimForceTaught ? std::max(extreme, aimForce) : std::min(extreme, aimForce);
    if (std::abs(aimForce - extreme) <= much) return;
    aimForceTaught = !aimForceTaught;
    aimForceTaught ? gameDelegate->clubAimTightened() : gameDelegate->clubAimLoosened();
}

void GolfClub::showAim(Vec3 direction)
{
    statusTextParent->object().setActive(true);
    constexpr float longest = 20;
    const Vec3 tip = aimStartPos + direction * (aimForce * longest);
    aimArrow->transform().setPosition(tip);
    aimArrow->transform().setAngles({0, 0, angleFrom(direction.y, direction.x > 0)});
    aimLine1->points[1] = tip;

    const float angle = angleFrom(direction.x, direction.y < 0);
    displayAimPower = rounded(100 * aimForce);
    displayAimAngle = rounded(angle);
    aimPowerValue->text = Formatter::commaSep(displayAimPower);
    aimAngleValue->text = Formatter::commaSep(displayAimAngle);
    sendAngleCue(angle);
    for (const auto& label : {aimPowerLabel, aimAngleLabel}) label->color = Colors::white();
}

void GolfClub::hideAim()
{
    statusTextParent->object().setActive(false);
    aimPowerValue->text = aimAngleValue->text = "";
    for (const auto& label : {aimPowerLabel, aimAngleLabel}) label->color = Colors::white(0);
}

void GolfClub::sendAngleCue(float angle)
{
    constexpr float pause = 0.5f, least = 1;
    if (Time::scene() - aimAngleTickTime <= pause || std::abs(aimAngleTickAngle - angle) <= least) return;
    aimAngleTickTime = Time::scene();
    aimAngleTickAngle = angle;
    gameDelegate->clubAimUpdate();
}

void GolfClub::colorAim()
{
    const Color color = blend(Colors::sunRamp.light, Colors::coralRamp.base, aimForce);
    aimCursor->color = color;
    aimArrow->color = aimForce > 0 ? color : Colors::white(0);
    aimLine1->startColor = aimLine1->endColor = aimArrow->color;
}

// The readout stands where the finger doesn't hide it, and never beyond the screen's edge.
void GolfClub::setTextDirection()
{
    constexpr float aside = 3.6f, lower = -0.85f, above = 3.4f;
    constexpr float swing = 0.7f; // of the pull, before it changes sides
    if (aimForce > 0) lastAimRight = aimDir.x <= (lastAimRight ? swing : -swing);
    statusTextParent->setLocalPosition({lastAimRight ? aside : -aside, lower, 0});

    const Vec3 seen = mainCam->toScreen(aimPowerValue->transform().position());
    if (seen.x >= 0 && seen.x <= engine::Screen::width()) return;
    const bool isLow = seen.y < engine::Screen::height() / 2;
    statusTextParent->setLocalPosition({seen.x < 0 ? aside / 2 : -aside / 2, isLow ? above : -above, 0});
}

// The same size on the screen, however far away the camera stands.
void GolfClub::setScaleToReference()
{
    constexpr float partsSize = 32, dash = 9; // canvas units: of two of the parts' own units, and of a dash
    const Vec3 eye = mainCam->transform().position();
    const float depth = aimParts->position().z;
    const Vec3 left = mainCam->toScreen({eye.x - 1, eye.y, depth}),
               right = mainCam->toScreen({eye.x + 1, eye.y, depth});
    const float size = length(Vec2(right) - Vec2(left));
    aimParts->setLocalScale(Vec3(partsSize / size));
    aimLine1->dashLength = dash * 2 / size;
    aimLine1->startWidth = aimLine1->endWidth = aimLine1->dashLength * 0.65f;
}

void GolfClub::describe(engine::Description& values) const
{
    values("aiming", aiming);
    values("power", displayAimPower);
    values("angle", displayAimAngle);
}
