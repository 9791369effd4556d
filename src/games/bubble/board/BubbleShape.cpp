/*
 * Moves a bubble through its states: it flies as a shot, glides into a cell, shifts with its row,
 * falls or sways under pushes. update() runs the step of the current state; changeMoveState()
 * decides which changes are let through, while enter() skips that check and restarts the state's
 * clock. The flight records lastStartPos, lastHitPos and lastFireSpeed, from which moveToGrid()
 * builds the way into the cell. Pushes share nudgePosStart and activeNudges and run on during
 * moves in the grid. reset() makes a used bubble ready again.
 */
#include "games/bubble/board/BubbleShape.hpp"
#include "core/helpers/Layers.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "games/bubble/board/BubbleCannon.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/FX.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/DeviceMonitor.hpp"

using namespace engine;
using Modes = Anims::Modes;

// ---- nudges and glow

void BubbleNudge::start(Vec3 source, float power, float delay, bool bomb)
{
    *this = {source, power, 0, delay, bomb, true};
}

bool BubbleNudge::addTime(float deltaTime, float maxTime)
{
    if (!active) return true;
    if (nudgeDelay > 0) {
        nudgeDelay -= deltaTime;
        // What the frame had left after the delay counts for the push: with 0.010 s to wait and a
        // frame of 0.016 s it starts at 0.006 s.
        if (nudgeDelay < 0) nudgeTime -= nudgeDelay;
    } else {
        nudgeTime += deltaTime;
    }
    return nudgeTime >= maxTime;
}

void BubbleGlowView::setColor(int colorIndex) { detailImage->color = bubbleColors.at(std::size_t(colorIndex)); }

// ---- look

void BubbleShape::created()
{
    trail->sortingLayer = "fx_under";
    trail->order = 2;
    disableTrail();
}

BubbleShape& BubbleShape::prepareBubble(SceneObject& object, Vec2 cellSize)
{
    auto& shape = object.need<BubbleShape>();
    // reset() sets the scale to 1, so it has to come before scaleToSize().
    shape.reset();
    shape.scaleToSize(cellSize);
    return shape;
}

// The twin is a regular bubble without the power-up. It gets the record of the last flight, so
// that moveToGrid() can take it the same way. None if the spawner gives none.
BubbleShape* BubbleShape::copyBubble(const BubbleShape& shape)
{
    BubbleShape* twin = BubbleSpawnerView::instance()->spawnRegular(shape.gameDelegate.get(), shape.colorIndex);
    if (!twin) return nullptr;
    twin->transform().setParent(shape.transform().parent());
    twin->transform().setPosition(shape.transform().position());
    twin->lastStartPos = shape.lastStartPos;
    twin->lastHitPos = shape.lastHitPos;
    twin->hitOnLastMove = shape.hitOnLastMove;
    twin->fireVel = shape.fireVel;
    twin->lastFireSpeed = shape.lastFireSpeed;
    return twin;
}

void BubbleShape::reset()
{
    bounces = 0;
    transform().setParent(nullptr);
    transform().setLocalScale(1);
    transform().setLocalAngles({0, 0, 0});
    image->transform().setLocalAngles({0, 0, 0});
    enableCollision();
    setPowerup(PowerupType::None, nullptr);
    // Not by changeMoveState(), which would refuse for a bubble that was Popping.
    enter(MoveState::Static);
    hitOnLastMove = false;
    // The trail may still hang on the parent if the bubble is used again before the delay in
    // stopFiring() is over.
    attachTrail();
    disableTrail();
    image->sortingLayer = "default";
    stopNudge();
    setName();
}

void BubbleShape::setName()
{
    static constexpr const char* names[] = {"RED ",    "ORANGE ", "YELLOW ", "GREEN ",  "BLUE ",
                                            "PURPLE ", "WHITE ",  "BLACK ",  "RAINBOW "};
    // Index 4 with the counter at 17 gives "bubble BLUE 17"; an index out of range leaves the
    // colour out. The table needs a name for each value below Max.
    const bool isNamed = colorIndex >= 0 && colorIndex < int(ColorType::Max);
    object().name = std::string("bubble ") + (isNamed ? names[colorIndex] : "") + std::to_string((*NameIndex)++);
}

