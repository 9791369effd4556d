// A circle for the moves since the king's last step. Only in matches with counters.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"

namespace Pawnik {

// Listens for the start of a session and for new counts, and keeps no tally of its own.
class MoveCountIndicatorView : public SignalListenerComponent {
public:
    engine::Ref<engine::Image> MoveCountCircleFill, MoveCountCircleFillPrevious, MoveCountCircle, MoveCountCircleBG;
    engine::Ref<engine::CanvasGroup> CircleFillCanvasGroup, CanvasGroup;
    engine::Ref<engine::Label> PenaltyValueLabel;
    // By the moves made, less one: the first colour is for one move, the second for two.
    std::vector<engine::Color> MoveColors;
    engine::Color WarningColor{1, 0, 0, 1}, DefaultColor;

    void OnSessionInitializedSignal(const std::shared_ptr<PawnikGameSession>& newSession);
    // The argument is the moves left in the whole round, not those since the last step.
    void OnUpdateMovesCountSignal(int);

private:
    void UpdateVisuals(int moveCount, int maxMoveCount);

    ListenTo<SessionInitializedSignal, &MoveCountIndicatorView::OnSessionInitializedSignal> initialized{this};
    ListenTo<UpdateMovesCountSignal, &MoveCountIndicatorView::OnUpdateMovesCountSignal> counted{this};

    // Shared with the controller; null until the first session begins.
    std::shared_ptr<PawnikGameSession> session;
};

} // namespace Pawnik
