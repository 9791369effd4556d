/*
 * Moves one checker between stacks and lets the finger move it. update() runs spring(), shift() or
 * fly() according to the state, and all three end in rest(), which puts the checker on its slot
 * and makes it Static. addToStack() sets the new parent and target and starts the spring;
 * pathMoveToStack() must follow it, since it turns that same move into a curve. The finger's
 * callbacks act on `touched`, the pile's top checker, and leave the decisions to the game
 * controller.
 */
#include "games/backgammon/board/Checker.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"
#include "games/backgammon/board/CheckerStack.hpp"
#include "games/backgammon/round/BackgammonGameController.hpp"

using engine::Vec2;
using engine::Vec3;

// The state is Static already; it is set again for what setState() does besides: trail off, hits
// on, the right pictures shown.
void Checker::created()
{
    setState(State::Static);
    setSelected(false);
    setInteractive(false);
}

// ---- looks

void Checker::setSelected(bool value)
{
    isSelected = value;
    highlight->setActive(value);
    if (imageCanvas) imageCanvas->order = value ? imageCanvasOrder.y : imageCanvasOrder.x;
    showLift(false);
}

// Pressing outweighs choosing: a chosen checker shrinks from 1.06 to 0.94 under the finger and
// goes back to 1.06, not 1, on release.
void Checker::showLift(bool isPressed) { lift->setLocalScale(isPressed ? 0.94f : isSelected ? 1.06f : 1); }

void Checker::setInteractive(bool value)
{
    if (!interactiveGlow) return;
    interactiveGlow->setActive(value);
    // While it glows, the stack may have hung the glow under itself. It must come home when
    // switched off, or it would stay behind when the checker leaves.
    if (value) return;
    interactiveGlow->transform().setParent(&transform(), false);
    interactiveGlow->transform().setFirstSibling();
    interactiveGlow->transform().setLocalPosition({0, 0, 0});
}

void Checker::setScale(float newScale)
{
    targetScale = newScale;
    transform().setLocalScale(newScale);
}

void Checker::setState(State newState)
{
    // Whatever cuts a flight short comes through here, so the borrowed curve is given up in each
    // case.
    if (state == State::MovingAlongPath && newState != state) flight.end();
    // MovingAlongPath isn't in the list: the trail that Moving switched on just before stays on
    // for the flight.
    if (newState == State::Moving || newState == State::Static || newState == State::Shifting) {
        trail->object().setActive(newState == State::Moving);
        trail->clear();
    }
    const bool isOnBoard = newState == State::Static || newState == State::Shifting;
    object().need<engine::Image>().takesHits = isOnBoard; // what flies doesn't come between the finger and a stack
    if (isOnBoard) {
        // The pictures change only on the board, so a checker on its way to the goal keeps its
        // face until it lands there.
        const bool isHome = imageGoal && parent && parent->isGoal;
        image->setActive(!isHome);
        if (imageGoal) imageGoal->setActive(isHome);
        shadow->setActive(!isHome);
    }
    state = newState;
}

// ---- motion

void Checker::addToStack(CheckerStack& stack)
{
    parentPrev = parent;
    parent = stack;
    setState(State::Moving);
    // The stack counts this checker already: as the third of a pile it heads for slot 2.
    targetPos = stack.topPosition(true);
    transform().setParent(AnimationPanel->get());
    transform().setLastSibling();
}

void Checker::shiftOnStack(Vec3 localPos)
{
    targetPos = parent->stackParent->toWorld(localPos);
    // One in flight only takes the new target and goes on; one that slides already keeps its
    // speed.
    if (state != State::Static) return;
    shiftVel = Vec3(0);
    setState(State::Shifting);
}

// A world scale of 1.28 against the full 1.707 gives 0.75. Without a stack it is 1.
float Checker::boardSize() const
{
    constexpr float fullScale = 640.f / 375;
    return parent ? parent->transform().worldScale().x / fullScale : 1;
}

void Checker::pathMoveToStack(std::function<void()> onDone)
{
    if (!parentPrev) return;
    onPathMoveDone = std::move(onDone);
    setState(State::MovingAlongPath);
    // fly() compares this with targetPos, which may still change on the way.
    pathEnd = targetPos;
    flight.begin(getPosition(), pathEnd, *parentPrev, *parent,
                 team == Team::Computer ? parentPrev->pathAngleCPU : parentPrev->pathAnglePlayer, boardSize());
    mAnimator->setBool("IsTop", parentPrev->isUpsideDown());
    mAnimator->trigger("LaunchTrigger");
}

// fly() comes last because its callback may start a new move, which then waits for the next frame.
void Checker::update()
{
    if (state == State::Moving) spring();
    if (state == State::Shifting) shift();
    if (state == State::MovingAlongPath) fly();
}

