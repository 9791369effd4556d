/*
 * Hands out men, effects and arrows from one pool. The first spawner created becomes the shared
 * instance and fills the pool in advance; one created while another is registered destroys itself
 * before it builds anything.
 */
#include "games/chess/board/ChessPieceSpawner.hpp"
#include "games/chess/board/ChessMoveIndicatorArrow.hpp"
#include "games/chess/board/ChessPiece.hpp"
#include "games/chess/board/SpawnFxView.hpp"
#include "games/chess/board/ValidMoveFxView.hpp"

void ChessPieceSpawner::created()
{
    if (*current) return engine::destroy(object());
    current = engine::Ref<ChessPieceSpawner>(this);
    pool = TemplatePool(poolTransform);
    pool.warmup(moveFxTemplate, 32);
    pool.warmup(arrowTemplate, 10);
    pool.warmup(pieceTemplate, 32);
    pool.warmup(spawnFxTemplate, 10);
}

// Reset() clears what the last use left, such as glows or a faded alpha. A man's type, team and
// place survive it, so the caller must set them.
template <class View> View& ChessPieceSpawner::take(const Template& from)
{
    View& view = pool.getInstance(from)->need<View>();
    view.Reset();
    return view;
}

ChessPiece& ChessPieceSpawner::SpawnTile() { return take<ChessPiece>(pieceTemplate); }
SpawnFxView& ChessPieceSpawner::SpawnSpawnFx() { return take<SpawnFxView>(spawnFxTemplate); }
ValidMoveFxView& ChessPieceSpawner::SpawnMoveFx() { return take<ValidMoveFxView>(moveFxTemplate); }
ChessMoveIndicatorArrow& ChessPieceSpawner::SpawnMoveIndicatorArrowFx()
{
    return take<ChessMoveIndicatorArrow>(arrowTemplate);
}
