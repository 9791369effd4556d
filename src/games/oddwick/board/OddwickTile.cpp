/*
 * Takes one piece through its states, from a slot in the cart over the finger to the board, and
 * finally off it. setState clears up what the old state left behind, update advances the states
 * that move frame by frame, and the other motions run as routines. The tile's own transform holds
 * its place and size, while scaleTransform squashes and imageTransform hops or flies, so a piece
 * can already lie in its cell while its picture is still on the way. addToHopper and addToGrid
 * supply the delegate, cart, grid and parents that later calls use.
 */
#include "games/oddwick/board/OddwickTile.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/Animator.hpp"
#include "engine/scene/Time.hpp"
#include "engine/ui/Input.hpp"
#include "games/oddwick/board/JoinFeast.hpp"
#include "games/oddwick/board/MergeDorvoTileHintView.hpp"
#include "games/oddwick/board/OddwickGameGrid.hpp"
#include "games/oddwick/board/OddwickHopper.hpp"
#include "games/oddwick/board/OddwickTileSpawner.hpp"
#include "presentation/sound/AudioModel.hpp"
#include <fmt/format.h>

using namespace engine;
using Kind = OddwickTileModel::Type;
using Modes = Anims::Modes;

namespace {

constexpr float heldSize = 1.15f, holdTime = 0.1f;

// From 0.6 over 1.5 to 1, as parts of the way from the first to the last.
constexpr float popSize = 0.6f;
// The middle key is (1.5 - 0.6) / (1 - 0.6) = 2.25 ways, and 0.6 + 2.25 * 0.4 gives 1.5 again, at
// 45% of the time.
Curve popCurve() { return Curve::smooth({{0, 0}, {0.45f, (1.5f - popSize) / (1 - popSize)}, {1, 1}}); }

float flightTime(Vec3 way)
{
    constexpr float shortest = 0.05f, longest = 0.16f, far = 500;
    // A way of 250 is half of far and takes 0.105 seconds.
    return lerp(shortest, longest, length(way) / far);
}

} // namespace

OddwickMovement OddwickMovement::draw()
{
    OddwickMovement drawn;
    // Holds each of 0 to 3 four times, while the jumps hold the multiples of 3 from 3 to 27 once
    // each. Only the order is random, so one pass through a list uses its values evenly.
    for (int i = 0; i < 16; i++) drawn.wanderOrder.steps[std::size_t(i)] = std::uint8_t(i / 4);
    Tools::ShuffleList(drawn.wanderOrder.steps);
    for (int i = 0; i < 9; i++) drawn.jumpOrder.steps[std::size_t(i)] = std::uint8_t(3 * (i + 1));
    Tools::ShuffleList(drawn.jumpOrder.steps);
    return drawn;
}

// ---- what it is

void OddwickTile::show(const Model& newModel)
{
    model = &newModel;
    setName();
    // Set directly, so the exit steps of setState, such as the swell after dragging, do not run on
    // a tile that starts afresh.
    state = State::Ready;
    vel = Vec3(0);
    riseTime = 0;
    dragging = hopperLandAnimActive = false;
    hopperParent = nullptr;
    face.show(newModel);
    face.image->object().setActive(true); // that of a goal is off once it has become the trophy
    imageTransform->setLocalPosition(Vec3(0));
    imageTransform->setLocalScale(1);
    scaleTransform->setLocalScale(1);
    canvasGroup->alpha = 1;
    castShadow(false);
    setSelected(false);
}

void OddwickTile::setSelected(bool selected)
{
    isSelected = selected;
    if (highlightObj) highlightObj->setActive(selected);
}

// Held high above the lawn, or on it; there only sleepwalkers, which leave it, have one of their own.
void OddwickTile::castShadow(bool isHeld)
{
    if (!shadowParent) return;
    shadowParent->object().setActive(isHeld || isA(Kind::Jumper));
    shadowParent->setLocalPosition({0, isHeld ? -58 : -36, 0});
    shadowParent->setLocalScale(isHeld ? 1.35f : 1);
}

void OddwickTile::setModel(const Model& newModel)
{
    show(newModel);
    if (newModel.canMove) initWander();
}

void OddwickTile::setName()
{
    object().name = fmt::format("tile {} > {} ({})", Model::nameOf(model->type), model->rank, (*NameIndex)++);
}

