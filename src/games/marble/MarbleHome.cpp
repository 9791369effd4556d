// The home screen of Marble.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/marble/MarbleHelp.hpp"

static void buildMarbleHome(engine::Scene& scene)
{
    buildHomeScreen(scene, {.help = marbleHelp(), .scoreGuide = marbleScoreGuide()});
}

// This explicit instantiation ties the builder to the name "MarbleHome"; nothing else in the file
// refers to the builder.
template struct engine::RegisteredScene<"MarbleHome", buildMarbleHome>;
