// One duel: whose turn it is, what a move brings, and how it is taken back.
#pragma once
#include "core/signals/GlobalContext.hpp"
#include "frame/round/RoundController.hpp"
#include "games/chess/ChessAudioModel.hpp"
#include "games/chess/rookdash/RookdashGameSession.hpp"
#include "games/chess/rookdash/RookdashOpponent.hpp"
#include "games/chess/rookdash/RookdashSignals.hpp"
#include "games/chess/rookdash/UndoSnapshot.hpp"
#include <array>

class ChessMoveIndicatorArrow;
class ValidMoveFxView;

namespace Rookdash {

class RookdashGameController : public RoundController {
public:
    template <class T> using Ref = engine::Ref<T>;

    // What the scene wires.
    Ref<ChessAudioModel> audioModel;
    Ref<RookdashGameGrid> gameGrid;
    Ref<RookdashOpponent> opponent;
    Ref<engine::Button> undoButton;
    Ref<engine::SceneObject> nextBoardButton;   // optional: for tuning, as the next one
    Ref<engine::Label> debugLabel;              // tells what the computer is up to
    Ref<engine::RectTransform> selectedPieceFx; // frames the chosen man
    Ref<ChessMoveIndicatorArrow> nextMoveArrow; // whom the computer will strike next
    Ref<engine::SceneObject> mateGlow;          // under the king who is mated
    Ref<engine::SceneObject> confetti;

    int turnActionCount = 1; // of a turn, for both sides; what the computer may do stands in RookdashOpponent

    bool awaitsMove() const { return isInputActive() && turnActionInProgress; }
    void RequestUndoMove() { isUndoRequested = true; } // done as soon as the player's move is awaited
    void NextBoard() { startNewGame(); }
    void requestPauseGame() override;
    void requestUnpauseGame() override { GlobalContext::Invoke<ResumeGameSignal>(); }
    void appPaused() override;
    void appResumed() override;
    int scoreIfEnded() const override;
    bool canTimeout() const override { return !mustPlayOut() || isMoveIllegal; } // which stopTurns takes back

    // What it hears from the board, and from whoever pauses or ends the round.
    void OnChessPieceSelectedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>& wasSelected);
    void OnRookdashPieceMovedSignal(const ChessMove& chessMove);
    void OnChessPieceCapturedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>& capturedByPiece);
    void OnPauseGameSignal() { RoundController::requestPauseGame(); }
    void OnResumeGameSignal();
    void OnEndGameSignal() { confirmEndGame(2); } // by the player

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void update() override;
    void destroyed() override { GlobalContext::UnbindSignals(*this); }

    std::shared_ptr<GameSession> session() const override { return game; }
    // The settings' names are those of another title: each keeps them in a file of its own.
    const char* highScoreKey() const override { return "HIGHSCORE_sweeper"; }
    const char* todayKey() const override { return "Sweeper_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_rookdash"; }
    void newRound() override { match = start(BeginGame(0)); }
    bool isMoveUnderWay() const override;
    bool mustPlayOut() const override;
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    Analytics::Properties gameDoneProperties(int score) const override;
    RoundAudioModel* sounds() const override { return audioModel.get(); }
    bool asksInSilence() const override { return true; }

private:
    // What the turn loop does after an action.
    enum class Next { Action, Turn, End };

    void GetGameParameters();
    engine::Routine BeginGame(float delay);
    void openBoard();
    void stopTurns();
    engine::Routine takeTurns();
    engine::Routine takePlayerAction();
    engine::Routine takeComputerAction();
    engine::Routine takeBackIllegalMove();
    Next finishAction(ChessTeamEnum team, CheckState king);
    void winByMate();

    CheckState GetIsTeamInCheck(ChessTeamEnum team);
    void SetKingInCheck(ChessTeamEnum team, bool isInCheck);
    void showNextCapture();
    void hideNextCapture();
    void showScore(const ChessPiece* at);
    engine::Routine showScoreAfterCallout();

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

    ListenTo<PauseGameSignal, &RookdashGameController::OnPauseGameSignal> pause{this};
    ListenTo<RequestEndGameSignal, &RookdashGameController::requestEndGame> requestEnd{this};
    ListenTo<ResumeGameSignal, &RookdashGameController::OnResumeGameSignal> resume{this};
    ListenTo<EndGameSignal, &RookdashGameController::OnEndGameSignal> end{this};

    std::shared_ptr<RookdashGameSession> game;
    std::optional<ChessCaptureMove> nextMoveArrowChessMove; // what the arrow shows
    std::array<bool, 2> hasCheck{};                         // by side: it gives check to the other one's king
    std::optional<ChessMove> computerGetOutOfCheckMove;
    std::vector<UndoSnapshot> undoStack;             // the top one is the position on the board
    std::vector<Ref<ValidMoveFxView>> validMovesXFx; // of the chosen man
    int currentMovesThreshold = 0;                   // the band of moves that can be taken back
    bool playerCapturedThisTurn = false;
    bool turnActionInProgress = false; // the player's move is awaited
    bool isUndoRequested = false;
    bool isMoveIllegal = false; // it still stands, and is about to be taken back
    engine::RoutineHandle match;
};

} // namespace Rookdash
