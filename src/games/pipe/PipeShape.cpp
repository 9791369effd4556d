/*
 * Carries one piece of pipe through its life: in the rack, in the hand, on the board and under
 * water. Its state steers this: pointer events only ask the delegate, which answers with pickup,
 * drag, drop or place, and update() moves the piece while it is held or springs back. A piece has
 * two channels, the second of use to the bridge, and each keeps its own fill, direction and mark
 * for a closed path. Water needs startFilling first, then setFill with the channel that it
 * returned.
 */
#include "games/pipe/PipeShape.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Extensions.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Description.hpp"
#include "engine/base/Static.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Screen.hpp"
#include "engine/scene/Time.hpp"
#include "games/pipe/PipeGameGrid.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>

using namespace engine;
using Kind = PipeShape::ShapeType;
using Side = PipeShape::Side;
using Modes = Anims::Modes;

namespace {

constexpr float dragVertTime = 0.1f; // to rise above the finger, and to change its size
// The speed is changed once per step of the spring: 12 times the way left is added and 0.8 of the
// old speed is taken off.
constexpr float springStiffness = 12, springDamping = -0.8f, springRestVel = 3;
constexpr float springStepMax = 0.1f;    // the spring flies apart beyond twice this
constexpr Vec2 inputAccel{1.15f, 1.33f}; // the piece goes further than the finger

// In the order of ShapeType, since codeOf uses the type as index and typeOf turns the position
// back into a type. A new type needs its code at the same place.
constexpr std::array<std::string_view, PipeShape::typeCount> codes{"-",  "|",  "+",  "TL", "TR", "BL", "BR", "ST",
                                                                   "SR", "SB", "SL", "ET", "ER", "EB", "EL", "X"};

// The runs of pipe in a piece, each from side to side. START and END have one end only.
struct Run {
    Side one, other;
};
// The first run belongs to the primary channel. For the bridge that is the level one, and the
// upright one comes second.
std::array<Run, 2> runsOf(Kind type)
{
    constexpr Run none{Side::None, Side::None}, level{Side::Left, Side::Right}, upright{Side::Top, Side::Bottom};
    switch (type) {
    case Kind::Horizontal:
        return {level, none};
    case Kind::Vertical:
        return {upright, none};
    case Kind::Cross:
        return {level, upright};
    case Kind::CornerTL:
        return {Run{Side::Top, Side::Left}, none};
    case Kind::CornerTR:
        return {Run{Side::Top, Side::Right}, none};
    case Kind::CornerBL:
        return {Run{Side::Bottom, Side::Left}, none};
    case Kind::CornerBR:
        return {Run{Side::Bottom, Side::Right}, none};
    default:
        return {none, none};
    }
}

void tint(const std::vector<PipeShape::Image>& images, Color color)
{
    for (const auto& image : images) image->color = color;
}

// How much of a picture is full that covers the way from `from` to `to`.
float shareOf(float pct, float from, float to)
{
    // With pct 0.5 on the way from 0.25 to 0.75, half of the picture is full. A way of no length
    // counts as empty, which also avoids dividing by zero.
    return pct <= from || to <= from ? 0 : pct >= to ? 1 : (pct - from) / (to - from);
}

} // namespace

std::string_view PipeShape::codeOf(ShapeType type) { return codes[std::size_t(type)]; }

std::optional<PipeShape::ShapeType> PipeShape::typeOf(std::string_view code)
{
    // Codes must match exactly; an unknown one yields no type.
    const auto found = std::find(codes.begin(), codes.end(), code);
    return found == codes.end() ? std::nullopt : std::optional(ShapeType(found - codes.begin()));
}

// ---- what it joins

Side PipeShape::namedSide(ShapeType type)
{
    // The order is that of the START and END types. "EB" is two places after "ET" and so gives the
    // third side, Bottom.
    constexpr Side sides[] = {Side::Top, Side::Right, Side::Bottom, Side::Left};
    if (isStart(type)) return sides[int(type) - int(Kind::StartT)];
    return isEnd(type) ? sides[int(type) - int(Kind::EndT)] : Side::None;
}

