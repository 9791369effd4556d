// The ball: the club sends it off, the ground brakes it, and it tells the round when it rests, drops into the cup or
// leaves the course. What flies is an engine::Body; this part sets its forces, and judges what comes of them.
#pragma once
#include "engine/physics/Physics.hpp"
#include "games/golf/course/GolfAudioModel.hpp"
#include "games/golf/course/IGolfGameDelegate.hpp"

namespace engine {
class SpriteRenderer;
class TrailRenderer;
} // namespace engine

class GolfBall : public engine::Component, public engine::ContactHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    enum class MoveState { Inactive, Ready, InFlight, InHole };

    engine::Ref<IGolfGameDelegate> gameDelegate;
    engine::Ref<GolfAudioModel> audioModel;
    MoveState moveState = MoveState::Inactive;
    float moveStateTime = 0;

    engine::Ref<engine::SpriteRenderer> image, shadow;
    engine::Ref<engine::TrailRenderer> trail;
    bool drumsActive = false; // the next flight sounds like a streak

    void reset(int colorIndex); // fresh from the pool
    void launch(Vec3 dir, float forcePct);
    void teleport(Vec3 position); // on a tee, ready
    void dropInto(Vec3 position); // into a cup, where it lies as if it had been holed
    void deactivate();            // back to the pool

    void setKillLimits(Vec2 min, Vec2 max);
    void enteredHole();

    void touched(const engine::Contact& contact) override;
    void describe(engine::Description& values) const override;

protected:
    void update() override;

private:
    void hold(float drag, float angularDrag, float gravity);
    void lieInHole();
    void updateFlight();
    bool isOutOfBounds() const;
    void updateFlightFriction(Vec2 velocity);
    void updateLoops(Vec2 velocity);
    void updateShadow();
    bool hasComeToRest(Vec2 velocity);
    void stand();
    void stopLoops();
    float alongGround(Vec2 velocity) const;
    engine::Body& body() const { return object().need<engine::Body>(); }

    static inline engine::Static<int> NameIndex{0};
    Vec2 killMin{0}, killMax{0};
    bool nearGround = false;
    Vec2 groundNormal{0, 1};
    float resetVelTime = 0;
};
