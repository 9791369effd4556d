// Balls for the home screen: shot from a tee now and then, in the colour that the player has chosen. Decoration only.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/physics/Physics.hpp"

namespace engine {
class SpriteRenderer;
class TrailRenderer;
} // namespace engine

class GolfHomeShooter : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    std::vector<TemplatePool::Template> ballTemplateList;
    engine::Ref<engine::Transform> ballParent, ballTee;
    int templatePoolSize = 3;
    Vec2 shotDelay{1, 1};  // seconds between two shots; this and the following: from, to
    Vec2 shotPower{0, 0};  // a force
    Vec2 shotAngle{0, 0};  // degrees, 90 is up
    Vec2 shotTorque{0, 0}; //

protected:
    void started() override;
    void update() override;

private:
    void shootBall();
    TemplatePool templatePool;
    float nextShotTime = 0;
};

// The look of such a ball.
class GolfBallDecoy : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> sprite;
    engine::Ref<engine::TrailRenderer> trail;

    void setColorIndex(int colorIndex);
};

// Where a ball goes back to the pool.
class GolfHomeTrigger : public engine::Component, public engine::TriggerHandler {
public:
    void triggerEntered(engine::Collider& other) override;
};