void OddwickTile::rewindMovement()
{
    movement.wanderOrder.rewind();
    movement.jumpOrder.rewind();
}

void OddwickTile::restore(const Memory& memory)
{
    show(*memory.model);
    // Restored with the model, so CompareByPlaced ranks the tile as it did when the memory was
    // taken.
    orderPlaced = memory.orderPlaced;
    movement = memory.movement;
}

// ---- orders

bool OddwickTile::CompareByRank(const Ref<OddwickTile>& a, const Ref<OddwickTile>& b)
{
    const Model &one = *a->model, &other = *b->model;
    return one.rank != other.rank ? one.rank > other.rank : one.type < other.type;
}
bool OddwickTile::CompareByRankReverse(const Ref<OddwickTile>& a, const Ref<OddwickTile>& b)
{
    // Swaps the arguments instead of negating the result, so two equal tiles still compare false
    // both ways, as sorting requires.
    return CompareByRank(b, a);
}
bool OddwickTile::CompareByRankSpecial(const Ref<OddwickTile>& a, const Ref<OddwickTile>& b)
{
    const bool isMoonA = a->isA(Kind::Type2), isMoonB = b->isA(Kind::Type2);
    // A Type2 tile comes before the others whatever its rank; between two of them, or two others,
    // the rank decides.
    return isMoonA != isMoonB ? isMoonA : CompareByRank(a, b);
}
bool OddwickTile::CompareByPlaced(const Ref<OddwickTile>& a, const Ref<OddwickTile>& b)
{
    return a->orderPlaced > b->orderPlaced;
}

// ---- how it is

void OddwickTile::scaleToSize(Vec2 size)
{
    // The size that later motions start from or return to: a cell of 90 on a base of 100 gives
    // 0.9.
    targetScale = {size / baseSize, 1};
    transform().setLocalScale(targetScale);
}

void OddwickTile::setState(State next)
{
    // Asking for the present state again leaves stateTime running and skips the exit steps.
    if (next == state) return;
    if (state == State::Dragging) {
        dragging = false;
        castShadow(false);
        animate(swell(1, holdTime));
    }
    // In its slot the tile had the scale 1 and may still have been fading in, so its own size and
    // full alpha are put back here.
    if (state == State::InHopper) {
        transform().setLocalScale(targetScale);
        hopperLandAnimActive = false;
        canvasGroup->alpha = 1;
    }
    if (next == State::Collecting || next == State::Removing) setSelected(false);
    stateTime = 0;
    state = next;
}

void OddwickTile::update()
{
    const float step = Time::delta();
    if (state == State::Moving)
        updateStep(step);
    else if (state == State::Jumping)
        updateJump(step);
    else if (state == State::DroppingToHopper)
        updateFall(step);
    else if (state == State::Hinting)
        updateHint(step);
    stateTime += step;
    if (hopperLandAnimActive) updateLanding();
    // The first test keeps settle to the one frame in which the time runs out. Setting riseTime to
    // 0 elsewhere calls it off.
    if (riseTime > 0 && (riseTime -= step) <= 0) settle();
}

// One motion of the picture at a time; each begins from where the last one has left it.
void OddwickTile::animate(Routine next)
{
    motion.stop();
    motion = start(std::move(next));
}

Routine OddwickTile::swell(float size, float time)
{
    co_await Anims::scale(imageTransform, imageTransform->localScale().x, size, time, 0, Modes::EaseOut);
}

// ---- in the cart and under the finger

void OddwickTile::addToHopper(IOddwickGameDelegate& delegate, OddwickHopper& newHopper, Transform& slot, bool animated)
{
    gameDelegate = &delegate;
    hopper = newHopper;
    hopperParent = slot;
    // Also sets stateTime to 0 when the tile comes from another state, and updateLanding counts
    // from there.
    setState(State::InHopper);
    transform().setParent(&slot, false);
    transform().setLocalPosition(Vec3(0));
    transform().setLocalScale(1);
    canvasGroup->blocksInput = canvasGroup->isInteractable = true;
    if (!animated) return;
    // Hidden until the next update, so it is not seen at its final place before it has moved in.
    canvasGroup->alpha = 0;
    hopperLandAnimActive = true;
    spawner().spawnEffect(model->fxAddToHopper, slot.position());
}

