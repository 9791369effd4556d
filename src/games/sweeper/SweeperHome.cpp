// The home screen of the title.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/sweeper/Scenes.hpp"

static void buildSweeperHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("mines"), {.help = sweeperHelp(), .scoreGuide = sweeperScoreGuide()});
}

static const bool isKnown = engine::registerScene("SweeperHome", buildSweeperHome);
