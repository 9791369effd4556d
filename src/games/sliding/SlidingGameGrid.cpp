#include "games/sliding/SlidingGameGrid.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "games/sliding/HalvekAudioModel.hpp"
#include "presentation/kit/JoinBursts.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <cstdio>

using namespace engine;

namespace {
constexpr float dragVelTime = 0.1f; // how far ahead of a flick the release looks
constexpr float popTime = 1, mergeScaleMin = 0.5f, addScaleMin = 0.1f;
} // namespace

// ---- cells

void SlidingGridSlot::setOpen(bool destroyShape)
{
    if (destroyShape && heldShape) destroy(heldShape->object());
    heldShape = nullptr;
}

void SlidingGridSlot::setFilled(SlidingShape& shape)
{
    heldShape = shape;
    shape.startPos = transform().position();
}

void SlidingGridSlot::mergeShape(SlidingShape& incoming)
{
    incoming.mergeShape(*heldShape);
    incoming.startPos = transform().position();
    destroy(heldShape->object());
    heldShape = incoming;
}

// ---- set-up

void SlidingGameGrid::setupGrid(ISlidingGameDelegate* del)
{
    gameDelegate = del;
    maxValue = 0;
    dragging = false;
    for (auto& slot : slots) slot->setOpen(true);
}

void SlidingGameGrid::setGridColor(Tint which)
{
    gridBGOuter->color = gridBGNext->color = which == Tint::Paused ? Colors::slateRamp.base
                                             : which == Tint::Done ? Colors::coralRamp.base
                                                                   : gridColorReady;
}

void SlidingGameGrid::bounceGrid(bool isLarge)
{
    start(Anims::scale(gridBGOuter->transform(), isLarge ? 0.8f : 0.95f, 1, isLarge ? 0.667f : 0.5f, 0,
                       Anims::Modes::Spring));
}

// ---- dragging

void SlidingGameGrid::dragBegan(const PointerEvent& event)
{
    if (!gameDelegate || dragging) return;
    Vec2 way = event.delta;
    if (std::abs(way.x) > std::abs(way.y))
        lastMoveDir = way.x > 0 ? SlideDir::Right : SlideDir::Left;
    else
        lastMoveDir = way.y > 0 ? SlideDir::Up : SlideDir::Down;
    gameDelegate->beginDrag(*this);
}
void SlidingGameGrid::dragged(const PointerEvent&)
{
    if (dragging) gameDelegate->dragGrid(*this);
}
void SlidingGameGrid::dragEnded(const PointerEvent&)
{
    if (dragging) gameDelegate->dropGrid(*this);
}

void SlidingGameGrid::beginDrag()
{
    DeviceMonitor::highFPS();
    dragging = true;
    firstDragPos = lastDragPos = Tools::getDragInputPos(-1);
    dragVel = Vec2(0);
    lastMoveMask = computeMoveableRows(lastMoveDir);
    if (lastMoveMask > 0) audioModel->Play(audioModel->boardSlideStart);
}

void SlidingGameGrid::drag()
{
    DeviceMonitor::highFPS();
    Vec2 position = Tools::getDragInputPos(-1);
    if (Time::delta() > 0) dragVel = (position - lastDragPos) / Time::delta();
    dragFrame = Time::frame();
    lastDragPos = position;
    Vec3 offset(limitToMove(position - firstDragPos), 0);
    for (int line = 0; line < lineCount(lastMoveDir); line++)
        for (int i = firstMoving(lastMoveDir, line); i < lineLength(lastMoveDir); i++) {
            const SlidingGridSlot& slot = cell(lastMoveDir, line, i);
            if (slot.isOpen()) continue;
            slot.heldShape->settle();
            slot.heldShape->transform().setPosition(slot.transform().position() + offset);
        }
}

Vec2 SlidingGameGrid::limitToMove(Vec2 offset) const
{
    const Vec2 way(Anims::toVector(lastMoveDir));
    return way * std::clamp(dot(offset, way), 0.f, std::abs(dot(pitch(), way)));
}

