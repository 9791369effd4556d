// The home screens of the chess titles.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/chess/HelpPages.hpp"

static void buildRookdashHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("chess-duel"), {.help = rookdashHelp(), .scoreGuide = rookdashScoreGuide()});
}

static void buildPawnikHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("chess-path"), {.help = pawnikHelp(), .scoreGuide = pawnikScoreGuide()});
}

static const bool knowsRookdashHome = engine::registerScene("RookdashHome", buildRookdashHome);
static const bool knowsPawnikHome = engine::registerScene("PawnikHome", buildPawnikHome);
