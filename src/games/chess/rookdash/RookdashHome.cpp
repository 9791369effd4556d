// The home screen of Rookdash.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/chess/rookdash/RookdashHelp.hpp"

static void buildRookdashHome(engine::Scene& scene)
{
    buildHomeScreen(scene, {.help = rookdashHelp(), .scoreGuide = rookdashScoreGuide()});
}

// This explicit instantiation is the builder's only use; being static, it can't be named from
// other files.
template struct engine::RegisteredScene<"RookdashHome", buildRookdashHome>;
