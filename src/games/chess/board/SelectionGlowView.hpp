// What the boards lay over squares while a man is being moved: whether he may go there, and after how many steps.
#pragma once
#include "games/chess/board/ChessPiece.hpp"

class SelectionGlowView : public engine::Component {
public:
    ChessPiece::Pictures Icons{};
    engine::Ref<engine::Image> NoMoveImage; // he can't reach it
    engine::Ref<engine::Image> IconImage;   // he can: his own picture

    bool IsValidMove() const { return !NoMoveImage->object().isActive(); }
    void SetIsValidMove(bool isValid);
    void SetIconType(ChessPieceEnum type);
    void HideIcon() { IconImage->object().setActive(false); }
};

class SelectionCountView : public engine::Component {
public:
    engine::Ref<engine::Label> CountLabel;

    void SetMoveCount(int value) { CountLabel->text = std::to_string(value); }
};
