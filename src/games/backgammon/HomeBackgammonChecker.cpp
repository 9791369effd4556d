/*
 * Moves a checker of the home screen between stacks, by a state that update acts on. addToStack
 * names the new stack and, if there was one before, setPath lays a curve to it; fly follows the
 * curve and land hands the checker over to the stack. shiftOnStack instead lets a resting checker
 * slide. Both ways end at targetPos and in Static.
 */
#include "games/backgammon/HomeBackgammonChecker.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/scene/Time.hpp"
#include "games/backgammon/BackgammonBoard.hpp"
#include "games/backgammon/BackgammonCheckerSpawner.hpp"
#include "games/backgammon/CheckerStack.hpp"

using namespace engine;

void HomeBackgammonChecker::created()
{
    mTransform = transform();
    state = State::Static;
    Extensions::Activate(image);
    Extensions::Deactivate(trail);
}

void HomeBackgammonChecker::reset()
{
    // Without a parent, the next addToStack counts as the first one and lays no path.
    parent = parentPrev = nullptr;
    Extensions::Activate(image);
    object().setActive(false);
}

void HomeBackgammonChecker::setState(State newState)
{
    // A path laid during a flight keeps the same state, so its curve isn't hidden here.
    if (state == State::MovingAlongPath && newState != state && movePath) movePath->object().setActive(false);
    if (newState != State::MovingAlongPath && trail) {
        trail->object().setActive(false);
        trail->clear();
    }
    state = newState;
}

void HomeBackgammonChecker::setScale(float scale)
{
    targetScale = scale;
    transform().setLocalScale(scale);
}

void HomeBackgammonChecker::addToStack(CheckerStack& stack)
{
    parentPrev = std::exchange(parent, engine::Ref(stack));
    targetPos = stack.topPosition(true);
    if (parentPrev) setPath();
    transform().setParent(AnimationPanel->get());
    transform().setLastSibling();
}

// Up and down between stacks that point the same way, else across the board.
void HomeBackgammonChecker::setPath()
{
    const CheckerStack &from = *parentPrev, &to = *parent;
    movePath = BackgammonCheckerSpawner::instance->get()->getMovePath(0).getBelow<BezierSpline>(true);
    setState(State::MovingAlongPath);
    const Vec3 start = transform().position();
    const auto upright = [](const CheckerStack& stack, float length) {
        return Vec3(0, stack.isUpsideDown() ? -length : length, 0);
    };
    const auto isOnBoard = [](const CheckerStack& stack) {
        return BackgammonBoard::instance->get()->getStackIndex(&stack) >= 0;
    };
    Vec3 leave = upright(from, pathMoveOffset->y);
    if (from.isUpsideDown() != to.isUpsideDown() && isOnBoard(from) && isOnBoard(to)) {
        const float angle = radians(from.pathAnglePlayer);
        leave = Vec3(std::sin(angle), from.isUpsideDown() ? -std::cos(angle) : std::cos(angle), 0) * pathMoveOffset->x;
    }
    const Transform& space = movePath->transform();
    // Start, two handles and end make one curve, in the spline's own space. The length is read
    // after resampling, since speed and time depend on it.
    movePath->pauseResampling();
    movePath->SetPath({space.toLocal(start), space.toLocal(start + leave),
                       space.toLocal(targetPos + upright(to, pathMoveOffset->y)), space.toLocal(targetPos)});
    movePath->resampleCurve();
    const float length = movePath->getLength();
    // A way of 600 lies halfway between 400 and 800, so it is flown at 1750 units a second.
    // pathTimeDelta is then about 2.9, and the flight takes 0.34 seconds.
    const float far = clamp01((length - pathSpeedDist->x) / (pathSpeedDist->y - pathSpeedDist->x));
    pathMoveSpeed = lerp(pathSpeedRange->x, pathSpeedRange->y, far);
    pathTimeDelta = length > 0 ? pathMoveSpeed / length : 1;
    pathMoveTime = 0;
}

void HomeBackgammonChecker::shiftOnStack(Vec3 localPosition)
{
    // A resting checker starts from zero speed, and one that slides already keeps its speed. One
    // in flight only gets a new targetPos, where land puts it.
    if (state == State::Static) {
        setState(State::Shifting);
        shiftVel = Vec3(0);
    }
    targetPos = parent->transform().toWorld(localPosition);
}

void HomeBackgammonChecker::update()
{
    if (state == State::Shifting) shift();
    if (state == State::MovingAlongPath) fly();
}

void HomeBackgammonChecker::shift()
{
    Vec3 place = transform().position();
    for (int axis = 0; axis < 3; axis++)
        place[axis] = smoothDamp(place[axis], targetPos[axis], shiftVel[axis], shiftTime, Time::delta());
    // Damping slows down near its end, so within shiftDistMin the checker is put exactly on the
    // spot.
    const bool hasArrived = glm::length(targetPos - place) <= shiftDistMin;
    transform().setPosition(hasArrived ? targetPos : place);
    if (hasArrived) setState(State::Static);
}

void HomeBackgammonChecker::fly()
{
    pathMoveTime += Time::delta() * pathTimeDelta;
    const float p = Anims::getPct(pathMoveTime, 1, pathMoveMode);
    transform().setPosition(movePath->GetPoint(p, true));
    if (approximately(p, 1)) land();
}

void HomeBackgammonChecker::land()
{
    transform().setParent(parent->stackParent.get());
    transform().setPosition(targetPos);
    // Static comes before the stack is put in order, since shiftOnStack starts a slide only from
    // that state.
    setState(State::Static);
    parent->updateStackOrder();
}
