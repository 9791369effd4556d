/*
 * Works out what a move clears, carries it out, and looks for moves that are still possible. The
 * marking methods note the swapped cells and the powerups in them, then list the runs in rows and
 * columns; runs that cross are moved to a list of their own, so that none is cleared twice.
 * triggerMarkedClears works from those lists, so it needs a marking of the same board just before.
 * It fires powerups first, then clears crosses and plain runs, and last puts new powerups in the
 * cleared cells. The search for moves only compares tiles and leaves the board as it is.
 */
#include "games/match3/board/MatchGameRunSolver.hpp"
#include "engine/base/Log.hpp"
#include "engine/base/Random.hpp"
#include "games/match3/tiles/MatchTile.hpp"
#include <algorithm>

using engine::Routine;
using RefillLength = MatchGameGrid::RefillLength;

// The end is exclusive: a row run at x = 2 with a length of 3 holds columns 2, 3 and 4, but not 5.
bool MatchGameRunSolver::SolvedRun::holds(MatchCell cell) const
{
    return isRow ? cell.y == y && cell.x >= x && cell.x < x + len : cell.x == x && cell.y >= y && cell.y < y + len;
}

bool MatchGameRunSolver::isPowerup(MatchCell cell) const
{
    const MatchTile* tile = grid->getTile(cell);
    return tile && tile->model->isPowerup();
}

// An empty cell equals nothing, not even another empty cell.
bool MatchGameRunSolver::isEqual(MatchCell a, MatchCell b) const
{
    const MatchTile *first = grid->getTile(a), *second = grid->getTile(b);
    return first && second && first->model->type == second->model->type;
}

// ---- what a move clears

int MatchGameRunSolver::markClearsFromTile(MatchCell tileA, MatchCell tileB)
{
    swapCellA = tileA;
    swapCellB = tileB;
    powerupPair.clear();
    // The order matters: with two powerups, firePair moves the one from tileA onto the one in
    // tileB.
    if (grid->getTile(tileA) && grid->getTile(tileB))
        for (const MatchCell cell : {tileA, tileB})
            if (isPowerup(cell)) powerupPair.push_back(cell);
    return markClearsAuto();
}

int MatchGameRunSolver::markClearsFromTile(MatchCell tileA)
{
    swapCellA = tileA;
    swapCellB = noCell;
    powerupPair.clear();
    if (isPowerup(tileA)) powerupPair.push_back(tileA);
    return markClearsAuto();
}

int MatchGameRunSolver::markClearsAuto()
{
    findRuns(solvedRows, true);
    findRuns(solvedCols, false);
    findCrosses();
    // A cross has two entries in solvedCrosses, so this is no count of shapes: one cross, one row
    // and one powerup make 2 + 1 + 1 = 4. What callers can rely on is that 0 means nothing to
    // clear.
    clearsThisFrame = int(solvedCrosses.size() + solvedCols.size() + solvedRows.size() + powerupPair.size());
    return clearsThisFrame;
}

void MatchGameRunSolver::findRuns(std::vector<SolvedRun>& runs, bool isRow)
{
    constexpr int shortest = 3;
    runs.clear();
    const int lines = isRow ? grid->rows : grid->cols, length = isRow ? grid->cols : grid->rows;
    for (int line = 0; line < lines; line++) {
        SolvedRun run;
        // Ends the current run and keeps it if it is long enough. All its tiles have the same
        // type, so the first one answers for canMerge.
        const auto finish = [&] {
            const MatchTile* first = run.len >= shortest ? grid->getTile(run.cell(0)) : nullptr;
            if (first && first->model->canMerge) {
                const bool isSwap = swapCellA.x >= 0;
                // The score appears where the player moved a tile if that cell is part of the run,
                // otherwise at its first tile.
                run.pos = isSwap && run.holds(swapCellA)   ? grid->worldPosition(swapCellA)
                          : isSwap && run.holds(swapCellB) ? grid->worldPosition(swapCellB)
                                                           : first->getPosition();
                runs.push_back(run);
            }
            run.len = 0;
        };
        for (int i = 0; i < length; i++) {
            const MatchCell cell = isRow ? MatchCell(i, line) : MatchCell(line, i);
            const MatchTile* tile = grid->getTile(cell);
            // An empty cell or a Solid one breaks a run, even between tiles of the same type.
            if (!tile || grid->getState(cell) != MatchGameGrid::GridState::Filled) {
                finish();
                continue;
            }
            // For a line A A A B B the first B stores a run of 3 and starts a new one, which the
            // end of the line drops because its length is only 2.
            if (run.len && run.type != tile->model->type) finish();
            if (!run.len++) {
                run.x = cell.x;
                run.y = cell.y;
                run.type = tile->model->type;
                run.isRow = isRow;
            }
        }
        // A run that reaches the edge meets no other tile to end it.
        finish();
    }
}

