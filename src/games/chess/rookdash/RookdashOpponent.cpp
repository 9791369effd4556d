/*
 * Decides and plays the computer's actions, and judges check for either side. Candidate moves come
 * from the grid and are tried out on it one at a time, with the attack on a cell asked for while
 * the trial lasts. New men stay in spawningPieces until AdvanceSpawning() has counted them down;
 * that list decides who may block or strike. Strike() doesn't look at check: GetStanding()
 * supplies the way out for that.
 */
#include "games/chess/rookdash/RookdashOpponent.hpp"
#include "engine/base/Log.hpp"
#include "games/chess/board/ChessPieceSpawner.hpp"
#include "games/chess/board/SpawnFxView.hpp"
#include "games/chess/rookdash/RookdashGameGrid.hpp"
#include <algorithm>
#include <cstdlib>

using engine::Log;

namespace Rookdash {

using enum ChessPieceEnum;
using enum ChessTeamEnum;

namespace {

constexpr float waitingAlpha = 0.65f;

// Needs at least one check move; GetStanding() returns before this when there is none.
ChessTeamEnum defenderOf(const std::vector<ChessMove>& checkMoves) { return otherTeam(checkMoves[0].Piece->Team()); }

} // namespace

// ---- check

Standing RookdashOpponent::GetStanding(ChessTeamEnum team) const
{
    const ChessPiece* const king = gameGrid->GetKingPieceFor(team);
    if (!king) return {CheckState::CheckMate};
    const Moves checkMoves = gameGrid->TryFindCaptureMoves(king->gridPosition, otherTeam(team));
    if (checkMoves.empty()) return {};
    // The first way found is returned, not the best one: capture before block before king's move.
    // If all three fail, it is mate.
    if (const Way way = TryGetOutOfCheckWithCapture(checkMoves)) return {CheckState::Check, way, "Capture"};
    if (const Way way = TryGetOutOfCheckWithBlock(checkMoves)) return {CheckState::Check, way, "Block"};
    if (const Way way = TryGetOutOfCheckWithMove(checkMoves)) return {CheckState::Check, way, "Move"};
    return {CheckState::CheckMate};
}

RookdashOpponent::Way RookdashOpponent::TryGetOutOfCheckWithCapture(const Moves& checkMoves) const
{
    // Against two checkers, taking one leaves the other, so only a single check can be answered
    // this way.
    if (checkMoves.size() != 1) return {};
    for (const ChessMove& capture : gameGrid->TryFindCaptureMoves(checkMoves[0].FromPosition, defenderOf(checkMoves)))
        if (isSafe(capture)) return capture;
    return {};
}

RookdashOpponent::Way RookdashOpponent::TryGetOutOfCheckWithBlock(const Moves& checkMoves) const
{
    const ChessMove& check = checkMoves[0];
    const engine::Vec2 way = check.MoveDelta();
    // A neighbor leaves no cell between to block. On a straight or diagonal line a 1 in either
    // part means just that: {0, 1} or {1, 1} is near, {0, 4} or {3, 3} is not.
    const bool isNear = std::abs(way.x) == 1 || std::abs(way.y) == 1;
    if (checkMoves.size() != 1 || check.Piece->Type() == Knight || isNear) return {};
    // These cells may also lie off the line to the king. No filter is needed here, because
    // isSafe() rejects a block that leaves him attacked.
    const Moves attacked = gameGrid->GetValidMoves(*check.Piece, false);
    // The king is left out, since he can't shield himself; his own moves are tried afterwards.
    for (const ChessPieceEnum type : {Pawn, Knight, Bishop, Rook, Queen})
        for (ChessPiece* piece : gameGrid->GetChessPieces(type, defenderOf(checkMoves))) {
            if (IsPieceSpawning(*piece)) continue;
            for (const ChessMove& entered : attacked) {
                const ChessMove block{*piece, piece->gridPosition, entered.ToPosition};
                if (gameGrid->CanMoveToCell(piece, block.ToPosition) && isSafe(block)) return block;
            }
        }
    return {};
}

RookdashOpponent::Way RookdashOpponent::TryGetOutOfCheckWithMove(const Moves& checkMoves) const
{
    // Check moves all end on the king's cell, so any of them leads to him.
    ChessPiece* const king = gameGrid->GetChessPieceAt(checkMoves[0].ToPosition);
    for (const ChessMove& move : gameGrid->GetValidMoves(*king, false))
        if (isSafe(move)) return move;
    return {};
}

// A king is judged at the cell he goes to; for any other man the king's present cell is watched.
// This also rejects moves that uncover an attack on him.
bool RookdashOpponent::isSafe(const ChessMove& move) const { return !IsKingInCheckAfter(move, move.Piece->Team()); }

bool RookdashOpponent::IsKingInCheckAfter(const ChessMove& move, ChessTeamEnum kingsTeam) const
{
    const ChessPiece* const king = gameGrid->GetKingPieceFor(kingsTeam);
    if (!king) return false;
    const GridPosition watched = move.Piece->Type() == King ? move.ToPosition : king->gridPosition;
    // Has to be a named local: it lives until IsAttacked() has answered, while a temporary would
    // be gone before the question is asked.
    const RookdashGameGrid::Trial trial(*gameGrid, *move.Piece, move.ToPosition);
    return gameGrid->IsAttacked(watched, otherTeam(kingsTeam));
}

bool RookdashOpponent::IsPieceInDangerAfter(const ChessMove& move) const
{
    const RookdashGameGrid::Trial trial(*gameGrid, *move.Piece, move.ToPosition);
    return gameGrid->IsAttacked(move.ToPosition, otherTeam(move.Piece->Team()));
}

// ---- captures

bool RookdashOpponent::takesPart(const ChessPiece& piece, bool includeActiveNextTurn) const
{
    // Awake men have 0 steps left and pass either way. A sleeper with 1 left passes only when the
    // next turn is included, one with 2 never.
    return spawnActionsOf(piece) <= (includeActiveNextTurn ? 1 : 0);
}

bool RookdashOpponent::isWorthIt(const ChessCaptureMove& capture) const
{
    if (capture.Value >= 0) return true;
    if (isComputerConservative) return false;
    const ChessPiece* const target = gameGrid->GetChessPieceAt(capture.ToPosition);
    // A losing trade is accepted only if the target could itself strike the mover where he stands
    // now, and nobody can strike him back after the capture.
    return gameGrid->CanMoveToCell(target, capture.FromPosition) && !IsPieceInDangerAfter(capture);
}

std::optional<ChessCaptureMove> RookdashOpponent::TryGetCaptureMove(bool includeActiveNextTurn) const
{
    std::vector<ChessCaptureMove> candidates;
    for (const ChessPieceEnum type : {Pawn, Knight, Bishop, Rook, Queen, King})
        for (ChessPiece* piece : gameGrid->GetChessPieces(type, Computer)) {
            if (!takesPart(*piece, includeActiveNextTurn)) continue;
            for (const ChessMove& move : gameGrid->GetValidMoves(*piece, true)) {
                const ChessPiece& target = *gameGrid->GetChessPieceAt(move.ToPosition);
                // The trade is reckoned as if the mover were lost too, even when nobody can take
                // him back: a man worth 5 taken by one worth 3 gives 2, the reverse gives -2.
                const ChessCaptureMove capture{move, target.Type(), target.Value - piece->Value};
                if (isWorthIt(capture) && isSafe(capture)) candidates.push_back(capture);
            }
        }
    // Of equal ones the first: the men come by kind, then in board order.
    const auto isBetter = [](const ChessCaptureMove& a, const ChessCaptureMove& b) {
        // Better sorts first, hence min_element below. Equal values go to the lower starting
        // column; only if that is equal too does the order of the candidates decide.
        return a.Value != b.Value ? a.Value > b.Value : a.FromPosition.col < b.FromPosition.col;
    };
    const auto best = std::ranges::min_element(candidates, isBetter);
    return best == candidates.end() ? std::nullopt : std::optional(*best);
}

// ---- sleeping men

RookdashOpponent::SpawningPieces::const_iterator RookdashOpponent::find(const ChessPiece& piece) const
{
    // Compares addresses: it looks for this very man, not for one of the same kind or cell.
    return std::ranges::find_if(spawningPieces, [&](const auto& sleeper) { return sleeper.piece.get() == &piece; });
}

int RookdashOpponent::spawnActionsOf(const ChessPiece& piece) const
{
    const auto found = find(piece);
    return found == spawningPieces.end() ? 0 : found->spawningActionsRemaining;
}

float RookdashOpponent::progressOf(int actionsRemaining) const
{
    // Runs from 0 for a man just put to sleep to 1 on waking: with 4 steps and 3 remaining it is
    // 0.25. numTurnActionsToSpawn must be above 0.
    return float(numTurnActionsToSpawn - actionsRemaining) / float(numTurnActionsToSpawn);
}

// Expects a man who isn't on the list yet, because RemoveSpawningState() erases a single entry.
void RookdashOpponent::PutToSleep(ChessPiece& piece, int actionsRemaining)
{
    piece.canvasGroup->alpha = waitingAlpha;
    SpawnFxView& fx = ChessPieceSpawner::instance()->SpawnSpawnFx();
    fx.AttachTo(piece);
    fx.SetProgress(progressOf(actionsRemaining));
    spawningPieces.push_back({piece, actionsRemaining, fx});
}

// Does nothing for a man who is awake, so callers needn't ask first. The entry is erased last, as
// the steps before still reach man and effect through it.
void RookdashOpponent::RemoveSpawningState(const ChessPiece& piece)
{
    const auto found = find(piece);
    if (found == spawningPieces.end()) return;
    found->piece->stopRoutines();
    found->piece->settle();
    found->spawningFx->Reset();
    found->spawningFx->object().setActive(false);
    spawningPieces.erase(found);
}

// Each removal erases from the vector, which would break a range loop over it; taking the front
// until none is left doesn't depend on iterators.
void RookdashOpponent::RemoveAllSpawningStates()
{
    while (!spawningPieces.empty()) RemoveSpawningState(*spawningPieces.front().piece);
}

engine::Routine RookdashOpponent::AdvanceSpawning()
{
    constexpr float pause = 0.4f, hopHeight = 10, hopDelay = 0.2f;
    // The effects fill toward the next step first; the counters go down only after the pause, when
    // the picture has caught up.
    for (const SpawningPiece& sleeper : spawningPieces)
        sleeper.spawningFx->FillTo(progressOf(sleeper.spawningActionsRemaining - 1), pause);
    co_await engine::seconds(pause);
    // Collected apart because waking a man erases him from spawningPieces, which must not happen
    // while looping over it.
    std::vector<Ref<ChessPiece>> awake;
    for (SpawningPiece& sleeper : spawningPieces) {
        sleeper.spawningFx->SetProgress(progressOf(--sleeper.spawningActionsRemaining));
        if (sleeper.spawningActionsRemaining <= 0) awake.push_back(sleeper.piece);
    }
    for (const Ref<ChessPiece>& piece : awake) {
        piece->canvasGroup->alpha = 1;
        co_await piece->MoveUpAndDown(hopHeight, hopDelay);
        audioModel->Play(audioModel->playerCheckPlaced);
        // Only after his hop does he leave the list, so until then IsPieceSpawning() still holds
        // for him. Several men wake one after another.
        RemoveSpawningState(*piece);
    }
}

engine::Routine RookdashOpponent::SpawnIn(GridPosition cell, ChessPieceEnum type)
{
    constexpr float fadeTime = 0.2f, restTime = 0.1f;
    const Ref<ChessPiece> piece = gameGrid->AddSpawnedPiece(cell, type);
    piece->canvasGroup->alpha = 0;
    piece->SetGlow(true);
    audioModel->Play(audioModel->appear);
    piece->start(piece->FadeInCanvasGroup(fadeTime, waitingAlpha)); // his own: he appears though the clock runs out
    co_await engine::seconds(fadeTime);
    piece->SetGlow(false);
    co_await engine::seconds(restTime);
    // He joins the sleepers 0.3 seconds after being placed, with all his steps ahead. The fade
    // ends at the same alpha that PutToSleep() sets, so nothing jumps.
    PutToSleep(*piece, numTurnActionsToSpawn);
}

// ---- acting

engine::Routine RookdashOpponent::Strike()
{
    constexpr float thinkTime = 0.1f;
    co_await engine::seconds(thinkTime);
    ChessPieceEnum type;
    GridPosition cell;
    // False: only men awake now may strike. The grid is asked for a new man only when there is no
    // capture and room for another sleeper; type and cell hold nothing usable unless it returns
    // true.
    if (const auto capture = TryGetCaptureMove(false))
        co_await AnimateComputerMove(*capture);
    else if (int(spawningPieces.size()) < maxSpawners && gameGrid->TryGetNextSpawn(type, cell))
        co_await SpawnIn(cell, type);
    co_await engine::frame();
}

// The move is taken by value, so the routine has its own copy across the waits. Both cells are
// shown for 0.85 seconds in all before the man sets off.
engine::Routine RookdashOpponent::AnimateComputerMove(ChessMove move)
{
    constexpr float showFromTime = 0.4f, showToTime = 0.45f;
    const Ref<ChessPiece> piece = move.Piece;
    piece->SetGlow(true);
    Log::debug("Animating Chess Move {0}", move.ToString());
    gameGrid->ShowGlowAt(move.FromPosition, piece.get(), 0, true, 0);
    co_await engine::seconds(showFromTime);
    gameGrid->ShowGlowAt(move.ToPosition, piece.get(), 0, true, 0);
    co_await engine::seconds(showToTime);
    gameGrid->ResetGlows();
    co_await gameGrid->MoveToGridPos(piece, move.ToPosition, 0);
    piece->SetGlow(false);
}

} // namespace Rookdash
