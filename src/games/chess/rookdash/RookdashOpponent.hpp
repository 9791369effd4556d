// The computer's side of a duel. It never looks ahead: it gets out of check, else strikes, else brings in a new man,
// who sleeps for a while before he takes part. What it thinks about check holds for both sides.
#pragma once
#include "engine/scene/Component.hpp"
#include "games/chess/ChessAudioModel.hpp"
#include "games/chess/rookdash/ChessMove.hpp"
#include <optional>
#include <vector>

class SpawnFxView;

namespace Rookdash {

class RookdashGameGrid;

enum class CheckState : int { NoCheck, Check, CheckMate };

// How a king stands, and how he gets out of a check.
struct Standing {
    CheckState state = CheckState::NoCheck;
    std::optional<ChessMove> wayOut = {};
    const char* means = ""; // "Capture", "Block" or "Move"
};

class RookdashOpponent : public engine::Component {
public:
    template <class T> using Ref = engine::Ref<T>;
    using Moves = std::vector<ChessMove>;
    using Way = std::optional<ChessMove>;

    Ref<RookdashGameGrid> gameGrid;
    Ref<ChessAudioModel> audioModel;
    bool isComputerConservative = true; // takes nothing that costs it more
    int numTurnActionsToSpawn = 1;      // steps that a new man sleeps
    int maxSpawners = 1;                // most sleeping at once

    // ---- thinking

    Standing GetStanding(ChessTeamEnum team) const; // a side without a king is mated
    // The best trade. `includeActiveNextTurn`: also by men who wake before the computer's next action.
    std::optional<ChessCaptureMove> TryGetCaptureMove(bool includeActiveNextTurn) const;
    bool IsKingInCheckAfter(const ChessMove& move, ChessTeamEnum kingsTeam) const;
    bool IsPieceInDangerAfter(const ChessMove& move) const;

    // ---- sleeping men

    bool IsPieceSpawning(const ChessPiece& piece) const { return find(piece) != spawningPieces.end(); }
    int spawnActionsOf(const ChessPiece& piece) const; // steps until he wakes; 0: he is awake
    void PutToSleep(ChessPiece& piece, int actionsRemaining);
    void RemoveSpawningState(const ChessPiece& piece);
    void RemoveAllSpawningStates();
    engine::Routine AdvanceSpawning(); // before each of the computer's actions

    // ---- acting

    engine::Routine Strike();                            // or a new man, or nothing
    engine::Routine AnimateComputerMove(ChessMove move); // shows it and makes it

private:
    struct SpawningPiece {
        Ref<ChessPiece> piece;
        int spawningActionsRemaining;
        Ref<SpawnFxView> spawningFx;
    };

    using SpawningPieces = std::vector<SpawningPiece>;

    SpawningPieces::const_iterator find(const ChessPiece& piece) const; // the end: he doesn't sleep
    Way TryGetOutOfCheckWithCapture(const Moves& checkMoves) const;
    Way TryGetOutOfCheckWithBlock(const Moves& checkMoves) const;
    Way TryGetOutOfCheckWithMove(const Moves& checkMoves) const;
    bool isSafe(const ChessMove& move) const; // for the mover's own king
    bool takesPart(const ChessPiece& piece, bool includeActiveNextTurn) const;
    bool isWorthIt(const ChessCaptureMove& capture) const;
    engine::Routine SpawnIn(GridPosition cell, ChessPieceEnum type);
    float progressOf(int actionsRemaining) const;

    SpawningPieces spawningPieces;
};

} // namespace Rookdash
