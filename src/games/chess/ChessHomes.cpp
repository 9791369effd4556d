// The home screens of the chess titles.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/chess/HelpPages.hpp"

static void buildRookdashHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("rookdash"), {.help = rookdashHelp(), .scoreGuide = rookdashScoreGuide()});
}

static void buildPawnikHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("pawnik"), {.help = pawnikHelp(), .scoreGuide = pawnikScoreGuide()});
}

// The explicit instantiation is the one place here that refers to the static builder; without it
// nothing would tie the function to the scene name in the template argument.
template struct engine::RegisteredScene<"RookdashHome", buildRookdashHome>;
template struct engine::RegisteredScene<"PawnikHome", buildPawnikHome>;
