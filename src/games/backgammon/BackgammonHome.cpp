// The home screen: two checkers slide in and meet.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/backgammon/BackgammonHelp.hpp"
#include "games/backgammon/home/HomeBackgammonAnimator.hpp"

// The scene's own scenery goes into the frame before the frame's intro and controller are added.
static void buildBackgammonHome(engine::Scene& scene)
{
    HomeFrame frame(scene, Look::of("backgammon"), {.help = backgammonHelp(), .scoreGuide = backgammonScoreGuide()});
    addSlidingCheckers(frame.scenery);
    frame.addIntro();
    frame.wire<HomeScreenController>();
}

// The explicit instantiation brings the registration into the program without a caller.
template struct engine::RegisteredScene<"BackgammonHome", buildBackgammonHome>;