bool PipeShape::canEnterFromDir(Side fromDir) const
{
    // Side::None stands for water that comes from no neighbour. START takes only that, and the
    // bridge takes it as well.
    if (isStart(shapeType)) return fromDir == Side::None;
    // Must come before the runs are searched: an empty run holds None on both sides and would
    // match.
    if (fromDir == Side::None) return shapeType == Kind::Cross;
    if (isEnd(shapeType)) return fromDir == namedSide(shapeType);
    const auto runs = runsOf(shapeType);
    return std::any_of(runs.begin(), runs.end(),
                       [fromDir](Run run) { return fromDir == run.one || fromDir == run.other; });
}

// A corner TL entered from the top is left on the left, and the other way round. A side that the
// piece does not join gives no error but the fallback below, so canEnterFromDir is the one to ask
// first.
Side PipeShape::getExitDirection(Side fromDir) const
{
    if (isStart(shapeType)) return namedSide(shapeType);
    const auto runs = runsOf(shapeType);
    for (const Run run : runs) {
        // None would match the empty runs, so it goes straight to the fallback.
        if (fromDir == Side::None) break;
        if (fromDir == run.one) return run.other;
        if (fromDir == run.other) return run.one;
    }
    // Reached without a matching side: the bridge lets water out at the bottom, other pieces at
    // the first side of their run. END has none and returns None.
    return shapeType == Kind::Cross ? Side::Bottom : runs[0].one;
}

// ---- life

void PipeShape::setState(ShapeState newState, bool forced)
{
    using enum ShapeState;
    // With `forced`, the steps below run even if the state stays the same, as reset() needs.
    if (newState == state && !forced) return;
    const ShapeState old = state;
    state = newState;
    const bool isFilling = newState == BoardFilling;
    // A movable piece that leaves the board is taken out of its cell here. lastGridPos must
    // therefore still be the old cell when the state changes. Becoming static or filling keeps it
    // in place.
    if (old == BoardDynamic && !isFilling && newState != BoardStatic && board) board->removeShape(*this, lastGridPos);
    // First back to the normal ground, then to that of filling: a static piece that fills passes
    // through both lines, and the second has to win.
    if (colorBlock && (old == BoardStatic || old == BoardFilling)) imageBG->color = colorBlock->shapeBG;
    if (colorBlock && isFilling) imageBG->color = colorBlock->shapeBGFill;
}

void PipeShape::reset()
{
    static Static<int> nameIndex{0};
    object().name = "pipeShape " + std::to_string((*nameIndex)++);
    // A piece that still lies movable on the board is taken out of its cell by this as well.
    setState(ShapeState::Ready, true);
    gliding.stop();
    transform().setLocalScale(1);
    transform().setLocalAngles({0, 0, 0});
    face->setLocalScale(1);
    Tools::Show(object().get<CanvasGroup>());
    Extensions::Deactivate(shadow);
    // Also turns reversed pictures back, so that the next water finds them as they were drawn.
    resetFills(true);
    setOpen();
}

// ---- water

bool PipeShape::startFilling(Side fromDir)
{
    // The returned flag tells which channel was entered; the caller needs it for setFill.
    setState(ShapeState::BoardFilling);
    const bool primary = isPrimaryAxis(fromDir);
    orientFillsToDir(fromDir, primary);
    channel(primary).isFilled = true;
    return primary;
}

void PipeShape::orientFillsToDir(Side fromDir, bool primary)
{
    Channel& run = channel(primary);
    // The pictures are drawn for water from fillStartDirection. reverseImages toggles, so this
    // relies on a channel that is not reversed yet; a second call from the far side would turn it
    // back.
    if (fromDir != run.fillStartDirection)
        reverseImages(run);
    else
        run.isReversed = false;
}

