/*
 * Moves a card in two ways: update() steps drops, lifts and shakes frame by frame, while turns,
 * dropAndFlip() and bounces run as timed routines held in turning and flight. Pointer events go to
 * the game delegate, which answers by calling pickup(), drag() or one of the drops. A drop asks
 * the parent stack for its target, and an animated one ends in finishDrop(), which hands the card
 * over to that stack. pickup(), the drops and the bounces call stopFlight() first, so that an
 * earlier move does not go on pulling at the same position.
 */
#include "shelf/cards/PlayingCard.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Random.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Layout.hpp"
#include "services/DeviceMonitor.hpp"
#include "shelf/cards/VisibleCards.hpp"

using namespace engine;

namespace {

constexpr Vec3 right{1, 0, 0}, up{0, 1, 0}, forward{0, 0, 1};

constexpr float dragVertical = -50; // how far it is lifted towards the viewer

constexpr float throwTimeDeltaMax = 0.333f, throwGravity = 5, throwFriction = -10;
constexpr Vec3 throwJumpMin{-0.6f, 1, -300}, throwJumpMax{0.6f, 1.5f, -100};
constexpr float throwSpin = 1000, landingSpin = 600; // degrees a second
constexpr float throwTiltInterp = 0.333f, throwTiltSpeedMin = 10, throwTiltSpeedMax = 100, throwTiltLeanMax = 0.8f;

} // namespace

void PlayingCard::created()
{
    dragVel = dropVel = Vec3(0);
    resetTilt();
    baseSize = Extensions::worldRect(transform()).size();
}

void PlayingCard::update()
{
    // The order is a priority: a card on its way to a stack is neither lifted nor shaken. A card
    // with none of these flags returns before it asks for the high frame rate.
    if (dropping)
        updateDrop();
    else if (dragging)
        lift();
    else if (shaking)
        showShake();
    else
        return;
    DeviceMonitor::highFPS();
}

// ---- looks

void PlayingCard::showSide(bool isFront)
{
    front->object().setActive(isFront);
    back->object().setActive(!isFront);
}

void PlayingCard::setVisibleSide(const Camera* useCam)
{
    const Camera* camera = useCam ? useCam : Camera::main();
    if (!camera) return;
    const Transform& face = front->transform();
    // The front is seen from behind its forward axis: with angles of zero, forward is +z and a
    // camera at a lower z gives a negative product.
    showSide(dot(camera->transform().position() - face.position(), face.forward()) < 0);
}

void PlayingCard::showFace(bool animated, bool yaxis, bool ccw, float delay)
{
    if (faceUp) return;
    // Set before the turn begins, so faceUp tells the side that the card will end on, not the one
    // seen at the moment.
    faceUp = true;
    turning->stop();
    if (animated) return turn(true, yaxis, ccw, delay);
    transform().setAngles(Vec3(0));
    showSide(true);
}

void PlayingCard::hideFace(bool animated, bool yaxis, bool ccw, float delay)
{
    if (!faceUp) return;
    faceUp = false;
    turning->stop();
    if (animated) return turn(false, yaxis, ccw, delay);
    transform().setAngles({0, 180, 0});
    showSide(false);
}

float PlayingCard::frontSide(bool isHeight) const
{
    const Vec2 size = front->rect().rect().size() * Vec2(front->transform().worldScale());
    return isHeight ? size.y : size.x;
}

void PlayingCard::turn(bool toFace, bool yaxis, bool ccw, float delay)
{
    const float side = frontSide(yaxis == toFace), away = ccw ? -180 : 180; // face down it rises by its other side
    turning = start(Anims::interp(flipSpeed, delay, Anims::Modes::EaseOut, [=, this](float part) {
        // Towards the face the angle runs from 180 to 0, so part 0.25 gives 135; away from it the
        // angle runs from 0 to 180, and part 0.25 gives 45.
        DeviceMonitor::highFPS();
        lean(away * (toFace ? 1 - part : part), yaxis, side);
    }));
}

