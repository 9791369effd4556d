// Keeps the men of a scene and what marks them, for reuse. Give something back by switching it off.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/scene/Component.hpp"

class ChessMoveIndicatorArrow;
class ChessPiece;
class SpawnFxView;
class ValidMoveFxView;

class ChessPieceSpawner : public engine::Component {
public:
    using Template = TemplatePool::Template;

    static ChessPieceSpawner* instance() { return current->get(); }

    Template pieceTemplate, spawnFxTemplate, moveFxTemplate, arrowTemplate; // a title without one leaves it unset
    engine::Ref<engine::Transform> poolTransform;

    ChessPiece& SpawnTile(); // place him first, then set type and team
    SpawnFxView& SpawnSpawnFx();
    ValidMoveFxView& SpawnMoveFx();
    ChessMoveIndicatorArrow& SpawnMoveIndicatorArrowFx();

protected:
    void created() override;

private:
    template <class View> View& take(const Template& from);

    static inline engine::Static<engine::Ref<ChessPieceSpawner>> current;
    TemplatePool pool;
};
