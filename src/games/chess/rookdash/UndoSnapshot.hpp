// Everything that taking back a move must bring back, chance included.
#pragma once
#include "games/chess/board/ChessPiece.hpp"
#include <vector>

namespace Rookdash {

struct UndoSnapshot {
    struct Man {
        GridPosition position;
        ChessPieceEnum type;
        ChessTeamEnum team;
        int numSpawnActions; // steps until he wakes; 0: he is awake
    };
    std::vector<Man> men;
    void AddPiece(const ChessPiece& piece, int numTurnActionsToSpawn)
    {
        men.push_back({piece.gridPosition, piece.Type(), piece.Team(), numTurnActionsToSpawn});
    }
    int NumPieces() const { return int(men.size()); }

    float scoreSnapshot = 0;
    int captureChainLength = 0;
    int totalMoves = 0;
    int sequenceSeed = 0;
    ChessTeamEnum turnTeam = ChessTeamEnum::Player; // for the record: a restored move is always the player's
    std::vector<ChessPieceEnum> spawnSetBlack, spawnSetWhite;
};

} // namespace Rookdash
