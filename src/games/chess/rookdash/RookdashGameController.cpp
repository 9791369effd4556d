/*
 * Runs a round of chess against the computer, from the board's set-up to the summary. BeginGame
 * opens the board, waits for the help to close and goes on into takeTurns, a routine that
 * alternates the sides until a mate or until stopTurns cuts it off. Moves arrive as signals: the
 * handlers score them and clear turnActionInProgress, which the waiting routine looks at each
 * frame. After each action both kings' standing decides how play goes on. Undo works on a stack of
 * snapshots whose top, while the player is to move, is the present position.
 */
#include "games/chess/rookdash/RookdashGameController.hpp"
#include "core/chance/RandomSequence.hpp"
#include "core/helpers/Extensions.hpp"
#include "engine/base/Log.hpp"
#include "engine/ui/Widgets.hpp"
#include "frame/session/MultiplayerModel.hpp"
#include "games/chess/ChessCallout.hpp"
#include "games/chess/board/ChessMoveIndicatorArrow.hpp"
#include "games/chess/board/ChessPieceSpawner.hpp"
#include "games/chess/board/ValidMoveFxView.hpp"
#include "games/chess/rookdash/RookdashGameGrid.hpp"
#include "games/chess/rookdash/RookdashScoreSummaryView.hpp"

using engine::Log;
using engine::Routine;
using engine::Vec3;

