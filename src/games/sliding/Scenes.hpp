// The scenes of the block-puzzle titles, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildHalvekGame(engine::Scene& scene);
void buildMorrinGame(engine::Scene& scene);
