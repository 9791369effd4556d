/*
 * Builds the templates that PipeFX copies into its pools: bursts of drops, rings and badges, with
 * their sizes, speeds and flights. Each kind ends itself, so that its copy can be used again:
 * drops through deactivatesAtEnd, the ring without drops through endsEffect, badges at the end of
 * their own fade.
 */
#include "games/pipe/round/PipeEffects.hpp"
#include "core/helpers/Tools.hpp"
#include "engine/draw/Particles.hpp"
#include "frame/GameFrame.hpp"

using namespace engine;

namespace {

// Opens and fades whenever it is shown; the last part of an effect switches it off.
class Ring : public Component {
public:
    float from = 0.7f, to = 1.45f, time = 0.3f;
    bool endsEffect = false;

protected:
    // Runs at each activation, so a pooled copy plays again. Show comes first, as the last fade
    // left the object invisible. At the default values a ring of 58 grows from about 41 to 84.
    void enabled() override
    {
        Tools::Show(Ref<SceneObject>(object()));
        start(Anims::scale(transform(), from, to, time, 0, Anims::Modes::EaseOut));
        start(Anims::fadeOut(Ref<SceneObject>(object()), time, 0, Anims::Modes::EaseIn, [self = Ref(this)] {
            if (self->endsEffect) self->transform().parent()->object().setActive(false);
        }));
    }
};

Ring& addRing(SceneObject& effect, std::string_view picture, float size, float alpha = 1)
{
    // The alpha sits in the picture, the fade in the group: spawnBurst recolours the picture but
    // keeps its alpha, so the two don't disturb each other.
    Image& image = addPicture(effect, picture, {0, 0, size, size}, Color{}.withAlpha(alpha));
    image.object().add<CanvasGroup>();
    return image.object().add<Ring>();
}

SceneObject& addDrops(Scene& scene, const char* name)
{
    SceneObject& effect = scene.addRectTemplate(name);
    auto& drops = effect.add<Particles>();
    drops.sprite = Sprite::find("pipe/drop");
    drops.burst = drops.most = 20;
    drops.duration = 0;
    drops.playsWhenShown = false; // it is put in its place first
    drops.shapeRadius = 6;
    drops.lifetime = {0.4f, 0.6f};
    drops.size = {7, 14};
    drops.speed = {80, 240}, drops.drag = 2;
    drops.fliesHeadFirst = true;
    drops.deactivatesAtEnd = true;
    return effect;
}

SceneObject& addSplash(Scene& scene)
{
    SceneObject& splash = addDrops(scene, "Splash");
    auto& drops = *splash.get<Particles>();
    // 124 degrees in all, 62 to either side of the direction that spawnBurst sets.
    drops.spread = 2 * 62;
    drops.gravity = 420;
    drops.lifetime = {0.7f, 1.1f};
    Ring& glow = addRing(splash, "fx-disc", 120, 0.6f);
    // Gone after 0.7 s, when the shortest-lived drops end; the drops, not this ring, end the
    // effect.
    glow.to = 1.2f, glow.time = 0.7f;
    return splash;
}

SceneObject& addBadge(Scene& scene, const char* picture, const char* text = "")
{
    SceneObject& badge = scene.addRectTemplate(picture, {75, 80});
    badge.add<CanvasGroup>().blocksInput = false;
    addPicture(badge, picture, {0, 0, 75});
    if (*text) addText(badge, text, {0, -24, 56}, {.size = Type::note, .color = Look::light.text});
    badge.add<PipeBadge>();
    return badge;
}

} // namespace

PipeFX& addPipeEffects(GameFrame& frame)
{
    Scene& scene = frame.scene;
    SceneObject& layer = addLayer(*frame.fxLayer, "Effects");
    auto& effects = layer.add<PipeFX>();
    effects.fxParent = layer.transform();
    SceneObject& bursts = addLayer(*frame.fxLayer, "Bursts");
    // First sibling, so that bursts are drawn under whatever else fxLayer holds, the badges
    // included.
    bursts.transform().setFirstSibling();
    effects.burstParent = bursts.transform();

    SceneObject& bomb = addDrops(scene, "Bomb");
    addRing(bomb, "fx-ring", 58);
    effects.bombTemplate = bomb;
    effects.splashTemplate = addSplash(scene);
    SceneObject& paid = scene.addRectTemplate("Paid");
    Ring& ring = addRing(paid, "fx-ring", 56);
    ring.to = 1.25f;
    ring.endsEffect = true;
    effects.paidTemplate = paid;

    effects.spillTemplate = addBadge(scene, "pipe/bonus-spill");
    effects.timeTemplate = addBadge(scene, "bonus-time", "+3 s");
    effects.freezeTemplate = addBadge(scene, "pipe/bonus-freeze");
    effects.bonusPipeTemplate = addBadge(scene, "bonus-multiplier", "Bonus");
    effects.perfectTemplate = addBadge(scene, "bonus-perfect", "x2");
    // Spill and bonus badges start 58 away from the point; a perfect one starts right on it.
    effects.spill = effects.bonus = {.move = {58, 317}, .scale = {0.5f, 1.2f}};
    effects.perfect = {.move = {0, 288}, .scale = {0.5f, 1.2f}};
    return effects;
}
