/*
 * Builds the templates that the spawner and the effects later copy: checkers, flight paths and
 * bursts. A checker is a stack of layers whose parts are stored in the Checker's fields, with an
 * animator that moves the face and the shadow. A burst is a light that grows and fades and then
 * switches itself off, which gives it back to its pool. Both public functions have to run before
 * the spawner and the effects are created, since these warm up their pools from the templates.
 */
#include "games/backgammon/board/BackgammonTemplates.hpp"
#include "core/helpers/BezierSpline.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "games/backgammon/board/BackgammonParts.hpp"

using namespace engine;
using namespace BackgammonParts;
using Team = Checker::Team;

namespace {

// ---- checkers

constexpr float checkerSize = 42;
constexpr float shadowAlpha = 0.35f;

// Lifts off, lands with a squash away from the edge it lies at, and shakes when it can't move.
void addCheckerMoves(Checker& checker, Transform& face, Image& shadow)
{
    constexpr float launch = 0.15f, land = 0.2f, shake = 0.24f, lifted = 1.12f;
    // The lambdas below live on in the animator after this call, so they hold Refs and not the
    // parameters.
    const Ref<Transform> pictures = face;
    const Ref<Image> below = shadow;
    // At height 1 the face is 1.12 times as large and the shadow lies 6 lower, 1.35 times as
    // large, at alpha 0.35. At height 0 the shadow is fully transparent.
    const auto show = [pictures, below](float height) { // 0: on the board, 1: in flight
        pictures->setLocalScale(blend(1.f, lifted, height));
        below->transform().setLocalPosition({0, -6 * height, 0});
        below->transform().setLocalScale(1 + 0.35f * height);
        below->color.a = shadowAlpha * height;
    };
    // What is gained in width is lost in height. show writes the same scale, so while landing the
    // one written last is seen.
    const auto squash = [pictures](float amount) { pictures->setLocalScale({1 + amount, 1 - amount, 1}); };
    Animator& animator = checker.object().add<Animator>();
    const Ref<Animator> self = animator;
    animator.states = {
        {.name = "Rest",
         .tracks = {{{},
                     [show, pictures](float) {
                         // Puts back the position as well as the scale, because Land and Shake
                         // move the face and either may have come before.
                         show(0), pictures->setLocalPosition({0, 0, 0});
                     }}}},
        {.name = "Launch", .length = launch, .tracks = {{Curve::smooth({{0, 0}, {launch, 1}}), show}}},
        {.name = "Land",
         .length = land,
         .next = "Rest",
         .tracks = {{Curve::smooth({{0, 1}, {land / 4, 0}}), show},
                    {Curve::smooth({{0, -0.1f}, {0.06f, 0.12f}, {0.13f, -0.04f}, {land, 0}}), squash},
                    {Curve::smooth({{0, 0}, {0.06f, -2}, {0.13f, 1}, {land, 0}}),
                     [pictures, self](float y) {
                         // The dip goes towards the edge the checker lies at: -2 at 0.06 s becomes
                         // +2 when IsTop is set.
                         pictures->setLocalPosition({0, self->getBool("IsTop") ? -y : y, 0});
                     }}}},
        {.name = "Shake",
         .length = shake,
         .next = "Rest",
         .tracks = {{{}, [pictures](float time) {
                         // Three full swings in 0.24 s, at most 5 to either side and fading to 0,
                         // so Rest takes over without a jump.
                         pictures->setLocalPosition({5 * std::sin(time / shake * 6 * pi) * (1 - time / shake), 0, 0});
                     }}}}};
    animator.transitions = {
        {"", "LaunchTrigger", "Launch"}, {"", "LandTrigger", "Land"}, {"", "BlockTrigger", "Shake"}};
    checker.mAnimator = animator;
}

void addTrail(Checker& checker, Color color)
{
    constexpr int aboveBoard = 1; // and below what flies
    SceneObject& object = addBox(checker.object(), "Trail", {});
    auto& trail = object.add<TrailRenderer>();
    trail.order = aboveBoard;
    trail.fadeTime = 0.35f;
    trail.startWidth = 29, trail.endWidth = 5;
    trail.minStep = 6;
    trail.gradient = {{{0, color}, {1, color}}, {{0, 0.65f}, {1, 0}}};
    // Off from the start, so a checker lying still draws no trail.
    object.setActive(false);
    checker.trail = trail;
}

SceneObject& addCheckerTemplate(Scene& scene, Team team)
{
    SceneObject& object = scene.addRectTemplate(team == Team::Computer ? "RedChecker" : "Checker", Vec2(checkerSize));
    object.add<Image>().color.a = 0; // takes the finger
    auto& checker = object.add<Checker>();
    checker.team = team;
    addTrail(checker, team == Team::Computer ? 0xFF8A7A_rgb : 0xFFF6C2_rgb);

    // Added beside Lift and not in it, so whatever is done to Lift leaves this glow where it is.
    SceneObject& glowing = addPicture(object, "fx-disc", {0, 0, 70, 70}, Look::dark.highlight).object();
    checker.interactiveGlow = glowing;
    SceneObject& lift = addLayer(object, "Lift");
    checker.lift = lift.transform();
    SceneObject& chosen = addLayer(lift, "Chosen");
    addPicture(chosen, "fx-disc", {0, 0, 62, 62}, glow.withAlpha(0.95f));
    addPicture(chosen, "fx-ring", {0, 0, 50, 50}, glow);
    checker.highlight = chosen;
    // Shares Lift with the face but isn't below it, so the squash and the shake leave the shadow
    // alone.
    Image& shadow = addPicture(lift, "fx-shadow", {0, 0, 46, 40}, 0x0B1230_rgb);
    checker.shadow = shadow.object();

    SceneObject& face = addLayer(lift, "Face");
    checker.image = addCheckerPicture(face, team, {}).object();
    // Only the player's checkers get an edge-on picture; imageGoal stays unset for the computer,
    // and code that uses it has to allow for that.
    if (team == Team::Player) checker.imageGoal = addPicture(face, "backgammon/checker-edge", {0, 0, 44, 16}).object();
    addCheckerMoves(checker, face.transform(), shadow);
    return object;
}

// ---- bursts

struct Burst {
    Color color;
    float ring, disc; // how wide they grow; 0: none
    bool hasSparks = false;
    bool hasWell = false; // light over the whole stack
};

// Only the Light layer is scaled by the animator; the well and the sparks hang directly below the
// object and keep their size. The ring is always there, the other parts depend on the Burst.
SceneObject& addBurst(Scene& scene, const char* name, const Burst& burst)
{
    constexpr float length = 0.6f;
    SceneObject& object = scene.addRectTemplate(name, Vec2(checkerSize));
    auto& group = object.add<CanvasGroup>();
    // Without this a burst would catch the taps meant for the checkers below it.
    group.blocksInput = false;
    if (burst.hasWell) addWell(object, burst.color.withAlpha(0.47f));
    SceneObject& light = addLayer(object, "Light");
    if (burst.disc > 0) addPicture(light, "fx-disc", {0, 0, burst.disc, burst.disc}, burst.color.withAlpha(0.55f));
    addPicture(light, "fx-ring", {0, 0, burst.ring, burst.ring}, burst.color);
    if (burst.hasSparks) {
        auto& sparks = addBox(object, "Sparks", {}).add<Particles>();
        sparks.sprite = Sprite::find("fx-spark");
        sparks.startColor = burst.color;
        sparks.burst = 8;
        sparks.duration = 0;
        sparks.shapeRadius = 24;
        sparks.speed = {110, 190}, sparks.drag = 3.5f;
        // The longest life stays under the 0.6 s of the burst, so the sparks are gone before the
        // object is switched off.
        sparks.lifetime = {0.35f, 0.55f};
        sparks.size = 7;
        sparks.fliesHeadFirst = true;
        sparks.staysBehind = false; // the burst takes its place after it has begun
    }
    const Ref<CanvasGroup> all = group;
    const Ref<Transform> growing = light.transform();
    Animator& animator = object.add<Animator>();
    // The light jumps from 0.4 to full size in 0.18 s and creeps on to 1.15, so a ring of 78 goes
    // from about 31 to 78 to 90. Alpha holds for 0.3 s and then fades to 0 by the end.
    animator.states = {
        {.name = "Burst",
         .length = length,
         .tracks = {{Curve::smooth({{0, 0.4f}, {0.18f, 1}, {length, 1.15f}}),
                     [growing](float size) { growing->setLocalScale(size); }},
                    {Curve::smooth({{0, 1}, {0.3f, 1}, {length, 0}}), [all](float alpha) { all->alpha = alpha; }}},
         .deactivatesAtEnd = true}};
    return object;
}

} // namespace

