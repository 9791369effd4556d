/*
 * Keeps the board as a list of slots, whose states decide what fits and which lines are full. For
 * a drop the steps build on each other: getGridPos() and nudgeGridPos() find the cell,
 * canPlaceShape() tests it, placeShape() fills the slots and scores them, and checkFills() then
 * bursts the full lines and scores those. setupGrid() has to run before all this, as it sets the
 * size, the round and the first cell. Light, hop and impacts run on as routines after the calls
 * return.
 */
#include "games/tumbro/board/GameGrid.hpp"
#include "core/helpers/Colors.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Graphics.hpp"
#include "engine/scene/SceneObject.hpp"
#include "games/tumbro/board/GameShape.hpp"
#include "games/tumbro/board/TumbroAudioModel.hpp"
#include "games/tumbro/round/TumbroGameSession.hpp"
#include "services/DeviceMonitor.hpp"
#include <algorithm>
#include <cmath>

using namespace engine;

// Instance() returns the board that was created last.
void GameGrid::created() { latest = Ref(this); }

void GameGrid::setupGrid(int newCols, int newRows, std::shared_ptr<TumbroGameSession> gameSession)
{
    // The size comes first, because slot() finds its index with `cols`: (2, 1) on 8 columns is
    // slot 10. The list needs at least cols * rows slots.
    cols = newCols, rows = newRows;
    firstChild = slots.front()->transform();
    game = std::move(gameSession);
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < cols; x++) {
            slot(x, y).col = x, slot(x, y).row = y;
            slot(x, y).setOpenClear(openColor);
        }
    hoverCells.clear();
    stopRoutines();
    // Stopping the routines can cut shine() off before it hides its strip; left on, the strip
    // would stay lit and never count as free again.
    for (const auto& light : strips) light->setActive(false);
}

void GameGrid::setGridSize(Vec2 newSize, Vec2 newSpacing)
{
    cellSize = newSize, cellSpacing = newSpacing;
    if (!background) return;
    // Needs the size from setupGrid(). Eight cells of 40 with gaps of 2 and an offset of 10 make
    // 320 + 14 + 20 = 354.
    const Vec2 all = newSize * Vec2(cols, rows) + newSpacing * Vec2(cols - 1, rows - 1) + backgroundOffset * 2.f;
    background->setOffsets({-all.x / 2, backgroundOffset.y - all.y}, {all.x / 2, backgroundOffset.y});
}

void GameGrid::updateOpenColor(Color newOpenColor)
{
    openColor = newOpenColor;
    // Filled cells keep the colour of their piece.
    for (const auto& each : slots)
        if (each->state == GridState::Open) each->setColor(openColor);
}

// ---- what fits

int GameGrid::countCells(GridState state) const
{
    return int(std::ranges::count_if(slots, [=](const auto& each) { return each->state == state; }));
}

bool GameGrid::checkSlot(int x, int y) const { return slot(x, y).state == GridState::Open; }

bool GameGrid::isShapeOnGrid(const GameShape& shape, Cell pos) const
{
    return pos.x >= 0 && pos.y >= 0 && pos.x + shape.width <= cols && pos.y + shape.height <= rows;
}

int GameGrid::getRowMask(int x, int y, int width) const
{
    int mask = 0;
    // Cells past the right edge count as taken, and are tested first, since checkSlot() would read
    // on into the next row. From x = 6 with width 3 on 8 columns, both cells open, only bit 2 is
    // set: 4.
    for (int i = 0; i < width; i++)
        if (x + i >= cols || !checkSlot(x + i, y)) mask |= 1 << i;
    return mask;
}

bool GameGrid::checkShape(int x, int y, const GameShape& shape) const
{
    for (int row = 0; row < shape.height; row++)
        if (shape.masks[std::size_t(row)] & getRowMask(x, y + row, shape.width)) return false;
    return true;
}

bool GameGrid::canPlaceShape(const GameShape& shape, Cell pos) const
{
    // The bounds are tested first, as checkShape() doesn't guard against rows or columns outside
    // the board.
    return isShapeOnGrid(shape, pos) && checkShape(pos.x, pos.y, shape);
}

bool GameGrid::canPlaceShapeAnywhere(const GameShape& shape) const
{
    // A piece larger than the board leaves nothing to try and gives false.
    for (int y = 0; y + shape.height <= rows; y++)
        for (int x = 0; x + shape.width <= cols; x++)
            if (canPlaceShape(shape, {x, y})) return true;
    return false;
}

// ---- places