// Standing on its edge it reaches half its length towards the viewer.
void PlayingCard::lean(float angle, bool yaxis, float side)
{
    Vec3 position = transform().position();
    // A side of 120 at 30 degrees gives z -30, at 90 degrees -60, and at 0 or 180 nothing. Any
    // earlier z is overwritten.
    position.z = -0.5f * std::abs(std::sin(radians(angle)) * side);
    transform().setPosition(position);
    transform().setAngles(yaxis ? Vec3(angle, 0, 0) : Vec3(0, angle, 0));
    // Comes last because it reads the new position and angle; the sides change over as the card
    // passes its edge.
    setVisibleSide();
}

void PlayingCard::tintFront() { front->color = moveable ? Colors::white() : Color{0.9f, 0.95f, 1}; }

void PlayingCard::setMoveable(bool val)
{
    // An unchanged value leaves the colour alone, so a repeated call does not take away the white
    // that a highlight has set.
    if (std::exchange(moveable, val) != val) tintFront();
}

void PlayingCard::setHighlight(float time)
{
    if (!highlightActive) clearHighlight(); // the last one may still be on its way out
    // Must follow clearHighlight(), which sets the time to zero. While a highlight is active this
    // line is all that happens: the running routine sees the later end and goes on.
    highlightTime = Time::scene() + (time > 0 ? time : HighlightTimeDefault);
    const Ref<VisibleCards>& catalogue = VisibleCards::instance;
    if (highlightActive || !catalogue || !catalogue->cardHighlight) return;
    highlightActive = true;
    highlightObj = copy(*catalogue->cardHighlight, &transform());
    highlightObj->transform().setFirstSibling();
    front->color = Colors::white();
    highlighting = start(watchHighlight());
}

Routine PlayingCard::watchHighlight()
{
    // The end is only checked every 0.2 seconds, and a selected card passes no check. After the
    // last one the copy stays for one more wait, in which setHighlight() replaces it instead of
    // prolonging it.
    do co_await seconds(HighlightUpdateSetp);
    while (selected || Time::scene() <= highlightTime);
    highlightActive = false;
    co_await seconds(HighlightUpdateSetp);
    clearHighlight();
}

void PlayingCard::clearHighlight()
{
    highlighting->stop();
    highlightActive = false;
    highlightTime = 0;
    if (highlightObj) destroy(*highlightObj);
    highlightObj = nullptr;
    tintFront();
}

void PlayingCard::setSelected()
{
    setHighlight();
    selected = true;
}

void PlayingCard::clearSelected()
{
    clearHighlight();
    selected = false;
}

void PlayingCard::shake()
{
    // A card that moves has no fixed place to swing about and return to. A second call during a
    // shake would take a displaced position for the start.
    if (shaking || !isResting()) return;
    shaking = true;
    shakeStart = Time::scene();
    shakePosStart = transform().position();
}

void PlayingCard::showShake()
{
    const float time = Time::scene() - shakeStart;
    // With the default values the swing covers 0.15 * 60 = 9 radians, about 1.4 periods, so it
    // ends off centre and the card has to be put back.
    if (time >= shakeMax) return stopShake(true);
    transform().setPosition(shakePosStart + right * std::sin(time * shakeSpeed) * shakeMag);
}

void PlayingCard::stopShake(bool setPos)
{
    // Callers that place the card themselves pass false. One that does not shake is never moved,
    // as shakePosStart may be long out of date.
    if (std::exchange(shaking, false) && setPos) transform().setPosition(shakePosStart);
}

// Relative to the size measured in created(), which must have run: a base of 100 by 150 and a
// wanted 50 by 75 give a scale of 0.5.
void PlayingCard::scaleToSize(Vec2 size) { transform().setLocalScale({size / baseSize, 1}); }

void PlayingCard::allowRaycasts(bool enabled)
{
    if (auto* group = object().get<CanvasGroup>()) group->blocksInput = enabled;
}

