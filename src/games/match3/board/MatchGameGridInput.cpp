// Touches on the board: taps, swaps and drags; and the hints that it shows to whoever waits too long.
#include "engine/scene/Time.hpp"
#include "games/match3/board/MatchGameGrid.hpp"
#include "games/match3/tiles/MatchHintView.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include "games/match3/tiles/MatchTileSpawner.hpp"
#include <algorithm>

using engine::Vec2;
using engine::Vec3;

namespace {
// Tells a real cell from noCell. It doesn't test the upper bounds.
constexpr bool isCell(MatchCell cell) { return cell.x >= 0 && cell.y >= 0; }
} // namespace

// With tap input a press goes straight to the delegate. With swap input the first press chooses a
// tile and a second one tries to swap it with the chosen tile.
void MatchGameGrid::pointerDown(const engine::PointerEvent& event)
{
    if (!gameDelegate || !gameDelegate->isMatchInputActive()) return cancelSelection();
    const bool onGrid = gridCell(event.position, dragCell);
    if (!gameDelegate->useTileSwapInput()) {
        if (onGrid) gameDelegate->tapTile(dragCell);
        return;
    }
    // Called for a press beside the board as well, so that it breaks off a double tap.
    if (updateTapTime(onGrid, dragCell)) gameDelegate->tapTile(dragCell);
    // While one press is held, a further one changes nothing more.
    if (std::exchange(dragging, true)) return;
    pressedCell = onGrid ? dragCell : noCell;
    if (!onGrid) return unselectCell();
    if (isCell(activeCell)) {
        // Pressing the chosen tile again is no valid swap, so swapCells just takes back the
        // choice. `dragging` stays true, and the press can go on as a drag from pressedCell.
        start(swapCells(activeCell, dragCell));
    } else if (canSelectCell(dragCell)) {
        gameDelegate->selectTile(dragCell);
        selectCell(dragCell);
    } else {
        // No drag starts from such a cell, and the next press must not be taken for a second one.
        dragging = false;
    }
}

void MatchGameGrid::dragged(const engine::PointerEvent& event)
{
    if (!gameDelegate || !gameDelegate->isMatchInputActive()) return cancelSelection();
    if (!gameDelegate->useTileSwapInput() || !dragging) return;
    // A press that took back an earlier choice can still become a swap.
    const MatchCell from = isCell(activeCell) ? activeCell : pressedCell;
    if (!gridCell(event.position, dragCell, from)) return cancelSelection();
    // A swap that goes through sets `dragging` to false, so the rest of the same gesture is
    // ignored.
    if (dragCell != from) start(swapCells(from, dragCell));
}

// A drag leaves its cell only once it is well out of it, and then for one of the four neighbours: of a flick the next
// that is heard may be far away, even beside the board.
bool MatchGameGrid::gridCell(Vec2 screenPos, MatchCell& cell, MatchCell lastCell) const
{
    const bool isOn = gridCell(screenPos, cell);
    const auto point = boardPoint(screenPos);
    if (!point || !isCell(lastCell)) return isOn;
    cell = lastCell;
    // With a spacing of 100 and a ratio of 0.6, an offset of (70, -20) picks the x axis, and as 70
    // > 60 the cell to the right is taken. An offset of (300, -20) gives the same neighbour.
    const Vec3 way = transform().toLocal(*point) - localPosition(lastCell);
    const int axis = std::abs(way.x) > std::abs(way.y) ? 0 : 1;
    if (std::abs(way[axis]) <= cellSpacing.x * dragToleranceRatio) return isOn;
    MatchCell next = lastCell;
    next[axis] += way[axis] > 0 ? 1 : -1;
    // At the edge there is no neighbour that way, so `cell` stays at lastCell and the result only
    // says whether the pointer is on the board.
    if (!indexInRange(next)) return isOn;
    cell = next;
    return true;
}

bool MatchGameGrid::updateTapTime(bool onGrid, MatchCell cell)
{
    // The time is renewed by each press. A third quick tap on the same cell is therefore a double
    // tap again.
    const double before = std::exchange(lastTapTime, clock);
    if (onGrid && cell == lastTapCell) return clock - before <= doubleTapTimeMax;
    lastTapCell = onGrid ? cell : noCell;
    return false;
}

// ---- the chosen tile

bool MatchGameGrid::canSelectCell(MatchCell cell) const
{
    const GridState state = getState(cell);
    const MatchTile* tile = getTile(cell);
    return tile && state != GridState::OpenPassthru && state != GridState::Solid && tile->model->canSelect;
}