namespace Rookdash {

using enum ChessTeamEnum;

namespace {

constexpr float mateDelay = 2;          // between the mate and the summary
constexpr float illegalMoveTime = 0.3f; // that a move stands which leaves the own king in check

// A rule that is missing or can't be read leaves the value as it is.
template <class T> void readRule(const Texts& rules, const char* key, T& value)
{
    const auto rule = rules.find(key);
    if (rule == rules.end()) return;
    // Asked twice with different fallbacks: "3" gives 3 both times and is taken, while unreadable
    // text gives 0 and then 1.
    const T read = Extensions::get(rules, key, T(0));
    if (read != Extensions::get(rules, key, T(1))) // what can't be read is what was offered instead
        return Log::warning("The rule '{0}' can't be read: {1}", key, rule->second);
    value = read;
    Log::info("{0}:{1}", key, rule->second);
}

} // namespace

// ---- the scene begins

void RookdashGameController::created()
{
    // The signals must exist before anything binds to them, which this controller does in started.
    GlobalContext::RegisterSignals(std::make_shared<RookdashSignals>());
    RoundController::created();
    game = GameSession::continueOrBegin<RookdashGameSession>();
    Extensions::Deactivate(nextBoardButton);
    Extensions::Deactivate(debugLabel);
}

void RookdashGameController::started()
{
    GlobalContext::BindSignals(*this);
    // The help opens before BeginGame starts, since that routine looks at once whether the help is
    // visible and waits for it.
    if (!wasHelpSeen()) viewHelp(true);
    match = start(BeginGame(1));
}

void RookdashGameController::update()
{
    RoundController::update();
    // One snapshot isn't enough: the top one is the position on the board, and the one below it is
    // where an undo goes.
    undoButton->isInteractable = isInPlay() && undoStack.size() > 1;
    if (debugLabel && debugLabel->isActiveAndEnabled())
        debugLabel->text = fmt::format("SPAWNERS: {0}\nSPAWN TIME: {1}\nAGGRO: {2}\nUNDOS: {3}\nCOUNT: {4}",
                                       opponent->maxSpawners, opponent->numTurnActionsToSpawn,
                                       !opponent->isComputerConservative, undoStack.size(), gameGrid->SpawnerCount());
}

// ---- a match

void RookdashGameController::GetGameParameters()
{
    if (!MultiplayerModel::IsMatchInProgress()) {
        if (!RandomSequence::Seed) RandomSequence::GenerateTourneySeed(); // else every program would begin alike
        return;
    }
    const Texts rules = MultiplayerModel::GetMatchRules();
    readRule(rules, "spawnTime", opponent->numTurnActionsToSpawn);
    readRule(rules, "spawners", opponent->maxSpawners);
    if (!rules.contains("isConservative")) Log::info("Could not find rule for 'isConservative'");
    readRule(rules, "isConservative", opponent->isComputerConservative);
    opponent->numTurnActionsToSpawn = std::max(1, opponent->numTurnActionsToSpawn); // else nobody ever wakes
    RandomSequence::GenerateTourneySeed(); // whatever was played before, opponents face the same board
}

// Puts board, clock and turn state back to the beginning. The rules and the random seed come
// first, because the set-up of the grid and the opponent depend on them. Input and clock are held
// here until the round begins.
void RookdashGameController::openBoard()
{
    GetGameParameters();
    opponent->RemoveAllSpawningStates();
    inputPause(true);
    timerPause();
    setRoundTime(game->roundTimeDefault);
    resetRound();
    audioModel->ResumeMusic(true);
    gameGrid->Reset();
    gameGrid->SetupGrid();
    selectedPieceFx->setSize(gameGrid->cellSize);
    hideNextCapture();
    Extensions::Deactivate(mateGlow);
    undoStack.clear();
    currentMovesThreshold = 0;
    isUndoRequested = false;
    computerGetOutOfCheckMove.reset();
    game->currentTurnNumActions = game->numTurnActions = turnActionCount;
    game->currentTurnTeam = Player;
    // With no check remembered, the first one of the new round counts as new in SetKingInCheck.
    hasCheck = {};
    GlobalContext::Invoke<StartTurnSignal>(Player);
}

Routine RookdashGameController::BeginGame(float delay)
{
    openBoard();
    // Behind the help nobody would see the men pop up.
    if (!helpView->isVisible()) gameGrid->popUp();
    while (helpView->isVisible()) co_await engine::frame();
    co_await engine::seconds(delay);
    GlobalContext::Invoke<SessionInitializedSignal>(game);
    beginRound();
    // Awaited rather than started apart, so the one handle in match covers the whole round and
    // stopTurns can end it there.
    co_await takeTurns();
}

// ---- what comes between

void RookdashGameController::requestPauseGame()
{
    if (mayInterrupt()) GlobalContext::Invoke<PauseGameSignal>();
}

void RookdashGameController::OnResumeGameSignal()
{
    if (isInPlay()) RoundController::requestUnpauseGame();
}

void RookdashGameController::appPaused()
{
    RoundController::appPaused();
    if (isInPlay() && wasLeftInPlay) GlobalContext::Invoke<PauseGameSignal>();
}

void RookdashGameController::appResumed()
{
    RoundController::appResumed();
    if (isInPlay() && wasLeftInPlay) musicResumed();
}

// ---- the end

bool RookdashGameController::isMoveUnderWay() const { return !turnActionInProgress || gameGrid->isMoving(); }

// The player's last move may be illegal, or the mate: it takes a frame to land, and one to be judged.
bool RookdashGameController::mustPlayOut() const { return game->currentTurnTeam == Player && isMoveUnderWay(); }

void RookdashGameController::playEnds(Reason reason)
{
    // The turns stop before the base class goes on, so no computer move or pending take-back comes
    // in between.
    stopTurns();
    RoundController::playEnds(reason);
    if (reason == Reason::Timeout) audioModel->Play(audioModel->timesUp);
}

void RookdashGameController::roundEnds(Reason reason)
{
    stopTurns();
    // The base score is recorded before the bonuses, because the summary shows it apart from them.
    // Only a mate of the computer earns the time bonus; the multiplier counts for each known
    // reason.
    game->RecordBaseScore();
    if (reason == Reason::Complete) game->ScoreTimeBonus(timeNow);
    if (reason != Reason::Unknown) game->ScoreMultiplierBonus();
    RoundController::roundEnds(reason);
}

int RookdashGameController::scoreIfEnded() const
{
    // Works out the product without touching the session, so it can be asked in the middle of a
    // round. The time bonus isn't in it.
    return engine::roundedInt(game->score * game->GetScoreMultiplier());
}

void RookdashGameController::showSummary(Reason reason, int score, const BestScores& best)
{
    scoreSummaryView->object().setActive(true);
    // The cast is unchecked: the scene has to put a RookdashScoreSummaryView into this field.
    static_cast<RookdashScoreSummaryView&>(*scoreSummaryView)
        .Show(this, reason, score, engine::roundedInt(game->timeBonus), engine::roundedInt(game->baseScore),
              game->GetScoreMultiplier(), best.allTime, best.today);
}

// Brings the round to rest wherever it stands. Both playEnds and roundEnds call it, so it has to
// bear being run twice.
void RookdashGameController::stopTurns()
{
    match.stop();
    // If the round ends while an illegal move is still on view, takeBackIllegalMove is cut off
    // before its undo, so that is made up for here. The exchange lets it happen only once.
    if (std::exchange(isMoveIllegal, false)) UndoLastMove();
    showScore(nullptr); // what would have come after a callout
    turnActionInProgress = false;
    gameGrid->cancelDrag();
    gameGrid->ResetGlows();
    gameGrid->deselect();
    for (ChessPiece* piece : gameGrid->GetChessPieces(Computer))
        if (opponent->IsPieceSpawning(*piece)) piece->settle(); // he may have been hopping
}

Analytics::Properties RookdashGameController::gameDoneProperties(int score) const
{
    return {{"num-start-pieces", gameGrid->NumStartPieces},
            {"total-moves", game->totalMoves},
            {"time-remaining", timeNow},
            {"multiplier", game->GetScoreMultiplier()},
            {"score", score}};
}

// ---- turns

Routine RookdashGameController::takeTurns()
{
    // One pass is one side's turn, with up to turnActionCount actions. Next::Action keeps the side
    // on while it has actions left, Next::Turn hands over to the other and Next::End leaves the
    // routine for good.
    for (;;) {
        const ChessTeamEnum team = game->currentTurnTeam;
        game->currentTurnNumActions = turnActionCount;
        GlobalContext::Invoke<StartTurnSignal>(team);
        for (Next next = Next::Action; next == Next::Action && game->currentTurnNumActions > 0;) {
            if (team == Player) {
                co_await takePlayerAction();
            } else {
                // Sleeping men come nearer to waking before the computer acts. One who wakes may
                // give check by that alone, and then the computer's turn ends without a move.
                co_await opponent->AdvanceSpawning();
                if (GetIsTeamInCheck(Player) == CheckState::Check) break; // it waits for the king to get away
                co_await takeComputerAction();
            }
            GlobalContext::Invoke<ConsumeTurnActionSignal>(1);
            game->currentTurnNumActions--;
            const CheckState king = GetIsTeamInCheck(Player);
            if (team == Player && king != CheckState::NoCheck)
                co_await takeBackIllegalMove();
            else
                next = finishAction(team, king);
            if (next == Next::End) co_return;
        }
        game->currentTurnTeam = otherTeam(team);
    }
}

// `king`: how the player's stands.
RookdashGameController::Next RookdashGameController::finishAction(ChessTeamEnum team, CheckState king)
{
    // Only the computer's actions get here with the player's king in check, as takeTurns takes
    // back a move of the player that leaves him so. The turn passes to the player, who must
    // answer.
    if (king == CheckState::Check) return Next::Turn;
    if (king == CheckState::CheckMate) {
        endSoon(Reason::NoMoves, mateDelay);
        return Next::End;
    }
    hideNextCapture();
    // Asked after either side's action, because the call also stores the way out that
    // takeComputerAction plays later.
    const CheckState computer = GetIsTeamInCheck(Computer);
    if (team == Player && computer == CheckState::CheckMate) {
        winByMate();
        return Next::End;
    }
    // A check ends the player's turn even with actions left, so the computer can answer before he
    // could take the king.
    if (team == Player && computer == CheckState::Check) return Next::Turn;
    // No check stands against the player, and none he has just given, so the arrow can announce
    // the computer's next capture.
    showNextCapture();
    if (const int band = game->GetMoveThresholdIndex(); band > currentMovesThreshold) {
        currentMovesThreshold = band; // what was played in an earlier one stays
        undoStack.clear();
    }
    return Next::Action;
}

// Waits, frame by frame, until OnRookdashPieceMovedSignal reports a move. Undo is carried out
// within this wait, so the board doesn't change under a running computer move.
Routine RookdashGameController::takePlayerAction()
{
    turnActionInProgress = true;
    playerCapturedThisTurn = false;
    // With an undo already asked for in the computer's turn, the top snapshot is still the one
    // from before the player's last move. Adding none makes the undo drop that one and restore the
    // one below.
    if (!isUndoRequested || undoStack.empty()) TakeUndoSnapshot(); // an illegal move needs somewhere to go back to
    while (turnActionInProgress) {
        if (std::exchange(isUndoRequested, false) && UndoLastMove()) audioModel->Play(audioModel->undo);
        co_await engine::frame();
    }
    // An action without a capture ends the chain. The flag is set by the capture handler and
    // cleared again by an undo.
    if (!playerCapturedThisTurn) game->BreakCaptureChain();
}

Routine RookdashGameController::takeComputerAction()
{
    // hasCheck is indexed by the side that gives check, so the Player entry says that the
    // computer's king is attacked. Only then is the stored way out played in place of a strike of
    // the opponent's choice.
    if (!hasCheck[int(Player)]) {
        co_await opponent->Strike();
    } else if (computerGetOutOfCheckMove) {
        SetKingInCheck(Computer, false);
        co_await opponent->AnimateComputerMove(*computerGetOutOfCheckMove);
    }
    hideNextCapture();
    computerGetOutOfCheckMove.reset();
}

Routine RookdashGameController::takeBackIllegalMove()
{
    // UndoLastMove drops the top snapshot and restores the one below. This one of the illegal
    // position is there to be dropped, which leaves the one taken before the move.
    TakeUndoSnapshot();
    // Set for the time of the wait, so stopTurns knows that a move is still to be taken back.
    isMoveIllegal = true;
    co_await engine::seconds(illegalMoveTime);
    isMoveIllegal = false;
    UndoLastMove();
    // Looked up after the undo, because restoring the board makes new men and an earlier pointer
    // would be stale.
    if (ChessPiece* king = gameGrid->GetKingPieceFor(Player)) king->shake();
    audioModel->Play(audioModel->noMove);
}

void RookdashGameController::winByMate()
{
    const ChessPiece* const king = gameGrid->GetKingPieceFor(Computer);
    // The points are added first, so that showScore already has them. If no king is found, the
    // score appears without a place and the glow is left out.
    game->ScoreCheckMate();
    showScore(king);
    if (king) Extensions::Activate(mateGlow)->transform().setPosition(king->transform().position());
    Extensions::Activate(confetti);
    endSoon(Reason::Complete, mateDelay);
}

// ---- check

CheckState RookdashGameController::GetIsTeamInCheck(ChessTeamEnum team)
{
    // More than a question: it updates the check flag and glow, may score and sound a new check,
    // and for the computer replaces the stored way out. tryTarget asks the opponent directly, so
    // that a move only considered does none of this.
    const Standing standing = opponent->GetStanding(team);
    SetKingInCheck(team, standing.state != CheckState::NoCheck);
    if (standing.wayOut) Log::info("Got out of check with {0}", standing.means);
    if (team == Computer) computerGetOutOfCheckMove = standing.wayOut;
    return standing.state;
}

void RookdashGameController::SetKingInCheck(ChessTeamEnum team, bool isInCheck)
{
    // Stored under the other team, the one that gives check. The old value tells a new check from
    // one that lasts, so signal, points and sound come once, while the glow is set on each call.
    const bool wasInCheck = std::exchange(hasCheck[std::size_t(otherTeam(team))], isInCheck);
    ChessPiece* const king = gameGrid->GetKingPieceFor(team);
    if (!king) return;
    if (isInCheck && !wasInCheck) {
        GlobalContext::Invoke<KingPutInCheckSignal>(engine::Ref(king));
        if (team == Computer) game->ScoreCheck(Player);
        audioModel->Play(audioModel->check);
    }
    king->SetCheckFx(isInCheck);
}

void RookdashGameController::showNextCapture()
{
    // Without a capture the arrow is left as it is, so callers hide the old one first, as
    // finishAction and UndoLastMove do.
    nextMoveArrowChessMove = opponent->TryGetCaptureMove(true);
    if (!nextMoveArrowChessMove) return;
    nextMoveArrow->object().setActive(true);
    nextMoveArrow->transform().setLastSibling();
    nextMoveArrow->Initialize(*nextMoveArrowChessMove->Piece,
                              *gameGrid->GetChessPieceAt(nextMoveArrowChessMove->ToPosition));
}

void RookdashGameController::hideNextCapture()
{
    nextMoveArrowChessMove.reset();
    nextMoveArrow->object().setActive(false);
}

// ---- what a move brings

void RookdashGameController::showScore(const ChessPiece* at)
{
    timerView->setScore(game->score, true, at ? at->transform().position() : Vec3(0));
}

Routine RookdashGameController::showScoreAfterCallout()
{
    // The total waits until the callout has had its time. The round may have ended meanwhile,
    // hence the question below.
    co_await engine::seconds(ChessCallout::holdTime);
    if (isInPlay()) showScore(nullptr);
}

void RookdashGameController::OnRookdashPieceMovedSignal(const ChessMove& chessMove)
{
    AudioModel::TriggerImpact(AudioModel::Impact::Light);
    audioModel->Play(audioModel->playerCheckPlaced);
    // The computer's moves get the sound and the light impact, but aren't counted and don't end a
    // player's action.
    if (!isInPlay() || game->currentTurnTeam == Computer) return;
    game->totalMoves++;
    if (nextMoveArrowChessMove && nextMoveArrowChessMove->ToPosition == chessMove.FromPosition)
        hideNextCapture(); // he got away
    ChessPiece& piece = *chessMove.Piece;
    // The player's pawns walk towards higher rows, and the last is rows - 1. The new queen is in
    // place before the action ends, so the check that follows is judged with her on the board.
    if (piece.Type() == ChessPieceEnum::Pawn && piece.gridPosition.row == gameGrid->rows - 1) {
        piece.SetType(ChessPieceEnum::Queen);
        game->ScorePawn2Queen();
        showScore(&piece);
        audioModel->Play(audioModel->promotion);
        gameGrid->burstAt(piece.transform().position());
    }
    // Lets takePlayerAction go on in a later frame, which then judges the position this move has
    // left.
    turnActionInProgress = false;
}

void RookdashGameController::OnChessPieceCapturedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>&)
{
    constexpr float rise = 50;
    // Kept before leaveBoard moves him, because the burst and the callout belong where he was
    // taken.
    const Vec3 place = piece->transform().position();
    opponent->RemoveSpawningState(*piece);
    piece->transform().setLastSibling();
    piece->leaveBoard(rise);
    gameGrid->burstAt(place);
    audioModel->Play(audioModel->playerCaptured);
    if (!isInPlay()) return;
    // A man lost by the player earns nothing and breaks the chain; what follows is for the
    // computer's men.
    if (piece->Team() == Player) return game->BreakCaptureChain();

    playerCapturedThisTurn = true;
    if (nextMoveArrowChessMove && nextMoveArrowChessMove->Piece == piece) hideNextCapture();
    game->ScoreCapture();
    int sequenceNum = 0;
    float bonus = 0;
    // A capture that earns no chain bonus shows its points over the man at once. Otherwise a
    // callout and sound come first, with an index one below the number: a third capture in a row
    // uses 2.
    if (!game->TryScoreCaptureChain(sequenceNum, bonus)) return showScore(piece.get());
    GlobalContext::Invoke<ShowIndexedCalloutSignal>(sequenceNum - 1, bonus, place);
    Log::info("SequenceNum:{0}", sequenceNum);
    audioModel->Play(audioModel->captureStreak, sequenceNum - 1);
    start(showScoreAfterCallout()); // capture and bonus in one text
}