// A card with such a part lies in a row or grid that places it, but for the time that it is away.
void PlayingCard::ignoreLayout(bool ignores)
{
    if (auto* part = object().get<LayoutIgnored>()) part->setEnabled(ignores);
}

// ---- in the hand

Transform& PlayingCard::carrier() const { return childStack ? childStack->transform() : transform(); }

Vec2 PlayingCard::localInput() const
{
    return Tools::getLocalInputPos(carrier().object().rect(), Tools::getDragInputPos(dragFinger), 1, 1);
}

bool PlayingCard::pickup(Transform* newParent)
{
    DeviceMonitor::highFPS();
    // Flight and shake end before the position is read below, otherwise the swing of a shake would
    // become part of dragOffset.
    stopFlight();
    stopShake(true);
    pickupTime = Time::scene();
    if (newParent && newParent != transform().parent()) transform().setParent(newParent);
    lastDragPos = transform().position();
    // Keeps the grip: a card at x 100 taken by a finger at 90 has an offset of 10, and follows the
    // finger to 120 by moving to 130.
    dragOffset = Vec2(lastDragPos) - localInput();
    dragVel = Vec3(0);
    resetTilt();
    ignoreLayout(true);
    allowRaycasts(false);
    return true;
}

void PlayingCard::drag()
{
    constexpr float shortest = 0.01667f, longest = 0.5f;
    DeviceMonitor::highFPS();
    // The height is kept as it is, since lift() sets it from update().
    carrier().setPosition({localInput() + dragOffset, carrier().position().z});
    const Vec3 position = transform().position();
    // The limits keep a very short frame from giving a huge speed: 10 units in a millisecond count
    // as 600 a second, not 10000.
    dragVel = (position - lastDragPos) / std::clamp(Time::delta(), shortest, longest);
    lastDragPos = position;
}

void PlayingCard::lift()
{
    Vec3 position = carrier().position();
    // With 0.1 seconds to rise, the card is at z -25 after 0.05 and stays at -50 from 0.1 on. A
    // time of zero lifts it at once and avoids the division.
    const float part = dragVertTime2 > 0 ? clamp01((Time::scene() - pickupTime) / dragVertTime2) : 1;
    position.z = dragVertical * part;
    carrier().setPosition(position);
}

// ---- landing

// Whatever it was doing, it now lies flat, with the right side up.
void PlayingCard::stopFlight()
{
    dropping = dropDone = dropThrown = false;
    // Has to be asked before the flight is stopped. A flip cut short may show either side, so the
    // side is taken from faceUp, which already holds the final one.
    if (dropAnimating || flight->isRunning()) {
        transform().setAngles(Vec3(0));
        showSide(faceUp);
    }
    dropAnimating = false;
    flight->stop();
}

// The stack that it leaves turns up what lay below it.
void PlayingCard::joinStack(CardStack* stack)
{
    if (!stack || parentStack == stack) return;
    if (const Ref<CardStack> old = parentStack) {
        // Asked before the removal, while the old stack still holds the card. Nothing is added to
        // the new stack here.
        const bool wasTop = old->isTop(*this);
        old->removeCard(*this);
        if (wasTop) old->flipTop();
    }
    parentStack = stack;
}

