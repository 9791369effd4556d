/*
 * Flies one ball from shot to rest. launch switches the body on and pushes it; each frame of the
 * flight then sets drag, gravity and wind by whether ground lies below, mixes the loops and looks
 * for the end. moveState steers this, and changeMoveState clears loops and wind when a flight is
 * left, so a new way out of a flight has to go through it. Rest, the cup and the limits are
 * reported to gameDelegate. Balls are pooled: prepareBall readies one for each use, and
 * gameDelegate and audioModel must be set before launch.
 */
#include "games/golf/course/GolfBall.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Layers.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Log.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfBallSpawner.hpp"
#include "games/golf/course/GolfCamera.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/DeviceMonitor.hpp"

using engine::clamp01;
using engine::lerp;
using engine::Time;

// How far a value has come from the first to the second of a range, which may fall.
static float share(float value, engine::Vec2 range) { return clamp01((value - range.x) / (range.y - range.x)); }

// ---- from the pool, and back

void GolfBall::created()
{
    rigidBody = object().getBelow<engine::Body>(true);
    showTrail(false);
}

void GolfBall::enabled() { transform().setLocalScale(1); }

// reset comes first, as it puts the scale back to 1 and colours the ball by its former index; the
// size and the new index then replace both.
GolfBall& GolfBall::prepareBall(engine::SceneObject& object, Vec2 size, int colorIndex)
{
    GolfBall& ball = object.need<GolfBall>();
    ball.reset();
    ball.scaleToSize(size);
    ball.setColorIndex(colorIndex);
    return ball;
}

void GolfBall::reset()
{
    transform().setLocalScale(1);
    transform().setAngles({0, 0, 0});
    image->transform().setLocalAngles({0, 0, 0});
    // Written directly, not through changeMoveState, so the loops of a running flight go on;
    // deactivate is what stops them.
    moveState = MoveState::Inactive;
    moveStateTime = 0;
    drumsActive = false;
    stand();
    body().drag = linearDragAir;
    body().angularDrag = angularDragMin;
    body().constantForce = Vec2(0);
    setColor();
    showTrail(false);
    object().name = "ball " + std::to_string(NameIndex);
    ++*NameIndex;
}

// The radius is half the image's width before the ball's own scale is applied: a width of 4 and a
// size of 1 give a radius of 2 and a targetScale of 0.25. The width must not be zero.
void GolfBall::scaleToSize(Vec2 size)
{
    const float width = image->bounds().width * image->transform().localScale().x;
    circleCollider->radius = width / 2;
    targetScale = {size.x / width, size.y / width, 1};
    transform().setLocalScale(targetScale);
}

void GolfBall::deactivate()
{
    // What the ball carried moves up to the ball's parent, so that it doesn't stay below a ball
    // that will be used again.
    if (powerupObj) {
        powerupObj->transform().setParent(transform().parent());
        powerupObj->setActive(false);
        powerupObj = nullptr;
    }
    stopLoops();
    showTrail(false);
    object().setActive(false);
}

// The twin comes fresh from spawnBall: Inactive, its body off and no speed taken over, so it stays
// put until it is launched. Null when the pool yields no object.
GolfBall* GolfBall::copyBall(const GolfBall& ball)
{
    GolfBall* twin = GolfBallSpawner::instance.get()->spawnBall(ball.gameDelegate, ball.audioModel);
    if (!twin) return nullptr;
    twin->transform().setParent(ball.transform().parent());
    twin->transform().setPosition(ball.transform().position());
    twin->killMin = ball.killMin;
    twin->killMax = ball.killMax;
    twin->setColorIndex(ball.ballColorIndex);
    return twin;
}

// ---- colour

void GolfBall::setColorIndex(int index)
{
    // 0 to 5 are colours; 6, a negative index or any other gives the white ball with index 0.
    // lastBallColor moves along, or update would see a change and turn the ball into a CustomColor
    // one.
    const bool isCustom = index >= 0 && index < GolfBallColorMax;
    ballType = isCustom ? BallType::CustomColor : BallType::Default;
    ballColorIndex = lastBallColor = isCustom ? index : 0;
    setColor();
}