void BubbleShape::scaleToSize(Vec2 size)
{
    // The radius is the one before scaling; flightRadius() and the fall multiply it by the scale.
    // A picture 100 wide for a cell of 50 gets radius 50 and scale 0.5, which makes 25.
    const float width = image->bounds().width;
    circleCollider->radius = width / 2;
    targetScale = {size.x / width, size.y / width, 1};
    transform().setLocalScale(targetScale);
}

void BubbleShape::returnToScale(bool animated, float delay, bool bouncy)
{
    if (!animated) return transform().setLocalScale(targetScale);
    // Kept so that delayedMoveShif() can let a bubble that is still appearing finish.
    growing = start(Anims::scale(transform(), transform().localScale().x, targetScale.x, bouncy ? 1 : 0.3f, delay,
                                 bouncy ? Modes::Spring : Modes::EaseOut));
}

void BubbleShape::setColor(int index, Color newColor)
{
    colorIndex = index;
    color = newColor;
    for (const auto& part : {image, imageGlass})
        if (part) part->color = {};
    // A rainbow keeps its trail, also when consumeRainbow() gives it a colour. For this the type
    // must be set before the colour.
    if (powerupType == PowerupType::Rainbow) return;
    auto& keys = trail->gradient.colors;
    if (!keys.empty()) keys.front().color = keys.back().color = color.withAlpha(0);
}

void BubbleShape::setPowerup(PowerupType type, SceneObject* overlay)
{
    powerupType = type;
    powerupConsumed = false;
    if (powerupObj) powerupObj->setActive(false);
    powerupObj = overlay;
    imageGlass = overlay ? overlay->getBelow<SpriteRenderer>(true) : nullptr;
    if (type == PowerupType::Rainbow) image->sprite = BubbleSpawnerView::instance()->rainbowSprite();
}

// Works once for each setPowerup(), which clears the flag. It doesn't check the type, so the
// caller has to.
bool BubbleShape::consumeRainbow(int newColorIndex, Color newColor)
{
    if (std::exchange(powerupConsumed, true)) return false;
    setColor(newColorIndex, newColor);
    image->sprite = BubbleSpawnerView::instance()->regularSprite(newColorIndex);
    return true;
}

// Code that casts asks the collider; the layer is only marked.
void BubbleShape::enableCollision()
{
    circleCollider->setEnabled(true);
    object().layer = Layers::MaskOut(object().layer, Layers::IgnoreRaycast);
}
void BubbleShape::disableCollision()
{
    circleCollider->setEnabled(false);
    object().layer = Layers::MaskAdd(object().layer, Layers::IgnoreRaycast);
}

void BubbleShape::attachTrail()
{
    Transform& at = trail->transform();
    if (at.parent() != &transform()) at.setParent(&transform());
    at.setLocalPosition({0, 0, 0});
    at.setLocalScale(1);
}
void BubbleShape::detachTrail()
{
    // Handed to the bubble's parent, the trail can fade where the flight ended while the bubble
    // moves on into its cell.
    if (trail->transform().parent() == &transform()) trail->transform().setParent(transform().parent());
}
void BubbleShape::disableTrail() { trail->object().setActive(false); }

void BubbleShape::deactivate()
{
    if (powerupObj) {
        // The overlay is let go first, so that it no longer belongs to this bubble when that is
        // used again.
        powerupObj->transform().setParent(transform().parent());
        powerupObj->setActive(false);
        powerupObj = nullptr;
        imageGlass = nullptr;
    }
    object().setActive(false);
}

// ---- states