void MatchGameRunSolver::findCrosses()
{
    solvedCrosses.clear();
    // Both loops go backwards because they erase as they go, and the runs are copied since their
    // entries disappear.
    for (std::size_t i = solvedRows.size(); i-- > 0;) {
        const SolvedRun row = solvedRows[i];
        for (std::size_t k = solvedCols.size(); k-- > 0;) {
            const SolvedRun column = solvedCols[k];
            const MatchCell meeting(column.x, row.y);
            if (!row.holds(meeting) || !column.holds(meeting) || !isEqual(row.cell(0), column.cell(0))) continue;
            // The column goes first, then its row; triggerMarkedClears reads them back in pairs in
            // this order.
            solvedCrosses.insert(solvedCrosses.end(), {column, row});
            solvedCols.erase(solvedCols.begin() + std::ptrdiff_t(k));
            solvedRows.erase(solvedRows.begin() + std::ptrdiff_t(i));
            // The row is used up. Another column that crosses it stays in solvedCols and is
            // cleared as a plain run.
            break;
        }
    }
}

MatchShapeModel::PowerupType MatchGameRunSolver::combinePowerups(MatchCell cellA, MatchCell cellB) const
{
    using enum PowerupType;
    const auto of = [this](MatchCell cell) {
        const MatchTile* tile = grid->getTile(cell);
        return tile ? tile->model->powerup : None;
    };
    // Sorting the two halves the cases, but it relies on the enumerators running from None over
    // the rockets and Bomb to Spinner. A rocket with a Bomb gives RocketTriple, a rocket with a
    // Spinner gives SpinnerRocket, and two rockets give RocketDouble.
    const PowerupType a = of(cellA), b = of(cellB), high = std::max(a, b), low = std::min(a, b);
    if (high == Bomb) return low == Bomb ? DoubleBomb : RocketTriple;
    if (high == Spinner) {
        if (low == RocketX || low == RocketY) return SpinnerRocket;
        return low == Bomb ? SpinnerBomb : low == Spinner ? DoubleSpinner : Spinner;
    }
    return low == None ? high : RocketDouble;
}

// ---- carrying it out

Routine MatchGameRunSolver::triggerMarkedClears()
{
    pupSpawnRecords.clear();
    // A copy of its own, as this routine waits further down and the member is emptied for the next
    // move.
    const std::vector<MatchCell> fired = powerupPair;
    powerupPair.clear();
    if (fired.size() == 1) fireOne(fired.front());
    if (fired.size() == 2) co_await firePair(fired[0], fired[1]);

    for (std::size_t i = 0; i + 1 < solvedCrosses.size(); i += 2) {
        const SolvedRun &column = solvedCrosses[i], &row = solvedCrosses[i + 1];
        const MatchCell meeting(column.x, row.y);
        const int len = std::max(column.len, row.len);
        if (scoreDelegate) scoreDelegate->scoreCross(len, column.type, grid->worldPosition(meeting));
        clearRun(column);
        clearRun(row);
        // The longer arm decides: arms of 3 and 4 leave a Bomb, and one of 5 leaves a Spinner.
        pupSpawnRecords.push_back({meeting, column.type, len > 4 ? PowerupType::Spinner : PowerupType::Bomb});
    }
    for (const SolvedRun& run : solvedCols) scoreAndClear(run);
    for (const SolvedRun& run : solvedRows) scoreAndClear(run);

    // Lower rows come first, and powerups in the same row keep the order in which they were found.
    std::ranges::stable_sort(pupSpawnRecords, [](const auto& a, const auto& b) { return CompareByHeight(a, b) < 0; });
    for (std::size_t i = 0; i < pupSpawnRecords.size(); i++)
        for (std::size_t k = i + 1; k < pupSpawnRecords.size(); k++)
            if (pupSpawnRecords[i].pos == pupSpawnRecords[k].pos)
                engine::Log::info("Spawning 2 at same??? {0}, {1}", pupSpawnRecords[i].pos.x, pupSpawnRecords[i].pos.y);
    // Comes after all the clears, since each powerup goes into a cell of a run that had to be
    // cleared first. They appear one per frame.
    for (const PowerupSpawnRecord& record : pupSpawnRecords) {
        grid->spawnPowerupTile(record.pos, record.type, record.powerupType, false);
        co_await engine::frame();
    }
    // Forgets the move, so that runs formed later by falling tiles aren't placed by its cells.
    swapCellA = swapCellB = noCell;
}