// ---- the chosen man's targets

void RookdashGameController::OnChessPieceSelectedSignal(const Ref<ChessPiece>& piece, const Ref<ChessPiece>&)
{
    // The old markers go first in either case; no piece means that the choice was dropped.
    clearTargets();
    if (!piece) return;
    audioModel->Play(audioModel->stackSelect);
    selectedPieceFx->object().setActive(true);
    selectedPieceFx->setPosition(piece->transform().position());
    markTargets(*piece);
}

void RookdashGameController::clearTargets()
{
    for (const auto& marker : validMovesXFx) {
        marker->Reset();
        marker->object().setActive(false);
    }
    validMovesXFx.clear();
    selectedPieceFx->object().setActive(false);
    // The glow that tryTarget may have lit belongs to the man chosen before.
    if (ChessPiece* king = gameGrid->GetKingPieceFor(Computer)) king->SetCheckIsPossibleFx(false);
}

void RookdashGameController::markTargets(ChessPiece& piece)
{
    constexpr float stagger = 0.012f; // a square further away
    for (const ChessMove& move : gameGrid->GetValidMoves(piece, false)) {
        ValidMoveFxView& marker = ChessPieceSpawner::instance()->SpawnMoveFx();
        marker.transform().setPosition(gameGrid->GetWorldPosition(move.ToPosition));
        marker.transform().setLastSibling();
        // Nearer squares pop up first: one 3 columns and 4 rows away has length 5 and waits 0.06
        // seconds.
        marker.popUp(stagger * engine::length(move.MoveDelta()));
        validMovesXFx.emplace_back(marker);
        tryTarget(piece, move.ToPosition, marker);
    }
}