void PlayingCard::drop(CardStack* stack, bool animated, float delay, Transform* travelTransform)
{
    DeviceMonitor::highFPS();
    clearHighlight();
    const bool staysHere = !stack || parentStack == stack;
    // tapCard() stands last because it may move the card itself, so it is asked only if all else
    // fits: back to its own stack after 0.2 seconds it is asked, after 0.4 it is not. This has to
    // precede the lines that clear the drag.
    if (staysHere && dragging && Time::scene() - pickupTime < pickupTapTime && gameDelegate &&
        gameDelegate->tapCard(*this))
        return;
    joinStack(stack);
    stopFlight();
    dragging = false;
    if (!parentStack) return;

    CardStack::Spot spot;
    parentStack->cardPosition(*this, spot);
    dropTarget = spot.position;
    transform().setAngles(spot.angles);
    // The hand's speed carries over into the spring, and is used up so that a later drop does not
    // start with it.
    dropVel = std::exchange(dragVel, Vec3(0));
    if (animated) {
        if (travelTransform && travelTransform != transform().parent()) transform().setParent(travelTransform);
        dropping = true;
        dropDelay = delay;
    } else {
        transform().setPosition(dropTarget);
        transform().setParent(&parentStack->transform());
        ignoreLayout(false);
    }
    // After any change of parent, because the order counts among the siblings of the parent it has
    // now.
    transform().setLastSibling();
    allowRaycasts(true);
}

void PlayingCard::updateDrop()
{
    if (dropDelay > 0) {
        dropDelay -= Time::delta();
        return resetTilt();
    }
    if (!dropThrown)
        swing();
    else if (dropDone)
        closeIn();
    else {
        flyThrown();
        tilt(throwSpin);
    }
    // An arrived card stays in this state, with hasArrived() true, until its stack lets it settle;
    // a thrown one goes on closing in meanwhile.
    if (dropDone && (!parentStack || parentStack->canTransition(*this))) finishDrop();
}

void PlayingCard::swing()
{
    if (dropDone) return;
    const float step = std::min(Time::delta(), springTimeDeltaMax);
    const Vec3 position = transform().position();
    // From rest and 100 units away the defaults give a speed of 1200, which is 20 units in a
    // sixtieth of a second. What is left once the speed falls below springRestVel is covered by
    // finishDrop().
    dropVel += (dropTarget - position) * springStiffness + dropVel * springDamping;
    transform().setPosition(position + dropVel * step);
    dropDone = length(dropVel) < springRestVel;
}

void PlayingCard::dropThrow(CardStack* stack, bool animated, float delay, Transform* travelTransform)
{
    drop(stack, animated, delay, travelTransform);
    // A tap, a missing stack or a drop without animation leaves nothing to throw.
    if (!dropping) return;
    const auto between = [](float least, float most) { return Random::cosmetic().range(least, most); };
    dropThrown = true;
    dropThrownApproaching = false;
    // Replaces the speed of the hand. On a screen 1000 units high the upward kick is 1000 to 1500
    // units a second.
    dropVel.x = between(throwJumpMin.x, throwJumpMax.x) * Screen::width();
    dropVel.y = between(throwJumpMin.y, throwJumpMax.y) * Screen::height();
    dropVel.z = between(throwJumpMin.z, throwJumpMax.z);
    resetTilt();
    allowRaycasts(false);
}

void PlayingCard::flyThrown()
{
    const float step = std::min(Time::delta(), throwTimeDeltaMax);
    const Vec3 toTarget = normalized(dropTarget - transform().position());
    // Once set it stays set. A card kicked away from its target has the target behind it from the
    // start, and without this flag the test below would end the flight in the first frame.
    dropThrownApproaching |= dot(toTarget, dropVel) >= 0;
    dropVel += (toTarget * throwGravity * Screen::height() + dropVel * throwFriction * step) * step;
    transform().setPosition(transform().position() + dropVel * step);
    dropDone = dropThrownApproaching && dot(dropTarget - transform().position(), dropVel) < 0;
}

// It waits for those that lie below it, in its place.
void PlayingCard::closeIn()
{
    const Vec3 way = dropTarget - transform().position();
    const float step = length(dropVel) * Time::delta();
    // Keeps the speed it arrived with, and stops exactly on the target rather than stepping over
    // it.
    transform().setPosition(length(way) <= step ? dropTarget : transform().position() + normalized(way) * step);
    Vec3 angles = transform().angles();
    if (angles.z <= 0) return;
    // The spin runs on to a full turn instead of going back: from 300 degrees it takes 0.1
    // seconds, and then the lean is dropped too.
    angles.z += landingSpin * Time::delta();
    transform().setAngles(angles.z < 360 ? angles : Vec3(0));
}

