// The ring and the sparks where pieces match or merge, the same in every title.
//
//   JoinBursts& bursts = addJoinBursts(scene, layerAboveThePieces);
//   bursts.show(tile.transform().position(), tileColor, tileSize);
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "engine/base/Math.hpp"
#include "engine/scene/Component.hpp"

namespace engine {
class Scene;
} // namespace engine

class JoinBursts : public engine::Component {
public:
    engine::Ref<engine::SceneObject> burst; // the template

    void show(engine::Vec3 at, engine::Color color, float pieceSize);

protected:
    void created() override { pool = TemplatePool(transform()); }

private:
    TemplatePool pool;
};

JoinBursts& addJoinBursts(engine::Scene& scene, engine::SceneObject& layer);