void PipeShape::reverseImages(Channel& run)
{
    run.isReversed = !run.isReversed;
    // Straight pictures swap the end at which they begin to fill, all others the sense of
    // rotation.
    for (const Image& image : run.fillImages) {
        if (image->fill == engine::Image::Fill::Horizontal || image->fill == engine::Image::Fill::Vertical)
            image->fillOrigin = image->fillOrigin == 0 ? 1 : 0;
        else
            image->fillsClockwise = !image->fillsClockwise;
    }
}

// Spreads one percentage over the pictures of a run, each full before the next begins. Thresholds
// say where each picture ends. With {0.3, 1} and pct 0.5 the first is full and the second at 0.2 /
// 0.7, about 0.29. Reversed, the second comes first and covers 0 to 0.7, so it stands at about
// 0.71 and the first is still empty.
void PipeShape::setFill(float pct, Side fromDir, bool primary)
{
    const Channel& run = channel(primary);
    const int count = int(run.fillImages.size());
    float from = 0;
    for (int i = 0; i < count; i++) {
        const int which = run.isReversed ? count - 1 - i : i;
        const float end = run.thresholds[std::size_t(which)];
        // Backwards, a picture's share is its own threshold less the one before it; the first
        // picture, now the last to fill, takes what is left up to 1.
        const float to = !run.isReversed ? end : which > 0 ? from + end - run.thresholds[std::size_t(which - 1)] : 1;
        const float amount = shareOf(pct, from, to);
        engine::Image& image = *run.fillImages[std::size_t(which)];
        // One picture of the primary channel grows in size instead of being uncovered, so its fill
        // stays at 1.
        const bool isGrowing = primary && which == scaleFillIndex;
        image.fillAmount = isGrowing ? 1 : amount;
        if (isGrowing)
            image.transform().setLocalScale(run.isReversed ? amount : Anims::getPct(amount, 1, Modes::EaseOut));
        from = to;
    }
    showFlowFront(pct, fromDir);
}

// From side to side, round the corner where the two are neighbours.
void PipeShape::showFlowFront(float pct, Side fromDir)
{
    if (!flowFront) return;
    // Hidden at both ends, so a piece that is still dry or already full shows no front.
    const bool isMoving = pct > 0 && pct < 1;
    flowFront->object().setActive(isMoving);
    if (!isMoving) return;
    const float half = RectTransform::parentRect(flowFront->transform()).width / 2;
    const Vec3 in = Anims::toVector(fromDir) * half, out = Anims::toVector(getExitDirection(fromDir)) * half;
    const float turn = pct * pi / 2;
    // Opposite sides give a straight line. Neighbours give a quarter circle around the corner in +
    // out: at pct 0 this is `in`, at 1 it is `out`. With half = 50 the front is halfway about 14.6
    // from the middle on either axis, not 25 as on a straight line.
    flowFront->transform().setLocalPosition(in == -out ? blend(in, out, pct)
                                                       : in + out - out * std::cos(turn) - in * std::sin(turn));
}

void PipeShape::resetFills(bool reorient)
{
    for (Channel& run : channels) {
        // Without `reorient` a reversed run keeps its direction and is only emptied.
        if (reorient && run.isReversed) reverseImages(run);
        run.isFilled = false;
        for (const Image& image : run.fillImages) {
            image->fillAmount = 0;
            // Undoes the growth that setFill gives to one picture.
            image->transform().setLocalScale(1);
        }
    }
    if (delayImage) delayImage->fillAmount = 0;
    if (flowFront) flowFront->object().setActive(false);
}

void PipeShape::setDelayFill(float pct)
{
    if (!delayImage) return;
    delayImage->object().setActive(true);
    // hideDelayFill fades the gauge out, so its alpha has to be restored before it can be seen
    // again.
    delayImage->color.a = 1;
    delayImage->fillAmount = pct;
}

