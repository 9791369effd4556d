// The highest home on the lawn puffs a little smoke now and then.
#pragma once
#include "games/oddwick/board/OddwickGameGrid.hpp"

namespace engine {
class Particles;
}

class ChimneySmoke : public engine::Component {
public:
    engine::Ref<OddwickGameGrid> grid;
    engine::Ref<engine::Particles> puff;

protected:
    void started() override { start(smoke()); }

private:
    engine::Routine smoke();
};

ChimneySmoke& addChimneySmoke(engine::SceneObject& layer, OddwickGameGrid& grid);
