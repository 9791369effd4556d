// The signals of the duel.
#pragma once
#include "core/signals/SignalContextCommon.hpp"
#include "games/chess/rookdash/ChessMove.hpp"
#include <memory>

namespace Rookdash {

class RookdashGameSession;

struct ShowIndexedCalloutSignal : Signal<int, float, engine::Vec3> {}; // which text, the points, where in the world
struct SessionInitializedSignal : Signal<std::shared_ptr<RookdashGameSession>> {}; // a match begins
struct RookdashPieceMovedSignal : Signal<ChessCaptureMove> {};                     // either side's
struct KingPutInCheckSignal : Signal<engine::Ref<ChessPiece>> {};
struct StartTurnSignal : Signal<ChessTeamEnum> {};
struct EndTurnSignal : Signal<> {};
struct ConsumeTurnActionSignal : Signal<int> {}; // before the session counts it
struct UpdateTurnIndicatorSignal : Signal<> {};  // a move was taken back

class RookdashSignals : public SignalContextCommon {
public:
    void OnRegister() override
    {
        SignalContextCommon::OnRegister();
        RegisterSignal<ShowIndexedCalloutSignal>();
        RegisterSignal<SessionInitializedSignal>();
        RegisterSignal<ChessPieceSignals::ChessPieceSelectedSignal>();
        RegisterSignal<ChessPieceSignals::ChessPieceMoveUndoneSignal>();
        RegisterSignal<ChessPieceSignals::ChessPieceCapturedSignal>();
        RegisterSignal<RookdashPieceMovedSignal>();
        RegisterSignal<KingPutInCheckSignal>();
        RegisterSignal<StartTurnSignal>();
        RegisterSignal<EndTurnSignal>();
        RegisterSignal<ConsumeTurnActionSignal>();
        RegisterSignal<UpdateTurnIndicatorSignal>();
    }
};

} // namespace Rookdash
