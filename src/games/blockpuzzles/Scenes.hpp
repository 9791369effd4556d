// The scenes of the block-puzzle titles; registered by the program under the names that the title table gives them.
#pragma once

namespace engine {
class Scene;
}

void buildHalvekGame(engine::Scene& scene);
void buildMorrinGame(engine::Scene& scene);
