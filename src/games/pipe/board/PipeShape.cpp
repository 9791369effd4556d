/*
 * Moves a piece between rack, finger and board, and keeps its state. Presses go to the delegate,
 * which decides what happens; picking up, dropping and laying then change the state, the parent
 * and the scale together. While held or springing back, the piece is driven by update on each
 * frame; glides and landings run as routines, which must be stopped before something else moves
 * it. A change of state can also free the cell on the board, so its order against lastGridPos
 * matters.
 */
#include "games/pipe/board/PipeShape.hpp"
#include "core/chance/MatchRandom.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/board/PipeGameGrid.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;
using Modes = Anims::Modes;

namespace {

constexpr float dragVertTime = 0.1f;                      // to rise above the finger, and to change its size
constexpr float inputAccelX = 1.15f, inputAccelY = 1.33f; // the piece goes further than the finger

} // namespace

void PipeShape::setState(ShapeState newState, bool forced)
{
    using enum ShapeState;
    if (newState == state && !forced) return;
    const ShapeState old = state;
    state = newState;
    const bool isFilling = newState == BoardFilling;
    // A movable piece that leaves the board frees its cell here, so pickup needs no call of its
    // own. Filling or becoming fixed keeps the cell, because the piece stays there.
    if (old == BoardDynamic && !isFilling && newState != BoardStatic && board) board->removeShape(*this, lastGridPos);
    // The plain ground comes back first; if the piece goes from fixed to filling, the line further
    // down overrides it.
    if (colorBlock && (old == BoardStatic || old == BoardFilling)) imageBG->color = colorBlock->shapeBG;
    if (!isFilling) return;
    if (colorBlock) imageBG->color = colorBlock->shapeBGFill;
    hideText(true);
}

void PipeShape::setup(ShapeType type)
{
    shapeType = type;
    reset();
}

void PipeShape::setName() { object().name = "pipeShape " + std::to_string((*NameIndex)++); }

// Makes a used piece fit for another round. A movable one that still lies on the board gives up
// its cell through setState.
void PipeShape::reset()
{
    setState(ShapeState::Ready, true);
    gliding.stop();
    transform().setParent(nullptr, false);
    transform().setLocalScale(1);
    transform().setLocalAngles({0, 0, 0});
    face->setLocalScale(1);
    Tools::Show(object().get<CanvasGroup>());
    Extensions::Deactivate(shadow);
    resetFills(true);
    setName();
    showText(false);
    setOpen();
}

// Marks the channel as filled when the water enters, not when it is full. The result tells the
// caller which channel to animate.
bool PipeShape::startFilling(Side fromDir)
{
    setState(ShapeState::BoardFilling);
    const bool isPrimary = isPrimaryAxis(fromDir);
    orientFillsToDir(fromDir, isPrimary);
    channel(isPrimary).filled = true;
    return isPrimary;
}

void PipeShape::showText(bool animated)
{
    if (!textLabel) return;
    // Must be read before activating. A label that is already visible doesn't fade in again, it
    // only gets its full strength back.
    const bool wasShown = textLabel->object().isActive();
    textFading.stop();
    Extensions::Activate(textLabel);
    Tools::Show(Ref<Graphic>(textLabel));
    if (animated && !wasShown) textFading = start(Anims::fadeIn(Ref<Graphic>(textLabel)));
}

void PipeShape::hideText(bool animated)
{
    if (!textLabel || !textLabel->object().isActive()) return;
    textFading.stop();
    if (!animated) return textLabel->object().setActive(false);
    // The callback holds the label itself and not the piece. A later showText stops this fading
    // before it can hide the label.
    textFading = start(Anims::fadeOut(Ref<Graphic>(textLabel), [label = textLabel] { Extensions::Deactivate(label); }));
}

Vec3 PipeShape::getStart(Side fromDir) const
{
    // The middle of the edge on that side: with a base size of 100, Top lies 50 above the centre,
    // in the units of the piece.
    return transform().toWorld(Anims::toVector(fromDir) * Vec3(baseSize, 0) / 2.f);
}

PipeShape::ShapeType PipeShape::getRandomStart()
{
    // Relies on the four START types standing side by side in the enum.
    return ShapeType(int(ShapeType::StartT) + MultiplayerModel::Random::SeededRange(0, 4));
}

