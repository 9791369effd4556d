/*
 * Keeps a flat row-by-row list of slots and turns places on the screen into cells and back. The
 * grid is set up before anything else, as the sizes worked out there feed each later conversion. A
 * piece that is let go is rounded to the nearest cell, then laid, swapped or sent back. The slots
 * record who lies where, while the piece itself moves its picture and keeps its last cell, so both
 * sides are told of each move.
 */
#include "games/pipe/board/PipeGameGrid.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Numbers.hpp"
#include "engine/draw/Camera.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/World.hpp"
#include "games/pipe/board/PipeShape.hpp"
#include <algorithm>

using namespace engine;

namespace {

// At a pitch of 100 units the picture of a cell is about 95.8 wide, so a thin line shows between
// neighbours.
constexpr float cellPart = 46 / 48.f;

} // namespace

// An empty slot counts too, which canPlaceShapeAnywhere relies on.
bool PipeGridSlot::canReplace() const
{
    using enum PipeShape::ShapeState;
    return !shape || shape->getState() == BoardDynamic || shape->getState() == DroppingToBoard;
}

// Pass false when the piece only moves elsewhere and must stay visible.
void PipeGridSlot::setOpen(bool deactivate)
{
    state = GridState::Open;
    // The slot lets go first, so it is already empty by the time the piece is hidden.
    const Ref<PipeShape> held = std::exchange(shape, nullptr);
    if (deactivate) Extensions::Deactivate(held);
}

void PipeGridSlot::setShape(PipeShape& newShape)
{
    // A filled slot silently keeps its piece, so a caller that wants to replace one has to empty
    // the slot first, as dropShape does.
    if (state == GridState::Filled) return;
    state = GridState::Filled;
    shape = newShape;
}

// ---- size and place

void PipeGameGrid::setupGrid(int newCols, int newRows)
{
    cols = newCols, rows = newRows;
    // The list grows but doesn't shrink, so going back to a smaller board leaves spare slots
    // behind the first cols * rows.
    slots.resize(std::max({slots.size(), std::size_t(rowsMax * colsMax), std::size_t(rows * cols)}));
    rect().setSize(Vec2(float(cols), float(rows)) * cellUnits);
    // Needs the new cols, from which each slot gets its row and column: with 7 columns slot 9 is
    // column 2, row 1.
    reset();
    firstChild = transform().child(0);
    computeGridSize();
    drawCells();
}

void PipeGameGrid::computeGridSize()
{
    const Camera& camera = *Camera::main();
    const Vec2 size = rect().rect().size();
    // How many times larger the space is than the board now, on each axis. With 1.5 in height and
    // 2 in width, height is the tighter one and the board grows by 1.5 on both axes.
    const Vec2 room =
        Extensions::screenRect(*fillSpace, camera).size() / Extensions::screenRect(transform(), camera).size();
    const bool fitsHeight = room.x >= room.y;
    cellSizePadded = Vec2(fitsHeight ? size.y / float(rows) : size.x / float(cols));
    cellSize = cellSizePadded * (1 - gapScale);
    // Multiplies the scale it has, because the ratio was measured with that scale applied.
    // dragSize below needs the new value.
    transform().setLocalScale(transform().localScale() * (fitsHeight ? room.y : room.x));
    dragSize = cellSize * Vec2(transform().localScale());
    transform().setPosition(fillSpace->position());
}

void PipeGameGrid::drawCells()
{
    const std::size_t count = std::size_t(cols * rows);
    while (cells.size() < count) cells.push_back(copy(*cellTemplate, cellParent.get()));
    for (std::size_t i = 0; i < cells.size(); i++) {
        // Cells left from a larger board are hidden and kept for later: after 7 by 7, a 5 by 5
        // board hides 24 of 49.
        cells[i]->setActive(i < count);
        if (i >= count) continue;
        cells[i]->rect().setSize(cellSizePadded * cellPart);
        cells[i]->transform().setLocalPosition(getLocalPos(getPosForSlot(int(i))));
    }
}

