// Tumbro's game scene, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildTumbroGame(engine::Scene& scene);
