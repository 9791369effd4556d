// The home screen of Tumbro.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/tumbro/TumbroHelp.hpp"

static void buildTumbroHome(engine::Scene& scene)
{
    buildHomeScreen(scene, {.help = tumbroHelp(), .scoreGuide = tumbroScoreGuide(), .drifts = true});
}

// Instantiating the template here is what registers the scene under its name; nothing else in this
// file uses buildTumbroHome.
template struct engine::RegisteredScene<"TumbroHome", buildTumbroHome>;
