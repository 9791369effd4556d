// One walk to the star: what each step brings, how it is taken back, and how the round ends.
#pragma once
#include "core/signals/GlobalContext.hpp"
#include "frame/round/RoundController.hpp"
#include "games/chess/ChessAudioModel.hpp"
#include "games/chess/pawnik/PawnikGameSession.hpp"
#include "games/chess/pawnik/PawnikSignals.hpp"

namespace engine {
class Button;
}

namespace Pawnik {

class ChessPathBonusView;
class MovesBarView;
class PawnikGameGrid;

class PawnikGameController : public RoundController {
public:
    template <class T> using Ref = engine::Ref<T>;

    // What the scene wires.
    Ref<PawnikGameGrid> gameGrid;
    Ref<ChessAudioModel> audioModel;
    Ref<engine::Button> undoButton;
    Ref<engine::SceneObject> confetti;
    Ref<MovesBarView> movesBarView; // the counters: only for types that have no name
    Ref<ChessPathBonusView> pathBonusView;
    Ref<engine::SceneObject> moveCounter;

    int GameType = int(GameTypeEnum::Default);
    void readGameType(); // from the match's rules, by name or by number; outside a match it stays as it is

    void UndoLastMove();
    void NextBoard() { startNewGame(); }

    // What it hears from the board.
    void OnChessPieceSelectedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>& wasSelected);
    void OnChessPieceMovedSignal(const Ref<ChessPiece>& piece, GridPosition previousGridPosition, int moveIndex,
                                 int numMoves);
    void OnPathCompleteSignal();

    void describe(engine::Description& values) const override;

protected:
    void created() override;
    void started() override;
    void destroyed() override { GlobalContext::UnbindSignals(*this); }

    std::shared_ptr<GameSession> session() const override { return game; }
    // Named as in the duel, after another title: each keeps them in a file of its own.
    const char* highScoreKey() const override { return "HIGHSCORE_sweeper"; }
    const char* todayKey() const override { return "Sweeper_TopScoreToday"; }
    const char* helpSeenKey() const override { return "FTUE_seen_pawnik"; }
    void newRound() override { start(BeginGame(0)); }
    bool isMoveUnderWay() const override;
    bool mustPlayOut() const override; // a run might reach the star
    void playEnds(Reason reason) override;
    void roundEnds(Reason reason) override;
    void showSummary(Reason reason, int score, const BestScores& best) override;
    RoundAudioModel* sounds() const override { return audioModel.get(); }
    bool asksInSilence() const override { return true; }
    void musicStopped(bool) override;

private:
    struct PawnikMove {
        Ref<ChessPiece> Piece;
        GridPosition PreviousPosition;
    };

    engine::Routine BeginGame(float delay);
    void openBoard();
    void kingAdvanced(ChessPiece& king);
    void pieceMoved(ChessPiece& piece, GridPosition from);
    void clearUndo();
    engine::Routine UndoMoveAnim(PawnikMove move);
    engine::Routine showStarBanner();

    ListenTo<ChessPieceSignals::ChessPieceSelectedSignal, &PawnikGameController::OnChessPieceSelectedSignal> selected{
        this};
    ListenTo<ChessPieceSignals::ChessPieceMovedSignal, &PawnikGameController::OnChessPieceMovedSignal> moved{this};
    ListenTo<PathCompletedSignal, &PawnikGameController::OnPathCompleteSignal> completed{this};

    std::shared_ptr<PawnikGameSession> game;
    std::vector<PawnikMove> UndoMoves;
    int kingsFurthestIndex = 0;
    int movesRemaining = 0;     // in the budget; below 0 it ends nothing
    int prevKingMovePoints = 0; // of his last step, if nothing came between
    int advancesInARow = 0;
};

} // namespace Pawnik
