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
    bonuses = session->kingMovesBonus;
}

engine::Routine PawnikCallout::fallSilent()
{
    co_await engine::frameEnd();
    GlobalContext::UnbindSignals(*this);
}

void MoveCalloutView::OnShowMoveCalloutSignal(int shown)
{
    const auto found = std::ranges::find(bonuses, shown - bonuses.front()); // of the step before this one
    if (found == bonuses.end() || *found <= 0) return;
    show(int(found - bonuses.begin()), startPos);
    MoveLabel->color = lighterColor();
}

void PenaltyCalloutView::OnShowPenaltyCalloutSignal(int shown)
{
    stopRoutines();
    transform().setPosition(startPos);
    const auto firstLoss = std::ranges::find_if(bonuses, [](int bonus) { return bonus < 0; });
    const auto found = std::find(firstLoss, bonuses.end(), shown);
    show(found == bonuses.end() ? 0 : int(found - firstLoss), startPos);
}

} // namespace Pawnik