// Only the length of moveVel counts; the way is straight to the target. From rest, 100 units away,
// it becomes 1000, which at 60 frames a second is a step of about 17. Once a step would cover what
// is left, the checker is put down, so it can't overshoot.
void Checker::spring()
{
    const Vec3 place = transform().position(), way = targetPos - place;
    moveVel += way * moveSpringStiffness + moveVel * moveSpringDamping;
    const float step = std::min(moveSpringDeltaTimeMax, engine::Time::delta()) * engine::length(moveVel);
    if (engine::length(way) > std::max(moveSpringMinDist, step))
        transform().setPosition(place + engine::normalized(way) * step);
    else
        finishDrop();
}

void Checker::shift()
{
    const Vec3 place =
        engine::smoothDamp(transform().position(), targetPos, shiftVel, shiftTime, engine::Time::delta());
    transform().setPosition(place);
    // The distance that counts as arrived shrinks with the board: 0.75 units at size 0.75.
    if (engine::length(targetPos - place) <= shiftDistMin * boardSize()) rest();
}

void Checker::fly()
{
    const float part = flight.advance();
    // The curve still ends at pathEnd. If the target has moved by 20 since, 10 of that is added
    // halfway and all 20 at the end, so the checker lands on the new slot without a jump.
    transform().setPosition(flight.place(part) + (targetPos - pathEnd) * part);
    if (part < 1) return;
    finishDrop();
    mAnimator->setBool("IsTop", parent->isUpsideDown());
    mAnimator->trigger("LandTrigger");
    // Called when the checker already rests on its stack. The member is emptied first, so a
    // callback that starts another flight can store its own.
    if (const auto done = std::exchange(onPathMoveDone, nullptr)) done();
}

void Checker::finishDrop()
{
    // The new parent comes first: rest() sets a local position under it, and updateStackOrder()
    // passes over checkers that hang elsewhere.
    transform().setParent(parent->stackParent.get());
    rest();
    parent->updateStackOrder();
}

// The slot's own place, not the world's: the board may be shaking.
void Checker::rest()
{
    moveVel = Vec3(0);
    transform().setLocalPosition(parent->stackParent->toLocal(targetPos));
    // If the stack no longer holds this checker, the slot is -1 and the place made from targetPos
    // stands.
    if (const int slot = parent->slotOf(*this); slot >= 0)
        transform().setLocalPosition(parent->nthPosition(slot, false));
    setState(State::Static);
}

// The parents are cleared before setState(), which would otherwise show the edge picture of a
// checker taken from the goal. A running flight ends there too, without its callback being called.
void Checker::reset()
{
    letGo();
    isSelected = false;
    parent = parentPrev = nullptr;
    onPathMoveDone = nullptr;
    setInteractive(false);
    setState(State::Static);
    object().setActive(false);
    transform().setParent(&BackgammonCheckerSpawner::instance->get()->transform(), false);
    transform().setLocalPosition({0, 0, 0});
    transform().setLocalAngles({0, 0, 0});
}

// ---- the finger

void Checker::drag(const Ref<engine::Camera>& eventCamera)
{
    if (state == State::Shifting) setState(State::Static); // else it would slide out of the hand
    if (state != State::Static) return;                    // it has yet to land
    // The finger's place is found within the checker's own rectangle, then taken from there into
    // the world.
    transform().setPosition(
        transform().toWorld({engine::Camera::toRectangle(rect(), getDragScreenPos(), eventCamera.get()), 0}));
}

Vec2 Checker::getDragScreenPos() const { return Tools::getDragInputPos(dragFinger); }

void Checker::letGo()
{
    isDragging = false;
    showLift(false);
}

// The events keep coming to the checker that was pressed, so the one to move is remembered for the
// whole gesture, even if the pile changes meanwhile.
void Checker::pointerDown(const engine::PointerEvent&)
{
    Checker* const top = parent ? parent->getTop() : nullptr;
    touched = top ? top : this;
    touched->showLift(true);
}

void Checker::pointerUp(const engine::PointerEvent&)
{
    if (touched) touched->showLift(false);
}

void Checker::dragBegan(const engine::PointerEvent&)
{
    BackgammonGameController* const game = BackgammonGameController::instance->get();
    // If the game refuses the pickup, isDragging stays false and the two callbacks below ignore
    // the rest of the gesture.
    if (touched) touched->isDragging = draggingEnabled && game && game->pickupChecker(*touched);
}

void Checker::dragged(const engine::PointerEvent& event)
{
    if (!touched || !touched->isDragging) return;
    // Set before the game is told, as drag() reads the finger through getDragScreenPos().
    touched->dragFinger = event.pointer;
    BackgammonGameController::instance->get()->dragChecker(*touched, event.pressCamera);
}

void Checker::dragEnded(const engine::PointerEvent& event)
{
    if (!touched || !touched->isDragging) return;
    touched->letGo();
    BackgammonGameController::instance->get()->dropChecker(*touched, event.pressCamera);
}
