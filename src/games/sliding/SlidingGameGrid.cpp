/*
 * Moves tiles over a board of cells and merges them. A drag first fixes its direction, then
 * computeMoveableRows marks what can move, drag() shifts the marked tiles by up to one cell, and
 * dropGrid() either sends them home or carries the move out. The delegate stands between pointer
 * and board: it decides whether a drag may begin, go on or count, and it hears of scores. The
 * direction and the mask of moved lines outlive the drop, because addShape may pick the new tile's
 * edge from them.
 */
#include "games/sliding/SlidingGameGrid.hpp"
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

static constexpr float popTime = 1;

// ---- cells

void SlidingGridSlot::setColor(Color color) const { image->color = color; }

void SlidingGridSlot::setOpen(bool destroyShape)
{
    // Without destroyShape the cell only lets go of its tile, which lives on in another cell. A
    // cell that is already open is left alone.
    if (isOpen()) return;
    state = GridState::Open;
    if (destroyShape && heldShape) destroy(heldShape->object());
    heldShape = nullptr;
}

void SlidingGridSlot::setFilled(SlidingShape& shape)
{
    // A filled cell ignores a second tile, so it must be opened first or take the tile through
    // mergeShape.
    if (state == GridState::Filled) return;
    state = GridState::Filled;
    heldShape = shape;
    shape.startPos = transform().position();
}

void SlidingGridSlot::mergeShape(SlidingShape& incoming)
{
    // The incoming tile survives: it takes in the held one, which is destroyed only after that.
    // The cell stays Filled throughout.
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
    // From 0 the first tile that comes in counts as a new maximum.
    maxValue = 0;
    dragging = false;
    for (int row = 0; row < rows; row++)
        for (int col = 0; col < cols; col++) {
            SlidingGridSlot& slot = at(col, row);
            slot.row = row, slot.col = col;
            slot.setOpen(true);
            slot.canMerge = {col > 0, cols - 1 > col, row > 0, rows - 1 > row}; // where it has a neighbour
        }
}

void SlidingGameGrid::setGridColor(GridColorState which)
{
    gridBGOuter->color = gridBGNext->color = which == GridColorState::Paused ? gridColorPaused
                                             : which == GridColorState::Done ? gridColorDone
                                                                             : gridColorReady;
}

void SlidingGameGrid::bounceGrid(bool isLarge)
{
    start(Anims::scale(gridBGOuter->transform(), isLarge ? bounceScaleL : bounceScaleS, 1,
                       isLarge ? bounceSpeedL : bounceSpeedS, 0, Anims::Modes::Spring));
}

// ---- dragging

void SlidingGameGrid::dragBegan(const PointerEvent& event)
{
    if (!gameDelegate || dragging) return;
    Vec2 way = event.delta;
    // The longer axis wins and a tie goes to the vertical: (5, -5) means Down. The direction then
    // holds for the whole drag.
    if (std::abs(way.x) > std::abs(way.y))
        lastMoveDir = way.x > 0 ? SlideDir::Right : SlideDir::Left;
    else
        lastMoveDir = way.y > 0 ? SlideDir::Up : SlideDir::Down;
    // Only beginDrag() sets `dragging`, so if the delegate refuses, the rest of the gesture does
    // nothing here.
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
    // Marks the cells for drag() and keeps the lines for the drop. A mask of 0 means that nothing
    // can move this way.
    lastMoveMask = computeMoveableRows(lastMoveDir);
    if (lastMoveMask > 0) audioModel->Play(audioModel->boardSlideStart);
}

void SlidingGameGrid::drag()
{
    DeviceMonitor::highFPS();
    Vec2 position = Tools::getDragInputPos(-1);
    // A frame without time keeps the last speed instead of dividing by zero.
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
    const Vec2 way(Anims::toVector(lastMoveDir));
    // Keeps only the part along the move, from 0 to one cell: to the Right with a pitch of 100,
    // (130, 40) becomes (100, 0) and (-20, 40) becomes (0, 0).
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
    // Speed counts only if the last drag() came in this frame or the one before, so a finger that
    // rested has lost its swing. With a pitch of 100, 30 moved and 40 more ahead make 70, over the
    // half that reaches() wants.
    if (dragFrame >= Time::frame() - 1) ahead += dragVel * dragVelTime;
    bool isFar = reaches(limitToMove(lastDragPos - firstDragPos));
    bool isFlicked = reaches(limitToMove(ahead - firstDragPos));
    if (isFar && !isFlicked) Log::debug("NOT Moving by VEL");
    // Either is enough, so a long drag still counts when the finger flicks back at the end.
    if (!isFar && !isFlicked) {
        releaseGrid(true);
        audioModel->Play(audioModel->boardSlideDrop);
        return false;
    }
    audioModel->Play(audioModel->boardSlideEnd);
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
        const Vec3 home = slot->transform().position();
        slot->heldShape->updateRootPosition(home);
        if (animated)
            slot->heldShape->glide(home, 0.3f, Anims::Modes::EaseOut);
        else
            slot->heldShape->drop(false);
    }
}

