// What the king's next step would pay, and how many moves are left before it pays nothing. Only in matches with
// counters.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/chess/board/ChessPiece.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"

class GameTimerView;

namespace Pawnik {

class ChessPathBonusView : public SignalListenerComponent {
public:
    engine::Ref<ChessPiece> KingPiece; // an icon
    engine::Ref<engine::Label> BonusValueLabel, MoveCountValueLabel, PenaltyLabel, PenaltyValueLabel;
    engine::Ref<engine::Image> MoveCountCircleFill, MoveCountCircle;
    engine::Ref<GameTimerView> ChessTimerView; // has the colours of gain and loss

    void SetSession(std::shared_ptr<PawnikGameSession> newSession); // also while the panel is off
    void OnKingAdvancedSignal(const engine::Ref<ChessPiece>&) { moveCount = maxMoveCount; }
    void OnChessPieceMovedSignal(const engine::Ref<ChessPiece>& piece, GridPosition, int, int);
    void OnChessPieceMoveUndoneSignal(const engine::Ref<ChessPiece>& piece);
    void OnUpdateMovesCountSignal(int) { UpdateLabels(); }

protected:
    void started() override;

private:
    void UpdateLabels();
    void showBonus(int bonus);
    engine::Routine NextBonusAnim();
    void setPenaltyAlpha(float alpha);

    ListenTo<KingAdvancedSignal, &ChessPathBonusView::OnKingAdvancedSignal> advanced{this};
    ListenTo<ChessPieceSignals::ChessPieceMovedSignal, &ChessPathBonusView::OnChessPieceMovedSignal> moved{this};
    ListenTo<ChessPieceSignals::ChessPieceMoveUndoneSignal, &ChessPathBonusView::OnChessPieceMoveUndoneSignal> undone{
        this};
    ListenTo<UpdateMovesCountSignal, &ChessPathBonusView::OnUpdateMovesCountSignal> counted{this};

    std::shared_ptr<PawnikGameSession> session;
    int currentBonus = 0, maxMoveCount = 0, moveCount = 0;
    engine::Vec2 startAnchorPos{0};
    engine::RoutineHandle fading; // of the count
};

} // namespace Pawnik