bool BubbleShape::changeMoveState(MoveState toState)
{
    using enum MoveState;
    if (moveState == Popping) return false;
    // Moves in the grid and popping carry the pushes on; other states first put the bubble back in
    // its place. That goes for a new push, too: on a bubble that is Nudging it replaces the old
    // ones, while on one that is moving they add up.
    if (moveState == Nudging) {
        if (toState != MoveShift && toState != MoveToGrid && toState != Popping) stopNudge();
    } else if (moveState != Static && toState == Nudging) {
        // A moving or falling bubble keeps its state, but addNudge() records the push all the
        // same.
        return false;
    }
    enter(toState);
    return true;
}

void BubbleShape::enter(MoveState toState)
{
    moveState = toState;
    moveStateTime = 0;
}

void BubbleShape::update()
{
    moveStateTime += Time::delta();
    switch (moveState) {
    case MoveState::Static:
        break;
    case MoveState::MoveShift:
        // The move sets the place outright, so the pushes have to be added after it or they would
        // be lost.
        updateMoveShift();
        addNudges();
        break;
    case MoveState::MoveToGrid:
        updateMoveToGrid();
        addNudges();
        break;
    case MoveState::Dropping:
        updateDropping();
        break;
    case MoveState::Firing:
        updateFiring();
        break;
    case MoveState::Nudging:
    case MoveState::Popping:
        updateNudges();
        break;
    }
    if (bubbleGlow && bubbleGlow->object().isActiveInScene())
        bubbleGlow->transform().setPosition(transform().position());
}

void BubbleShape::place(Vec3 pos)
{
    if (!changeMoveState(MoveState::Static)) return;
    transform().setPosition(pos);
}

Routine BubbleShape::delayedMoveShif(Vec3 pos, float delay)
{
    co_await seconds(delay);
    // Asked after the wait, as the bubble may have begun to pop meanwhile. The start of the way is
    // read after it, too, since the bubble may have moved.
    if (!changeMoveState(MoveState::MoveShift)) co_return;
    DeviceMonitor::highFPS();
    if (!growing.isRunning()) returnToScale(false, 0, false); // new ice may still have to appear
    disableTrail();
    moveStateTarget = pos;
    moveStateStart = transform().position();
    moveTimeTarget = length(moveStateTarget - moveStateStart) / moveShiftSpeed;
}

// ---- the shot

void BubbleShape::fire(Vec3 dir)
{
    if (!changeMoveState(MoveState::Firing)) return;
    DeviceMonitor::highFPS();
    fireVel = dir;
    scaleStart = transform().localScale();
    trail->object().setActive(true);
    // Its own collider could otherwise get in the way of the casts.
    disableCollision();
}

void BubbleShape::stopFiring()
{
    if (!changeMoveState(MoveState::Static)) return;
    // The trail comes back to the bubble, switched off, once it has faded.
    detachTrail();
    start(Anims::delay(trail->fadeTime, [self = Ref(this)] {
        self->attachTrail();
        self->disableTrail();
    }));
    enableCollision();
}

float BubbleShape::flightRadius() const { return scaleCollider * circleCollider->radius * transform().localScale().x; }

void BubbleShape::updateFiring()
{
    constexpr int mostCasts = 8; // in a frame
    DeviceMonitor::highFPS();
    lastStartPos = transform().position();
    hitOnLastMove = false;
    transform().setLocalScale(lerp(scaleStart, scaleStart * scaleFire, clamp01(moveStateTime / fireTimeMax)));
    lastFireSpeed = lerp(fireSpeedMin, fireSpeedMax, clamp01(moveStateTime / fireTimeSpeedMax));
    fireVel = normalized(fireVel);
    // The way of this frame, used up piece by piece: after a bounce the next cast flies the rest
    // in the new direction. The limit on casts ends the frame if the bubble gets no further
    // between walls.
    float left = lastFireSpeed * Time::delta();
    std::vector<Ref<Collider>> passed;
    for (int casts = 0; casts < mostCasts && left > 0 && moveState == MoveState::Firing; casts++) flyOn(left, passed);
}

