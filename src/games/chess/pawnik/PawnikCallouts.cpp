/*
 * Turns the points in a signal into the index of a text, by looking them up in a list made when
 * the session begins.
 */
#include "games/chess/pawnik/PawnikCallouts.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include <algorithm>

namespace Pawnik {

void PawnikCallout::created()
{
    ChessCallout::created();
    startPos = transform().position();
}

void PawnikCallout::OnSessionInitializedSignal(const std::shared_ptr<PawnikGameSession>& session)
{
    if (session->gameType != int(GameTypeEnum::NoMoveBonus)) start(fallSilent());
    listPoints(session->kingMovesBonus);
}

engine::Routine PawnikCallout::fallSilent()
{
    // Waits because the session signal is still being delivered when this starts, and unbinding
    // changes who listens.
    co_await engine::frameEnd();
    GlobalContext::UnbindSignals(*this);
}

void MoveCalloutView::listPoints(const std::vector<int>& kingMovesBonus)
{
    movePoints.clear();
    for (const int bonus : kingMovesBonus) {
        if (bonus <= 0) break;
        // With 50, 20, 0 the list is 100, 70. A lone perfect step sends 50, which isn't in it, so
        // no callout shows.
        movePoints.push_back(kingMovesBonus.front() + bonus);
    }
}

void MoveCalloutView::OnShowMoveCalloutSignal(int points)
{
    const auto found = std::ranges::find(movePoints, points);
    if (found == movePoints.end()) return;
    show(int(found - movePoints.begin()), startPos);
    MoveLabel->color = lighterColor();
}

void PenaltyCalloutView::listPoints(const std::vector<int>& kingMovesBonus)
{
    penaltyPoints.clear();
    std::ranges::copy_if(kingMovesBonus, std::back_inserter(penaltyPoints), [](int bonus) { return bonus < 0; });
}

void PenaltyCalloutView::OnShowPenaltyCalloutSignal(int points)
{
    stopRoutines();
    transform().setPosition(startPos);
    const auto found = std::ranges::find(penaltyPoints, points);
    // Points that aren't listed fall back to index 0, whereas MoveCalloutView keeps quiet.
    show(found == penaltyPoints.end() ? 0 : int(found - penaltyPoints.begin()), startPos);
}

} // namespace Pawnik
