// The home screen of the title.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/sweeper/SweeperHelp.hpp"

static void buildSweeperHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("sweeper"), {.help = sweeperHelp(), .scoreGuide = sweeperScoreGuide()});
}

template struct engine::RegisteredScene<"SweeperHome", buildSweeperHome>;
