// Says whose turn it is, and with more than one action a turn how many are left.
#pragma once
#include "core/signals/SignalListenerComponent.hpp"
#include "engine/draw/Graphics.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "games/chess/rookdash/RookdashSignals.hpp"

namespace Rookdash {

class TurnIndicator : public SignalListenerComponent {
public:
    engine::Ref<engine::Label> TurnValueLabel;
    engine::Color ComputerColor, PlayerColor;
    // Filled from the front: index 0 is the last to go out as actions are spent.
    std::vector<engine::Ref<engine::Image>> ActionPointPips;

    void OnSessionInitializedSignal(const std::shared_ptr<RookdashGameSession>& newSession);
    void OnStartTurnSignal(ChessTeamEnum team);
    void OnConsumeTurnActionsSignal(int /*numActionsToConsume*/)
    {
        // The signal comes before the session counts the action, so the pips run one ahead of the
        // session: with 2 still on its count, 1 is painted.
        SetActionPoints(session->currentTurnNumActions - 1);
    }
    void OnUpdateTurnIndicatorSignal();

protected:
    void created() override;

private:
    void SetCurrentTeam(ChessTeamEnum team);
    void SetActionPoints(int numActionPointsRemaining);
    // Reads currentTeam, which must therefore be set before any pip is painted.
    engine::Color teamColor() const { return currentTeam == ChessTeamEnum::Computer ? ComputerColor : PlayerColor; }

    ListenTo<SessionInitializedSignal, &TurnIndicator::OnSessionInitializedSignal> initialized{this};
    ListenTo<StartTurnSignal, &TurnIndicator::OnStartTurnSignal> turnStarted{this};
    ListenTo<ConsumeTurnActionSignal, &TurnIndicator::OnConsumeTurnActionsSignal> actionConsumed{this};
    ListenTo<UpdateTurnIndicatorSignal, &TurnIndicator::OnUpdateTurnIndicatorSignal> updated{this};

    // Compared with the incoming team, so that the label springs only on a change of side.
    ChessTeamEnum currentTeam = ChessTeamEnum::Player;
    // Empty until a match begins; the handlers for a turn's start and an undo test for that.
    std::shared_ptr<RookdashGameSession> session;
};

} // namespace Rookdash
