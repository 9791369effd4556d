// The scenes of Oddwick, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildOddwickHome(engine::Scene& scene);
void buildOddwickGame(engine::Scene& scene);
