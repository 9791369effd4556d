/*
 * Turns a pull across the screen into a shot the opposite way. update follows the pointer from
 * press to release: startAim opens the gesture, computeAimPos renews force, arrow and readout each
 * frame, and the release fires through gameDelegate if there is any force. Force and direction
 * come from screen positions, while the world positions serve the drawing. aiming and aimDisabled
 * guard the order: the first marks an open pull, the second a press that can't become one until it
 * is lifted.
 */
#include "games/golf/course/GolfClub.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Formatter.hpp"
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

// Degrees of a direction from one of the axes, counterclockwise.
float angleFrom(float along, bool isNegative)
{
    // Rounding can push a unit vector's part just past 1, where acos has no result, hence the
    // clamp.
    const float angle = engine::degrees(std::acos(std::clamp(along, -1.f, 1.f)));
    return isNegative ? -angle : angle;
}

} // namespace

void DashedLine::paint(engine::Painter& painter)
{
    if (points.size() < 2) return;
    const engine::Vec3 from = points.front(), way = points.back() - from;
    const float reach = length(way);
    // A reach of 10 with dashes of 2 gives four, from 2 to 10; a remainder shorter than a dash is
    // left out. With both points in one place the count is 0, so nothing is divided by that reach.
    const int count = int(reach / dashLength);
    for (int i = 1; i < count; i++) { // the first one lies below the cursor
        const auto at = [&](int dash) { return from + way * (float(dash) * dashLength / reach); };
        const engine::LineMark marks[] = {{at(i), startWidth, startColor * color},
                                          {at(i + 1), endWidth, endColor * color}};
        painter.line(marks, texture);
    }
}

// ---- the gesture

void GolfClub::started()
{
    aimLine1->sortingLayer = "fx_over";
    aimLine1->order = 2;
    showParts(false);
    lastAimRight = true;
    statusTextParent->setLocalPosition(statusPosRight);
}

void GolfClub::update()
{
    const std::optional<int> held = Input::heldPointer();
    if (!gameDelegate || !gameDelegate->isShotInputActive()) {
        // A press held while no shot is allowed stays barred after shots are allowed again, until
        // it is lifted, unless allowInputResume lets it go on.
        aimDisabled = held && (aimDisabled || !(gameDelegate && gameDelegate->allowInputResume()));
        return stopAim();
    }
    if (aimDisabled) {
        aimDisabled = held.has_value();
        return;
    }
    // The pointer is remembered, because on the frame of release none is held and the end of its
    // way is still needed.
    if (held) pointer = *held;
    const engine::Gestures::Way way = engine::Gestures::wayOf(pointer);
    if (held && !aiming) {
        if (engine::hitAt(way.from).graphic) return void(aimDisabled = true); // a press on a button is the button's
        startAim(way.from);
    }
    if (!aiming) return;
    DeviceMonitor::highFPS();
    computeAimPos(way.to); // a quick hand has gone on since the last frame, and let go
    if (held) return;
    // By the pull on the screen: in the world it would round otherwise wherever the camera has got to.
    if (aimForce > 0) gameDelegate->fireBall(Vec3(-aimDir, 0), aimForce);
    // Runs after a shot too, so gameDelegate gets clubPullCancel following fireBall and not just
    // for a pull given up.
    stopAim();
}

void GolfClub::startAim(Vec2 position)
{
    if (aiming) return;
    setScaleToReference();
    aiming = true;
    inputStartPos = position;
    showParts(true);
    aimPowerValue->text = aimAngleValue->text = "";
    gameDelegate->clubPullStart();
}

void GolfClub::stopAim()
{
    // update calls this each frame while no shot is allowed; without the check gameDelegate would
    // be sent a cancel each time.
    if (!aiming) return;
    aiming = false;
    showParts(false);
    gameDelegate->clubPullCancel();
}

void GolfClub::showParts(bool isOn)
{
    aimLine1->setEnabled(isOn);
    aimCursorCanvas->object().setActive(isOn);
}

GolfClub::Vec3 GolfClub::convertToWorld(Vec2 position) const
{
    const Vec3 club = transform().position();
    const engine::Ray ray = mainCam->ray(position);
    // The plane runs through the club. A ray that misses it falls back to a point as far from the
    // ray's origin as the club is.
    if (const auto hit = ray.meetsPlane(club)) return *hit;
    Vec3 far = ray.origin + ray.direction * length(club - ray.origin);
    far.z = aimCursorCanvas->position().z;
    return far;
}

// ---- the aim

void GolfClub::computeAimPos(Vec2 position)
{
    aimStartPos = convertToWorld(inputStartPos); // anew, since the camera may still travel to the hole
    aimPos = convertToWorld(position);
    aimCursorCanvas->setPosition(aimStartPos);
    // Both ends start at the cursor, and showAim moves the second one out; if the aim is hidden
    // there is no line left to draw.
    aimLine1->points = {aimStartPos, aimStartPos};
    computeAimForce(position);
    const Vec3 shot = aimStartPos - aimPos;
    if (dot(shot, shot) > 0.01f && aimForce > 0)
        showAim(normalized(shot));
    else
        hideAim();
    colorAim();
    setTextDirection();
    keepTextOnScreen();
}

void GolfClub::computeAimForce(Vec2 position)
{
    // The pull is measured in hundredths of the screen's diagonal: 300 on a screen of 1200 by 900
    // is 20. With aimDeltaMin 5 and aimDeltaMax 35 that is a force of 0.5. If the two leave no
    // range between them, the force is either 0 or 1.
    const Vec2 pull = position - inputStartPos;
    aimDir = Vec2(normalized(Vec3(pull, 0)));
    const float share = 100 * length(pull) / length(engine::Screen::size());
    aimForce = aimDeltaMax > aimDeltaMin ? engine::clamp01((share - aimDeltaMin) / (aimDeltaMax - aimDeltaMin))
                                         : float(share > aimDeltaMax);
    sendForceCues();
}

