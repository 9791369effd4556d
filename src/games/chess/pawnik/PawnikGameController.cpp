/*
 * Leads a round from the board's setup to the summary. Moves come in as signals: a step of the
 * king beyond his furthest square so far is scored as an advance, and any other move goes on the
 * undo stack. UpdateMovesCountSignal follows once the scoring is done, because the views then
 * redraw from the session and from their own counts. The moves left are counted here, the moves
 * since the king's last step in the session.
 */
#include "games/chess/pawnik/PawnikGameController.hpp"
#include "engine/base/Log.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/chess/pawnik/ChessPathBonusView.hpp"
#include "games/chess/pawnik/ChessScoreSummaryView.hpp"
#include "games/chess/pawnik/ChessTimerView.hpp"
#include "games/chess/pawnik/MovesBarView.hpp"
#include "games/chess/pawnik/PawnikGameGrid.hpp"
#include <climits>

using ChessPieceSignals::ChessPieceSelectedSignal;
using engine::Routine;
using engine::Vec3;

namespace Pawnik {

// ---- the scene begins

void PawnikGameController::created()
{
    GlobalContext::RegisterSignals(std::make_shared<PawnikSignalContext>());
    RoundController::created();
    game = GameSession::continueOrBegin<PawnikGameSession>();
}

void PawnikGameController::started()
{
    GlobalContext::BindSignals(*this);
    if (!wasHelpSeen()) viewHelp(true);
    // Waits inside for the help to close, if it was opened just now.
    start(BeginGame(1));
}

void PawnikGameController::readGameType()
{
    // Outside a match GameType keeps the value it has.
    if (!MultiplayerModel::IsMatchInProgress()) return;
    GameType = int(GameTypeEnum::Default);
    const Texts rules = MultiplayerModel::GetMatchRules();
    const std::string rule = Tools::getString("gameType", rules, "Default");
    if (rule == "Default") return;
    // INT_MIN marks a rule that is neither a known name nor a number; GameType then stays Default,
    // as set above.
    const int number =
        rule == "NoMoveBonus" ? int(GameTypeEnum::NoMoveBonus) : Tools::getInt("gameType", rules, INT_MIN);
    if (number == INT_MIN) return engine::Log::warning("The rule 'gameType' can't be read: {0}", rule);
    GameType = number;
}

// ---- a round

void PawnikGameController::openBoard()
{
    const bool hasCounters = GameType != int(GameTypeEnum::Default) && GameType != int(GameTypeEnum::NoMoveBonus);
    for (engine::SceneObject* view : {&movesBarView->object(), &pathBonusView->object(), moveCounter.get()})
        view->setActive(hasCounters);
    inputPause(true);
    timerPause();
    gameGrid->Reset();
    gameGrid->SetupGrid(game);
    setRoundTime(game->roundTimeDefault);
    resetRound();
    game->gameType = GameType;
    // Comes before showTotalMoves(), which reads the tiers.
    game->InitializeMoveTiers(GameType);
    kingsFurthestIndex = prevKingMovePoints = advancesInARow = 0;
    // Five moves for each unit of path length: 12 gives 60. Read after SetupGrid(), so that it is
    // this round's path.
    movesRemaining = 5 * gameGrid->pathLength;
    clearUndo();
    movesBarView->showTotalMoves(*game);
    // Handed over directly, ahead of the signal below: without a session the view ignores the
    // count.
    pathBonusView->SetSession(game);
    GlobalContext::Invoke<UpdateMovesCountSignal>(movesRemaining);
    audioModel->ResumeMusic(true);
}

Routine PawnikGameController::BeginGame(float delay)
{
    openBoard();
    while (helpView->isVisible()) co_await engine::frame();
    // Not awaited, so the path appears while the delay runs; the round begins after the delay,
    // whether or not this routine is done.
    gameGrid->start(gameGrid->RevealPath());
    co_await engine::seconds(delay);
    GlobalContext::Invoke<UpdateMovesCountSignal>(movesRemaining);
    GlobalContext::Invoke<SessionInitializedSignal>(game);
    beginRound();
}

void PawnikGameController::OnChessPieceSelectedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>&)
{
    if (piece) audioModel->Play(audioModel->stackSelect);
}

// ---- steps

void PawnikGameController::OnChessPieceMovedSignal(const Ref<ChessPiece>& piece, GridPosition previousGridPosition, int,
                                                   int)
{
    AudioModel::TriggerImpact(AudioModel::Impact::Light);
    audioModel->Play(audioModel->playerCheckPlaced);
    if (gameEnded) return; // a run that was begun in time counts to its end
    // A king who goes back, or returns to a square he has reached before, makes an ordinary move.
    if (piece->Type() == ChessPieceEnum::King && gameGrid->kingsPathIndex > kingsFurthestIndex)
        kingAdvanced(*piece);
    else
        pieceMoved(*piece, previousGridPosition);
    movesBarView->showTotalMoves(*game);
    GlobalContext::Invoke<UpdateMovesCountSignal>(--movesRemaining);
}

void PawnikGameController::kingAdvanced(ChessPiece& king)
{
    constexpr float popupHeight = 40;
    // Nothing before an advance can be taken back.
    clearUndo();
    kingsFurthestIndex = gameGrid->kingsPathIndex;
    // The count is read first, as it stood before the step was scored.
    const int movesBetween = game->movesSinceLastKingMove, points = game->ScoreKingAdvanced();
    GlobalContext::Invoke<KingAdvancedSignal>(engine::Ref(king));
    const Vec3 place = king.transform().position();
    // The cast is unchecked: the timer view of this scene must be a ChessTimerView.
    static_cast<ChessTimerView&>(*timerView)
        .SetScoreForKingMove(game->score, place + Vec3(0, popupHeight, 0), movesBetween);
    // With a table of 50, 20, a step for 20 followed at once by one for 50 sends 70.
    if (points == game->kingMovesBonus.front())
        GlobalContext::Invoke<ShowMoveCalloutSignal>(points + prevKingMovePoints);
    prevKingMovePoints = points;

    gameGrid->burstAt(place);
    // Steps with no move between them raise the index of the sound: 0 for the first, 1 for the
    // second.
    advancesInARow = movesBetween ? 1 : advancesInARow + 1;
    audioModel->Play(audioModel->advance, advancesInARow - 1);
}