// Counts from the front of the enum, where the pieces with open ends stand before START, END and
// Block.
PipeShape::ShapeType PipeShape::getRandomShape() { return ShapeType(MultiplayerModel::Random::SeededRange(0, 7)); }

// ---- hand

void PipeShape::pointerDown(const PointerEvent& event)
{
    if (!gameDelegate || !canMove()) return;
    // Set before the delegate is called, because pickup hands this finger to the grip.
    dragFinger = event.pointer;
    gameDelegate->pickupShape(*this);
}

// Asks again: the press may have come a moment too early.
void PipeShape::dragBegan(const PointerEvent& event)
{
    using enum ShapeState;
    // A held piece isn't in this list; should it come through again, pickup ignores it.
    constexpr ShapeState fixed[] = {Spawning, BoardStatic, BoardFilling, DroppingToSpawn, DroppingToBoard};
    if (!gameDelegate || std::ranges::count(fixed, state)) return;
    dragFinger = event.pointer;
    gameDelegate->pickupShape(*this);
}

void PipeShape::dragged(const PointerEvent&)
{
    if (gameDelegate && isHeld()) gameDelegate->dragShape(*this);
}

void PipeShape::pointerUp(const PointerEvent&)
{
    if (gameDelegate && isHeld()) gameDelegate->dropShape(*this);
}

// A base size of 100 laid into a cell of 95 gives a scale of 0.95.
void PipeShape::scaleToSize(Vec2 size) { transform().setLocalScale({size.x / baseSize.x, size.y / baseSize.y, 1}); }

// Call it when the piece hangs in its place of the rack: the parent of that moment is where drop
// brings it back.
void PipeShape::setSpawnParent()
{
    transform().setLocalScale(restingScale);
    startParent = transform().parent();
}

void PipeShape::spawn(float delay)
{
    // Keeps pickup from taking the piece until it has slid in.
    setState(ShapeState::Spawning);
    start(Anims::slideIn(Ref<Transform>(transform()), Anims::SlideDir::Down, 0.25f, delay, Modes::EaseInOut,
                         [self = Ref(this)] { self->setState(ShapeState::Ready); }));
}

float PipeShape::scaleInRack() const
{
    if (!startParent || !transform().parent()) return restingScale;
    // Keeps the size on the screen under another parent: a resting scale of 0.8 under a rack of
    // world scale 1 becomes 0.4 under a parent of world scale 2.
    return restingScale * startParent->worldScale().x / transform().parent()->worldScale().x;
}

void PipeShape::pickup(Transform& newParent, Vec2 scaleSize)
{
    if (state == ShapeState::Spawning || isHeld()) return;
    // Decides where the piece may go back to, and frees its cell if it came from the board.
    setState(state == ShapeState::BoardDynamic ? ShapeState::DraggingFromBoard : ShapeState::DraggingFromSpawn);
    stopRoutines();
    stopColorAnimation();
    DeviceMonitor::highFPS();
    // The routines stopped above may have left the face squashed in the middle of a landing.
    face->setLocalScale(1);
    face->setLocalPosition(Vec3(0));
    Extensions::Activate(shadow);
    pickupTime = Time::scene();
    dragScale = scaleSize.x / baseSize.x;
    dragOffsetY = 0;
    transform().setParent(&newParent);
    transform().setLastSibling();
    grip.take(rect(), dragFinger, {inputAccelX, inputAccelY});
}

void PipeShape::drag()
{
    DeviceMonitor::highFPS();
    grip.move(dragOffsetY);
}

// Brings the piece to the rack, so setSpawnParent must have been called before. Without animation
// it is there at once, and its scale isn't touched.
void PipeShape::drop(bool animated, float delay, Transform* travelTransform)
{
    DeviceMonitor::highFPS();
    Extensions::Deactivate(shadow);
    setState(animated ? ShapeState::DroppingToSpawn : ShapeState::Ready);
    if (!animated) {
        transform().setParent(startParent.get());
        transform().setLocalPosition(Vec3(0));
        return;
    }
    // The spring starts with the speed of the finger, so a thrown piece flies on before it turns
    // back.
    spring.dropVel = grip.velocity();
    dropTarget = startParent->position();
    dropDelay = delay;
    dropTime = Time::scene();
    if (!travelTransform || travelTransform == transform().parent()) return;
    transform().setParent(travelTransform);
    transform().setLastSibling();
}