// To the next thing in the way, or to the end of the frame's way.
void BubbleShape::flyOn(float& left, std::vector<Ref<Collider>>& passed)
{
    const Vec3 from = transform().position();
    auto hits = Physics::circleCastAll(Vec2(from), flightRadius(), Vec2(fireVel), left);
    std::erase_if(hits, [&](auto& hit) { return std::ranges::find(passed, hit.collider) != passed.end(); });
    if (hits.empty()) transform().setPosition(from + fireVel * std::exchange(left, 0));
    for (const CastHit& hit : hits)
        if (meet(hit, from, left, passed)) return;
}

// True: the other hits of this cast don't count any more.
bool BubbleShape::meet(const CastHit& hit, Vec3 from, float& left, std::vector<Ref<Collider>>& passed)
{
    lastHitPos = Vec3(hit.center, from.z);
    // Stops hitRewindDist short of the contact: with a rewind of 2, a contact 40 away moves it by
    // 38. If it is closer than that, the bubble stays put and no way is used up.
    const float way = length(hit.center - Vec2(transform().position())) - hitRewindDist;
    transform().setPosition(way > 0 ? from + fireVel * way : from);
    if (way > 0) left -= way;
    auto* other = hit.collider->object().get<BubbleShape>();
    hitOnLastMove = other;
    if (other || hit.collider->bounciness <= 0) {
        // Ahead of the calls to the delegate: it sets Static, which would undo a state that the
        // delegate gives the bubble.
        stopFiring();
        if (!other) gameDelegate->bubbleBounced(*this, false);
        gameDelegate->bubbleCollided(*this, other, fireVel * lastFireSpeed);
        return true;
    }
    const Vec3 normal(hit.normal, 0);
    const float into = dot(fireVel, normal);
    if (into >= 0) { // already on its way off this wall: it must not stop the next cast again
        passed.push_back(hit.collider);
        return false;
    }
    // Mirrors the direction at the wall: (0.6, 0.8) against a normal of (-1, 0) has into = -0.6
    // and becomes (-0.6, 0.8).
    fireVel = normalized(fireVel - 2 * into * normal);
    bounces++;
    gameDelegate->bubbleBounced(*this, true);
    return true;
}

// ---- into a cell

// By way of what it hit, if it did. Twice a way through the sum of two speeds is the time it takes while the speed
// falls evenly from one to the other.
void BubbleShape::moveToGrid(Vec3 pos, float speedScale)
{
    if (!changeMoveState(MoveState::MoveToGrid)) return;
    DeviceMonitor::highFPS();
    returnToScale(false, 0, false);
    moveStateStart = lastStartPos;
    // If no bubble was hit, the first leg has no length and takes no time.
    moveStateMid = hitOnLastMove ? lastHitPos : lastStartPos;
    moveStateTarget = pos;
    transform().setPosition(moveStateStart);
    // speedScale stretches the time, not the speed: from 900 down to 300 a way of 60 takes 2 /
    // 1200 * 60 = 0.1 s, and 0.05 s with a scale of 0.5.
    const float pace = 2 / (lastFireSpeed + moveToGridSpeed) * speedScale;
    moveMidTimeTarget = length(moveStateMid - moveStateStart) * pace;
    moveTimeTarget = length(moveStateTarget - moveStateMid) * pace;
}

void BubbleShape::updateMoveToGrid()
{
    // A first leg of 0 s doesn't get in here, so nothing is divided by 0.
    if (moveStateTime < moveMidTimeTarget)
        return transform().setPosition(lerp(moveStateStart, moveStateMid, moveStateTime / moveMidTimeTarget));
    const float way = Anims::getPct(moveStateTime - moveMidTimeTarget, moveTimeTarget, Modes::EaseOut);
    transform().setPosition(lerp(moveStateMid, moveStateTarget, way));
    if (way >= 1) arrive();
}

