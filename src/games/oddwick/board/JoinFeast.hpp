// What a join is celebrated with: light under the new piece, a ring and sparks around it; rays from the fifth home on.
#pragma once
#include "core/helpers/TemplatePool.hpp"
#include "games/oddwick/board/OddwickTileModel.hpp"
#include "presentation/kit/JoinBursts.hpp"

class JoinFeast : public engine::Component {
public:
    static constexpr float delay = 0.1f; // what joins is on its way first

    engine::Ref<JoinBursts> bursts;
    TemplatePool::Template glow; // with an image for the light, and one for the rays

    void show(engine::Vec3 at, const OddwickTileModel& joined);

protected:
    void created() override { pool = TemplatePool(transform()); }

private:
    engine::Routine celebrate(engine::Vec3 at, bool isGrand);
    TemplatePool pool;
};

// `below` lies under the pieces that move, `above` over them.
JoinFeast& addJoinFeast(engine::Scene& scene, engine::SceneObject& below, engine::SceneObject& above);
