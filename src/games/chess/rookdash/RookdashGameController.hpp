// One duel: whose turn it is, what a move brings, and how it is taken back.
#pragma once
#include "games/chess/rookdash/RookdashOpponent.hpp"
#include "games/chess/rookdash/RookdashRoundController.hpp"
#include "games/chess/rookdash/RookdashSignals.hpp"
#include "games/chess/rookdash/UndoSnapshot.hpp"
#include <array>
#include <unordered_map>

class ChessMoveIndicatorArrow;
class ValidMoveFxView;

namespace Rookdash {

class RookdashGameController : public RookdashRoundController {
public:
    Ref<RookdashGameGrid> gameGrid;
    Ref<RookdashOpponent> opponent;
    Ref<engine::Button> undoButton;
    Ref<engine::SceneObject> nextBoardButton, debugLabel; // optional: for tuning
    Ref<engine::RectTransform> selectedPieceFx;           // frames the chosen man
    Ref<ChessMoveIndicatorArrow> nextMoveArrow;           // whom the computer will strike next
    Ref<engine::SceneObject> mateGlow;                    // under the king who is mated
    Ref<engine::SceneObject> confetti;
    int turnActionCount = 1; // of a turn, for both sides

    void NextBoard() override;
    void RequestUndoMove() { isUndoRequested = true; } // done as soon as the player's move is awaited
    bool awaitsMove() const { return isInputActive() && turnActionInProgress; }
    bool IsPieceSpawning(const ChessPiece& piece) const { return opponent->IsPieceSpawning(piece); }
    int spawnActionsOf(const ChessPiece& piece) const { return opponent->spawnActionsOf(piece); }

    void OnChessPieceSelectedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>& wasSelected);
    void OnRookdashPieceMovedSignal(const ChessMove& chessMove);
    void OnChessPieceCapturedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>& capturedByPiece);

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;
    void playEnds() override;
    Analytics::Properties gameDoneProperties() const override;

private:
    // What the turn loop does after an action.
    enum class Next { Action, Turn, End };

    void GetGameParameters();
    engine::Routine BeginGame(float delay);
    void openBoard();
    engine::Routine takeTurns();
    engine::Routine takePlayerAction();
    engine::Routine takeComputerAction();
    engine::Routine takeBackIllegalMove();
    Next finishAction(ChessTeamEnum team, CheckState king);
    void winByMate();

    CheckState GetIsTeamInCheck(ChessTeamEnum team, std::optional<ChessMove>* wayOut = nullptr);
    void SetKingInCheck(ChessTeamEnum team, bool isInCheck);
    void showNextCapture();
    void hideNextCapture();
    void showScore(const ChessPiece* at);

    void markTargets(ChessPiece& piece);
    void tryTarget(ChessPiece& piece, GridPosition cell, ValidMoveFxView& marker);
    void clearTargets();

    void TakeUndoSnapshot();
    bool UndoLastMove(); // false: there is nothing to take back
    void restore(const UndoSnapshot& snapshot);

    ListenTo<ChessPieceSignals::ChessPieceSelectedSignal, &RookdashGameController::OnChessPieceSelectedSignal> selected{
        this};
    ListenTo<RookdashPieceMovedSignal, &RookdashGameController::OnRookdashPieceMovedSignal> moved{this};
    ListenTo<ChessPieceSignals::ChessPieceCapturedSignal, &RookdashGameController::OnChessPieceCapturedSignal> captured{
        this};

    std::array<bool, 2> hasCheck{};              // by side: it gives check to the other one's king
    std::optional<ChessCaptureMove> nextCapture; // what the arrow shows
    std::optional<ChessMove> computerGetOutOfCheckMove;
    std::vector<UndoSnapshot> undoStack; // the top one is the position on the board
    std::unordered_map<GridPosition, Ref<ValidMoveFxView>> validMovesXFx;
    int currentMovesThreshold = 0; // the band of moves that can be taken back
    bool playerCapturedThisTurn = false;
    bool turnActionInProgress = false; // the player's move is awaited
    bool isUndoRequested = false;
    engine::RoutineHandle match;
};

} // namespace Rookdash
