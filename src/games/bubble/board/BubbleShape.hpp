// A bubble, wherever it is: in the field, in the hopper, in the cannon, in flight or falling. It moves by itself and
// tells the round controller what it meets. Distances are world units, times seconds.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/physics/Physics.hpp"
#include "games/bubble/board/IBubbleGameDelegate.hpp"

// One push: out and back.
struct BubbleNudge {
    engine::Vec3 nudgeSource;
    float nudgePower;
    float nudgeTime; // below 0 it has still to wait
    bool bombNudge;
};

class BubbleShape : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    enum class PowerupType : int { None, Bomb, Rainbow, Ice, Bonus };
    enum class MoveState : int { Static, MoveShift, MoveToGrid, Dropping, Firing, Nudging };

    static constexpr float scaleFire = 0.5f; // its smallest size in flight

    // The template's parts.
    engine::Ref<engine::SpriteRenderer> image;
    engine::Ref<engine::CircleCollider> circleCollider;
    engine::Ref<engine::TrailRenderer> trail;

    engine::Ref<IBubbleGameDelegate> gameDelegate;
    engine::Ref<engine::SceneObject> powerupObj; // what lies over the bubble
    engine::Ref<engine::SceneObject> bubbleGlow; // while its group waits for its pop
    PowerupType powerupType = PowerupType::None;
    bool powerupConsumed = false; // a rainbow that has taken a colour
    Color color;
    int colorIndex = 0;
    float dropMultiplier = 1; // of the group that it hung on

    Vec3 targetScale{1}; // fits one cell
    int bounces = 0;     // off walls, in the current shot

    // How the last flight ended, so that a copy can take over.
    Vec3 lastStartPos{0}, lastHitPos{0}, fireVel{0};
    bool hitOnLastMove = false;
    float lastFireSpeed = 2000;

    BubbleShape& copyBubble() const; // a plain one of its colour in its place

    void reset();
    void scaleToSize(Vec2 size);
    void returnToScale() { transform().setLocalScale(targetScale); }
    void growToScale(float delay, bool bouncy);
    void setColor(int index);
    void setPowerup(PowerupType type, engine::SceneObject* overlay);
    void consumeRainbow(int newColorIndex);
    void disableCollision() { circleCollider->setEnabled(false); }
    void attachTrail();
    void raise();      // over everything else in the field, with a trail behind it
    void deactivate(); // and back into its pool

    MoveState state() const { return moveState; }
    void place(Vec3 pos);
    void moveShift(Vec3 pos, float delay) { start(delayedMoveShif(pos, delay)); }
    engine::Routine delayedMoveShif(Vec3 pos, float delay);
    void moveToGrid(Vec3 pos, float speedScale);
    void fire(Vec3 dir);
    void stopFiring();
    void drop();
    void pop();

    void addNudge(Vec3 pos, int depth, bool bomb, float delay);
    float flightRadius() const;

    void describe(engine::Description& values) const override;

protected:
    void created() override { disableTrail(); }
    void enabled() override { transform().setLocalScale(1); }
    void update() override;

private:
    void enter(MoveState toState);
    void disableTrail() { trail->object().setActive(false); }
    void setAlpha(float alpha);
    void moveOn();
    void updateFiring();
    void flyOn(float& left, std::vector<engine::Ref<engine::Collider>>& passed);
    bool meet(const engine::CastHit& hit, Vec3 from, float& left, std::vector<engine::Ref<engine::Collider>>& passed);
    void updateMoveToGrid();
    void updateMoveShift();
    void arrive();
    void updateDropping();
    void bounceWhileDropping(Vec3 from, Vec3 step);
    void updateNudges();
    Vec3 advanceNudges();
    void stopNudge();
    Vec3 sumNudges() const; // as a speed

    MoveState moveState = MoveState::Static;
    float moveStateTime = 0;
    Vec3 moveStateStart{0}, moveStateMid{0}, moveStateTarget{0};
    float moveTimeTarget = 0.2f, moveMidTimeTarget = 0.2f;
    Vec3 scaleStart{1};
    Vec3 dropVel{0};
    std::vector<BubbleNudge> nudges;
    Vec3 nudgePosStart{0};
};