void PipeShape::hideDelayFill()
{
    // The closing step holds the gauge itself and not the piece.
    if (delayImage)
        start(Anims::fadeOut(Ref<Graphic>(delayImage), 0.2f, 0, Modes::EaseOut,
                             [gauge = delayImage] { Extensions::Deactivate(gauge); }));
}

// ---- colours

void PipeShape::setColors(const ColorBlock& block)
{
    // Kept, because changes of state and highlights look their colours up here later.
    colorBlock = block;
    imageBG->color = block.shapeBG;
    if (delayImage) delayImage->color = block.shapeFill;
    for (const Channel& run : channels) {
        tint(run.emptyImages, block.shapeEmpty);
        tint(run.fillImages, block.shapeFill);
    }
}

void PipeShape::setInitialColor()
{
    if (isEnd(shapeType)) imageBG->color.a = 0.5f;
}

void PipeShape::setDoneColors()
{
    // Needs an earlier setColors; there is no check for missing colours here.
    imageBG->color = colorBlock->shapeBGDone;
    for (const Channel& run : channels) {
        tint(run.emptyImages, colorBlock->shapeDoneEmpty);
        tint(run.fillImages, colorBlock->shapeDone);
    }
}

void PipeShape::setColorHighlight(bool closed, float pct, bool setPrimary, bool setSecondary)
{
    // reset() gets here through setOpen, possibly before the piece has colours.
    if (!colorBlock) return;
    const ColorBlock& block = *colorBlock;
    const bool isFront = channels[0].isFront || channels[1].isFront;
    // What the ground returns to when pct is 0. Filling comes first; then the open colour, also
    // for a closed piece whose pulse is still rising; then the closed one.
    const Color rest = state == ShapeState::BoardFilling ? block.shapeBGFill
                       : !closed || isFront              ? block.shapeBG
                                                         : block.shapeBGClosed;
    imageBG->color = closed ? lerp(rest, block.shapeBGFill, pct) : rest;
    const Color fill = lerp(block.shapeFill, Colors::lighter(block.shapeFill, 2), pct);
    for (const bool primary : {true, false}) {
        // Lets one run of a bridge pulse while the pipe of the other keeps its colours. The ground
        // is shared by both.
        if (!(primary ? setPrimary : setSecondary)) continue;
        const Channel& run = channel(primary);
        const Color empty = closed && !run.isFront ? block.shapeEmptyClosed : block.shapeEmpty;
        tint(run.emptyImages, lerp(empty, block.shapeFill, pct));
        tint(run.fillImages, fill);
    }
}

void PipeShape::stopColorAnimation()
{
    // Clearing isPulsing ends a running animateHighlight at its next frame. isClosed stays, so the
    // piece settles in the colours of its path.
    for (Channel& run : channels) run.isPulsing = run.isFront = false;
    setColorHighlight(channels[0].isClosed, 0, true, false);
    setColorHighlight(channels[1].isClosed, 0, false, true);
}

void PipeShape::setOpen()
{
    for (Channel& run : channels) {
        run.isClosed = run.isPulsing = run.isFront = false;
        run.pulseStart = 0, run.pulseEnd = 1;
    }
    setColorHighlight(false, 0, true, true);
}

void PipeShape::setClosed(bool primary, float duration, float delay)
{
    Channel& run = channel(primary);
    run.isClosed = true;
    // With a delay the start lies ahead; until then the percentage is held at 0.
    run.pulseStart = Time::scene() + delay;
    run.pulseEnd = run.pulseStart + duration;
    // A pulse that is already running reads the times anew in each frame, so it takes over the new
    // ones and needs no second routine.
    if (!run.isPulsing) start(animateHighlight(primary));
}

