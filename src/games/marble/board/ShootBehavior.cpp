/*
 * Flies a marble in a straight line until it touches an element of a track or leaves the play
 * area. Each frame tests the whole move against the tracks before the marble is moved, so a fast
 * shot does not jump over an element. A touch goes through land, which records the gaps crossed
 * since the start and hands the marble to the delegate. Leaving the area, or a refusal by the
 * delegate, ends in miss, which recycles the marble.
 */
#include "games/marble/board/ShootBehavior.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/scene/Time.hpp"
#include "games/marble/board/IMarbleGameDelegate.hpp"
#include "games/marble/board/MarbleElement.hpp"

using namespace engine;

void ShootBehavior::ShootAt(Vec3 target, float speed)
{
    startPos = transform().localPosition();
    targetPos = target;
    debugDrawFrames = 0;
    velocity = normalized(target - startPos) * speed;
    isShooting = true;
    numGapsInShot = 0;
    shortestGapLength = std::numeric_limits<float>::max();
    trail->setEnabled(true);
    trail->isEmitting = true;
    const Color color = Colors::lighter(marble->namedColor().color, 1);
    trail->gradient = {{{0, color}, {1, color}}, {{0, .7f}, {1, 0}}};
}

void ShootBehavior::stop()
{
    isShooting = false;
    trail->isEmitting = false;
}

std::optional<Vec3> ShootBehavior::TryToCollide(Vec3 move, const PathElement& other)
{
    if (!other.isCollider) return {};
    const Vec3 from = transform().localPosition(), center = other.transform().localPosition(), way = center - from;
    const float reach = engine::length(move), together = marble->radius + other.radius;
    if (engine::length(way) > reach + 2 * marble->radius) return {};
    const Vec3 along = normalized(move), nearest = from + along * dot(way, along);
    const float aside = engine::length(nearest - center);
    if (aside >= together) return {};
    // The nearest point lies beside the centre, so the contact is found by going back along the
    // flight after Pythagoras: with radii of 25 each and 30 aside, it is 40 units back.
    const Vec3 hit = nearest - along * std::sqrt(together * together - aside * aside);
    if (engine::length(hit - from) > reach) return {};
    debugOffsetPos = center, debugOffsetPos2 = from, debugOffset = nearest - center, debugCollisionPos = hit;
    return hit;
}

std::optional<ShootBehavior::Hit> ShootBehavior::findHit(const MovePath& path, Vec3 move)
{
    const Vec3 from = transform().localPosition();
    std::optional<Hit> nearest;
    path.GetPathElements(pathElements);
    for (const MarbleBlock::Element& element : pathElements) {
        // Elements come in track order, not in flight order, so all are tried and the nearest
        // contact wins.
        const auto place = TryToCollide(move, *element);
        if (place && (!nearest || engine::length(*place - from) < engine::length(nearest->place - from)))
            nearest = Hit{*place, element};
    }
    return nearest;
}

void ShootBehavior::update()
{
    if (!isShooting) return;
    const auto& tracks = IMarbleGameDelegate::instance()->tracks();
    // The first track stands for all of them: while it is paused, shots hang in the air.
    if (!tracks.front()->isRunning || Time::delta() <= 0) return;
    relativeVelocity = velocity * Time::delta();
    for (const auto& path : tracks)
        if (const auto hit = findHit(*path, relativeVelocity)) return land(*path, *hit);

    constexpr float behind = 100; // a marble is gone when all of it has left
    const Vec3 place = transform().localPosition() + relativeVelocity;
    transform().setLocalPosition(place);
    marble->roll(engine::length(place - startPos));
    const Rect area = object().parent()->rect().rect();
    // Flying right past an edge at 500, the marble counts as gone once it is beyond 600.
    if (!area.contains(Vec2(place - normalized(velocity) * behind))) miss();
}

void ShootBehavior::land(MovePath& path, const Hit& hit)
{
    stop();
    // The way into the block is laid from the marble's place, so this has to be set before
    // AddElementToPath.
    transform().setLocalPosition(hit.place);
    recordGaps(path, hit.place);
    // By the way that the track takes there: the nearest place on it may belong to the next lap.
    const Vec3 fromStruck = hit.place - hit.element->transform().localPosition();
    const float side = dot(fromStruck, hit.element->direction) > 0 ? 1 : -1;
    // On a track of 5000 units, an element with radius 25 struck at 0.5 gives 0.505 if hit from
    // ahead and 0.495 from behind.
    const float place = hit.element->pathPosition + side * path.GetDistanceAsPercent(hit.element->radius);
    MarbleBlock& block = *path.GetMarbleBlockFor(*hit.element);
    if (!IMarbleGameDelegate::instance()->AddElementToPath(block, place, *marble)) return miss();
    debugDrawFrames = 30;
}

void ShootBehavior::recordGaps(const MovePath& path, Vec3 end)
{
    const int count = path.TryFindGapsInPath(startPos, end, gaps);
    for (int i = 0; i < count; i++) {
        const GapData& gap = gaps[std::size_t(i)];
        // First along the track, not along the flight, since gaps are searched from the track's
        // start.
        if (numGapsInShot++ == 0) firstGapPos = {gap.intersection, 0};
        shortestGapLength = std::min(shortestGapLength, gap.gapLength);
    }
}

void ShootBehavior::miss()
{
    stop();
    IMarbleGameDelegate::instance()->OnMarbleMissed();
    marble->Recycle();
}
