/*
 * Builds four templates in the scene and hands them to the HUD, which spawns them over the tiles.
 * Puff, flag and explosion share one scheme: addOneShot makes an object with a single timed state,
 * and the pictures added to it hang their tracks on that state, so they run by the same clock.
 * Sparks and smoke are particles beside it.
 */
#include "games/sweeper/round/SweeperEffects.hpp"
#include "engine/draw/Particles.hpp"
#include "engine/scene/Animator.hpp"
#include "games/sweeper/round/SweeperTimerView.hpp"
#include "presentation/kit/ScreenKit.hpp"

using namespace engine;

namespace {

// One that plays when it is switched on, and then switches itself off.
SceneObject& addOneShot(Scene& scene, const char* name, float seconds)
{
    SceneObject& effect = scene.addRectTemplate(name);
    Animator& animator = effect.add<Animator>();
    animator.states = {{.name = "Play", .length = seconds, .deactivatesAtEnd = true}};
    return effect;
}

// A picture that grows from one width to another and fades out.
void addGrowing(SceneObject& effect, std::string_view picture, Color color, float from, float to)
{
    // Needs an effect from addOneShot, as the tracks join its one state.
    Animator::State& play = effect.need<Animator>().states.front();
    Ref<Image> image = addPicture(effect, picture, {0, 0, to}, color);
    // The box has the final width, so sizes are fractions of it. The puff, from 30 to 58 in 0.35
    // seconds, starts at 0.52, reaches 0.85 after 0.14 seconds and ends at 1, while its alpha
    // falls from 0.6 to 0.48 and then to 0.
    const float end = play.length, alpha = color.a;
    play.tracks.push_back({Curve::smooth({{0, from / to}, {end * 0.4f, 0.85f}, {end, 1}}),
                           [image](float size) { image->transform().setLocalScale(size); }});
    play.tracks.push_back(
        {{{0, alpha}, {end * 0.3f, alpha * 0.8f}, {end, 0}}, [image](float a) { image->color.a = a; }});
}

Particles& addSparks(SceneObject& effect, Color color, int count)
{
    auto& sparks = addBox(effect, "Sparks", {}).add<Particles>();
    sparks.sprite = Sprite::find("fx-spark");
    sparks.startColor = color;
    sparks.burst = sparks.most = count;
    sparks.duration = 0;
    sparks.shapeRadius = 8;
    sparks.speed = {260, 480};
    sparks.drag = 7;
    sparks.lifetime = {0.25f, 0.45f};
    sparks.size = {5, 9};
    sparks.fliesHeadFirst = true;
    sparks.staysBehind = false; // it is put in its place after it has begun
    return sparks;
}

void addSmoke(SceneObject& effect)
{
    auto& smoke = addBox(effect, "Smoke", {}).add<Particles>();
    smoke.sprite = Sprite::find("fx-smoke");
    smoke.startColor = Colors::slateRamp.light.withAlpha(0.35f);
    smoke.burst = smoke.most = 5;
    smoke.duration = 0;
    smoke.shapeRadius = 16;
    smoke.speed = {20, 40};
    smoke.direction = 90, smoke.spread = 60;
    // The longest life equals the 0.7 seconds of BombFx, which switches itself off then.
    smoke.lifetime = {0.45f, 0.7f};
    smoke.size = {35, 50};
    smoke.spin = {-40, 40};
    smoke.staysBehind = false;
}

} // namespace

void addSweeperEffects(Scene& scene, SweeperTimerView& hud)
{
    SceneObject& puff = addOneShot(scene, "RevealFx", 0.35f);
    addGrowing(puff, "fx-disc", Colors::white(0.6f), 30, 58);
    hud.revealFx = puff;

    SceneObject& flag = addOneShot(scene, "FlagFx", 0.45f);
    addGrowing(flag, "fx-ring", Paint::gold, 44, 78);
    addSparks(flag, Paint::gold, 8);
    hud.flagFx = flag;

    SceneObject& explosion = addOneShot(scene, "BombFx", 0.7f);
    addSmoke(explosion);
    addGrowing(explosion, "fx-disc", Colors::sunRamp.base.withAlpha(0.4f), 60, 120);
    addGrowing(explosion, "fx-ring", Colors::coralRamp.light, 44, 128);
    addSparks(explosion, Colors::orangeRamp.light, 10);
    hud.bombFx = explosion;

    // Without an Animator of its own, unlike the other three; its movement is given to the HUD
    // instead.
    SceneObject& guess = scene.addRectTemplate("WildGuessFx");
    addSeal(guess, "icon-help", {0, 0, 40}, Colors::violetRamp.base, {});
    hud.wildGuessFx = guess;
    hud.wildGuessMove = {0, 60, 0};
}