// The pulse rises from the open colours. At its peak isFront is cleared, so it sinks to the closed
// ones, and the change is hidden by the brightest moment. The last round draws pct 0 and so leaves
// the resting colours behind.
Routine PipeShape::animateHighlight(bool primary)
{
    Channel& run = channel(primary);
    for (run.isPulsing = run.isFront = true; run.isPulsing; co_await frame()) {
        const float now = Time::scene();
        const bool isOver = now >= run.pulseEnd;
        const float pct = isOver ? 0 : getHighlightPercent(now, run.pulseStart, run.pulseEnd);
        if (isOver || pct >= 1) run.isFront = false;
        if (isOver) run.isPulsing = false;
        setColorHighlight(run.isClosed, pct, primary, !primary);
    }
}

float PipeShape::getHighlightPercent(float now, float timeStart, float timeEnd)
{
    // `hold` is the moment at which the fall begins, not a length. In a pulse of one second the
    // light rises until 0.2, stays full until 0.6 and is gone at 1.
    constexpr float rise = 0.2f, hold = 0.6f;
    const float t = clamp01((now - timeStart) / (timeEnd - timeStart));
    if (t < rise) return Anims::getPct(t / rise, 1, Modes::EaseOut);
    return t < hold ? 1 : Anims::getPct((1 - t) / (1 - hold), 1, Modes::EaseIn);
}

void PipeShape::exchangeClosed(PipeShape& one, bool onePrimary, PipeShape& other, bool otherPrimary)
{
    // References into both channels: after the swap `mine` is already the new value with which the
    // piece is coloured.
    bool &mine = one.channel(onePrimary).isClosed, &its = other.channel(otherPrimary).isClosed;
    if (mine == its) return;
    std::swap(mine, its);
    one.setColorHighlight(mine, 0, onePrimary, !onePrimary);
    other.setColorHighlight(its, 0, otherPrimary, !otherPrimary);
}

// An upright pipe carries in its only channel what a bridge carries in its second one.
void PipeShape::swapPathStatus(PipeShape& other)
{
    const auto isPair = [](const PipeShape& a, const PipeShape& b) {
        return a.shapeType == Kind::Cross && b.shapeType == Kind::Vertical;
    };
    // For a bridge and an upright pipe the channels are crossed: the bridge's second goes with the
    // pipe's first, and the bridge's level run with the pipe's unused channel. Any other pair
    // exchanges first with first and second with second.
    const bool isTurned = isPair(*this, other) || isPair(other, *this);
    exchangeClosed(*this, true, other, !isTurned);
    exchangeClosed(*this, false, other, isTurned);
}

// ---- hand

void PipeShape::pointerDown(const PointerEvent& event)
{
    if (!gameDelegate || !canMove()) return;
    // Has to be noted before the delegate is asked, since pickup() takes its grip on this finger.
    dragFinger = event.pointer;
    gameDelegate->pickupShape(*this);
}

// Asks again: the press may have come a moment too early.
void PipeShape::dragBegan(const PointerEvent& event) { pointerDown(event); }

void PipeShape::dragged(const PointerEvent&)
{
    // The delegate may have refused the piece; then it is not held and the movement is ignored.
    if (gameDelegate && isHeld()) gameDelegate->dragShape(*this);
}

void PipeShape::pointerUp(const PointerEvent&)
{
    if (gameDelegate && isHeld()) gameDelegate->dropShape(*this);
}

void PipeShape::scaleToSize(Vec2 size) { transform().setLocalScale({size.x / baseSize.x, size.y / baseSize.y, 1}); }

// Call it when the piece already hangs in its slot: the parent of this moment is where drop() and
// springBack() return it.
void PipeShape::setSpawnParent()
{
    transform().setLocalScale(restingScale);
    startParent = transform().parent();
}

void PipeShape::spawn(float delay)
{
    // pickup() refuses a piece in this state, so it cannot be caught while it slides in.
    setState(ShapeState::Spawning);
    start(Anims::slideIn(Ref<Transform>(transform()), Anims::SlideDir::Down, 0.25f, delay, Modes::EaseInOut,
                         [self = Ref(this)] { self->setState(ShapeState::Ready); }));
}

