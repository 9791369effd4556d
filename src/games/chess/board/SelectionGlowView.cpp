/*
 * Switches between the refusal sign and the man's picture; SetIconType() shows the picture but
 * leaves the sign alone.
 */
#include "games/chess/board/SelectionGlowView.hpp"

void SelectionGlowView::SetIsValidMove(bool isValid)
{
    NoMoveImage->object().setActive(!isValid);
    IconImage->object().setActive(isValid);
}

void SelectionGlowView::SetIconType(ChessPieceEnum type)
{
    IconImage->object().setActive(true);
    IconImage->sprite = Icons[std::size_t(type)];
}
