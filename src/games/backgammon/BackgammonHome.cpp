#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/backgammon/HelpPages.hpp"

static void buildBackgammonHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("backgammon"), {.help = backgammonHelp()});
}

static const bool isKnown = engine::registerScene("BackgammonHome", buildBackgammonHome);