// A sound when the power has changed by much since its last extreme.
void GolfClub::sendForceCues()
{
    // While tightening the extreme is the highest force, while loosening the lowest. With a limit
    // of 0.3, a pull that reached 0.8 sends the loosened cue at 0.45, and from then on the lowest
    // force counts. Small trembling sends nothing.
    float& extreme = aimForceSoundLimit;
    extreme = aimForceTaught ? std::max(extreme, aimForce) : std::min(extreme, aimForce);
    if (std::abs(aimForce - extreme) <= aimForceSoundChange) return;
    aimForceTaught = !aimForceTaught;
    aimForceTaught ? gameDelegate->clubAimTightened() : gameDelegate->clubAimLoosened();
}

void GolfClub::showAim(Vec3 direction)
{
    statusTextParent->object().setActive(true);
    const Vec3 tip = aimStartPos + direction * (aimForce * aimLineDistMax);
    aimArrow->transform().setPosition(tip);
    // Measured from straight up: a shot to the right turns the arrow by -90, one to the left by
    // 90.
    aimArrow->transform().setAngles({0, 0, angleFrom(direction.y, direction.x > 0)});
    aimLine1->points[1] = tip;

    // Measured from the right: (0.6, 0.8) reads 53, and the same shot downward -53.
    const float angle = angleFrom(direction.x, direction.y < 0);
    displayAimPower = engine::roundedInt(100 * aimForce);
    displayAimAngle = engine::roundedInt(angle);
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
    // The reference moves only when a cue is sent, so a slow turn adds up until it passes the
    // limit.
    const float turned = std::abs(aimAngleTickAngle - angle);
    if (Time::scene() - aimAngleTickTime <= aimAngleTickTimeLimit || turned <= aimAngleTickLimit) return;
    aimAngleTickTime = Time::scene();
    aimAngleTickAngle = angle;
    gameDelegate->clubAimUpdate(engine::roundedInt(turned));
}

void GolfClub::colorAim()
{
    const Color color = blend(colorCursorForceMin, colorCursorForceMax, aimForce);
    aimCursor->color = color;
    // Without force the arrow and the line are transparent, while the cursor keeps its colour to
    // mark where the pull began.
    aimArrow->color = aimForce > 0 ? color : Colors::white(0);
    aimLine1->startColor = aimLine1->endColor = aimArrow->color;
}

// The readout stands where the finger doesn't hide it.
void GolfClub::setTextDirection()
{
    // A clear pull to the left puts the readout on the right, and the other way round. Without
    // force the last side stays.
    if (aimForce > 0) lastAimRight = lastAimRight ? aimDir.x <= -aimFlipAngle : aimDir.x < aimFlipAngle;
    statusTextParent->setLocalPosition(lastAimRight ? statusPosRight : statusPosLeft);

    const Vec3 seen = mainCam->toScreen(aimPowerValue->transform().position());
    if (seen.x >= 0 && seen.x <= engine::Screen::width()) return;
    // Off the screen on this side, the readout moves to halfway between the side and the upper or
    // lower place, whichever points to the middle of the screen.
    const Vec3& side = seen.x < 0 ? statusPosRight : statusPosLeft;
    const Vec3& level = seen.y < engine::Screen::height() / 2 ? statusPosTop : statusPosBot;
    statusTextParent->setLocalPosition({(side.x + level.x) / 2, level.y, 0});
}

// All of the readout. At the lower edge it would lie over a flat arrow: there it stands above.
void GolfClub::keepTextOnScreen()
{
    constexpr Vec2 half{46, 24}; // of its texts, in canvas units
    constexpr float flat = 0.4f;
    const auto seen = [this] { return mainCam->toScreen(statusTextParent->position()); };
    if (seen().y < half.y && std::abs(aimDir.y) < flat)
        statusTextParent->setLocalPosition({statusTextParent->localPosition().x, statusPosTop.y, 0});
    // On a screen 1000 wide, x is held between 46 and 954. The depth is passed back in, so the
    // readout moves only across the view.
    const Vec2 inside = glm::clamp(Vec2(seen()), half, engine::Screen::size() - half);
    statusTextParent->setPosition(mainCam->toWorld(inside, seen().z));
}

// The same size on the screen, however far away the camera stands.
void GolfClub::setScaleToReference()
{
    // Measures how many pixels two world units take at the cursor's depth: if 40, a dashLength of
    // 10 becomes 10 * 2 / 40 = 0.5 units. startAim calls this once per pull, so a camera that
    // moves nearer or away meanwhile isn't followed.
    const Vec3 eye = mainCam->transform().position();
    const float depth = aimCursorCanvas->position().z;
    const Vec3 left = mainCam->toScreen({eye.x - 1, eye.y, depth}),
               right = mainCam->toScreen({eye.x + 1, eye.y, depth});
    const float size = length(Vec2(right) - Vec2(left));
    if (size <= std::numeric_limits<float>::denorm_min()) return;
    aimCursorCanvas->setLocalScale(Vec3(rescaleToSize / size));
    aimLine1->dashLength = dashLength * 2 / size;
    aimLine1->startWidth = aimLine1->endWidth = aimLine1->dashLength * 0.65f;
}

void GolfClub::describe(engine::Description& values) const
{
    values("aiming", aiming);
    // Power and angle keep the last values shown, even after the aim is hidden.
    values("power", displayAimPower);
    values("angle", displayAimAngle);
}
