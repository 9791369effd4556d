// The scene of the race, for tests.
#pragma once

namespace engine {
class Scene;
}

void buildBackgammonGame(engine::Scene& scene);