// The in-play panel, in which a piece is dragged, has the board's own rectangle.
GameGrid::Cell GameGrid::getGridPos(const GameShape& shape) const
{
    // Counts in whole steps from the first cell and rounds to the nearest. With a pitch of 42, a
    // way of (100, -50) gives 2.38 and 1.19, so cell (2, 1). Needs setGridSize() first, as a pitch
    // of zero would divide by zero.
    const Vec2 way = Vec2(shape.transform().localPosition() - firstChild->localPosition()) / pitch();
    return {roundedInt(way.x), roundedInt(-way.y)};
}

GameGrid::Cell GameGrid::nudgeGridPos(const GameShape& shape, Cell pos) const
{
    if (pos.x == -1) pos.x = 0;
    if (pos.y == -1) pos.y = 0;
    // Width 3 at x = 6 on 8 columns ends at 9, one too far, and moves to 5. A piece two or more
    // cells out stays where it is and doesn't fit.
    if (pos.x + shape.width == cols + 1) pos.x--;
    if (pos.y + shape.height == rows + 1) pos.y--;
    return pos;
}

Vec3 GameGrid::getWorldPos(Cell pos) const
{
    // The way back from getGridPos(), also for cells beside the board.
    return transform().toWorld(firstChild->localPosition() + Vec3(Vec2(pos.x, -pos.y) * pitch(), 0));
}
Vec3 GameGrid::getSlotPos(Cell pos) const
{
    return isInside(pos) ? slot(pos.x, pos.y).transform().position() : transform().position();
}

// ---- a piece over the board

void GameGrid::updateDragCells(const GameShape& shape, Cell pos)
{
    clearDragCells();
    const Color fits = useShapeColorForGood ? shape.color.withAlpha(shapeColorHoverAlpha) : colorGood;
    const Color color = canPlaceShape(shape, pos) ? fits : colorBad;
    for (int row = 0; row < shape.height; row++)
        for (int col = 0; col < shape.width; col++) {
            const Cell at{pos.x + col, pos.y + row};
            // Of a piece that hangs over the edge only the cells on the board are marked, in
            // colorBad, since it doesn't fit there.
            if (!shape.covers(col, row) || !isInside(at)) continue;
            slot(at.x, at.y).setHoverColor(color);
            hoverCells.push_back(at);
        }
}

void GameGrid::clearDragCells()
{
    for (const Cell& at : hoverCells) slot(at.x, at.y).setHoverColor(openColor);
    hoverCells.clear();
}

// Doesn't test the fit itself, so canPlaceShape() has to have said yes.
float GameGrid::placeShape(GameShape& shape, Cell pos, Transform& animTransform)
{
    constexpr float between = 0.02f; // seconds
    const Color color = Colors::scaleColor(shape.color, 1.1f, 0.9f);
    std::size_t next = 0;
    for (int row = 0; row < shape.height; row++)
        for (int col = 0; col < shape.width; col++) {
            if (!shape.covers(col, row)) continue;
            // `next` moves on only at covered cells, so cellList has to hold one image for each of
            // them, row by row. Four cells start at 0, 0.02, 0.04 and 0.06 seconds, and 0.08 is
            // returned.
            SceneObject& image = *shape.cellList[next];
            image.transform().setParent(&animTransform);
            slot(pos.x + col, pos.y + row).setFilled(color, true, between * float(next), image);
            next++;
        }
    // The images have been handed to the slots; the piece must not reach them any more.
    shape.cellList.clear();
    game->scorePlace(shape.cells);
    const float done = between * float(shape.cells);
    AudioModel::TriggerImpact(AudioModel::Impact::Light, done);
    if (!hopping.isRunning()) hopping = start(hop()); // another one would take the lowered frame for its place
    return done;
}

Routine GameGrid::hop()
{
    constexpr float time = 0.12f, depth = 2;
    const Ref<Transform> at = frame->transform();
    const Vec3 rest = at->localPosition();
    // Half a sine wave: down by 2 halfway through and back up at the end.
    Routine down = Anims::interp(time, 0, Anims::Modes::Linear,
                                 [=](float p) { at->setLocalPosition(rest - Vec3(0, depth * std::sin(pi * p), 0)); });
    co_await std::move(down);
    at->setLocalPosition(rest);
}

// ---- full lines

bool GameGrid::isFull(Line line) const
{
    for (int i = 0; i < lengthOf(line); i++) {
        const Cell cell = cellOf(line, i);
        if (checkSlot(cell.x, cell.y)) return false;
    }
    return true;
}

