// The board of the duel: how it is set up, how men move on it, who attacks what, and what is still to come for the
// computer's side.
#pragma once
#include "games/chess/board/ChessGameGrid.hpp"
#include "games/chess/rookdash/ChessMove.hpp"
#include "games/chess/rookdash/UndoSnapshot.hpp"

namespace Rookdash {

class RookdashGameController;

enum class GridCellColor : int { White, Black };

class RookdashGameGrid : public ChessGameGrid {
public:
    static RookdashGameGrid* Instance() { return current->get(); }

    Ref<RookdashGameController> gameController;
    int NumStartPieces = 0; // the computer's, without those that were put beside its king

    void SetupGrid();
    void AddChessPieceToBoard(GridPosition cell, ChessPieceEnum type, ChessTeamEnum team);
    ChessPiece& AddSpawnedPiece(GridPosition cell, ChessPieceEnum type); // one of the computer's that comes in
    GridCellColor GetCellColor(GridPosition cell) const;

    // Lists are in board order: row by row from the player's side, from left to right. Ties are decided by it.
    std::vector<ChessPiece*> GetChessPieces(ChessTeamEnum team) const;
    std::vector<ChessPiece*> GetChessPieces(ChessPieceEnum type, ChessTeamEnum team) const;
    ChessPiece* GetKingPieceFor(ChessTeamEnum team) const; // none once he is taken
    std::vector<ChessMove> GetValidMoves(ChessPiece& piece, bool capturesOnly) const;
    // The moves with which that side could enter the square now; sleeping men can't.
    std::vector<ChessMove> TryFindCaptureMoves(GridPosition cell, ChessTeamEnum opponentTeam) const;
    bool IsAttacked(GridPosition cell, ChessTeamEnum opponentTeam) const; // whether there is one
    // How men move. Whether the own king is safe afterwards is not asked here.
    bool CanMoveToCell(const ChessPiece* piece, GridPosition newPos) const;
    bool CanMoveToCell(const ChessPiece* piece, GridPosition newPos, Cells& movePositions) const override;

    // While it lives the board is as if the move had been made. Only squares know: the man stays where he is seen.
    class Trial {
    public:
        Trial(RookdashGameGrid& grid, ChessPiece& piece, GridPosition to)
            : grid(grid), piece(piece), from(piece.gridPosition), taken(grid.GetChessPieceAt(to))
        {
            stand(to, from, nullptr);
        }
        ~Trial() { stand(from, piece.gridPosition, taken); }
        Trial(const Trial&) = delete;

    private:
        void stand(GridPosition cell, GridPosition left, ChessPiece* whoStaysThere)
        {
            grid.put(left, whoStaysThere);
            grid.put(cell, &piece);
            piece.gridPosition = cell;
        }
        RookdashGameGrid& grid;
        ChessPiece& piece;
        GridPosition from;
        ChessPiece* taken;
    };

    int SpawnerCount() const { return int(spawnSetBlack.size() + spawnSetWhite.size()); }
    ChessPieceEnum GetNextSpawn(GridCellColor cellColor);
    Cells GetAvailableGridPositions() const; // where they can
    bool TryGetNextSpawn(ChessPieceEnum& type, GridPosition& spawnPosition);

    UndoSnapshot GetUndoSnapshot() const; // of the board; the controller adds the rest
    void ApplyUndoSnapshot(const UndoSnapshot& snapshot);

protected:
    void created() override { current = Ref<RookdashGameGrid>(this); }
    bool acceptsInput() const override;
    bool canSelect(const ChessPiece& piece) const override { return piece.Team() == ChessTeamEnum::Player; }
    bool staysSelected(const ChessPiece* touched) const override { return touched; }
    void landed(ChessPiece& piece, GridPosition from, ChessPiece* taken) override;

private:
    void placePlayer();
    void placeComputer();
    void placeBesideKing(GridPosition cell, Cells& candidates, int& count);
    bool canPawnMove(const ChessPiece& pawn, GridPosition to) const;

    static inline engine::Static<Ref<RookdashGameGrid>> current;
    // What can still come in, by the colour of the square: the two bishops then stand on different ones.
    std::vector<ChessPieceEnum> spawnSetBlack, spawnSetWhite;
};

} // namespace Rookdash
