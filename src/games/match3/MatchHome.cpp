// The home screen of Match Game: three gems hop at its lower edge.
#include "engine/scene/World.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/match3/MatchHelpPages.hpp"
#include "games/match3/MatchHomeBouncyMover.hpp"

using namespace engine;

namespace {

// Places the gems at -96, 0 and 96 and lets them wait 10, 30 and 50 frames, so that they hop one
// after another.
void addHoppingGems(SceneObject& backdrop)
{
    constexpr float size = 52, above = 34; // over the lower edge
    int delay = 10;
    float x = -96;
    for (const char* gem : {"gem-1", "gem-4", "gem-2"}) {
        const float ground = -backdrop.rect().height() / 2 + above;
        auto& hopper = addPicture(backdrop, gem, {x, ground, size, size}).object().add<MatchHomeBouncyMover>();
        // Gravity and speed set the height of a hop: 150² / (2 × 900) = 12.5 units.
        hopper.gravity = -900;
        hopper.bounceVel = 150;
        hopper.bounceDelayFrames3 = 40;
        hopper.groundHeight = ground;
        hopper.delayFrames = delay;
        hopper.landAnimScale = {0.88f, 1.12f};
        // The gem is widest where it is lowest, a quarter of the way in, and both curves end on
        // the 0.5 they began with, so no jump shows.
        hopper.landAnimWidthCurve = Curve::smooth({{0, 0.5f}, {0.25f, 1}, {0.6f, 0.3f}, {1, 0.5f}});
        hopper.landAnimHeightCurve = Curve::smooth({{0, 0.5f}, {0.25f, 0}, {0.6f, 0.7f}, {1, 0.5f}});
        delay += 20;
        x += 96;
    }
}

void buildMatchHome(Scene& scene)
{
    scene.frameStep = 1 / 60.f; // they rest for whole frames
    buildHomeScreen(scene, {.help = matchHelp(), .scoreGuide = matchScoreGuide(), .decorate = addHoppingGems});
}

// The constant exists for its initializer, which registers the scene when the program's static
// objects are set up.
const bool isKnown = registerScene("MatchHome", buildMatchHome);

} // namespace
