/*
 * Turns a held finger into an aim and its release into a shot, and sets the camera far enough back
 * for the field. `updateInput` runs each frame: a press starts the aim, holding on moves the
 * cursor and lays the dots along the way ahead, and lifting fires. `nextShape` ties this together:
 * `loadBubble` sets it, no aim begins without it, and it is cleared once the game takes the shot.
 * `aimDisabled` shuts out a press until it is lifted.
 */
#include "games/bubble/board/BubbleCannon.hpp"
#include "core/helpers/Layers.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Gestures.hpp"
#include "engine/ui/Input.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

// ---- the field's camera

void BubbleCamera::created()
{
    latest = Ref(this);
    mCam = object().need<Camera>();
}

void BubbleCamera::showGrid(Vec2 gridSize, const Transform& topObj, const Transform& bottomObj)
{
    const float height = std::abs(topObj.position().y - bottomObj.position().y) + heightOffset;
    // The greater distance wins, so that width and height both fit. At a field of view of 60
    // degrees a height of 1000 needs 866; a width of 600 at aspect 0.5 counts as a height of 1200
    // and needs 1039.
    const float depth = std::max(getDepthToFrameWidth(gridSize.x + widthOffset), getDepthToFrameHeight(height));
    const Vec3 place = transform().position();
    transform().setPosition({place.x, place.y, -depth});
}

float BubbleCamera::getDepthToFrameWidth(float width) const { return getDepthToFrameHeight(width / mCam->aspect()); }
float BubbleCamera::getDepthToFrameHeight(float height) const
{
    return height / 2 / std::tan(radians(mCam->fieldOfView / 2));
}

// ---- input

void BubbleCannon::started()
{
    aimCursor->object().setActive(false);
    aimLine1->sortingLayer = "fx_under";
    aimLine1->order = 2;
    aimLine1->setEnabled(false);
    showBounce({});
    restPlace = BackgroundImage->transform().localPosition();
}

void BubbleCannon::updateInput()
{
    const std::optional<int> held = Input::heldPointer();
    const bool isNew = held && !wasHeld;
    wasHeld = held.has_value();
    // Kept after the finger is lifted, so that the last frame still knows whose way to aim by.
    if (held) pointerHeld = *held;
    const Gestures::Way way = Gestures::wayOf(pointerHeld);
    if (isNew && hitAt(way.from).graphic) aimDisabled = true; // it is meant for a button or a panel
    if (!gameDelegate->isInputActive()) {
        // A finger held while input is off stays shut out afterwards, unless the game allows it to
        // resume; with no finger down the lock is cleared.
        aimDisabled = held && (aimDisabled || !gameDelegate->allowInputResume());
        return setAim(false);
    }
    if (aimDisabled) {
        // The lift that ends the lock returns here too and so fires nothing.
        aimDisabled = held.has_value();
        return;
    }
    if (held && !aiming) setAim(true);
    if (!held && !aiming) return;
    DeviceMonitor::highFPS();
    computeAimPos(way.to); // a quick hand has gone on since the last frame, and let go
    if (!held) release();
}

void BubbleCannon::setAim(bool enabled)
{
    if (enabled)
        DeviceMonitor::highFPS();
    else
        showBounce({});
    if (aiming == enabled) return;
    // With no bubble loaded `aiming` stays false, so `updateInput` tries again each frame and a
    // held finger starts to aim once one is loaded.
    aiming = enabled && nextShape;
    aimCursor->object().setActive(aiming);
    if (aiming) {
        aimCursor->color.a = 0;
        aimTime = Time::scene();
        return;
    }
    for (const auto& dot : dots) {
        dot->color.a = 0;
        dot->object().setActive(false);
    }
}

void BubbleCannon::release()
{
    const Vec3 direction = aimDirection();
    if (nextShape && !isTooFlat(direction)) {
        settle();
        // The bubble is let go only if the game takes the shot; refused, or aimed too flat, it
        // stays loaded.
        if (gameDelegate->fireBubble(*nextShape, direction)) {
            nextShape = nullptr;
            start(recoil());
        }
    }
    setAim(false);
}

// Quick players shoot before the bubble has come out of the hopper: then it is there at once.
void BubbleCannon::settle()
{
    nextShape->killAnims();
    nextShape->place(transform().position());
    nextShape->returnToScale(false, 0, false);
}