void PipeShape::update()
{
    if (isHeld()) {
        DeviceMonitor::highFPS();
        // After 0.05 s the piece is half way up and half way to its size on the board.
        const float risen = clamp01((Time::scene() - pickupTime) / dragVertTime);
        dragOffsetY = risen * dragOffsetYMax;
        transform().setLocalScale(blend(scaleInRack(), dragScale, risen));
        // Repeated each frame, since the piece has to rise even when the finger rests.
        grip.hold(dragOffsetY);
    } else if (state == ShapeState::DroppingToSpawn)
        springBack();
}

void PipeShape::springBack()
{
    DeviceMonitor::highFPS();
    if (dropDelay > 0) {
        dropDelay -= Time::delta();
        // Moves along while waiting, so that the change of size begins only when the delay is
        // over.
        dropTime = Time::scene();
        return;
    }
    transform().setLocalScale(blend(dragScale, scaleInRack(), clamp01((Time::scene() - dropTime) / dragVertTime)));
    // From here on the piece has arrived. Under its old parent it takes the exact place and the
    // plain resting scale, which removes what the spring left over.
    if (!spring.move(transform(), dropTarget, Time::delta())) return;
    setState(ShapeState::Ready);
    transform().setParent(startParent.get(), false);
    transform().setLocalPosition(Vec3(0));
    transform().setLocalScale(restingScale);
}

void PipeShape::place(PipeGameGrid& grid, GridPosition cell, bool animated, bool slow)
{
    const Vec3 way = grid.transform().toLocal(transform().position()) - grid.getLocalPos(cell);
    const float far = Anims::getPct(clamp01(length(way) / Screen::width()), 1, Modes::Sqrt);
    // Longer ways take longer, up to 0.4 s, or up to 0.25 s if `slow` is set.
    layOn(grid, cell, animated ? (slow ? 0.25f : 0.4f) * far : 0);
}

void PipeShape::returnToGrid(PipeGameGrid& grid, bool animated) { layOn(grid, lastGridPos, animated ? 0.2f : 0); }

// Moves only the piece; the slot is filled by the grid. A time of 0 puts it there at once and
// without the bounce.
void PipeShape::layOn(PipeGameGrid& grid, GridPosition cell, float time)
{
    DeviceMonitor::highFPS();
    Extensions::Deactivate(shadow);
    // Comes before lastGridPos is changed, as setState may still need the old cell.
    setState(ShapeState::BoardDynamic);
    lastGridPos = cell;
    board = grid;
    transform().setParent(&grid.transform());
    // The new parent has to be set by now, because scale and target are measured in the units of
    // the board.
    scaleToSize(grid.cellSize);
    // Otherwise an earlier glide would go on pulling the piece to its old target.
    gliding.stop();
    if (time > 0)
        gliding = start(glideAndLand(grid.getLocalPos(cell), time));
    else
        transform().setLocalPosition(grid.getLocalPos(cell));
}

Routine PipeShape::glideAndLand(Vec3 target, float time)
{
    co_await Anims::localMove(transform(), transform().localPosition(), target, time, 0, Modes::EaseOut);
    // Part of the same routine, so stopping `gliding` also ends the bounce.
    co_await land();
}

// The foot stays where it is.
Routine PipeShape::land()
{
    struct Form {
        Vec2 size;
        float time;
    };
    // Flat and wide, then slightly tall, then plain again, 0.26 s in all. The last form must be 1
    // by 1, as the face keeps it.
    constexpr Form forms[] = {{{1.12f, 0.88f}, 0.08f}, {{0.96f, 1.05f}, 0.08f}, {{1, 1}, 0.1f}};
    const float foot = -baseSize.y / 2;
    for (const Form& form : forms) {
        const Vec2 from = face->localScale();
        for (float time = 0; time < form.time;) {
            co_await frame();
            time += Time::delta();
            const Vec2 size = blend(from, form.size, Anims::getPct(clamp01(time / form.time), 1, Modes::EaseInOut));
            face->setLocalScale({size.x, size.y, 1});
            // With a height of 100 the foot is at -50. Squashed to 0.88 the face moves down by 6
            // and reaches 44 below its middle, which is -50 again.
            face->setLocalPosition({0, foot * (1 - size.y), 0});
        }
    }
}

void PipeShape::describe(Description& values) const
{
    values("type", std::string(codeOf(shapeType)));
    values("state", int(state));
    values("isFilled", primary.filled);
}