void OddwickTile::updateLanding()
{
    canvasGroup->alpha = Anims::getPct(stateTime, hopper->tileSpawnFadeTime, Modes::EaseInOut);
    const float way =
        Anims::getPct(stateTime, hopper->tileSpawnMoveTime, hopper->tileSpawnMoveMode, hopper->tileSpawnMoveCurve);
    transform().setLocalPosition(blend(hopper->tileSpawnMoveDist, Vec3(0), way));
    // The move time alone ends the landing, so a longer fade is cut short and alpha goes straight
    // to 1.
    if (stateTime < hopper->tileSpawnMoveTime) return;
    hopperLandAnimActive = false;
    canvasGroup->alpha = 1;
    transform().setLocalPosition(Vec3(0));
}

bool OddwickTile::canPickup() const
{
    // A piece falling back to its slot can be caught again on the way.
    return !dragging && (state == State::InHopper || state == State::DroppingToHopper);
}

// A press that becomes a drag arrives twice, and so does its end.
void OddwickTile::grab(const PointerEvent& event)
{
    if (!canPickup() || !gameDelegate) return;
    hopper->setActiveTile(*this);
    // Stored before the delegate is asked, because pickup needs the finger for its grip. If the
    // delegate refuses, dragging stays false, and dragged and letGo do nothing.
    dragFinger = event.pointer;
    dragging = gameDelegate->pickupTile(*this);
}

void OddwickTile::dragged(const PointerEvent&)
{
    if (dragging && gameDelegate) gameDelegate->dragTile(*this);
}

void OddwickTile::letGo()
{
    if (dragging && gameDelegate) gameDelegate->dropTile(*this);
    dragging = false;
}

void OddwickTile::pickup(Transform& parent)
{
    transform().setParent(&parent, true);
    transform().setLastSibling();
    // Follows the change of parent, as leaving the cart sets the local scale, which is meant for
    // the new parent.
    setState(State::Dragging);
    // On low screens the board is drawn smaller as a whole, but the finger's way is not.
    const float size = transform().parent()->worldScale().x, speed = AudioModel::inputDragSpeed;
    const Vec2 gain(blend(inputAccelX.x, inputAccelX.y, speed), blend(inputAccelY.x, inputAccelY.y, speed));
    // With the parent drawn at 0.8, a gain of 1.2 becomes 1.5, which makes up for the smaller
    // picture.
    grip.take(rect(), dragFinger, gain / size);
    castShadow(true);
    animate(swell(heldSize, holdTime));
}

void OddwickTile::drag() { grip.move(); }

void OddwickTile::dropToHopper()
{
    // Leaving Dragging also lowers the shadow and shrinks the picture back. hopperParent has to be
    // set, so this is for a piece that has not gone to the board.
    setState(State::DroppingToHopper);
    dragging = false;
    targetPos = hopperParent->position();
    transform().setLocalScale(targetScale);
    vel = Vec3(0);
}

void OddwickTile::updateFall(float step)
{
    constexpr float near = 0.01f;
    const Vec3 place = smoothDamp(transform().position(), targetPos, vel, hopperDropTime, step);
    transform().setPosition(place);
    // smoothDamp only creeps up on its target, so the last hundredth is skipped and addToHopper
    // puts the tile exactly in its slot.
    if (length(targetPos - place) < near) addToHopper(*gameDelegate, *hopper, *hopperParent, false);
}

bool OddwickTile::hasLeftSlot() const
{
    // Measured in the slot's own units, so the board's size on screen does not matter: with a base
    // width of 100, more than 50 counts as out. A tile without a slot counts as out too.
    return !hopperParent || length(hopperParent->toLocal(transform().position())) > baseSize.x / 2;
}

// ---- on the board

void OddwickTile::addToGrid(IOddwickGameDelegate& delegate, OddwickGameGrid& newGrid, GridPosition cell, bool animated)
{
    // Place and origin are noted first, since lieDown moves the tile and hopperParent is cleared
    // below.
    const Vec3 from = transform().position();
    const bool wasWaiting = bool(hopperParent);
    setState(State::Ready);
    gameDelegate = &delegate;
    grid = newGrid;
    gridPos = cell;
    hopperParent = nullptr;
    dragging = false;
    setSelected(false);
    canvasGroup->blocksInput = canvasGroup->isInteractable = false;
    lieDown();
    // Returns before a new number is drawn, so a tile put back without animation keeps its
    // orderPlaced.
    if (!animated) return;
    orderPlaced = ++*sTilePlaceIndex;
    spawner().spawnEffect(model->fxAddToBoard, transform().position());
    // The tile already lies in its cell, so the old place turned into its local space is the
    // offset from which the picture flies in.
    animate(wasWaiting ? land(transform().toLocal(from)) : appear());
}

