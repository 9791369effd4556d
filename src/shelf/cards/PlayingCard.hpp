// A card that can be seen and taken. It turns, follows the finger, flies, bounces and shakes; what the player means by
// a touch is the game's to decide. For each touch it asks the game, which answers with one of the card's moves:
//
//   tap                    tapCard
//   a drag begins          pickupCard    calls pickup(), and gives a run of cards a stack of its own: childStack
//   the finger moves       dragCard      calls drag()
//   the finger lets go     dropCard      adds the card to a stack and calls drop(), dropThrow() or dropAndFlip()
//
// A landed card takes its place in the drawing order only after those that lie below it.
#pragma once
#include "engine/draw/Graphics.hpp"
#include "engine/ui/Pointer.hpp"
#include "presentation/motion/Anims.hpp"
#include "shelf/cards/Card.hpp"
#include "shelf/cards/CardStack.hpp"

class ICardGameDelegate {
public:
    virtual ~ICardGameDelegate() = default;
    virtual bool pickupCard(PlayingCard& card, bool forced) = 0; // no: it stays where it is
    virtual void dragCard(PlayingCard& card) = 0;
    virtual void dropCard(PlayingCard& card, bool onlyToParent) = 0;
    // Also asked when a card comes back to its stack after so short a drag that it was meant as a tap. Yes: the game
    // has landed it already.
    virtual bool tapCard(PlayingCard& card) = 0;
};

class PlayingCard : public engine::Component, public engine::ClickHandler, public engine::DragHandler {
public:
    using Vec2 = engine::Vec2;
    using Vec3 = engine::Vec3;
    using Done = std::function<void()>;

    static constexpr float HighlightUpdateSetp = 0.2f, HighlightTimeDefault = 2;
    static constexpr float pickupTapTime = 0.3f; // a shorter drag that leads nowhere is a tap

    Card model;
    engine::Ref<engine::Image> front, back;
    engine::Ref<engine::Label> frontText; // for the game
    engine::Ref<ICardGameDelegate> gameDelegate;
    engine::Ref<CardStack> parentStack; // where it belongs, also while it is in the hand
    engine::Ref<CardStack> childStack;  // carries it with the cards that lie on it
    engine::Ref<CardStack> originStack; // for the game
    bool faceUp = true;
    Vec3 dragVel{0}; // of the hand; it flies on with it

    // How it moves. Times are in seconds.
    float flipSpeed = 0.25f;
    float shakeMax = 0.15f, shakeMag = 12, shakeSpeed = 60; // so long, so far, and radians a second
    float dragVertTime2 = 0.1f;                             // until it is lifted
    float springTimeDeltaMax = 0.333f, springStiffness = 12, springDamping = -0.8f, springRestVel = 3;
    float bounceStackSpeed = 0.667f, bounceCardSpeed = 1.333f; // screen diagonals a second
    Anims::Modes bounceStackMode = Anims::Modes::Linear, bounceCardMode = Anims::Modes::Linear;
    float bounceStall = 0.0667f; // half as long as it stays at the stack, as a part of the way

    // ---- looks

    // About the horizontal axis with `yaxis`, else about the vertical one.
    void showFace(bool animated, bool yaxis = false, bool ccw = false, float delay = 0);
    void hideFace(bool animated, bool yaxis = false, bool ccw = false, float delay = 0);
    void setVisibleSide(const engine::Camera* useCam = nullptr); // the one that the camera sees
    void setMoveable(bool val);                                  // others are a little cooler
    void setHighlight(float time = 0);                           // 0: for the usual time
    void clearHighlight();
    void setSelected(); // highlighted until it is cleared
    void clearSelected();
    void shake(); // a refusal
    void stopShake(bool setPos);
    void scaleToSize(Vec2 size);
    void allowRaycasts(bool enabled);
    void setOrigin(CardStack& stack) { originStack = stack; }

    // ---- in the hand

    bool pickup(engine::Transform* newParent); // always true
    void drag();
    bool isDragging() const { return dragging; }

    // ---- to its place in a stack, whose list must hold it already. Without a stack: back to its own.

    void drop(CardStack* stack, bool animated = true, float delay = 0, engine::Transform* travelTransform = nullptr);
    void dropThrow(CardStack* stack, bool animated = true, float delay = 0,
                   engine::Transform* travelTransform = nullptr);
    void dropAndFlip(CardStack& stack, float delay, bool endFaceUp, bool yaxis = false, bool ccw = false,
                     bool bottomSorted = false);
    // Both return how many seconds it takes. The card stays in its stack.
    float bounceToCard(const PlayingCard& card, Done onDone);
    float bounceOffStack(const CardStack& stack, Done onDone); // there and back again

    // ---- for the stack

    void updateStackPosition(Vec3 position, Vec3 angles, bool animated);
    void finishDrop();
    void stopDrop() {} // nothing: who lands reaches its place
    bool isInAir() const { return dropping && !dropDone; }
    bool hasArrived() const { return dropping && dropDone; }
    bool isResting() const { return !dropping && !dropAnimating && !dragging && !flight.value.isRunning(); }

    void pointerClicked(const engine::PointerEvent& event) override;
    void dragBegan(const engine::PointerEvent& event) override;
    void dragged(const engine::PointerEvent& event) override;
    void dragEnded(const engine::PointerEvent& event) override;
    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void update() override;

private:
    void showSide(bool isFront);
    void turn(bool toFace, bool yaxis, bool ccw, float delay);
    void lean(float angle, bool yaxis, float side);
    float frontSide(bool isHeight) const;
    void tintFront();
    engine::Routine watchHighlight();
    void showShake();

    engine::Transform& carrier() const;
    Vec2 localInput() const;
    void lift();

    void ignoreLayout(bool ignores);
    void stopFlight();
    void joinStack(CardStack* stack);
    void updateDrop();
    void swing();
    void flyThrown();
    void closeIn();
    void resetTilt();
    void tilt(float spinSpeed);
    float bounce(Vec3 to, float speed, Anims::Modes mode, std::function<void(float part)> step, Done onDone);

    bool moveable = true;
    Vec2 baseSize{0};

    engine::Ref<engine::SceneObject> highlightObj;
    float highlightTime = 0; // of the scene, when it ends
    bool highlightActive = false, selected = false;
    engine::Fresh<engine::RoutineHandle> highlighting;

    bool shaking = false;
    float shakeStart = 0;
    Vec3 shakePosStart{0};

    bool dragging = false;
    int dragFinger = -1;
    Vec2 dragOffset{0};
    Vec3 lastDragPos{0};
    float pickupTime = 0;

    bool dropping = false, dropDone = false; // by spring or thrown
    bool dropThrown = false, dropThrownApproaching = false;
    bool dropAnimating = false;                           // in a fixed time
    engine::Fresh<engine::RoutineHandle> flight, turning; // what takes a fixed time
    Vec3 dropVel{0}, dropTarget{0};
    float dropDelay = 0;
    Vec3 tiltSideVel{0}, tiltVel{0}, tiltPos{0}, tiltLook{0, 0, 1};
};