bool SlidingGameGrid::reaches(Vec2 offset) const
{
    return std::abs(offset.x) >= pitch().x / 2 || std::abs(offset.y) >= pitch().y / 2;
}

bool SlidingGameGrid::dropGrid()
{
    dragging = false;
    if (!lastMoveMask) return false;
    Vec2 ahead = lastDragPos;
    if (dragFrame >= Time::frame() - 1) ahead += dragVel * dragVelTime;
    bool isFar = reaches(limitToMove(lastDragPos - firstDragPos));
    bool isFlicked = reaches(limitToMove(ahead - firstDragPos));
    if (isFar && !isFlicked) Log::info("NOT Moving by VEL");
    if (!isFar && !isFlicked) {
        releaseGrid();
        audioModel->Play(audioModel->boardSlideDrop);
        return false;
    }
    audioModel->Play(audioModel->boardSlideEnd);
    mergeGridOne(lastMoveDir);
    return true;
}

void SlidingGameGrid::cancelDrag()
{
    if (!dragging) return;
    dragging = false;
    releaseGrid();
}

void SlidingGameGrid::releaseGrid()
{
    for (auto& slot : slots)
        if (!slot->isOpen()) slot->heldShape->glide(slot->transform().position(), 0.3f, Anims::Modes::EaseOut);
}

// ---- moving

SlidingGridSlot& SlidingGameGrid::cell(SlideDir dir, int line, int index) const
{
    const bool isForward = dir == SlideDir::Right || dir == SlideDir::Down;
    const int place = isForward ? lineLength(dir) - 1 - index : index;
    return isSideways(dir) ? at(place, line) : at(line, place);
}

int SlidingGameGrid::firstMoving(SlideDir dir, int line) const
{
    for (int i = 1; i < lineLength(dir); i++) {
        const SlidingGridSlot& slot = cell(dir, line, i);
        if (!slot.isOpen() && slot.heldShape->canMerge(cell(dir, line, i - 1).heldShape.get(), true)) return i;
    }
    return lineLength(dir);
}

int SlidingGameGrid::computeMoveableRows(SlideDir dir) const
{
    int mask = 0;
    for (int line = 0; line < lineCount(dir); line++)
        if (firstMoving(dir, line) < lineLength(dir)) mask |= 1 << line;
    return mask;
}

bool SlidingGameGrid::isStuck() const
{
    const SlideDir sides[] = {SlideDir::Left, SlideDir::Right, SlideDir::Up, SlideDir::Down};
    return std::ranges::none_of(sides, [this](SlideDir dir) { return computeMoveableRows(dir); });
}

void SlidingGameGrid::mergeGridOne(SlideDir dir)
{
    int merges = 0; // one that makes a new highest value counts twice
    for (int line = 0; line < lineCount(dir); line++)
        for (int i = 1; i < lineLength(dir); i++) {
            SlidingGridSlot &slot = cell(dir, line, i), &next = cell(dir, line, i - 1);
            if (slot.isOpen()) continue;
            if (next.isOpen())
                shift(slot, next);
            else if (slot.heldShape->canMerge(next.heldShape.get(), true))
                merges += join(slot, next);
            else
                slot.heldShape->drop();
        }
    if (merges > 0) {
        audioModel->Play(audioModel->tileMerged, merges - 1);
        AudioModel::TriggerImpact(merges > 1 ? AudioModel::Impact::Medium : AudioModel::Impact::Light);
    }
    updateIndicators();
    updateShapeColors();
}

void SlidingGameGrid::shift(SlidingGridSlot& slot, SlidingGridSlot& next)
{
    SlidingShape& shape = *slot.heldShape;
    slot.setOpen(false);
    next.setFilled(shape);
    shape.place(next.transform().position());
}

