// The ball: the club sends it off, the ground brakes it, and it tells the round when it bounces, rests, drops into the
// cup or leaves the course. What flies is an engine::Body; this part sets its forces, and judges what comes of them.
#pragma once
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfAudioModel.hpp"
#include "games/golf/course/IGolfGameDelegate.hpp"
#include <limits>

namespace engine {
class SpriteRenderer;
class TrailRenderer;
} // namespace engine

class GolfBall : public engine::Component, public engine::ContactHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    enum class MoveState { Inactive, Ready, InFlight, InHole, Teleporting };
    enum class BallType { Default, CustomColor, Premium }; // the first is plain white
    static constexpr int GolfBallColorMax = 6;

    engine::Ref<IGolfGameDelegate> gameDelegate;
    engine::Ref<GolfAudioModel> audioModel;
    MoveState moveState = MoveState::Inactive;
    float moveStateTime = 0;

    engine::Color color;
    BallType ballType = BallType::Default;
    int ballColorIndex = 0, lastBallColor = 0;
    std::vector<engine::Color> ballColors;
    std::vector<engine::Ref<engine::SceneObject>> allTrails; // one a colour
    engine::Ref<engine::SceneObject> trail;                  // the one in use
    engine::Ref<engine::SpriteRenderer> image, shadow;
    engine::Ref<engine::CircleCollider> circleCollider;
    engine::Ref<engine::SceneObject> powerupObj; // carried; let go when the ball is taken away
    Vec3 targetScale{1};

    // At no and at full power.
    float fireSpeedMin = 400, fireSpeedMax = 3000;
    float fireTorqueMin = 400, fireTorqueMax = 3000;
    // On the ground the ball turns harder the leveller it is (the normal's y) and the slower the ball rolls.
    Vec2 angularSlopeRange{0.975f, 1}, angularDragSlope{0, 5};
    Vec2 angularVelRange{2, 0.5f}, angularDragVel{0, 2};
    float angularDragMin = 1, angularDragHole = 5;
    float linearDragGround = 5, linearDragAir = 5, linearDragHole = 5;
    float gravityScaleGround = 3, gravityScaleAir = 2.5f;
    float groundCheckDist = 0.5f;
    // Some slopes would keep a ball rolling for half a minute: after this time the grass holds it ever more.
    float brakeStart = 5.5f, brakeGrowth = 15;
    float groundVelMin = 5, groundVelMax = 20, airVelMin = 1, airVelMax = 50; // speeds of no and of the loudest sound
    float collisionBounceVel = 2, collisionBounceVelSmall = 10, collisionBounceVelLarge = 20;
    Vec2 windForce{0};
    // At rest: all below these for that long. The second one is the speed away from the ground as well.
    float resetVelMin = 0.25f, bounceVelMin = 1, resetAngVelMin = 0.25f, resetVelTimeMax = 0.5f;
    Vec2 shadowAlphaRange{0.45f, 0.45f}, shadowAlphaHeight{0, 1}; // by the share of the screen's height
    bool drumsActive = false;                                     // the next flight sounds like a streak

    static GolfBall& prepareBall(engine::SceneObject& object, Vec2 size, int colorIndex);
    static GolfBall* copyBall(const GolfBall& ball);
    void reset();
    void scaleToSize(Vec2 size);
    void setColorIndex(int index);

    void launch(Vec3 dir, float forcePct);
    void teleport(Vec3 position); // on a tee, ready
    void dropInto(Vec3 position); // into a cup, where it lies as if it had been holed
    void place(Vec3 position);    // anywhere, to wait
    void setOnTee(bool animated);
    void returnToScale(bool animated, float delay, bool bouncy);
    void deactivate(); // back to the pool

    void setKillLimits(float minX, float minY, float maxX, float maxY);
    Vec3 getKillMin() const { return Vec3(killMin, 0); }
    Vec3 getKillMax() const { return Vec3(killMax, 0); }
    void enteredHole();
    void enteredKillZone();

    void enableDrums(bool enabled) { drumsActive = enabled; }
    void enableFire(bool) {} // no ball burns yet
    void setPowerup(const engine::Ref<engine::SceneObject>& object) { powerupObj = object; }
    void killAnims() { stopRoutines(); }
    void disableShadow();
    Vec2 computeEffectiveVel(); // by the way since the last call

    void touched(const engine::Contact& contact) override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void enabled() override;
    void update() override;

private:
    bool changeMoveState(MoveState next);
    void lieInHole();
    void updateFlight();
    bool isOutOfBounds() const;
    void updateFlightFriction(Vec2 velocity);
    void updateLoops(Vec2 velocity);
    void updateShadow();
    bool hasComeToRest(Vec2 velocity);
    void stand();
    void setColor();
    void showTrail(bool isOn);
    void stopLoops();
    float alongGround(Vec2 velocity) const;
    engine::Body& body() const { return *rigidBody; }

    static inline engine::Static<int> NameIndex{0};
    engine::Ref<engine::Body> rigidBody;
    Vec2 killMin{-std::numeric_limits<float>::max()}, killMax{std::numeric_limits<float>::max()};
    bool nearGround = false;
    Vec2 groundNormal{0, 1};
    float resetVelTime = 0;
    Vec3 lastPos{0};
    float lastPosTime = 0;
};