void OddwickTile::lieDown()
{
    transform().setParent(grid->columnParents[std::size_t(gridPos.col)].get(), false);
    transform().setLastSibling();
    transform().setLocalScale(targetScale);
    transform().setPosition(grid->worldPosition(gridPos));
}

void OddwickTile::arrive()
{
    lieDown(); // anew: a shake may have moved the board meanwhile
    grid->sortColumn(gridPos.col);
}

void OddwickTile::rise(float time)
{
    riseTime = time;
    // Keeps the tile out of its column until the countdown in update calls settle.
    transform().setParent(grid->riseParent.get(), true);
    transform().setLastSibling();
}

void OddwickTile::settle()
{
    riseTime = 0;
    transform().setParent(grid->columnParents[std::size_t(gridPos.col)].get(), true);
    grid->sortColumn(gridPos.col);
}

Routine OddwickTile::fly(Vec3 from)
{
    imageTransform->setLocalScale(1);
    co_await Anims::localMove(imageTransform, from, Vec3(0), flightTime(from), 0, Modes::EaseOut);
}

Routine OddwickTile::land(Vec3 from)
{
    // Lifted for the flight alone, not for the 0.24 seconds of squashing after it. The end of a
    // jump passes a zero way, which still takes the shortest flight of 0.05 seconds.
    rise(flightTime(from));
    co_await fly(from);
    co_await Anims::scale2(scaleTransform, {1, 1}, {1.12f, 0.88f}, 0.06f, 0, Modes::EaseOut);
    co_await Anims::scale2(scaleTransform, {1.12f, 0.88f}, {0.96f, 1.05f}, 0.08f, 0, Modes::EaseInOut);
    co_await Anims::scale2(scaleTransform, {0.96f, 1.05f}, {1, 1}, 0.1f, 0, Modes::EaseInOut);
}

Routine OddwickTile::appear()
{
    constexpr float time = 0.32f, afterglow = 0.4f;
    rise(JoinFeast::delay + time + afterglow); // it stands in the light that it came with
    // The picture stays invisible through the delay, then pops in from 0.6 rather than from 0.
    imageTransform->setLocalScale(0);
    co_await seconds(JoinFeast::delay);
    Routine popping = Anims::scale(imageTransform, popSize, 1, time, 0, Modes::CustomCurve, {}, popCurve());
    co_await std::move(popping);
}

void OddwickTile::animateSpawn(int order)
{
    // Replaces whatever addToGrid may have started: the motion stops, the tile returns to its
    // column, and a picture that appear had at 0 gets its size back.
    motion.stop();
    settle();
    imageTransform->setLocalScale(1);
    start(Anims::scale(transform(), 0, targetScale.x, grid->tileSpawnTime,
                       grid->tileSpawnDelayMin + grid->tileSpawnDelayPerTile * float(order), grid->tileSpawnMode));
}

void OddwickTile::moveTo(Vec3 position, GridPosition cell)
{
    movePos = transform().position();
    targetPos = position;
    moveTime = 0;
    // Calls off a pending settle, which would put the tile back into a column in the middle of its
    // way.
    riseTime = 0;
    // Changed before the tile gets there, so arrive and sortColumn work with the new cell.
    gridPos = cell;
    transform().setParent(grid->animParent.get(), true);
    if (isA(Kind::Jumper)) transform().setLastSibling();
    setState(isA(Kind::Jumper) ? State::Jumping : State::Moving);
}

void OddwickTile::updateStep(float step)
{
    constexpr float stretch = 0.14f;
    moveTime += step;
    const Vec3 way = targetPos - movePos;
    // A rest shorter than one step is taken at once, so the tile cannot overshoot. At a speed of
    // 300 and 60 frames a second a step is 5, and a rest of 4 ends the move.
    if (length(way) < moveSpeed * step) {
        scaleTransform->setLocalScale(1);
        imageTransform->setLocalPosition(Vec3(0));
        arrive();
        return setState(State::Ready);
    }
    movePos += normalized(way) * (moveSpeed * step);
    // A larger moveBounceSpeed makes slower hops, and 0 turns them off without a division by zero.
    const float hop = moveBounceSpeed > 0 ? std::abs(std::sin(moveTime / moveBounceSpeed)) : 0;
    transform().setPosition(movePos);
    imageTransform->setLocalPosition({0, moveBounceDist * hop, 0});
    // On the ground, with hop at 0, the piece is 1.14 wide and 0.86 high; at the top of a hop it
    // has its normal shape.
    scaleTransform->setLocalScale({1 + stretch * (1 - hop), 1 - stretch * (1 - hop), 1});
}

