/*
 * Builds the pipe game's home screen from the shared one and registers it by name at start-up.
 */
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/pipe/Scenes.hpp"

void buildPipeHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("pipe"), {.help = pipeHelp(), .scoreGuide = pipeScoreGuide()});
}

static const bool knowsPipeHome = engine::registerScene("PipeHome", buildPipeHome);