Routine BubbleCannon::recoil()
{
    constexpr float depth = 6 / 0.65f, time = 0.14f;
    const Vec3 down = restPlace - Vec3(0, depth, 0);
    return Anims::localMove(BackgroundImage->transform(), down, restPlace, time, 0, Modes::EaseOut);
}

// ---- the aim

Vec3 BubbleCannon::aimDirection() const { return normalized(aimPos - transform().position()); }

// Measures the angle from straight up: a y of 0.1 is 84.3 degrees and passes, 0.08 is 85.4 and is
// too flat. Rounding can push y past 1, where `acos` gives no number, hence the clamp.
bool BubbleCannon::isTooFlat(Vec3 direction) const
{
    constexpr float margin = 0.05f; // the way from the screen into the field costs the last digits
    return degrees(std::acos(std::clamp(direction.y, -1.f, 1.f))) > aimAngLimit - margin;
}

void BubbleCannon::computeAimPos(Vec2 inputPos)
{
    const Vec3 here = transform().position();
    // The aim is where the finger's ray meets the plane through the cannon; if it misses, a point
    // as far from the camera as the cannon stands in.
    const auto met = eye->ray(inputPos).meetsPlane(here, {0, 0, -1});
    aimPos = met ? *met : eye->toWorld(inputPos, length(here - eye->transform().position()));
    if (!met) aimPos.z = aimCursor->transform().position().z;
    const Vec3 direction = aimDirection();
    aimCursor->transform().setPosition(aimPos + direction * aimDirFingerSize);
    const float alpha = aimCursor->color.a;
    if (isTooFlat(direction))
        aimCursor->color = colorCursorBad;
    else if (!nextShape)
        aimCursor->color = colorCursorGood;
    else
        aimCursor->color = nextShape->powerupType == BubbleShape::PowerupType::Rainbow ? Color{} : nextShape->color;
    aimCursor->color.a = alpha;
    pointer->setLocalAngles({0, 0, degrees(std::atan2(-direction.x, direction.y))});
    updateAimCursor();
    projectAimLines();
}

void BubbleCannon::updateAimCursor()
{
    const float time = Time::scene() - aimTime;
    aimCursor->color.a = time > aimTimeMin ? 1 : 0;
    // The cursor shows all at once, while the dots fade in. Their colours use the dot count of the
    // last placing, since `projectAimLines` runs after this.
    const float shown = aiming ? Anims::getPct(time - aimFadeLineMin, aimFadeLineMax, aimCursorFadeMode) : 0;
    for (std::size_t i = 0; i < dots.size(); i++) {
        const Color color = aimDotsGradient.at(float(i) / float(activeDots));
        dots[i]->color = color.withAlpha(color.a * shown);
    }
}

// As large as the bubble is in flight.
float BubbleCannon::probeRadius() const
{
    if (!nextShape) return 50;
    const BubbleShape& shape = *nextShape;
    return shape.scaleCollider * shape.scaleFire * shape.transform().localScale().x * shape.circleCollider->radius;
}

void BubbleCannon::projectAimLines()
{
    const std::optional<AimPath> path = aimPath(aimDirection());
    if (!path) return;
    showBounce(path->isBounced ? std::optional(path->corners[1]) : std::nullopt);
    makeDots();
    placeDots(*path);
}

// From a little before the cannon to the first wall, and on from there if it is one that bubbles spring off. Bubbles
// don't stop it. None: too short to be seen.
std::optional<BubbleCannon::AimPath> BubbleCannon::aimPath(Vec3 direction) const
{
    const Vec3 from = transform().position() + Vec3(0, 0, aimLineDepth), first = from + direction * aimLineDistMin;
    const float radius = probeRadius();
    // Casts a circle of the bubble's own radius, so the way bends where the bubble's centre would
    // be and not where a thin line would touch.
    const auto hit =
        Physics::circleCast(Vec2(from), radius, Vec2(direction), aimLineCheck, Layers::MaskIn(Layers::Boundary));
    const bool isMet = hit && hit->distance < aimLineDistMax;
    const auto* boundary = isMet ? hit->collider->object().get<BubbleBoundary>() : nullptr;
    const bool isBounced = boundary && boundary->type == BubbleBoundary::Type::Bouncy;
    // Stops one radius short of a bouncy wall and two short of others: with radius 20 and a hit at
    // 300, 280 or 260. For a bounce it only decides whether the way is long enough; the corner is
    // the hit's own centre.
    const float reach = !isMet ? aimLineDistMax : hit->distance - radius * (isBounced ? 1 : 2);
    if (reach <= aimLineDistMin) return {};
    if (!isBounced) {
        const Vec3 last = from + direction * reach;
        return AimPath{{first, (first + last) / 2.f, last}, aimLineDistMax / dotCount, false};
    }
    const Vec3 normal(hit->normal, 0), wall(hit->center, from.z);
    // Mirrors the direction at the wall. With bounciness 1, (0.6, 0.8) against a normal of (-1, 0)
    // becomes (-0.6, 0.8); at 0.5 it becomes (0, 0.8) and runs along the wall.
    const Vec3 onward = direction - 2 * hit->collider->bounciness * dot(direction, normal) * normal;
    // What is left of the 500, but at least 100: a hit at 300 leaves 200, and the dots stand (200
    // + 500) / 20 = 35 apart.
    const float rest = std::max(aimLineBounceDistance, aimLineDistMax - hit->distance);
    return AimPath{{first, wall, wall + onward * rest}, (rest + aimLineDistMax) / dotCount, true};
}