void GolfBall::setColor()
{
    color = Colors::white();
    if (ballType != BallType::Default) {
        // ballColors and allTrails both need an entry for this index, since at() throws beyond the
        // end.
        color = ballColors.at(std::size_t(ballColorIndex));
        if (trail) trail->setActive(false);
        trail = allTrails.at(std::size_t(ballColorIndex));
        trail->setActive(true);
    }
    image->color = color;
}

void GolfBall::showTrail(bool isOn)
{
    if (!trail) return;
    auto& line = trail->need<engine::TrailRenderer>();
    line.isEmitting = isOn;
    // Otherwise the line could run on from where the last flight ended to where this one begins.
    if (isOn) line.clear();
}

// ---- states

bool GolfBall::changeMoveState(MoveState next)
{
    // Leaving is handled before entering, so a ball launched while still in flight stops its old
    // loops and then starts new ones. The place and time kept here are where computeEffectiveVel
    // measures from next.
    if (moveState == MoveState::InFlight) {
        lastPos = transform().position();
        lastPosTime = Time::scene();
        stopLoops();
        body().constantForce = Vec2(0);
        nearGround = true;
    }
    if (next == MoveState::InFlight) {
        resetVelTime = 0;
        nearGround = false;
        body().constantForce = windForce;
        body().drag = linearDragAir;
        body().angularDrag = angularDragMin;
        body().gravityScale = gravityScaleAir;
        // The streak sound lasts one flight, since the exchange reads the flag and clears it. Both
        // loops start at volume 0, and updateLoops turns up the one that fits.
        const bool hasDrums = std::exchange(drumsActive, false);
        for (const Sound& loop : {hasDrums ? audioModel->ballRollingStreak : audioModel->ballRolling,
                                  hasDrums ? audioModel->ballInFlightStreak : audioModel->ballInFlight}) {
            audioModel->PlayLoop(loop, false);
            audioModel->SetLoopVolume(loop, 0);
        }
    }
    moveState = next;
    moveStateTime = 0;
    return true;
}

void GolfBall::stopLoops()
{
    // GolfBallSpawner::init also puts away balls that may not have been given a model yet.
    if (!audioModel) return;
    for (const Sound& loop : {audioModel->ballRolling, audioModel->ballInFlight, audioModel->ballRollingStreak,
                              audioModel->ballInFlightStreak})
        audioModel->StopLoop(loop, false);
}

// At rest it takes no part in the physics: whenever the next shot comes, it finds a fresh world, and the same pull
// sends the ball to the same spot.
void GolfBall::stand() { body().setEnabled(false); }

// The state changes first, so the drag and gravity of the air are set before the push. Half power
// gives a force of 1700 between 400 and 3000, times the length of dir, which should therefore be
// 1. The torque is negative for a shot to the right and positive for one to the left or straight
// up.
void GolfBall::launch(Vec3 dir, float forcePct)
{
    changeMoveState(MoveState::InFlight);
    DeviceMonitor::highFPS();
    body().setEnabled(true);
    body().addForce(Vec2(dir) * lerp(fireSpeedMin, fireSpeedMax, forcePct));
    const float torque = lerp(fireTorqueMin, fireTorqueMax, forcePct);
    body().addTorque(dir.x > 0 ? -torque : torque);
    showTrail(true);
}

// Passing through Teleporting ends a running flight, so its loops and wind are off and its last
// place is noted before the ball moves. The call leaves the ball Ready, with its body off.
void GolfBall::teleport(Vec3 position)
{
    changeMoveState(MoveState::Teleporting);
    DeviceMonitor::highFPS();
    returnToScale(false, 0, false);
    showTrail(false);
    transform().setAngles({0, 0, 0}); // or the next shot would round by how far it has rolled
    transform().setPosition(position);
    stand();
    changeMoveState(MoveState::Ready);
}

// teleport leaves the body off and the state Ready, and lieInHole changes both. Unlike
// enteredHole, this reports nothing to gameDelegate.
void GolfBall::dropInto(Vec3 position)
{
    teleport(position);
    lieInHole();
}

void GolfBall::place(Vec3 position)
{
    changeMoveState(MoveState::Inactive);
    stand();
    transform().setPosition(position);
}

void GolfBall::setOnTee(bool) { changeMoveState(MoveState::Ready); }

