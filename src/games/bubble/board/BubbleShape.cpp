#include "games/bubble/board/BubbleShape.hpp"
#include "core/helpers/ColorController.hpp"
#include "core/helpers/Layers.hpp"
#include "engine/base/Description.hpp"
#include "engine/scene/Time.hpp"
#include "games/bubble/board/BubbleGameGrid.hpp"
#include "games/bubble/board/BubbleSpawnerView.hpp"
#include "games/bubble/board/BubbleTemplates.hpp"
#include "games/bubble/board/FX.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/DeviceMonitor.hpp"

using namespace engine;
using Modes = Anims::Modes;

// ---- look

BubbleShape& BubbleShape::copyBubble() const
{
    BubbleShape& twin = BubbleSpawnerView::instance()->spawnBubble(colorIndex);
    twin.transform().setParent(transform().parent());
    twin.transform().setPosition(transform().position());
    twin.lastStartPos = lastStartPos;
    twin.lastHitPos = lastHitPos;
    twin.hitOnLastMove = hitOnLastMove;
    twin.fireVel = fireVel;
    twin.lastFireSpeed = lastFireSpeed;
    return twin;
}

void BubbleShape::reset()
{
    bounces = 0;
    transform().setParent(nullptr);
    transform().setLocalScale(1);
    transform().setLocalAngles({0, 0, 0});
    image->transform().setLocalAngles({0, 0, 0});
    circleCollider->setEnabled(true);
    hitOnLastMove = false;
    attachTrail();
    disableTrail();
    image->sortingLayer = "default";
    trail->sortingLayer = "fx_under";
    trail->order = 2;
    nudges.clear();
    enter(MoveState::Static);
}

void BubbleShape::scaleToSize(Vec2 size)
{
    const float width = image->bounds().width;
    circleCollider->radius = width / 2;
    targetScale = {size.x / width, size.y / width, 1};
    returnToScale();
}

void BubbleShape::growToScale(float delay, bool bouncy)
{
    start(Anims::scale(transform(), transform().localScale().x, targetScale.x, bouncy ? 1 : 0.3f, delay,
                       bouncy ? Modes::Spring : Modes::EaseOut));
}

void BubbleShape::setAlpha(float alpha)
{
    for (SpriteRenderer* part : object().allBelow<SpriteRenderer>(true)) part->color.a = alpha;
}

void BubbleShape::setColor(int index)
{
    colorIndex = index;
    color = ColorController::keyColor(index);
    setAlpha(1);
    auto& keys = trail->gradient.colors;
    if (powerupType != PowerupType::Rainbow) keys.front().color = keys.back().color = color.withAlpha(0);
}

void BubbleShape::setPowerup(PowerupType type, SceneObject* overlay)
{
    powerupType = type;
    powerupConsumed = false;
    powerupObj = overlay;
    if (type == PowerupType::Rainbow) image->sprite = Sprite::find("bubble/rainbow");
}

void BubbleShape::consumeRainbow(int newColorIndex)
{
    powerupConsumed = true;
    setColor(newColorIndex);
    image->sprite = Sprite::find(bubbleColors[newColorIndex].sprite);
}

void BubbleShape::attachTrail()
{
    Transform& at = trail->transform();
    if (at.parent() != &transform()) at.setParent(&transform());
    at.setLocalPosition({0, 0, 0});
    at.setLocalScale(1);
}

void BubbleShape::raise()
{
    image->sortingLayer = trail->sortingLayer = "fx_over";
    trail->order = image->order - 1;
    trail->object().setActive(true);
}

void BubbleShape::deactivate()
{
    if (powerupObj) {
        powerupObj->transform().setParent(transform().parent());
        powerupObj->setActive(false);
        powerupObj = nullptr;
    }
    object().setActive(false);
}

// ---- states

// Pushes go on while it moves to another cell.
void BubbleShape::enter(MoveState toState)
{
    if (moveState == MoveState::Nudging && toState != MoveState::MoveShift && toState != MoveState::MoveToGrid)
        stopNudge();
    moveState = toState;
    moveStateTime = 0;
}

void BubbleShape::update()
{
    moveOn();
    if (bubbleGlow) bubbleGlow->transform().setPosition(transform().position());
}