int GameGrid::checkFills(float delay)
{
    // All of them are found first: a cell at a crossing counts for both of its lines.
    std::vector<Line> full;
    for (int y = 0; y < rows; y++)
        if (isFull({true, y})) full.push_back({true, y});
    for (int x = 0; x < cols; x++)
        if (isFull({false, x})) full.push_back({false, x});
    clearsThisFrame = 0;
    // Each line starts when the one before has ended: rows from the top, then columns from the
    // left. With 8 cells at 0.025 seconds and a delay of 0.1, the first starts at 0.1 and the
    // second at 0.3.
    for (const Line line : full)
        delay = line.isRow ? triggerRowClear(line.number, delay) : triggerColClear(line.number, delay);
    if (clearsThisFrame > 0 && playClearsCombined) audioModel->Play(audioModel->lineCleared, clearsThisFrame - 1);
    // Called with 0 too, so the round also hears of drops that clear nothing.
    game->scoreRowsClear(clearsThisFrame);
    return clearsThisFrame;
}

float GameGrid::triggerRowClear(int row, float delay)
{
    delay = clearLine({true, row}, delay);
    DeviceMonitor::highFPS(delay + 1);
    return delay;
}

float GameGrid::clearLine(Line line, float delay)
{
    // Read before it is raised, so the first line passes 0, as the combined sound does for a
    // single line.
    if (!playClearsCombined) audioModel->PlayDelayed(audioModel->lineCleared, clearsThisFrame, delay);
    clearsThisFrame++;
    // Both get the line's starting time, before the loop below moves `delay` on to its end.
    start(triggerRowClearImpacts(delay));
    start(shine(line, delay));
    for (int i = 0; i < lengthOf(line); i++) {
        const Cell cell = cellOf(line, i);
        slot(cell.x, cell.y)
            .setOpenScaleDown(openColor, delay, line.isRow ? Anims::SlideDir::Left : Anims::SlideDir::Down);
        delay += cellClearDelay;
    }
    return delay;
}

Routine GameGrid::triggerRowClearImpacts(float delay)
{
    // Four light impacts: with the default cell delay they come 0.2, 0.2625, 0.325 and 0.3875
    // seconds after the line starts.
    co_await seconds(delay + 0.2f);
    for (int i = 0; i < 4; i++) {
        AudioModel::TriggerImpact(AudioModel::Impact::Light);
        co_await seconds(cellClearDelay * 2.5f);
    }
}

Routine GameGrid::shine(Line line, float delay)
{
    constexpr float time = 0.4f;
    if (!strip) co_return;
    co_await seconds(delay);
    // Looked for only after the wait, and switched on with no further wait between, so two lines
    // can't take the same strip. A copy is made only when all are lit.
    auto free = std::ranges::find_if(strips, [](const auto& each) { return !each->isActive(); });
    if (free == strips.end()) free = strips.insert(strips.end(), Ref(copy(*strip, stripParent.get())));
    // Keeps its own reference: while this one fades, another line may add to `strips`, and the
    // iterator would no longer hold.
    const Ref<SceneObject> light = *free;
    light->setActive(true);
    // The middle between the first and the last cell of the line. The strip lies along a row, so a
    // column turns it by 90 degrees.
    light->transform().setPosition((getWorldPos(cellOf(line, 0)) + getWorldPos(cellOf(line, lengthOf(line) - 1))) /
                                   2.f);
    light->transform().setLocalAngles({0, 0, line.isRow ? 0.f : 90.f});
    Tools::Show(light);
    co_await Anims::fadeOut(light, time);
    light->setActive(false);
}

// Rows from the top: "##.. / ...." with "." for an open cell.
void GameGrid::describe(Description& values) const
{
    std::string board;
    for (int y = 0; y < rows; y++) {
        if (y) board += " ";
        // Whatever isn't open shows as "#", while the count below takes in only the state Filled.
        for (int x = 0; x < cols; x++) board += checkSlot(x, y) ? '.' : '#';
    }
    values("board", board);
    values("filled", countCells(GridState::Filled));
}

void GameGrid3D::setupGrid(int newCols, int newRows, std::shared_ptr<TumbroGameSession> gameSession)
{
    constexpr float step = 50;
    // Runs first, since the loops and slot() need its `cols` and `rows`. With 8 columns x then
    // goes from -200 to 150 in steps of 50, and row 0 has the lowest y.
    GameGrid::setupGrid(newCols, newRows, std::move(gameSession));
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < cols; x++)
            slot(x, y).transform().setLocalPosition(
                {float(x) * step - float(cols) * step / 2, float(y) * step - float(rows) * step / 2, 0});
}
