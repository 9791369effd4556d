// Marble's game scene, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildMarbleGame(engine::Scene& scene);
