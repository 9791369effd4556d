// What stands on the course: the cup with its flag and the distance over it, the tee of the first hole, and the tees
// that rise out of the cups for the holes after it.
#pragma once
#include "engine/scene/World.hpp"
#include "presentation/motion/Anims.hpp"

namespace engine {
class Label;
class SpriteRenderer;
} // namespace engine
class GolfTriggerHole;

// Swings its angles by sums of two waves, in degrees.
struct FlagWave {
    engine::Vec3 waveRange{0}, waveSpeed{0}; // the speeds along x and y count
    engine::Vec3 now() const;
};

class GolfHole : public engine::Component {
public:
    using Vec3 = engine::Vec3;

    FlagWave wave;
    bool flagActive = false; // it waves
    engine::Ref<engine::Label> flagNumber, distanceNumber, distanceLabel;
    float distanceMultiplier = 1; // world units to yards
    float distanceAlpha = 0.5f, distanceFadeTime = 0.2f;
    float holeWidth = 1;
    engine::Ref<engine::Transform> flagTransform, flagWaveTransform; // what is raised, and what waves on it
    Vec3 anglesLowered{0, -0.5f, -0.01f}, anglesRaised{0, 0.5f, -0.01f};
    float animTimeLower = 0.5f, animTimeRaise = 0.5f;
    Anims::Modes animModeLower = Anims::Modes::EaseInOut, animModeRaise = Anims::Modes::EaseInOut;
    engine::Ref<GolfTriggerHole> holeTrigger; // on while the flag is up
    engine::Ref<engine::SpriteRenderer> cup;

    // As last measured from the ball.
    float currentDistance = 0, currentAltitude = 0; // how much higher the hole lies
    bool currentDirection = false;                  // the hole lies to the right

    void setHole(int number);
    void fitCup(engine::Vec2 size); // in the units of what it stands on
    void raiseFlag(bool animated);
    void lowerFlag(bool animated);
    void setDistance(Vec3 ball);
    void showDistance(bool animated) { fadeDistance(true, animated); }
    void hideDistance(bool animated) { fadeDistance(false, animated); }
    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    void fadeDistance(bool isShown, bool animated);
    void setDistanceAlpha(float alpha);
    void resetAnims();
    void turnFlag(Vec3 angles, float alpha, float time, Anims::Modes mode, Anims::Action onDone);
    void setFlagAlpha(float alpha);

    bool distanceShown = false;
};

// Rises out of the last cup with the ball on it.
class GolfHoleTee : public engine::Component {
public:
    engine::Vec3 positionLowered{0, -0.5f, -0.01f}, positionRaised{0, 0.5f, -0.01f};
    float animTimeLower = 0.5f, animTimeRaise = 0.5f;
    Anims::Modes animModeLower = Anims::Modes::EaseInOut, animModeRaise = Anims::Modes::EaseInOut;
    engine::Ref<engine::Transform> ballSpawnTransform;

    void raiseTee(bool animated) { move(positionRaised, animated, animTimeRaise, animModeRaise); }
    void lowerTee(bool animated) { move(positionLowered, animated, animTimeLower, animModeLower); }

private:
    void move(engine::Vec3 to, bool animated, float time, Anims::Modes mode);
};

// Marks where the ball lies for the first hole.
class GolfTee : public engine::Component {
public:
    engine::Ref<engine::SceneObject> picture; // of the first hole only: later ones are played from the last cup
    void setStage(int stage);
};

// A flag that only waves.
class GolfFlag : public engine::Component {
public:
    FlagWave wave;

protected:
    void update() override;
};
