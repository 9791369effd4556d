/*
 * Picks START first, then END, because the place and the facing of END are tested against START.
 * Places come from the seeded generator, and one that fails is dropped and drawn anew; after a
 * hundred tries a plain scan of the board decides. Kind::Block stands for "no facing fits". The
 * number and order of draws belong to the result: one more or less shifts what the generator
 * yields afterwards.
 */
#include "games/pipe/board/PipeStagePlan.hpp"
#include "core/chance/MatchRandom.hpp"
#include "engine/base/Log.hpp"

using MultiplayerModel::Random::SeededRange;
using Kind = PipeKind::ShapeType;
using End = PipeStagePlan::End;

namespace {

struct Board {
    int cols, rows;

    // Row by row: on seven columns {3, 2} becomes 3 + 2 * 7 = 17, and 17 leads back to column 3,
    // row 2. A cell off the board gets a number as well; only has() tells it apart.
    int slotOf(GridPosition cell) const { return cell.col + cell.row * cols; }
    GridPosition cellOf(int slot) const { return {slot % cols, slot / cols}; }
    bool has(GridPosition cell) const { return cell.col >= 0 && cell.row >= 0 && cell.col < cols && cell.row < rows; }
};

Kind draw(const std::vector<Kind>& candidates)
{
    return candidates.empty() ? Kind::Block : candidates[std::size_t(SeededRange(0, int(candidates.size())))];
}

// At least two cells from every edge, if the board has such cells.
GridPosition getStartCell(Board board)
{
    // Seven by seven leaves 3 * 3 inner cells, and a draw of 5 gives {2 + 2, 2 + 1} = {4, 3}.
    // Below five columns or rows the whole board serves. Either way it costs one draw.
    const int innerCols = board.cols - 4, innerRows = board.rows - 4;
    if (innerCols < 1 || innerRows < 1) return board.cellOf(SeededRange(0, board.cols * board.rows));
    const int which = SeededRange(0, innerCols * innerRows);
    return {2 + which % innerCols, 2 + which / innerCols};
}

// Those whose open side leads to a cell of the board, and to another one than `taken`.
std::vector<Kind> openTypes(Board board, GridPosition cell, std::vector<Kind> types, std::optional<GridPosition> taken)
{
    std::erase_if(types, [&](Kind type) {
        // An empty `taken` equals no cell, so for START only the edge of the board counts.
        const GridPosition way = End{cell, type}.getExitCell();
        return !board.has(way) || way == taken;
    });
    return types;
}

Kind getValidStartShape(Board board, GridPosition cell)
{
    return draw(openTypes(board, cell, {Kind::StartL, Kind::StartR, Kind::StartT, Kind::StartB}, {}));
}

std::vector<Kind> validEndShapes(Board board, GridPosition cell, const End& start)
{
    return openTypes(board, cell, {Kind::EndL, Kind::EndR, Kind::EndT, Kind::EndB}, start.cell);
}

// Where there is no choice nothing is drawn.
Kind getValidEndShape(Board board, GridPosition cell, const End& start)
{
    // getValidStartShape() does draw for a single candidate. Making the two alike would shift all
    // later draws.
    const std::vector<Kind> candidates = validEndShapes(board, cell, start);
    return candidates.size() == 1 ? candidates[0] : draw(candidates);
}

// No way could lead from the one to the other: both open into the same cell or into a corner that they shut off. Cells
// are compared by their numbers, also across the ends of rows: so do the other programs of a match.
bool exitCellsBlocked(Board board, const End& start, const End& end)
{
    const int startCell = board.slotOf(start.cell), startExit = board.slotOf(start.getExitCell());
    const int endCell = board.slotOf(end.cell), endExit = board.slotOf(end.getExitCell());
    if (startExit == endExit) return true;
    const auto isSide = [](int a, int b) { return std::abs(a - b) == 1; };
    const auto isAbove = [&](int a, int b) { return std::abs(a - b) == board.cols; };
    const auto touches = [&](int a, int b) { return isSide(a, b) || isAbove(a, b); };
    for (const int corner : {0, board.cols - 1, (board.rows - 1) * board.cols, board.cols * board.rows - 1}) {
        // A corner has two neighbours. On seven columns, if START stands in cell 1 and opens into
        // corner 0, cell 7 is the only way on, so END may neither stand there nor open into it.
        // The next line is the same with the ends exchanged.
        if (startExit == corner && (touches(corner, endCell) || touches(corner, endExit))) return true;
        if (endExit == corner && (touches(corner, startCell) || touches(corner, startExit))) return true;
        // Exits 1 and 7 round corner 0 are refused as well, whichever belongs to START.
        if (isSide(startExit, corner) && isAbove(endExit, corner)) return true;
        if (isAbove(startExit, corner) && isSide(endExit, corner)) return true;
    }
    return false;
}

End getEndCell(Board board, const End& start)
{
    using engine::Log;
    constexpr int tries = 100;
    const int startCell = board.slotOf(start.cell), startExit = board.slotOf(start.getExitCell());
    for (int i = 0; i < tries; i++) {
        const int slot = SeededRange(0, board.cols * board.rows);
        // START's own cell is occupied, and END in its exit cell would stand in the only way out.
        // Such a draw still uses up a try.
        if (slot == startCell || slot == startExit) {
            Log::debug("Skipping Cell [{0}]  - due to start {1} and exit {2}", slot, startCell, startExit);
            continue;
        }
        const GridPosition cell = board.cellOf(slot);
        const End end{cell, getValidEndShape(board, cell, start)};
        if (exitCellsBlocked(board, start, end))
            Log::debug("Skipping [{0},{1}]=>{2} - overlap from [{3},{4}]=>{5}", cell.col, cell.row,
                       board.slotOf(end.getExitCell()), start.cell.col, start.cell.row, startExit);
        else if (end.type != Kind::Block)
            return end;
        else
            Log::debug("Skipping [{0},{1}] - no valid direction from [{2},{3}]={4}", cell.col, cell.row, start.cell.col,
                       start.cell.row, PipeKind::codeOf(start.type));
    }
    Log::debug("Failed to find any end?");
    // Without further draws: the first place that will do.
    for (int slot = 0; slot < board.cols * board.rows; slot++) {
        const GridPosition cell = board.cellOf(slot);
        if (slot == startCell || slot == startExit) continue;
        for (const Kind type : validEndShapes(board, cell, start))
            if (!exitCellsBlocked(board, start, {cell, type})) return {cell, type};
    }
    // The END returned here has the type Block, and find() passes it on unchanged.
    Log::error("ERROR: Failed to get an endpoint ... um ... ya?");
    return {};
}

} // namespace

GridPosition End::getExitCell() const { return PipeKind::neighbour(cell, PipeKind::namedSide(type)); }

PipeStagePlan PipeStagePlan::find(int cols, int rows, const std::optional<End>& last)
{
    const Board board{cols, rows};
    PipeStagePlan plan;
    const bool startsAtEnd = last && PipeKind::isEnd(last->type);
    if (startsAtEnd) {
        // Relies on the enum listing the sides of the End kinds and of the Start kinds in the same
        // order, so that one distance fits all four.
        constexpr int fromEndToStart = int(Kind::StartT) - int(Kind::EndT);
        plan.start = {last->cell, Kind(int(last->type) + fromEndToStart)};
    }
    // If the board shrinks from seven columns to five, an END in column 6 is gone and START is
    // drawn afresh. A START that carries on costs no draw.
    if (!startsAtEnd || !board.has(plan.start.cell) || !board.has(plan.start.getExitCell())) {
        plan.start.cell = getStartCell(board);
        plan.start.type = getValidStartShape(board, plan.start.cell);
    }
    plan.end = getEndCell(board, plan.start);
    return plan;
}
