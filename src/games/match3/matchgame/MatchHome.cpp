// The home screen of Match Game: gems hop on the heap at its lower edge, and a menu lies behind it.
#include "engine/scene/Animator.hpp"
#include "engine/scene/World.hpp"
#include "frame/home/HomeNameIntro.hpp"
#include "frame/home/HomeScreen.hpp"
#include "games/match3/matchgame/MatchHelp.hpp"
#include "games/match3/matchgame/MatchHomeBouncyMover.hpp"

using namespace engine;

namespace {

void addHoppingGems(SceneObject& heap)
{
    constexpr float size = 52, ground = 58;
    struct Hopper {
        const char* gem;
        float x;
    };
    // The gems set off after 10, 30 and 50 frames, so they don't hop in unison.
    int delay = 10;
    for (const Hopper& each : {Hopper{"gem-1", -146}, Hopper{"gem-4", 104}, Hopper{"gem-2", 158}}) {
        SceneObject& gem = addPicture(heap, each.gem, {each.x, ground, size, size}).object();
        auto& hopper = gem.add<MatchHomeBouncyMover>();
        hopper.gravity = -900;
        // Against a pull of 900, a speed of 150 lifts a gem by about 150 * 150 / (2 * 900) = 12.5
        // units and brings it back after a third of a second.
        hopper.bounceVel = 150;
        hopper.bounceDelayFrames3 = 40;
        // The same height the gem is placed at, so the first step of gravity takes it below the
        // ground and sets off the first hop.
        hopper.groundHeight = ground;
        hopper.delayFrames = delay;
        // The curves start and end at 0.5, halfway between 0.88 and 1.12, which is normal size. At
        // a quarter of the time the gem is widest and flattest.
        hopper.landAnimScale = {0.88f, 1.12f};
        hopper.landAnimWidthCurve = Curve::smooth({{0, 0.5f}, {0.25f, 1}, {0.6f, 0.3f}, {1, 0.5f}});
        hopper.landAnimHeightCurve = Curve::smooth({{0, 0.5f}, {0.25f, 0}, {0.6f, 0.7f}, {1, 0.5f}});
        delay += 20;
    }
}

// Emblem and name wait above the screen and land in their place.
Animator& addLanding(SceneObject& title)
{
    constexpr float fall = 0.3f, length = 0.56f, above = 420;
    auto& animator = title.add<Animator>();
    const Ref<Transform> at = title.transform();
    // Read while the title is in its final place; both states then set positions relative to it,
    // so it ends exactly there.
    const Vec3 rest = at->localPosition();
    const auto lift = [at, rest](float part) { at->setLocalPosition(rest + Vec3(0, above * part, 0)); };
    const auto squash = [at](float part) { at->setLocalScale({1 + 0.12f * part, 1 - 0.12f * part, 1}); };
    animator.states = {{.name = "Waiting", .length = 0.1f, .isLooping = true, .tracks = {{{{0, 1}, {0.1f, 1}}, lift}}},
                       {.name = "Landing", .length = length}};
    // Starting level and arriving with a slope of -2 / fall makes the curve 1 - (t / fall)², a
    // fall with steady acceleration. The squash begins at the moment of impact and swings back to
    // -0.4, a slight stretch, before it settles.
    animator.states[1].tracks = {
        {{{0, 1, 0, 0}, {fall, 0, -2 / fall, 0}, {length, 0}}, lift},
        {Curve::smooth({{fall, 0}, {fall + 0.08f, 1}, {fall + 0.16f, -0.4f}, {length, 0}}), squash}};
    animator.transitions = {{"", "StartIntro", "Landing"}};
    return animator;
}

void addIntro(HomeFrame& frame)
{
    // On later visits neither cover nor animator is made, and the title simply stands in its
    // place.
    if (!HomeFrame::isFirstVisit()) return;
    const HomeFrame::Cover cover = frame.addIntroCover();
    auto& intro = cover.ground.object().parent()->add<HomeNameIntroWithAnimator>();
    intro.overlayBG = cover.ground;
    cover.ground.takesHits = true; // the buttons lie below it
    intro.overlayFG = cover.name;
    intro.overlayColorBG = frame.look.accent.base;
    intro.fadeDelayFG = 0;
    intro.fadeTime = 0.15f;
    intro.fadeDelay = 0.1f;
    intro.HomeLogoAnimator = addLanding(*frame.title);
}

void buildMatchHome(Scene& scene)
{
    scene.frameStep = 1 / 60.f; // the gems rest for whole frames
    HomeFrame frame(scene, Look::ofRunningTitle(),
                    {.help = matchHelp(), .scoreGuide = matchScoreGuide(), .hasMenu = true});
    addHoppingGems(*frame.scenery.land);
    addIntro(frame);
    frame.wire<HomeScreenController>();
}

} // namespace

template struct engine::RegisteredScene<"MatchHome", buildMatchHome>;
