#include "games/chess/pawnik/PawnikCallouts.hpp"
#include "engine/scene/SceneObject.hpp"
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
    points = pointsOf(session->kingMovesBonus);
}

engine::Routine PawnikCallout::fallSilent()
{
    co_await engine::frameEnd();
    GlobalContext::UnbindSignals(*this);
}

std::vector<int> MoveCalloutView::pointsOf(const std::vector<int>& kingMovesBonus) const
{
    std::vector<int> sums;
    for (const int bonus : kingMovesBonus) {
        if (bonus <= 0) break;
        sums.push_back(kingMovesBonus.front() + bonus);
    }
    return sums;
}

void MoveCalloutView::OnShowMoveCalloutSignal(int shown)
{
    const auto found = std::ranges::find(points, shown);
    if (found == points.end()) return;
    show(int(found - points.begin()), startPos);
    MoveLabel->color = lighterColor();
}

std::vector<int> PenaltyCalloutView::pointsOf(const std::vector<int>& kingMovesBonus) const
{
    std::vector<int> losses;
    std::ranges::copy_if(kingMovesBonus, std::back_inserter(losses), [](int bonus) { return bonus < 0; });
    return losses;
}

void PenaltyCalloutView::OnShowPenaltyCalloutSignal(int shown)
{
    stopRoutines();
    transform().setPosition(startPos);
    const auto found = std::ranges::find(points, shown);
    show(found == points.end() ? 0 : int(found - points.begin()), startPos);
}

} // namespace Pawnik
