// Cheers for quick steps, and sighs for late moves. They speak in matches of the type "NoMoveBonus", and are silent for
// the rest of the scene once another match has begun.
#pragma once
#include "games/chess/ChessCallout.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"

namespace Pawnik {

class PawnikCallout : public ChessCallout {
public:
    void OnSessionInitializedSignal(const std::shared_ptr<PawnikGameSession>& session);

protected:
    void created() override;

    std::vector<int> bonuses; // what the king's steps pay, by the moves between: each has a text of its own
    engine::Vec3 startPos{0};

private:
    engine::Routine fallSilent();
    ListenTo<SessionInitializedSignal, &PawnikCallout::OnSessionInitializedSignal> initialized{this};
};

class MoveCalloutView : public PawnikCallout {
public:
    engine::Ref<engine::Label> MoveLabel;

    void OnShowMoveCalloutSignal(int shown); // the points of two steps in a row

private:
    ListenTo<ShowMoveCalloutSignal, &MoveCalloutView::OnShowMoveCalloutSignal> raised{this};
};

class PenaltyCalloutView : public PawnikCallout {
public:
    void OnShowPenaltyCalloutSignal(int shown);

private:
    ListenTo<ShowPenaltyCalloutSignal, &PenaltyCalloutView::OnShowPenaltyCalloutSignal> raised{this};
};

} // namespace Pawnik