void addCheckerTemplates(Scene& scene, BackgammonCheckerSpawner& spawner)
{
    spawner.templatePlayer = addCheckerTemplate(scene, Team::Player);
    spawner.templateComputer = addCheckerTemplate(scene, Team::Computer);
    // Both paths are built alike, each with a spline of its own; getMovePath takes the first for 0
    // stops and the second for more.
    for (auto* path : {&spawner.templatePath1, &spawner.templatePath2}) {
        *path = scene.addRectTemplate("Path");
        (*path)->add<BezierSpline>();
    }
}

void addEffectTemplates(Scene& scene, BackgammonFX& effects)
{
    const Color highlight = Look::dark.highlight;
    // The values are colour, ring, disc, sparks and well. A hit has all but the well, while a disc
    // of 0 leaves a homecoming with just its ring.
    effects.templatePlayerCap = addBurst(scene, "Hit", {glow, 78, 84, true});
    effects.templatePlayerGoal = addBurst(scene, "Home", {glow, 60, 0});
    effects.templatePlayerBlock = addBurst(scene, "DieBlocked", {highlight, 72, 0});
    effects.templateStackBlock = addBurst(scene, "StackBlocks", {highlight, 84, 0, false, true});
    effects.templateCPUCap = addBurst(scene, "HitByComputer", {glowOfComputer, 78, 84, true});
    effects.templateCPUGoal = addBurst(scene, "Lap", {glowOfComputer, 60, 0});
}
