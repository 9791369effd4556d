// Zones that notice the ball.
#pragma once
#include "engine/physics/Physics.hpp"

class GolfBall;

class GolfTrigger : public engine::Component, public engine::TriggerHandler {
public:
    int hitMax = 1; // below 0: any number
    void reset() { hitCount = 0; }
    void triggerEntered(engine::Collider& other) final;

protected:
    void started() override { reset(); }
    virtual void doAction(GolfBall&) {}

private:
    int hitCount = 0; // nothing counts it up: a ball that is played again must act again
};

class GolfTriggerHole : public GolfTrigger {
protected:
    void doAction(GolfBall& ball) override;
};

class GolfTriggerKill : public GolfTrigger {
protected:
    void doAction(GolfBall& ball) override;
};
