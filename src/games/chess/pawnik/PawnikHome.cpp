// The home screen of Pawnik.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/chess/pawnik/PawnikHelp.hpp"

static void buildPawnikHome(engine::Scene& scene)
{
    buildHomeScreen(scene, {.help = pawnikHelp(), .scoreGuide = pawnikScoreGuide()});
}

// This explicit instantiation is enough to tie the name to the builder; nothing here calls
// buildPawnikHome itself.
template struct engine::RegisteredScene<"PawnikHome", buildPawnikHome>;
