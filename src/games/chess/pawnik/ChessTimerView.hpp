// The HUD of the walk: it also tells the moves left, and cheers the king's steps.
#pragma once
#include "core/signals/GlobalContext.hpp"
#include "frame/hud/BonusTimerView.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"

namespace Pawnik {

class ChessTimerView : public BonusTimerView {
public:
    std::vector<Color> bonusTextColors; // both by the moves between two steps
    std::vector<std::string> bonusTextStrings;
    engine::Ref<engine::Label> movesValue;
    Color colorMovesOver; // below 0

    // Returns the seconds until its pop-up appears.
    float SetScoreForKingMove(float newScore, Vec3 startPos, int moveCount);
    void OnUpdateMovesCountSignal(int count);
    void fillColors(); // from the first one, evenly round the colour wheel

protected:
    void started() override;
    void destroyed() override { GlobalContext::UnbindSignals(*this); }

private:
    ListenTo<UpdateMovesCountSignal, &ChessTimerView::OnUpdateMovesCountSignal> movesCount{this};
    Color colorMoves;
    engine::RoutineHandle swelling;
};

} // namespace Pawnik
