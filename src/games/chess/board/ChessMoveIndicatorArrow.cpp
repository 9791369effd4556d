/*
 * Lays an arrow on the first man's place and turns it towards the second; both places are read
 * once, so it doesn't follow men who move later.
 */
#include "games/chess/board/ChessMoveIndicatorArrow.hpp"
#include "games/chess/board/ChessPiece.hpp"

float turnTowards(engine::Vec3 from, engine::Vec3 to) { return engine::signedAngle({0, 1, 0}, to - from, {0, 0, 1}); }

void ChessMoveIndicatorArrow::Initialize(const ChessPiece& fromChessPiece, const ChessPiece& toChessPiece)
{
    const engine::Vec3 from = fromChessPiece.transform().position();
    transform().setPosition(from);
    transform().setAngles({0, 0, turnTowards(from, toChessPiece.transform().position())});
}