int SlidingGameGrid::join(SlidingGridSlot& slot, SlidingGridSlot& next)
{
    SlidingShape& shape = *slot.heldShape;
    Vec3 position = next.transform().position();
    slot.setOpen(false);
    next.mergeShape(shape);
    shape.place(position);
    shape.start(Anims::scale(shape.transform(), mergeScaleMin, 1, popTime, 0, Anims::Modes::Spring));
    bursts->show(position, shape.sparkColor(), cellSize.x);
    gameDelegate->scoreMerge(shape.faceValue, position);
    return reachesNewMax(shape, position) ? 2 : 1;
}

bool SlidingGameGrid::reachesNewMax(const SlidingShape& shape, Vec3 position)
{
    if (shape.faceValue <= maxValue) return false;
    maxValue = shape.faceValue;
    gameDelegate->scoreHighValue(maxValue, position);
    return true;
}

// ---- new tiles

SlidingGridSlot* SlidingGameGrid::findSpawnPos(bool anyPos) const
{
    std::vector<SlidingGridSlot*> places;
    if (anyPos) {
        for (auto& slot : slots)
            if (slot->isOpen()) places.push_back(slot.get());
    } else {
        for (int line = 0; line < lineCount(lastMoveDir); line++) {
            SlidingGridSlot& last = cell(lastMoveDir, line, lineLength(lastMoveDir) - 1);
            if (lastMoveMask >> line & 1 && last.isOpen()) places.push_back(&last);
        }
        if (places.empty()) Log::error("ERROR: No open slots after movement... ");
    }
    return places.empty() ? nullptr : places[std::size_t(MultiplayerModel::Random::Range(0, int(places.size())))];
}

bool SlidingGameGrid::addShape(SlidingShape& shape, bool anyPos)
{
    SlidingGridSlot* const slot = findSpawnPos(anyPos);
    if (!slot) {
        Log::error("Error - spawn pos returns invalid entry {0}", "(-1, -1)");
        return false;
    }
    slot->setFilled(shape);
    const Vec3 position = slot->transform().position();
    shape.settle();
    shape.transform().setPosition(position);
    if (anyPos)
        shape.start(Anims::scale(shape.transform(), addScaleMin, 1, popTime, 0, Anims::Modes::Spring));
    else
        shape.slideIn(Anims::flip(lastMoveDir));
    gameDelegate->scoreSpawn(shape.faceValue, position);
    reachesNewMax(shape, position);
    return true;
}

// ---- looks

SlidingShape* SlidingGameGrid::shapeAt(int col, int row) const
{
    return col >= 0 && row >= 0 && col < cols && row < rows ? at(col, row).heldShape.get() : nullptr;
}

void SlidingGameGrid::updateIndicators()
{
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            SlidingShape* const shape = shapeAt(col, row);
            if (!shape) continue;
            const auto joins = [&](int x, int y) { return shape->canMerge(shapeAt(x, y), false); };
            shape->setIndicators(joins(col - 1, row), joins(col + 1, row), joins(col, row - 1), joins(col, row + 1));
        }
}

void SlidingGameGrid::updateShapeColors()
{
    for (auto& slot : slots)
        if (slot->heldShape) slot->heldShape->setColorByValue(slot->heldShape->faceValue == maxValue);
}

std::optional<Vec3> SlidingGameGrid::point(std::string_view name) const
{
    const auto cell = engine::parsePair(name);
    if (!cell || cell->x < 0 || cell->y < 0 || cell->x >= cols || cell->y >= rows) return {};
    return at(cell->x, cell->y).transform().position();
}

void SlidingGameGrid::describe(Description& values) const
{
    std::string board;
    for (std::size_t i = 0; i < slots.size(); i++) {
        if (i) board += i % std::size_t(cols) ? " " : " / ";
        board += slots[i]->isOpen() ? "-" : std::to_string(slots[i]->heldShape->faceValue);
    }
    values("board", board);
    values("max", maxValue);
}
