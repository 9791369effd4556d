// The home screen of the title.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/sweeper/SweeperHelp.hpp"

// The title's own part of its home screen: the common one does all there is to do.
class HomeScreenSweeperController : public engine::Component {};

static void buildSweeperHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("sweeper"), {.help = sweeperHelp(), .scoreGuide = sweeperScoreGuide()})
        .object()
        .add<HomeScreenSweeperController>();
}

template struct engine::RegisteredScene<"SweeperHome", buildSweeperHome>;
