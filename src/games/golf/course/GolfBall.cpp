#include "games/golf/course/GolfBall.hpp"
#include "core/helpers/Layers.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfBallColors.hpp"
#include "games/golf/course/GolfBallSpawner.hpp"
#include "games/golf/course/GolfCamera.hpp"
#include "services/DeviceMonitor.hpp"

using engine::clamp01;
using engine::lerp;
using engine::Time;

// Most numbers here were found by trying: shots carry as far as the holes are long, and balls lie still on gentle
// slopes.
static constexpr float gravityInAir = 2.5f, gravityOnGround = 3;

// How far a value has come from the first to the second of a range, which may fall.
static float share(float value, engine::Vec2 range) { return clamp01((value - range.x) / (range.y - range.x)); }

// ---- from the pool, and back

void GolfBall::reset(int colorIndex)
{
    transform().setAngles({0, 0, 0});
    image->transform().setLocalAngles({0, 0, 0});
    image->color = golfBallColor(colorIndex);
    trail->color = golfTrailColor(colorIndex);
    moveState = MoveState::Inactive;
    drumsActive = false;
    stand();
    object().name = "ball " + std::to_string(NameIndex);
    ++*NameIndex;
}

void GolfBall::deactivate()
{
    stand();
    trail->isEmitting = false;
    object().setActive(false);
}

// At rest it takes no part in the physics: whenever the next shot comes, it finds a fresh world, and the same pull
// sends the ball to the same spot.
void GolfBall::stand()
{
    stopLoops();
    body().setEnabled(false);
}

void GolfBall::stopLoops()
{
    for (const Sound& loop : {audioModel->ballRolling, audioModel->ballInFlight, audioModel->ballRollingStreak,
                              audioModel->ballInFlightStreak})
        audioModel->StopLoop(loop, false);
}

// ---- on its way

void GolfBall::launch(Vec3 dir, float forcePct)
{
    moveState = MoveState::InFlight;
    moveStateTime = 0;
    const bool hasDrums = std::exchange(drumsActive, false);
    for (const Sound& loop : {hasDrums ? audioModel->ballRollingStreak : audioModel->ballRolling,
                              hasDrums ? audioModel->ballInFlightStreak : audioModel->ballInFlight}) {
        audioModel->PlayLoop(loop, false);
        audioModel->SetLoopVolume(loop, 0);
    }
    hold(0, 1, gravityInAir);
    body().setEnabled(true);
    body().addForce(Vec2(dir) * lerp(400.f, 3000.f, forcePct));
    const float torque = lerp(160.f, 1200.f, forcePct);
    body().addTorque(dir.x > 0 ? -torque : torque);
    trail->isEmitting = true;
    trail->clear();
}

// What air, ground and cup do to it.
void GolfBall::hold(float drag, float angularDrag, float gravity)
{
    body().drag = drag;
    body().angularDrag = angularDrag;
    body().gravityScale = gravity;
}

void GolfBall::teleport(Vec3 position)
{
    DeviceMonitor::highFPS();
    trail->isEmitting = false;
    transform().setAngles({0, 0, 0}); // or the next shot would round by how far it has rolled
    transform().setPosition(position);
    stand();
    moveState = MoveState::Ready;
}

void GolfBall::dropInto(Vec3 position)
{
    teleport(position);
    lieInHole();
}

void GolfBall::lieInHole()
{
    stopLoops();
    moveState = MoveState::InHole;
    body().setEnabled(true);
    hold(5, 5, gravityOnGround);
}

void GolfBall::enteredHole()
{
    lieInHole();
    gameDelegate->ballEnteredHole(*this);
}

void GolfBall::setKillLimits(Vec2 min, Vec2 max)
{
    killMin = min;
    killMax = max;
}

bool GolfBall::isOutOfBounds() const
{
    const Vec3 at = transform().position();
    return at.x < killMin.x || at.x > killMax.x || at.y < killMin.y || at.y > killMax.y;
}

// ---- every frame

void GolfBall::update()
{
    if (moveState == MoveState::InFlight)
        updateFlight();
    else
        updateShadow();
}

