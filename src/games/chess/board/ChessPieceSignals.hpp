// What happens to the men of both chess titles.
#pragma once
#include "core/helpers/GridPosition.hpp"
#include "core/signals/Signal.hpp"

class ChessPiece;

namespace ChessPieceSignals {

using Piece = engine::Ref<ChessPiece>;

struct ChessPieceSelectedSignal : Signal<Piece, Piece> {};               // the chosen man and the last one, or none
struct ChessPieceMovedSignal : Signal<Piece, GridPosition, int, int> {}; // from where, which step of how many
struct ChessPieceMoveUndoneSignal : Signal<Piece> {};
struct ChessPieceCapturedSignal : Signal<Piece, Piece> {}; // the taken man, and who took him

} // namespace ChessPieceSignals