void BubbleShape::moveOn()
{
    using enum MoveState;
    moveStateTime += Time::delta();
    if (moveState == Dropping) return updateDropping();
    if (moveState == Firing) return updateFiring();
    if (moveState == Nudging) return updateNudges();
    if (moveState == Static) return;
    moveState == MoveShift ? updateMoveShift() : updateMoveToGrid();
    if (!nudges.empty()) transform().setPosition(transform().position() + advanceNudges());
}

void BubbleShape::place(Vec3 pos)
{
    enter(MoveState::Static);
    transform().setPosition(pos);
}

Routine BubbleShape::delayedMoveShif(Vec3 pos, float delay)
{
    constexpr float speed = 500;
    co_await seconds(delay);
    enter(MoveState::MoveShift);
    DeviceMonitor::highFPS();
    returnToScale();
    disableTrail();
    moveStateTarget = pos;
    moveStateStart = transform().position();
    moveTimeTarget = length(moveStateTarget - moveStateStart) / speed;
}

// ---- the shot

void BubbleShape::fire(Vec3 dir)
{
    enter(MoveState::Firing);
    DeviceMonitor::highFPS();
    fireVel = dir;
    scaleStart = transform().localScale();
    trail->object().setActive(true);
    disableCollision();
}

void BubbleShape::stopFiring()
{
    enter(MoveState::Static);
    trail->transform().setParent(transform().parent()); // it stays where it is while the bubble snaps on
    start(Anims::delay(trail->fadeTime, [self = Ref(this)] {
        self->attachTrail();
        self->disableTrail();
    }));
    circleCollider->setEnabled(true);
}

// A little less than what is seen, so that it slips past neighbours.
float BubbleShape::flightRadius() const
{
    constexpr float solidPart = 0.5f;
    return solidPart * circleCollider->radius * transform().localScale().x;
}

