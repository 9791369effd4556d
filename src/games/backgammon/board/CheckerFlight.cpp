/*
 * Shapes a four-point curve taken from the spawner and tells how far along it a checker is.
 * begin() turns the curve's length into a share of the way per second; after it, advance() adds up
 * one frame's share and eases it, and place() gives the point for that part. end() switches the
 * curve off and lets go of it, so place() needs a new begin() first.
 */
#include "games/backgammon/board/CheckerFlight.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "engine/scene/Time.hpp"
#include "games/backgammon/board/BackgammonBoard.hpp"
#include "games/backgammon/board/BackgammonCheckerSpawner.hpp"

using engine::Vec3;

static Vec3 vertical(const CheckerStack& stack)
{
    const float length = CheckerFlight::pathMoveOffset->y;
    return {0, stack.isUpsideDown() ? -length : length, 0};
}

static bool isOnTrack(const CheckerStack& stack)
{
    const BackgammonBoard* const board = BackgammonBoard::instance->get();
    return board && board->getStackIndex(&stack) >= 0;
}

// Only a flight between two points of the track on opposite sides leaves at an angle; bars, goals
// and the same side go straight up or down. 30 degrees give a handle of (100, 173), or (100, -173)
// from an upside-down stack.
static Vec3 firstHandle(const CheckerStack& leaves, const CheckerStack& reaches, float angle)
{
    const bool crosses = leaves.isUpsideDown() != reaches.isUpsideDown();
    if (!crosses || !isOnTrack(leaves) || !isOnTrack(reaches)) return vertical(leaves);
    const float turn = engine::radians(angle);
    return Vec3(std::sin(turn), leaves.isUpsideDown() ? -std::cos(turn) : std::cos(turn), 0) *
           CheckerFlight::pathMoveOffset->x;
}

void CheckerFlight::begin(Vec3 from, Vec3 to, const CheckerStack& leaves, const CheckerStack& reaches, float angle,
                          float size)
{
    movePath = BackgammonCheckerSpawner::instance->get()->getMovePath(0).getBelow<BezierSpline>();
    movePath->pauseResampling();
    movePath->SetControlPoint(0, from); // joints first: they take their handles along
    movePath->SetControlPoint(3, to);
    movePath->SetControlPoint(1, from + firstHandle(leaves, reaches, angle) * size);
    movePath->SetControlPoint(2, to + vertical(reaches) * size);
    // Once, after all four points are in, and before the length is asked for.
    movePath->resampleCurve();

    // A length of 600 lies halfway between 400 and 800: 1750 units a second, so about 0.34
    // seconds. On a board of size 0.75 the same way measures 450, counts as 600 and takes as long.
    const float length = movePath->getLength() / size;
    pathMoveSpeed = engine::lerp(pathSpeedRange->x, pathSpeedRange->y,
                                 (length - pathSpeedDist->x) / (pathSpeedDist->y - pathSpeedDist->x));
    // At least 1, so that a way of no length doesn't divide by zero.
    pathTimeDelta = pathMoveSpeed / std::max(length, 1.f);
    pathMoveTime = 0;
}

float CheckerFlight::advance()
{
    pathMoveTime += engine::Time::delta() * pathTimeDelta;
    const float part = Anims::getPct(pathMoveTime, 1, pathMoveMode);
    // Made exactly 1, because Checker::fly() goes on as long as the part is less.
    return engine::approximately(part, 1) ? 1 : part;
}

// The curve was made of places in the world.
Vec3 CheckerFlight::place(float part) const { return movePath->GetPoint(part, true, true); }

void CheckerFlight::end()
{
    if (movePath) movePath->object().setActive(false);
    movePath = nullptr;
}