void MatchGameRunSolver::fireOne(MatchCell cell)
{
    MatchTile* source = grid->getTile(cell);
    if (!source) return;
    // The other cell of the swap. After the marking of a single cell there is none, and the
    // powerup keeps its own type.
    const MatchTile* partner = grid->getTile(cell == swapCellA ? swapCellB : swapCellA);
    const bool canGo = partner && !partner->model->popAtBottom; // an atom can't take microphones
    const Type type = canGo ? partner->model->type : source->model->type;
    // Type and kind are read before clearCell takes the tile off its cell.
    const PowerupType powerupType = source->model->powerup;
    grid->clearCell(cell, RefillLength::Long, true, false, false);
    firePowerup(cell, grid->worldPosition(cell), type, powerupType, *source);
}

// The first one moves onto the second.
Routine MatchGameRunSolver::firePair(MatchCell from, MatchCell to)
{
    MatchTile &moving = *grid->getTile(from), &kept = *grid->getTile(to);
    const PowerupType combined = combinePowerups(from, to);
    const Type type = moving.model->type;
    grid->defuseCell(to);
    grid->defuseCell(from);
    // The combined powerup goes off only when the moving tile has arrived, and it does so at the
    // place of the second one.
    co_await moving.mergeTo(grid->localPosition(to));
    kept.setMergedOnto();
    firePowerup(to, grid->worldPosition(to), type, combined, kept, &moving);
}

void MatchGameRunSolver::clearRun(const SolvedRun& run)
{
    for (int i = 0; i < run.len; i++) grid->triggerCell(run.cell(i), RefillLength::Short, true, false);
}

void MatchGameRunSolver::scoreAndClear(const SolvedRun& run)
{
    constexpr int forBolt = 4, forAtom = 5;
    if (scoreDelegate) scoreDelegate->scoreRun(run.len, run.type, run.pos);
    clearRun(run);
    if (run.len < forBolt) return;
    // The new powerup appears in the swapped cell if the run holds it, otherwise in the third cell
    // of the run. That one exists, as shorter runs have returned above.
    const MatchCell cell = run.holds(swapCellA) ? swapCellA : run.holds(swapCellB) ? swapCellB : run.cell(2);
    const PowerupType bolt = run.isRow ? PowerupType::RocketY : PowerupType::RocketX;
    pupSpawnRecords.push_back({cell, run.type, run.len >= forAtom ? PowerupType::Spinner : bolt});
}

int MatchGameRunSolver::CompareByHeight(const PowerupSpawnRecord& a, const PowerupSpawnRecord& b)
{
    return a.pos.y < b.pos.y ? -1 : a.pos.y > b.pos.y ? 1 : 0;
}

// ---- is there a move?

bool MatchGameRunSolver::makesRun(MatchCell from, MatchCell step) const
{
    // `side` is the step turned across: (1, 0) becomes (0, 1).
    const MatchCell to = from + step, side(step.y, step.x);
    if (!grid->canSwap(from, to)) return false;
    // Compares the tile in `from` with the neighbours of `to`, as if it had already moved there.
    // From (2, 2) with step (1, 0) these are (4, 2) and (5, 2) ahead, and (3, 0), (3, 1), (3, 3)
    // and (3, 4) across. The run of the other tile is found when findSwap starts from that one.
    const auto fits = [&](MatchCell way) { return isEqual(from, to + way); };
    return (fits(step) && fits(2 * step)) || (fits(side) && (fits(2 * side) || fits(-side))) ||
           (fits(-side) && fits(-2 * side));
}

bool MatchGameRunSolver::findSwap(MatchCell begin, bool isForward)
{
    constexpr MatchCell steps[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    const int cols = grid->cols, rows = grid->rows, way = isForward ? 1 : -1;
    for (int i = 0; i < cols; i++)
        for (int k = 0; k < rows; k++) {
            // Wraps round the board, so each cell is visited once from any start. The size is
            // added because % keeps the sign: going back from column 0 of 8 gives (0 - 1 + 8) % 8
            // = 7.
            const MatchCell cell((begin.x + way * i + cols) % cols, (begin.y + way * k + rows) % rows);
            const MatchTile* tile = grid->getTile(cell);
            if (!tile || !tile->model->canMerge) continue;
            for (const MatchCell step : steps) {
                if (!makesRun(cell, step)) continue;
                hintTileA = cell;
                hintTileB = cell + step;
                return true;
            }
        }
    return false;
}

bool MatchGameRunSolver::checkBoardLocked()
{
    // Cleared first, so that a locked board leaves no old hint behind.
    hintTileA = hintTileB = noCell;
    return !findSwap({0, 0}, true);
}

void MatchGameRunSolver::getHintCells(MatchCell& tileA, MatchCell& tileB)
{
    engine::Random& random = engine::Random::cosmetic();
    MatchCell begin(0);
    begin.x = random.range(0, grid->cols);
    begin.y = random.range(0, grid->rows);
    // findSwap stops at the first move it meets, so a random start and direction vary the hint on
    // an unchanged board.
    findSwap(begin, random.value() > 0.5f);
    tileA = hintTileA;
    tileB = hintTileB;
}
