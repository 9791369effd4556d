// The title's home screen.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/bubble/HelpPages.hpp"

static void buildBubbleHome(engine::Scene& scene)
{
    buildHomeScreen(scene, Look::of("bubble"), {.help = bubbleHelp(), .scoreGuide = bubbleScoreGuide()});
}

static const bool isKnown = engine::registerScene("BubbleHome", buildBubbleHome);
