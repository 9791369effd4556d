#include "app/Scenes.hpp"
#include "app/Workbench.hpp"
#include "engine/World.hpp"

namespace app {

void registerScenes() { engine::registerScene("Workbench", buildWorkbench); }

} // namespace app
