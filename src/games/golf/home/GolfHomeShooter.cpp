/*
 * Shoots pooled balls at random intervals. update() waits for the time, shootBall() resets and
 * launches a ball in the chosen colour, and a zone that it enters switches it off again.
 */
#include "games/golf/home/GolfHomeShooter.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"

static float between(engine::Vec2 range) { return engine::Random::local().range(range.x, range.y); }

void GolfHomeShooter::started()
{
    templatePool = TemplatePool(ballParent);
    for (const auto& ball : ballTemplateList) templatePool.warmup(ball, templatePoolSize);
}

void GolfHomeShooter::update()
{
    if (engine::Time::scene() > nextShotTime) shootBall();
}

void GolfHomeShooter::shootBall()
{
    // Set before the pool is asked, so that a pool without a free ball costs one shot and isn't
    // asked again every frame.
    nextShotTime = engine::Time::scene() + between(shotDelay);
    const int which = engine::Random::local().range(0, int(ballTemplateList.size()));
    engine::SceneObject* ball = templatePool.getInstance(ballTemplateList.at(std::size_t(which)));
    if (!ball) return;
    ball->transform().setParent(ballParent.get());
    ball->transform().setPosition(ballTee->position());
    engine::Body& body = ball->need<engine::Body>();
    // A ball from the pool may still have the speed and spin of its last flight.
    body.setVelocity(Vec2(0));
    body.setAngularVelocity(0);
    const float power = between(shotPower), angle = engine::radians(between(shotAngle));
    // A power of 2000 at 60 degrees is a force of about (1000, 1732).
    body.addForce(Vec2(std::cos(angle), std::sin(angle)) * power);
    body.addTorque(between(shotTorque));
    if (auto* look = ball->getBelow<GolfBallDecoy>()) look->setColorIndex(selectedBall);
}

void GolfBallDecoy::setColorIndex(int colorIndex)
{
    if (colorIndex < 0 || colorIndex >= int(colors.size())) return;
    // Comes before the new trail goes on, so that choosing the same colour again ends with its
    // trail on.
    trails[std::size_t(activeIndex)]->setActive(false);
    activeIndex = colorIndex;
    sprite->color = colors[std::size_t(colorIndex)];
    engine::SceneObject& trail = *trails[std::size_t(colorIndex)];
    trail.setActive(true);
    if (auto* line = trail.get<engine::TrailRenderer>()) line->clear(); // none from where it was last
}

void GolfHomeTrigger::triggerEntered(engine::Collider& other)
{
    if (GolfBallDecoy* ball = other.object().get<GolfBallDecoy>()) doAction(*ball);
}
