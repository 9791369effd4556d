#include "games/chess/pawnik/ChessTimerView.hpp"
#include "core/signals/GlobalContext.hpp"
#include "engine/draw/Graphics.hpp"

namespace Pawnik {

void ChessTimerView::started()
{
    GameTimerView::started();
    colorMoves = movesValue->color;
    GlobalContext::BindSignals(*this);
}

void ChessTimerView::OnUpdateMovesCountSignal(int count)
{
    constexpr float swollen = 1.15f, time = 0.2f;
    const std::string text = std::to_string(count);
    if (movesValue->text == text) return;
    movesValue->text = text;
    movesValue->color = count < 0 ? colorMovesOver : colorMoves;
    swelling.stop();
    swelling = start(Anims::scale(movesValue->transform(), swollen, 1, time, 0, Anims::Modes::EaseOut));
}

float ChessTimerView::SetScoreForKingMove(float newScore, Vec3 startPos, int moveCount)
{
    const Color color = atOrLast(bonusTextColors, moveCount);
    constexpr float bonusReachMax = 124; // of its middle, to both sides of the screen's, in the HUD's own units
    const float reach = bonusReachMax * effectParent()->worldScale().x;
    startPos.x = std::clamp(startPos.x, -reach, reach);
    return showBonus(newScore, {.title = atOrLast(bonusTextStrings, moveCount),
                                .subtitle = "MOVE",
                                .color = newScore != currentScore ? color : Colors::lighter(color, 2),
                                .place = startPos});
}

void ChessTimerView::fillColors()
{
    for (std::size_t i = 1; i < bonusTextColors.size(); i++)
        bonusTextColors[i] = Colors::next(bonusTextColors[i - 1], 1 / float(bonusTextColors.size()));
}

} // namespace Pawnik
