// The home screen of Merge Game.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/match3/mergegame/MergeHelp.hpp"

static void buildMergeHome(engine::Scene& scene)
{
    buildHomeScreen(scene, {.help = mergeHelp(), .scoreGuide = mergeScoreGuide()});
}

// This instantiation alone ties the builder to the scene's name; nothing in the code here calls
// it.
template struct engine::RegisteredScene<"MergeHome", buildMergeHome>;