void PipeGameGrid::reset()
{
    hideHighlight();
    hideExitWarning();
    startSlot = endSlot = 0;
    transform().setPosition(fillSpace->position());
    for (std::size_t i = 0; i < slots.size(); i++) {
        const GridPosition cell = getPosForSlot(int(i));
        slots[i].row = cell.row, slots[i].col = cell.col;
        // Goes over the spare slots as well, and hides the pieces that were still lying in any of
        // them.
        slots[i].setOpen(true);
    }
}

void PipeGameGrid::setColor(Color background, Color highlight, Color warning)
{
    imageBG->color = background;
    imageHighlight->color = highlight;
    // Each picture of the warning keeps its own transparency and takes over the hue only.
    for (const auto& image : imageExit) image->color = warning.withAlpha(image->color.a);
}

Vec3 PipeGameGrid::getLocalPos(GridPosition cell) const
{
    // Rows count downwards while y points up, hence the minus: at a pitch of 100, column 3, row 2
    // is 300 right of the first cell and 200 below it.
    return firstChild->localPosition() + Vec3(cellSizePadded * Vec2(float(cell.col), -float(cell.row)), 0);
}

Vec3 PipeGameGrid::getWorldPos(GridPosition cell) const
{
    const Vec2 way = (cellSize + cellSpacing) * Vec2(float(cell.col), -float(cell.row));
    return transform().toWorld(firstChild->localPosition() + Vec3(way, 0));
}

GridPosition PipeGameGrid::getGridPos(const PipeShape& shape) const
{
    const Vec3 at = transform().toLocal(shape.transform().position()) - firstChild->localPosition();
    const Vec2 step = cellSize + cellSpacing;
    // Rounds to the nearest cell: at a step of 100, an offset of 260 gives column 3, and -60 gives
    // column -1, which is off the board.
    return {int(std::lround(at.x / step.x)), int(std::lround(-at.y / step.y))};
}

bool PipeGameGrid::isCorner(int slot) const
{
    return slot == 0 || slot == cols - 1 || slot == (rows - 1) * cols || slot == rows * cols - 1;
}

bool PipeGameGrid::isPosOnGrid(GridPosition cell) const
{
    return cell.col >= 0 && cell.col < cols && cell.row >= 0 && cell.row < rows;
}

// ---- what lies where

bool PipeGameGrid::canPlaceShape(GridPosition cell, bool allowReplace) const
{
    // The test for the board comes first, because a cell outside it has no slot of its own to look
    // into.
    return isPosOnGrid(cell) && (at(cell).isOpen() || (allowReplace && at(cell).canReplace()));
}

bool PipeGameGrid::canPlaceShapeAnywhere() const
{
    // Stops at the end of the board, since the spare slots behind it are open and would make the
    // answer true every time.
    return std::any_of(slots.begin(), slots.begin() + cols * rows, [](auto& slot) { return slot.canReplace(); });
}

PipeShape* PipeGameGrid::getShapeAtPos(GridPosition cell) const
{
    return isPosOnGrid(cell) ? at(cell).shape.get() : nullptr;
}

bool PipeGameGrid::clearSlot(GridPosition cell)
{
    if (at(cell).isOpen()) return false;
    at(cell).setOpen(true);
    return true;
}

void PipeGameGrid::placeShape(PipeShape& shape, GridPosition cell)
{
    at(cell).setShape(shape);
    // Once the cell with the warning is covered, the warning goes and the label of the end piece
    // comes back.
    if (cell != imageExitPos) return;
    hideExitWarning();
    if (const Ref<PipeShape>& end = slots[std::size_t(endSlot)].shape) end->showText(true);
}

void PipeGameGrid::returnShape(PipeShape& shape)
{
    shape.returnToGrid(*this, true);
    placeShape(shape, shape.lastGridPos);
}

void PipeGameGrid::placeStart(PipeShape& shape, GridPosition cell)
{
    startSlot = slotOf(cell);
    at(cell).setShape(shape);
}

