// One of each thing that answers to a person, with nothing around it. For trying the engine out and for play scripts.
#pragma once

namespace engine {
class Scene;
}

namespace app {

void buildWorkbench(engine::Scene& scene);

} // namespace app
