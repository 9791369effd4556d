#include "games/golf/home/GolfHomeShooter.hpp"
#include "engine/base/Random.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/golf/course/GolfBallColors.hpp"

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
    nextShotTime = engine::Time::scene() + between(shotDelay);
    const int which = engine::Random::local().range(0, int(ballTemplateList.size()));
    engine::SceneObject& ball = *templatePool.getInstance(ballTemplateList.at(std::size_t(which)));
    ball.transform().setPosition(ballTee->position());
    engine::Body& body = ball.need<engine::Body>();
    body.setVelocity(Vec2(0));
    body.setAngularVelocity(0);
    const float power = between(shotPower), angle = engine::radians(between(shotAngle));
    body.addForce(Vec2(std::cos(angle), std::sin(angle)) * power);
    body.addTorque(between(shotTorque));
    ball.need<GolfBallDecoy>().setColorIndex(chosenGolfBall());
}

void GolfBallDecoy::setColorIndex(int colorIndex)
{
    sprite->color = trail->color = golfBallColor(colorIndex);
    trail->clear(); // none from where it was last
}

void GolfHomeTrigger::triggerEntered(engine::Collider& other)
{
    if (other.object().get<GolfBallDecoy>()) other.object().setActive(false);
}
