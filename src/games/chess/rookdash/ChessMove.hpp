// A move of either side, made or only considered.
#pragma once
#include "engine/base/Math.hpp"
#include "games/chess/board/ChessPiece.hpp"
#include <string>

namespace Rookdash {

struct ChessMove {
    engine::Ref<ChessPiece> Piece;
    GridPosition FromPosition, ToPosition;

    engine::Vec2 MoveDelta() const { return {ToPosition.col - FromPosition.col, ToPosition.row - FromPosition.row}; }
    std::string ToString() const
    {
        return std::string("Move ") + nameOf(Piece->Type()) + " from " + FromPosition.ToString() + " to " +
               ToPosition.ToString();
    }
};

struct ChessCaptureMove : ChessMove {
    ChessPieceEnum CapturedPieceType = ChessPieceEnum::None; // none: nobody was taken
    int Value = 0; // of a trade that is considered: what is taken less what takes it
};

} // namespace Rookdash