// Looks at the computer's answer, if he went there.
void RookdashGameController::tryTarget(ChessPiece& piece, GridPosition cell, ValidMoveFxView& marker)
{
    // Fetched before the trial, which may put the piece on the king's own square so that he
    // couldn't be found any more.
    ChessPiece* const king = gameGrid->GetKingPieceFor(Computer); // may be the one who stands there
    // It lives to the end of the method, so the questions below are asked with the piece on the
    // considered square.
    const RookdashGameGrid::Trial trial(*gameGrid, piece, cell);
    const Standing standing = opponent->GetStanding(Computer);
    const bool givesCheck = standing.state != CheckState::NoCheck;
    // A computer in check would play its way out, otherwise a capture if it has one. If that
    // answer ends on this very square the man would be taken, so the marker warns and shows from
    // where.
    std::optional<ChessMove> answer = standing.wayOut;
    if (!givesCheck) answer = opponent->TryGetCaptureMove(true);
    if (answer && answer->ToPosition == cell) marker.SetAsWarningFrom(gameGrid->GetWorldPosition(answer->FromPosition));
    if (!givesCheck) return;
    if (king) king->SetCheckIsPossibleFx(true);
    // Comes after the warning, so a square that gives check but can be struck gets both calls.
    marker.SetAsCapture();
}

