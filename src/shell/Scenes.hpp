// The titles' home scenes; registered by the program under the names that the title table gives them.
#pragma once

namespace engine {
class Scene;
}

void buildHalvekHome(engine::Scene& scene);
void buildMorrinHome(engine::Scene& scene);