// The scale at which the piece looks as large as in its slot, whatever its parent. With a resting
// scale of 1.29, a slot at world scale 0.5 and a parent at 1 this is 0.645.
float PipeShape::scaleInRack() const
{
    if (!startParent || !transform().parent()) return restingScale;
    return restingScale * startParent->worldScale().x / transform().parent()->worldScale().x;
}

void PipeShape::pickup(Transform& newParent, Vec2 scaleSize)
{
    if (state == ShapeState::Spawning || isHeld()) return;
    // From the board, this also empties the cell.
    setState(state == ShapeState::BoardDynamic ? ShapeState::DraggingFromBoard : ShapeState::DraggingFromSpawn);
    // Ends sliding, gliding and pulsing at once. A stopped pulse cannot clear its own flags, so
    // stopColorAnimation has to follow, or the next setClosed would start none.
    stopRoutines();
    stopColorAnimation();
    DeviceMonitor::highFPS();
    // The landing may have been cut short with the face still squashed.
    face->setLocalScale(1);
    Extensions::Activate(shadow);
    pickupTime = Time::scene();
    dragScale = scaleSize.x / baseSize.x;
    dragOffsetY = 0;
    dragVel = Vec3(0);
    transform().setParent(&newParent);
    // Last among its siblings, so it is drawn in front of them.
    transform().setLastSibling();
    // Taken after the change of parent, as the start for the first speed in drag().
    lastDragPos = transform().position();
    grip.take(rect(), dragFinger, inputAccel);
}

void PipeShape::drag()
{
    constexpr float shortest = 1 / 60.f, longest = 0.5f;
    DeviceMonitor::highFPS();
    grip.move();
    grip.hold(dragOffsetY);
    const Vec3 position = transform().position();
    // The speed that the spring takes over on release. A very short frame counts as 1/60 s: 10
    // units in 1/120 s give 600, not 1200, so the piece is not flung away.
    dragVel = (position - lastDragPos) / std::clamp(Time::delta(), shortest, longest);
    lastDragPos = position;
}

void PipeShape::drop(bool animated, float delay)
{
    DeviceMonitor::highFPS();
    Extensions::Deactivate(shadow);
    setState(animated ? ShapeState::DroppingToSpawn : ShapeState::Ready);
    dropVel = dragVel;
    dropDelay = delay;
    dropTime = Time::scene();
    // The animated way is finished by springBack(), called from update(). Otherwise the piece is
    // back in its slot at once. Both need the parent from setSpawnParent.
    if (animated) return;
    transform().setParent(startParent.get());
    transform().setLocalPosition(Vec3(0));
}

void PipeShape::update()
{
    if (isHeld()) {
        DeviceMonitor::highFPS();
        // Lift and size change together: after 0.05 s the piece has half its offset and is halfway
        // between the two scales.
        const float risen = clamp01((Time::scene() - pickupTime) / dragVertTime);
        dragOffsetY = risen * dragOffsetYMax;
        transform().setLocalScale(blend(scaleInRack(), dragScale, risen));
        grip.hold(dragOffsetY);
    } else if (state == ShapeState::DroppingToSpawn)
        springBack();
}