void PawnikGameController::pieceMoved(ChessPiece& piece, GridPosition from)
{
    game->countMoves(1);
    UndoMoves.push_back({piece, from});
    undoButton->isInteractable = isInPlay();
    const int penalty = game->ScorePieceMoved();
    if (penalty < 0 && piece.Type() != ChessPieceEnum::King) GlobalContext::Invoke<ShowPenaltyCalloutSignal>(penalty);
    // Such a move breaks the row, so the next perfect step isn't paired with an older one.
    prevKingMovePoints = 0;
    timerView->setScore(game->score, true, piece.transform().position(), GameTimerView::ScoreDeltaStyle::FloatUp);
}

// ---- undo

void PawnikGameController::clearUndo()
{
    UndoMoves.clear();
    undoButton->isInteractable = false;
}

void PawnikGameController::UndoLastMove()
{
    if (UndoMoves.empty() || !isInputActive() || gameGrid->isBusy()) return;
    // A copy, since pop_back() destroys the element.
    const PawnikMove move = UndoMoves.back();
    UndoMoves.pop_back();
    undoButton->isInteractable = !UndoMoves.empty();
    gameGrid->deselect();
    gameGrid->cancelDrag();
    // Stays set until UndoMoveAnim() ends.
    gameGrid->isUndoing = true;
    start(UndoMoveAnim(move));
    // Given back at once, whereas the session's count since the last step goes down when the piece
    // lands.
    GlobalContext::Invoke<UpdateMovesCountSignal>(++movesRemaining);
}

// Takes the move by value, since the coroutine runs on after UndoLastMove() has returned.
Routine PawnikGameController::UndoMoveAnim(PawnikMove move)
{
    constexpr float pause = 0.1f;
    const Ref<ChessPiece> piece = move.Piece;
    audioModel->Play(audioModel->undo);
    GlobalContext::Invoke<ChessPieceSelectedSignal>(piece, nullptr);
    gameGrid->ShowGlowAt(piece->gridPosition, nullptr, 0, true, 0);
    co_await engine::seconds(pause);
    gameGrid->ShowGlowAt(move.PreviousPosition, nullptr, 0, true, 0);
    const auto landed = [this, piece](GridPosition) {
        // This signal raises the count in ChessPathBonusView, and the session's is lowered below,
        // both before UpdateMovesCountSignal has the views redraw from them.
        GlobalContext::Invoke<ChessPieceSignals::ChessPieceMoveUndoneSignal>(piece);
        GlobalContext::Invoke<ChessPieceSelectedSignal>(nullptr, piece);
        AudioModel::TriggerImpact(AudioModel::Impact::Light);
        audioModel->Play(audioModel->playerCheckPlaced);
        game->movesSinceLastKingMove--;
        GlobalContext::Invoke<UpdateMovesCountSignal>(movesRemaining); // now the king's next step pays more
    };
    co_await gameGrid->MoveToGridPos(piece, move.PreviousPosition, pause, landed);
    co_await engine::seconds(pause);
    gameGrid->ResetGlows();
    gameGrid->isUndoing = false;
}

// ---- the end

void PawnikGameController::OnPathCompleteSignal()
{
    constexpr float starDelay = 1;
    endSoon(Reason::Complete, starDelay);
}

bool PawnikGameController::mustPlayOut() const { return gameGrid->isMoving(); }
bool PawnikGameController::isMoveUnderWay() const { return gameGrid->isBusy(); }

// On completion the base's part is put off until showStarBanner() runs it; for other reasons it is
// done here.
void PawnikGameController::playEnds(Reason reason)
{
    gameGrid->cancelDrag();
    gameGrid->deselect();
    if (reason != Reason::Complete) {
        RoundController::playEnds(reason);
        audioModel->Play(audioModel->timesUp);
        return;
    }
    audioModel->Play(audioModel->star);
    gameGrid->celebrate();
    start(showStarBanner());
}

Routine PawnikGameController::showStarBanner()
{
    constexpr float delay = 0.3f; // a look at the star first
    co_await engine::seconds(delay);
    RoundController::playEnds(Reason::Complete);
    confetti->setActive(true);
}

void PawnikGameController::roundEnds(Reason reason)
{
    RoundController::roundEnds(reason);
    // Time and moves left are paid just for a completed path.
    if (reason != Reason::Complete) return;
    game->ScoreTimeBonus(timeNow);
    game->ScoreMovesBonus(movesRemaining);
}

void PawnikGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    // The view must be a ChessScoreSummaryView, as the cast is unchecked. Show() takes both
    // bonuses off the score for its plain figure: 1000 with 200 and 150 shows 650.
    static_cast<ChessScoreSummaryView&>(*scoreSummaryView)
        .Show(this, reason, score, engine::roundedInt(game->timeBonus), engine::roundedInt(game->movesBonus),
              best.allTime, best.today);
}

// "Play again" only lets it pause: the new round resumes it.
void PawnikGameController::musicStopped(bool isLeaving)
{
    if (isLeaving) audioModel->StopMusic(false);
}

void PawnikGameController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    values("movesRemaining", movesRemaining);
    values("undos", int(UndoMoves.size()));
}

} // namespace Pawnik
