#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/golf/GolfHelp.hpp"

static void buildGolfHome(engine::Scene& scene)
{
    scene.screen = {667, 375};
    HelpPages help = golfHelp();
    help.name = "Golf";
    buildHomeScreen(scene, Look::of("golf"), {.help = help});
}

static const bool isKnown = engine::registerScene("GolfHome", buildGolfHome);