void PipeShape::springBack()
{
    DeviceMonitor::highFPS();
    if (dropDelay > 0) {
        dropDelay -= Time::delta();
        // Moved along during the delay, so that the change of size begins only after it.
        dropTime = Time::scene();
        return;
    }
    transform().setLocalScale(blend(dragScale, scaleInRack(), clamp01((Time::scene() - dropTime) / dragVertTime)));
    const Vec3 target = startParent->position();
    // A long frame is cut into steps: 0.25 s becomes 0.1, 0.1 and 0.05.
    for (float left = Time::delta(); left > 0; left -= springStepMax) {
        const Vec3 position = transform().position();
        // From rest, 100 away, the speed becomes 1200, which is 20 units in a frame of 1/60 s. In
        // the next frame 80 * 12 is added and 0.8 * 1200 taken off, so it stays at 1200 and 60 are
        // left.
        dropVel += (target - position) * springStiffness + dropVel * springDamping;
        transform().setPosition(position + dropVel * std::min(left, springStepMax));
    }
    // Slow enough counts as arrived; the last bit of the way is then skipped by setting the slot's
    // position and scale exactly.
    if (length(dropVel) >= springRestVel) return;
    setState(ShapeState::Ready);
    transform().setParent(startParent.get(), false);
    transform().setLocalPosition(Vec3(0));
    transform().setLocalScale(restingScale);
}

void PipeShape::place(PipeGameGrid& grid, GridPosition cell, bool animated, bool slow)
{
    // Measured before layOn, which changes the parent and may move the piece at once.
    const Vec3 way = grid.transform().toLocal(transform().position()) - grid.getLocalPos(cell);
    // The root keeps short ways from being over too quickly: a quarter of the screen's width gives
    // 0.5, so 0.4 * 0.5 = 0.2 s.
    const float far = Anims::getPct(clamp01(length(way) / Screen::width()), 1, Modes::Sqrt);
    layOn(grid, cell, animated ? (slow ? 0.25f : 0.4f) * far : 0);
}

// Back to the cell in which it lay last, which is known only after an earlier place().
void PipeShape::returnToGrid(PipeGameGrid& grid, bool animated) { layOn(grid, lastGridPos, animated ? 0.2f : 0); }

// Lays the piece down but does not enter it in the grid's cells. The new cell is noted after the
// state, because setState still works with the old one.
void PipeShape::layOn(PipeGameGrid& grid, GridPosition cell, float time)
{
    DeviceMonitor::highFPS();
    Extensions::Deactivate(shadow);
    setState(ShapeState::BoardDynamic);
    lastGridPos = cell;
    board = grid;
    transform().setParent(&grid.transform());
    // After the change of parent, since the scale is relative to it.
    scaleToSize(grid.cellSize);
    // An earlier glide would otherwise pull the piece towards its old target at the same time.
    gliding.stop();
    if (time > 0)
        gliding = start(glideAndLand(grid.getLocalPos(cell), time));
    else
        transform().setLocalPosition(grid.getLocalPos(cell));
}

Routine PipeShape::glideAndLand(Vec3 target, float time)
{
    co_await Anims::localMove(transform(), transform().localPosition(), target, time, 0, Modes::EaseOut);
    co_await land();
}

// The foot stays where it is.
Routine PipeShape::land()
{
    struct Form {
        Vec2 size;
        float time;
    };
    // Flat, then a little too tall, then back to normal, in 0.26 s altogether. The last form has
    // to be 1 by 1, or the face would stay distorted.
    constexpr Form forms[] = {{{1.12f, 0.88f}, 0.08f}, {{0.96f, 1.05f}, 0.08f}, {{1, 1}, 0.1f}};
    const float foot = -baseSize.y / 2;
    for (const Form& form : forms) {
        const Vec2 from = face->localScale();
        for (float time = 0; time < form.time;) {
            co_await frame();
            time += Time::delta();
            const Vec2 size = blend(from, form.size, Anims::getPct(clamp01(time / form.time), 1, Modes::EaseInOut));
            face->setLocalScale({size.x, size.y, 1});
            // Scaling works from the middle, so the face is shifted by what its lower half loses.
            // At a height of 100 and a scale of 0.88 it goes down by 6, and the foot stays at -50.
            face->setLocalPosition({0, foot * (1 - size.y), 0});
        }
    }
}

void PipeShape::describe(Description& values) const
{
    values("type", std::string(codeOf(shapeType)));
    values("state", int(state));
    // The first channel only; water in a bridge's second run does not show here.
    values("isFilled", channels[0].isFilled);
}
