// What stands on the course: the cup with its flag and the distance over it, the tee of the first hole, and the tees
// that rise out of the cups for the holes after it.
#pragma once
#include "engine/physics/Physics.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Label;
class SpriteRenderer;
} // namespace engine

// The zone in the cup.
class GolfTriggerHole : public engine::Component, public engine::TriggerHandler {
public:
    void triggerEntered(engine::Collider& other) override;
};

class GolfHole : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    engine::Ref<engine::Label> flagNumber, distanceNumber, distanceLabel;
    engine::Ref<engine::Transform> flagTransform, flagWaveTransform; // what is raised, and what waves on it
    engine::Ref<GolfTriggerHole> holeTrigger;                        // on while the flag is up
    engine::Ref<engine::SpriteRenderer> cup;

    // As last measured from the ball.
    float currentDistance = 0, currentAltitude = 0; // how much higher the hole lies
    bool currentDirection = false;                  // the hole lies to the right

    void fitCup(engine::Vec2 size); // in the units of what it stands on
    void raiseFlag();
    void lowerFlag(bool animated);
    void setDistance(Vec3 ball);
    void showDistance();
    void hideDistance(bool animated);
    void describe(engine::Description& values) const override;

private:
    void fadeDistance(float from, float to);
    void setDistanceAlpha(float alpha);
    void resetAnims();
    void setFlagAlpha(float alpha);
    engine::Routine waveFlag();

    bool distanceShown = false;
};

// Rises out of the last cup with the ball on it.
class GolfHoleTee : public engine::Component {
public:
    static constexpr engine::Vec3 positionLowered{0, -3, 0}, positionRaised{0, 0.27f, 0};
    engine::Ref<engine::Transform> ballSpawnTransform;

    void raiseTee();
    void lowerTee() { transform().setLocalPosition(positionLowered); }
};

// Marks where the ball lies for the first hole.
class GolfTee : public engine::Component {
public:
    engine::Ref<engine::SceneObject> picture; // of the first hole only: later ones are played from the last cup
};