void MatchGameGrid::selectCell(MatchCell cell)
{
    // The old choice goes first, even if the new cell turns out not to be selectable, so two tiles
    // are never chosen at once.
    unselectCell();
    if (!canSelectCell(cell)) return;
    activeCell = cell;
    getTile(cell)->setSelected(true);
}

void MatchGameGrid::unselectCell()
{
    if (MatchTile* tile = getTile(activeCell)) tile->setSelected(false);
    activeCell = noCell;
}

void MatchGameGrid::cancelSelection()
{
    unselectCell();
    dragging = false;
}

bool MatchGameGrid::canSwap(MatchCell a, MatchCell b) const
{
    // The distances must add up to 1: the same cell gives 0 and a diagonal neighbour 2.
    return canSelectCell(a) && canSelectCell(b) && std::abs(a.x - b.x) + std::abs(a.y - b.y) == 1;
}

engine::Routine MatchGameGrid::swapCells(MatchCell a, MatchCell b)
{
    if (!canSwap(a, b)) {
        unselectCell();
        co_return;
    }
    const Tile first = getTile(a), second = getTile(b);
    unselectCell();
    second->setSelected(false);
    // The board changes before anything is seen to move, so that swapFinished can judge the new
    // order. If it refuses, the tiles are put back below.
    tiles[a] = second;
    tiles[b] = first;
    dragging = false;
    gameDelegate->swapStarted();
    // Runs alongside while only the other tile is awaited. Both take swapTime.
    second->start(second->animateTo(localPosition(a), a, swapTime, swapMode, swapCurve, swapScaleDown));
    co_await first->animateTo(localPosition(b), b, swapTime, swapMode, swapCurve, swapScaleUp);
    if (gameDelegate->swapFinished(a, b)) {
        // Being listed as moving sends both through updateActiveTiles, which tests for
        // popAtBottom.
        for (const Tile& tile : {first, second}) startMoving(*tile); // a microphone may have come to the floor
        co_return;
    }
    tiles[a] = first;
    tiles[b] = second;
    first->start(first->animateTo(localPosition(a), a, swapTime, swapMode, swapCurve, swapScaleDown));
    co_await second->animateTo(localPosition(b), b, swapTime, swapMode, swapCurve, swapScaleUp);
    gameDelegate->swapReverseFinished();
}

void MatchGameGrid::shakeTile(MatchCell cell)
{
    if (MatchTile* tile = getTile(cell)) tile->shake();
}

// ---- hints

void MatchGameGrid::showHintTiles(MatchCell a, MatchCell b)
{
    for (const MatchCell cell : {a, b}) {
        if (!isCell(cell)) continue;
        spawnHint(worldPosition(cell), hintTransform.get());
        if (MatchTile* tile = getTile(cell)) tile->play(MatchTileMoves::hint);
    }
}

// Blocks leave no gaps for a light behind all of them.
void MatchGameGrid::showHintOver(MatchTile& tile)
{
    spawnHint(worldPosition(tile.gridPos), tile.transform().parent());
    // Must follow spawnHint, which puts the hint last among its siblings. Now the tile comes after
    // its own light.
    tile.transform().setLastSibling();
}

void MatchGameGrid::spawnHint(Vec3 worldPos, engine::Transform* layer)
{
    // Hints shown together share this time, and the last one spawned restarts it.
    hintShownTime = 0;
    MatchHintView* hint = MatchTileSpawner::get().spawnTileHint();
    hint->transform().setParent(layer, false);
    hint->transform().setLastSibling();
    // On a board wider than usual the hint shrinks with the cells: 8 base columns and 10 real ones
    // give 0.8.
    hint->transform().setLocalScale(float(baseCols) / float(cols));
    hint->transform().setPosition(worldPos);
    hint->show();
    activeHints.emplace_back(hint);
}

void MatchGameGrid::clearHints()
{
    // The wait for the next hint starts again, also when a hint has simply run its time.
    lastInputTime = 0;
    for (const auto& hint : activeHints) hint->hide();
    activeHints.clear();
}

// The time counts only while the player could move.
void MatchGameGrid::updateHints()
{
    if (!activeHints.empty()) {
        hintShownTime += engine::Time::delta();
        if (hintShownTime >= hintShowDuration) clearHints();
    } else if (lastInputTime < hintShowDelay && gameDelegate && gameDelegate->isMatchInputActive() && isGridStable()) {
        lastInputTime += engine::Time::delta();
        // Passed once per wait: afterwards the time is no longer below hintShowDelay, and nothing
        // is asked for until clearHints resets it.
        if (lastInputTime >= hintShowDelay) gameDelegate->showHintTiles();
    }
}
