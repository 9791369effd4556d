// The title's game scene, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildBubbleGame(engine::Scene& scene);
