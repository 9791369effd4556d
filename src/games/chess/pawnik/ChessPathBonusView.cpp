/*
 * Keeps its own count of the moves left and turns it, with the session's bonus table, into labels,
 * colours and a filled circle. The move signals change just the count; UpdateLabels() does the
 * redrawing when UpdateMovesCountSignal comes. A session has to be set first, since the count and
 * its maximum are derived from its table. The bonus and the fade are animated only while the panel
 * is active.
 */
#include "games/chess/pawnik/ChessPathBonusView.hpp"
#include "core/helpers/Formatter.hpp"
#include "core/helpers/Tools.hpp"
#include "frame/hud/GameTimerView.hpp"
#include "presentation/motion/Anims.hpp"
#include <algorithm>

using engine::Graphic;
using engine::Ref;
using Modes = Anims::Modes;

namespace Pawnik {

void ChessPathBonusView::started()
{
    SignalListenerComponent::started();
    KingPiece->SetTeam(ChessTeamEnum::Player);
    KingPiece->SetType(ChessPieceEnum::King);
    startAnchorPos = BonusValueLabel->rect().anchoredPosition();
}

void ChessPathBonusView::SetSession(std::shared_ptr<PawnikGameSession> newSession)
{
    session = std::move(newSession);
    setPenaltyAlpha(0);
    // The index of the first loss is the number of moves to spare: with 50, 20, 0, -10 it is 3.
    const std::vector<int>& table = session->kingMovesBonus;
    const auto loss = std::ranges::find_if(table, [](int bonus) { return bonus < 0; });
    if (loss != table.end()) maxMoveCount = int(loss - table.begin());
    if (!maxMoveCount) maxMoveCount = int(table.size());
    moveCount = maxMoveCount;
}

void ChessPathBonusView::OnChessPieceMovedSignal(const Ref<ChessPiece>& piece, GridPosition, int, int)
{
    // The king's moves don't count, so the full count that OnKingAdvancedSignal() sets stays full,
    // whichever of the two signals comes first.
    if (piece->Type() != ChessPieceEnum::King) moveCount--;
}

void ChessPathBonusView::OnChessPieceMoveUndoneSignal(const Ref<ChessPiece>& piece)
{
    if (piece->Type() != ChessPieceEnum::King) moveCount++;
}

void ChessPathBonusView::setPenaltyAlpha(float alpha)
{
    for (const auto& label : {PenaltyLabel, PenaltyValueLabel}) label->color.a = alpha;
}

void ChessPathBonusView::UpdateLabels()
{
    if (!session) return;
    const int bonus = session->GetKingMoveBonus();
    if (isActiveAndEnabled()) showBonus(bonus);

    const bool isLate = moveCount <= 1;
    setPenaltyAlpha(isLate ? 1 : 0);
    MoveCountCircle->color = isLate ? ChessTimerView->colorScoreRemove : Colors::white();
    if (isLate) {
        // With a maximum of 3 and 1 left, two moves are made and a third would lead to index 3,
        // the first loss.
        const int next = maxMoveCount - moveCount + 1;
        PenaltyValueLabel->text = std::to_string(Tools::atOrLast(session->kingMovesBonus, next));
    }

    if (bonus < 0 || moveCount == maxMoveCount) {
        fading.stop();
        MoveCountValueLabel->color = bonus <= 0 ? ChessTimerView->colorScoreRemove : ChessTimerView->colorScoreAdd;
        MoveCountValueLabel->text = std::to_string(std::max(moveCount, 0));
    } else if (isActiveAndEnabled() && MoveCountValueLabel->color.a == 1) {
        // An alpha of exactly 1 means that no fade has got going yet, so later updates don't begin
        // it anew.
        fading.stop();
        fading = start(Anims::fadeOut(Ref<Graphic>(MoveCountValueLabel), 0.3f));
    }
    MoveCountCircleFill->fillAmount = float(moveCount) / float(maxMoveCount);
}

void ChessPathBonusView::showBonus(int bonus)
{
    constexpr float swollen = 1.4f, time = 0.2f;
    BonusValueLabel->text = bonus > 0 ? "+" + Formatter::commaSep(bonus) : "0";
    if (bonus >= currentBonus) start(Anims::scale(BonusValueLabel->transform(), swollen, 1, time, time, Modes::Linear));
    start(NextBonusAnim());
    currentBonus = bonus;
}

engine::Routine ChessPathBonusView::NextBonusAnim()
{
    constexpr float pause = 0.1f, slide = 20;
    BonusValueLabel->color.a = 0;
    co_await engine::seconds(pause);
    start(Anims::fadeIn(Ref<Graphic>(BonusValueLabel), pause));
    BonusValueLabel->rect().setAnchoredPosition(startAnchorPos);
    // Read after the label is back at its anchor, or an earlier slide that is still under way
    // would shift the goal.
    const engine::Vec3 place = BonusValueLabel->transform().localPosition();
    co_await Anims::localMove(BonusValueLabel->transform(), place + engine::Vec3(slide, 0, 0), place, pause, pause / 2,
                              Modes::Linear);
}

} // namespace Pawnik
