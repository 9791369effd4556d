// The signals of the walk to the star.
#pragma once
#include "core/signals/SignalContextCommon.hpp"
#include "games/chess/board/ChessPieceSignals.hpp"
#include <memory>

namespace Pawnik {

class PawnikGameSession;

struct UpdateMovesCountSignal : Signal<int> {};                                  // moves left in the budget
struct KingAdvancedSignal : Signal<engine::Ref<ChessPiece>> {};                  // further than ever in this match
struct PathCompletedSignal : Signal<> {};                                        // the king has reached the star
struct SessionInitializedSignal : Signal<std::shared_ptr<PawnikGameSession>> {}; // a match begins
struct ShowMoveCalloutSignal : Signal<int> {};                                   // points of the last two steps
struct ShowPenaltyCalloutSignal : Signal<int> {};                                // points lost

class PawnikSignalContext : public SignalContextCommon {
public:
    void OnRegister() override
    {
        SignalContextCommon::OnRegister();
        RegisterSignal<ChessPieceSignals::ChessPieceSelectedSignal>();
        RegisterSignal<UpdateMovesCountSignal>();
        RegisterSignal<ChessPieceSignals::ChessPieceMovedSignal>();
        RegisterSignal<ChessPieceSignals::ChessPieceMoveUndoneSignal>();
        RegisterSignal<KingAdvancedSignal>();
        RegisterSignal<PathCompletedSignal>();
        RegisterSignal<SessionInitializedSignal>();
        RegisterSignal<ShowMoveCalloutSignal>();
        RegisterSignal<ShowPenaltyCalloutSignal>();
    }
};

} // namespace Pawnik
