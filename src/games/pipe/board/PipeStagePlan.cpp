#include "games/pipe/board/PipeStagePlan.hpp"
#include "core/chance/MatchRandom.hpp"

using MultiplayerModel::Random::SeededRange;
using Kind = PipeKind::ShapeType;
using End = PipeStagePlan::End;

namespace {

struct Board {
    int cols, rows;

    int slotOf(GridPosition cell) const { return cell.col + cell.row * cols; }
    GridPosition cellOf(int slot) const { return {slot % cols, slot / cols}; }
    bool has(GridPosition cell) const { return cell.col >= 0 && cell.row >= 0 && cell.col < cols && cell.row < rows; }
};

Kind drawn(const std::vector<Kind>& candidates)
{
    if (candidates.empty()) return Kind::Block;
    return candidates.size() == 1 ? candidates[0] : candidates[std::size_t(SeededRange(0, int(candidates.size())))];
}

// At least two cells from every edge, if the board has such cells.
GridPosition findStartCell(Board board)
{
    const int innerCols = board.cols - 4, innerRows = board.rows - 4;
    if (innerCols < 1 || innerRows < 1) return board.cellOf(SeededRange(0, board.cols * board.rows));
    const int which = SeededRange(0, innerCols * innerRows);
    return {2 + which % innerCols, 2 + which / innerCols};
}

// Those whose open side leads to a cell of the board, and to another one than `taken`.
std::vector<Kind> openTypes(Board board, GridPosition cell, std::vector<Kind> types, std::optional<GridPosition> taken)
{
    std::erase_if(types, [&](Kind type) {
        const GridPosition way = End{cell, type}.exitCell();
        return !board.has(way) || way == taken;
    });
    return types;
}

std::vector<Kind> endTypes(Board board, GridPosition cell, const End& start)
{
    return openTypes(board, cell, {Kind::EndL, Kind::EndR, Kind::EndT, Kind::EndB}, start.cell);
}

// No way could lead from the one to the other: both open into the same cell or into a corner that they shut off. Cells
// are compared by their numbers, also across the ends of rows: so do the other programs of a match.
bool exitCellsBlocked(Board board, const End& start, const End& end)
{
    const int startCell = board.slotOf(start.cell), startExit = board.slotOf(start.exitCell());
    const int endCell = board.slotOf(end.cell), endExit = board.slotOf(end.exitCell());
    if (startExit == endExit) return true;
    const auto isSide = [](int a, int b) { return std::abs(a - b) == 1; };
    const auto isAbove = [&](int a, int b) { return std::abs(a - b) == board.cols; };
    const auto touches = [&](int a, int b) { return isSide(a, b) || isAbove(a, b); };
    for (const int corner : {0, board.cols - 1, (board.rows - 1) * board.cols, board.cols * board.rows - 1}) {
        if (startExit == corner && (touches(corner, endCell) || touches(corner, endExit))) return true;
        if (endExit == corner && (touches(corner, startCell) || touches(corner, startExit))) return true;
        if (isSide(startExit, corner) && isAbove(endExit, corner)) return true;
        if (isAbove(startExit, corner) && isSide(endExit, corner)) return true;
    }
    return false;
}

End findEnd(Board board, const End& start)
{
    constexpr int tries = 100;
    for (int i = 0; i < tries; i++) {
        const GridPosition cell = board.cellOf(SeededRange(0, board.cols * board.rows));
        if (cell == start.cell || cell == start.exitCell()) continue;
        const End end{cell, drawn(endTypes(board, cell, start))};
        if (end.type != Kind::Block && !exitCellsBlocked(board, start, end)) return end;
    }
    // Without further draws: the first place that will do.
    for (int slot = 0; slot < board.cols * board.rows; slot++) {
        const GridPosition cell = board.cellOf(slot);
        if (cell == start.cell || cell == start.exitCell()) continue;
        for (const Kind type : endTypes(board, cell, start))
            if (!exitCellsBlocked(board, start, {cell, type})) return {cell, type};
    }
    return {};
}

} // namespace

GridPosition End::exitCell() const { return PipeKind::neighbour(cell, PipeKind::namedSide(type)); }

PipeStagePlan PipeStagePlan::find(int cols, int rows, const std::optional<End>& last)
{
    const Board board{cols, rows};
    PipeStagePlan plan;
    if (last) {
        constexpr int fromEndToStart = int(Kind::StartT) - int(Kind::EndT);
        plan.start = {last->cell, Kind(int(last->type) + fromEndToStart)};
    }
    if (!last || !board.has(plan.start.cell) || !board.has(plan.start.exitCell())) {
        plan.start.cell = findStartCell(board);
        plan.start.type =
            drawn(openTypes(board, plan.start.cell, {Kind::StartL, Kind::StartR, Kind::StartT, Kind::StartB}, {}));
    }
    plan.end = findEnd(board, plan.start);
    return plan;
}
