// The scenes of the chess titles, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildRookdashGame(engine::Scene& scene);
void buildPawnikGame(engine::Scene& scene);
