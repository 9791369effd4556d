/*
 * Converts an element's place between a fraction of the track and a distance in units, and sets
 * its transform from that fraction; movePath must be set before.
 */
#include "games/marble/board/PathElement.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "engine/scene/Transform.hpp"
#include "games/marble/board/MovePath.hpp"

float PathElement::distanceAlongPath() const { return pathPosition * movePath->length(); }
void PathElement::setDistanceAlongPath(float distance)
{
    pathPosition = engine::clamp01(distance / movePath->length());
}

void PathElement::PositionBeforeElementOnPath(const PathElement& other)
{
    // Not clamped, so near the track's start this can fall below 0. Two radii of 25 on a track of
    // 1000 shift it by 0.05.
    pathPosition = other.pathPosition - movePath->GetDistanceAsPercent(other.radius + radius);
}
void PathElement::PositionAfterElementOnPath(const PathElement& other)
{
    pathPosition = other.pathPosition + movePath->GetDistanceAsPercent(other.radius + radius);
}

float PathElement::worldRadius() const { return radius * transform().worldScale().x; }

void PathElement::UpdateTransform()
{
    const BezierSpline& spline = *movePath->spline;
    transform().setLocalPosition(spline.GetPoint(pathPosition, true, true));
    direction = spline.GetDirection(pathPosition);
}
