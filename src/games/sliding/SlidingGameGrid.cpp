#include "games/sliding/SlidingGameGrid.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/Time.hpp"
#include "presentation/kit/JoinBursts.hpp"
#include "presentation/sound/SoundSets.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <cstdio>

using namespace engine;

namespace {
constexpr float dragVelTime = 0.1f; // how far ahead of a flick the release looks
constexpr float popTime = 1;
} // namespace

// ---- cells

void SlidingGridSlot::setOpen(bool destroyShape)
{
    if (isOpen()) return;
    state = State::Open;
    if (destroyShape && heldShape) destroy(heldShape->object());
    heldShape = nullptr;
}

void SlidingGridSlot::setFilled(SlidingShape& shape)
{
    if (state == State::Filled) return;
    state = State::Filled;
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

void SlidingGameGrid::setupGrid(ISlidingGameDelegate* del, int newCols, int newRows)
{
    gameDelegate = del;
    cols = newCols, rows = newRows;
    maxValue = 0;
    dragging = false;
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            SlidingGridSlot& slot = at(col, row);
            slot.row = row, slot.col = col;
            slot.setOpen(true);
            slot.canMerge = {col > 0, col<cols - 1, row> 0, row < rows - 1};
        }
}

void SlidingGameGrid::setGridSize(Vec2 newSize, Vec2 newSpacing) { cellSize = newSize, cellSpacing = newSpacing; }

void SlidingGameGrid::setGridColor(Tint which)
{
    Color color = which == Tint::Paused ? gridColorPaused : which == Tint::Done ? gridColorDone : gridColorReady;
    if (gridBGOuter) gridBGOuter->color = color;
    if (gridBGNext) gridBGNext->color = color;
}

void SlidingGameGrid::bounceGrid(bool isLarge)
{
    if (!gridBGOuter) return;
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
    if (gameDelegate && dragging) gameDelegate->dragGrid(*this);
}
void SlidingGameGrid::dragEnded(const PointerEvent&)
{
    if (gameDelegate && dragging) gameDelegate->dropGrid(*this);
}

void SlidingGameGrid::beginDrag()
{
    DeviceMonitor::highFPS();
    dragging = true;
    firstDragPos = lastDragPos = Tools::getDragInputPos(-1);
    dragVel = Vec2(0);
    lastMoveMask = computeMoveableRows(lastMoveDir);
    if (lastMoveMask > 0 && audioModel) audioModel->Play(audioModel->boardSlideStart);
}

void SlidingGameGrid::drag()
{
    DeviceMonitor::highFPS();
    Vec2 position = Tools::getDragInputPos(-1);
    if (Time::delta() > 0) dragVel = (position - lastDragPos) / Time::delta();
    dragFrame = Time::frame();
    lastDragPos = position;
    Vec3 offset(limitToMove(position - firstDragPos), 0);
    for (auto& slot : slots) {
        if (!slot->heldShape || !slot->checkMerge(lastMoveDir)) continue;
        slot->heldShape->settle();
        slot->heldShape->transform().setPosition(slot->transform().position() + offset);
    }
}

Vec2 SlidingGameGrid::limitToMove(Vec2 offset) const
{
    switch (lastMoveDir) {
    case SlideDir::Left:
        return {std::clamp(offset.x, -pitch().x, 0.f), 0};
    case SlideDir::Right:
        return {std::clamp(offset.x, 0.f, pitch().x), 0};
    case SlideDir::Down:
        return {0, std::clamp(offset.y, -pitch().y, 0.f)};
    default:
        return {0, std::clamp(offset.y, 0.f, pitch().y)};
    }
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
        releaseGrid(true);
        if (audioModel) audioModel->Play(audioModel->boardSlideDrop);
        return false;
    }
    if (audioModel) audioModel->Play(audioModel->boardSlideEnd);
    if (slideOneSlot)
        mergeGridOne(lastMoveDir);
    else
        mergeGridAll(lastMoveDir);
    return true;
}

void SlidingGameGrid::cancelDrag()
{
    if (!dragging) return;
    dragging = false;
    releaseGrid(true);
}

void SlidingGameGrid::releaseGrid(bool animated)
{
    for (auto& slot : slots) {
        if (!slot->heldShape) continue;
        Vec3 home = slot->transform().position();
        if (animated) {
            slot->heldShape->glide(home, 0.3f, Anims::Modes::EaseOut);
        } else {
            slot->heldShape->settle();
            slot->heldShape->transform().setPosition(home);
        }
    }
}

// ---- moving

SlidingGridSlot& SlidingGameGrid::cell(SlideDir dir, int line, int index) const
{
    switch (dir) {
    case SlideDir::Left:
        return at(index, line);
    case SlideDir::Right:
        return at(cols - 1 - index, line);
    case SlideDir::Down:
        return at(line, rows - 1 - index);
    default:
        return at(line, index);
    }
}

// The first tile of a line that can step moves, and everything behind it follows.
int SlidingGameGrid::computeMoveableRows(SlideDir dir)
{
    int mask = 0;
    for (int line = 0; line < lineCount(dir); line++) {
        bool isMoving = false;
        for (int i = 0; i < lineLength(dir); i++) {
            SlidingGridSlot& slot = cell(dir, line, i);
            if (!isMoving && i > 0 && slot.heldShape)
                isMoving = slot.heldShape->canMerge(cell(dir, line, i - 1).heldShape.get(), true);
            if (isMoving)
                slot.setMerge(dir);
            else
                slot.clearMerge();
        }
        if (isMoving) mask |= 1 << line;
    }
    return mask;
}

