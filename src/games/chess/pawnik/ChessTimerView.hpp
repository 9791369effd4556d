// The HUD of the walk: it also tells the moves left, and cheers the king's steps.
#pragma once
#include "core/signals/GlobalContext.hpp"
#include "frame/BackgammonStreakView.hpp"
#include "frame/GameTimerView.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"

namespace Pawnik {

class ChessTimerView : public GameTimerView {
public:
    engine::Ref<BackgammonStreakView> popupTemplate;
    std::vector<Color> bonusTextColors; // both by the moves between two steps
    std::vector<std::string> bonusTextStrings;
    engine::Ref<engine::Label> movesValue;
    float bonusScaleMax = 0.75f, bonusScaleTime = 0.9f, bonusMoveTime = 0.9f;
    Anims::Modes bonusScaleMode = Anims::Modes::Spring, bonusMoveMode = Anims::Modes::EaseOut;
    Vec2 bonusMove{30, 100};   // from and to this height above the king
    float minBonusTime = 1;    // seconds between two popups
    float bonusReachMax = 124; // of its middle, to both sides of the screen's, in the HUD's own units
    Color colorMovesOver;      // below 0

    // The points fly to the score when the popup leaves. Returns the seconds until it appears.
    float SetScoreForKingMove(float newScore, Vec3 startPos, int moveCount);
    void OnUpdateMovesCountSignal(int count);
    void fillColors(); // from the first one, evenly round the colour wheel

protected:
    void started() override;
    void destroyed() override { GlobalContext::UnbindSignals(*this); }

private:
    float bookPopup();

    ListenTo<UpdateMovesCountSignal, &ChessTimerView::OnUpdateMovesCountSignal> movesCount{this};
    float nextBonusTime = 0; // in scene time
    Color colorMoves;
    engine::RoutineHandle swelling;
};

} // namespace Pawnik