void BubbleCannon::showBounce(std::optional<Vec3> at)
{
    if (!wallHitParticles) return;
    if (at && nextShape) {
        wallHitParticles->startColor = nextShape->color;
        wallHitParticles->transform().setPosition(*at + Vec3(0, wallHitParticles->shapeRadius, 0));
    }
    wallHitParticles->object().setActive(at.has_value() && aiming);
}

void BubbleCannon::makeDots()
{
    while (dots.size() < dotCount) {
        auto& dot = copy(*dotTemplate, &transform()).need<SpriteRenderer>();
        dot.color.a = 0;
        dots.emplace_back(dot);
    }
}

// A dot every `spacing` along the way, as long as the next one comes before a stretch's end.
void BubbleCannon::placeDots(AimPath path)
{
    auto& corners = path.corners;
    for (Vec3& corner : corners) corner.z = 0;
    std::vector<Vec3>& points = aimLine1->points;
    points.assign(1, corners[0]);
    float next = path.spacing;
    for (std::size_t i = 1; i < corners.size(); i++) {
        const Vec3 stretch = corners[i] - corners[i - 1];
        for (; next < length(stretch) && points.size() < dotCount; next += path.spacing)
            points.push_back(corners[i - 1] + normalized(stretch) * next);
        // Carries the spacing round the corner: with dots 35 apart on a stretch of 220 the last is
        // at 210, so the next comes 25 past the corner. If the dots run out before the corner, the
        // rest would be negative and is held at 0.
        next = std::max(next - length(stretch), 0.f);
    }
    // A dot that ends right at the wall looks like a mistake.
    const bool endsAtWall = path.isBounced && length(points.back() - corners[1]) <= path.spacing;
    // Takes one off the drawn dots only; the line keeps its point.
    activeDots = points.size() - endsAtWall;
    for (std::size_t i = 0; i < dotCount; i++) {
        if (i < points.size()) dots[i]->transform().setPosition(points[i]);
        dots[i]->object().setActive(i < activeDots);
    }
}

// ---- loading

void BubbleCannon::loadBubble(BubbleShape& shape)
{
    nextShape = shape;
    // As a child of the cannon the bubble is found again by `clearShapes`.
    shape.transform().setParent(&transform());
    shape.moveShift(transform().position(), 0);
    shape.returnToScale(true, 0, false);
    shape.disableCollision();
    for (Particles* particles : shape.object().allBelow<Particles>(true)) particles->play();

    const Gradient& trail = shape.trail->gradient;
    aimLine1->startColor = trail.at(0);
    aimLine1->endColor = trail.at(1);
    aimDotsGradient.colors = trail.colors;
    const bool isRainbow = shape.powerupType == BubbleShape::PowerupType::Rainbow;
    aimCursor->sprite = isRainbow ? reticleSprites.back() : reticleSprites.at(std::size_t(shape.colorIndex));
    if (isRainbow || aimDotsGradient.colors.empty()) return;
    // Both ends of the dots' gradient take the bubble's own colour; a rainbow keeps the colours of
    // its trail.
    aimDotsGradient.colors.front().color = aimDotsGradient.colors.back().color = shape.color;
}

void BubbleCannon::clearShapes()
{
    nextShape = nullptr;
    for (BubbleShape* shape : object().allBelow<BubbleShape>()) shape->deactivate();
    showBounce({});
}

void BubbleCannon::describe(Description& values) const
{
    values("loaded", BubbleSpawnerView::letterOf(nextShape.get()));
    values("aiming", aiming);
}
