/*
 * Redraws the circle from the session's own count of moves since the king's last step, so the
 * number in the signal goes unused. Updates that come before a session are dropped.
 */
#include "games/chess/pawnik/MoveCountIndicatorView.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/scene/SceneObject.hpp"
#include <algorithm>

namespace Pawnik {

void MoveCountIndicatorView::OnSessionInitializedSignal(const std::shared_ptr<PawnikGameSession>& newSession)
{
    session = newSession;
    OnUpdateMovesCountSignal(0);
}

void MoveCountIndicatorView::OnUpdateMovesCountSignal(int)
{
    if (!session) return;
    const std::vector<int>& table = session->kingMovesBonus;
    // Counts the leading entries that still pay: 2 for 50, 20, 0, -10. After 3 moves
    // UpdateVisuals() gets -1 of 2.
    const int most = int(std::ranges::find_if(table, [](int bonus) { return bonus < 1; }) - table.begin());
    UpdateVisuals(most - session->movesSinceLastKingMove, most);
}

void MoveCountIndicatorView::UpdateVisuals(int moveCount, int maxMoveCount)
{
    // Gives back the moves since the last step: 2 - (-1) = 3.
    const int made = maxMoveCount - moveCount;
    const bool isOver = moveCount <= 0;
    CircleFillCanvasGroup->alpha = isOver ? 0.25f : 0;
    PenaltyValueLabel->object().setActive(true);
    PenaltyValueLabel->text = std::to_string(made);
    PenaltyValueLabel->color = isOver ? WarningColor : DefaultColor;
    MoveCountCircleFill->fillAmount = isOver ? 0 : 1;
    MoveCountCircle->color = Tools::atOrLast(MoveColors, made - 1);
    MoveCountCircleFill->color = MoveCountCircleFillPrevious->color = MoveCountCircle->color;
}

} // namespace Pawnik
