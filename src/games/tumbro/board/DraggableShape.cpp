/*
 * Takes a piece of the tray through being picked up, dragged, sprung home or placed. Pointer
 * events don't move it themselves but ask the game delegate, while pickup(), drag(), drop() and
 * place() do the moving. The flags `dragging` and `dropping` choose what update() does in a frame:
 * let the piece rise over the finger, or bring it home. SetRootPosition() has to come before a
 * drop, as it saves the parent and the place to which the piece returns.
 */
#include "games/tumbro/board/DraggableShape.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/motion/Anims.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;

namespace {

constexpr Vec3 up{0, 1, 0};

// From the anchor of a lying or standing cell: pieces of one or two cells reach further out than wide ones.
struct Reach {
    // In sizes of the anchor cell, which itself spans 0 to 1.
    float min, max;
};
Reach across(int width)
{
    // Width 1 gives -2 to 3 and width 2 gives -1.5 to 3.5, both five cells about the middle; width
    // 4 gives -1 to 5, one cell more on each side.
    const float middle = float(width - 1) * 0.5f;
    return width > 2 ? Reach{-1, float(width + 1)} : Reach{middle - 2, middle + 3};
}
Reach upright(int height)
{
    // Further rows hang below the anchor, so they count downward: height 3 fills -2 to 1 and
    // reaches from -3 to 2.
    const float middle = float(height - 1) * 0.5f;
    return height > 2 ? Reach{-float(height), 2} : Reach{-2 - middle, 3 - middle};
}

} // namespace

void DraggableShape::randomShape(Vec2 size, Vec2 spacing)
{
    // Comes first: the reach and the shadows below are measured on the new shape.
    setShapeMasks(getShapeMasks(randomShapePreset()), size, spacing);
    setColor(Colors::random());
    if (pickupHelper) {
        const Reach x = across(width), y = upright(height);
        pickupHelper->color = Colors::black(1 / 255.f);
        pickupHelper->rect().setAnchors({x.min, y.min}, {x.max, y.max});
    }
    for (std::size_t i = 0; i < std::min(shadows.size(), cellList.size()); i++) {
        constexpr float below = 12;
        const Vec3 cell = cellList[i]->transform().localPosition();
        shadows[i]->transform().setLocalPosition(cell - up * below);
    }
}

void DraggableShape::scaleToSize(Vec2 size, bool saveTarget)
{
    // The saved size is the full one, which rising and falling are reckoned from. The scale is
    // relative to `baseSize`: 50 on a base of 100 gives 0.5.
    if (saveTarget) targetSize = size;
    transform().setLocalScale({size / baseSize, 1});
}

void DraggableShape::SetRootPosition()
{
    scaleToSize(targetSize * restingScale);
    // Parent and place are saved together, the place in world units. If the tray moves later,
    // UpdateRootPosition() has to run again, or the piece goes back to the old spot.
    startParent = transform().parent();
    UpdateRootPosition();
}

void DraggableShape::slideIn(float delay)
{
    sliding.stop();
    sliding = start(Anims::slideIn(transform(), Anims::SlideDir::Down, 0.3f, delay, Anims::Modes::EaseInOut));
}

void DraggableShape::allowRaycasts(bool enabled)
{
    if (auto* group = object().get<CanvasGroup>()) group->blocksInput = enabled;
}

void DraggableShape::showShadows(bool isShown)
{
    // Shadows beyond the number of cells stay off, whatever was asked.
    for (std::size_t i = 0; i < shadows.size(); i++) shadows[i]->setActive(isShown && i < cellList.size());
}

// Its anchor is the upper left cell.
Rect DraggableShape::body() const
{
    const Vec2 cell = rect().rect().size();
    // Starting from 0 counts the anchor cell even where the shape leaves that corner open. Cells
    // of 30 at (30, 0) and (0, -30) give a square of 60 from (-15, -45).
    Vec2 low(0), high(0);
    for (const auto& each : cellList) {
        const Vec2 at(each->transform().localPosition());
        low = glm::min(low, at), high = glm::max(high, at);
    }
    return {low.x - cell.x / 2, low.y - cell.y / 2, high.x - low.x + cell.x, high.y - low.y + cell.y};
}

void DraggableShape::pickup(Transform& newParent)
{
    DeviceMonitor::highFPS();
    // A slide that ran on would pull the piece away from the finger.
    sliding.stop();
    Tools::setAlpha(object().get<CanvasGroup>(), 1);
    dropping = false;
    pickupTime = Time::scene();
    // The new parent has to be set before the grip takes hold, which reckons with that parent's
    // scale.
    if (&newParent != transform().parent()) transform().setParent(&newParent);
    // The finger's way counts in units of the panel, which shrinks with its group on low screens.
    grip.take(rect(), dragFinger, Vec2(inputAccelX, inputAccelY) / transform().parent()->worldScale().x, body());
    allowRaycasts(false);
    showShadows(true);
}