void PlayingCard::dropAndFlip(CardStack& stack, float delay, bool endFaceUp, bool yaxis, bool ccw, bool bottomSorted)
{
    DeviceMonitor::highFPS();
    joinStack(&stack);
    stopFlight();
    if (turning->isRunning()) showSide(faceUp);
    turning->stop();
    dragging = false;
    CardStack::Spot spot;
    parentStack->cardPosition(*this, spot);
    dropTarget = spot.position;
    transform().setAngles(spot.angles);
    dropVel = std::exchange(dragVel, Vec3(0));
    dropAnimating = true;
    transform().setSiblingIndex(bottomSorted ? 0 : SIZE_MAX);
    allowRaycasts(true);

    const bool turns = std::exchange(faceUp, endFaceUp) != endFaceUp;
    const float side = frontSide(yaxis), away = ccw ? -180 : 180;
    // The start is copied, but dropTarget is read anew at each step, so updateStackPosition() can
    // redirect a card on its way. lean() comes after the move since it replaces only z.
    const auto glide = [=, this, from = transform().position()](float part) {
        DeviceMonitor::highFPS();
        transform().setPosition(blend(from, dropTarget, part));
        if (turns) lean(away * (endFaceUp ? 1 - part : part), yaxis, side);
    };
    flight = start(Anims::interp(flipSpeed, delay, Anims::Modes::EaseOut, glide, {}, [this] { finishDrop(); }));
}

void PlayingCard::finishDrop()
{
    dropAnimating = dropping = dropDone = dropThrown = false;
    transform().setPosition(dropTarget);
    transform().setAngles(Vec3(0));
    if (parentStack) {
        transform().setParent(&parentStack->transform());
        parentStack->requestReorder();
    }
    ignoreLayout(false);
    allowRaycasts(true);
}

void PlayingCard::updateStackPosition(Vec3 position, Vec3 angles, bool animated)
{
    if (dropAnimating) { // it is on its way, and only lands elsewhere
        dropTarget = position;
        return;
    }
    const Vec3 turned = transform().angles() - angles;
    const bool isThere = length(transform().position() - position) <= 1 && length(turned) <= 1;
    dropVel = dragVel = Vec3(0);
    stopShake(false);
    // A card already dropping is redirected even without animation. It goes on by spring from a
    // standstill, also if it had been thrown.
    if (dropping || (animated && !isThere)) {
        dropTarget = position;
        dropDone = dropThrown = false;
        dropping = true;
    } else
        transform().setPosition(position);
    // A running turn sets the angles itself at each step.
    if (!turning->isRunning()) transform().setAngles(angles);
}

// ---- bounces

float PlayingCard::bounce(Vec3 to, float speed, Anims::Modes mode, std::function<void(float)> step, Done onDone)
{
    constexpr float almostNothing = 1e-3f;
    stopFlight();
    dragging = false;
    resetTilt();
    const float way = length(to - transform().position());
    // With no way to go, onDone runs before this returns, so callers must be ready for it before
    // they know the time.
    if (way < almostNothing) {
        if (onDone) onDone();
        return 0;
    }
    // At speed 1 and a screen diagonal of 2000 units, 500 units take 0.25 seconds.
    const float time = way / (speed * length(Screen::size()));
    flight = start(Anims::interp(time, 0, mode, std::move(step), {}, std::move(onDone)));
    return time;
}

float PlayingCard::bounceToCard(const PlayingCard& card, Done onDone)
{
    const Vec3 from = transform().position(), to = card.transform().position();
    const auto fly = [=, this](float part) {
        DeviceMonitor::highFPS();
        transform().setPosition(blend(from, to, part));
        tilt(throwSpin);
        setVisibleSide();
    };
    return bounce(to, bounceCardSpeed, bounceCardMode, fly, std::move(onDone));
}