// ---- moving

SlidingGridSlot& SlidingGameGrid::cell(SlideDir dir, int line, int index) const
{
    // Index 0 lies at the wall the tiles move towards, so loops over a line look the same in all
    // four directions. With 4 columns, Right maps index 0 to column 3, Left to column 0.
    const bool isForward = dir == SlideDir::Right || dir == SlideDir::Down;
    const int place = isForward ? lineLength(dir) - 1 - index : index;
    return isSideways(dir) ? at(place, line) : at(line, place);
}

// The first tile of a line that can step moves, and everything behind it follows.
int SlidingGameGrid::computeMoveableRows(SlideDir dir)
{
    int mask = 0;
    for (int line = 0; line < lineCount(dir); line++) {
        bool isMoving = false;
        for (int i = 0; i < lineLength(dir); i++) {
            SlidingGridSlot& slot = cell(dir, line, i);
            if (!isMoving && i > 0 && slot.heldShape) {
                const SlidingGridSlot& next = cell(dir, line, i - 1);
                isMoving = slot.heldShape->canMerge(next.heldShape.get(), next.isOpen());
            }
            if (isMoving)
                slot.setMerge(dir);
            else
                slot.clearMerge();
        }
        if (isMoving) mask |= 1 << line;
    }
    return mask;
}

bool SlidingGameGrid::checkGameComplete()
{
    const SlideDir sides[] = {SlideDir::Right, SlideDir::Left, SlideDir::Down, SlideDir::Up};
    // Overwrites the marks of the last drag, which beginDrag() sets anew; lastMoveMask stays as it
    // was. The search stops at the first direction with a move.
    return std::ranges::none_of(sides, [this](SlideDir dir) { return computeMoveableRows(dir); });
}

void SlidingGameGrid::mergeGridOne(SlideDir dir)
{
    // Goes from the wall outwards, so a tile can step into the cell the one before it has just
    // left: - 2 4 towards the left becomes 2 4 -.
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
        for (int i = 1; i < lineLength(dir); i++) merges += mergeDirection(dir, line, i, canCombine);
    }
    finishMove(merges);
}

int SlidingGameGrid::mergeDirection(SlideDir dir, int line, int index, bool& canCombine)
{
    SlidingGridSlot& slot = cell(dir, line, index);
    if (!slot.heldShape) return 0;
    // Finds the open cell nearest the wall that the tile can slide to. In 2 - - 4 towards the
    // left, index 3 gets to 1, and the tile at 0 is the one to join if the two can merge.
    int farthest = index;
    while (farthest > 0 && cell(dir, line, farthest - 1).isOpen()) farthest--;
    SlidingGridSlot* const wall = farthest > 0 ? &cell(dir, line, farthest - 1) : nullptr;
    if (canCombine && wall && slot.heldShape->canMerge(wall->heldShape.get(), false)) {
        canCombine = false;
        return join(slot, *wall);
    }
    if (farthest < index)
        shift(slot, cell(dir, line, farthest));
    else
        slot.heldShape->drop();
    return 0;
}

int SlidingGameGrid::mergeSlots(SlidingGridSlot& slot, SlidingGridSlot& next)
{
    if (!slot.heldShape) return 0;
    if (next.isOpen())
        shift(slot, next);
    else if (slot.heldShape->canMerge(next.heldShape.get(), false))
        return join(slot, next);
    else
        slot.heldShape->drop();
    return 0;
}

void SlidingGameGrid::shift(SlidingGridSlot& slot, SlidingGridSlot& next)
{
    // Fetched before the cell is opened, which clears heldShape; `false` then keeps the tile alive
    // for the next cell.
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
    shape.start(Anims::scale(shape.transform(), mergeScaleMin, mergeScaleSpeed, popTime, 0, Anims::Modes::Spring));
    bursts->show(position, shape.sparkColor(), cellSize.x);
    gameDelegate->scoreMerge(shape.faceValue, position);
    // A join that makes a new maximum counts double, which lifts the sound and impact in
    // finishMove().
    return reachesNewMax(shape, position) ? 2 : 1;
}