// The animated way reads only the x of both scales, so it suits a targetScale with equal x and y.
void GolfBall::returnToScale(bool animated, float delay, bool bouncy)
{
    if (!animated) return transform().setLocalScale(targetScale);
    start(Anims::scale(transform(), transform().localScale().x, targetScale.x, bouncy ? 1 : 0.3f, delay,
                       bouncy ? Anims::Modes::Spring : Anims::Modes::EaseOut));
}

// The body stays on, so the ball can still settle in the cup. As the state is no longer InFlight,
// neither the limits nor the check for rest apply to it any more.
void GolfBall::lieInHole()
{
    changeMoveState(MoveState::InHole);
    body().setEnabled(true);
    body().gravityScale = gravityScaleGround;
    body().angularDrag = angularDragHole;
    body().drag = linearDragHole;
}

// The state is InHole before gameDelegate hears of it, so whatever it does with the ball then
// isn't overwritten here.
void GolfBall::enteredHole()
{
    lieInHole();
    gameDelegate->ballEnteredHole(*this);
}

void GolfBall::enteredKillZone() { gameDelegate->killBall(*this, nearGround); }

// Until this is called the limits span the whole float range. reset leaves them alone, so a ball
// from the pool keeps those of its last use until new ones are set.
void GolfBall::setKillLimits(float minX, float minY, float maxX, float maxY)
{
    killMin = {minX, minY};
    killMax = {maxX, maxY};
}

bool GolfBall::isOutOfBounds() const
{
    const Vec3 at = transform().position();
    return at.x < killMin.x || at.x > killMax.x || at.y < killMin.y || at.y > killMax.y;
}

// ---- every frame

void GolfBall::update()
{
    moveStateTime += Time::delta();
    // Catches an index written straight into the public field; setColorIndex keeps the two equal
    // and doesn't come through here.
    if (ballColorIndex != lastBallColor) {
        lastBallColor = ballColorIndex;
        ballType = BallType::CustomColor;
        setColor();
    }
    if (moveState == MoveState::InFlight)
        updateFlight();
    else
        updateShadow();
}

void GolfBall::updateFlight()
{
    DeviceMonitor::highFPS();
    // Nothing may follow the call, as gameDelegate may have put the ball away by then. A ball
    // exactly on a limit is still in.
    if (isOutOfBounds()) return gameDelegate->killBall(*this, nearGround);
    const Vec2 velocity = body().velocity();
    updateFlightFriction(velocity);
    updateShadow();
    if (moveStateTime <= Time::delta()) return void(resetVelTime = 0); // the shot acts in the next step
    updateLoops(velocity);
    if (!hasComeToRest(velocity)) return;
    // The ball is at rest and Ready before gameDelegate is told, so that it can be moved or
    // launched from within ballStopped.
    stand();
    changeMoveState(MoveState::Ready);
    gameDelegate->ballStopped(*this);
}

// Takes the part along the normal out of the velocity: on level ground, normal (0, 1), a velocity
// of (3, -4) leaves (3, 0) and so a speed of 3. The normal must have length 1.
float GolfBall::alongGround(Vec2 velocity) const
{
    return length(velocity - groundNormal * dot(Vec3(velocity, 0), Vec3(groundNormal, 0)));
}

void GolfBall::updateFlightFriction(Vec2 velocity)
{
    // Looks straight down from the ball's position, so ground beside or above it doesn't count as
    // near.
    const auto ground = engine::Physics::rayCast(transform().position(), {0, -1}, groundCheckDist,
                                                 std::uint32_t(LayerModel::MaskIn(engine::Layer::Default)));
    nearGround = ground.has_value();
    if (!nearGround) {
        body().drag = linearDragAir;
        body().angularDrag = angularDragMin;
        body().constantForce = windForce;
        body().gravityScale = gravityScaleAir;
        return;
    }
    groundNormal = ground->normal;
    // The time runs from the launch, not from the landing: with the default values the drag is 5
    // up to 5.5 seconds and 20 at 6.5.
    body().drag = linearDragGround + brakeGrowth * std::max(moveStateTime - brakeStart, 0.f);
    body().gravityScale = gravityScaleGround;
    // Level ground and a speed of 0.5 or less add up to 5 + 2 + 1 = 8. A normal with y at 0.975 or
    // below and a speed of 2 or more leave just the 1.
    body().angularDrag = lerp(angularDragSlope.x, angularDragSlope.y, share(groundNormal.y, angularSlopeRange)) +
                         lerp(angularDragVel.x, angularDragVel.y, share(alongGround(velocity), angularVelRange)) +
                         angularDragMin;
    // Wind acts in the air alone; on the ground it could keep the ball from coming to rest.
    body().constantForce = Vec2(0);
}