void OddwickTile::updateJump(float step)
{
    moveTime += step;
    if (moveTime >= jumpTimeMax) {
        imageTransform->setLocalPosition(Vec3(0));
        castShadow(false);
        arrive();
        setState(State::Ready);
        return animate(land(Vec3(0)));
    }
    const auto along = [this](const Curve& curve) {
        return Anims::getPct(moveTime, jumpTimeMax, Modes::CustomCurve, curve);
    };
    // The tile itself goes evenly along a straight line, and the picture alone follows the height
    // curve. The shadow does not rise with it, but may change its size.
    transform().setPosition(lerp(movePos, targetPos, moveTime / jumpTimeMax));
    imageTransform->setLocalPosition({0, jumpBounceDist * along(jumpBounceCurve), 0});
    if (shadowParent && !jumpShadowCurve.empty()) shadowParent->setLocalScale(along(jumpShadowCurve));
}

void OddwickTile::shake()
{
    const float size = targetScale.x;
    // Runs when the way down to half size is over, and holds a Ref to the tile for that later
    // call.
    const auto back = [self = Ref(this), size] {
        self->start(Anims::scale(self->transform(), size / 2, size, 0.05f, 0, Modes::EaseIn));
    };
    start(Anims::scale(transform(), size, size / 2, 0.05f, 0, Modes::EaseOut, back));
}

void OddwickTile::scaleUp(float factor, float time)
{
    start(Anims::scale(transform(), targetScale.x, factor * targetScale.x, time, 0, Modes::EaseInOut));
}

void OddwickTile::animateTo(Vec3 position, GridPosition cell, float time, Modes mode, Curve curve, float factor)
{
    gridPos = cell;
    start(Anims::move(transform(), transform().position(), position, time, 0, mode, {}, std::move(curve)));
    const auto swell = [self = Ref(this), factor](float way) {
        // The sine is 0 at both ends and 1 halfway, so a factor of 1.3 swells the tile to 1.3 of
        // its size at the middle and leaves it normal at the end.
        self->transform().setLocalScale(self->targetScale * blend(1.f, factor, std::sin(pi * way)));
    };
    start(Anims::interp(time, 0, Modes::Linear, swell, {}, [self = Ref(this)] { self->setState(State::Ready); }));
}

// ---- hints

void OddwickTile::addHint(Vec3 target, float startTime)
{
    if (state != State::Ready && state != State::Hinting) return;
    // Repeated calls only renew the target and times. They have to keep coming, since updateHint
    // lets the tile rest once the last one is older than hintTimeRelease.
    setState(State::Hinting);
    lastHintTime = Time::scene();
    hintStartTime = startTime;
    hintPosTarget = target;
}

// Towards the cell and back; once nobody asks any more, it comes to rest at the end of a way back.
void OddwickTile::updateHint(float step)
{
    const float now = Time::scene(), time = now - hintStartTime;
    const int cycle = int(std::floor(time / hintCycleTime));
    const bool isOnWayBack = cycle % 2 != 0;
    // Compares the cycle with that of the previous frame. Stopping just as an even cycle begins
    // finds the tile at its base, so it does not jump.
    const bool hasTurned = cycle != int(std::floor((time - step) / hintCycleTime));
    hintPosBase = grid->worldPosition(gridPos); // asked anew: the board may be shaking
    if (now - lastHintTime > hintTimeRelease && hasTurned && !isOnWayBack) {
        transform().setPosition(hintPosBase);
        return setState(State::Ready);
    }
    // With a cycle time of 1, a time of 1.4 is 0.4 into the way back, so local becomes 0.6.
    float local = time - float(cycle) * hintCycleTime;
    if (isOnWayBack) local = hintCycleTime - local;
    const Vec3 way = normalized(hintPosTarget - hintPosBase) * hintDistRange;
    transform().setPosition(hintPosBase + way * Anims::getPct(local, hintCycleTime, hintAnimMode));
}

