/*
 * Moves a checker between stacks with no rules of play behind it. Joining a stack begins a flight
 * if it already had one, a shift glides it to another place, and the frame update carries on
 * whichever of the two is under way until the state is Static again. Both end exactly at
 * targetPos, which is in world space, so a change of the transform's parent on the way doesn't
 * alter the goal.
 */
#include "games/backgammon/home/HomeBackgammonChecker.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Time.hpp"
#include "games/backgammon/board/CheckerStack.hpp"

using engine::Vec3;

void HomeBackgammonChecker::created()
{
    Extensions::Activate(image);
    Extensions::Deactivate(trail);
}

void HomeBackgammonChecker::reset()
{
    parent = parentPrev = nullptr;
    Extensions::Activate(image);
    object().setActive(false);
}

void HomeBackgammonChecker::setState(State newState)
{
    if (newState != State::MovingAlongPath) {
        flight.end();
        Extensions::Deactivate(trail);
        if (trail) trail->clear();
    }
    state = newState;
}

void HomeBackgammonChecker::setScale(float newScale)
{
    targetScale = newScale;
    transform().setLocalScale(newScale);
}

void HomeBackgammonChecker::addToStack(CheckerStack& stack)
{
    parentPrev = std::exchange(parent, engine::Ref(stack));
    targetPos = stack.topPosition(true);
    if (parentPrev) {
        flight.end();
        flight.begin(getPosition(), targetPos, *parentPrev, stack, parentPrev->pathAnglePlayer);
        setState(State::MovingAlongPath);
    }
    transform().setParent(AnimationPanel->get());
    transform().setLastSibling();
}

void HomeBackgammonChecker::shiftOnStack(Vec3 localPos)
{
    targetPos = parent->transform().toWorld(localPos);
    // In flight only the goal changes, and fly() lands on it. A running shift follows the new goal
    // without losing its speed.
    if (state != State::Static) return;
    shiftVel = Vec3(0);
    setState(State::Shifting);
}

void HomeBackgammonChecker::update()
{
    if (state == State::Shifting) shift();
    if (state == State::MovingAlongPath) fly();
}

void HomeBackgammonChecker::shift()
{
    transform().setPosition(engine::smoothDamp(getPosition(), targetPos, shiftVel, shiftTime, engine::Time::delta()));
    if (engine::length(targetPos - getPosition()) > shiftDistMin) return;
    transform().setPosition(targetPos);
    setState(State::Static);
}

void HomeBackgammonChecker::fly()
{
    const float part = flight.advance();
    transform().setPosition(flight.place(part));
    if (part < 1) return;
    // The parent changes before the position is set, and the stack sorts its checkers only once
    // this one is at rest.
    transform().setParent(parent->stackParent.get());
    transform().setPosition(targetPos);
    setState(State::Static);
    parent->updateStackOrder();
}