void GolfBall::updateLoops(Vec2 velocity)
{
    // Rolling at 12.5 gives (12.5 - 5) / 15 = 0.5. One of the two volumes is always 0. Plain and
    // streak loops get the same value, since just the pair started at launch is playing.
    const float rolling = nearGround ? share(alongGround(velocity), {groundVelMin, groundVelMax}) : 0;
    const float flying = nearGround ? 0 : share(length(velocity), {airVelMin, airVelMax});
    for (const Sound& loop : {audioModel->ballRolling, audioModel->ballRollingStreak})
        audioModel->SetLoopVolume(loop, rolling);
    for (const Sound& loop : {audioModel->ballInFlight, audioModel->ballInFlightStreak})
        audioModel->SetLoopVolume(loop, flying);
}

bool GolfBall::hasComeToRest(Vec2 velocity)
{
    // In the air the whole speed has to pass the stricter limit too. One frame above any limit
    // starts the wait anew, so a ball that is slow for a moment at the top of its arc isn't taken
    // to rest.
    const float speed = length(velocity), along = nearGround ? alongGround(velocity) : speed;
    if (along < resetVelMin && speed < bounceVelMin && std::abs(body().angularVelocity()) < resetAngVelMin)
        resetVelTime += Time::delta();
    else
        resetVelTime = 0;
    return resetVelTime > resetVelTimeMax;
}

void GolfBall::updateShadow()
{
    const GolfCamera* camera = GolfCamera::instance->get();
    if (!shadow || !camera) return;
    // 0 is the bottom of the screen and 1 the top. The default range has 0.45 at both ends, so the
    // height makes no difference until they are set apart.
    const float height = camera->worldPosToScreen(transform().position()).y / engine::Screen::height();
    shadow->color.a = lerp(shadowAlphaRange.x, shadowAlphaRange.y, share(height, shadowAlphaHeight));
}

void GolfBall::disableShadow() { shadow->color = Colors::black(0); }

// Each call moves the reference, so two callers would shorten each other's way. A second call at
// the same scene time has no time to divide by and gets the body's velocity instead.
engine::Vec2 GolfBall::computeEffectiveVel()
{
    const Vec3 at = transform().position();
    const float now = Time::scene(), passed = now - lastPosTime;
    const Vec2 way(at - lastPos);
    lastPos = at;
    lastPosTime = now;
    return passed < std::numeric_limits<float>::denorm_min() ? body().velocity() : way / passed;
}

// ---- bounces

void GolfBall::touched(const engine::Contact& contact)
{
    const float speed = length(contact.velocity);
    if (speed <= collisionBounceVel) return;
    if (contact.points().empty()) return engine::Log::warning("The ball has hit something without a point of contact");
    // With the default values a speed of 10 is still small, 15 is medium and 25 large. The number
    // picks the sound and the effect, and goes to gameDelegate as well.
    const int size = speed > collisionBounceVelLarge ? 2 : speed > collisionBounceVelSmall ? 1 : 0;
    if (!gameDelegate) return;
    // Only the sound depends on this answer; the effect and the report follow either way.
    if (gameDelegate->ballAudioActive(*this)) {
        const Sounds* sounds[] = {&audioModel->ballBouncedSM, &audioModel->ballBouncedMD, &audioModel->ballBouncedLG};
        audioModel->Play(*sounds[size]);
    }
    GolfBallSpawner::instance.get()->spawnGrassBounceFX(Vec3(contact.points()[0], 0), contact.normal, size);
    gameDelegate->ballBounced(*this, size);
}

void GolfBall::describe(engine::Description& values) const
{
    values("state", int(moveState));
    values("x", transform().position().x);
    values("y", transform().position().y);
    values("nearGround", nearGround);
}
