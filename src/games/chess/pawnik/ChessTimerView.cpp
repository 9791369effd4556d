/*
 * Shows the moves left and hands the king's steps to the pop-up of the base class, with a colour
 * and a text picked by the moves made between two steps.
 */
#include "games/chess/pawnik/ChessTimerView.hpp"
#include "core/helpers/Tools.hpp"
#include "core/signals/GlobalContext.hpp"
#include "engine/draw/Graphics.hpp"
#include <cmath>

namespace Pawnik {

void ChessTimerView::started()
{
    GameTimerView::started();
    // Taken before the signals are bound, since a count below 0 repaints the label.
    colorMoves = movesValue->color;
    GlobalContext::BindSignals(*this);
}

void ChessTimerView::OnUpdateMovesCountSignal(int count)
{
    constexpr float swollen = 1.15f, time = 0.2f;
    const std::string text = std::to_string(count);
    // The same count can be sent twice, as after an undo; the figure swells just when it changes.
    if (movesValue->text == text) return;
    movesValue->text = text;
    movesValue->color = count < 0 ? colorMovesOver : colorMoves;
    swelling.stop();
    swelling = start(Anims::scale(movesValue->transform(), swollen, 1, time, 0, Anims::Modes::EaseOut));
}

float ChessTimerView::SetScoreForKingMove(float newScore, Vec3 startPos, int moveCount)
{
    const Color color = Tools::atOrLast(bonusTextColors, moveCount);
    constexpr float bonusReachMax = 124; // of its middle, to both sides of the screen's, in the HUD's own units
    constexpr float movesReach = 80;     // nearer to the middle it would cover the moves left
    constexpr float halfHeight = 45;     // of itself and of their figures
    constexpr float belowKing = -1.9f;
    const float unit = effectParent()->worldScale().x;
    startPos.x = std::clamp(startPos.x, -bonusReachMax * unit, bonusReachMax * unit);
    // At x = 50 units, a pop-up that reaches up to the moves left gets belowKing as its rise; at
    // 90 it passes beside them and rises as usual.
    const bool coversMoves = std::abs(startPos.x) < movesReach * unit &&
                             startPos.y + bonusMove.y + halfHeight * unit > movesValue->transform().position().y;
    return showBonus(newScore, {.title = Tools::atOrLast(bonusTextStrings, moveCount),
                                .subtitle = "MOVE",
                                .color = newScore != currentScore ? color : Colors::lighter(color, 2),
                                .place = startPos,
                                .rise = coversMoves ? belowKing : 1});
}

void ChessTimerView::fillColors()
{
    // Starts from entry 0, which has to be set beforehand. With 5 entries, each is a fifth of the
    // wheel on from the one before.
    for (std::size_t i = 1; i < bonusTextColors.size(); i++)
        bonusTextColors[i] = Colors::next(bonusTextColors[i - 1], 1 / float(bonusTextColors.size()));
}

} // namespace Pawnik