void BubbleShape::updateMoveShift()
{
    const float way = Anims::getPct(moveStateTime, moveTimeTarget, Modes::EaseInOut);
    transform().setPosition(lerp(moveStateStart, moveStateTarget, way));
    if (way >= 1) arrive();
}

// While pushes run it stays in its state, so that they go on from the new place.
void BubbleShape::arrive()
{
    if (activeNudges == 0)
        enter(MoveState::Static);
    else
        nudgePosStart = transform().position();
}

// ---- falling

void BubbleShape::drop(float delay)
{
    // Summed before the change of state, which clears the pushes of a Nudging bubble. The sum is
    // the speed with which the fall begins.
    const Vec3 push = sumNudges();
    if (!changeMoveState(MoveState::Dropping)) return;
    DeviceMonitor::highFPS();
    dropVel = push;
    dropDelay = delay;
    disableCollision();
}

void BubbleShape::updateDropping()
{
    constexpr float lowest = -1000;
    const float step = Time::delta();
    if (dropDelay > 0) {
        dropDelay -= step;
        return;
    }
    if (dropSpin) {
        const float turn = image->transform().localAngles().z + dropSpinSpeed * step;
        image->transform().setLocalAngles({0, 0, repeated(turn, 360)});
    }
    const Vec3 from = transform().position();
    // The new speed already counts for this step: from rest, a gravity of 1000 and a step of 0.02
    // s give a speed of -20 and a way of -0.4.
    dropVel.y -= dropGravity * step;
    const Vec3 way = dropVel * step;
    transform().setPosition(from + way);
    const auto& killPlane = BubbleSpawnerView::instance()->grid->dropBubbleKillPlane;
    if (transform().position().y < killPlane->position().y || bounceWhileDropping(from, way)) finishDrop();
    // Down here the bubble is switched off whatever the delegate did with it.
    if (transform().position().y < lowest) deactivate();
}

// True: it has met something that ends its fall.
bool BubbleShape::bounceWhileDropping(Vec3 from, Vec3 way)
{
    const float radius = circleCollider->radius * transform().localScale().x;
    // Looks along the whole step, so that a fast bubble doesn't skip a thin boundary.
    const auto hit = Physics::circleCast(Vec2(from), radius, Vec2(way), length(way), Layers::MaskIn(Layers::Boundary));
    const auto* boundary = hit ? hit->collider->object().get<BubbleBoundary>() : nullptr;
    if (!boundary) return false;
    if (boundary->type == BubbleBoundary::Type::Kill) return true;
    const Vec3 normal(hit->normal, 0);
    const float into = dot(dropVel, normal);
    if (boundary->type != BubbleBoundary::Type::Bouncy || into >= 0) return false;
    // updateDropping() has already moved the bubble by the whole step, so it is set back to the
    // contact.
    transform().setPosition({hit->center, from.z});
    // Falling in at 100, into is -100. A bounciness of 1 adds 200 and sends the bubble back at
    // 100; 0.5 adds 100 and just stops it in that direction.
    dropVel += normal * (into * hit->collider->bounciness * -2);
    return false;
}

void BubbleShape::finishDrop()
{
    if (SceneObject* effect = FX::instance()->spawnDropAnim(colorIndex))
        effect->transform().setPosition(transform().position());
    gameDelegate->killShape(*this);
}

// ---- nudges

void BubbleShape::addNudge(Vec3 pos, int depth, bool bomb, float delay)
{
    // Depth 0 is the bubble that a ripple starts from. The slot below is used without a check, so
    // maxNudges mustn't exceed the number of slots.
    if (depth <= 0 || activeNudges == maxNudges) return;
    changeMoveState(MoveState::Nudging);
    // Later pushes mustn't set it anew, as the bubble is out of its place by then.
    if (activeNudges == 0) nudgePosStart = transform().position();
    const float rings = float(depth - 1);
    const auto slot = std::ranges::find(nudges, false, &BubbleNudge::active);
    // Depth 1 gets full power and no extra delay. If nudgeDepthMax were 4, depth 3 would get 1 - 2
    // / 4 = 0.5, two steps of delay later.
    slot->start(pos, 1 - clamp01(rings / nudgeDepthMax), rings * nudgeDelayPerDepth + delay, bomb);
    activeNudges++;
}