// ---- undo

void RookdashGameController::TakeUndoSnapshot()
{
    // The grid supplies the men and the controller adds what lies outside the board. With the
    // random seed kept, chance takes the same course again after an undo.
    UndoSnapshot snapshot = gameGrid->GetUndoSnapshot();
    snapshot.scoreSnapshot = game->score;
    snapshot.captureChainLength = game->captureChainLength;
    snapshot.totalMoves = game->totalMoves;
    snapshot.sequenceSeed = RandomSequence::Seed;
    snapshot.turnTeam = game->currentTurnTeam;
    Log::info("Taking Snapshot: {0}", snapshot.sequenceSeed);
    undoStack.push_back(std::move(snapshot));
}

// Drops the present position and restores the one below, which stays on the stack as the new
// present. With fewer than two snapshots nothing goes back, and false keeps takePlayerAction from
// playing the undo sound; the arrow is worked out anew in either case.
bool RookdashGameController::UndoLastMove()
{
    gameGrid->deselect();
    hideNextCapture();
    const bool isPossible = undoStack.size() > 1;
    if (isPossible) {
        undoStack.pop_back();
        // Set before restore sends the signal on which the moves bar redraws itself.
        game->totalMoves = undoStack.back().totalMoves; // asked for in the computer's turn, it takes back two
        restore(undoStack.back());
    }
    showNextCapture();
    playerCapturedThisTurn = false;
    return isPossible;
}