void BubbleShape::updateFiring()
{
    constexpr int mostCasts = 8; // in a frame
    constexpr float slowest = 1500, fastest = 5000;
    constexpr float shrinkTime = 0.2f, speedTime = 0.5f; // to its smallest size, to its highest speed
    DeviceMonitor::highFPS();
    lastStartPos = transform().position();
    hitOnLastMove = false;
    transform().setLocalScale(lerp(scaleStart, scaleStart * scaleFire, clamp01(moveStateTime / shrinkTime)));
    lastFireSpeed = lerp(slowest, fastest, clamp01(moveStateTime / speedTime));
    fireVel = normalized(fireVel);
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
    constexpr float shortOf = 2; // what it hits
    lastHitPos = Vec3(hit.center, from.z);
    const float way = length(hit.center - Vec2(transform().position())) - shortOf;
    transform().setPosition(way > 0 ? from + fireVel * way : from);
    if (way > 0) left -= way;
    auto* other = hit.collider->object().get<BubbleShape>();
    hitOnLastMove = other;
    if (other || hit.collider->bounciness <= 0) {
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
    constexpr float speed = 500; // at the end
    enter(MoveState::MoveToGrid);
    DeviceMonitor::highFPS();
    returnToScale();
    moveStateStart = lastStartPos;
    moveStateMid = hitOnLastMove ? lastHitPos : lastStartPos;
    moveStateTarget = pos;
    transform().setPosition(moveStateStart);
    const float pace = 2 / (lastFireSpeed + speed) * speedScale;
    moveMidTimeTarget = length(moveStateMid - moveStateStart) * pace;
    moveTimeTarget = length(moveStateTarget - moveStateMid) * pace;
}

void BubbleShape::updateMoveToGrid()
{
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
    if (nudges.empty())
        enter(MoveState::Static);
    else
        nudgePosStart = transform().position();
}

// ---- falling

void BubbleShape::drop()
{
    dropVel = sumNudges();
    enter(MoveState::Dropping);
    DeviceMonitor::highFPS();
    trail->object().setActive(true);
    disableCollision();
}

void BubbleShape::updateDropping()
{
    constexpr float spin = 500, gravity = 1000;
    const float step = Time::delta();
    image->transform().setLocalAngles({0, 0, repeated(image->transform().localAngles().z + spin * step, 360)});
    const Vec3 from = transform().position();
    dropVel.y -= gravity * step;
    const Vec3 way = dropVel * step;
    transform().setPosition(from + way);
    if (transform().position().y >= BubbleGameGrid::dropBubbleKillPlane) return bounceWhileDropping(from, way);
    FX::instance()->spawnDropAnim(colorIndex, transform().position());
    gameDelegate->killShape(*this);
}

void BubbleShape::bounceWhileDropping(Vec3 from, Vec3 way)
{
    const float radius = circleCollider->radius * transform().localScale().x;
    const auto hit = Physics::circleCast(Vec2(from), radius, Vec2(way), length(way), Layers::MaskIn(Layers::Boundary));
    if (!hit) return;
    const Vec3 normal(hit->normal, 0);
    const float into = dot(dropVel, normal);
    if (hit->collider->bounciness <= 0 || into >= 0) return;
    transform().setPosition({hit->center, from.z});
    dropVel += normal * (into * hit->collider->bounciness * -2);
}

// ---- nudges

// On its way to another cell it takes several; at rest a new one takes the place of the last.
void BubbleShape::addNudge(Vec3 pos, int depth, bool bomb, float delay)
{
    constexpr std::size_t most = 4;
    constexpr float farthest = 3, delayPerDepth = 0.02f;
    if (depth <= 0 || nudges.size() == most) return;
    if (moveState == MoveState::Static || moveState == MoveState::Nudging) enter(MoveState::Nudging);
    if (nudges.empty()) nudgePosStart = transform().position();
    const float rings = float(depth - 1);
    nudges.push_back({pos, 1 - clamp01(rings / farthest), -(rings * delayPerDepth + delay), bomb});
}

void BubbleShape::stopNudge()
{
    if (!nudges.empty()) transform().setPosition(nudgePosStart);
    nudges.clear();
}

Vec3 BubbleShape::sumNudges() const
{
    constexpr float speed = 500;
    Vec3 sum{0};
    for (const BubbleNudge& nudge : nudges)
        sum += normalized(transform().position() - nudge.nudgeSource) * (speed * nudge.nudgePower);
    return sum;
}

// How far the pushes have the bubble out of its place.
Vec3 BubbleShape::advanceNudges()
{
    constexpr float time = 0.3f;
    for (BubbleNudge& nudge : nudges) nudge.nudgeTime += Time::delta();
    std::erase_if(nudges, [](const BubbleNudge& nudge) { return nudge.nudgeTime >= time; });
    Vec3 sum{0};
    for (const BubbleNudge& nudge : nudges) {
        const float farthest = nudge.bombNudge ? lerp(5.f, 30.f, nudge.nudgePower) : lerp(1.f, 15.f, nudge.nudgePower);
        const float f = Anims::getPct(std::max(nudge.nudgeTime, 0.f), time, Modes::EaseOut);
        sum += normalized(nudgePosStart - nudge.nudgeSource) * (farthest * (f < 0.5f ? 2 * f : 2 * (1 - f)));
    }
    return sum;
}

void BubbleShape::updateNudges()
{
    transform().setPosition(nudgePosStart + advanceNudges());
    if (nudges.empty()) enter(MoveState::Static);
}

// ---- the end

void BubbleShape::pop()
{
    constexpr float time = 0.25f;
    FX& fx = *FX::instance();
    const Vec3 here = transform().position();
    if (powerupType == PowerupType::Rainbow || !fx.spawnPowerupAnim(int(powerupType), here))
        powerupType == PowerupType::Bomb ? fx.spawnBombAnim(here) : fx.spawnPopAnim(colorIndex, here);
    disableCollision();
    start(Anims::interp(
        time, 0, Modes::Linear,
        [self = Ref(this), size = transform().localScale().x](float f) {
            self->transform().setLocalScale(size * (1 - f / 2));
            self->setAlpha(1 - f);
        },
        {}, [self = Ref(this)] { self->deactivate(); }));
}

void BubbleShape::describe(Description& values) const
{
    values("color", colorIndex);
    values("powerup", int(powerupType));
    values("state", int(moveState));
}
