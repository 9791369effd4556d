/*
 * Sets up the eight by eight duel and answers which man may go where, who attacks a square and who
 * comes in next. The computer's men, at the opening and later, are drawn without replacement from
 * two sets, chosen by the colour of the square, and undo saves those sets along with the men.
 * Valid moves and attacks both rest on CanMoveToCell, which reads the squares as well as each
 * man's gridPosition, so the two must agree. A finished move leaves through landed as signals,
 * while the controller decides when touches count.
 */
#include "games/chess/rookdash/RookdashGameGrid.hpp"
#include "core/chance/RandomSequence.hpp"
#include "engine/base/Log.hpp"
#include "games/chess/rookdash/RookdashGameController.hpp"
#include "games/chess/rookdash/RookdashSignals.hpp"
#include <cstdlib>

namespace Rookdash {

using enum ChessPieceEnum;
using enum ChessTeamEnum;

namespace {

constexpr int size = 8, lastRow = size - 1;
constexpr int spawnRows = 3; // the uppermost: where the computer's men come in

template <class List> auto takeAt(List& list, int index)
{
    const auto taken = list[std::size_t(index)];
    list.erase(list.begin() + index);
    return taken;
}

// Of free squares the last one is never drawn, unless it is the only one.
int drawSquare(const std::vector<GridPosition>& squares) { return RandomSequence::Range(0, int(squares.size()) - 1); }

} // namespace

// ---- set-up

// Draws in a fixed order: opponents with the same seed face the same board.
void RookdashGameGrid::SetupGrid()
{
    // The squares must exist before placeComputer reads their colours.
    layOut(size, size);
    placePlayer();
    placeComputer();
    orderPieces();
}

void RookdashGameGrid::placePlayer()
{
    for (int col = 0; col < size; col++) AddChessPieceToBoard({col, 1}, Pawn, Player);
    constexpr ChessPieceEnum back[size] = {Rook, Knight, Bishop, King, Queen, Bishop, Knight, Rook};
    for (int col = 0; col < size; col++) AddChessPieceToBoard({col, 0}, back[col], Player);
}

void RookdashGameGrid::placeComputer()
{
    // drawSquare picks 0 to 6 of these eight for the king, then 0 to 5 of the remaining seven for
    // the queen. Neither can stand on {5, 6}, which stays last until more squares are added.
    Cells candidates{{2, 7}, {3, 7}, {4, 7}, {5, 7}, {2, 6}, {3, 6}, {4, 6}, {5, 6}};
    // Seven men for each colour. The fourteen squares the opening can use are seven of each
    // colour, so neither set runs out here, even with eight men to place.
    spawnSetBlack = spawnSetWhite = {Pawn, Pawn, Pawn, Pawn, Rook, Bishop, Knight};

    const GridPosition king = takeAt(candidates, drawSquare(candidates));
    AddChessPieceToBoard(king, King, Computer);
    AddChessPieceToBoard(takeAt(candidates, drawSquare(candidates)), Queen, Computer);

    candidates.insert(candidates.end(), {{3, 5}, {4, 5}});
    // The upper bound is left out, so 5 to 8 men follow king and queen. From 7 on, the outer
    // squares of the back row join the eight candidates left by then.
    int count = RandomSequence::Range(5, 9);
    if (count >= 7) candidates.insert(candidates.end(), {{0, 7}, {1, 7}, {6, 7}, {7, 7}});
    // Only a king on the back row gets men put at his sides. They use up the count, so the board
    // still ends with two men more than were drawn.
    if (king.row == lastRow) {
        if (king.col > 0) placeBesideKing({king.col - 1, lastRow}, candidates, count);
        if (king.col < lastRow) placeBesideKing({king.col + 1, lastRow}, candidates, count);
    }
    for (int i = 0; i < count; i++) {
        const int index = drawSquare(candidates);
        engine::Log::debug("index:{}validPosition.Count:{}", index, candidates.size());
        const GridPosition cell = takeAt(candidates, index);
        AddChessPieceToBoard(cell, GetNextSpawn(GetCellColor(cell)), Computer);
    }
    // count has already been lowered for the men beside the king: with 7 drawn and both neighbours
    // placed this gives 7, while 9 stand on the board.
    NumStartPieces = 2 + count;
}

void RookdashGameGrid::placeBesideKing(GridPosition cell, Cells& candidates, int& count)
{
    // The queen may already hold this square; then the count stays as it is.
    if (GetChessPieceAt(cell)) return;
    AddChessPieceToBoard(cell, GetNextSpawn(GetCellColor(cell)), Computer);
    std::erase(candidates, cell);
    count--;
}

void RookdashGameGrid::AddChessPieceToBoard(GridPosition cell, ChessPieceEnum type, ChessTeamEnum team)
{
    ChessPiece& piece = SpawnChessPiece(cell);
    put(cell, &piece);
    piece.SetType(type);
    piece.SetTeam(team);
}

ChessPiece& RookdashGameGrid::AddSpawnedPiece(GridPosition cell, ChessPieceEnum type)
{
    AddChessPieceToBoard(cell, type, Computer);
    orderPieces();
    return *GetChessPieceAt(cell);
}

GridCellColor RookdashGameGrid::GetCellColor(GridPosition cell) const
{
    // Read from the painted square, not worked out from row and column, so repainting a square
    // would change which set feeds it.
    return backgroundCells[indexOf(cell)]->color == lightColor ? GridCellColor::White : GridCellColor::Black;
}

// ---- what stands where

std::vector<ChessPiece*> RookdashGameGrid::GetChessPieces(ChessTeamEnum team) const
{
    std::vector<ChessPiece*> found;
    found.reserve(2 * size);
    forEachCell([&](GridPosition cell) {
        if (ChessPiece* piece = GetChessPieceAt(cell); piece && piece->Team() == team) found.push_back(piece);
    });
    return found;
}

std::vector<ChessPiece*> RookdashGameGrid::GetChessPieces(ChessPieceEnum type, ChessTeamEnum team) const
{
    std::vector<ChessPiece*> found = GetChessPieces(team);
    std::erase_if(found, [type](const ChessPiece* piece) { return piece->Type() != type; });
    return found;
}

ChessPiece* RookdashGameGrid::GetKingPieceFor(ChessTeamEnum team) const
{
    const auto kings = GetChessPieces(King, team);
    return kings.empty() ? nullptr : kings.front();
}

std::vector<ChessMove> RookdashGameGrid::GetValidMoves(ChessPiece& piece, bool capturesOnly) const
{
    std::vector<ChessMove> moves;
    forEachCell([&](GridPosition cell) {
        if (capturesOnly && IsCellEmpty(cell.col, cell.row)) return; // only enemies can be entered otherwise
        if (CanMoveToCell(&piece, cell)) moves.push_back({piece, piece.gridPosition, cell});
    });
    return moves;
}

// The square is judged as it stands. On an empty one a pawn's step forward counts and his diagonal
// strike does not. To learn what threatens a man who would go there, a Trial has to put him on the
// square first, which also opens the lines he leaves.
std::vector<ChessMove> RookdashGameGrid::TryFindCaptureMoves(GridPosition cell, ChessTeamEnum opponentTeam) const
{
    std::vector<ChessMove> moves;
    for (ChessPiece* piece : GetChessPieces(opponentTeam))
        if (CanMoveToCell(piece, cell) && !gameController->opponent->IsPieceSpawning(*piece))
            moves.push_back({*piece, piece->gridPosition, cell});
    return moves;
}

bool RookdashGameGrid::IsAttacked(GridPosition cell, ChessTeamEnum opponentTeam) const
{
    return !TryFindCaptureMoves(cell, opponentTeam).empty();
}

// ---- how men move

bool RookdashGameGrid::CanMoveToCell(const ChessPiece* piece, GridPosition newPos, Cells& movePositions) const
{
    movePositions.assign(1, newPos);
    return CanMoveToCell(piece, newPos);
}

bool RookdashGameGrid::CanMoveToCell(const ChessPiece* piece, GridPosition newPos) const
{
    if (!piece || piece->gridPosition == newPos) return false;
    const ChessPiece* const target = GetChessPieceAt(newPos);
    if (target && target->Team() == piece->Team()) return false;
    switch (piece->Type()) {
    case Pawn:
        return canPawnMove(*piece, newPos);
    case King:
        return std::abs(newPos.col - piece->gridPosition.col) <= 1 &&
               std::abs(newPos.row - piece->gridPosition.row) <= 1;
    case Knight:
    case Bishop:
    case Rook:
    case Queen:
        return canOfficerMove(*piece, newPos);
    default:
        return true;
    }
}

bool RookdashGameGrid::canPawnMove(const ChessPiece& pawn, GridPosition to) const
{
    const GridPosition from = pawn.gridPosition;
    const int forward = pawn.Team() == Player ? 1 : -1, startRow = pawn.Team() == Player ? 1 : lastRow - 1;
    // Steps count towards the enemy: a computer's pawn going from row 6 to row 4 gives (4 - 6) *
    // -1 = 2, allowed if rows 5 and 4 of his column are free. One who came in on row 7 has no
    // double step from there, as his start row is 6.
    const int steps = (to.row - from.row) * forward, across = std::abs(to.col - from.col);
    const bool isFree = IsCellEmpty(to.col, to.row);
    if (steps == 1) return across == 0 ? isFree : across == 1 && !isFree;
    return steps == 2 && across == 0 && from.row == startRow && isFree && IsCellEmpty(from.col, from.row + forward);
}

void RookdashGameGrid::landed(ChessPiece& piece, GridPosition from, ChessPiece* taken)
{
    // gridPosition is already the new square. The taken man's type is copied before listeners hear
    // of him, and the capture is told before the move.
    const ChessCaptureMove move{{piece, from, piece.gridPosition}, taken ? taken->Type() : None};
    if (taken)
        GlobalContext::Invoke<ChessPieceSignals::ChessPieceCapturedSignal>(engine::Ref(taken), engine::Ref(piece));
    GlobalContext::Invoke<RookdashPieceMovedSignal>(move);
}

bool RookdashGameGrid::acceptsInput() const { return !isMoving() && gameController->awaitsMove(); }

// ---- who comes in

ChessPieceEnum RookdashGameGrid::GetNextSpawn(GridCellColor cellColor)
{
    auto& set = cellColor == GridCellColor::Black ? spawnSetBlack : spawnSetWhite;
    // Whoever is drawn leaves his set, so the caller has to place him; only an undo or a new
    // set-up brings him back.
    return set.empty() ? None : takeAt(set, RandomSequence::Range(0, int(set.size())));
}

RookdashGameGrid::Cells RookdashGameGrid::GetAvailableGridPositions() const
{
    Cells positions;
    forEachCell([&](GridPosition cell) {
        if (cell.row >= rows - spawnRows && IsCellEmpty(cell.col, cell.row)) positions.push_back(cell);
    });
    return positions;
}

// A square first; if nobody is left who may stand on its colour, nobody comes.
bool RookdashGameGrid::TryGetNextSpawn(ChessPieceEnum& type, GridPosition& spawnPosition)
{
    type = None;
    const Cells availableSpawnPositions = GetAvailableGridPositions();
    if (availableSpawnPositions.empty()) return false;
    spawnPosition = availableSpawnPositions[std::size_t(drawSquare(availableSpawnPositions))];
    // If this yields None, spawnPosition is set all the same, so only the return value tells
    // whether it counts.
    type = GetNextSpawn(GetCellColor(spawnPosition));
    return type != None;
}

// ---- undo

UndoSnapshot RookdashGameGrid::GetUndoSnapshot() const
{
    UndoSnapshot snapshot;
    for (int col = 0; col < cols; col++)
        for (int row = 0; row < rows; row++)
            if (const ChessPiece* piece = GetChessPieceAt({col, row}))
                snapshot.AddPiece(*piece, gameController->opponent->spawnActionsOf(*piece));
    snapshot.spawnSetBlack = spawnSetBlack;
    snapshot.spawnSetWhite = spawnSetWhite;
    return snapshot;
}

void RookdashGameGrid::ApplyUndoSnapshot(const UndoSnapshot& snapshot)
{
    Reset();
    // The men are spawned anew, so don't rely on pointers from before the undo. Only place, type
    // and side are read here; the spawn actions saved with each man are left to the caller.
    for (const UndoSnapshot::Man& man : snapshot.men) AddChessPieceToBoard(man.position, man.type, man.team);
    spawnSetBlack = snapshot.spawnSetBlack;
    spawnSetWhite = snapshot.spawnSetWhite;
    orderPieces();
}

} // namespace Rookdash
