/*
 * Paints the label and the pips that tell whose turn it is and how many actions remain. Signals
 * drive it: one hands over the session, whose counts the later ones read. At a turn's start the
 * team is set before the pips, since these take their colour from it.
 */
#include "games/chess/rookdash/TurnIndicator.hpp"
#include "presentation/motion/Anims.hpp"

namespace Rookdash {

void TurnIndicator::created()
{
    for (const auto& pip : ActionPointPips) pip->color = {0, 0, 0, 0};
}

void TurnIndicator::OnSessionInitializedSignal(const std::shared_ptr<RookdashGameSession>& newSession)
{
    session = newSession;
    currentTeam = session->currentTurnTeam;
    SetActionPoints(session->currentTurnNumActions);
}

void TurnIndicator::OnStartTurnSignal(ChessTeamEnum team)
{
    SetCurrentTeam(team);
    if (session) SetActionPoints(session->numTurnActions);
}

void TurnIndicator::OnUpdateTurnIndicatorSignal()
{
    if (session) SetActionPoints(session->currentTurnNumActions);
}

void TurnIndicator::SetCurrentTeam(ChessTeamEnum team)
{
    constexpr float time = 0.2f;
    if (currentTeam != team) start(Anims::scale(TurnValueLabel->transform(), 0.8f, 1, time, 0, Anims::Modes::Spring));
    currentTeam = team;
    TurnValueLabel->text = team == ChessTeamEnum::Player ? "PLAYER" : "COMPUTER";
    TurnValueLabel->color = teamColor();
}

void TurnIndicator::SetActionPoints(int numActionPointsRemaining)
{
    // With a single action a turn the pips keep the transparency that created gave them.
    if (session->numTurnActions < 2) return;
    for (int i = 0; i < int(ActionPointPips.size()); i++) {
        engine::Image& pip = *ActionPointPips[std::size_t(i)];
        pip.object().setActive(i < session->numTurnActions && ActionPointPips.size() > 1);
        // With 2 actions a turn, 1 left and 3 pips, pip 0 shows, pip 1 is active but transparent,
        // and pip 2 is inactive.
        pip.color = teamColor().withAlpha(i < numActionPointsRemaining ? 1 : 0);
    }
}

} // namespace Rookdash
