// The title's home screen: bubbles drift and rise behind the buttons, and the first time it opens with a spin.
#include "engine/draw/Particles.hpp"
#include "engine/scene/World.hpp"
#include "frame/Sounds.hpp"
#include "frame/home/HomeScreen.hpp"
#include "frame/home/scenery/HomeDorvoAnimator.hpp"
#include "frame/home/scenery/HomeDorvoMover.hpp"
#include "games/bubble/BubbleHelp.hpp"
#include "games/bubble/home/BubbleTour.hpp"
#include "games/bubble/home/HomeBubbleSpinner.hpp"

using namespace engine;

namespace {

// Used for the bubbles already on show and the templates alike, so both get the same trail and the
// same bounds for their drift.
void addTrail(SceneObject& bubble)
{
    auto& trail = bubble.add("Trail").add<TrailRenderer>();
    trail.order = 1; // over the scenery, under the buttons
    trail.startWidth = 26, trail.endWidth = 4;
    trail.fadeTime = 1.2f;
    trail.gradient = {{{0, Colors::aquaRamp.light}}, {{0, 0.3f}, {1, 0}}};
    bubble.add<HomeBubble>().colorTrail = trail;
    auto& mover = bubble.need<HomeDorvoMover>();
    mover.vertMin = 0.01f, mover.vertMax = 0.04f;
    mover.boundTop = 230, mover.boundBot = -190;
}

void sendBubbles(HomeFrame& frame)
{
    // Takes the templates out of the scenery and leaves its list empty; the spawner gets them
    // below, once they have their trails.
    const auto templates = std::exchange(frame.scenery.floatTemplates, {});
    for (const HomeScenery::Thing& thing : frame.scenery.things)
        if (thing.moves == "float") addTrail(*thing.object);
    for (const auto& bubble : templates) addTrail(*bubble);
    auto& spawner = addBox(*frame.scenery.channel, "Spawner", {0, 0, 375, 400}).add<HomeBubbleAnimator>();
    spawner.dorvoTemplateList.assign(templates.begin(), templates.end());
    spawner.dorvoChannel = frame.scenery.channel->transform();
    spawner.dorvoDelayMin = 2, spawner.dorvoDelayMax = 4;
}

// Small rings rise from below and are gone under the name.
Particles& addRisingAir(SceneObject& air)
{
    // A ring lives 3 to 4.2 seconds at 45 to 70 a second, so it climbs between 135 and 294 from
    // its start near -230.
    auto& rings = addBox(air, "Rise", {0, -230}).add<Particles>();
    rings.sprite = Sprite::find("fx-ring");
    rings.startColor = Colors::white(0.95f);
    rings.rate = 6;
    rings.isLooping = true;
    rings.shapeRadius = 170;
    rings.speed = {45, 70};
    rings.spread = 12;
    rings.lifetime = {3, 4.2f};
    rings.size = {9, 24};
    return rings;
}

void addReveal(HomeFrame& frame)
{
    // On later visits nothing below is set up, neither the spin nor its sounds.
    if (!HomeFrame::isFirstVisit()) return;
    HomeAudioModel& sounds = *frame.sounds;
    sounds.dorvoSpin = addSound(sounds.object(), "spinner");
    sounds.dorvoSpinDone = addSound(sounds.object(), "ready");
    sounds.bubbleReveal = addSounds(sounds.object(), "reveal").back();
    auto& reveal = frame.system->add<HomeBubbleSpinner>();
    reveal.audioModel = sounds;
    // A scenery without a wheel leaves `imageBG` unset.
    if (SceneObject* wheel = frame.scenery.moving("wheel")) reveal.imageBG = wheel->transform();
    reveal.imageFG = frame.title->transform();
    reveal.animTimeBG = reveal.animTimeFG = 1.2f;
    // The title starts 0.2 seconds after the wheel and runs equally long, so the two end at 1.2
    // and 1.4 seconds.
    reveal.animDelayBG = 0, reveal.animDelayFG = 0.2f;
}

// The frame comes first, since the steps after it add to its scenery, pulldown and overlay or wire
// them up.
void buildBubbleHome(Scene& scene)
{
    const Look& look = Look::of("bubble");
    HomeFrame frame(scene, look,
                    {.help = bubbleHelp(), .scoreGuide = bubbleScoreGuide(), .drifts = true, .hasTrails = true});
    sendBubbles(frame);
    frame.pulldown->particlesToToggle = {addRisingAir(*frame.scenery.air)};
    addReveal(frame);
    auto& home = frame.wire<HomeScreenBubbleController>();
    home.colorBubbleCamera = look.groundBottom;
    home.colorBubbleTransition = look.cover();
    const Ref tour = addBubbleTour(*frame.overlay);
    tour->transform().setSiblingIndex(frame.pulldown->transform().siblingIndex());
    home.bubbleWelcome = tour;
    // Two callables: whether the tour is open, and how to close it. They hold `tour` by value, so
    // they can be run after this function has returned.
    home.addCover([tour] { return tour->object().isActive(); }, [tour] { tour->Hide(); });
    // Comes after the tour is built, so that its buttons are there to be given sounds.
    frame.soundButtons(tour->object());
}

} // namespace

template struct engine::RegisteredScene<"BubbleHome", buildBubbleHome>;