void PipeGameGrid::placeEnd(PipeShape& shape, GridPosition cell)
{
    endSlot = slotOf(cell);
    at(cell).setShape(shape);
}

void PipeGameGrid::removeShape(const PipeShape& shape, GridPosition cell)
{
    // Compares the piece itself, so one that has already left can't empty a cell which another has
    // taken since.
    if (getShapeAtPos(cell) == &shape) at(cell).setOpen(false);
}

PipeGameGrid::Drop PipeGameGrid::dropShape(PipeShape& shape, bool allowReplace)
{
    // The old cell is noted now, because placing the piece overwrites lastGridPos. Its slot is
    // free already: pickup emptied it through setState.
    const GridPosition cell = getGridPos(shape), old = shape.lastGridPos;
    if (canPlaceShape(cell, allowReplace)) {
        const bool hasReplaced = clearSlot(cell);
        placeShape(shape, cell);
        shape.place(*this, cell, true);
        return {Drop::Laid, hasReplaced};
    }
    // A piece from the rack has no cell to give in exchange, so it springs back to the rack.
    if (shape.getState() != PipeShape::ShapeState::DraggingFromBoard) {
        shape.drop(true);
        return {Drop::Returned};
    }
    if (!canPlaceShape(cell, true)) {
        returnShape(shape);
        return {Drop::Returned};
    }
    // The cell is on the board, not open and replaceable, so there is a piece here. Dragged from
    // 2,3 onto 4,3, the held piece takes 4,3 and the other one goes to 2,3.
    PipeShape& other = *getShapeAtPos(cell);
    // Must come before placeShape, which would otherwise leave the filled slot as it is.
    removeShape(other, cell);
    placeShape(shape, cell);
    placeShape(other, old);
    shape.place(*this, cell, false);
    other.place(*this, old, true, true);
    shape.swapPathStatus(other);
    return {Drop::Swapped};
}

// ---- marks

void PipeGameGrid::mark(SceneObject& mark, GridPosition cell) const
{
    mark.setActive(true);
    mark.rect().setSize(cellSizePadded);
    mark.transform().setLocalPosition(getLocalPos(cell));
}

void PipeGameGrid::showHighlight(const PipeShape& shape)
{
    const GridPosition cell = getGridPos(shape);
    if (!isPosOnGrid(cell)) return hideHighlight();
    mark(imageHighlight->object(), cell);
}

void PipeGameGrid::hideHighlight() { Extensions::Deactivate(imageHighlight); }

void PipeGameGrid::showExitWarning(GridPosition cell)
{
    imageExitPos = cell;
    mark(*exitObj, cell);
    exitObj->transform().setLastSibling(); // also above a piece that doesn't let the water in
}

void PipeGameGrid::hideExitWarning() { Extensions::Deactivate(exitObj); }

// ---- for scripts

std::optional<Vec3> PipeGameGrid::point(std::string_view name) const
{
    // Without an arrow, find gives npos, which wraps to 0 when 1 is added, so the whole name is
    // kept.
    name = name.substr(name.find('>') + 1); // "0>3,4": the piece of the rack comes there
    if (const auto place = engine::parseNumber<int>(name); place && Extensions::isValidIndex(rack, *place))
        return rack[std::size_t(*place)]->position();
    const auto cell = engine::parsePair(name);
    if (!cell || !isPosOnGrid({cell->x, cell->y})) return {};
    return transform().toWorld(getLocalPos({cell->x, cell->y}));
}

void PipeGameGrid::describe(Description& values) const
{
    std::string board;
    // Slots are missing until the grid is set up, although cols and rows have values by then. A
    // board of two columns reads like "- . / TL |", with a slash before each new row.
    for (int i = 0; i < cols * rows && !slots.empty(); i++) {
        if (i) board += i % cols ? " " : " / ";
        const PipeShape* shape = slots[std::size_t(i)].shape.get();
        board += shape ? PipeKind::codeOf(shape->shapeType) : ".";
    }
    values("board", board);
}
