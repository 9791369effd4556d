/*
 * Builds one mesh afresh on each late(): cross-lines along the blocks, then marks on their
 * elements, then the shots. All pens end in line(), which appends a thin quad, so what is drawn
 * later comes later in the mesh. Drawing also counts down the debug frame counters of elements and
 * shots, which therefore stand still while the view is off.
 */
#include "games/marble/board/MarbleDebugView.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "core/helpers/Colors.hpp"
#include "engine/scene/SceneObject.hpp"
#include "engine/ui/Input.hpp"
#include "games/marble/board/IMarbleGameDelegate.hpp"
#include "games/marble/board/MarbleElement.hpp"
#include "games/marble/board/ShootBehavior.hpp"
#include "games/marble/board/SpacerElement.hpp"

using namespace engine;

void MarbleDebugView::late()
{
    if (Input::wasDebugPressed()) isOn = !isOn;
    // Emptied before the test, so that switching the view off also removes the last lines.
    mesh = {};
    if (!isOn) return;
    for (const auto& path : IMarbleGameDelegate::instance()->tracks())
        for (const auto& block : path->marbleBlocks) {
            drawBlock(*block);
            for (const auto& element : block->blockElements) drawElement(*element);
        }
    // The search starts at the parent, because the shots aren't below this object itself.
    for (ShootBehavior* shot : object().parent()->allBelow<ShootBehavior>()) drawShot(*shot);
}

void MarbleDebugView::drawBlock(const MarbleBlock& block)
{
    constexpr float apart = 20;
    const MovePath& path = *block.movePath;
    // A block from 100 to 150 gets lines at 100, 120 and 140; its front edge has one only if the
    // length is a multiple of 20.
    for (float way = block.startDistance; way <= block.endDistance; way += apart) {
        // Parts of a block beyond either end of the track are drawn at that end.
        const float place = clamp01(path.GetDistanceAsPercent(way));
        across(path.spline->GetPoint(place, true, true), path.spline->GetDirection(place), Colors::white());
    }
}

void MarbleDebugView::drawElement(PathElement& element)
{
    const Vec3 at = element.transform().localPosition();
    if (element.debugHighlightFrames > 0) {
        element.debugHighlightFrames--;
        circle(at, element.radius, element.debugColor);
    }
    const auto* spacer = dynamic_cast<const SpacerElement*>(&element);
    if (!spacer) return;
    // One line at each edge of the spacer, a radius behind and a radius ahead of its centre.
    for (const float side : {-1, 1})
        across(at + normalized(element.direction) * (side * element.radius), element.direction, element.debugColor);
    line(at, at + spacer->debugOffsetVector, Colors::red());
}

void MarbleDebugView::drawShot(ShootBehavior& shot)
{
    const Vec3 at = shot.transform().localPosition();
    if (shot.isFlying()) {
        line(shot.startPos, shot.targetPos, Colors::red());
        line(at, at + shot.relativeVelocity, Colors::blue());
    }
    // Separate from the flight above: the marks of a collision last for their own number of drawn
    // frames, even once the shot no longer flies.
    if (shot.debugDrawFrames <= 0) return;
    shot.debugDrawFrames--;
    line(shot.debugOffsetPos, shot.debugOffsetPos + shot.debugOffset, Colors::red());
    line(shot.debugOffsetPos2, shot.debugOffsetPos2 + shot.relativeVelocity, Colors::blue());
    circle(shot.debugCollisionPos, shot.marble->radius, Colors::white());
}

// ---- pens

void MarbleDebugView::line(Vec3 from, Vec3 to, Color color)
{
    constexpr float halfWidth = 1;
    // A quarter turn of the way gives the side. From (0, 0) to (10, 0) it is (0, 1), and the
    // corners are (0, -1), (0, 1), (10, 1) and (10, -1).
    const Vec3 way = normalized(to - from), side = Vec3(-way.y, way.x, 0) * halfWidth;
    // Must be read before the corners are added, so that the triangles refer to this quad: the
    // second line starts at 4.
    const int first = int(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), {from - side, from + side, to + side, to - side});
    mesh.colors.insert(mesh.colors.end(), 4, color);
    mesh.triangles.insert(mesh.triangles.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void MarbleDebugView::across(Vec3 place, Vec3 direction, Color color)
{
    constexpr float halfLength = 50;
    const Vec3 side = normalized(Vec3(-direction.y, direction.x, 0)) * halfLength;
    line(place - side, place + side, color);
}

void MarbleDebugView::circle(Vec3 center, float radius, Color color)
{
    constexpr int steps = 24;
    const auto at = [&](int step) {
        const float angle = 2 * pi * float(step) / steps;
        return center + Vec3(std::cos(angle), std::sin(angle), 0) * radius;
    };
    // The last step ends at a full turn, where the first began, and so closes the ring.
    for (int i = 0; i < steps; i++) line(at(i), at(i + 1), color);
}
