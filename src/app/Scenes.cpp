/*
 * Ties scene names to the functions that build them. It has to run before a title is entered,
 * because the choice of the first scene asks which names are registered.
 */
#include "app/Scenes.hpp"
#include "app/BootScene.hpp"
#include "app/gallery/Gallery.hpp"
#include "engine/scene/World.hpp"
#include "frame/trial/Scenes.hpp"
#include "sdk/MatchDesk.hpp"
#include "shelf/cards/patience/PatienceScene.hpp"
#include "shelf/screens/KitGallery.hpp"
#include "shell/MatchLobby.hpp"
#include "shell/MatchResult.hpp"

namespace app {

void registerScenes()
{
    // openTitle looks for this very name and starts with the home scene if it isn't there.
    engine::registerScene("Boot", buildBoot);
    engine::registerScene(sdk::MatchDesk::lobbyScene, buildMatchLobby);
    engine::registerScene(sdk::MatchDesk::resultScene, buildMatchResult);

    // For developers.
    engine::registerScene("Gallery", buildGallery);
    engine::registerScene("Kit", buildKitGallery);
    // pageFor raises only the first letter, so "frameHome" opens this page and "framehome"
    // doesn't.
    engine::registerScene("FrameHome", buildFrameHome);
    engine::registerScene("FrameGame", buildFrameGame);
    engine::registerScene("FrameGameWide", buildFrameGameWide);
    engine::registerScene("FrameGallery", buildFrameGallery);
    engine::registerScene("Cards", buildPatience);
}

} // namespace app
