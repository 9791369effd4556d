/*
 * Lays a copy of a man's picture over him and uncovers it through a mask. AttachTo() takes over
 * his pictures, size and place, and late() then keeps the copy on him, hops and shakes included.
 * SetProgress() stores a value and shows it at once, while FillTo() only animates the picture and
 * leaves the stored progress as it was.
 */
#include "games/chess/board/SpawnFxView.hpp"
#include "engine/base/Description.hpp"
#include "games/chess/board/ChessPiece.hpp"
#include "presentation/motion/Anims.hpp"

void SpawnFxView::AttachTo(ChessPiece& piece)
{
    Icon->sprite = piece.Icon->sprite;
    Stroke->sprite = piece.Stroke->sprite;
    rect().setSize(piece.rect().rect().size());
    transform().setPosition(piece.transform().position());
    Piece = piece;
    standBy(piece);
}

// Right over the man, and under those who stand before him.
void SpawnFxView::standBy(const ChessPiece& piece)
{
    if (transform().siblingIndex() != piece.transform().siblingIndex() + 1) transform().setAfter(piece.transform());
}

void SpawnFxView::Reset()
{
    Piece = nullptr;
    SetProgress(0);
}

void SpawnFxView::SetProgress(float value)
{
    filling.stop();
    progress = engine::clamp01(value);
    show(progress);
}

void SpawnFxView::FillTo(float value, float time)
{
    const auto step = [this, from = progress, value](float p) { show(engine::blend(from, value, p)); };
    filling = start(Anims::interp(time, 0, Anims::Modes::EaseInOut, step));
}

// With progress 0.5 on a view 80 high, the mask is 40 high.
void SpawnFxView::show(float value) { MaskTransform->setHeight(value * rect().height()); }

void SpawnFxView::late()
{
    // Without a man, or while he is switched off, the view stays where it was.
    if (!Piece || !Piece->isActiveAndEnabled()) return;
    rect().setAnchoredPosition(Piece->rect().anchoredPosition() + Piece->offset());
    standBy(*Piece);
}

void SpawnFxView::describe(engine::Description& values) const { values("progress", progress); }
