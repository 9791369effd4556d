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
    virtual void listPoints(const std::vector<int>& kingMovesBonus) = 0; // that it has a text for, one each

    engine::Vec3 startPos{0};

private:
    engine::Routine fallSilent();
    ListenTo<SessionInitializedSignal, &PawnikCallout::OnSessionInitializedSignal> initialized{this};
};

class MoveCalloutView : public PawnikCallout {
public:
    engine::Ref<engine::Label> MoveLabel;

    void OnShowMoveCalloutSignal(int points);

protected:
    void listPoints(const std::vector<int>& kingMovesBonus) override;

private:
    ListenTo<ShowMoveCalloutSignal, &MoveCalloutView::OnShowMoveCalloutSignal> raised{this};
    std::vector<int> movePoints; // of two steps in a row, the second one a perfect one
};

class PenaltyCalloutView : public PawnikCallout {
public:
    void OnShowPenaltyCalloutSignal(int points);

protected:
    void listPoints(const std::vector<int>& kingMovesBonus) override;

private:
    ListenTo<ShowPenaltyCalloutSignal, &PenaltyCalloutView::OnShowPenaltyCalloutSignal> raised{this};
    std::vector<int> penaltyPoints;
};

} // namespace Pawnik