void SlidingGameGrid::mergeGridOne(SlideDir dir)
{
    int merges = 0;
    for (int line = 0; line < lineCount(dir); line++)
        for (int i = 1; i < lineLength(dir); i++) merges += mergeSlots(cell(dir, line, i), cell(dir, line, i - 1));
    finishMove(merges);
}

void SlidingGameGrid::mergeGridAll(SlideDir dir)
{
    int merges = 0;
    for (int line = 0; line < lineCount(dir); line++) {
        bool canCombine = true; // once a line and move
        for (int i = 1; i < lineLength(dir); i++) {
            SlidingGridSlot& slot = cell(dir, line, i);
            if (slot.isOpen()) continue;
            int free = i;
            while (free > 0 && cell(dir, line, free - 1).isOpen()) free--;
            SlidingGridSlot* wall = free > 0 ? &cell(dir, line, free - 1) : nullptr;
            if (canCombine && wall && slot.heldShape->canMerge(wall->heldShape.get(), false)) {
                canCombine = false;
                merges += join(slot, *wall);
            } else if (free < i)
                shift(slot, cell(dir, line, free));
            else
                slot.heldShape->drop();
        }
    }
    finishMove(merges);
}

// 0 without a merge, 1 with one, 2 with one that makes a new highest value.
int SlidingGameGrid::mergeSlots(SlidingGridSlot& slot, SlidingGridSlot& next)
{
    if (slot.isOpen()) return 0;
    if (next.isOpen())
        shift(slot, next);
    else if (slot.heldShape->canMerge(next.heldShape.get(), true))
        return join(slot, next);
    else
        slot.heldShape->drop();
    return 0;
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
    if (bursts) bursts->show(position, shape.sparkColor(), cellSize.x);
    gameDelegate->scoreMerge(shape.faceValue, position);
    if (shape.faceValue <= maxValue) return 1;
    maxValue = shape.faceValue;
    gameDelegate->scoreHighValue(maxValue, position);
    return 2;
}

void SlidingGameGrid::finishMove(int merges)
{
    if (merges > 0) {
        if (audioModel) audioModel->Play(audioModel->tileMerged, merges - 1);
        AudioModel::TriggerImpact(merges > 1 ? AudioModel::Impact::Medium : AudioModel::Impact::Light);
    }
    updateIndicators();
    updateShapeColors();
}

// ---- new tiles

std::optional<std::pair<int, int>> SlidingGameGrid::findSpawnPos(bool anyPos) const
{
    std::vector<std::pair<int, int>> places;
    if (anyPos) {
        for (auto& slot : slots)
            if (slot->isOpen()) places.emplace_back(slot->col, slot->row);
    } else {
        for (int line = 0; line < lineCount(lastMoveDir); line++) {
            SlidingGridSlot& last = cell(lastMoveDir, line, lineLength(lastMoveDir) - 1);
            if (lastMoveMask >> line & 1 && last.isOpen()) places.emplace_back(last.col, last.row);
        }
        if (places.empty()) Log::error("ERROR: No open slots after movement... ");
    }
    if (places.empty()) return {};
    return places[std::size_t(MultiplayerModel::Random::Range(0, int(places.size())))];
}

bool SlidingGameGrid::addShape(SlidingShape& shape, bool anyPos, bool slidesIn, float delay)
{
    auto place = findSpawnPos(anyPos);
    if (!place) {
        Log::error("Error - spawn pos returns invalid entry {0}", "(-1, -1)");
        return false;
    }
    SlidingGridSlot& slot = at(place->first, place->second);
    slot.setFilled(shape);
    Vec3 position = slot.transform().position();
    shape.settle();
    shape.transform().setPosition(position);
    if (slidesIn)
        shape.slideIn(Anims::flip(lastMoveDir), delay);
    else
        shape.start(Anims::scale(shape.transform(), addScaleMin, 1, popTime, delay, Anims::Modes::Spring));
    gameDelegate->scoreSpawn(shape.faceValue, position);
    if (shape.faceValue > maxValue) {
        maxValue = shape.faceValue;
        gameDelegate->scoreHighValue(maxValue, position);
    }
    return true;
}

// ---- looks

const SlidingShape* SlidingGameGrid::neighbour(int col, int row) const
{
    return col >= 0 && row >= 0 && col < cols && row < rows ? at(col, row).heldShape.get() : nullptr;
}

void SlidingGameGrid::updateIndicators()
{
    for (auto& slot : slots) {
        if (!slot->heldShape) continue;
        SlidingShape& shape = *slot->heldShape;
        int col = slot->col, row = slot->row;
        shape.setIndicators(
            shape.canMerge(neighbour(col - 1, row), false), shape.canMerge(neighbour(col + 1, row), false),
            shape.canMerge(neighbour(col, row - 1), false), shape.canMerge(neighbour(col, row + 1), false));
    }
}

void SlidingGameGrid::updateShapeColors()
{
    for (auto& slot : slots)
        if (slot->heldShape) slot->heldShape->setColorByValue(slot->heldShape->faceValue == maxValue);
}

int SlidingGameGrid::countCells(SlidingGridSlot::State state) const
{
    return int(std::count_if(slots.begin(), slots.end(), [&](auto& slot) { return slot->state == state; }));
}

SlidingGameGrid::Vec2 SlidingGameGrid::getLocalInputPos(Vec2 inputPos) const
{
    constexpr float inputAccelX = 1.25f, inputAccelY = 1.75f;
    return Tools::getLocalInputPos(rect(), inputPos, inputAccelX, inputAccelY);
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
    for (auto& slot : slots) {
        if (!board.empty()) board += slot->col ? " " : " / ";
        board += slot->heldShape ? std::to_string(slot->heldShape->faceValue) : "-";
    }
    values("board", board);
    values("max", maxValue);
}