void GolfBall::updateFlight()
{
    DeviceMonitor::highFPS();
    moveStateTime += Time::delta();
    if (isOutOfBounds()) return gameDelegate->killBall(*this);
    const Vec2 velocity = body().velocity();
    updateFlightFriction(velocity);
    updateShadow();
    if (moveStateTime <= Time::delta()) return void(resetVelTime = 0); // the shot acts in the next step
    updateLoops(velocity);
    if (!hasComeToRest(velocity)) return;
    stand();
    moveState = MoveState::Ready;
    gameDelegate->ballStopped(*this);
}

float GolfBall::alongGround(Vec2 velocity) const
{
    return length(velocity - groundNormal * dot(Vec3(velocity, 0), Vec3(groundNormal, 0)));
}

void GolfBall::updateFlightFriction(Vec2 velocity)
{
    const auto ground = engine::Physics::rayCast(transform().position(), {0, -1}, 1.3f,
                                                 std::uint32_t(LayerModel::MaskIn(engine::Layer::Default)));
    nearGround = ground.has_value();
    if (!nearGround) return hold(0, 1, gravityInAir);
    groundNormal = ground->normal;
    // Some slopes would keep a ball rolling for half a minute: after a while the grass holds it ever more.
    constexpr float brakeStart = 5.5f, brakeGrowth = 15;
    const float drag = 0.3f + brakeGrowth * std::max(moveStateTime - brakeStart, 0.f);
    // It turns harder the leveller the ground is, and the slower it rolls.
    const float level = 8 * share(groundNormal.y, {0.985f, 1}), slow = 5 * share(alongGround(velocity), {4, 1});
    hold(drag, level + slow + 1, gravityOnGround);
}

void GolfBall::updateLoops(Vec2 velocity)
{
    const float rolling = nearGround ? share(alongGround(velocity), {5, 20}) : 0;
    const float flying = nearGround ? 0 : share(length(velocity), {1, 50});
    for (const Sound& loop : {audioModel->ballRolling, audioModel->ballRollingStreak})
        audioModel->SetLoopVolume(loop, rolling);
    for (const Sound& loop : {audioModel->ballInFlight, audioModel->ballInFlightStreak})
        audioModel->SetLoopVolume(loop, flying);
}

bool GolfBall::hasComeToRest(Vec2 velocity)
{
    constexpr float slowAlong = 1.2f, slow = 1.5f, slowTurn = 110, longEnough = 0.6f;
    const float speed = length(velocity), along = nearGround ? alongGround(velocity) : speed;
    const bool isSlow = along < slowAlong && speed < slow && std::abs(body().angularVelocity()) < slowTurn;
    resetVelTime = isSlow ? resetVelTime + Time::delta() : 0;
    return resetVelTime > longEnough;
}

// None high up in the air.
void GolfBall::updateShadow()
{
    const float seenAt = GolfCamera::instance.get()->worldPosToScreen(transform().position()).y;
    shadow->color.a = lerp(0.45f, 0.f, share(seenAt / engine::Screen::height(), {0.3f, 0.5f}));
}

// ---- bounces

void GolfBall::touched(const engine::Contact& contact)
{
    const float speed = length(contact.velocity);
    if (speed <= 2) return;
    if (contact.points().empty()) return engine::Log::warning("The ball has hit something without a point of contact");
    const int size = speed > 20 ? 2 : speed > 10 ? 1 : 0;
    if (gameDelegate->ballAudioActive(*this)) {
        const Sounds* sounds[] = {&audioModel->ballBouncedSM, &audioModel->ballBouncedMD, &audioModel->ballBouncedLG};
        audioModel->Play(*sounds[size]);
    }
    GolfBallSpawner::instance.get()->spawnGrassBounceFX(Vec3(contact.points()[0], 0), contact.normal, size);
}

void GolfBall::describe(engine::Description& values) const
{
    values("state", int(moveState));
    values("x", transform().position().x);
    values("y", transform().position().y);
    values("nearGround", nearGround);
}