float PlayingCard::bounceOffStack(const CardStack& stack, Done onDone)
{
    const float there = 0.5f - bounceStall, backAgain = 0.5f + bounceStall;
    const Vec3 from = transform().position(), to = stack.topPosition().position;
    const auto fly = [=, this](float part) {
        DeviceMonitor::highFPS();
        // With a stall of 0.0667 the card arrives at part 0.433, waits until 0.567 and is back at
        // 1; parts 0.217 and 0.783 are both halfway. The stall must stay below 0.5, or no time is
        // left for the way.
        const float way = part < there ? part / there : part < backAgain ? 1 : (1 - part) / (1 - backAgain);
        transform().setPosition(blend(from, to, way));
        tilt(way < 1 ? throwSpin : 0);
        setVisibleSide();
    };
    return bounce(to, bounceStackSpeed, bounceStackMode, fly, std::move(onDone));
}

void PlayingCard::resetTilt()
{
    tiltSideVel = tiltVel = Vec3(0);
    // Without this the next tilt() would take the jump from an old position for speed.
    tiltPos = transform().position();
    tiltLook = forward;
}

// In a curve it leans like a bird.
void PlayingCard::tilt(float spinSpeed)
{
    constexpr float slowing = 0.75f, braking = 2;
    const float step = Time::delta();
    if (step <= 0) return;
    Vec3 velocity = (transform().position() - tiltPos) / step;
    velocity.z = 0;
    // The sideways speed fades at each call, 100 to 73, and only the part of the motion across the
    // last direction adds to it. Straight flight therefore levels out.
    tiltSideVel = normalized(tiltSideVel) * std::max(length(tiltSideVel) * slowing - braking, 0.f);
    if (tiltVel != Vec3(0)) {
        const Vec3 ahead = normalized(tiltVel);
        tiltSideVel += velocity - ahead * dot(velocity, ahead);
    }
    const float speed = (length(tiltSideVel) - throwTiltSpeedMin) / (throwTiltSpeedMax - throwTiltSpeedMin);
    // Up to 10 units a second there is no lean, from 100 on the full 0.8; 55 gives half of it.
    const Vec3 wanted = normalized(forward - normalized(tiltSideVel) * clamp01(speed) * throwTiltLeanMax);
    tiltLook = normalized(blend(tiltLook, wanted, throwTiltInterp));
    // Read before lookAlong() sets a new rotation, so that the spin goes on from where it was.
    const float turned = transform().angles().z;
    transform().lookAlong(tiltLook, up);
    if (spinSpeed != 0) {
        Vec3 angles = transform().angles();
        angles.z = repeated(turned + step * spinSpeed, 360);
        transform().setAngles(angles);
    }
    tiltVel = velocity;
    tiltPos = transform().position();
}

// ---- the pointer

void PlayingCard::pointerClicked(const PointerEvent&)
{
    if (!dragging && gameDelegate) gameDelegate->tapCard(*this);
}

void PlayingCard::dragBegan(const PointerEvent& event)
{
    if (dragging || (parentStack && !parentStack->canPickup(*this)) || !gameDelegate) return;
    // Set before the game is asked, because pickup() reads the position of this finger.
    dragFinger = event.pointer;
    dragging = gameDelegate->pickupCard(*this, false);
}

void PlayingCard::dragged(const PointerEvent& event)
{
    if (dragging && event.pointer == dragFinger && gameDelegate) gameDelegate->dragCard(*this);
}

void PlayingCard::dragEnded(const PointerEvent& event)
{
    if (dragging && event.pointer == dragFinger && gameDelegate) gameDelegate->dropCard(*this, false);
}

void PlayingCard::describe(Description& values) const
{
    // The letter is picked by the suit's number, so the string must keep the order of Card::Suit:
    // value 12 with suit number 2 gives 12H.
    values("card", std::to_string(int(model.val)) + "CDHS"[std::size_t(model.suit)]);
    values("faceUp", faceUp);
}