void OddwickTile::showHintTip()
{
    if (!model->hintTemplate || hintView) return;
    hintView = spawner().spawnEffect(model->hintTemplate, transform().position())->get<MergeDorvoTileHintView>();
    hintView->show(*this);
}

void OddwickTile::hideHintTip(bool animated)
{
    if (hintView) hintView->hide(animated);
    // Dropped at once, even if the tip is still fading out, so that showHintTip can make a new
    // one.
    hintView = nullptr;
}

// ---- and off it

void OddwickTile::collapse(Vec3 target, int order, const Model& targetModel)
{
    setState(State::Collecting);
    riseTime = 0;
    transform().setParent(grid->animParent.get(), true);
    start(slideInto(target, order, &targetModel));
}

Routine OddwickTile::slideInto(Vec3 target, int order, const Model* targetModel)
{
    // Later pieces start later and move longer: order 2 waits two delays and takes two extends
    // more, while order 0 starts at once.
    const float extend = grid->tileCollapseExtend * float(order);
    if (order >= 1) co_await seconds(grid->tileCollapseDelay * float(order));
    if (model->showRank) start(Anims::fadeOut(Ref<Graphic>(face.rank), grid->tileRankFadeTime));
    if (targetModel->showColor)
        start(Anims::color(Ref<Graphic>(face.image), targetModel->color, grid->tileColorFadeTime + extend));
    // Runs beside the move and is not awaited. 0 and the full size are the ends for the curve,
    // whose values set the size between them.
    start(Anims::scale(transform(), 0, targetScale.x, grid->tileCollapseScaleTime + extend,
                       grid->tileCollapseScaleDelay, Modes::CustomCurve, {}, grid->tileCollapseScaleCurve));
    co_await Anims::move(transform(), transform().position(), target, grid->tileCollapseTime + extend, 0,
                         grid->tileCollapseMode, {}, grid->tileCollapseCurve);
    switchOff();
}

void OddwickTile::switchOff()
{
    setState(State::Ready);
    object().setActive(false);
}

void OddwickTile::startToLeave(Transform& parent)
{
    // A settle still pending would move the tile from the new parent back into its column.
    riseTime = 0;
    canvasGroup->blocksInput = canvasGroup->isInteractable = false;
    transform().setParent(&parent, true);
    transform().setLastSibling();
}

void OddwickTile::collect(Transform& parent, bool isDamage)
{
    startToLeave(parent);
    start(leave(isDamage, transform().position()));
}

void OddwickTile::remove(Transform& parent)
{
    startToLeave(parent);
    setState(State::Removing);
    hideHintTip(true);
    start(shrink([self = Ref(this)] { self->switchOff(); }));
}

Routine OddwickTile::shrink(std::function<void()> onDone) const
{
    constexpr float time = 0.3f;
    // Nothing runs until the routine is started or awaited: remove starts it with a callback that
    // switches the tile off, and leave awaits it and does so itself.
    return Anims::scale(transform(), targetScale.x, 0, time, 0, Modes::EaseIn, std::move(onDone));
}

void OddwickTile::collectAtPos(Transform& parent, Vec3 position)
{
    const Vec3 from = transform().position();
    // Comes before collect, which takes the tile's position for its effect. The picture then flies
    // in from the old place while the tile already shrinks at the new one.
    transform().setPosition(position);
    collect(parent, false);
    animate(fly(transform().toLocal(from)));
}

Routine OddwickTile::leave(bool isDamage, Vec3 position)
{
    setState(State::Collecting);
    hideHintTip(true);
    spawner().spawnEffect(isDamage ? model->fxDamage : model->fxCollect, position);
    auto* const animator = collectAnimTrigger.empty() ? nullptr : object().get<Animator>();
    if (animator) animator->trigger(collectAnimTrigger);
    // With blockCollectAnim the animator has the time to itself; otherwise the tile shrinks, even
    // if a trigger was sent.
    if (animator && blockCollectAnim)
        co_await seconds(collectAnimDuration);
    else
        co_await shrink();
    switchOff();
}

void OddwickTile::describe(Description& values) const
{
    if (!model) return;
    values("sign", model->sign());
    values("state", int(state));
    values("selected", isSelected);
}
