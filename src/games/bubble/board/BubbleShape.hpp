// A bubble, wherever it is: in the field, in the hopper, in the cannon, in flight or falling. It moves by itself and
// tells the round controller what it meets. Distances are world units, times seconds.
#pragma once
#include "engine/base/Static.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/physics/Physics.hpp"
#include "games/bubble/board/IBubbleGameDelegate.hpp"
#include <array>

// One push: out and back.
struct BubbleNudge {
    engine::Vec3 nudgeSource{0};
    float nudgePower = 0;
    float nudgeTime = 0, nudgeDelay = 0; // run, and still to wait
    bool bombNudge = false;
    bool active = false;

    void start(engine::Vec3 source, float power, float delay, bool bomb);
    void stop() { active = false; }
    bool addTime(float deltaTime, float maxTime); // true: it is over
};

// Lights a bubble of a matched group until it pops.
class BubbleGlowView : public engine::Component {
public:
    std::vector<engine::Color> bubbleColors; // by colour index
    engine::Ref<engine::SpriteRenderer> detailImage;

    void setColor(int colorIndex);
};

class BubbleShape : public engine::Component {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Color = engine::Color;
    enum class ColorType : int { Red, Orange, Yellow, Green, Blue, Purple, White, Black, Rainbow, Max };
    enum class PowerupType : int { None, Bomb, Rainbow, Ice, Bonus };
    enum class MoveState : int { Static, MoveShift, MoveToGrid, Dropping, Firing, Nudging, Popping };

    static constexpr float hitRewindDist = 2; // a flight stops this far short of what it hits
    static constexpr float moveShiftSpeed = 500, moveToGridSpeed = 500;
    static constexpr float fireSpeedMin = 1500, fireSpeedMax = 5000;
    static constexpr float fireTimeMax = 0.2f, fireTimeSpeedMax = 0.5f; // to its smallest size, to its highest speed
    static constexpr bool dropSpin = true;
    static constexpr float dropSpinSpeed = 500, dropGravity = 1000;
    static constexpr float nudgeBombDistMin = 5, nudgeBombDistMax = 30, nudgeDistMin = 1, nudgeDistMax = 15;
    static constexpr float nudgeDepthMax = 3, nudgeDelayPerDepth = 0.02f, nudgeTimeMax = 0.3f, nudgeDropPower = 500;
    static constexpr int maxNudges = 4;
    static inline engine::Static<int> NameIndex;

    // The template's parts.
    engine::Ref<engine::SpriteRenderer> image, imageGlass; // the second: of what lies over the bubble
    engine::Ref<engine::CircleCollider> circleCollider;
    engine::Ref<engine::TrailRenderer> trail;

    engine::Ref<IBubbleGameDelegate> gameDelegate;
    engine::Ref<engine::SceneObject> powerupObj; // what lies over the bubble
    engine::Ref<BubbleGlowView> bubbleGlow;
    PowerupType powerupType = PowerupType::None;
    bool powerupConsumed = false; // a rainbow that has taken a colour
    Color color;
    int colorIndex = 0;       // a ColorType
    float dropMultiplier = 1; // of the group that it hung on

    Vec3 targetScale{1}; // fits one cell
    float scaleFire = 0.5f, scaleCollider = 0.5f;
    int bounces = 0; // off walls, in the current shot

    // How the last flight ended, so that a copy can take over.
    Vec3 lastStartPos{0}, lastHitPos{0}, fireVel{0};
    bool hitOnLastMove = false;
    float lastFireSpeed = 2000;

    static BubbleShape& prepareBubble(engine::SceneObject& object, Vec2 cellSize);
    static BubbleShape* copyBubble(const BubbleShape& shape); // a plain one of its colour in its place

    void reset();
    void setName();
    void scaleToSize(Vec2 size);
    void returnToScale(bool animated, float delay, bool bouncy);
    void setColor(int index, Color newColor);
    void setPowerup(PowerupType type, engine::SceneObject* overlay);
    bool consumeRainbow(int newColorIndex, Color newColor); // false: it has a colour already
    void enableCollision();
    void disableCollision();
    void setOnDeck(bool /*animated*/) { disableCollision(); }
    void setReady(bool /*animated*/) { disableCollision(); }
    void attachTrail();
    void detachTrail(); // stays where it is while the bubble snaps on
    void disableTrail();
    void deactivate(); // and back into its pool
    void killAnims() { stopRoutines(); }

    MoveState state() const { return moveState; }
    bool changeMoveState(MoveState toState); // false: refused
    void place(Vec3 pos);
    void moveShift(Vec3 pos, float delay) { start(delayedMoveShif(pos, delay)); }
    engine::Routine delayedMoveShif(Vec3 pos, float delay);
    void moveToGrid(Vec3 pos, float speedScale);
    void fire(Vec3 dir);
    void stopFiring();
    void drop(float delay);
    void pop();

    void addNudge(Vec3 pos, int depth, bool bomb, float delay);
    void stopNudge();
    Vec3 sumNudges() const; // as a speed

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void enabled() override { transform().setLocalScale(1); }
    void update() override;

private:
    void enter(MoveState toState);
    float flightRadius() const;
    void updateFiring();
    void flyOn(float& left, std::vector<engine::Ref<engine::Collider>>& passed);
    bool meet(const engine::CastHit& hit, Vec3 from, float& left, std::vector<engine::Ref<engine::Collider>>& passed);
    void updateMoveToGrid();
    void updateMoveShift();
    void arrive();
    void updateDropping();
    bool bounceWhileDropping(Vec3 from, Vec3 step);
    void finishDrop();
    void updateNudges();
    void addNudges();
    Vec3 advanceNudges();

    MoveState moveState = MoveState::Static;
    float moveStateTime = 0;
    Vec3 moveStateStart{0}, moveStateMid{0}, moveStateTarget{0};
    float moveTimeTarget = 0.2f, moveMidTimeTarget = 0.2f;
    Vec3 scaleStart{1};
    engine::RoutineHandle growing;
    Vec3 dropVel{0};
    float dropDelay = 0;
    std::array<BubbleNudge, maxNudges> nudges;
    int activeNudges = 0;
    Vec3 nudgePosStart{0};
};
