#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/golf/GolfHelp.hpp"

static void buildGolfHome(engine::Scene& scene)
{
    scene.screen = {667, 375};
    buildHomeScreen(scene, Look::of("golf"), {.help = golfHelp(), .scoreGuide = golfScoreGuide()});
}

static const bool isKnown = engine::registerScene("GolfHome", buildGolfHome);