void BubbleShape::stopNudge()
{
    // Without pushes nudgePosStart may be out of date, so the bubble mustn't be moved there.
    if (activeNudges == 0) return;
    transform().setPosition(nudgePosStart);
    for (BubbleNudge& nudge : nudges) nudge.stop();
    activeNudges = 0;
}

// Pushes that still wait for their delay count, too.
Vec3 BubbleShape::sumNudges() const
{
    Vec3 sum{0};
    for (const BubbleNudge& nudge : nudges)
        if (nudge.active)
            sum += normalized(transform().position() - nudge.nudgeSource) * (nudgeDropPower * nudge.nudgePower);
    return sum;
}

// How far the pushes have the bubble out of its place.
Vec3 BubbleShape::advanceNudges()
{
    // Runs the clocks of the pushes, so it may be called just once a frame.
    Vec3 sum{0};
    for (BubbleNudge& nudge : nudges) {
        if (!nudge.active) continue;
        if (nudge.addTime(Time::delta(), nudgeTimeMax)) {
            nudge.stop();
            activeNudges--;
            continue;
        }
        const float farthest = nudge.bombNudge ? lerp(nudgeBombDistMin, nudgeBombDistMax, nudge.nudgePower)
                                               : lerp(nudgeDistMin, nudgeDistMax, nudge.nudgePower);
        const float f = Anims::getPct(nudge.nudgeTime, nudgeTimeMax, Modes::EaseOut);
        // Out and back again: f = 0.25 and 0.75 give half the distance, 0.5 the whole and 1 none.
        // The direction is taken from nudgePosStart and not from where the bubble sways.
        sum += normalized(nudgePosStart - nudge.nudgeSource) * (farthest * (f < 0.5f ? 2 * f : 2 * (1 - f)));
    }
    return sum;
}

void BubbleShape::updateNudges()
{
    // When the last push ends the sum is 0, so the bubble is back in its place before it turns
    // Static.
    if (activeNudges > 0) transform().setPosition(nudgePosStart + advanceNudges());
    if (activeNudges == 0 && moveState == MoveState::Nudging) enter(MoveState::Static);
}

void BubbleShape::addNudges()
{
    if (activeNudges > 0) transform().setPosition(transform().position() + advanceNudges());
}

// ---- the end

void BubbleShape::pop()
{
    constexpr float time = 0.25f;
    FX& fx = *FX::instance();
    SceneObject* effect = nullptr;
    // A power-up's own effect goes first. Where there is none, the bomb's or the colour's takes
    // its place; a rainbow pops in the colour it has.
    if (powerupType != PowerupType::Rainbow) effect = fx.spawnPowerupAnim(int(powerupType));
    if (!effect) effect = powerupType == PowerupType::Bomb ? fx.spawnBombAnim() : fx.spawnPopAnim(colorIndex);
    if (effect) effect->transform().setPosition(transform().position());
    disableCollision();
    start(Anims::interp(
        time, 0, Modes::Linear,
        [self = Ref(this), size = transform().localScale().x](float f) {
            // Ends at half the size it had when it began to pop: 0.8 goes down to 0.4.
            self->transform().setLocalScale(size * (1 - f / 2));
            for (const auto& part : {self->image, self->imageGlass})
                if (part) part->color.a = 1 - f;
        },
        {}, [self = Ref(this)] { self->deactivate(); }));
}

void BubbleShape::describe(Description& values) const
{
    values("color", colorIndex);
    values("powerup", int(powerupType));
    values("state", int(moveState));
}
