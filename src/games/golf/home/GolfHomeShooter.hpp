// Balls for the home screen: shot from a tee now and then, in the colour that the player has chosen. Decoration only.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/physics/Physics.hpp"

namespace engine {
class SpriteRenderer;
}

class GolfHomeShooter : public engine::Component {
public:
    using Vec2 = engine::Vec2;

    std::vector<TemplatePool::Template> ballTemplateList;
    engine::Ref<engine::Transform> ballParent, ballTee;
    int templatePoolSize = 3;
    // From and to.
    Vec2 shotDelay{1, 1}; // seconds between two shots
    Vec2 shotPower{0, 0}, shotTorque{0, 0};
    Vec2 shotAngle{0, 0}; // degrees, 90 is up

    void setColorIndex(int index) { selectedBall = index; } // from the next shot on

protected:
    void started() override;
    void update() override;

private:
    void shootBall();
    TemplatePool templatePool;
    float nextShotTime = 0;
    int selectedBall = 0;
};

// The look of such a ball.
class GolfBallDecoy : public engine::Component {
public:
    std::vector<engine::Color> colors;
    std::vector<engine::Ref<engine::SceneObject>> trails; // one a colour
    engine::Ref<engine::SpriteRenderer> sprite;

    void setColorIndex(int colorIndex); // one beyond the colours changes nothing
    void enteredKillZone() { object().setActive(false); }

private:
    int activeIndex = 0;
};

// Where a ball goes back to the pool.
class GolfHomeTrigger : public engine::Component, public engine::TriggerHandler {
public:
    void triggerEntered(engine::Collider& other) final;

protected:
    virtual void doAction(GolfBallDecoy& ball) { ball.enteredKillZone(); }
};