void DraggableShape::updateDragOffsets()
{
    DeviceMonitor::highFPS();
    // Lift and size grow together: after 0.05 seconds, with the default values, the piece is 75
    // panel units up and at 0.75 of its full size.
    const float risen = clamp01((Time::scene() - pickupTime) / dragVertTime);
    dragOffsetY = risen * dragOffsetYMax * transform().parent()->worldScale().y;
    scaleToSize(targetSize * blend(restingScale, 1.f, risen));
    grip.hold(dragOffsetY);
}

void DraggableShape::drag()
{
    DeviceMonitor::highFPS();
    grip.move(dragOffsetY);
}

void DraggableShape::drop(bool animated, float delay, Transform* travelTransform)
{
    DeviceMonitor::highFPS();
    dragging = false;
    dragFinger = -1;
    showShadows(false);
    if (!animated) return finishDrop();
    dropping = true;
    // The spring takes over the speed of the drag, so the piece doesn't halt where it is let go.
    spring.dropVel = grip.velocity();
    dropDelay = delay;
    dropTime = Time::scene();
    if (travelTransform && travelTransform != transform().parent()) {
        transform().setParent(travelTransform);
        transform().setLastSibling();
    }
    // It can be taken again on its way home; pickup() then clears `dropping`.
    allowRaycasts(true);
}

void DraggableShape::updateDropTransition()
{
    DeviceMonitor::highFPS();
    if (dropDelay > 0) {
        dropDelay -= Time::delta();
        // The start moves along during the delay, so that shrinking begins only after it.
        dropTime = Time::scene();
        return;
    }
    const float fallen = clamp01((Time::scene() - dropTime) / dragVertTime);
    dragOffsetY = 0;
    scaleToSize(targetSize * blend(1.f, restingScale, fallen));
    if (spring.move(transform(), startPos, Time::delta())) finishDrop();
}

void DraggableShape::finishDrop()
{
    dropping = false;
    allowRaycasts(true);
    transform().setParent(startParent.get());
    scaleToSize(targetSize * restingScale);
    // Set last, so that the piece ends exactly at home whatever the change of parent or the spring
    // left over.
    transform().setPosition(startPos);
}

void DraggableShape::place(Vec3 target, bool animated, float delay, std::function<void()> onDone)
{
    constexpr float time = 0.1f;
    DeviceMonitor::highFPS();
    // Ends a drag or a drop first, or update() would go on scaling and moving the piece against
    // the animation below.
    letGo();
    scaleToSize(targetSize); // it may still have been growing
    // Here `target` and `delay` go unused, and onDone runs before place() returns. It must not be
    // empty: calling an empty std::function throws.
    if (!animated) return onDone();
    start(
        Anims::move(transform(), transform().position(), target, time, delay, Anims::Modes::Linear, std::move(onDone)));
}

void DraggableShape::letGo()
{
    sliding.stop();
    dragging = dropping = false;
    dragFinger = -1;
    dragOffsetY = 0;
    showShadows(false);
    allowRaycasts(true);
    Tools::setAlpha(object().get<CanvasGroup>(), 1);
}

Vec2 DraggableShape::pointerFor(Vec2 place) const
{
    // Saved at resting scale, the way from cell to panel middle grows by 1 / restingScale at full
    // size: with the panel at 100, the cell at 80 and a scale of 0.5, the mouse has to be 40 to
    // the right of `place`.
    return place + (Vec2(startParent->position()) - Vec2(startPos)) / restingScale;
}

void DraggableShape::update()
{
    if (dropping)
        updateDropTransition();
    else if (dragging)
        updateDragOffsets();
}

// ---- the pointer

void DraggableShape::grab()
{
    // Both the press and the start of the drag come here. The second does nothing if the first
    // took the piece, and asks again if the delegate refused.
    if (!dragging && gameDelegate) dragging = gameDelegate->pickupShape(*this, false);
}
void DraggableShape::release() // both the release and the end of the drag come here
{
    // The second call does nothing once drop() or letGo() has cleared `dragging`.
    if (dragging && gameDelegate) gameDelegate->dropShape(*this, false);
}

void DraggableShape::pointerDown(const PointerEvent& event)
{
    DeviceMonitor::highFPS();
    // Set before grab(), since pickup() hands it to the grip. Another finger can't take over a
    // drag that is under way.
    if (!dragging) dragFinger = event.pointer;
    grab();
}
void DraggableShape::dragBegan(const PointerEvent&) { grab(); }
void DraggableShape::dragged(const PointerEvent&)
{
    if (dragging && gameDelegate) gameDelegate->dragShape(*this);
}
void DraggableShape::pointerUp(const PointerEvent&)
{
    DeviceMonitor::highFPS();
    release();
}
void DraggableShape::dragEnded(const PointerEvent&) { release(); }