bool SlidingGameGrid::reachesNewMax(const SlidingShape& shape, Vec3 position)
{
    if (shape.faceValue <= maxValue) return false;
    maxValue = shape.faceValue;
    gameDelegate->scoreHighValue(maxValue, position);
    return true;
}

void SlidingGameGrid::finishMove(int merges)
{
    if (merges > 0) {
        // One plain join gives sound 0 and a light impact; two of them, or one with a new maximum,
        // give sound 1 and a medium one.
        audioModel->Play(audioModel->tileMerged, merges - 1);
        AudioModel::TriggerImpact(merges > 1 ? AudioModel::Impact::Medium : AudioModel::Impact::Light);
    }
    updateIndicators();
    updateShapeColors();
}

// ---- new tiles

SlidingGridSlot* SlidingGameGrid::findSpawnPos(bool anyPos) const
{
    std::vector<SlidingGridSlot*> places;
    if (anyPos) {
        for (auto& slot : slots)
            if (slot->isOpen()) places.push_back(slot.get());
    } else {
        // Only lines that moved count, and in each the cell farthest from the wall: after a move
        // left, column 3 of 4. The mask must still be that of the drag.
        for (int line = 0; line < lineCount(lastMoveDir); line++) {
            SlidingGridSlot& last = cell(lastMoveDir, line, lineLength(lastMoveDir) - 1);
            if (lastMoveMask >> line & 1 && last.isOpen()) places.push_back(&last);
        }
        if (places.empty()) Log::error("ERROR: No open slots after movement... ");
    }
    return places.empty() ? nullptr : places[std::size_t(MultiplayerModel::Random::Range(0, int(places.size())))];
}

bool SlidingGameGrid::addShape(SlidingShape& shape, bool anyPos, bool slidesIn, float delay)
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
    if (slidesIn)
        shape.slideIn(Anims::flip(lastMoveDir), delay);
    else
        shape.start(Anims::scale(shape.transform(), addScaleMin, addScaleSpeed, popTime, delay, Anims::Modes::Spring));
    gameDelegate->scoreSpawn(shape.faceValue, position);
    // The result is dropped: a new maximum scores here, but adds no merge sound.
    reachesNewMax(shape, position);
    return true;
}

// ---- looks

SlidingShape* SlidingGameGrid::shapeAt(int col, int row) const
{
    // Outside the board is null, just like an open cell, so updateIndicators() needs no check at
    // the rim.
    return col >= 0 && row >= 0 && col < cols && row < rows ? at(col, row).heldShape.get() : nullptr;
}

void SlidingGameGrid::updateIndicators()
{
    for (auto& slot : slots) {
        if (!slot->heldShape) continue;
        const auto joins = [&](int dx, int dy) {
            return slot->heldShape->canMerge(shapeAt(slot->col + dx, slot->row + dy), false);
        };
        slot->heldShape->setIndicators(joins(-1, 0), joins(1, 0), joins(0, -1), joins(0, 1));
    }
}

void SlidingGameGrid::updateShapeColors()
{
    // Compares with the maximum, so finishMove() calls this after the joins may have raised it.
    for (auto& slot : slots)
        if (slot->heldShape) slot->heldShape->setColorByValue(slot->heldShape->faceValue == maxValue);
}

int SlidingGameGrid::countCells(GridState state) const
{
    return int(std::count_if(slots.begin(), slots.end(), [&](auto& slot) { return slot->state == state; }));
}

SlidingGameGrid::Vec2 SlidingGameGrid::getLocalInputPos(Vec2 inputPos) const
{
    return Tools::getLocalInputPos(rect(), inputPos, inputAccelX, inputAccelY);
}

std::optional<Vec3> SlidingGameGrid::point(std::string_view name) const
{
    // The name is a pair of column and row; anything else, or a cell outside the board, gives no
    // point.
    const auto cell = engine::parsePair(name);
    if (!cell || cell->x < 0 || cell->y < 0 || cell->x >= cols || cell->y >= rows) return {};
    return at(cell->x, cell->y).transform().position();
}

void SlidingGameGrid::describe(Description& values) const
{
    std::string board;
    for (auto& slot : slots) {
        // Column 0 begins a new row, so the text is right only with the slots stored row by row: 2
        // - 4 - / - 2 - - and so on.
        if (!board.empty()) board += slot->col ? " " : " / ";
        board += slot->heldShape ? std::to_string(slot->heldShape->faceValue) : "-";
    }
    values("board", board);
    values("max", maxValue);
}