void RookdashGameController::restore(const UndoSnapshot& snapshot)
{
    RandomSequence::SetSeed(snapshot.sequenceSeed);
    GlobalContext::Invoke<UpdateTurnIndicatorSignal>();
    // The sleeping states go before the men they belong to are replaced, and are set up again
    // below by square, since the men on the board are then new ones.
    opponent->RemoveAllSpawningStates();
    gameGrid->ApplyUndoSnapshot(snapshot);
    for (const UndoSnapshot::Man& man : snapshot.men)
        if (man.numSpawnActions > 0)
            opponent->PutToSleep(*gameGrid->GetChessPieceAt(man.position), man.numSpawnActions);
    for (const ChessTeamEnum team : {Player, Computer}) GetIsTeamInCheck(team); // these are new men
    // The score comes after the standings on purpose: GetIsTeamInCheck may find a check that seems
    // new and add points for it, and this puts the saved score back over them.
    game->score = snapshot.scoreSnapshot;
    game->captureChainLength = snapshot.captureChainLength;
    timerView->setScore(game->score, false);
}

void RookdashGameController::describe(engine::Description& values) const
{
    RoundController::describe(values);
    values("awaitsMove", awaitsMove());
    values("undos", int(undoStack.size()));
}

} // namespace Rookdash
