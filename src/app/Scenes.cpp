#include "app/Scenes.hpp"
#include "app/Workbench.hpp"
#include "engine/World.hpp"
#include "frame/trial/Scenes.hpp"

namespace app {

void registerScenes()
{
    engine::registerScene("Workbench", buildWorkbench);
    engine::registerScene("FrameHome", buildFrameHome);
    engine::registerScene("FrameGame", buildFrameGame);
    engine::registerScene("KitGallery", buildKitGallery);
}

} // namespace app
